/*
 * Builds the client's pack from a content folder that it holds open as one plain archive. `pack`
 * first adds the atlases, because they claim pictures that would else become assets of their own,
 * then the remaining files. Only when all bundles are filled can the references between them be
 * found, and the archives and both indexes come last. Bundles, atlases and references stay in the
 * object, and `package` reads the open folder and the references, so it works only after `pack`.
 * Many faults in the content are gathered in `problems`, so that one run can report several.
 */
#include "packer/packer.h"

#include "config/table_writer.h"
#include "engine/console.h"
#include "engine/content/asset_archive.h"
#include "engine/content/sprite_atlas.h"
#include "engine/files/binary.h"
#include "engine/files/files.h"
#include "engine/files/json.h"
#include "engine/text/text.h"
#include "foundation/codes/varints.h"

using BinaryWRExtensions::Write7BitEncodedInt;

namespace {

// Paths in the archive and in references begin with this, while `file` in the methods below is the
// path without it. Adding or cutting it in the wrong place makes lookups miss.
constexpr std::string_view prefix = "Assets/";
/// Pictures that stand in for others of the same name while their language is shown.
constexpr std::string_view translated = "Assets/Arts/UIData/lang/";

/// "Tovu/UI/Login.object" lies in "tovu_ui".
std::string bundleOf(const std::string& file)
{
    // Shaders of all folders share this one bundle.
    if (file.ends_with(".shader"))
        return "allshader.shader";
    // An atlas that lies in no folder keeps its whole file name here, as rfind gives npos. Folders
    // such as "Tovu/UI" and "Tovu_UI" yield the same name and so share a bundle.
    std::string name = file.substr(0, file.rfind('/'));
    for (char& c : name)
        c = c == '/' ? '_' : char(std::tolower(c));
    return name;
}

bool isPicture(std::string_view file)
{
    return file.ends_with(".png") || file.ends_with(".jpg");
}

/// What editors leave beside the files: hidden ones and backups.
bool isLeftover(const std::string& file)
{
    // In a file without a slash, npos + 1 wraps to 0, so the first character is looked at.
    return file[file.rfind('/') + 1] == '.' || file.ends_with('~');
}

std::string stem(const std::string& file)
{
    // Only the last ending goes: "Tables/ConfigValueLO.cn.json" gives "ConfigValueLO.cn", from
    // which `tables` takes the variant.
    auto slash = file.rfind('/') + 1;
    return file.substr(slash, file.rfind('.') - slash);
}

/// Texts that the indexes name by their numbers.
class Names {
public:
    int32_t number(const std::string& name)
    {
        // The size is taken before the insertion, so new names get 0, 1, 2 and so on, and a known
        // name keeps its number.
        return numbers_.try_emplace(name, int32_t(numbers_.size())).first->second;
    }
    // The numbers themselves aren't written: a name's position stands for its number, so the map
    // must go through the names in the order of their insertion.
    void write(BinaryWriter& writer) const
    {
        Write7BitEncodedInt(writer, int32_t(numbers_.size()));
        for (auto& [name, number] : numbers_) {
            Write7BitEncodedInt(writer, int32_t(name.size()));
            writer.writeText(name);
        }
    }

private:
    OrderedMap<std::string, int32_t> numbers_;
};

struct AtlasText {
    std::vector<std::string> folders;
    REFLECT(AtlasText, folders)
};

} // namespace

// Callers that know no line pass 1, which keeps the form "content/file:1: text".
void Packer::problem(const std::string& file, int line, std::string_view text)
{
    problems.push_back(filled("{0}/{1}:{2}: {3}", content_, file, line, text));
}

void Packer::addAtlas(const std::string& file, const std::vector<std::string>& all)
{
    Atlas atlas{"Assets/" + file, {}, {}};
    std::vector<SpriteAtlas::Source> sources;
    auto text = fromJson<AtlasText>(files::readText(content_ + "/" + file).value_or(""));
    for (auto& folder : text.folders)
        for (auto& picture : all) {
            // The added slash keeps "Arts/common" from taking the pictures of "Arts/common2".
            // Pictures in deeper folders count too.
            if (!isPicture(picture) || !picture.starts_with(folder + "/"))
                continue;
            auto pixels = decodePicture(files::read(content_ + "/" + picture).value_or(Bytes()));
            // `sprites` and `sizes` grow together, since `atlasIndex` pairs them by position. The
            // size is noted before the pixels are moved away.
            atlas.sprites.push_back("Assets/" + picture);
            atlas.sizes.emplace_back(pixels.width, pixels.height);
            sources.push_back({stem(picture), std::move(pixels), {}});
            inAtlas_.insert(picture);
        }
    // Each sprite is listed under its picture's path, so that `findReferences` can tell which
    // bundle a template needs when it names that picture.
    auto& bundle = bundles_[bundleOf(file)];
    bundle.files.emplace_back(atlas.path, SpriteAtlas::pack(std::move(sources)));
    for (auto& sprite : atlas.sprites)
        bundle.atlasSprites.emplace_back(sprite, atlas.path);
    atlases_.push_back(std::move(atlas));
}

// What goes into the bundle are the bytes of the file as they stand; the loaded asset is dropped.
// The path must come from the entries of `plain_`, as the result of `find` isn't checked.
void Packer::addAsset(const std::string& file)
{
    std::string path = "Assets/" + file;
    plain_->loadNow(path, typeOf<Asset>()); // for the errors that the client would log
    bundles_[bundleOf(file)].files.emplace_back(path, plain_->read(*plain_->find(path)));
}

Bytes Packer::tables(const std::vector<std::string>& all)
{
    std::vector<Config::TableRows> tables;
    std::map<std::string, std::string> places;
    for (auto& file : all) {
        if (!file.starts_with("Tables/") || !file.ends_with(".json"))
            continue;
        auto name = stem(file), variant = std::string();
        // The name still holds the variant here, so "X.json" and "X.cn.json" may stand side by
        // side, but not "Tables/a/X.json" and "Tables/b/X.json".
        if (auto [known, isNew] = places.emplace(name, file); !isNew)
            problem(file, 1, filled("{0}/{1} is the same table", content_, known->second));
        // "ConfigValueLO.cn" becomes the table "ConfigValueLO" with the variant "cn". The variant
        // is copied before the name is cut.
        if (auto dot = name.find('.'); dot != name.npos) {
            variant = name.substr(dot + 1);
            name.resize(dot);
        }
        // A text from `texts` wins over the file's own, but only for files that exist in the
        // folder, since the loop goes over those.
        auto text = texts.find(file);
        tables.push_back({name,
                          text == texts.end() ? files::readText(content_ + "/" + file).value_or("")
                                              : text->second,
                          variant});
    }
    try {
        return Config::WriteTables(tables);
    } catch (const Config::BadTable& error) {
        // The empty result lets `pack` go on and find other problems; the caller has to look at
        // `problems` before using the entries.
        problems.push_back(filled("{0}/Tables/{1}", content_, error.what()));
        return {};
    }
}

/// A bundle needs those of all assets that its own lead to.
void Packer::findReferences()
{
    // Filled completely before the second pass, as an asset may lead to a bundle that comes later
    // by name.
    std::map<std::string, std::string> home;
    for (auto& [name, bundle] : bundles_) {
        for (auto& [path, bytes] : bundle.files) {
            home[path] = name;
            references_.add(path, textOf(bytes));
            // What the engine fills gaps with, and what texts know by its name:
            if (path.starts_with("Assets/Tovu/Plain/") || path.starts_with("Assets/Fonts/") ||
                path == "Assets/Tovu/SymbolTextInit.object")
                references_.addForTemplates(path);
        }
        for (auto& [sprite, atlas] : bundle.atlasSprites)
            home[sprite] = name;
    }
    // `from` follows references through other assets, so the dependencies already include indirect
    // ones. Paths that lie in no bundle are passed over.
    for (auto& [name, bundle] : bundles_)
        for (auto& [path, bytes] : bundle.files)
            for (auto& needed : references_.from(path))
                if (auto other = home.find(needed); other != home.end() && other->second != name)
                    bundle.dependencies.insert(other->second);
}

std::set<std::string> Packer::atlasesOf(const std::string& path) const
{
    // A picture that lies in two atlases brings in both.
    std::set<std::string> needed;
    for (auto& other : references_.from(path))
        for (auto& atlas : atlases_)
            if (std::ranges::count(atlas.sprites, other))
                needed.insert(atlas.path);
    return needed;
}

Bytes Packer::assetIndex() const
{
    Names names;
    // Numbers are given out while the body is written, yet the names stand before it in the index;
    // hence the separate writers.
    BinaryWriter body;
    Write7BitEncodedInt(body, int32_t(bundles_.size()));
    for (auto& [name, bundle] : bundles_) {
        Write7BitEncodedInt(body, names.number(name));
        Write7BitEncodedInt(body, int32_t(bundle.files.size()));
        for (auto& [path, bytes] : bundle.files)
            Write7BitEncodedInt(body, names.number(path));
        Write7BitEncodedInt(body, int32_t(bundle.dependencies.size()));
        for (auto& other : bundle.dependencies)
            Write7BitEncodedInt(body, names.number(other));
    }
    BinaryWriter index;
    names.write(index);
    index.writeBytes(body.bytes);
    return std::move(index.bytes);
}

Bytes Packer::atlasIndex() const
{
    Names names;
    BinaryWriter body;
    Write7BitEncodedInt(body, int32_t(atlases_.size()));
    for (auto& atlas : atlases_) {
        Write7BitEncodedInt(body, names.number(atlas.path));
        Write7BitEncodedInt(body, int32_t(atlas.sprites.size()));
        for (auto& sprite : atlas.sprites)
            Write7BitEncodedInt(body, names.number(sprite));
    }
    // Gathered first because their count precedes them. Assets that need no atlas are left out.
    std::map<std::string, std::set<std::string>> needed;
    for (auto& [name, bundle] : bundles_)
        for (auto& [path, bytes] : bundle.files)
            if (auto atlases = atlasesOf(path); !atlases.empty())
                needed[path] = std::move(atlases);
    Write7BitEncodedInt(body, int32_t(needed.size()));
    for (auto& [path, atlases] : needed) {
        Write7BitEncodedInt(body, names.number(path));
        Write7BitEncodedInt(body, int32_t(atlases.size()));
        for (auto& atlas : atlases)
            Write7BitEncodedInt(body, names.number(atlas));
    }
    // Translated sprites are skipped, so the count is known only after the loop, and the sprites
    // wait in a writer of their own. A picture of 64 by 32 adds its name's number, 64 and 32.
    int32_t count = 0;
    BinaryWriter sprites;
    for (auto& atlas : atlases_)
        for (size_t i = 0; i < atlas.sprites.size(); ++i) {
            if (atlas.sprites[i].starts_with(translated))
                continue;
            ++count;
            Write7BitEncodedInt(sprites, names.number(atlas.sprites[i]));
            Write7BitEncodedInt(sprites, int32_t(atlas.sizes[i].x));
            Write7BitEncodedInt(sprites, int32_t(atlas.sizes[i].y));
        }
    Write7BitEncodedInt(body, count);
    body.writeBytes(sprites.bytes);
    BinaryWriter index;
    names.write(index);
    index.writeBytes(body.bytes);
    return std::move(index.bytes);
}

packs::Entries Packer::pack()
{
    // Listens before the folder is opened, so errors logged from then on count as problems.
    // "Assets/Tovu/UI/Login.object:12: ..." is turned into the path below the content folder.
    auto ear = console::listen([this](const console::Entry& entry) {
        bool isAsset = entry.text.starts_with(prefix);
        if (entry.level != console::Level::Log && entry.level != console::Level::Warning)
            problems.push_back(isAsset ? content_ + "/" + entry.text.substr(prefix.size())
                                       : entry.text);
    });
    plain_ = AssetArchive::openFolder(content_);
    if (!plain_->find(firstScene))
        problems.push_back(filled("{0}/{1} is missing", content_,
                                  std::string_view(firstScene).substr(prefix.size())));
    packs::Entries entries;
    std::vector<std::string> all;
    for (auto& entry : plain_->entries())
        if (!isLeftover(entry.path))
            all.push_back(entry.path.substr(prefix.size()));
    for (auto& file : all)
        if (file.ends_with(".spriteatlas"))
            try {
                // Caught for each atlas, so that a broken one doesn't keep the others from being
                // checked.
                addAtlas(file, all);
            } catch (const std::exception& error) {
                problem(file, 1, error.what());
            }
    for (auto& file : all) {
        // Files in no folder match neither branch; `package` takes them up.
        if (file.starts_with("Data/"))
            entries[file] = files::read(content_ + "/" + file).value_or(Bytes());
        else if (file.find('/') != file.npos && !file.starts_with("Tables/") &&
                 !file.ends_with(".spriteatlas") && !inAtlas_.contains(file))
            addAsset(file);
    }
    // Set after the loop, so it replaces a file of that name from "Data/".
    entries["Data/AllConfig.bytes"] = tables(all);
    bundles_["allshader.shader"]; // the client asks for it even if there are no shaders
    // Has to follow the last change to the bundles' files and precede both indexes, which write
    // what it finds.
    findReferences();
    for (auto& [name, bundle] : bundles_)
        entries["AB/" + name] = writeArchive(bundle.files, bundle.atlasSprites);
    entries["allassets"] = assetIndex();
    entries["atlasinfo"] = atlasIndex();
    return entries;
}

packs::Entries Packer::package(const std::string& first) const
{
    packs::Entries package;
    for (auto& entry : plain_->entries())
        if (auto file = entry.path.substr(prefix.size());
            file.find('/') == file.npos && !isLeftover(file))
            package[file] = plain_->read(entry);
    std::vector<std::pair<std::string, Bytes>> scene;
    // Pictures come from the folder as single files, even those that `pack` put into an atlas, so
    // the scene needs no other bundle for them. Names without a file are skipped.
    for (auto& path : references_.from(first))
        if (auto entry = plain_->find(path)) // the client asks for the first scene by one name
            scene.emplace_back(path == first ? firstScene : path, plain_->read(*entry));
    package["start"] = writeArchive(scene);
    return package;
}
