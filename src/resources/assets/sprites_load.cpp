/*
 * Finds interface sprites and cartoons by short name and switches them between languages. Init
 * fills the table from the pack's index, TryGet creates a sprite on first request, and a cartoon
 * is put together from numbered sprites. SetLang loads the atlas of a language and then redirects
 * the paths in the table, so later requests load the other picture; LangTo instead swaps a sprite
 * already in hand through that atlas.
 */
#include "resources/assets/sprites_load.h"

#include "engine/console.h"
#include "engine/content/sprite_atlas.h"
#include "engine/reflection/hotfix.h"
#include "foundation/codes/varints.h"
#include "foundation/events/delegate_info.h"
#include "foundation/log/log.h"
#include "resources/assets/sprite_atlas_info.h"

namespace TQ {

using BinaryWRExtensions::Read7BitEncodedInt;
using Tovu::AssetManager;
using Tovu::AssetRef;

static const std::string sprites_root = "Assets/Arts/UIData/Sprites/";
static const std::string langRoot = "Assets/Arts/UIData/lang/";
static constexpr std::string_view defaultCode = "中文";

SSprite::SSprite(const SpriteInfo& info)
    : info(info), asset(AssetManager::Load<Sprite>(info.assetPath))
{
}

Ptr<Sprite> SSprite::Get() const
{
    HOTFIX(Get);
    return cast<Sprite>(asset->asset.get());
}

void SSprite::OnLoadEnd(std::function<void(const Pointer& self)> onEnd)
{
    HOTFIX(OnLoadEnd, onEnd);
    if (asset->isDone)
        return onEnd(shared_from_this());
    // The lambda holds the sprite until the load has ended, even if nobody else does. This needs
    // an object owned by a shared pointer, as TryGet makes it.
    asset->AddEnd([self = shared_from_this(), onEnd = std::move(onEnd)](auto&) { onEnd(self); });
}

void SpritesLoad::Init()
{
    HOTFIX_STATIC(Init);
    nameToAssetPaths.clear();
    // Cartoons hold sprites of the previous table, so they go with it.
    CartoonLoad::Clear();
    QEL::Tools::s_get_sprite = &SpritesLoad::Get;
    QEL::Tools::s_get_cartoon = &CartoonLoad::Get;
    Tovu::SpriteAtlasInfo::Init([](const Tovu::StrKeyReader& names, BinaryReader& reader) {
        for (int32_t left = Read7BitEncodedInt(reader); left > 0; --left) {
            auto& path = names.next(reader);
            // The initialisers run from left to right, so the width is read before the height, as
            // the index has them.
            int32_t width = Read7BitEncodedInt(reader), height = Read7BitEncodedInt(reader);
            AddSpriteName(*path, width, height);
        }
    });
}

/// "item@coin_big.png" is "coin_big", any other file has its own name.
static std::string spriteName(const std::string& path)
{
    // The first "@" in the path decides, else the last "/": "Sprites/ui/ok.png" gives "ok". With
    // neither, npos + 1 wraps to 0 and the whole path is used.
    size_t begin = path.find('@');
    if (begin == path.npos)
        begin = path.rfind('/');
    std::string name = path.substr(begin + 1);
    return name.substr(0, name.rfind('.'));
}

void SpritesLoad::AddSpriteName(const std::string& f, int32_t w, int32_t h)
{
    HOTFIX_STATIC(AddSpriteName, f, w, h);
    SD sprite{{f, saturate<int16_t>(w), saturate<int16_t>(h)}};
    std::string name = spriteName(f);
    // Of two files with the same name the first stays and the second is only logged.
    if (!nameToAssetPaths.try_emplace(name, std::move(sprite)).second)
        Log::Error("name:{0} {1} repat!", name, f);
}

QEL::ISprite::Pointer SpritesLoad::TryGet(const std::string& name)
{
    HOTFIX_STATIC(TryGet, name);
    auto found = nameToAssetPaths.find(name);
    if (found == nameToAssetPaths.end())
        return nullptr;
    SD& entry = found->second;
    // Loading starts with the first request; later callers share this sprite until setPath drops
    // it.
    if (!entry.sprite)
        entry.sprite = std::make_shared<SSprite>(entry.info);
    return entry.sprite;
}

QEL::ISprite::Pointer SpritesLoad::Get(const std::string& name)
{
    HOTFIX_STATIC(Get, name);
    auto sprite = TryGet(name);
    if (!sprite)
        console::error("Sprite:{0} not find!", name);
    return sprite;
}

std::string SpritesLoad::GetAssetPathByName(const std::string& name)
{
    HOTFIX_STATIC(GetAssetPathByName, name);
    if (name.empty())
        return {};
    if (auto found = nameToAssetPaths.find(name); found != nameToAssetPaths.end())
        return found->second.info.assetPath;
    Log::Error("GetAssetPathByName({0}) not find!", name);
    return {};
}

void SpritesLoad::SetLang(const std::string& code, const std::string& res,
                          std::function<void()> func)
{
    HOTFIX_STATIC(SetLang, code, res, func);
    // Lets the previous language's atlas go, so LangTo returns sprites unchanged until the new one
    // has loaded.
    lang_asset = nullptr;
    if (code == defaultCode) {
        RsetLang(code);
        return func();
    }
    std::string path = filled("Assets/Atlas/lang_atlas_{0}_a.spriteatlas", res);
    lang_asset = AssetManager::Load<SpriteAtlas>(path, [code, func](const AssetRef& atlas) {
        if (lang_asset == atlas) // no other language was chosen meanwhile
            RsetLang(code);
        // Runs even if another language was chosen meanwhile, so that this caller is not left
        // waiting.
        func();
    });
}

void SpritesLoad::RsetLang(const std::string& code)
{
    HOTFIX_STATIC(RsetLang, code);
    for (auto& [name, sprite] : nameToAssetPaths)
        sprite.ResetLang(code);
}

void SpritesLoad::SD::setPath(std::string path)
{
    info.assetPath = std::move(path);
    // The old sprite belongs to the old path; the next TryGet makes one for the new path.
    sprite = nullptr;
}

void SpritesLoad::SD::ResetLang(const std::string& code)
{
    HOTFIX(ResetLang, code);
    // Goes back to the default path first, so that one language can follow another. From A to B,
    // "Assets/Arts/UIData/lang/A/ui/ok.png" becomes "Assets/Arts/UIData/Sprites/ui/ok.png" and
    // then, below, "Assets/Arts/UIData/lang/B/ui/ok.png".
    if (info.assetPath.starts_with(langRoot)) {
        auto folder = info.assetPath.find('/', langRoot.size());
        setPath(sprites_root + info.assetPath.substr(folder + 1));
    }
    if (code == defaultCode || !info.assetPath.starts_with(sprites_root))
        return;
    std::string candidate = langRoot + code + "/" + info.assetPath.substr(sprites_root.size());
    // A sprite that the index does not list for this language keeps its default picture.
    if (Tovu::SpriteAtlasInfo::HasSprite(candidate))
        setPath(candidate);
}

Ptr<Sprite> SpritesLoad::LangTo(Ptr<Sprite> sprite)
{
    HOTFIX_STATIC(LangTo, sprite);
    auto atlas = lang_asset ? cast<SpriteAtlas>(lang_asset->asset.get()) : nullptr;
    Ptr<Sprite> other = atlas && sprite ? atlas->find(sprite->name()) : nullptr;
    return other ? other : sprite;
}

void SpritesLoad::AtlasRequested(const std::string& tag,
                                 std::function<void(Ptr<SpriteAtlas>)> action)
{
    HOTFIX_STATIC(AtlasRequested, tag, action);
    // Holds atlases that nobody had requested before; entries are never removed, so these stay
    // referenced.
    static std::vector<AssetRef> kept;
    std::string path = filled("Assets/Atlas/{0}.spriteatlas", tag);
    auto hand = [action](const AssetRef& atlas) { action(cast<SpriteAtlas>(atlas->asset.get())); };
    AssetRef present = AssetManager::GetRequest(path);
    if (present && present->isDone)
        return hand(present);
    AssetRef atlas = AssetManager::Load<SpriteAtlas>(path, hand);
    // Somebody else's load is still under way, and the callback has just been added to it.
    if (present)
        return;
    kept.push_back(atlas);
    Log::Error("tag:{0} action:{1} assetPath:{2} not find!", tag,
               XTools::Utility::GetDelegateInfo(action), path);
}

void SpritesLoad::Clear()
{
    HOTFIX_STATIC(Clear);
    nameToAssetPaths.clear();
    CartoonLoad::Clear();
    lang_asset = nullptr;
}

QEL::Cartoon::Pointer CartoonLoad::Get(const std::string& name)
{
    HOTFIX_STATIC(Get, name);
    if (auto known = Cartoons.find(name); known != Cartoons.end())
        return known->second;
    auto cartoon = std::make_shared<QEL::Cartoon>();
    cartoon->name = name;
    // Numbers start at 1 and end at the first gap: with "anim_7_1", "anim_7_2" and "anim_7_4",
    // cartoon "7" has two sprites. TryGet is used because the miss that ends the loop is no error.
    while (auto sprite =
               SpritesLoad::TryGet(filled("anim_{0}_{1}", name, cartoon->sprites.size() + 1)))
        cartoon->sprites.push_back(sprite);
    // A failure is not stored, so the name is looked up again next time.
    if (cartoon->sprites.empty())
        return nullptr;
    // The first sprite gives the size for the whole cartoon.
    cartoon->width = cartoon->sprites[0]->width();
    cartoon->height = cartoon->sprites[0]->height();
    return Cartoons[name] = cartoon;
}

void CartoonLoad::GetAllCartoon(std::vector<QEL::Cartoon::Pointer>& cartoons)
{
    HOTFIX_STATIC(GetAllCartoon, cartoons);
    // Gaps in the numbers are passed over, and each cartoon found is also cached by Get.
    for (int32_t i = 0; i < 200; ++i)
        if (auto cartoon = Get(std::to_string(i)))
            cartoons.push_back(cartoon);
}

} // namespace TQ
