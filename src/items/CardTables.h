#pragma once

#include "core/Constants.h"
#include "items/ItemInfo.h"

// What cards give at each of their levels. A card's level is the number of it that the player owns.
namespace game {

class CardTable {
    // Level 0, all levels, and one more, which texts show as the next one at the highest level.
    static constexpr size_t SIZE = Constants::MAX_CARD_RANK + 2;

public:
    template <class Rule>
        requires std::invocable<Rule, int>
    constexpr explicit CardTable(Rule valueAt) {
        for (int level = 0; level < int(values.size()); ++level) values[level] = float(valueAt(level));
    }
    constexpr explicit CardTable(std::array<float, SIZE> values) : values(values) {}

    // A level outside of the table counts as the nearest one in it: a card that isn't there has level -1.
    constexpr float operator[](int level) const { return values[std::clamp(level, 0, int(values.size()) - 1)]; }
    float operator[](const ItemInfo& card) const { return (*this)[card.OwnedInt()]; }
    float operator[](const ItemInfo* card) const { return (*this)[card ? card->OwnedInt() : 0]; }

private:
    std::array<float, SIZE> values{};
};

namespace detail {
constexpr double Doubled(int times) { return double(1 << times); }
constexpr CardTable Doubling{[](int level) { return Doubled(level); }};
constexpr CardTable DoublingFromTwo{[](int level) { return level < 2 ? 1 : Doubled(level - 1); }};
constexpr CardTable HalfMore{[](int level) { return 1 + 0.5 * level; }};
constexpr CardTable Clicks{std::array{0.f,  0.4f, 0.8f, 1.2f, 1.6f, 2.f,  3.f,  4.f,  6.f,  9.f,   13.f,
                                      18.f, 24.f, 31.f, 39.f, 48.f, 58.f, 69.f, 81.f, 94.f, 108.f, 123.f}};
constexpr CardTable Rare{std::array{1.f,   1.25f, 1.5f,  1.75f, 2.f,   2.25f, 2.5f,  2.75f, 3.f,   3.75f, 4.f,
                                    4.25f, 4.5f,  4.75f, 5.f,   5.75f, 6.f,   6.25f, 6.5f,  6.75f, 7.f,   7.25f}};
}   // namespace detail

// Cards of events and dinosaurs
inline constexpr CardTable ManagerPayoutMultiplier = detail::Doubling;
inline constexpr CardTable ManagerPayoutMultiplierEpic = detail::HalfMore;
inline constexpr CardTable ManagerSpeedMultiplier = detail::DoublingFromTwo;
inline constexpr CardTable ManagerSpeedMultiplierEpic = detail::HalfMore;
inline constexpr CardTable DiscountMultiplierEpic{[](int level) { return 1 + 0.25 * level; }};
inline constexpr CardTable ClickMultiplierRare = detail::Clicks;
inline constexpr CardTable PayoutMultiplierRare = detail::Rare;
inline constexpr CardTable SpeedMultiplierRare = detail::Rare;
inline constexpr CardTable DiscountMultiplierRare{[](int level) { return 1 + 0.15 * level; }};
inline constexpr CardTable PrestigeDinoMuliplier = detail::HalfMore;

// Cards of the Beyond
inline constexpr CardTable ManagerSpeedMultiplierBeyond = detail::DoublingFromTwo;
inline constexpr CardTable ManagerPayoutMultiplierBeyond = detail::Doubling;
inline constexpr CardTable ManagerSpeedMultiplierEpicBeyond = detail::Doubling;
inline constexpr CardTable ManagerPayoutMultiplierEpicBeyond = detail::Doubling;
inline constexpr CardTable PrestigeBeyondSpeed{
    [](int level) { return level < 1 ? 1 : 1.5 * detail::Doubled(level - 1); }};
inline constexpr CardTable DiscountMultiplierEpicBeyond = detail::Doubling;
inline constexpr CardTable ClickMultiplierRareBeyond = detail::Clicks;
inline constexpr CardTable PayoutMultiplierRareBeyond = detail::Doubling;
inline constexpr CardTable PayoutMultiplierRareBeyondStar = detail::Doubling;

}   // namespace game
