#pragma once

#include "engine/canvas/Pointers.h"
#include "social/rules/race/MultiplayerController.h"

namespace game {

class NodeLabels;
class NodeRing;
class NoiseAround;
class RaceAvatars;
class RealityMarble_SpriteLoader;

// The player or a friend in the tree of an event: a marble with their picture, or their figure, which drifts to what
// they bought last. The first tap shows who it is, the second their card.
class AssistantPlayer final : public engine::Component, public engine::PointerClickHandler {
public:
    static constexpr float reqDist = 2.6f;   // the least distance between two avatars

    std::string playerId;
    engine::Ref<RaceAvatars> avatars;

    void RefreshView(const Runner& runner);
    void Move(float seconds);
    const std::optional<engine::Vector3>& Target() const { return target; }
    const NodeLabels& Labels() const { return *labels; }

    void OnCreate() override;
    void OnPointerClick(engine::PointerEvent& event) override;

private:
    void SetAvatar(const std::string& url);
    void ShowState();
    void PressMarbleEffect();

    // What the labels depend on.
    struct Shown {
        std::string name;
        int rank = 0, language = 0;
        Activity::AVATAR_ACTIVE_STATE state{};
        bool isChampion = false;
    };
    Shown shown;
    std::optional<std::string> curUrl;

    engine::Ref<ItemInfo> desireItem, _previousItem;
    std::optional<engine::Vector3> target;

    engine::SceneObject *holder = nullptr, *extra = nullptr;
    engine::Ref<engine::SceneObject> avatarObject;
    RealityMarble_SpriteLoader* marble = nullptr;
    NoiseAround* noise = nullptr;
    NodeRing* activeRing = nullptr;
    NodeLabels* labels = nullptr;
    engine::Tween sweeping;
};

// Keeps an avatar for each runner of the race, and keeps them apart. A component of the tree, so it pauses while the
// tree is hidden.
class RaceAvatars final : public engine::Component {
public:
    AssistantPlayer* Of(std::string_view playerId) const;   // null if there is none

    // A place that covers no tile, that no part of the HUD covers, and to which no other avatar is on its way.
    engine::Vector3 FreePlaceBeside(const engine::Vector3& tile, const AssistantPlayer& asker) const;

    engine::Ref<AssistantPlayer> currentSelected;

    void OnCreate() override;
    void OnFrame() override;

private:
    void FollowRunners();
    bool IsFree(const engine::Vector3& place, const AssistantPlayer& asker) const;

    std::vector<engine::Ref<AssistantPlayer>> assistants;
    bool isStale = true;
    int framesUntilHudStands = 8;   // by then the view has found its place, too
};

}   // namespace game
