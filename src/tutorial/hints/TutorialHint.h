#pragma once

#include "core/GameViewID.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "missions/rules/ItemById.h"
#include "tutorial/rules/HintRow.h"

namespace game {

// An arrow with a few words that tells the player what to press; or the words alone, which give way to any arrow. It
// follows its target, never covers it and takes no press. It waits out of sight while its target is missing, a newer
// arrow points at something else, or the stage is taken.
class TutorialHint final : public engine::Component {
public:
    static constexpr int ORDER = 200;   // after the camera has moved

    static TutorialHint& Add(HintRow row);   // the hint is wanted from the start

    void SetWanted(bool isWanted) { object().SetActive(isWanted); }
    bool IsSeen() const { return IsActive() && body->IsActive(); }
    const HintRow& Row() const { return row; }
    void SetDetails(std::vector<std::string> texts) { details = std::move(texts); }   // for the {0}, {1} of its words
    engine::SceneObject* Target() const { return target.Get(); }                      // what is to be pressed now
    std::array<engine::Rect, 2> CoveredPlaces() const;   // the places of the arrow and the words, in pixels

    static TutorialHint* SeenArrow();   // the oldest arrow; null if none points at anything

    void OnCreate() override;
    void OnEnable() override;
    void OnAfterFrame() override;

    // --- For tests and tools

    static std::vector<TutorialHint*> AllSeen();

private:
    bool HasItsTurn() const;
    bool SetPosition();   // false when there is nothing to show
    bool PointAtTile();
    bool PointOutOfSight(engine::Vector2 place, const engine::Rect& room);
    bool PointAtButton(const std::string& name, const std::string& term);
    bool StandInTheWorld();
    void StandBeside(const engine::Rect& place, const engine::Rect& room, std::span<const engine::Vector2> sides);
    void Say(const std::string& term);

    HintRow row;
    ItemById item;
    engine::Ref<engine::SceneObject> target;
    engine::SceneObject* body = nullptr;
    engine::CanvasRect *sign = nullptr, *bubble = nullptr;
    engine::CanvasRect* place = nullptr;   // from the target of an arrow to the end of its words
    engine::Label* words = nullptr;

    std::vector<std::string> details;
    // What the words were last made of: the term, the version of the texts and the details.
    std::tuple<std::string, int, std::vector<std::string>> said;
    double nextSearch = 0;   // the real time at which the button is looked for again
    // Seconds in which the camera may move to the tile, once after each change of view. Afterwards the player may look
    // around.
    double fetchingLeft = 0;
    GameViewID seenView = GameViewID::NONE;
    engine::Vector3 seenFrom{0};
    double glidesUntil = 0;   // the real time at which a tree that moves no more counts as resting
    engine::Tween appearing;
};

// A hint that goes with its owner. It is hidden until it is shown.
class OwnedHint {
public:
    explicit OwnedHint(HintRow row) : row(std::move(row)) {}
    OwnedHint(OwnedHint&&) = default;
    ~OwnedHint();

    void Show(bool isWanted = true, std::vector<std::string> details = {});
    void Hide() { Show(false); }
    bool IsWanted() const { return hint && hint->object().IsActive(); }
    bool IsSeen() const { return hint && hint->IsSeen(); }

private:
    HintRow row;
    engine::Ref<TutorialHint> hint;
    engine::Lock::Hold leading;
};

}   // namespace game
