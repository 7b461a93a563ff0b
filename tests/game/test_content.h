/*
 * Builds a small set of content packs on disk and starts the asset classes on it. addBundle writes
 * an archive at once but only collects its index entries; open then writes the whole index and
 * initializes ABManager, so bundles have to be added before it. The index refers to bundles and
 * assets by their position in one shared list of names. Much of the state involved is static,
 * which is why the destructor clears it for the next test.
 */
#pragma once
#include "test_engine.h"

#include "engine/content/sprite_atlas.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "foundation/codes/varints.h"
#include "foundation/time/frame_timer.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/bundle_load.h"
#include "resources/assets/sprite_atlas_info.h"
#include "resources/assets/sprites_load.h"
#include "resources/packs/packs.h"

/// An engine with a frame timer, and packs that the test fills: a folder stands in for them.
///
///     TestContent client;
///     client.addBundle("ui", {{"Assets/Tovu/A.object", "{}"}});
///     client.open();
struct TestContent : TestEngine {
    using Files = std::vector<std::pair<std::string, Bytes>>;

    TestContent()
    {
        using XTools::TimerMgrObj;
        TimerMgrObj::CreateInstance();
        auto timer = TimerMgrObj::Instance();
        // The timer has no clock of its own here; the phases of the engine's frame drive it. Both
        // lambdas hold their own copy of the timer pointer.
        Engine::current().join(Engine::Phase::Update, "timer", [timer] { timer->Update(); });
        Engine::current().join(Engine::Phase::LateUpdate, "late", [timer] { timer->LateUpdate(); });
        files::createFolder(folders().streamingAssets);
        // Written before InitExterPath is given the folder, so the entry is there from the start.
        write("resoruce_config", "1.0");
        Tovu::ResourcesPack::InitExterPath(packs);
    }
    ~TestContent()
    {
        until([] { return Tovu::BundleLoad::LoadingCount == 0; }); // the folder is about to go
        TQ::CartoonLoad::Clear();
        TQ::SpritesLoad::Clear();
        Tovu::SpriteAtlasInfo::Clear();
        Tovu::AssetManager::Clear();
        Tovu::IntGroup::Clear();
        Tovu::ResourcesPack::Release();
        XTools::TimerMgrObj::ReleaseInstance();
    }

    void write(const std::string& entry, ByteView content) const
    {
        files::remove(packs + entry); // truncating it would wait for the disk
        File(packs + entry, File::Create).write(0, content);
    }
    void write(const std::string& entry, std::string_view content) const
    {
        write(entry, bytesOf(content));
    }

    // Appends one record: the bundle's number, its asset count and their numbers, then the count
    // of needed bundles and theirs. A first bundle "ui" with one asset and no needs gives 0, 1, 1,
    // 0. A needed bundle may be added later, as its number is fixed at the first mention.
    void addBundle(const std::string& name, const Files& assets,
                   const std::vector<std::string>& needed = {})
    {
        write("AB/" + name, writeArchive(assets));
        numbers_.push_back(nameNumber(name));
        numbers_.push_back(int32_t(assets.size()));
        for (auto& [path, content] : assets)
            numbers_.push_back(nameNumber(path));
        numbers_.push_back(int32_t(needed.size()));
        for (auto& other : needed)
            numbers_.push_back(nameNumber(other));
        ++bundles_;
    }
    /// Lets the client read the index of the bundles.
    void open() const
    {
        // Works on a copy, so the count in front is not left in numbers_ and open can be called
        // again after more bundles.
        auto numbers = numbers_;
        numbers.insert(numbers.begin(), bundles_);
        write("allassets", indexOf(names_, numbers));
        Tovu::ABManager::Initialize();
    }

    /// The form of all indexes: texts, then small numbers.
    static Bytes indexOf(const std::vector<std::string>& texts, const std::vector<int32_t>& numbers)
    {
        using BinaryWRExtensions::Write7BitEncodedInt;
        BinaryWriter writer;
        Write7BitEncodedInt(writer, int32_t(texts.size()));
        for (auto& text : texts) {
            // The length counts bytes, not characters.
            Write7BitEncodedInt(writer, int32_t(text.size()));
            writer.writeText(text);
        }
        for (int32_t number : numbers)
            Write7BitEncodedInt(writer, number);
        return writer.bytes;
    }
    static Bytes bytes(std::string_view text) { return Bytes(text.begin(), text.end()); }
    static Bytes picture(int32_t width, int32_t height)
    {
        return encodePng(Pixels(width, height, Color32(255, 255, 255)));
    }

    // Initialized before the constructor's body, which already writes there. The slash at the end
    // is needed because entry names are appended directly.
    const std::string packs = folders().persistent + "/packs/";

private:
    // Gives a name its position in names_, adding it at the end if it is new. Names are never
    // removed or reordered, so numbers already handed out stay valid.
    int32_t nameNumber(const std::string& name)
    {
        auto known = std::ranges::find(names_, name);
        if (known == names_.end())
            known = names_.insert(known, name);
        return int32_t(known - names_.begin());
    }

    std::vector<std::string> names_;
    std::vector<int32_t> numbers_;
    int32_t bundles_ = 0;
};
