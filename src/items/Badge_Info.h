#pragma once

namespace engine {
class DataFile;
}

namespace game {

struct ItemDefinition;

// The badges of all events, also of those that are over (content/events/badges.txt). A badge is an item that owns 0
// until it is won, then 2, 3 and so on.
class Badge_Info {
public:
    enum class BadgeTier { BRONZE, SILVER, GOLD, NONE };
    static constexpr std::array BOOSTS = {5, 10, 15, 1};   // what each tier gives in its event, in percent
    struct Badge {
        std::string itemId;
        BadgeTier tier = BadgeTier::BRONZE;
        std::string badgeSimulationName{};   // a term: the event that the badge makes easier
        std::string eventID{};
        std::string eventSubject{};   // a term: what the event is about
        std::string iconID{};
        std::string statistic{};   // of a player's profile: it counts all badges of the event

        int Level() const;          // how often the badge was won
        int BoostPercent() const;   // what the badge adds in its event
        std::string BoostText() const;
        std::string Description() const;
    };
    std::vector<Badge> badgeInfos;

    static Badge_Info& LoadedDatabase();
    static Badge_Info Read(const engine::DataFile& file);

    const Badge* FindBadge(std::string_view type) const;   // null if there is none
    // Adds an item for each badge that has none among the definitions.
    std::vector<ItemDefinition> AppendMissingItemInfos(std::vector<ItemDefinition> existingDefinitions) const;

    // What a badge could give beside its boost. None does so far.
    enum class BadgeType { GLOBAL_BOOST, MAIN_BOOST, DINO_BOOST, BEYOND_BOOST };
    struct BadgeReward {
        BadgeType type;
        float amt;   // 0.05 is 5 %
    };
    static std::string FormatBadgeReward(BadgeReward reward);
    static std::string GetBadgeBodyText(BadgeReward reward);
};

}   // namespace game
