#pragma once

#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Scene.h"

// Components that scenes may hold, and that do nothing by themselves.
namespace game {

class RuzizudedAITalk final : public engine::Component {};
class PrimarySimMissionController final : public engine::Component {};
class HudAscension final : public engine::Component {};
class DashboardTab final : public engine::Component {};
class UIGridRender final : public engine::Component {};
class HideOnDesktop final : public engine::Component {};
class HideOnWeb final : public engine::Component {};
class HideOnPhone final : public engine::Component {};
class HideOnPortal final : public engine::Component {};

// Takes the click on a sign of privacy.
class UIShowPrivacySetting final : public engine::Component, public engine::PointerClickHandler {
public:
    void OnPointerClick(engine::PointerEvent&) override {}
};

// Keeps a label and a text for it.
class PrintOutArabicFixer final : public engine::Component {
public:
    engine::Ref<engine::Label> textPro;
    std::string printMsg;
};

// Leads from a scene in which ads are tried out to the game.
class AdTestController final : public engine::Component {
public:
    static void LoadMain() { engine::world().Load("Loader"); }
};

}   // namespace game
