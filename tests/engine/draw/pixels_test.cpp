/*
 * Checks that pictures survive encoding and decoding, that pasting is cut at the edges, and that
 * broken or oversized files end in BadPicture. Row 0 of Pixels is the bottom one, which the JPEG
 * helper has to turn over. faultOf() makes a text of what decoding says, and reads() reduces it to
 * yes or no for the tests with many files.
 */
#include "engine/draw/texture.h"

#include <cstdio>
#include <gtest/gtest.h>
#include <jpeglib.h>
#include <random>

// No two corners on a side agree and one pixel is half transparent, so a mirrored picture or a
// lost alpha would show.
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

/// A file of some kilobytes may hold 256 MB of them.
TEST(Pixels, AllPicturesTogetherHaveALimit)
{
    Bytes file = encodePng(sample());
    std::vector<std::unique_ptr<Texture>> large;
    for (int i = 0; i < 4; ++i)
        large.push_back(std::make_unique<Texture>(maxPictureSide, maxPictureSide));
    // The four large textures have used up the room, so even 3 x 2 pixels are refused. Destroying
    // them gives it back, and the same texture can load after its failure.
    Texture one;
    EXPECT_THROW(one.load(file), BadPicture);
    large.clear();
    one.load(file);
    EXPECT_EQ(one.width(), 3);
}

TEST(Pixels, PasteLeavesOutWhatLiesOutside)
{
    Pixels canvas(2, 2);
    // Shifted by (-2, -1), only the source pixel (2, 1) lands on the canvas, at (0, 0). The rest
    // of the canvas keeps its zeros.
    canvas.paste(sample(), -2, -1);
    EXPECT_EQ(canvas.at(0, 0), Color32(0, 0, 255));
    EXPECT_EQ(canvas.at(1, 0), Color32(0, 0, 0, 0));
    canvas.paste(sample(), 5, 5);
}

static Bytes encodeJpeg(const Pixels& pixels, bool progressive)
{
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    // Starting from null and 0, libjpeg allocates the memory itself. The pointer and size are
    // final only after jpeg_finish_compress(), and the caller has to free them.
    uint8_t* out = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &out, &size);
    jpeg.image_width = JDIMENSION(pixels.width);
    jpeg.image_height = JDIMENSION(pixels.height);
    jpeg.input_components = 4;
    // Four bytes a pixel with the last ignored, so rows can be passed as they are.
    jpeg.in_color_space = JCS_EXT_RGBX;
    jpeg_set_defaults(&jpeg);
    // Comes after jpeg_set_defaults(), which would reset it.
    if (progressive)
        jpeg_simple_progression(&jpeg);
    jpeg_start_compress(&jpeg, true);
    // JPEG wants the top row first, which is the last one here.
    for (int32_t y = pixels.height - 1; y >= 0; --y) {
        auto row = const_cast<uint8_t*>(pixels.row(y));
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    Bytes file(out, out + size);
    free(out);
    return file;
}

static Pixels halves()
{
    Pixels pixels(32, 32, {255, 0, 0});
    // Blue fills rows 0 to 15, the lower half. The samples at 28 and 4 lie well away from the
    // border, where lossy coding could mix the colours.
    pixels.paste(Pixels(32, 16, {0, 0, 255}), 0, 0);
    return pixels;
}

TEST(Pixels, AreReadFromJpegs)
{
    for (bool progressive : {false, true}) {
        Pixels read = decodePicture(encodeJpeg(halves(), progressive));
        ASSERT_EQ(read.width, 32);
        EXPECT_GT(read.at(16, 28).r, 250);
        EXPECT_GT(read.at(16, 4).b, 250);
        EXPECT_EQ(read.at(16, 4).a, 255);
    }
}

/// What decoding says of a file: nothing if it is fine.
static std::string faultOf(ByteView file)
{
    try {
        Pixels pixels = decodePicture(file);
        // The cast comes first so that the product is computed in size_t and cannot overflow an
        // int.
        return pixels.data.size() == size_t(pixels.width) * pixels.height * 4 ? "" : "odd size";
    } catch (const BadPicture& error) {
        return error.what();
    }
}
static bool reads(ByteView file)
{
    return faultOf(file).empty();
}

TEST(Pixels, BrokenFilesAreRefused)
{
    EXPECT_FALSE(reads({}));
    EXPECT_FALSE(reads(bytesOf("GIF89a")));
    // A fixed seed gives the same damage in every run, so a failure can be repeated.
    std::mt19937 random(1);
    for (Bytes& file : std::vector{encodePng(halves()), encodeJpeg(halves(), false),
                                   encodeJpeg(halves(), true)}) {
        ASSERT_TRUE(reads(file));
        // Adding on the left avoids wrapping below zero for short files. The last 20 bytes are
        // left out, since a picture may be complete without them.
        for (size_t length = 0; length + 20 < file.size(); length += 7)
            EXPECT_FALSE(reads({file.data(), length})) << length << " of " << file.size();
        for (int i = 0; i < 2000; ++i) {
            Bytes damaged = file;
            // The first four bytes stay whole, so the file still begins like its format. The
            // outcome is free: it may decode or give BadPicture, but no other exception may
            // escape.
            for (int k = 0; k < 3; ++k)
                damaged[4 + random() % (file.size() - 4)] = uint8_t(random());
            reads(damaged);
        }
    }
}

TEST(Pixels, ShortFilesCannotAskForMuchMemory)
{
    Bytes png = encodePng(Pixels(8, 8));
    // The sides in the head, and its check sum, which is right for 8192 x 8192.
    const uint8_t head[] = {0, 0, 0x20, 0, 0, 0, 0x20, 0, 8, 6, 0, 0, 0, 0x72, 0xAA, 0xCA, 0x59};
    std::copy(std::begin(head), std::end(head), png.begin() + 16);
    EXPECT_EQ(faultOf(png), "the file is too short for its picture");

    Bytes jpeg = encodeJpeg(halves(), true);
    const uint8_t start[] = {0xFF, 0xC2, 0, 17, 8};
    auto frame = std::search(jpeg.begin(), jpeg.end(), std::begin(start), std::end(start));
    ASSERT_NE(frame, jpeg.end());
    // Only the high bytes of the two sides change; the low ones stay 0x20 from 32 pixels. So
    // 0x1F20 is 7968, a side that is allowed but lacks data, and 0x2020 is 8224, which is refused
    // for its size.
    frame[5] = frame[7] = 0x1F; // 7968 pixels
    EXPECT_EQ(faultOf(jpeg), "the file is too short for its picture");
    frame[5] = frame[7] = 0x20;
    EXPECT_EQ(faultOf(jpeg), "8224 x 8224 pixels are too many");
}
