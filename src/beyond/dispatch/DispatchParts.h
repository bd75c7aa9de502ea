#pragma once

#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace game {

class ItemInfo;

// What the screens of the missions share.
namespace DispatchParts {

std::string RewardsText(const ItemInfo& mission);    // all that it brings, with signs for what has one
std::string TimeLeftText(const ItemInfo& mission);   // of one that is idle, how long it would take
engine::Color SpeedColor();                          // of bars: by how fast time runs

// What it brings, as tiles side by side, each with its picture.
void AddRewardSlots(engine::SceneObject& parent, const ItemInfo& mission);

// Makes a bar tell how far the mission has come.
void ShowProgress(engine::Image& bar, const ItemInfo& mission);

// A lens with two lines beside it, for a button of Look::AddRowButton.
struct Face {
    engine::Image* icon = nullptr;
    engine::Label *name = nullptr, *note = nullptr;
    engine::SceneObject* lines = nullptr;

    static Face AddTo(engine::SceneObject& button);
    void Show(const engine::Sprite* sprite, const std::string& newName, const std::string& newNote) const;
};

}   // namespace DispatchParts

}   // namespace game
