#include "engine/reflection/type_name.h"

#include <cxxabi.h>
#include <memory>

namespace typenames {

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
            out += '.';
            i += 2;
        } else if (rest.starts_with("__cxx11::")) { // an inline namespace of the library
            i += 9;
        } else if (rest.starts_with(" >")) {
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
    return text.substr(begin, text.size() - begin - 1); // "]" stands behind it
}

const std::string& kept(const char* compilerText)
{
    static auto& all = *new std::deque<std::string>; // other statics use them until the end
    static std::mutex mutex;
    std::lock_guard lock(mutex);
    return all.emplace_back(dotted(cut(compilerText)));
}

std::string demangled(const std::type_info& type)
{
    int status = 0;
    std::unique_ptr<char, void (*)(void*)> text(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    return text ? text.get() : type.name();
}

} // namespace typenames

std::string_view shortName(std::string_view fullName)
{
    auto head = fullName.substr(0, fullName.find('<'));
    auto point = head.rfind('.');
    return point == head.npos ? fullName : fullName.substr(point + 1);
}
