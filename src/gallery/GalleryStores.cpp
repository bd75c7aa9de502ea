// The forms of the stores that the game doesn't use, and the small buttons:
//
//     deep-time --scene "gallery stores" --press "full list" --wait 1 --shot breakdown.png

#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/Gallery.h"
#include "gallery/widgets/LockMarkerUI.h"
#include "gallery/widgets/SmallButtons.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "missions/rules/MissionController.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/details/LifeTileDetailUI.h"
#include "stores/details/UnlockDetailUI.h"
#include "stores/lists/SectionedStore.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// Wraps `fill` in a template, so the panel decides when and where the body is built. The column is
// returned as the template's object, and `fill` only has to add to it. The name is used for both
// the template and the header.
void ShowOnPanel(const std::string& name, std::function<void(SceneObject&)> fill) {
    Template body(name, [fill](SceneObject& panel) -> SceneObject& {
        SceneObject& column = Look::AddColumn(panel, "shown", 6);
        fill(column);
        return column;
    });
    ui().ShowDecisionPanel(
        {.headerText = name, .objParams = {{.made = body}}, .pause = false, .showCloseButton = true});
}

void BuildStores(Scene& scene) {
    UIManager& screens = BuildUI(scene);
    GameScene::SetSimulation(SimulationOrigin::MainSimulation);
    RegisterItems(SimulationOrigin::MainSimulation);
    // Generators get 25 and other items a single one, so the details have amounts to break down.
    // The items must be registered by now.
    for (ItemInfo* item : {&*"item_earth"_item, &*"item_amino_acid"_item, &*"item_dna"_item, &*"item_virus"_item})
        item->SetOwned(item->IsGenerator() ? 25 : 1);
    // Comes after the counts above, so that the rates are worked out with them.
    Calculator::SetRateCache();
    SceneObject& eye = scene.Add("camera");
    eye.Add<Gallery::OpenScreens>();
    eye.Add<Camera>([](Camera& camera) { camera.background = Camera::Background::Sky; });

    SceneObject& buttons = Look::AddColumn(screens.hudCanvasGroup->object(), "shows", 6);
    RectOf(buttons).PlaceAt(TOP_LEFT, {16, -16}, {200, 400});
    // The button's action copies the name and the filler, since it runs after this function and
    // the loop below have ended.
    auto add = [&](const std::string& name, std::function<void(SceneObject&)> fill) {
        Look::AddButton(buttons, name, Look::DISMISS, [=] { ShowOnPanel(name, fill); });
    };
    using enum LifeTileDetailUI::Presentation;
    // The same item is shown three times, and only the form differs.
    for (auto [name, form] : {std::pair("sections", Sections), {"full list", FullList}, {"compact list", CompactList}})
        add(name, [form](SceneObject& column) { LifeTileDetailUI::Fill(column, *"item_dna"_item, form); });
    add("plain view", [](SceneObject& column) { AddDetailView(column, *"item_dna"_item); });
    add("pages", [](SceneObject& column) {
        SceneObject& place = AddRect(column, "place").object();
        // An empty rectangle asks for no room of its own in a column, so the place states its size
        // before the store is built in it.
        place.Add<LayoutElement>().SetPreferred({340, 360});
        // The dashboard is filled at once by hand, so the panel doesn't open on a store that still
        // waits for its first refresh.
        GeneratorStore::Make(place, false).Get<DashboardPanel>()->Refresh();
    });
    // The level and the balance are set again on each press, so whatever was spent before, the
    // store opens with 60.
    Look::AddButton(buttons, "logit store", Look::DISMISS, [] {
        "stat_total_player_level"_item->SetOwned(12);
        Artifacts::GetDurireItemInfo().SetOwned(60);
        DurireStore::OpenLogitStore();
    });
    Look::AddButton(buttons, "prize", Look::DISMISS, [] {
        // The group holds a pointer to the mission, and the popup stays open after the press has
        // been handled. Both are static so that they outlast it, which also means that later
        // presses show the same two objects.
        static Mission cost{.type = Mission::MissionType::Cost, .reqItemId = "item_dna", .reqAmount = 50};
        static MissionGroup group{.prizeType = Reward::Kind::Logits, .prizeID = "5", .missions = {&cost}};
        UnlockDetailUI::ShowPopup(group);
    });
    // The first marker keeps its own icon, and the second has it replaced by that of an item.
    add("locks", [](SceneObject& column) {
        SceneObject& row = Look::AddRow(column, "locks", 20);
        LockMarkerUI::Add(row, 12);
        LockMarkerUI::Add(row, 25).SetIcon("item_dna"_item->icon(), true, false);
    });
    add("bounce", [](SceneObject& column) {
        Image& icon = Look::AddIcon(column, engine::FindSprite("ui/icons/shop"), 80, Look::HIGHLIGHT);
        // The icon has to take the pointer for the bounce to answer to it.
        icon.takesPointer = true;
        icon.object().Add<UIButtonBounce>();
    });
}
const RegisterScene stores("gallery stores", BuildStores);

}   // namespace

}   // namespace game
