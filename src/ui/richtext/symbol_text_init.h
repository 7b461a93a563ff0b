#pragma once
#include "engine/draw/sprite.h"
#include "engine/ui/font.h"
#include "resources/assets/cartoon.h"

namespace QEL {

/// The fonts, sprites and moving pictures that content gives to texts. It stands in the template
/// "Assets/Tovu/SymbolTextInit.object"; the client does without one.
class SymbolTextInit : public Component {
public:
    struct Film {
        std::string name;
        std::vector<Ref<Sprite>> sprites;
        int32_t width = 0, height = 0;
        float fps = 6, space = 2;
        REFLECT(Film, name, sprites, width, height, fps, space)
    };

    /// Reads the template, once more too.
    static void Init();
    // Null for an unknown name:
    static Ptr<Font> GetFont(const std::string& name);
    static Ptr<Sprite> GetSprite(const std::string& name);
    static Cartoon::Pointer GetCartoon(const std::string& name);
    /// Adds all of them.
    static void GetCartoons(std::vector<Cartoon::Pointer>& list);

    std::vector<Ref<Font>> fonts;
    std::vector<Ref<Sprite>> sprites;
    std::vector<Film> cartoons;

    REFLECT_DERIVED(SymbolTextInit, Component, fonts, sprites, cartoons)
};

namespace Tools {

constexpr int32_t s_dyn_default_speed = 320, s_offset_default_speed = 320; // units a second

ISprite::Pointer GetSprite(const std::string& name);
Cartoon::Pointer GetCartoon(const std::string& name);
void GetAllCartoons(std::vector<Cartoon::Pointer>& list);
/// An unknown name gives the default font, if anybody has asked for that.
Ptr<Font> GetFont(const std::string& name);
/// Any that is loaded, and from then on the same.
Ptr<Font> GetDefaultFont();

} // namespace Tools

} // namespace QEL
