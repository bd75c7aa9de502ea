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
    static bool UnlockReqMet();   // there is something to set: what nanobots do, or wear
    static void Show();
    static void ShowSkinPicker();

    void OnCreate() override;

    // --- Called by nobody today

    static void OnButton_ChangeMasterToggle();   // all buy or, if they already do, all tap

private:
    // Two buttons side by side. The one of the present mode is lit, and can't be pressed.
    struct ModeButtons {
        ModeButtons(engine::SceneObject& row, const std::string& name, const std::function<void(bool)>& setBuying);
        void Show(bool doAllTap, bool doAllBuy) const;
        UIButtonBase *tap, *buy;
    };
    struct UI_NanobotUnit {
        engine::SceneObject* row;
        ModeButtons buttons;
    };
    struct UI_NanobotMasterToggle {
        engine::Label* statusText;
        ModeButtons buttons;
    };
    void AddMasterToggle();
    void AddUnit(engine::SceneObject& pair, int index);
    void RefreshAllUnits();

    std::optional<UI_NanobotMasterToggle> masterToggle;
    std::vector<UI_NanobotUnit> units;   // one for each slot, owned or not
};

}   // namespace game
