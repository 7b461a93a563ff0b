/*
 * Reads JSON text with comments into a tree of DataNodes through the SAX interface of
 * nlohmann::json. The library pulls characters through LineIterator, which counts lines, and calls
 * Builder for values, keys and brackets. Builder keeps a stack of the open lists and maps, and
 * place() decides where the next value goes. Errors leave as BadContent with the current line
 * count, thrown from inside the callbacks.
 */
#include "engine/content/data_text.h"

#include "engine/text/text.h"

#include <nlohmann/json.hpp>

BadContent::BadContent(int line, std::string_view what)
    : std::runtime_error(filled("line {0}: {1}", line, what))
{
}

const DataNode* DataNode::find(std::string_view name) const
{
    for (auto& [key, value] : members)
        if (key == name)
            return &value;
    return nullptr;
}

namespace {

/// Counts the lines that the parser has read.
struct LineIterator {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char* at;
    // Shared by pointer, because the library works on a copy of the iterator and Builder must
    // still see the count.
    int* line;

    const char& operator*() const { return *at; }
    LineIterator& operator++()
    {
        *line += *at == '\n';
        ++at;
        return *this;
    }
    bool operator==(const LineIterator& other) const { return at == other.at; }
};

/// Builds the tree while the library reads.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    explicit Builder(int& line) : line_(line) {}

    DataNode root;

    bool null() override { return add({}); }
    bool boolean(bool value) override { return add({DataNode::Flag, 0, {}, double(value)}); }
    bool number_integer(int64_t value) override { return number(double(value)); }
    bool number_unsigned(uint64_t value) override { return number(double(value)); }
    bool number_float(double value, const std::string&) override { return number(value); }
    bool string(std::string& value) override { return add({DataNode::Text, 0, std::move(value)}); }
    bool binary(nlohmann::json::binary_t&) override { return false; }
    bool start_object(size_t) override { return open(DataNode::Map); }
    bool start_array(size_t) override { return open(DataNode::List); }
    bool end_object() override { return close(); }
    bool end_array() override { return close(); }
    bool key(std::string& name) override
    {
        if (open_.back()->find(name))
            throw BadContent(line_, filled("\"{0}\" stands here twice", name));
        // The empty value is a slot that the next add() or open() fills through place().
        open_.back()->members.push_back({std::move(name), {}});
        return true;
    }
    bool parse_error(size_t, const std::string&, const nlohmann::json::exception& error) override
    {
        std::string_view what = error.what();
        auto colon = what.find(": "); // behind the library's own place
        throw BadContent(line_, colon == what.npos ? what : what.substr(colon + 2));
    }

private:
    bool number(double value) { return add({DataNode::Number, 0, {}, value}); }

    // With nothing open the value is the root; in a list it is a new item; in a map it belongs to
    // the key read last.
    DataNode& place()
    {
        if (open_.empty())
            return root;
        DataNode& parent = *open_.back();
        return parent.kind == DataNode::List ? parent.items.emplace_back()
                                             : parent.members.back().value;
    }
    bool add(DataNode node)
    {
        node.line = line_;
        place() = std::move(node);
        return true;
    }
    bool open(DataNode::Kind kind)
    {
        if (open_.size() >= 200)
            throw BadContent(line_, "nested too deeply");
        DataNode& node = place();
        node.kind = kind;
        node.line = line_;
        // The pointer holds because only the innermost open node gains children: a vector that
        // contains an open node doesn't grow until that node is closed.
        open_.push_back(&node);
        return true;
    }
    bool close()
    {
        open_.pop_back();
        return true;
    }

    int& line_;
    std::vector<DataNode*> open_; // their places stay while they are open
};

} // namespace

DataNode parseDataText(std::string_view text)
{
    int line = 1;
    Builder builder(line);
    LineIterator begin{text.data(), &line}, end{text.data() + text.size(), &line};
    // The last two arguments demand that the text ends after its one value, and let comments pass.
    nlohmann::json::sax_parse(begin, end, &builder, nlohmann::json::input_format_t::json, true,
                              true);
    return std::move(builder.root);
}
