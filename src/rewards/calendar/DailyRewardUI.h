#pragma once

#include "rewards/rules/DailyRewards.h"

namespace engine {
class Image;
class Label;
struct Sprite;
}   // namespace engine

namespace game {

// The tile of one day in the calendar. It is pressed by the name "day " and its number.
class DailyRewardUI final : public engine::Component {
public:
    static DailyRewardUI& Add(engine::SceneObject& parent, int day, engine::Vector2 size,
                              std::function<void()> onPress);
    static const engine::Sprite* PictureOf(const DailyRewardEntry& prize);
    static std::string TextOf(const DailyRewardEntry& prize);   // "x3 Varadodiz"

    void Show(const DailyRewardEntry& prize, DailyRewards::DayState state);   // does nothing while both stay the same

private:
    void ShowState(DailyRewards::DayState state);

    int day = 0;
    std::optional<std::pair<DailyRewardEntry, DailyRewards::DayState>> shown;
    engine::Ref<engine::Image> face, imageReward, checkmark;
    engine::Ref<engine::Label> textDay, textReward, textUnit;
    engine::Tween breathing;
};

}   // namespace game
