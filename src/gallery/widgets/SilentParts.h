#pragma once

#include "core/Cry.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Pointers.h"
#include "engine/scene/Scene.h"

// Parts that do nothing by themselves: components that scenes may hold, and a record.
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
class AnalyticsAcceptPolicy final : public engine::Component {};
class ICloudServiceManager final : public engine::Component {};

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

// What a row of the boosts sells, and its price.
struct BoostItem {
    enum class BoostType { TIME_WARP, BUY_CURRENCY, PIGGY_BANK };

    std::string title, description;
    Cry cost;
    BoostType type = BoostType::TIME_WARP;
};

// Leads from a scene in which ads are tried out to the game.
class AdTestController final : public engine::Component {
public:
    static void LoadMain() { engine::world().Load("Loader"); }
};

}   // namespace game
