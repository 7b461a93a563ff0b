#pragma once
#include "engine/draw/shader.h"
#include "engine/draw/texture.h"

/// A shader with the values of its properties. A copy has all of them and its own instance id.
class Material : public Asset {
public:
    explicit Material(Shader* shader = nullptr);
    Material(const Material& other);

    /// Reads a ".material" file:
    ///     {"shader": "Character", "texture": "Assets/Actors/wolf.png", "values": {"_Power": [2]}}
    static std::unique_ptr<Asset> load(ByteView file, const std::string& path);

    Ptr<Shader> shader() const { return shader_.get(); }
    /// Keeps the values. The render queue becomes the shader's.
    void setShader(Shader* shader);
    int32_t renderQueue() const { return renderQueue_; }
    void setRenderQueue(int32_t queue) { renderQueue_ = queue; }

    bool has(PropertyId id) const;
    float getFloat(PropertyId id) const { return getVector(id).x; }
    Vector4 getVector(PropertyId id) const; // zero if it was never set
    Color getColor(PropertyId id) const;
    Ptr<Texture> getTexture(PropertyId id) const;
    void setFloat(PropertyId id, float value) { setVector(id, {value, 0, 0, 0}); }
    void setVector(PropertyId id, const Vector4& value);
    void setColor(PropertyId id, const Color& value);
    void setTexture(PropertyId id, Texture* texture);
    // By name: the same as with propertyId(name).
    float getFloat(std::string_view name) const { return getFloat(propertyId(name)); }
    Vector4 getVector(std::string_view name) const { return getVector(propertyId(name)); }
    Color getColor(std::string_view name) const { return getColor(propertyId(name)); }
    Ptr<Texture> getTexture(std::string_view name) const { return getTexture(propertyId(name)); }
    void setFloat(std::string_view name, float value) { setFloat(propertyId(name), value); }
    void setVector(std::string_view name, const Vector4& v) { setVector(propertyId(name), v); }
    void setColor(std::string_view name, const Color& value) { setColor(propertyId(name), value); }
    void setTexture(std::string_view name, Texture* t) { setTexture(propertyId(name), t); }

    Color color() const; // "_Color", white by default
    void setColor(const Color& color);
    Ptr<Texture> mainTexture() const; // "_MainTex"
    void setMainTexture(Texture* texture);

    void setKeyword(std::string_view keyword, bool on);
    bool isKeywordOn(std::string_view keyword) const;
    /// Passes of a shader are switched by their "LightMode" tag; on by default.
    void setPass(std::string_view lightMode, bool on);
    bool isPassOn(std::string_view lightMode) const;

    /// What UI elements and sprites are drawn with that name no material.
    static Material& ui();
    static Material& font();
    static Material& sprite();

    struct Value {
        PropertyId id;
        Vector4 value;
    };
    struct Slot {
        PropertyId id;
        Ref<Texture> texture;
    };
    const std::vector<Value>& values() const { return values_; }
    const std::vector<Slot>& textures() const { return textures_; }

private:
    Ref<Shader> shader_;
    int32_t renderQueue_ = 0;
    std::vector<Value> values_;
    std::vector<Slot> textures_;
    std::set<std::string, std::less<>> keywords_, passesOff_;
};

DESCRIBED_ONCE(Material);
DESCRIBED_ONCE(Ref<Material>);
