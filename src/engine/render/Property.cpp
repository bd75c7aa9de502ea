#include "engine/render/Property.h"

namespace engine {

namespace {
struct Names {
    std::unordered_map<std::string, uint32_t> numbers;
    std::vector<const std::string*> names;
};
Names& AllNames() {
    static Names& names = *new Names;
    return names;
}
}   // namespace

Properties& sharedProperties() {
    static Properties& properties = *new Properties;
    return properties;
}

PropertyId::PropertyId(std::string_view name) {
    auto [entry, isNew] = AllNames().numbers.try_emplace(std::string(name), uint32_t(AllNames().names.size()));
    if (isNew) AllNames().names.push_back(&entry->first);
    number = entry->second;
}

const std::string& PropertyId::Name() const { return *AllNames().names[number]; }

const Properties::Entry* Properties::Find(PropertyId id) const {
    for (const Entry& entry : entries) {
        if (entry.id == id) return &entry;
    }
    return nullptr;
}

Properties::Entry& Properties::At(PropertyId id) {
    if (const Entry* found = Find(id)) return const_cast<Entry&>(*found);
    entries.push_back({.id = id});
    return entries.back();
}

void Properties::Remove(PropertyId id) {
    std::erase_if(entries, [&](const Entry& entry) { return entry.id == id; });
}

Vector4 Properties::Vector(PropertyId id) const {
    const Entry* entry = Find(id);
    return entry ? entry->value : Vector4(0);
}

Color Properties::GetColor(PropertyId id) const {
    Vector4 value = Vector(id);
    return {value.x, value.y, value.z, value.w};
}

std::shared_ptr<const Texture> Properties::GetTexture(PropertyId id) const {
    const Entry* entry = Find(id);
    return entry ? entry->texture : nullptr;
}

}   // namespace engine
