#pragma once

#include "engine/base/Color.h"
#include "items/ItemTypes.h"

namespace engine {
struct Sprite;
}

namespace game {

class ItemInfo;
struct Mission;

// Most missions ask for an amount of an item. The missions in this catalogue count what the player does, or a total
// that no single item holds. Each goes by a key, which is the id of a statistic.
class PrimaryMissionInteractionCatalog {
public:
    enum class Kind {
        Event,         // the count grows when the game credits the key
        DeltaSource,   // the count grows as the statistic `source` does
        LiveCount,     // the count is the number of generators that are owned
    };
    // Where a press on the mission takes the player.
    enum class Route { Nowhere, Generator, TimeFlux, Reboot, Earth, Tree };

    struct Definition {
        std::string_view Key;
        std::string_view Label;   // names the entry for whoever edits missions
        std::string_view Action, TargetTerm;
        Kind kind = Kind::Event;
        Route route = Route::Nowhere;
        std::string_view source{};
        std::optional<MetaTag> garden{};
        uint32_t color = 0xffffff;
        std::string_view IconKey = Key;
    };
    static std::span<const Definition> Definitions();
    static const Definition* Find(std::string_view key);   // null for an ordinary item

    static bool IsInteractionKey(std::string_view key) { return Find(key); }
    static bool IsLiveCountKey(std::string_view key);
    static bool IsDeltaSourceKey(std::string_view key);
    static bool IsPrimaryInteractionMission(const Mission& mission);
    // Whether a press on the mission has no item to lead to.
    static bool ShouldSuppressNavigation(std::string_view key);

    static std::optional<std::string> TryGetCaption(std::string_view key, bool hidden, bool forceNewline,
                                                    bool highlight = true);
    static const engine::Sprite* TryGetIcon(std::string_view key);   // null if there is none
    static engine::Color GetIconColor(std::string_view key);
    // The picture for a mission on this item. A glitch shows what it opens.
    static const engine::Sprite* IconOf(const ItemInfo& item);

    // --- For tests and tools

    static std::string_view GetEditorLabel(std::string_view key);
    static std::optional<std::string> TryGetShortLabel(const Mission& mission);
};

// Which generators of the main simulation a key counts.
class PrimaryMissionGeneratorCounter {
public:
    static bool IsPrimaryGenerator(const ItemInfo& item);
    static bool MatchesMissionKey(const ItemInfo& item, std::string_view key);
    static std::span<ItemInfo* const> Matches(std::string_view key);
    static double CountForMissionKey(std::string_view key);
};

}   // namespace game
