#pragma once
#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "packer/packs.h"
#include "packer/references.h"

/// Turns the hand-written files of content/ into what the client loads.
///
/// Files outside of "Data/" are assets under "Assets/" and their own path; each folder becomes one
/// asset archive. "Data/..." is packed as it is. A ".spriteatlas" names the folders whose pictures
/// it holds: {"folders": ["Arts/UIData/Sprites/common"]}. "Tables/ConfigValueLO.json" holds the
/// rows of a table, "Tables/ConfigValueLO.cn.json" those for the channel cn. Files that lie in no
/// folder belong to the installed package.
class Packer {
public:
    explicit Packer(std::string content) : content_(std::move(content)) {}

    /// The entries of the client's pack by their names: "AB/tovu_ui", "allassets", "Data/..." ...
    packs::Entries pack();
    /// Afterwards: the files of the installed package but for its pack. "start" is the first scene
    /// with all that it shows.
    packs::Entries package(const std::string& scene = firstScene) const;

    static constexpr const char* firstScene = "Assets/Start/first.scene";
    static constexpr const char* agentScene = "Assets/Start/agent.scene"; // of the desktop's agent

    /// "content/Tovu/UI/Login.object:12: there is no component Imgae"; filled by `pack`, also with
    /// all errors that the client would log when it loads the assets.
    std::vector<std::string> problems;
    /// What stands in place of the text of a file: {"Tables/ConfigValueLO.json", "[...]"}.
    std::map<std::string, std::string> texts;

private:
    struct Bundle {
        std::vector<std::pair<std::string, Bytes>> files;
        std::vector<std::pair<std::string, std::string>> atlasSprites;
        std::set<std::string> dependencies; // of other bundles
    };
    struct Atlas {
        std::string path;
        std::vector<std::string> sprites;
        std::vector<Vector2> sizes;
    };

    void problem(const std::string& file, int line, std::string_view text);
    void addAtlas(const std::string& file, const std::vector<std::string>& all);
    void addAsset(const std::string& file);
    Bytes tables(const std::vector<std::string>& all);
    void findReferences();
    std::set<std::string> atlasesOf(const std::string& path) const;
    Bytes assetIndex() const;
    Bytes atlasIndex() const;

    std::string content_;
    Shared<AssetArchive> plain_; // the folder itself: templates find each other in it
    std::map<std::string, Bundle> bundles_;
    std::vector<Atlas> atlases_;
    std::set<std::string> inAtlas_; // files
    References references_;
};
