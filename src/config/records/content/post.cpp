/*
 * Fills message templates with the lists that come along as data. ServerTemplate walks from one
 * dollar sign to the next, isPlace tells places from ordinary text, fillPlace finds the list and
 * the item, and CreateHyperNode turns the item into words. Filled text goes straight to the
 * builder and is not scanned again, so a dollar sign in a player's name opens no place.
 */
#include "config/records/content/post.h"

#include "config/lang.h"
#include "config/needs.h"
#include "config/player_text.h"
#include "config/rewards.h"
#include "engine/files/json.h"
#include "engine/reflection/hotfix.h"
#include "engine/text/parse.h"
#include "foundation/log/log.h"

namespace Config {
namespace {

using Data = PostConfigLO::Data;

struct PlayerItem {
    PlayerName name;
    REFLECT(PlayerItem, name)
};

struct RewardItem {
    TQ::NetProto::RewardType type{};
    int32_t code = 0;
    int32_t amount = 0;
    REFLECT(RewardItem, type, code, amount)
};

/// The item is a message record or a map with the members of one.
template <class T>
std::optional<T> TryParse(std::string_view name, const Any& item)
{
    try {
        if (!item.isNone())
            return fromJson<T>(toJson(item));
    } catch (const std::exception&) {
    }
    // Reached by an empty item as well as by one that does not fit T.
    Log::Error("{0} 解析失败", name);
    return std::nullopt;
}

/// Whether the text is a "$NAME[i]$" and not what stands between two prices.
bool isPlace(std::string_view text)
{
    size_t bracket = text.find('[');
    // A name of at least one character must stand before the bracket, so "$[0]$" is no place. This
    // also makes text[1] below valid.
    if (bracket == text.npos || bracket < 2 || !text.ends_with("]$"))
        return false;
    bool isPrice = text[1] >= '0' && text[1] <= '9';
    // A space before the bracket marks ordinary text, as in "$ or A[0]$".
    return !isPrice && text.substr(0, bracket).find(' ') == text.npos;
}

std::string fillPlace(std::string_view place, const Data& data)
{
    size_t bracket = place.find('[');
    auto name = place.substr(1, bracket - 1);
    auto found = data.find(name);
    if (found == data.end()) {
        Log::Error("模板不存在key:" + std::string(name));
        return {};
    }
    AnyList items;
    if (!found->second.type().list || !adapt(typeOf<AnyList>(), &items, found->second)) {
        Log::Error("数据解析失败:{0}", found->second);
        return {};
    }
    // The 3 stands for the "[" and the closing "]$". In "$PLAYER[12]$" the bracket is at 7 and the
    // size is 12, which leaves 2 characters, "12".
    auto digits = place.substr(bracket + 1, place.size() - bracket - 3);
    auto index = parseNumber<int32_t>(digits);
    if (!index)
        throw FormatError(filled("{0} is no index", digits));
    if (*index >= 0 && size_t(*index) < items.size())
        return PostConfigLO::CreateHyperNode(name, items[*index]);
    Log::Error("数据不存在" + std::string(place));
    return {};
}

} // namespace

void PostConfigLO::ServerTemplate(std::string_view text, const Data& data, std::string& builder)
{
    HOTFIX_STATIC(ServerTemplate, text, data, builder);
    for (size_t at = text.find('$'); at != text.npos; at = text.find('$')) {
        builder += text.substr(0, at);
        text.remove_prefix(at);
        // Without a second sign find returns npos, and adding 1 wraps to 0, hence the empty place.
        auto place = text.substr(0, text.find('$', 1) + 1); // empty behind the last sign
        bool isFilled = isPlace(place);
        builder += isFilled ? fillPlace(place, data) : "$";
        // If this is no place, only its first sign is consumed, because the second may open one.
        // In "$5 $PLAYER[0]$" the piece "$5 $" yields just "$", and the next round but one step
        // further finds the player.
        text.remove_prefix(isFilled ? place.size() : 1);
    }
    builder += text;
}

std::string PostConfigLO::ToHBContent(std::string_view text, const Data& data)
{
    HOTFIX_STATIC(ToHBContent, text, data);
    std::string filled;
    ServerTemplate(text, data, filled);
    return filled;
}

std::string PostConfigLO::ToStringContent(std::string_view text, const Data& data)
{
    HOTFIX_STATIC(ToStringContent, text, data);
    return ToHBContent(text, data);
}

std::string PostConfigLO::CreateHyperNode(std::string_view name, const Any& item)
{
    HOTFIX_STATIC(CreateHyperNode, name, item);
    if (name == "PLAYER")
        if (auto player = TryParse<PlayerItem>(name, item))
            return player->name;
    if (name == "REWARD")
        if (auto reward = TryParse<RewardItem>(name, item))
            if (auto shown = needs::rewardName({reward->type, reward->code, reward->amount}))
                return Lang::To(*shown);
    // Serves other names, and also a player or reward that could not be parsed or has no name to
    // show.
    return Lang::To(item.text());
}

} // namespace Config
