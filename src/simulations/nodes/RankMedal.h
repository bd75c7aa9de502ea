#pragma once

#include <optional>

#include "engine/canvas/Pointers.h"
#include "engine/scene/Component.h"
#include "ui/navigation/IUINode.h"

namespace game {

class NodeLabels;
class NodeRing;

// A medal in a tree that shows a rank, and tells more at a tap. Tools press it by "rank display".
class RankMedal : public engine::Component, public IUINode, public engine::PointerClickHandler {
public:
    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }
    bool IsNodeEnabled() const override { return face->IsActive(); }
    void OnPointerClick(engine::PointerEvent& event) override;
    void OnCreate() override;
    void OnFixedStep() override;

    // --- For tests and tools

    int ShownRank() const { return shown ? shown->rank : 0; }

protected:
    struct Face {
        std::string title;
        int rank = 0;   // below 1 the medal is not there
        engine::Color color;
        int prestige = 0;
        bool glitters = false;
        bool operator==(const Face&) const = default;
    };

    static engine::SceneObject& PlaceIn(engine::SceneObject& tree, engine::Vector2 place);

private:
    virtual Face Read() const = 0;
    virtual void TileClick() = 0;

    engine::SceneObject *face = nullptr, *glitter = nullptr;
    NodeRing* ring = nullptr;
    NodeLabels* labels = nullptr;
    std::optional<Face> shown;
};

class RankDisplayBeyond final : public RankMedal {
public:
    static RankDisplayBeyond& AddTo(engine::SceneObject& tree, engine::Vector2 place);

private:
    Face Read() const override;
    void TileClick() override;
};

// Counts the different badges that the player has, beginning with the first.
class RankDisplayExplore final : public RankMedal {
public:
    static RankDisplayExplore& AddTo(engine::SceneObject& tree, engine::Vector2 place);

private:
    Face Read() const override;
    void TileClick() override;
};

void ShowBeyondRank();
void ShowExploreRank();

}   // namespace game
