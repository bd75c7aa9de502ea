/*
 * Joins an atlas path and a picture's name into one value that can be compared, hashed and passed
 * around without loading anything. The named factories differ only in the group that they hand on
 * to Content, which puts the common root before it. IsValid asks for both parts and HasAnyValue
 * for one, so a half-filled reference can be told from an empty one. GetDefaultContentGroup and
 * the two tests on an item help to choose a group where the item names no picture. The hash at the
 * end lets references serve as keys of the resolver's caches.
 */
#pragma once

namespace game {

struct ItemDefinition;
enum class SimulationOrigin : int;
enum class CategoryType : int;

// Names the picture of an item: the resource path of an atlas, and the picture's name in it. There may be no such
// picture: whoever draws looks it up.
class ItemSpriteReference {
public:
    // Has no slash at its end, since Content puts one between root and group: "Beyond" gives
    // "sprites/atlases/Beyond".
    static constexpr const char* CONTENT_ATLAS_RESOURCE_ROOT = "sprites/atlases";
    static constexpr const char* DURIRE_STORE_GROUP = "DurireStore";
    static constexpr const char* VARADODIZ_STORE_GROUP = "VaradodizStore";
    static constexpr const char* PROFILE_CORE_GROUP = "ProfileCore";
    static constexpr const char* PROFILE_ATMOS_GROUP = "ProfileAtmos";
    static constexpr const char* PROFILE_BIRD_GROUP = "ProfileBird";
    static constexpr const char* PROFILE_CIV_GROUP = "ProfileCiv";
    static constexpr const char* PROFILE_CRYPTID_GROUP = "ProfileCryptid";
    static constexpr const char* PROFILE_DINO_GROUP = "ProfileDino";
    static constexpr const char* PROFILE_ZEZ_GROUP = "ProfileZez";
    static constexpr const char* PROFILE_MATH_GROUP = "ProfileMath";
    static constexpr const char* PROFILE_PHILO_GROUP = "ProfilePhilo";
    static constexpr const char* PROFILE_SPACE_GROUP = "ProfileSpace";
    static constexpr const char* BEYOND_GROUP = "Beyond";
    // It is the value, not the constant's name, that goes into the path: items of the dinosaur
    // origin look in "sprites/atlases/ZizuvidiVuvure".
    static constexpr const char* MESOZOIC_VALLEY_GROUP = "ZizuvidiVuvure";
    static constexpr const char* EVENT_BADGES_GROUP = "EventBadges";
    static constexpr const char* PRIMARY_SIMULATION_GROUP = "PrimarySimulation";
    static constexpr const char* REALITY_ENGINE_GROUP = "RealityEngine";
    static constexpr const char* SIMULATION_SHARED_GROUP = "SimulationShared";
    static constexpr const char* ACHIEVEMENTS_GROUP = "Achievements";
    static constexpr const char* SHARED_ACHIEVEMENTS_GROUP = "SharedAchievements";
    static constexpr const char* MISSIONS_GROUP = "Missions";

    // Leaves both parts empty, so IsValid and HasAnyValue are false. DefaultSprite answers this
    // for kinds without an atlas.
    ItemSpriteReference() = default;
    // Nothing is checked here: either part may be empty, and IsValid has to be asked before the
    // reference is looked up.
    ItemSpriteReference(std::string atlasResourcePath, std::string spriteName)
        : atlasResourcePath(std::move(atlasResourcePath)), spriteName(std::move(spriteName)) {}

    // The picture of one of the game's own atlas groups: Content(BEYOND_GROUP, "s_pluto").
    static ItemSpriteReference Content(std::string_view contentGroup, std::string spriteName) {
        // An empty group would give "sprites/atlases/", which IsValid takes for a filled path, so
        // callers must test the group first, as DefaultSprite does.
        return {fmt::format("{}/{}", CONTENT_ATLAS_RESOURCE_ROOT, contentGroup), std::move(spriteName)};
    }

    // The same by the name of the group; a profile pack has a group of its own.
    static ItemSpriteReference DurireStore(std::string stableId) {
        return Content(DURIRE_STORE_GROUP, std::move(stableId));
    }
    static ItemSpriteReference VaradodizStore(std::string stableId) {
        return Content(VARADODIZ_STORE_GROUP, std::move(stableId));
    }
    static ItemSpriteReference ProfileCore(std::string stableId) {
        return Content(PROFILE_CORE_GROUP, std::move(stableId));
    }
    static ItemSpriteReference Beyond(std::string stableId) { return Content(BEYOND_GROUP, std::move(stableId)); }
    static ItemSpriteReference ZizuvidiVuvure(std::string stableId) {
        return Content(MESOZOIC_VALLEY_GROUP, std::move(stableId));
    }
    static ItemSpriteReference EventBadge(std::string stableId) {
        return Content(EVENT_BADGES_GROUP, std::move(stableId));
    }
    static ItemSpriteReference PrimarySimulation(std::string stableId) {
        return Content(PRIMARY_SIMULATION_GROUP, std::move(stableId));
    }
    static ItemSpriteReference RealityEngine(std::string stableId) {
        return Content(REALITY_ENGINE_GROUP, std::move(stableId));
    }
    static ItemSpriteReference SimulationShared(std::string stableId) {
        return Content(SIMULATION_SHARED_GROUP, std::move(stableId));
    }
    static ItemSpriteReference Achievement(std::string stableId) {
        return Content(ACHIEVEMENTS_GROUP, std::move(stableId));
    }
    static ItemSpriteReference Mission(std::string stableId) { return Content(MISSIONS_GROUP, std::move(stableId)); }
    // Equal to ProfileCore for the same id, because single icons lie in the core group.
    static ItemSpriteReference ProfileIcon(std::string stableId) { return ProfileCore(std::move(stableId)); }

    // The group in which an item's picture is looked for if the item names none; "" for none.
    static std::string_view GetDefaultContentGroup(SimulationOrigin origin);
    // The category goes first: an achievement gets the same group whatever its origin, and other
    // categories fall back to the origin alone.
    static std::string_view GetDefaultContentGroup(SimulationOrigin origin, CategoryType category);
    static bool IsEventBadge(const ItemDefinition& item);   // such a badge goes by its number
    static bool IsSharedAchievement(const ItemDefinition& item);

    const std::string& AtlasResourcePath() const { return atlasResourcePath; }
    const std::string& SpriteName() const { return spriteName; }
    // The same string as SpriteName, since the factories use the stable id as the picture's name.
    const std::string& StableId() const { return spriteName; }
    // True for a half-filled reference as well. An item with one isn't skipped as having no
    // picture, yet its default atlas is tried, because that choice depends on IsValid.
    bool HasAnyValue() const { return !atlasResourcePath.empty() || !spriteName.empty(); }
    bool IsValid() const { return !atlasResourcePath.empty() && !spriteName.empty(); }

    // Compares both strings exactly, case included. The hash below reads the same two strings, so
    // equal references have equal hashes, as unordered containers require.
    friend bool operator==(const ItemSpriteReference&, const ItemSpriteReference&) = default;

    // --- Called by nobody today

    static ItemSpriteReference SharedAchievement(std::string stableId) {
        return Content(SHARED_ACHIEVEMENTS_GROUP, std::move(stableId));
    }
    static ItemSpriteReference ProfilePack(std::string_view group, std::string stableId) {
        return Content(group, std::move(stableId));
    }

private:
    std::string atlasResourcePath;
    std::string spriteName;
};

}   // namespace game

template <>
struct std::hash<game::ItemSpriteReference> {
    size_t operator()(const game::ItemSpriteReference& reference) const {
        std::hash<std::string> hash;
        // The product is taken before the xor, which makes the order of the parts count. With a
        // plain xor, swapped parts would collide, and a path equal to its name would always give
        // 0.
        return hash(reference.AtlasResourcePath()) * 397 ^ hash(reference.SpriteName());
    }
};
