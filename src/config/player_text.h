#pragma once
#include <concepts>
#include <string>
#include <string_view>

/// What other players wrote, made fit for the screens.
namespace playerText {

/// Valid UTF-8 of at most so many characters, in one line.
std::string clipped(std::string_view text, size_t characters);
/// For a name within markup of any kind: look-alikes stand for the characters that begin markup.
std::string asName(std::string_view name);
/// For a rich text. Emoji, links, colours and styles stay; tags and whatever sets sizes and places
/// show as they were typed.
std::string asMessage(std::string_view message);

} // namespace playerText

/// A name that a player has chosen. Records and pushes of the server hold it as one, which makes it
/// harmless when it comes: no screen needs to think of it.
///
///     needs::toast(Lang::To("{0}同意了你的邀请", invitation.inviterVo->name));
class PlayerName : public std::string {
public:
    PlayerName() = default;
    template <std::convertible_to<std::string_view> Text>
    PlayerName(const Text& raw) : std::string(playerText::asName(raw))
    {
    }
    static PlayerName ReaderBinary(std::string_view raw) { return raw; }
};
