#pragma once
#include "engine/reflection/reflect.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class Font;
class Sprite;

/// Small pictures in texts, still or moving.
namespace QEL {

/// A sprite that is loaded as long as somebody holds it.
class ISprite {
public:
    using Pointer = Shared<ISprite>;

    virtual ~ISprite() = default;
    virtual int32_t width() const = 0;
    virtual int32_t height() const = 0;
    /// Null until it has loaded.
    virtual Ptr<Sprite> Get() const = 0;
};

/// Sprites that follow each other.
struct Cartoon {
    using Pointer = Shared<const Cartoon>;

    std::string name;
    std::vector<ISprite::Pointer> sprites;
    int32_t width = 0, height = 0;
    float fps = 6;
    float space = 2; // that it has in a line beside its width
    REFLECT(Cartoon, name, width, height, fps, space)
};

/// Where texts find them by name; null for an unknown one. Without one of these the registry of
/// texts answers.
namespace Tools {

inline std::function<ISprite::Pointer(const std::string& name)> s_get_sprite;
inline std::function<Cartoon::Pointer(const std::string& name)> s_get_cartoon;
inline std::function<Ptr<Font>(const std::string& name)> s_get_font;
/// Adds all that there are.
inline std::function<void(std::vector<Cartoon::Pointer>& cartoons)> s_get_cartoons;

} // namespace Tools

} // namespace QEL
