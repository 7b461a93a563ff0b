#include "engine/draw/pixels.h"

#include <gtest/gtest.h>

static Pixels sample()
{
    Pixels pixels(3, 2, {10, 20, 30});
    pixels.set(0, 0, {255, 0, 0, 128});
    pixels.set(2, 1, {0, 0, 255});
    return pixels;
}

TEST(Pixels, SurviveTheRoadThroughAPng)
{
    Pixels before = sample(), after = decodePicture(encodePng(before));
    EXPECT_EQ(after.width, 3);
    EXPECT_EQ(after.height, 2);
    EXPECT_EQ(after.data, before.data);
}

TEST(Pixels, PasteLeavesOutWhatLiesOutside)
{
    Pixels canvas(2, 2);
    canvas.paste(sample(), -2, -1);
    EXPECT_EQ(canvas.at(0, 0), Color32(0, 0, 255));
    EXPECT_EQ(canvas.at(1, 0), Color32(0, 0, 0, 0));
    canvas.paste(sample(), 5, 5);
}
