/*
 * Builds the strip of garden buttons and keeps it in step with what the player owns, what is
 * loaded and which view is current. AddTo makes a button and a waiting place for a garden, then
 * events and a count of fixed steps lead to Refresh, which works out the state anew from the
 * items. The state last drawn is remembered just to notice changes. A click goes through Find to
 * OnClick, which shows a preview, loads the view, toggles the map or shows the whole garden again.
 */
#include "tree/gardens/buttons/GardenBtn.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/canvas/Layout.h"
#include "engine/pictures/Sprite.h"
#include "engine/scene/Scene.h"
#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "presentation/effects/motion/Rotators.h"
#include "prestige/engine/AscensionUI.h"
#include "simulations/hub/UnlockPreviewPanel.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraReticule.h"
#include "tree/gardens/buttons/MapMode.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

// An id that belongs to no item counts as not owned.
bool IsOwned(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

// The offset points from the corner towards the centre, which keeps the sign inside the button.
// The sign takes no pointer, so a click on it is left to the button.
Image& AddCornerSign(SceneObject& button, const char* name, Vector2 corner, float size) {
    Image& sign = AddRect(button, name).PlaceAt(corner, (CENTER - corner) * 6.f, Vector2(size)).object().Add<Image>();
    sign.takesPointer = false;
    sign.object().SetActive(false);
    return sign;
}

}   // namespace

// -- The button of one garden

GardenBtn* GardenBtn::Find(GameViewID view) {
    if (!GardenButtons::instance) return nullptr;
    for (const Ref<GardenBtn>& button : GardenButtons::instance->gardenBtns) {
        if (button->viewID() == view) return button.Get();
    }
    return nullptr;
}

GameViewID GardenBtn::viewID() const { return garden->view; }
std::string GardenBtn::NameTerm() const { return fmt::format("place_{}", garden->name); }
ItemInfo& GardenBtn::FirstLife() const { return ItemInfo::FindItem(garden->firstLife); }

GardenBtn::PreviewState GardenBtn::State() const {
    // The opening item is asked first, so a player who owns both items gets Unlocked.
    if (IsOwned(garden->openedBy)) return PreviewState::Unlocked;
    return IsOwned(garden->previewedWith) ? PreviewState::Preview : PreviewState::Locked;
}

bool GardenBtn::IsOpen() const {
    return State() == PreviewState::Unlocked && GameController::instance()->Get<GardenLoader>()->WillCome(garden->view);
}

bool GardenBtn::WasOpenInAnEarlierRun() const {
    return Calculator::HasPrestigedMainSim() && FirstLife().TimesBought() > 0;
}

void GardenBtn::Refresh() {
    using enum PreviewState;
    PreviewState state = State();
    // A garden whose first life was bought before a prestige gets no second preview: its button
    // stays hidden in the Preview state and returns with Unlocked. During an ascension nothing is
    // offered.
    bool isOffered = (state == Unlocked || (state == Preview && !WasOpenInAnEarlierRun())) && !Calculator::isAscending;
    bool isReady = GameController::GetView(garden->view) != nullptr;
    object().SetActive(isOffered && isReady);
    // Button and free place exclude each other through isReady. A garden that is offered but that
    // the loader won't bring gets neither.
    freePlace->SetActive(isOffered && !isReady &&
                         GameController::instance()->Get<GardenLoader>()->WillCome(garden->view));
    bool isCurrent = GameController::currentViewID == garden->view;
    UIToggleButton& button = *Get<UIToggleButton>();
    button.SetActiveMenuItem(isCurrent);
    // This follows SetActiveMenuItem, so the preview's dimming has the last word on the sign.
    if (state == Preview) button.sign->SetAlpha(0.3f);
    if (shown != state) {
        dynamic_cast<Image&>(*button.sign).SetSprite(FindSprite(state == Preview ? "ui/icons/locked" : garden->icon));
        // Must run before shown is updated. The first refresh finds shown empty and raises no
        // alert, so a preview known from the start isn't announced. Locked to Preview lights the
        // alert, and Preview to Unlocked puts it out.
        alert->SetActive(shown.has_value() && state == Preview);
        shown = state;
    }
    RefreshMapModeIndicator();
}

void GardenBtn::RefreshMapModeIndicator() const {
    bool hasMap = GameController::currentViewID == garden->view && UIBtnMapMode::IsAvailable(garden->view);
    mapModeIndicator->object().SetActive(hasMap);
    if (hasMap) mapModeIndicator->SetColor(GameController::CurrentView()->mapViewActive ? Look::HIGHLIGHT : Look::NOTE);
}

void GardenBtn::OnClick() const {
    if (AscensionUI::TutorialNavigationLocked) return;
    // Comes before the state is checked, so a click on a button that leads nowhere also drops a
    // view load that is still pending.
    GameController::CancelPendingViewLoad();
    alert->SetActive(false);
    PreviewState state = State();
    if (state == PreviewState::Preview && !WasOpenInAnEarlierRun()) PopPreview();
    if (state != PreviewState::Unlocked) return;
    if (GameController::currentViewID != garden->view) return GameController::LoadView(garden->view);
    // The map goes first, so the step below is reached just in gardens whose map isn't available.
    if (UIBtnMapMode::IsAvailable(garden->view)) return UIBtnMapMode::Toggle();
    // When the camera looks at a part of the garden, the button shows the whole garden again.
    if (ui().reticule->Target()) DoCancelSelectionHelper();
}

void GardenBtn::PopPreview() const {
    PreviewInfo info{NameTerm() + "_preview", {{garden->firstLife}}, garden->firstLife};
    info.ProcessReqs();
    UnlockPreviewPanel{NameTerm(), fmt::format("gardens/{}", garden->name), Look::LIFE, info}.Show();
}

// -- The strip of buttons

void GardenButtons::AddTo(SceneObject& strip) {
    auto* loader = strip.scene().Find<GardenLoader>(Inactive::Include);
    // Without a loader no buttons are made, and Find keeps returning null unless a strip was built
    // before.
    if (!loader) return;
    GardenButtons& buttons = strip.Add<GardenButtons>();
    instance = buttons;
    for (const GardenInfo& garden : GardenTable()) {
        if (!garden.HasButton()) continue;
        constexpr float AS_LARGE_AS_A_BUTTON = 50;
        // Added before its button, so that it stands at the same spot in the strip when it takes
        // the button's place.
        SceneObject& freePlace = AddRect(strip, "loading garden").object();
        freePlace.Add<LayoutElement>().SetPreferred(Vector2(AS_LARGE_AS_A_BUTTON));
        // Refresh reaches this icon as Child(0) of the free place, so it has to stay the first
        // child.
        Look::AddIcon(freePlace, FindSprite("ui/icons/time"), 18, Look::NOTE).object().Add<RotationMotion>();
        // The lambda holds a reference to the table's entry, and the button a pointer to it, so
        // the table's entries must stay where they are as long as the buttons live.
        UIToggleButton& place = Look::AddPlaceButton(strip, garden.buttonName, FindSprite(garden.icon),
                                                     [&garden] { GardenBtn::Find(garden.view)->OnClick(); });
        place.takesDoubleClickAsOne = true;   // one click leads there, and the next one to the garden's map
        SceneObject& face = place.object();
        GardenBtn& button = face.Add<GardenBtn>();
        button.garden = &garden;
        AddHoverName(face, button.NameTerm());
        button.mapModeIndicator = AddCornerSign(face, "map", BOTTOM_RIGHT, 14);
        button.mapModeIndicator->SetSprite(FindSprite("ui/icons/map"));
        Image& alert = AddCornerSign(face, "alert", TOP_RIGHT, 9);
        alert.SetStyle({.top = Look::HIGHLIGHT, .bottom = Look::HIGHLIGHT, .radius = 9});
        button.alert = alert.object();
        button.freePlace = freePlace;
        freePlace.SetActive(false);
        buttons.gardenBtns.emplace_back(button);
    }

    // Takes any arguments, because the events below pass different ones.
    auto refresh = [&buttons](auto&&...) { buttons.Refresh(); };
    loader->OnGardenReady.Connect(&buttons, refresh);
    loader->OnGardenFailed.Connect(&buttons, refresh);
    GameController::OnViewChange.Connect(&buttons, refresh);
    UIBtnMapMode::onMapModeChanged.Connect(&buttons, refresh);
    Calculator::OnPurchase.Connect(&buttons, [&buttons](const Purchase& purchase) {
        // The first copy of an item can change a garden's state, further copies can't. Setting the
        // count to 0 makes the next fixed step refresh, so several purchases within a step share
        // one refresh.
        if (purchase.ownedBefore == 0) buttons.stepsUntilLook = 0;
    });
    buttons.Refresh();
}

void GardenButtons::OnFixedStep() {
    constexpr int STEPS_BETWEEN_LOOKS = 25;
    // From 25, the count returns early for 24 steps and refreshes on the 25th. From 0 it refreshes
    // at once. This regular look also notices changes without an event here, such as the start of
    // an ascension.
    if (--stepsUntilLook > 0) return;
    stepsUntilLook = STEPS_BETWEEN_LOOKS;
    Refresh();
}

void GardenButtons::Refresh() {
    if (!GameController::instance()) return;
    bool hasIcon = false;
    for (const Ref<GardenBtn>& button : gardenBtns) {
        // Has to come first, since it decides whether the free place is active. With three gardens
        // on their way, all three places stay free, but just the first shows the turning icon.
        button->Refresh();
        // One icon tells of all gardens that are on their way.
        bool isOnItsWay = button->freePlace->IsActive();
        button->freePlace->Child(0).SetActive(isOnItsWay && !hasIcon);
        hasIcon |= isOnItsWay;
    }
}

}   // namespace game
