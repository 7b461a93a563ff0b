#pragma once
#include <string>
#include <string_view>

/// Texts in files write a line break as the two characters \n and a carriage return as \r.
std::string readEscapes(std::string_view text);

/// Takes the first line off the text, up to the next \n, \r or \r\n, which goes too.
std::string_view takeLine(std::string_view& text);
