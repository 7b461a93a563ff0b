#include "ui_test.h"

#include "engine/files.h"

std::unique_ptr<Font> loadTestFont()
{
    static const auto file = files::read("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    return Font::load(*file);
}

Font& testFont()
{
    static auto font = loadTestFont();
    return *font;
}
