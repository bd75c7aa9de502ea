#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class ItemInfo;

// What the screens of the missions share.
namespace DispatchParts {

std::string RewardsText(const ItemInfo& mission);    // the mission's rewards, with signs for those that have one
std::string TimeLeftText(const ItemInfo& mission);   // for an idle mission, the time that it would take
engine::Color SpeedColor();                          // the colour of bars, by DispatchBoost's speed

// The mission's rewards as tiles side by side, each with its picture.
void AddRewardSlots(engine::SceneObject& parent, const ItemInfo& mission);
engine::SceneObject& AddRewardLine(engine::SceneObject& parent, const ItemInfo& mission);   // no higher than a text

// Makes a bar tell how far the mission has come.
void ShowProgress(engine::Image& bar, const ItemInfo& mission);

// A lens (a round picture) with two lines beside it, for a button of Look::AddRowButton.
struct Face {
    engine::Image* icon = nullptr;
    engine::Label *name = nullptr, *note = nullptr;
    engine::SceneObject* lines = nullptr;

    static Face AddTo(engine::SceneObject& button);
    void Show(const engine::Sprite* sprite, const std::string& newName, const std::string& newNote) const;
};

}   // namespace DispatchParts

}   // namespace game
