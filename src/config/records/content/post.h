#pragma once
#include "config/table.h"

namespace Config {

/// A message that the server sends as data: "$PLAYER[0]$ won $REWARD[0]$!"
struct PostConfigLO : Table<PostConfigLO, int32_t> {
    using Data = OrderedMap<std::string, Any>; // lists by name

    int32_t id = 0;
    LangText template_;
    REFLECT(PostConfigLO, id, template_)

    /// Fills any such text, for announcements and for mails. A place without data is logged and
    /// stays empty; one whose index is no number throws. Any other dollar sign is a letter.
    static std::string ToHBContent(std::string_view text, const Data& data);
    static std::string ToStringContent(std::string_view text, const Data& data);
    /// Adds the filled text to the builder.
    static void ServerTemplate(std::string_view text, const Data& data, std::string& builder);
    /// What stands for one item of the list of that name: a player's or reward's name, or itself.
    static std::string CreateHyperNode(std::string_view name, const Any& item);
};

} // namespace Config
