#pragma once

#include "ui/panels/UIBasePanel.h"

namespace game {

// What the player is told at the first start: what is stored, and where. One press closes it.
UIBasePanel& AddPolicyPanel(engine::SceneObject& layer);

// The player's choices about privacy, and the way to have everything deleted that services keep. Its template is
// "ui/CanvasPublicPolicyOptions".
class PolicyView final : public UIBasePanel {
public:
    static void ShowAdTerms();   // opens this panel

    static void ClickPrivacyPolicy();
    static void OpenPolicyOptions();     // the form of the consent service
    static void DeleteAllRemoteData();   // asks the player first

    // --- For tests and tools

    static void ResetConsent();
};

}   // namespace game
