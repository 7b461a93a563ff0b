/*
 * Opens archives of assets from a file, from bytes or from a folder, and loads assets from them by
 * path and type. The three kinds differ in how they read an entry; the base class finds entries
 * and owns what is loaded. Pool threads read and decode, while the list of open archives and the
 * loaded assets belong to the main thread, so background work hands over its result when it is
 * asked in a later frame. writeArchive() produces the format that parseHead() and parseIndex()
 * take apart.
 */
#include "engine/content/asset_archive.h"

#include "engine/content/sprite_atlas.h"
#include "engine/files/binary.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/guard.h"
#include "engine/platform/threads.h"
#include "engine/time/clock.h"

namespace {

ThreadPool& loaders()
{
    static ThreadPool pool;
    return pool;
}

// Eight characters, which headSize counts on.
constexpr std::string_view magic = "assets\x1a\x01";
constexpr size_t headSize = 8 + 8 + 8; // magic, length of the whole, length of the index
// Limits the buffer that readFile() allocates for a length it has just read from the file.
constexpr uint64_t largestIndex = 64 << 20;

/// All that are open, for references from one archive into another.
std::vector<AssetArchive*>& openArchives()
{
    static auto& all = *new std::vector<AssetArchive*>; // archives may outlive all else
    return all;
}

std::string_view extensionOf(std::string_view path)
{
    // The point is part of the result, as in the table of kinds; a path without one gives an empty
    // extension.
    auto point = path.rfind('.');
    return point == path.npos ? std::string_view() : path.substr(point);
}

/// The first kind that makes a `type` of such a file.
Ptr<const AssetKind> kindFor(std::string_view path, const Type& type)
{
    // Asking for a base type accepts derived ones, so Asset itself matches every kind with this
    // extension.
    for (auto& kind : assetKinds())
        if (kind.extension == extensionOf(path) && kind.type().is(type))
            return &kind;
    return nullptr;
}

std::vector<AssetArchive::Entry> parseIndex(std::string_view text, uint64_t dataSize)
{
    auto entries = fromJson<std::vector<AssetArchive::Entry>>(text);
    // Subtracting instead of adding keeps huge numbers from wrapping around. With 100 bytes of
    // data, an entry at 90 may have at most 10; the first test makes sure that the difference
    // isn't negative.
    for (auto& entry : entries)
        if (entry.offset > dataSize || entry.size > dataSize - entry.offset)
            throw FormatError(filled("{0} lies outside of its archive", entry.path));
    return entries;
}

class FileArchive final : public AssetArchive {
public:
    // `data` counts from the start of the file, not of the archive, since an archive may lie
    // inside a larger file.
    FileArchive(std::shared_ptr<const File> file, uint64_t data, std::vector<Entry> entries)
        : AssetArchive(std::move(entries)), file_(std::move(file)), data_(data)
    {
    }
    Bytes read(const Entry& entry) const override
    {
        Bytes bytes(entry.size);
        // A read may give fewer bytes than asked; the rest is cut off rather than left as zeros.
        bytes.resize(file_->read(int64_t(data_ + entry.offset), bytes));
        return bytes;
    }

private:
    std::shared_ptr<const File> file_;
    uint64_t data_;
};

class BytesArchive final : public AssetArchive {
public:
    BytesArchive(Bytes bytes, uint64_t data, std::vector<Entry> entries)
        : AssetArchive(std::move(entries)), bytes_(std::move(bytes)), data_(data)
    {
    }
    Bytes read(const Entry& entry) const override
    {
        auto begin = bytes_.begin() + ptrdiff_t(data_ + entry.offset);
        return Bytes(begin, begin + ptrdiff_t(entry.size));
    }

private:
    Bytes bytes_;
    uint64_t data_;
};

class FolderArchive final : public AssetArchive {
public:
    FolderArchive(std::string folder, size_t prefix, std::vector<Entry> entries)
        : AssetArchive(std::move(entries)), folder_(std::move(folder)), prefix_(prefix)
    {
    }
    Bytes read(const Entry& entry) const override
    {
        // Reads the file as it is now, whatever size the entry noted at opening. One that can't be
        // read gives empty bytes.
        return files::read(folder_ + "/" + entry.path.substr(prefix_)).value_or(Bytes());
    }

private:
    std::string folder_;
    size_t prefix_;
};

struct Head {
    uint64_t length, indexLength;
};

Head parseHead(ByteView bytes, uint64_t available)
{
    BinaryReader reader(bytes);
    if (reader.readText(int64_t(magic.size())) != magic)
        throw FormatError("this is no asset archive");
    // Braces evaluate from left to right, so the lengths are read in the order in which they are
    // stored.
    Head head{reader.read<uint64_t>(), reader.read<uint64_t>()};
    // The length must be known to reach headSize before that is subtracted, as unsigned numbers
    // would wrap. Bytes after the archive are allowed.
    if (head.length > available || head.length < headSize ||
        head.indexLength > std::min(head.length - headSize, largestIndex))
        throw FormatError("the asset archive is cut off");
    return head;
}

std::shared_ptr<AssetArchive> readFile(std::shared_ptr<const File> file, uint64_t offset)
{
    uint64_t size = uint64_t(file->size());
    // Must come before size - offset below, which would wrap.
    if (offset > size)
        throw FormatError("the asset archive is cut off");
    Bytes bytes(headSize);
    bytes.resize(file->read(int64_t(offset), bytes));
    Head head = parseHead(bytes, size - offset);
    Bytes index(head.indexLength);
    index.resize(file->read(int64_t(offset + headSize), index));
    // Entries count their offsets from here: with an index of 100 bytes the data begins 124 bytes
    // into the archive.
    uint64_t data = headSize + head.indexLength;
    auto entries = parseIndex(textOf(index), head.length - data);
    return std::make_shared<FileArchive>(std::move(file), offset + data, std::move(entries));
}

/// References find what is open. The list belongs to the main thread.
std::shared_ptr<AssetArchive> opened(std::shared_ptr<AssetArchive> archive)
{
    // The list holds plain pointers and keeps no archive alive; isOpen tells the destructor to
    // take this one out again.
    openArchives().push_back(archive.get());
    archive->isOpen = true;
    return archive;
}

class OpeningImpl final : public AssetArchive::Opening {
public:
    // Never true in the frame that asked, however fast the pool was. It is also true after a
    // failure; archive() then gives null.
    bool isDone() override { return ready && Clock::frameCount() != frame; }
    std::shared_ptr<AssetArchive> archive() override
    {
        if (!isDone() || !result)
            return nullptr;
        // The archive is handed over once and listed only now, on the caller's thread; later calls
        // give null.
        return opened(std::exchange(result, nullptr));
    }

    const int32_t frame = Clock::frameCount();
    std::atomic<bool> ready = false;
    std::shared_ptr<AssetArchive> result;
};

} // namespace

AssetArchive::AssetArchive(std::vector<Entry> entries) : entries_(std::move(entries))
{
    // Keeps places in entries_, so the entries must not be reordered afterwards.
    for (size_t i = 0; i < entries_.size(); ++i)
        byPath_.emplace(entries_[i].path, i);
}

AssetArchive::~AssetArchive()
{
    // An archive that was never handed over may be destroyed on a pool thread, which must not
    // touch the list.
    if (isOpen)
        std::erase(openArchives(), this);
}

std::shared_ptr<AssetArchive::Opening> AssetArchive::open(std::string file, uint64_t offset,
                                                          std::shared_ptr<const File> opened)
{
    auto opening = std::make_shared<OpeningImpl>();
    // The weak pointer lets a request that was dropped before its turn cost nothing. An `opened`
    // file takes the place of the path.
    loaders().run([asked = std::weak_ptr(opening), file = std::move(file), offset, opened] {
        auto opening = asked.lock();
        if (!opening) // nobody waits for it any more
            return;
        guarded([&] {
            opening->result = readFile(opened ? opened : std::make_shared<File>(file), offset);
        });
        // Set after the result, and also when reading failed, so whoever sees it finds the result
        // complete and nobody waits for ever.
        opening->ready = true;
    });
    return opening;
}

std::shared_ptr<AssetArchive> AssetArchive::openNow(const std::string& path, uint64_t offset)
{
    // Unlike open(), this lets errors of reading reach the caller.
    return opened(readFile(std::make_shared<File>(path), offset));
}

std::shared_ptr<AssetArchive> AssetArchive::openBytes(Bytes bytes)
{
    Head head = parseHead(bytes, bytes.size());
    uint64_t data = headSize + head.indexLength;
    auto index = ByteView(bytes).subspan(headSize, head.indexLength);
    // The index is a view into `bytes`, so it must be parsed before they move into the archive.
    auto entries = parseIndex(textOf(index), head.length - data);
    return opened(std::make_shared<BytesArchive>(std::move(bytes), data, std::move(entries)));
}

std::shared_ptr<AssetArchive> AssetArchive::openFolder(const std::string& folder,
                                                       const std::string& prefix)
{
    std::vector<Entry> entries;
    for (auto& file : files::list(folder)) {
        auto kind = kindFor(file, typeOf<Asset>());
        uint64_t size = uint64_t(files::size(folder + "/" + file));
        // Files of no known kind are listed too, with an empty type name. The offset stays 0, as
        // the folder is read by path.
        entries.push_back(
            {prefix + file, std::string(kind ? kind->type().shortName() : ""), 0, size});
    }
    return opened(std::make_shared<FolderArchive>(folder, prefix.size(), std::move(entries)));
}

Ptr<const AssetArchive::Entry> AssetArchive::find(std::string_view path) const
{
    auto at = byPath_.find(path);
    return at == byPath_.end() ? nullptr : &entries_[at->second];
}

Ptr<Asset> AssetArchive::present(std::string_view path, const Type& type) const
{
    // One path may hold several assets, of different types.
    auto [begin, end] = loaded_.equal_range(path);
    for (auto at = begin; at != end; ++at)
        if (dynamicTypeOf(*at->second).is(type))
            return at->second.get();
    return nullptr;
}

Ptr<Asset> AssetArchive::keep(const Entry& entry, const Type& type, std::unique_ptr<Asset> asset)
{
    // The one already stored wins and the new one is destroyed, so pointers handed out before stay
    // valid.
    if (auto other = present(entry.path, type)) // another load was faster
        return other;
    // "Assets/ui/ok.object" becomes "ok". Without a slash, npos + 1 wraps to 0 and the name starts
    // at the beginning.
    auto slash = entry.path.rfind('/') + 1;
    asset->setName(entry.path.substr(slash, entry.path.rfind('.') - slash));
    return loaded_.emplace(entry.path, std::move(asset))->second.get();
}

static Asset* fromAtlas(const AssetArchive::Entry& entry, const Type& type)
{
    // The atlas is itself an asset, looked up in all open archives. It knows its sprites by file
    // name alone, without folder and extension.
    auto atlas = typeOf<Sprite>().is(type) ? findAsset<SpriteAtlas>(entry.atlas) : nullptr;
    auto slash = entry.path.rfind('/') + 1;
    auto name = std::string_view(entry.path).substr(slash, entry.path.rfind('.') - slash);
    return atlas ? atlas->find(name) : nullptr;
}

Ptr<Asset> AssetArchive::loadNow(std::string_view path, const Type& type)
{
    if (auto asset = present(path, type))
        return asset;
    auto entry = find(path);
    // Entries of an atlas have no bytes of their own, so this must come before the reading below.
    if (entry && !entry->atlas.empty())
        return fromAtlas(*entry, type);
    auto kind = entry ? kindFor(path, type) : nullptr;
    if (!kind)
        return nullptr;
    try {
        return keep(*entry, type, kind->load(read(*entry), entry->path));
    } catch (const std::exception& error) {
        // A failure isn't remembered: the next request tries again.
        console::error("{0} can't be loaded: {1}", path, error.what());
        return nullptr;
    }
}

/// Reads and decodes on a pool thread. Kinds for the main thread have nothing to wait for.
class LoadFromArchive final : public AssetLoad,
                              public std::enable_shared_from_this<LoadFromArchive> {
public:
    LoadFromArchive(std::shared_ptr<AssetArchive> archive, const AssetArchive::Entry* entry,
                    const Type& type)
        : archive_(std::move(archive)), entry_(entry), type_(type),
          kind_(entry && entry->atlas.empty() ? kindFor(entry->path, type) : nullptr)
    {
    }

    void begin()
    {
        if (!kind_ || !kind_->anyThread || archive_->present(entry_->path, type_))
            return finish();
        // Even if nobody waits for it any more, it ends here: it may be the last to hold the
        // archive, whose assets belong to the main thread.
        static auto& underWay = *new std::vector<std::shared_ptr<LoadFromArchive>>;
        std::erase_if(underWay, [](auto& load) { return load->ready_.load(); });
        underWay.push_back(shared_from_this());
        // The task holds only `this`; the list above keeps the load alive until it is ready.
        loaders().run([this] {
            try {
                decode();
            } catch (const std::exception& error) {
                failure_ = error.what();
            }
            // Must be the last thing the task touches: from here on begin() may drop the load from
            // its list, and the main thread may read the result.
            ready_ = true;
        });
    }

    bool isDone() override
    {
        // The asset is stored by whoever asks first in a later frame; a load that nobody asks
        // never puts its asset into the archive.
        if (!finished_ && ready_ && Clock::frameCount() != frame_)
            finish();
        return finished_;
    }
    Ptr<Asset> asset() override { return isDone() ? asset_.get() : nullptr; }

private:
    void decode() { decoded_ = kind_->load(archive_->read(*entry_), entry_->path); }

    void finish()
    {
        finished_ = true;
        if (decoded_)
            asset_ = archive_->keep(*entry_, type_, std::move(decoded_));
        else if (!failure_.empty())
            console::error("{0} can't be loaded: {1}", entry_->path, failure_);
        else if (entry_) // loaded before, of an atlas, or of a kind for the main thread
            asset_ = archive_->loadNow(entry_->path, type_);
        // Comes last because entry_ points into the archive, which may be destroyed here.
        archive_ = nullptr;
    }

    std::shared_ptr<AssetArchive> archive_;
    const AssetArchive::Entry* entry_;
    const Type& type_;
    const AssetKind* kind_;
    const int32_t frame_ = Clock::frameCount();
    std::atomic<bool> ready_ = false;
    std::unique_ptr<Asset> decoded_;
    std::string failure_;
    bool finished_ = false;
    Ref<Asset> asset_;
};

std::shared_ptr<AssetLoad> AssetArchive::load(std::string_view path, const Type& type)
{
    auto load = std::make_shared<LoadFromArchive>(shared_from_this(), find(path), type);
    // Not done in the constructor, as shared_from_this() needs an owner first.
    load->begin();
    return load;
}

std::vector<Asset*> AssetArchive::loadAll(const Type& type)
{
    std::vector<Asset*> all;
    // Entries that fail to load are logged by loadNow() and left out.
    for (auto& entry : entries_)
        if (kindFor(entry.path, type))
            if (auto asset = loadNow(entry.path, type))
                all.push_back(asset);
    return all;
}

Ptr<Asset> findAsset(std::string_view path, const Type& type)
{
    auto& open = openArchives();
    // Backwards, so an archive opened later hides the same path in earlier ones. The first that
    // has the path decides, even if its asset fails to load or has another type.
    for (size_t i = open.size(); i-- > 0;)
        if (open[i]->find(path))
            return open[i]->loadNow(path, type);
    return nullptr;
}

void unloadAssets()
{
    for (auto archive : openArchives())
        archive->unload();
}

std::shared_ptr<AssetLoad> loadAsset(std::string_view pathEnd, const Type& type)
{
    auto& open = openArchives();
    for (size_t i = open.size(); i-- > 0;)
        for (auto& entry : open[i]->entries())
            if (entry.path.ends_with(pathEnd))
                return open[i]->load(entry.path, type);
    return nullptr;
}

Bytes writeArchive(const std::vector<std::pair<std::string, Bytes>>& files,
                   const std::vector<std::pair<std::string, std::string>>& atlases)
{
    // Offsets count from the end of the index, so they don't depend on its size. Files of 10 and 5
    // bytes lie at 0 and 10, and the whole is 24 + index + 15 long.
    std::vector<AssetArchive::Entry> entries;
    uint64_t offset = 0;
    for (auto& [path, bytes] : files) {
        auto kind = kindFor(path, typeOf<Asset>());
        entries.push_back(
            {path, std::string(kind ? kind->type().shortName() : ""), offset, bytes.size()});
        offset += bytes.size();
    }
    // No offset or size is needed: loadNow() goes to the atlas instead of reading.
    for (auto& [sprite, atlas] : atlases)
        entries.push_back({sprite, "Sprite", 0, 0, atlas});
    std::string index = toJson(entries);
    BinaryWriter writer;
    writer.writeText(magic);
    writer.write<uint64_t>(headSize + index.size() + offset);
    writer.write<uint64_t>(index.size());
    writer.writeText(index);
    // Must keep the order in which the offsets were given out.
    for (auto& [path, bytes] : files)
        writer.writeBytes(bytes);
    // A member isn't moved out by a plain return; without the move all bytes would be copied.
    return std::move(writer.bytes);
}
