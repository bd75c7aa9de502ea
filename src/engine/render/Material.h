#pragma once

#include "engine/render/Property.h"

namespace engine {

// How a surface looks: a shader and the values for it. Materials are rows in content/materials.txt; whoever changes one
// that others use, too, changes a copy.
class Material {
public:
    enum class Blend { None, Over, Add };   // None covers what lies behind and hides what comes later there

    // Queues, in the order of drawing: behind all else, what covers, what one sees through, above all else.
    static constexpr int BACKGROUND = 1000, SOLID = 2000, TRANSPARENT = 3000, OVERLAY = 4000;

    // The material that everybody shares. An unknown name is logged once and gives a plain one.
    static std::shared_ptr<Material> Find(std::string_view name);
    std::shared_ptr<Material> Copy() const { return std::make_shared<Material>(*this); }

    std::string name;
    std::string shader = "surface";
    int queue = SOLID;
    Blend blend = Blend::None;
    bool testsDepth = true;
    bool isTwoSided = false;
    bool castsShadow = true;
    Properties properties;

    // Keywords switch parts of the shader on.
    bool Has(std::string_view keyword) const;
    void SetKeyword(const std::string& keyword, bool on);
    const std::vector<std::string>& Keywords() const { return keywords; }

private:
    std::vector<std::string> keywords;   // sorted, so that equal sets are equal lists
};

}   // namespace engine
