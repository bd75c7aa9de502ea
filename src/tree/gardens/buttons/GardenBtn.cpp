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
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

struct GardenBtn::Row {
    GameViewID viewID;
    const char *name, *icon;
    const char* key;          // names the garden in its terms, and in the path of its picture
    const char* unlockedBy;   // the id of a statistic or an achievement
    const char* previewAchievement;
    const char* factoryID;   // the generator that first lives there
};

namespace {

using enum GameViewID;

constexpr GardenBtn::Row ROWS[] = {
    {GARDEN_MICRO, "Soup", "ui/icons/soup", "soup", "stat_amino"_id, "", "item_amino_acid"_id},
    {GARDEN_OCEAN, "Ocean", "ui/icons/ocean", "ocean", "stat_sponge"_id, "achievement_first_life"_id, "item_sponge"_id},
    {GARDEN_LAND, "Land", "ui/icons/land", "land", "stat_reptile"_id, "gs_fish"_id, "item_lizard"_id},
    {GARDEN_MAN, "Ancient world", "ui/icons/ancient", "ancient", "stat_stone"_id, "gs_first_human"_id,
     "tech_survival"_id},
    {GARDEN_ATOMIC, "Modern world", "ui/icons/modern", "modern", "stat_sci_rev"_id, "achievement_empire"_id,
     "tech_scientific_rev"_id},
    {GARDEN_MOON, "Moon", "ui/icons/moon_garden", "moon", "achievement_lunar_base"_id, "achievement_future_explore"_id,
     "k_lunar_base"_id},
    {GARDEN_MARS, "Mars", "ui/icons/mars_garden", "mars", "achievement_hello_mars_2"_id, "achievement_lunar_base"_id,
     "k_crewed_mars"_id},
};

bool IsOwned(std::string_view id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && item->OwnsAnyAmountOf();
}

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

GameViewID GardenBtn::viewID() const { return row->viewID; }
std::string GardenBtn::NameTerm() const { return fmt::format("place_{}", row->key); }
ItemInfo& GardenBtn::FirstLife() const { return ItemInfo::FindItem(row->factoryID); }

GardenBtn::PreviewState GardenBtn::State() const {
    if (IsOwned(row->unlockedBy)) return PreviewState::Unlocked;
    return IsOwned(row->previewAchievement) ? PreviewState::Preview : PreviewState::Locked;
}

bool GardenBtn::WasOpenInAnEarlierRun() const {
    return Calculator::HasPrestigedMainSim() && FirstLife().TimesBought() > 0;
}

void GardenBtn::Refresh() {
    using enum PreviewState;
    PreviewState state = State();
    bool isOffered = (state == Unlocked || (state == Preview && !WasOpenInAnEarlierRun())) && !Calculator::isAscending;
    bool isReady = GameController::GetView(row->viewID) != nullptr;
    object().SetActive(isOffered && isReady);
    freePlace->SetActive(isOffered && !isReady &&
                         GameController::instance()->Get<GardenLoader>()->WillCome(row->viewID));
    bool isCurrent = GameController::currentViewID == row->viewID;
    UIToggleButton& button = *Get<UIToggleButton>();
    button.SetActiveMenuItem(isCurrent);
    if (state == Preview) button.sign->SetAlpha(0.3f);
    if (shown != state) {
        dynamic_cast<Image&>(*button.sign).SetSprite(FindSprite(state == Preview ? "ui/icons/locked" : row->icon));
        alert->SetActive(shown.has_value() && state == Preview);
        shown = state;
    }
    RefreshMapModeIndicator();
}

void GardenBtn::RefreshMapModeIndicator() const {
    bool hasMap = GameController::currentViewID == row->viewID && UIBtnMapMode::IsAvailable(row->viewID);
    mapModeIndicator->object().SetActive(hasMap);
    if (hasMap) mapModeIndicator->SetColor(GameController::CurrentView()->mapViewActive ? Look::HIGHLIGHT : Look::NOTE);
}

void GardenBtn::OnClick() const {
    if (AscensionUI::TutorialNavigationLocked) return;
    GameController::CancelPendingViewLoad();
    alert->SetActive(false);
    if (State() == PreviewState::Preview) return PopPreview();
    if (GameController::currentViewID != row->viewID) return GameController::LoadView(row->viewID);
    if (UIBtnMapMode::IsAvailable(row->viewID)) return UIBtnMapMode::Toggle();
    // When the camera looks at a part of the garden, the button shows the whole garden again.
    if (ui().reticule->Target()) DoCancelSelectionHelper();
}

void GardenBtn::PopPreview() const {
    PreviewInfo info{NameTerm() + "_preview", {{row->factoryID}}, row->factoryID};
    info.ProcessReqs();
    UnlockPreviewPanel{NameTerm(), fmt::format("gardens/{}", row->key), Look::LIFE, info}.Show();
}

// -- The strip of buttons

void GardenButtons::AddTo(SceneObject& strip) {
    auto* loader = strip.scene().Find<GardenLoader>(Inactive::Include);
    if (!loader) return;
    GardenButtons& buttons = strip.Add<GardenButtons>();
    instance = buttons;
    for (const GardenBtn::Row& row : ROWS) {
        constexpr float AS_LARGE_AS_A_BUTTON = 50;
        SceneObject& freePlace = AddRect(strip, "loading garden").object();
        freePlace.Add<LayoutElement>().SetPreferred(Vector2(AS_LARGE_AS_A_BUTTON));
        Look::AddIcon(freePlace, FindSprite("ui/icons/time"), 18, Look::NOTE).object().Add<RotationMotion>();
        SceneObject& face = Look::AddPlaceButton(strip, row.name, FindSprite(row.icon), [&row] {
                                GardenBtn::Find(row.viewID)->OnClick();
                            }).object();
        GardenBtn& button = face.Add<GardenBtn>();
        button.row = &row;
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

    auto refresh = [&buttons](auto&&...) { buttons.Refresh(); };
    loader->OnGardenReady.Connect(&buttons, refresh);
    loader->OnGardenFailed.Connect(&buttons, refresh);
    GameController::OnViewChange.Connect(&buttons, refresh);
    UIBtnMapMode::onMapModeChanged.Connect(&buttons, refresh);
    Calculator::OnPurchase.Connect(&buttons, [&buttons](const Purchase& purchase) {
        if (purchase.ownedBefore == 0) buttons.stepsUntilLook = 0;
    });
    buttons.Refresh();
}

void GardenButtons::OnFixedStep() {
    constexpr int STEPS_BETWEEN_LOOKS = 25;
    if (--stepsUntilLook > 0) return;
    stepsUntilLook = STEPS_BETWEEN_LOOKS;
    Refresh();
}

void GardenButtons::Refresh() {
    if (!GameController::instance()) return;
    bool hasIcon = false;
    for (const Ref<GardenBtn>& button : gardenBtns) {
        button->Refresh();
        // One icon tells of all gardens that are on their way.
        bool isOnItsWay = button->freePlace->IsActive();
        button->freePlace->Child(0).SetActive(isOnItsWay && !hasIcon);
        hasIcon |= isOnItsWay;
    }
}

}   // namespace game
