#pragma once

#include "engine/base/Color.h"
#include "engine/base/Vector.h"

namespace engine {

class Texture;

// The name of a value that a shader reads, kept as a number, so that comparing names is quick.
class PropertyId {
public:
    explicit PropertyId(std::string_view name);
    PropertyId(const std::string& name) : PropertyId(std::string_view(name)) {}
    PropertyId(const char* name) : PropertyId(std::string_view(name)) {}
    const std::string& Name() const;
    auto operator<=>(const PropertyId&) const = default;

private:
    uint32_t number;
};

// Values for a shader, by name. A value that is not set reads as 0, a texture as white.
class Properties {
public:
    void Set(PropertyId id, float value) { Set(id, Vector4(value, 0, 0, 0)); }
    void Set(PropertyId id, const Color& value) { Set(id, Vector4(value.r, value.g, value.b, value.a)); }
    void Set(PropertyId id, const Vector4& value) { At(id).value = value; }
    void Set(PropertyId id, std::shared_ptr<const Texture> texture) { At(id).texture = std::move(texture); }
    // A texture that lasts as long as the program, such as an atlas.
    void Set(PropertyId id, const Texture* texture) {
        Set(id, std::shared_ptr<const Texture>(std::shared_ptr<void>(), texture));
    }
    void Remove(PropertyId id);
    void Clear() { entries.clear(); }

    bool IsEmpty() const { return entries.empty(); }
    bool Has(PropertyId id) const { return Find(id) != nullptr; }
    float Number(PropertyId id) const { return Vector(id).x; }
    Vector4 Vector(PropertyId id) const;
    Color GetColor(PropertyId id) const;
    std::shared_ptr<const Texture> GetTexture(PropertyId id) const;

private:
    friend class MeshDrawer;
    struct Entry {
        PropertyId id;
        Vector4 value{0, 0, 0, 0};
        std::shared_ptr<const Texture> texture{};
    };
    const Entry* Find(PropertyId id) const;
    Entry& At(PropertyId id);

    std::vector<Entry> entries;   // so few that a plain search is the fastest
};

// Values for all shaders, where neither material nor renderer has another one.
Properties& sharedProperties();

}   // namespace engine
