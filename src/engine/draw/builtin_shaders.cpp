#include "engine/draw/shader.h"

/// A vertex shader gets `position`, `color`, `uv` and `normal` of the vertex, `transform` (mesh to
/// screen), `place` (mesh to world), `view` (world to screen) and `tint` (the command's colour). A
/// fragment shader writes `result`; `read(sampler, spot)` is the plain colour of any texture. Every
/// other uniform is a property of the material; what that doesn't set is zero, but "_Color" and
/// textures are white.
static constexpr std::string_view flatVertex = R"(
uniform vec4 _Color;
out vec4 shade;
out vec2 spot;
void main()
{
    gl_Position = transform * vec4(position, 1.0);
    shade = color * tint * _Color;
    spot = uv;
}
)";

static constexpr std::string_view flatFragment = R"(
uniform sampler2D _MainTex;
in vec4 shade;
in vec2 spot;
void main()
{
    result = read(_MainTex, spot) * shade;
}
)";

static constexpr std::string_view greyFragment = R"(
uniform sampler2D _MainTex;
in vec4 shade;
in vec2 spot;
void main()
{
    vec4 full = read(_MainTex, spot) * shade;
    result = vec4(vec3(dot(full.rgb, vec3(0.299, 0.587, 0.114))), full.a);
}
)";

/// Pixels of a model that are mostly transparent must not hide what lies behind them. One that is
/// see-through as a whole leaves out some of its pixels, evenly spread.
static constexpr std::string_view cutFragment = R"(
uniform sampler2D _MainTex;
uniform vec4 _Color;
in vec4 shade;
in vec2 spot;
void main()
{
    vec4 full = read(_MainTex, spot) * shade;
    vec2 place = floor(gl_FragCoord.xy);
    float order = fract(52.9829189 * fract(dot(place, vec2(0.06711056, 0.00583715))));
    if (full.a < 0.5 * _Color.a || _Color.a <= order)
        discard;
    result = vec4(full.rgb, 1.0);
}
)";

/// Falls flat onto the plane, for whose points dot(_Plane.xyz, point) is _Plane.w, and a bit to the
/// right.
static constexpr std::string_view shadowVertex = R"(
uniform vec4 _Plane;
void main()
{
    vec3 world = (place * vec4(position, 1.0)).xyz;
    float height = dot(_Plane.xyz, world) - _Plane.w;
    vec3 side = vec3(1.0, 0.0, 0.0) - _Plane.xyz * _Plane.x;
    gl_Position = view * vec4(world + (side * 0.5 - _Plane.xyz) * height, 1.0);
}
)";

static constexpr std::string_view shadowFragment = R"(
void main()
{
    result = vec4(0.0, 0.0, 0.0, 0.35);
}
)";

/// Glows in _InnerColor; _AlphaPower is the steepness towards the outline.
static constexpr std::string_view flashVertex = R"(
out float facing;
void main()
{
    gl_Position = transform * vec4(position, 1.0);
    facing = abs(normalize(mat3(place) * normal).z);
}
)";

static constexpr std::string_view flashFragment = R"(
uniform vec4 _InnerColor;
uniform float _AllPower;
uniform float _AlphaPower;
in float facing;
void main()
{
    result = vec4(_InnerColor.rgb * _AllPower, pow(1.0 - facing * 0.5, _AlphaPower));
}
)";

static constexpr std::string_view copyFragment = R"(
uniform sampler2D _MainTex;
in vec4 shade;
in vec2 spot;
void main()
{
    result = texture(_MainTex, spot);
}
)";

/// Four samples around each pixel; `taps` are given with the blit, in pixels of the source.
static constexpr std::string_view blurFragment = R"(
uniform sampler2D _MainTex;
uniform vec2 taps[4];
in vec4 shade;
in vec2 spot;
void main()
{
    vec2 pixel = 1.0 / vec2(textureSize(_MainTex, 0));
    result = (texture(_MainTex, spot + taps[0] * pixel) + texture(_MainTex, spot + taps[1] * pixel) +
              texture(_MainTex, spot + taps[2] * pixel) + texture(_MainTex, spot + taps[3] * pixel)) /
             4.0;
}
)";

namespace {

struct BuiltInPass {
    std::string_view vertex, fragment;
    Blend blend = Blend::Alpha;
    bool writesDepth = false;
    bool once = false;
    std::string_view lightMode = {};
};

struct BuiltIn {
    std::string_view name;
    std::vector<BuiltInPass> passes;
    int32_t renderQueue = 3000;
};

} // namespace

static const std::vector<BuiltIn>& builtIns()
{
    static const BuiltInPass flat{flatVertex, flatFragment}, grey{flatVertex, greyFragment},
        model{flatVertex, cutFragment, Blend::Opaque, true},
        shadow{shadowVertex, shadowFragment, Blend::Alpha, false, true, "LightMode"};
    static const std::vector<BuiltIn> all = {
        {"UI/Default", {flat}},
        {"UI/Default Grey", {grey}},
        {"UI/Font", {flat}},
        {"UI/Font Grey", {grey}},
        {"Sprite", {flat}},
        {"Sprite Grey", {grey}},
        {"Unlit/Transparent", {flat}},
        {"Character", {model}, 2000},
        {"CharacterShadow", {shadow, model}, 2000},
        {"CharacterFlash", {{flashVertex, flashFragment, Blend::Add}}},
        {"Copy", {{flatVertex, copyFragment, Blend::Opaque}}},
        {"UBlur/Blur", {{flatVertex, blurFragment, Blend::Opaque}}},
    };
    return all;
}

static std::unique_ptr<Shader> make(const BuiltIn& from)
{
    auto shader = std::make_unique<Shader>();
    shader->setName(from.name);
    shader->renderQueue = from.renderQueue;
    for (auto& pass : from.passes)
        shader->passes.push_back({std::string(pass.lightMode),
                                  std::string(pass.vertex),
                                  std::string(pass.fragment),
                                  pass.blend,
                                  pass.writesDepth,
                                  pass.once,
                                  {}});
    return shader;
}

Ptr<Shader> Shader::find(std::string_view name)
{
    static const auto made = [] {
        std::vector<std::unique_ptr<Shader>> all;
        for (auto& one : builtIns())
            all.push_back(make(one));
        return all;
    }();
    auto found = std::ranges::find(made, name, [](auto& one) { return one->name(); });
    return found == made.end() ? nullptr : found->get();
}
