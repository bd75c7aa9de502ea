#include "engine/render/Material.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Resources.h"

namespace engine {

namespace {

Material Read(const DataNode& row) {
    Material material;
    material.name = row.Word(1);
    for (const DataNode& line : row.Children()) {
        const std::string& key = line.Key();
        if (key == "shader") {
            material.shader = line.Word(1);
        } else if (key == "glass" || key == "light") {
            material.blend = key == "glass" ? Material::Blend::Over : Material::Blend::Add;
            material.queue = Material::TRANSPARENT;
            material.castsShadow = false;
        } else if (key == "queue") {
            material.queue = line.Int(1);
        } else if (key == "two-sided") {
            material.isTwoSided = true;
        } else if (key == "no-depth") {
            material.testsDepth = false;
        } else if (key == "no-shadow") {
            material.castsShadow = false;
        } else if (key == "keyword") {
            material.SetKeyword(line.Word(1), true);
        } else if (!key.starts_with('_')) {
            line.Report(fmt::format("\"{}\" is nothing that a material has", key));
        } else if (line.Word(1).starts_with('#')) {
            auto color = Color::Parse(line.Word(1));
            if (!color) line.Report(fmt::format("\"{}\" is no colour", line.Word(1)));
            material.properties.Set(key, color.value_or(WHITE));
        } else {
            material.properties.Set(key, Vector4(line.Number(1), line.Number(2), line.Number(3), line.Number(4)));
        }
    }
    return material;
}

std::map<std::string, std::shared_ptr<Material>> ReadAll() {
    std::map<std::string, std::shared_ptr<Material>> materials;
    for (const DataNode& row : *resources().Data("materials")) {
        if (!materials.try_emplace(ToLower(row.Word(1)), std::make_shared<Material>(Read(row))).second) {
            row.Report(fmt::format("there is another material \"{}\"", row.Word(1)));
        }
    }
    return materials;
}

}   // namespace

std::shared_ptr<Material> Material::Find(std::string_view name) {
    static auto& materials = *new auto(ReadAll());
    auto& material = materials[ToLower(name)];
    if (!material) {
        LogError("[Render] There is no material \"{}\"; a plain one stands in", name);
        material = std::make_shared<Material>();
        material->name = name;
    }
    return material;
}

bool Material::Has(std::string_view keyword) const { return std::ranges::binary_search(keywords, keyword); }

void Material::SetKeyword(const std::string& keyword, bool on) {
    auto place = std::ranges::lower_bound(keywords, keyword);
    bool isOn = place != keywords.end() && *place == keyword;
    if (on && !isOn) keywords.insert(place, keyword);
    if (!on && isOn) keywords.erase(place);
}

}   // namespace engine
