#pragma once
#include "engine/ordered_map.h"
#include "resources/assets/asset_manager.h"
#include "resources/assets/cartoon.h"

class SpriteAtlas;

namespace TQ {

struct SpriteInfo {
    std::string assetPath; // in the present language
    int16_t width = 0, height = 0;
};

/// A sprite by its name. One that a change of language replaces stays as it is for those who hold
/// it.
class SSprite final : public QEL::ISprite, public std::enable_shared_from_this<SSprite> {
public:
    explicit SSprite(const SpriteInfo& info);

    int32_t width() const override { return info.width; }
    int32_t height() const override { return info.height; }
    Ptr<Sprite> Get() const override;
    /// At once if it has ended, well or not.
    void OnLoadEnd(std::function<void(const Pointer& self)> onEnd);

private:
    const SpriteInfo info;
    Tovu::AssetRef asset;
};

/// All sprites of the interface by the names of their files.
class SpritesLoad {
public:
    /// Reads the pack's index. Throws for a damaged one.
    static void Init();
    static void AddSpriteName(const std::string& f, int32_t w, int32_t h);

    /// Null for an unknown name, which `Get` logs.
    static QEL::ISprite::Pointer TryGet(const std::string& name);
    static QEL::ISprite::Pointer Get(const std::string& name);
    /// Empty, with an error in the log, for an unknown name.
    static std::string GetAssetPathByName(const std::string& name);

    /// Shows the sprites of a language, given by its Chinese name and the suffix of its resources.
    static void SetLang(const std::string& code, const std::string& res,
                        std::function<void()> func);
    /// The sprite that stands for this one in the present language.
    static Ptr<Sprite> LangTo(Ptr<Sprite> sprite);

    /// For an engine that asks for atlases when it draws; ours never does.
    static void AtlasRequested(const std::string& tag,
                               std::function<void(Ptr<SpriteAtlas>)> action);
    static void Clear();

private:
    struct SD {
        SpriteInfo info;
        Shared<SSprite> sprite; // once somebody asked for it

        void ResetLang(const std::string& code);
        void setPath(std::string path);
    };
    static void RsetLang(const std::string& code);

    static inline std::unordered_map<std::string, SD> nameToAssetPaths;
    static inline Tovu::AssetRef lang_asset; // the atlas of the present language
};

/// Moving pictures: the sprites "anim_NAME_1", "anim_NAME_2" and so on.
class CartoonLoad {
public:
    /// Null without a first sprite.
    static QEL::Cartoon::Pointer Get(const std::string& name);
    /// Appends those with the names 0 to 199.
    static void GetAllCartoon(std::vector<QEL::Cartoon::Pointer>& cartoons);
    static void Clear() { Cartoons.clear(); }

private:
    static inline std::unordered_map<std::string, QEL::Cartoon::Pointer> Cartoons;
};

} // namespace TQ
