/*
 * Brings type names from two sources into one spelling with points. kept takes the text of
 * __PRETTY_FUNCTION__, lets cut find T in it, passes that through dotted and then evens out what
 * compilers spell differently. The demangled functions start from the name in a std::type_info
 * instead and leave the points to their caller.
 */
#include "engine/reflection/type_name.h"

#include "engine/text/parse.h"

#include <cxxabi.h>
#include <memory>

namespace typenames {

static std::string demangled(const std::string& name)
{
    int status = 0;
    // __cxa_demangle allocates with malloc, hence std::free. It gives null for what it can't read,
    // and then the name is returned unchanged.
    std::unique_ptr<char, void (*)(void*)> text(
        abi::__cxa_demangle(name.c_str(), nullptr, nullptr, &status), std::free);
    return text ? text.get() : name;
}

std::string dotted(std::string_view text)
{
    std::string out;
    out.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        auto rest = text.substr(i);
        if (size_t length = rest.starts_with("{anonymous}::")             ? 13
                            : rest.starts_with("(anonymous namespace)::") ? 23
                                                                          : 0) {
            i += length;
        } else if (rest.starts_with("::")) {
            // The point is written here, and a library namespace behind it is skipped with its own
            // "::", so "std::__1::vector" gives "std.vector" with one point.
            out += '.';
            i += 2;
        } else if (rest.starts_with("__cxx11::")) { // an inline namespace of the library
            i += 9;
        } else if (rest.starts_with("__1::")) { // the same of another library, and on phones
            i += 5;
        } else if (rest.starts_with("__ndk1::")) {
            i += 8;
        } else if (rest.starts_with(" >") || rest.starts_with(" *") || rest.starts_with(" &")) {
            // Only the space is dropped; the next round copies the sign.
            i += 1;
        } else {
            out += text[i++];
        }
    }
    return out;
}

std::string_view cut(const char* compilerText)
{
    constexpr std::string_view mark = "T = ";
    std::string_view text = compilerText;
    size_t begin = text.find(mark) + mark.size();
    // "... [with T = int]" gives "int". This holds as long as T is the last thing in the brackets.
    return text.substr(begin, text.size() - begin - 1); // "]" stands behind it
}

const std::string& kept(const char* compilerText)
{
    static auto& all = *new std::deque<std::string>; // other statics use them until the end
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    std::string name = dotted(cut(compilerText));
    // Runs after dotted, since the last pattern has points: "std.basic_string<char,
    // std.char_traits<char>, std.allocator<char>>" becomes "std.basic_string<char>".
    for (auto [one, other] : // compilers spell them differently
         {std::pair("long unsigned int", "unsigned long"),
          {"short unsigned int", "unsigned short"},
          {"long int", "long"},
          {"short int", "short"},
          {", std.char_traits<char>, std.allocator<char>", ""}})
        name = replaced(name, one, other);
    // A deque doesn't move its elements when it grows at the end, so references returned earlier
    // stay valid.
    return all.emplace_back(std::move(name));
}

std::string demangled(const std::type_info& type)
{
    return demangled(std::string(type.name()));
}

std::string aroundLambda(const char* mangled)
{
    std::string_view name = mangled; // of a lambda "Z", the function, and "EUl..." or "E3$_0"
    // "ZN2TQ10SignModule5StartEiEUlvE_" is cut before "EUl", and "_Z" replaces its "Z":
    // "_ZN2TQ10SignModule5StartEi". In the "$" form the digits before it are stepped over to reach
    // the "E".
    size_t end = name.rfind("EUl");
    if (end == name.npos && name.rfind('$') != name.npos)
        end = name.find_last_not_of("0123456789", name.rfind('$') - 1);
    return demangled(end == name.npos ? std::string(name)
                                      : "_Z" + std::string(name.substr(1, end - 1)));
}

} // namespace typenames

std::string_view shortName(std::string_view fullName)
{
    // Points among the template arguments don't count: "std.vector<TQ.Panel>" gives
    // "vector<TQ.Panel>".
    auto head = fullName.substr(0, fullName.find('<'));
    auto point = head.rfind('.');
    return point == head.npos ? fullName : fullName.substr(point + 1);
}
