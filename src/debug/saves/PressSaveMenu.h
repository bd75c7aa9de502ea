#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIDecisionPanel;

// Offers the first two saves of the PressSaveManager: the beginning of the future, and its end.
class PressSaveMenu final : public engine::Component {
public:
    void OpenPressSaveMenu();
    void OnStartFutureSave() { StartRoutine(OnSaveCo(0)); }
    void OnEndFutureSave() { StartRoutine(OnSaveCo(1)); }

private:
    engine::Routine OnSaveCo(int saveIndex);

    engine::Ref<UIDecisionPanel> panel;
};

}   // namespace game
