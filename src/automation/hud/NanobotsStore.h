#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace game {

class UIButtonBase;

// The fleet's panel: the player sets what all nanobots do, or each one, and what they wear.
class NanobotsStore final : public engine::Component {
public:
    static void Show();
    static void ShowSkinPicker();

    void OnCreate() override;

private:
    // Two buttons side by side. The one that says what holds is lit, and can't be pressed.
    struct ModeButtons {
        ModeButtons(engine::SceneObject& row, const std::string& name, const std::function<void(bool)>& setBuying);
        void Show(bool doAllTap, bool doAllBuy) const;
        UIButtonBase *tap, *buy;
    };
    struct Unit {
        engine::SceneObject* row;
        ModeButtons buttons;
    };
    void AddMasterToggle();
    void AddUnit(engine::SceneObject& grid, int index);
    void RefreshAllUnits();

    std::optional<Unit> masterToggle;
    engine::Ref<engine::Label> statusText;
    std::vector<Unit> units;   // one for each slot, owned or not
};

}   // namespace game
