#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// One value of a hand-written content file, with the line it stands in. The text is JSON that may
/// hold // comments.
struct DataNode {
    enum Kind { Null, Flag, Number, Text, List, Map };

    Kind kind = Null;
    int line = 0;
    std::string text;  // of a Text
    double number = 0; // of a Number or a Flag
    std::vector<DataNode> items;
    struct Member;
    std::vector<Member> members; // in their order in the file

    const DataNode* find(std::string_view name) const;
};

struct DataNode::Member {
    std::string name;
    DataNode value;
};

/// Throws BadContent, with the line, for what can't be read.
DataNode parseDataText(std::string_view text);

/// Something wrong in a content file: "line 12: ...".
class BadContent : public std::runtime_error {
public:
    BadContent(int line, std::string_view what);
};
