#pragma once

#include "core/GameViewID.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace game {

class ItemInfo;

// The button of a garden in the strip of places. It is away while its garden is far off or not loaded, shows a lock and
// a preview when that is near, and leads there once it is open. In its own garden it switches map mode.
class GardenBtn final : public engine::Component {
public:
    enum class PreviewState { Locked, Preview, Unlocked };
    struct Row;

    static GardenBtn* Find(GameViewID view);   // null for a view without one
    // The first that had life in an earlier run, and has none in this one yet; null when all are back.
    static const GardenBtn* NextToRegain();

    const Row* row = nullptr;
    GameViewID viewID() const;
    std::string NameTerm() const;
    ItemInfo& FirstLife() const;
    PreviewState State() const;
    bool gardenReady() const;
    void Refresh();
    void OnClick() const;

private:
    friend class GardenButtons;
    bool WasOpenInAnEarlierRun() const;
    void PopPreview() const;
    void RefreshMapModeIndicator() const;

    engine::Ref<engine::Image> mapModeIndicator;
    engine::Ref<engine::SceneObject> alert;   // its preview is new, and not looked at yet
    std::optional<PreviewState> shown;
};

// All of them, and the sign that one is still on its way.
class GardenButtons final : public engine::Component {
public:
    static void AddTo(engine::SceneObject& strip);

    void OnFixedStep() override;

private:
    friend class GardenBtn;
    void Refresh();

    inline static engine::Ref<GardenButtons> instance;
    std::vector<engine::Ref<GardenBtn>> gardenBtns;
    engine::Ref<engine::SceneObject> loadIcon;
    int stepsUntilLook = 0;
};

}   // namespace game
