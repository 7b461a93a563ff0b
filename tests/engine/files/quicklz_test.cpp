/*
 * Checks the QuickLZ packer and unpacker against stored blocks, damaged blocks and data made on
 * the spot. Each stored sample is a plain ".raw" file with a packed twin for level 1 and level 3.
 * Unpacking takes the greatest size allowed and answers with the plain bytes or throws BadBlock.
 */
#include "engine/files/quicklz.h"
#include "test_files.h"

#include <fstream>
#include <gtest/gtest.h>
#include <random>

namespace {

constexpr size_t limit = 1 << 20;
const std::filesystem::path folder = testFile("engine/quicklz");

Bytes fileBytes(const std::filesystem::path& path)
{
    // A file that can't be opened gives no bytes instead of an error.
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::vector<std::string> knownBlocks()
{
    std::vector<std::string> names;
    for (auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".raw")
            names.push_back(entry.path().stem());
    return names;
}

/// Any other end than an answer within the limit or BadBlock fails the test.
void expectSafe(ByteView block)
{
    try {
        EXPECT_LE(quicklz::decompress(block, limit).size(), limit);
    } catch (const quicklz::BadBlock&) {
    }
}

} // namespace

TEST(QuickLz, ReadsKnownBlocks)
{
    auto names = knownBlocks();
    // Without this, an empty folder would pass with nothing compared.
    ASSERT_GE(names.size(), 10u);
    for (auto& name : names)
        for (auto level : {".level1", ".level3"})
            EXPECT_EQ(quicklz::decompress(fileBytes(folder / (name + level)), limit),
                      fileBytes(folder / (name + ".raw")))
                << name << level;
}

TEST(QuickLz, EndsSafelyOnDamagedBlocks)
{
    for (auto& name : knownBlocks())
        for (auto level : {".level1", ".level3"}) {
            auto block = fileBytes(folder / (name + level));
            // Limits the work to about 500 places in each block: 2000 bytes give a step of 5 and
            // 400 places.
            auto step = 1 + block.size() / 500;
            for (size_t i = 0; i < block.size(); i += step) {
                // An exact copy, so that a read beyond it shows under the address sanitizer.
                Bytes cut(block.begin(), block.begin() + i);
                EXPECT_THROW(quicklz::decompress(cut, limit), quicklz::BadBlock);
                // Flips the lowest bit, the highest bit and all bits of one byte. The result may
                // still unpack, so either end is accepted, whereas a shortened block must be
                // refused.
                for (uint8_t change : {0x01, 0x80, 0xFF}) {
                    auto changed = block;
                    changed[i] ^= change;
                    expectSafe(changed);
                }
            }
        }
}

TEST(QuickLz, KeepsTheSizeLimit)
{
    auto block = quicklz::compress(Bytes(5000, 'a'));
    EXPECT_EQ(quicklz::decompress(block, 5000).size(), 5000u);
    EXPECT_THROW(quicklz::decompress(block, 4999), quicklz::BadBlock);
    block[8] = 0x7F; // a plain size that no block of this length can have
    // With no real limit given, the size claimed by the block has to be checked against the
    // block's own length.
    EXPECT_THROW(quicklz::decompress(block, SIZE_MAX), quicklz::BadBlock);
}

TEST(QuickLz, WritesWhatItReads)
{
    // The fixed seed makes the same data in every run, so a failure can be repeated.
    std::mt19937 random(7);
    auto expectKept = [](const Bytes& plain, const char* what) {
        EXPECT_EQ(quicklz::decompress(quicklz::compress(plain), plain.size()), plain)
            << what << ' ' << plain.size();
    };
    // Every length from 0 up is tried, with data that packs very well, hardly at all and
    // moderately. The limit passed is the exact plain size.
    for (size_t size = 0; size <= 1000; ++size) {
        Bytes run(size, 'a'), noise(size), text(size);
        for (auto& byte : noise)
            byte = uint8_t(random());
        for (size_t i = 0; i < size; ++i)
            text[i] = uint8_t("ab,"[random() % 3]);
        expectKept(run, "run");
        expectKept(noise, "random");
        expectKept(text, "text");
    }
    auto table = fileBytes(folder / "table-like-40000.raw");
    // Storing the data unpacked would also survive the round trip, so the gain is checked
    // separately.
    EXPECT_LT(quicklz::compress(table).size(), table.size() * 2 / 3);
    expectKept(table, "table");
}
