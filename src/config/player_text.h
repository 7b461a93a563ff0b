#pragma once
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
