/*
 * Turns the text of a material file into a Material. Reflection reads the text into a plain struct
 * first, then the shader it names is looked up, and only then is the asset built and given what
 * the struct holds. Trouble with fields or with the shader gathers in one list and is logged,
 * after which the material is still made.
 */
#include "engine/content/asset_archive.h"
#include "engine/content/value_reader.h"
#include "engine/draw/material.h"

namespace {

/// What stands in a ".material" file; what it leaves out is the shader's business.
struct MaterialFile {
    std::string shader; // a built-in one by its name, others by their paths
    std::optional<int32_t> renderQueue;
    Color color;
    Ref<Texture> texture;
    OrderedMap<std::string, Vector4> values; // by property
    OrderedMap<std::string, Ref<Texture>> textures;
    REFLECT(MaterialFile, shader, renderQueue, color, texture, values, textures)
};

} // namespace

std::unique_ptr<Asset> Material::load(ByteView file, const std::string& path)
{
    MaterialFile data;
    std::vector<ContentProblem> problems;
    ValueReader(problems).readFields(parseDataText(textOf(file)), typeOf<MaterialFile>(), &data);
    auto shader = Shader::find(data.shader);
    if (!shader)
        shader = findAsset<Shader>(data.shader);
    // Not finding a shader does not end the loading: it becomes one more entry for the log.
    if (!shader)
        problems.push_back({1, filled("there is no shader \"{0}\"", data.shader)});
    for (auto& [line, text] : problems)
        console::error("{0}:{1}: {2}", path, line, text);

    auto material = std::make_unique<Material>(shader);
    // A file without a queue makes no call here, so the material keeps the one it was constructed
    // with.
    if (data.renderQueue)
        material->setRenderQueue(*data.renderQueue);
    material->setColor(data.color);
    if (data.texture)
        material->setMainTexture(data.texture.get());
    for (auto& [name, value] : data.values)
        material->setVector(name, value);
    for (auto& [name, texture] : data.textures)
        material->setTexture(name, texture.get());
    return material;
}
