/*
 * Keeps the fonts, sprites and cartoons of the content template in maps by name, and answers the
 * lookups of the text code. The maps are filled on the first lookup or by a call of Init. The
 * Tools functions ask a hook first if one is set; for cartoons and fonts they otherwise turn to
 * these maps.
 */
#include "ui/richtext/symbol_text_init.h"

#include "engine/content/asset_archive.h"
#include "engine/content/template.h"
#include "engine/reflection/hotfix.h"

namespace QEL {

namespace {

/// A sprite that is there already.
class KnownSprite final : public ISprite {
public:
    explicit KnownSprite(const Ref<Sprite>& sprite) : sprite(sprite) {}
    int32_t width() const override { return sprite ? int32_t(sprite->size().x) : 0; }
    int32_t height() const override { return sprite ? int32_t(sprite->size().y) : 0; }
    Ptr<Sprite> Get() const override { return sprite.get(); }

private:
    const Ref<Sprite> sprite;
};

struct Known {
    std::map<std::string, Ref<Font>> Fonts;
    std::map<std::string, Ref<Sprite>> Sprites;
    std::map<std::string, Cartoon::Pointer> Cartoons;
};
// Unset means not read yet. Set but empty means that the template gave nothing, and lookups don't
// read it again.
std::optional<Known> textAssets;
Ref<Font> DefaultFont;

const Known& registry()
{
    if (!textAssets)
        SymbolTextInit::Init();
    return *textAssets;
}

template <class T>
auto lookUp(const std::map<std::string, T>& all, const std::string& name)
{
    auto at = all.find(name);
    // An unknown name gives an empty T, so callers get a null font, sprite or cartoon.
    return at == all.end() ? T() : at->second;
}

Cartoon::Pointer cartoonOf(const SymbolTextInit::Film& film)
{
    auto cartoon = std::make_shared<Cartoon>();
    cartoon->name = film.name;
    for (auto& sprite : film.sprites)
        cartoon->sprites.push_back(std::make_shared<KnownSprite>(sprite));
    cartoon->width = film.width;
    cartoon->height = film.height;
    cartoon->fps = film.fps;
    cartoon->space = film.space;
    return cartoon;
}

} // namespace

void SymbolTextInit::Init()
{
    HOTFIX_STATIC(Init);
    // Comes before the early return, so that registry() has a value to hand out even without a
    // template. On a repeated call it drops the former entries.
    textAssets.emplace();
    auto content = findAsset<Template>("Assets/Tovu/SymbolTextInit.object");
    auto all = content ? content->root->get<SymbolTextInit>() : nullptr;
    if (!all)
        return;
    // emplace leaves an existing entry alone: of two fonts with the same name the first one
    // counts. The same holds for sprites and cartoons below.
    for (auto& font : all->fonts)
        if (font)
            textAssets->Fonts.emplace(font->name(), font);
    for (auto& sprite : all->sprites)
        if (sprite)
            textAssets->Sprites.emplace(sprite->name(), sprite);
    for (auto& film : all->cartoons)
        textAssets->Cartoons.emplace(film.name, cartoonOf(film));
}

Ptr<Font> SymbolTextInit::GetFont(const std::string& name)
{
    HOTFIX_STATIC(GetFont, name);
    return lookUp(registry().Fonts, name).get();
}

Ptr<Sprite> SymbolTextInit::GetSprite(const std::string& name)
{
    HOTFIX_STATIC(GetSprite, name);
    return lookUp(registry().Sprites, name).get();
}

Cartoon::Pointer SymbolTextInit::GetCartoon(const std::string& name)
{
    HOTFIX_STATIC(GetCartoon, name);
    return lookUp(registry().Cartoons, name);
}

void SymbolTextInit::GetCartoons(std::vector<Cartoon::Pointer>& list)
{
    HOTFIX_STATIC(GetCartoons, list);
    for (auto& [name, cartoon] : registry().Cartoons)
        list.push_back(cartoon);
}

ISprite::Pointer Tools::GetSprite(const std::string& name)
{
    // Without a hook the result is null: sprites are not looked up in SymbolTextInit here, unlike
    // cartoons and fonts.
    return s_get_sprite ? s_get_sprite(name) : nullptr;
}

Cartoon::Pointer Tools::GetCartoon(const std::string& name)
{
    return s_get_cartoon ? s_get_cartoon(name) : SymbolTextInit::GetCartoon(name);
}

void Tools::GetAllCartoons(std::vector<Cartoon::Pointer>& list)
{
    s_get_cartoons ? s_get_cartoons(list) : SymbolTextInit::GetCartoons(list);
}

Ptr<Font> Tools::GetFont(const std::string& name)
{
    // The hook's answer stands, even a null one. The default font steps in only after a failed
    // lookup in the maps.
    if (s_get_font)
        return s_get_font(name);
    auto font = SymbolTextInit::GetFont(name);
    return font ? font : DefaultFont.get();
}

Ptr<Font> Tools::GetDefaultFont()
{
    // As long as no font was found, each call asks again.
    if (!DefaultFont)
        DefaultFont = Font::any();
    return DefaultFont.get();
}

} // namespace QEL
