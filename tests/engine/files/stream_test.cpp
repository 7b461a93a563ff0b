/*
 * Runs the same writes, seeks and reads on a file and on memory through their common base, so both
 * must give the same lengths and bytes.
 */
#include "engine/files/stream.h"
#include "temp_folder.h"

#include <gtest/gtest.h>

TEST(Stream, FilesAndMemoryBehaveAlike)
{
    TempFolder folder;
    FileStream file(folder / "data", File::Create);
    MemoryStream memory;
    const Bytes plain(10000, 7);
    for (Stream* stream : {static_cast<Stream*>(&file), static_cast<Stream*>(&memory)}) {
        stream->write(plain);
        // The first new byte replaces the last of the 10,000, the second adds one.
        stream->seek(9999);
        stream->write(Bytes{1, 2});
        EXPECT_EQ(stream->length(), 10001);
        stream->seek(1);
        Bytes all = readAll(*stream);
        EXPECT_EQ(all.size(), 10000u);
        EXPECT_EQ(all.back(), 2);
        Bytes none(1);
        EXPECT_EQ(stream->read(none), 0u);
    }
    EXPECT_THROW(FileStream(folder / "none"), std::system_error);
}
