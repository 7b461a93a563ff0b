#pragma once
#include "engine/ui/font.h"

/// The font of content/, read anew.
std::unique_ptr<Font> loadTestFont();
/// The same for all tests.
Font& testFont();
