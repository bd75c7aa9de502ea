#include "beyond/sky/labels/BeyondOverlay.h"

#include "beyond/sky/orbits/ApplyFloatingOrigin.h"
#include "engine/canvas/Canvas.h"
#include "engine/text/Font.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/CameraReticule.h"
#include "tree/gardens/life/GardenObject.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr float LABEL_SIZE = 14, LABEL_HEIGHT = 18, DOT_SIZE = 5;
constexpr float CROSS_PAD = 26;   // how far the middle of the button that leads back is from the name

// Draws a bracket as four thin corners.
class Corners final : public Graphic {
public:
    Corners() { takesPointer = false; }
    void Draw(Painter& painter) override {
        constexpr float WIDTH = 1.2f;
        Rect area = rect().Area();
        float length = std::clamp(area.Width() * 0.14f, 5.f, 14.f);
        for (Vector2 corner : {BOTTOM_LEFT, BOTTOM_RIGHT, TOP_LEFT, TOP_RIGHT}) {
            Vector2 start = glm::mix(area.min, area.max, corner), inwards = 1.f - 2.f * corner;
            for (Vector2 size : {Vector2(length, WIDTH), Vector2(WIDTH, length)})
                painter.Add(
                    {.rect = Rect::Around(start + inwards * size * 0.5f, size), .color = GetColor().Faded(0.55f)});
        }
    }
};

Image& AddDot(SceneObject& parent, float size) {
    Image& dot = AddRect(parent, "dot").PlaceAt(CENTER, {0, 0}, Vector2(size)).object().Add<Image>();
    dot.SetStyle({.radius = size});
    dot.takesPointer = false;
    return dot;
}

// `value` after a step of `part` of the way to `wanted`. A small difference is closed at once.
float Ease(float value, float wanted, float part) {
    constexpr float ARRIVED = 0.01f;
    return std::abs(wanted - value) < ARRIVED ? wanted : glm::mix(value, wanted, part);
}

}   // namespace

BeyondOverlay& BeyondOverlay::AddTo(SceneObject& parent, GardenObject& body) {
    constexpr double FAR_WITHOUT_A_TARGET = 99999999;   // a squared distance
    body.InitItemInfo();
    const std::string& name = body.item ? body.item->type : body.object().name;
    SceneObject& object = parent.AddChild(name + std::string(OverlayNameSuffix));
    object.SetActive(false);
    BeyondOverlay& overlay = object.Add<BeyondOverlay>();
    overlay.gardenObj = body;
    overlay.cht = body.object().GetInChildren<CameraHandlerTarget>(Inactive::Include);
    overlay.bracketConfig = body.Get<SolarBracketConfig>();
    overlay.occlusion.sourceTemplateRoot = ApplyFloatingOrigin::TryResolveTemplateRoot(body.object());
    if (const SceneObject* root = overlay.occlusion.sourceTemplateRoot.Get(); root && root->Get<BeyondLabelOverride>())
        overlay.labelCacher.emplace(*root->Get<BeyondLabelOverride>());

    overlay.rect = &RectOf(object).SetAnchors(BOTTOM_LEFT).SetPivot(CENTER);
    overlay.group = &object.Add<CanvasGroup>();
    overlay.group->SetAlpha(0);
    overlay.touchArea = &object.Add<TouchArea>();
    overlay.touchArea->pointerMargins = Margins::All(-8);
    overlay.brackets = &AddRect(object, "brackets").object().Add<Corners>();
    overlay.dot = &AddDot(object, DOT_SIZE);
    overlay.baseColor = overlay.currentColor = body.CalculateOverlayColor();
    overlay.dot->SetColor(overlay.baseColor.WithAlpha(0));
    overlay.dot->object().SetActive(!body.showFixedSizeOverlay);

    overlay.label = &AddRect(object, "name").SetAnchors(CENTER).SetPivot(BOTTOM).object().Add<Label>();
    overlay.label->SetStyle({.font = Font::Find("Quicksand"),
                             .size = LABEL_SIZE,
                             .color = WHITE.WithAlpha(0.7f),
                             .bold = true,
                             .align = TextAlign::Center,
                             .anchor = TextAnchor::Middle,
                             .wraps = false});
    overlay.label->object().Add<BeyondLabelFontPatcher>();
    overlay.TrySyncLabel(overlay.cht ? overlay.cht->GetCameraDistanceSquared() : FAR_WITHOUT_A_TARGET);
    return overlay;
}

// -- The label

const std::string& BeyondOverlay::GetOverlayText() const { return label->Text(); }

void BeyondOverlay::SetLabel(std::string_view text) {
    label->SetText(text);
    labelSize = {label->NaturalSize().x, LABEL_HEIGHT};
    label->rect().SetSizeDelta(labelSize);
}

void BeyondOverlay::TrySyncLabel(double distanceSquared) {
    if (labelCacher) {
        const std::string* changed = labelCacher->Resolve(distanceSquared);
        if (!changed) return;
        SetLabel(*changed);
        overlayListeners.Raise(*changed);
    } else if (std::exchange(languageVersion, localization().Version()) != localization().Version()) {
        const ItemInfo* item = gardenObj->item.Get();
        if (!item && !label->Text().empty()) return;   // the maker of the body has set a label
        SetLabel(!item ? "<missingno>" : item->IsErrorItem() ? "ERROR!" : item->DisplayName());
    }
}

// -- A frame

float BeyondOverlay::Alpha() const { return group->Alpha(); }

void BeyondOverlay::Measure(std::span<const Rect> covered) {
    constexpr int WITHOUT_A_TARGET = 666;
    std::optional<Rect> seen = cht ? cht->GetScreenSpaceRectAdvanced() : std::nullopt;
    occlusion.wasValidRect = seen.has_value();
    occlusion.cachedImportance = cht ? cht->importance : WITHOUT_A_TARGET;
    if (!seen) return;
    double squared = distanceSquared = cht->GetCameraDistanceSquared();
    const auto* distanceCase = occlusion.distanceCase =
        bracketConfig ? bracketConfig->GetDistanceSquaredCase(squared) : nullptr;
    if (distanceCase) occlusion.cachedImportance += distanceCase->importanceModifier;
    TrySyncLabel(squared);

    float scale = ui().Canvas().ScaleFactor();
    seenSize = seen->Size() / scale;
    Vector2 size = glm::max(seenSize, minSize);
    if (!distanceCase || !distanceCase->bSpecialCenteredTop) size = glm::min(size, ui().MaxOverlaySize());
    bracket = Rect::Around(seen->Center() / scale, size);
    // A body's labels overlap if their names or brackets do, since names that cover each other can't be read. If a body
    // fills the view, only its name matters.
    name = Rect::Around(bracket.Center() + Vector2(0, LabelHeight(covered) + labelSize.y / 2), labelSize);
    bool fillsTheView = distanceCase && distanceCase->bSpecialCenteredTop;
    Rect words = name;
    if (gardenObj->IsSelected()) words.max.x += CROSS_PAD + CameraReticule::CROSS_SIZE / 2;
    occlusion.cachedRect =
        fillsTheView ? words : Rect{glm::min(bracket.min, words.min), glm::max(bracket.max, words.max)};
    if (fillsTheView && gardenObj->IsSelected()) occlusion.cachedImportance = std::numeric_limits<int>::min();
}

float BeyondOverlay::LabelHeight(std::span<const Rect> covered) const {
    constexpr float GAP = 2, GAP_UP_CLOSE = 10, TOP_REGION = 120, BELOW_IT = 22;
    bool isUpClose = occlusion.distanceCase && occlusion.distanceCase->disableMaxSize;
    if (!isUpClose) return bracket.Height() / 2 + GAP;
    float height = bracket.Height() / 2 * bracketConfig->nameHeight + GAP_UP_CLOSE;
    if (!gardenObj->IsSelected()) return height;
    // The name of the focused body stays below what the HUD shows above it, such as the missions in a tall window.
    Vector2 middle = bracket.Center();
    float top = RectOf(ui().object()).Height() - TOP_REGION;
    for (const Rect& place : covered) {
        float beside = std::abs(place.Center().x - middle.x) - (place.Width() + labelSize.x) / 2;
        if (place.Center().y > middle.y && beside < 0) top = std::min(top, place.min.y);
    }
    return std::min(height, top - BELOW_IT - labelSize.y / 2 - middle.y);
}

bool BeyondOverlay::IsBehind(const BeyondOverlay& focus) const {
    constexpr float DISC = 0.9f;   // the part of the bracket that the disc fills
    float away = glm::distance(bracket.Center(), focus.bracket.Center());
    return this != &focus && distanceSquared > focus.distanceSquared && away < DISC * focus.seenSize.y / 2;
}

void BeyondOverlay::HideAtOnce() {
    occlusion.wasValidRect = false;
    if (!object().IsActive()) return;
    group->SetAlpha(0);
    object().SetActive(false);
}

void BeyondOverlay::Refresh(float part) {
    bool isShown = allowed && !camCulled && occlusion.wasValidRect && occlusion.occluderCount == 0;
    if (!isShown && !object().IsActive()) return;
    const auto* distanceCase = occlusion.distanceCase;
    group->SetAlpha(Ease(group->Alpha(), isShown, part));
    object().SetActive(group->Alpha() > 0);
    group->SetBlocksPointer(isShown && !(distanceCase && distanceCase->disableClick));
    // If a body fills the view, only its name can be pressed.
    touchArea->takesPointer = !(distanceCase && distanceCase->bSpecialCenteredTop);

    bool hasDot = !gardenObj->IsSelected() && !(distanceCase && distanceCase->disableDot);
    dot->SetAlpha(Ease(dot->GetColor().a, hasDot, part));
    currentColor =
        Mix(currentColor, distanceCase ? distanceCase->customOverlayColor.value_or(baseColor) : baseColor, part);
    brackets->SetColor(currentColor);
    PlaceParts();
}

void BeyondOverlay::PlaceParts() {
    rect->SetAnchoredPosition(bracket.Center()).SetSizeDelta(bracket.Size());
    label->rect().SetAnchoredPosition(Vector2(name.Center().x, name.min.y) - bracket.Center());
    // The button that leads back, a cross, stands beside the name.
    CameraReticule* reticule = ui().reticule.Get();
    if (reticule && reticule->Target() == cht.Get()) reticule->PlaceCross({name.max.x + CROSS_PAD, name.Center().y});
}

void BeyondOverlay::OnPointerClick(PointerEvent&) {
    if (!gardenObj || occlusion.occluderCount > 0 || (occlusion.distanceCase && occlusion.distanceCase->disableClick))
        return;
    gardenObj->Select();
    if (cht && !bDisallowFocus) cht->ApplyCamSettings();
}

// -- Marks of a fixed size

FixedSizeOverlay& FixedSizeOverlay::AddTo(SceneObject& parent, GardenObject& body) {
    constexpr float SIZE = 12;
    SceneObject& object =
        AddRect(parent, body.object().name + ".mark").SetAnchors(BOTTOM_LEFT).SetSizeDelta({0, 0}).object();
    object.Add<CanvasGroup>().SetAlpha(0);
    Color color = body.CalculateOverlayColor();
    AddDot(object, SIZE).SetStyle({.top = color, .bottom = color, .radius = SIZE, .glow = color, .glowWidth = SIZE});
    return object.Add<FixedSizeOverlay>([&](FixedSizeOverlay& mark) { mark.gardenObj = body; });
}

void FixedSizeOverlay::OnAfterFrame() {
    bool isThere =
        gardenObj && gardenObj->object().IsActiveInScene() && gardenObj->item && gardenObj->item->owned() > 0;
    std::optional<Rect> seen = isThere ? gardenObj->CamHandlerTarget().GetScreenSpaceRectAdvanced() : std::nullopt;
    Get<CanvasGroup>()->SetAlpha(seen.has_value());
    if (seen) RectOf(object()).SetAnchoredPosition(ui().Canvas().FromScreen(seen->Center()));
}

}   // namespace game
