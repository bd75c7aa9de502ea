// Parts of the reboot that the game itself never shows:
//
//     deep-time --scene "gallery reboot" --shot reboot.png

#include "economy/Calculator.h"
#include "engine/render/Camera.h"
#include "gallery/widgets/PrestigePanels.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/reboot/PrestigeManager.h"
#include "prestige/timechambers/TimeTokenWidgets.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

// Each pane gets the same flexible share of the row, so the three panes come out equally wide.
// What comes back is the list inside the pane, not the pane itself, so callers stack their widgets
// straight into it. The name is copied for the rectangle first and moved only in the last call.
SceneObject& AddPane(SceneObject& row, std::string name) {
    SceneObject& pane = AddRect(row, name).object();
    pane.Add<LayoutElement>().SetFlexible({1, 1});
    return Look::AddList(pane, std::move(name));
}

void BuildRebootGallery(Scene& scene) {
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    scene.Add("camera").Add<Camera>();
    SceneObject& row = Look::AddRow(BuildUI(scene).GetPanelContainer(), "panes", 30);
    RectOf(row).Fill(Margins::All(30));

    SceneObject& banks = AddPane(row, "banks");
    for (const EngineLook::Canister& canister : EngineLook::Canisters()) AddRankBank(banks, canister.type);
    Look::AddButton(banks, "Earn", Look::MAIN, [] {
        // The added constant lets a total grow from zero, where tripling alone would leave it at
        // zero. Starting from 0, presses give 1e12, then 4e12, then 13e12.
        for (BigNumber* total : {&Calculator::statTotal, &Calculator::statTotalIdeas}) *total = *total * 3 + 1e12;
        Calculator::GivePayment(Cry::MakeB(1));   // the bank of knowledge shows with the first idea
    });
    Look::AddButton(banks, "The reboot's screen", Look::DISMISS, UIManager::RebootWorld);
    // The button has no action of its own. It is made before the gate below, which takes it as its
    // holder.
    SceneObject& glitch = Look::AddButton(banks, "A glitch", Look::DISMISS, {}).object();
    glitch.Add<PopupEarlyReboot>();
    banks.Add<ClickEarlyReboot>([&](ClickEarlyReboot& gate) { gate.holder = glitch; });
    AddEngineModel(banks);
    AddSingularityStore(AddPane(row, "shards"));
    AddTimeTokenWidgets(AddPane(row, "time tokens"));
}

const RegisterScene rebootGallery("gallery reboot", BuildRebootGallery);

}   // namespace

}   // namespace game
