// How many assistants the player has, and a button for one more. No dashboard shows it: assistants have no slots.

#include "engine/scene/Template.h"
#include "nanobots/assistants/AssistantController.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

class UIBoostAssistantPanel final : public Component {
public:
    Label* txTNanoOwned = nullptr;

    void BtnPressBuyMoreSlots() {
        Controller().TryBuyExtraAssistantSlot();
        OnStart();
    }
    void OnStart() override { txTNanoOwned->SetText(fmt::format("×{}", Controller().slots)); }

private:
    AssistantController& Controller() const { return *scene().Find<AssistantController>(Inactive::Include); }
};

const RegisterTemplate panel("ui/boosts/Assistants", [](SceneObject& parent) -> SceneObject& {
    SceneObject& row = Look::AddRow(parent, "assistant slots");
    row.Add<UIBoostAssistantPanel>([&](UIBoostAssistantPanel& added) {
        added.txTNanoOwned = &Look::AddPlain(row);
        Look::AddButton(row, "tut_more_slots", Look::MAIN, [&added] { added.BtnPressBuyMoreSlots(); });
    });
    return row;
});

}   // namespace

}   // namespace game
