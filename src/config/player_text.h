#pragma once
#include <concepts>
#include <string>
#include <string_view>

/// What other players wrote, made fit for the screens.
namespace playerText {

/// Valid UTF-8 of at most so many characters, in one line.
std::string clipped(std::string_view text, size_t characters);
/// The same for a place within markup of any kind: look-alikes stand for the characters that begin
/// markup.
std::string plain(std::string_view text, size_t characters);
/// For a rich text. Emoji, links, colours and styles stay; tags, whatever sets sizes and places,
/// and words such as "#help" show as they were typed.
std::string asMessage(std::string_view message);

} // namespace playerText

/// What a player has chosen to be called, or to say of itself. Records and pushes of the server
/// hold it as one, which makes it harmless when it comes: no screen needs to think of it.
///
///     needs::toast(Lang::To("{0}同意了你的邀请", invitation.inviterVo->name));
template <size_t longest>
class PlayerLine : public std::string {
public:
    PlayerLine() = default;
    template <std::convertible_to<std::string_view> Text>
    PlayerLine(const Text& raw) : std::string(playerText::plain(raw, longest))
    {
    }
    static PlayerLine ReaderBinary(std::string_view raw) { return raw; }
};
using PlayerName = PlayerLine<32>;
using PlayerNotice = PlayerLine<200>;
