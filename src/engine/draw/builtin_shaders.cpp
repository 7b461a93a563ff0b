#include "engine/draw/shader.h"

/// Every vertex shader gets `position`, `color` and `uv` of the vertex, `transform` (from the mesh
/// to the screen), `place` (from the mesh to the world) and `tint` (the command's colour). A
/// fragment shader writes `result`. Other uniforms are properties of the material.
static constexpr std::string_view flatVertex = R"(
out vec4 shade;
out vec2 spot;
void main()
{
    gl_Position = transform * vec4(position, 1.0);
    shade = color * tint;
    spot = uv;
}
)";

static constexpr std::string_view flatFragment = R"(
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec4 shade;
in vec2 spot;
void main()
{
    result = texture(_MainTex, spot) * shade * _Color;
}
)";

static constexpr std::string_view greyFragment = R"(
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec4 shade;
in vec2 spot;
void main()
{
    vec4 full = texture(_MainTex, spot) * shade * _Color;
    result = vec4(vec3(dot(full.rgb, vec3(0.299, 0.587, 0.114))), full.a);
}
)";

namespace {

struct BuiltIn {
    std::string_view name, vertex, fragment;
    Shader::Blend blend = Shader::Blend::Alpha;
    bool writesDepth = false;
    int32_t renderQueue = 3000;
};

} // namespace

static constexpr BuiltIn builtIns[] = {
    {"UI/Default", flatVertex, flatFragment},
    {"UI/Default Grey", flatVertex, greyFragment},
    {"UI/Font", flatVertex, flatFragment},
    {"UI/Font Grey", flatVertex, greyFragment},
    {"Sprite", flatVertex, flatFragment},
    {"Sprite Grey", flatVertex, greyFragment},
    {"Unlit/Transparent", flatVertex, flatFragment},
};

Shader* Shader::find(std::string_view name)
{
    static const auto made = [] {
        std::vector<std::unique_ptr<Shader>> all;
        for (auto& one : builtIns) {
            auto& shader = *all.emplace_back(std::make_unique<Shader>());
            shader.setName(one.name);
            shader.vertex = one.vertex;
            shader.fragment = one.fragment;
            shader.blend = one.blend;
            shader.writesDepth = one.writesDepth;
            shader.renderQueue = one.renderQueue;
        }
        return all;
    }();
    auto found = std::ranges::find(made, name, [](auto& one) { return one->name(); });
    return found == made.end() ? nullptr : found->get();
}
