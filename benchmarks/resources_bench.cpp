/*
 * Compares opening a pack of 20,000 entries and reading them by name with the same in libzip.
 * TwoPacks writes both files from the same names and contents, once, on the first call of packs,
 * and removes them when the process ends. Both readers open their file anew in each pass, so that
 * opening counts too.
 */
#include "resources/packs/packs.h"

#include "engine/text/text.h"
#include "versus.h"

#include <zip.h>

namespace {

constexpr int entryCount = 20'000;

/// The same entries in a pack and, uncompressed, in a zip file.
struct TwoPacks {
    TwoPacks()
    {
        files::createFolder(folder);
        Tovu::Archive::Sources sources;
        zip_t* file = zip_open(zip.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
        for (int i = 0; i < entryCount; ++i) {
            names.push_back(filled("AB/tovu_ui_{0}/{1}", i % 150, i));
            // Sizes run from 200 to 4,199 bytes: entry 200 has 200 + 7,400 % 4,000 = 3,600. All
            // fit the readers' buffer of 8,192, so one read takes a whole entry.
            contents.emplace_back(size_t(200 + i * 37 % 4000), uint8_t(i));
            sources.emplace_back(names[i], std::make_unique<MemoryStream>(contents[i]));
            // libzip keeps just the pointer and reads the bytes in zip_close, so contents must
            // stay alive until then.
            auto source = zip_source_buffer(file, contents[i].data(), contents[i].size(), 0);
            auto index = zip_uint64_t(zip_file_add(file, names[i].c_str(), source, 0));
            zip_set_file_compression(file, index, ZIP_CM_STORE, 0);
        }
        zip_close(file);
        Tovu::Archive::Generate(pack, std::move(sources));
    }
    ~TwoPacks() { files::remove(folder); }

    // The process id keeps two runs apart. Members are initialised in the order they are declared,
    // so folder must stand before the two paths built from it.
    const std::string folder =
        (std::filesystem::temp_directory_path() / filled("packs_{0}", getpid())).string();
    const std::string pack = folder + "/pack.awb", zip = folder + "/pack.zip";
    std::vector<std::string> names;
    std::vector<Bytes> contents;
};

const TwoPacks& packs()
{
    static const TwoPacks both;
    return both;
}

void readPack(benchmark::State& state)
{
    auto& from = packs();
    Bytes buffer(8192, 0);
    for (auto _ : state) {
        Tovu::Archives archives;
        archives.emplace_back(from.pack).InitDefault();
        Tovu::ResUnite reader(std::move(archives));
        size_t sum = 0;
        for (auto& name : from.names)
            sum += reader.FindBaseStream(name)->read(buffer);
        benchmark::DoNotOptimize(sum);
    }
}

void readZip(benchmark::State& state)
{
    auto& from = packs();
    Bytes buffer(8192, 0);
    for (auto _ : state) {
        zip_t* zip = zip_open(from.zip.c_str(), ZIP_RDONLY, nullptr);
        int64_t sum = 0;
        for (auto& name : from.names) {
            zip_file_t* file = zip_fopen(zip, name.c_str(), 0);
            sum += zip_fread(file, buffer.data(), buffer.size());
            zip_fclose(file);
        }
        zip_discard(zip);
        benchmark::DoNotOptimize(sum);
    }
}

const bool reading =
    versus("pack of 20,000 entries, opened and read", readPack, readZip, timesAsFast(2));

} // namespace
