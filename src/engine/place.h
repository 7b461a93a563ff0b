#pragma once
#include <source_location>
#include <string>

/// "src/engine/place.cpp:12", wherever the program was built.
std::string placeText(std::source_location place);
