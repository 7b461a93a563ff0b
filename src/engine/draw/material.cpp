/*
 * Keeps a shader together with property values, textures and switches. Properties lie in two short
 * lists searched by id, one for numbers and one for textures, and setting an id again replaces its
 * entry. Keywords are stored while they are on, passes while they are off, so a pass that was
 * never named is on.
 */
#include "engine/draw/material.h"

static const PropertyId mainColor = propertyId("_Color"), mainPicture = propertyId("_MainTex");

Material::Material(Shader* shader)
{
    setShader(shader);
}

// The base is constructed anew instead of copied, so the name has to be carried over by hand.
Material::Material(const Material& other)
    : Asset(), shader_(other.shader_), renderQueue_(other.renderQueue_), values_(other.values_),
      textures_(other.textures_), keywords_(other.keywords_), passesOff_(other.passesOff_)
{
    setName(other.name());
}

void Material::setShader(Shader* shader)
{
    shader_ = shader;
    // Replaces a queue set with `setRenderQueue`, so that call has to come after this one.
    renderQueue_ = shader ? shader->renderQueue : 0;
}

// A texture slot that was set to null still counts.
bool Material::has(PropertyId id) const
{
    return std::ranges::find(values_, id, &Value::id) != values_.end() ||
           std::ranges::find(textures_, id, &Slot::id) != textures_.end();
}

Vector4 Material::getVector(PropertyId id) const
{
    auto found = std::ranges::find(values_, id, &Value::id);
    return found == values_.end() ? Vector4() : found->value;
}

// Floats, vectors and colours share this list: `setFloat` with 2 stores (2, 0, 0, 0), and
// `getColor` then answers a red of 2.
void Material::setVector(PropertyId id, const Vector4& value)
{
    auto found = std::ranges::find(values_, id, &Value::id);
    if (found == values_.end())
        values_.push_back({id, value});
    else
        found->value = value;
}

Color Material::getColor(PropertyId id) const
{
    Vector4 v = getVector(id);
    return {v.x, v.y, v.z, v.w};
}

void Material::setColor(PropertyId id, const Color& value)
{
    setVector(id, {value.r, value.g, value.b, value.a});
}

Ptr<Texture> Material::getTexture(PropertyId id) const
{
    auto found = std::ranges::find(textures_, id, &Slot::id);
    return found == textures_.end() ? nullptr : found->texture.get();
}

void Material::setTexture(PropertyId id, Texture* texture)
{
    auto found = std::ranges::find(textures_, id, &Slot::id);
    if (found == textures_.end())
        textures_.push_back({id, texture});
    else
        found->texture = texture;
}

Color Material::color() const
{
    // Without the check, a colour that was never set would come out as (0, 0, 0, 0), fully
    // transparent.
    return has(mainColor) ? getColor(mainColor) : Color();
}

void Material::setColor(const Color& color)
{
    setColor(mainColor, color);
}

Ptr<Texture> Material::mainTexture() const
{
    return getTexture(mainPicture);
}

void Material::setMainTexture(Texture* texture)
{
    setTexture(mainPicture, texture);
}

void Material::setKeyword(std::string_view keyword, bool on)
{
    if (on)
        keywords_.emplace(keyword);
    else if (auto found = keywords_.find(keyword); found != keywords_.end())
        keywords_.erase(found);
}

bool Material::isKeywordOn(std::string_view keyword) const
{
    return keywords_.contains(keyword);
}

void Material::setPass(std::string_view lightMode, bool on)
{
    if (!on)
        passesOff_.emplace(lightMode);
    else if (auto found = passesOff_.find(lightMode); found != passesOff_.end())
        passesOff_.erase(found);
}

bool Material::isPassOn(std::string_view lightMode) const
{
    return !passesOff_.contains(lightMode);
}

// Made at the first call and shared from then on: a change to it shows wherever it is used, so
// change a copy for a single element. The same holds for `font` and `sprite`.
Material& Material::ui()
{
    static Material material(Shader::find("UI/Default"));
    return material;
}

Material& Material::font()
{
    static Material material(Shader::find("UI/Font"));
    return material;
}

Material& Material::sprite()
{
    static Material material(Shader::find("Sprite"));
    return material;
}

DESCRIBE(Material);
DESCRIBE(Ref<Material>);
