/*
 * Holds pictures as four bytes a pixel with the lowest row first, and converts them from PNG and
 * JPEG and back to PNG. decodePicture chooses a decoder by the first bytes of the file. Both
 * decoders read the header, let checkSize compare the claimed size with the file's length, and
 * only then take memory for the pixels. Their libraries report errors through callbacks that store
 * a text and jump back to the setjmp in the reading function; its caller then throws BadPicture.
 */
#include "engine/draw/pixels.h"

#include <csetjmp>
#include <cstdio>
#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

Pixels::Pixels(int32_t width, int32_t height, Color32 fill)
    : width(std::max(width, 0)), height(std::max(height, 0))
{
    // Plain width would be the parameter, which may be negative; the member is clamped.
    // Multiplying as size_t matters too: 30000 x 30000 x 4 is beyond 32 bits.
    data.resize(size_t(this->width) * this->height * 4);
    if (fill == Color32(0, 0, 0, 0))
        return;
    for (size_t i = 0; i < data.size(); i += 4)
        std::memcpy(&data[i], &fill, 4);
}

Color32 Pixels::at(int32_t x, int32_t y) const
{
    const uint8_t* p = row(y) + size_t(x) * 4;
    return {p[0], p[1], p[2], p[3]};
}

void Pixels::set(int32_t x, int32_t y, Color32 color)
{
    std::memcpy(row(y) + size_t(x) * 4, &color, 4);
}

void Pixels::paste(const Pixels& picture, int32_t x, int32_t y)
{
    // Cuts off what sticks out on either side. A picture 10 wide at x = -3 on a target 5 wide
    // gives left 0 and right 5, and copying starts at its column 3.
    int32_t left = std::max(x, 0), right = std::min(x + picture.width, width);
    // With nothing in common the width below would be negative and turn into a huge size_t.
    if (left >= right)
        return;
    for (int32_t to = std::max(y, 0); to < std::min(y + picture.height, height); ++to)
        std::memcpy(row(to) + size_t(left) * 4, picture.row(to - y) + size_t(left - x) * 4,
                    size_t(right - left) * 4);
}

/// Refuses what claims more than a file of that length can hold, before any memory is taken for it.
static void checkSize(uint64_t width, uint64_t height, uint64_t leastBytes, ByteView file)
{
    if (width > maxPictureSide || height > maxPictureSide)
        throw BadPicture(std::to_string(width) + " x " + std::to_string(height) +
                         " pixels are too many");
    if (leastBytes > file.size())
        throw BadPicture("the file is too short for its picture");
}

namespace {

struct PngReader {
    ByteView file;
    size_t position = 0;
    std::string error;
    png_structp png = nullptr;
    png_infop info = nullptr;

    explicit PngReader(ByteView file) : file(file)
    {
        png = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, fail, ignore);
        info = png ? png_create_info_struct(png) : nullptr;
        if (!info)
            throw std::bad_alloc();
    }
    ~PngReader() { png_destroy_read_struct(&png, &info, nullptr); }

    static void read(png_structp png, png_bytep to, size_t size)
    {
        auto& self = *static_cast<PngReader*>(png_get_io_ptr(png));
        // Compares with what is left instead of adding to position, so a large size cannot wrap
        // around. position only moves after this test and therefore stays within the file.
        if (size > self.file.size() - self.position)
            png_error(png, "the file ends too early");
        std::memcpy(to, self.file.data() + self.position, size);
        self.position += size;
    }
    [[noreturn]] static void fail(png_structp png, png_const_charp text)
    {
        static_cast<PngReader*>(png_get_error_ptr(png))->error = text;
        // libpng does not allow an error handler to return, so this goes back to the setjmp in
        // readPng.
        png_longjmp(png, 1);
    }
    static void ignore(png_structp, png_const_charp) {}
};

} // namespace

/// Everything that needs a destructor lives outside of it: errors jump out.
static bool readPng(PngReader& reader, Pixels& out, std::vector<png_bytep>& rows)
{
    png_structp png = reader.png;
    if (setjmp(png_jmpbuf(png)))
        return false;
    png_set_read_fn(png, &reader, PngReader::read);
    // Limits the memory that a single chunk may ask for to 1 MiB.
    png_set_chunk_malloc_max(png, 1 << 20);
    png_read_info(png, reader.info);
    // Whatever the file holds, palette, grey, 16 bits or no alpha, these calls turn it into four
    // bytes a pixel. The rows of out have just that much room.
    png_set_expand(png);
    png_set_strip_16(png);
    png_set_gray_to_rgb(png);
    png_set_add_alpha(png, 255, PNG_FILLER_AFTER);
    png_set_interlace_handling(png);
    int32_t width = int32_t(png_get_image_width(png, reader.info));
    int32_t height = int32_t(png_get_image_height(png, reader.info));
    // Bits as the file stores them, since png_read_update_info has not run yet. At 24 bits, 4000 x
    // 3000 pixels are 36,000,000 bytes, so the file must have at least 34,615.
    int bits = png_get_bit_depth(png, reader.info) * png_get_channels(png, reader.info);
    reader.error = {};
    // Deflate shrinks by a factor of 1032 at most.
    checkSize(width, height, uint64_t(width) * height * bits / 8 / 1040, reader.file);
    png_read_update_info(png, reader.info);
    out = Pixels(width, height);
    // The pointers lead into out, so it must have its final size first. They run backwards because
    // PNG begins with the top row.
    rows.resize(height);
    for (int32_t y = 0; y < height; ++y)
        rows[height - 1 - y] = out.row(y);
    png_read_image(png, rows.data());
    return true;
}

static Pixels decodePng(ByteView file)
{
    PngReader reader(file);
    Pixels out;
    std::vector<png_bytep> rows;
    if (!readPng(reader, out, rows))
        throw BadPicture("PNG: " + reader.error);
    return out;
}

namespace {

struct JpegReader {
    static constexpr int mostScans = 100; // a small file could keep us busy for hours with more

    // Zeroed, so that the destructor finds nothing to free if creation fails early.
    jpeg_decompress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg_progress_mgr progress{};
    std::jmp_buf leave;
    char error[JMSG_LENGTH_MAX] = "";

    JpegReader()
    {
        jpeg.err = jpeg_std_error(&errors);
        jpeg.client_data = this;
        errors.error_exit = fail;
        // Warnings speak of broken data, which would be shown as grey or shifted blocks.
        errors.emit_message = [](j_common_ptr info, int level) {
            // Negative levels are warnings and end the decoding, also for a file that is cut
            // short. Other messages are dropped.
            if (level < 0)
                fail(info);
        };
        progress.progress_monitor = [](j_common_ptr info) {
            // Scans are counted while decoding, as the header does not tell their number. The
            // error takes the same way out through fail.
            if (reinterpret_cast<j_decompress_ptr>(info)->input_scan_number > mostScans)
                ERREXIT(info, JERR_BAD_PROGRESSION);
        };
    }
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

    [[noreturn]] static void fail(j_common_ptr info)
    {
        auto& self = *static_cast<JpegReader*>(info->client_data);
        info->err->format_message(info, self.error);
        std::longjmp(self.leave, 1);
    }
};

} // namespace

static bool readJpeg(JpegReader& reader, ByteView file, Pixels& out)
{
    auto& jpeg = reader.jpeg;
    if (setjmp(reader.leave))
        return false;
    jpeg_create_decompress(&jpeg);
    // Has to follow jpeg_create_decompress, which clears the struct except for the error handler
    // and client_data set in the constructor.
    jpeg.progress = &reader.progress;
    jpeg_mem_src(&jpeg, file.data(), file.size());
    jpeg_read_header(&jpeg, true);
    // Not even an empty block of 8 x 8 pixels takes less than a bit.
    checkSize(jpeg.image_width, jpeg.image_height,
              uint64_t(jpeg.image_width) * jpeg.image_height / 64 / 8, file);
    // jpeg_read_header sets a default here, so the choice has to come after it and before
    // decompression starts. The alpha byte is filled with 255.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    out = Pixels(int32_t(jpeg.output_width), int32_t(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        // output_scanline counts from the top and moves on with each line read, which also ends
        // the loop.
        JSAMPROW row = out.row(int32_t(jpeg.output_height - 1 - jpeg.output_scanline));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

static Pixels decodeJpeg(ByteView file)
{
    JpegReader reader;
    Pixels out;
    if (!readJpeg(reader, file, out))
        throw BadPicture(std::string("JPEG: ") + reader.error);
    return out;
}

static bool startsWith(ByteView file, std::initializer_list<uint8_t> head)
{
    // The length is tested first, so that a very short file is not read past its end.
    return file.size() >= head.size() && std::equal(head.begin(), head.end(), file.begin());
}

Pixels decodePicture(ByteView file)
{
    if (startsWith(file, {0x89, 'P', 'N', 'G'}))
        return decodePng(file);
    if (startsWith(file, {0xFF, 0xD8, 0xFF}))
        return decodeJpeg(file);
    throw BadPicture("neither PNG nor JPEG");
}

Bytes encodePng(const Pixels& pixels)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = pixels.width;
    image.height = pixels.height;
    image.format = PNG_FORMAT_RGBA;
    // With a negative step libpng starts at the last row, though it still gets the address of the
    // first byte.
    const int upwards = -pixels.width * 4; // the lowest row comes first in memory
    // An upper bound for the file; writing replaces it with the true length, to which out is cut
    // afterwards.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes out(size);
    if (!png_image_write_to_memory(&image, out.data(), &size, 0, pixels.data.data(), upwards,
                                   nullptr))
        throw BadPicture(std::string("PNG: ") + image.message);
    out.resize(size);
    return out;
}
