#pragma once
#include "ui/richtext/markup_reader.h"
#include "ui/richtext/nodes.h"
#include "ui/richtext/tag_attributes.h"

namespace QEL {

/// Takes marked-up text apart: "#" and a character, or a tag in angle brackets, change the style
/// from there on or put something into the text. What can't be read is shown as it is written.
///
///     "#cFFFF33<so x=2 y=-1>" + name + "</so>"
///     "<sprite n=gold w=30 h=30>#c1ee917 x5#n"
///     "#h" + name + "{" + id + "}#h"           // a link, with its data in the braces
class TextParser {
public:
    using Config = TextConfig;
    /// Makes what a text asks for by <external ...>.
    using ExternalNodes = std::function<Shared<IExternalNode>(const TagAttributes&)>;
    /// What a tag does: it changes the style in force or adds nodes.
    using TagFun = std::function<void(TextParser& parser, const std::string& tag,
                                      const TagAttributes& attributes)>;

    /// Adds the pieces of the text to the list.
    static void parser(Owner& owner, std::string_view text, const Config& config, NodeList& vList,
                       const ExternalNodes& getExternalNode = {});
    /// Adds a tag, or gives one another meaning. The name of one with attributes ends in a blank.
    static void Reg(const std::string& tag, TagFun fun);

    // For the tags:
    template <class Node>
    Node& CreateNode()
    {
        return add<Node>(currentConfig);
    }
    const Config startConfig;
    Config currentConfig = startConfig;

private:
    friend struct TextTags;

    TextParser(Owner& owner, std::string_view text, const Config& config, NodeList& vList,
               const ExternalNodes& getExternalNode)
        : startConfig(config), owner(owner), nodes(vList),
          getExternalNode(getExternalNode), reader{text}
    {
    }

    void run();
    void escape();
    /// False for a "<" that begins none.
    bool tag();
    void runTag(std::string_view name, std::string_view parameter);

    template <class Node>
    Node& add(const Config& config)
    {
        auto made = std::make_unique<Node>(owner, config);
        Node& node = *made;
        nodes.push_back(std::move(made));
        return node;
    }
    /// What only takes room has no style.
    template <class Node>
    Node& addBare()
    {
        Config bare;
        bare.anchor = currentConfig.anchor;
        return add<Node>(bare);
    }
    /// Ends the run of characters, and the line if that is asked.
    void save(bool isNewLine = false);
    template <class T>
    void set(T Config::*member, const std::type_identity_t<T>& value);
    /// The run that ends here gets the new one, too.
    template <class T>
    void setForRun(T Config::*member, int32_t choice, T first);
    void toggle(bool Config::*member);
    void restore();
    void addSpaces(char letter);
    void addCartoon();
    void addLink();
    void readLink(std::string_view text, HyperlinkNode& node) const;

    Owner& owner;
    NodeList& nodes;
    const ExternalNodes& getExternalNode;
    MarkupReader reader;
    const size_t lastTagEnd = reader.text.rfind('>') + 1; // 0: there is none
    std::string characters;                               // of the run
};

} // namespace QEL
