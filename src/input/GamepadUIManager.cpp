#include "input/GamepadUIManager.h"

#include "core/GameController.h"
#include "engine/base/Clocks.h"
#include "engine/base/EnumNames.h"
#include "engine/canvas/ScrollView.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "tree/camera/CameraHandler.h"
#include "ui/UIManager.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;
using namespace game;

namespace Tarn::Quill::Gamepad {

namespace {

using enum GamepadWidgetId;

constexpr float SIZE = 28;
constexpr int ABOVE_CUTSCENES = 3;   // they have canvases of their own

Lasting<std::array<GamepadUIManager::WidgetInfo, size_t(GamepadWidgetId::COUNT)>> widgets;
Lasting<Vector2> aim{0, 0};

// In a tall window the side panel pushes the HUD's buttons up to where the legend stands.
bool HasLegendRoom() { return !screen().IsPortrait() || !ui().hud || ui().hud->GetState() <= HudState::Minimized; }

// Shows the drawing of a hint in its place, and hides it. It stands on the object above, because it wouldn't run on a
// hidden one.
class GamepadImageWidget final : public Component {
public:
    GamepadWidgetId widget = WidgetDialogOK;
    int whichIndex = 0;
    Ref<SceneObject> drawing;

    void OnAfterFrame() override {
        const GamepadUIManager::WidgetInfo& info = GamepadUIManager::GetWidget(widget);
        bool isWanted = info.Visible() && (info.mask >> whichIndex & 1);
        drawing->SetActive(isWanted && (info.tracked ? CanBeFound(*info.tracked) : HasLegendRoom()));
        if (!drawing->IsActive() || !info.tracked) return;
        const auto* part = info.tracked->Get<CanvasRect>();
        RectOf(*drawing).SetAnchoredPosition(part ? PlaceOn(*part) : PlaceBesideTile(info));
    }

private:
    static constexpr float INWARDS = SIZE / 4;   // how far a hint lies over the edge of what it belongs to

    static bool CanBeFound(const SceneObject& tracked) {
        const auto* part = tracked.Get<CanvasRect>();
        if (!part) return GameController::camHandler != nullptr;
        const auto* list = tracked.GetInParents<ScrollView>();
        bool isScrolledAway = list && !list->View().AreaOnScreen().Contains(part->AreaOnScreen().Center());
        return part->canvas() && !isScrolledAway;
    }

    // On a corner of what is on the screen, where no word stands. What fills the screen has its hint at the bottom. The
    // hint of a side panel stands below its handle, and above the tabs of a tall window.
    Vector2 PlaceOn(const CanvasRect& part) const {
        Rect area = part.AreaOnScreen();
        if (area.Width() >= float(screen().width) && area.Height() >= float(screen().height))
            return FromScreen({area.Center().x, area.min.y}) + Vector2(0, SIZE);
        if (widget == WidgetSidebarEdge) {
            bool isWide = area.Width() > 2 * area.Height();
            return FromScreen({area.Center().x, isWide ? area.max.y : area.min.y}) +
                   Vector2(0, isWide ? SIZE * 0.3f : SIZE * -0.8f);
        }
        bool isSmall = std::min(part.Width(), part.Height()) < 1.5f * SIZE;   // and has room around itself
        bool isOver = widget == WidgetDialogOK && !isSmall;
        return FromScreen({area.min.x, area.max.y}) + (isOver ? Vector2(INWARDS, -INWARDS) : Vector2(0));
    }

    // On the left of a tile, where a hint reaches no neighbour. Several stand side by side, above the button that
    // starts a bar; a single one stands lower, since the income of some tiles rises beside them.
    Vector2 PlaceBesideTile(const GamepadUIManager::WidgetInfo& info) const {
        constexpr Vector2 LEFT_SIDE{-1, 0}, LOWER_LEFT{-0.82f, -0.57f};
        const auto* lens = info.tracked->GetInChildren<CircleCollider>();
        auto mask = unsigned(info.mask);
        Vector2 side = std::has_single_bit(mask) ? LOWER_LEFT : LEFT_SIDE;
        Vector3 edge(side * (lens ? lens->radius : 0), 0);
        auto before = float(std::popcount(mask & ((1u << whichIndex) - 1)));
        return FromScreen(GameController::camHandler->cam().WorldToScreen(info.tracked->WorldPosition() + edge)) +
               side * (INWARDS + before * (SIZE + 2));
    }

    Vector2 FromScreen(Vector2 place) const { return RectOf(object()).ToLocal(place); }
};

class AimMark final : public Component {
public:
    Ref<SceneObject> ring;

    void OnAfterFrame() override {
        ring->SetActive(GamepadUIManager::GetWidget(WidgetAim).Visible());
        if (ring->IsActive()) RectOf(*ring).SetAnchoredPosition(RectOf(object()).ToLocal(*aim));
    }
};

void AddAimMark(SceneObject& layer) {
    SceneObject& ring = AddRect(layer, "aim").SetAnchors(CENTER).SetSizeDelta({18, 18}).object();
    Image& face = ring.Add<Image>();
    face.SetStyle({.top = CLEAR,
                   .bottom = CLEAR,
                   .radius = 9,
                   .border = Look::LIFE.WithAlpha(0.8f),
                   .borderWidth = 2,
                   .glow = Look::NIGHT.WithAlpha(0.5f),
                   .glowWidth = 4});
    face.takesPointer = false;
    layer.Add<AimMark>().ring = ring;
}

void AddWidget(SceneObject& holder, SceneObject& drawing, GamepadWidgetId id, int index) {
    drawing.SetActive(false);
    holder.Add<GamepadImageWidget>([&](GamepadImageWidget& widget) {
        widget.widget = id;
        widget.whichIndex = index;
        widget.drawing = drawing;
    });
}

}   // namespace

// Hints are placed after everybody who asks for them has had their turn in the frame.
bool GamepadUIManager::WidgetInfo::Visible() const {
    return shownInFrame == clocks().FrameCount() && GamepadNavUtil::IsGamepadActive();
}

const GamepadUIManager::WidgetInfo& GamepadUIManager::GetWidget(GamepadWidgetId id) { return (*widgets)[size_t(id)]; }

std::span<const Action> GamepadUIManager::ActionsOf(GamepadWidgetId id) {
    using enum Action;
    static const std::map<GamepadWidgetId, std::vector<Action>> ACTIONS{
        {WidgetNone, {}},
        {WidgetSidebarEdge, {ToggleSidePanel}},
        {WidgetBackgroundTap, {ClickBackground}},
        {WidgetDialogOK, {JoyOK}},
        {WidgetDialogCancel, {JoyCancel}},
        {WigetTileActions, {TILE_ACTIONS.begin(), TILE_ACTIONS.end() - 1}},
        {WidgetCycleGardens, {CycleGardens, ReverseCycleGardens}},
        {WidgetHudButtons, {NavUp}},
        {WidgetTutorialButton, {NavUp}},
        {WidgetCamera, {CameraMode}},
        {WidgetAim, {}},
    };
    return ACTIONS.at(id);
}

void GamepadUIManager::Show(GamepadWidgetId id) { (*widgets)[size_t(id)].shownInFrame = clocks().FrameCount(); }

void GamepadUIManager::Show(GamepadWidgetId id, SceneObject* tracked, int mask) {
    if (tracked) (*widgets)[size_t(id)] = {clocks().FrameCount(), tracked, mask};
}

void GamepadUIManager::ShowAim(Vector2 screenPoint) {
    Show(WidgetAim);
    aim = screenPoint;
}

SceneObject& GamepadUIManager::AddPicture(SceneObject& parent, const std::string& sprite) {
    SceneObject& disc = AddRect(parent, "button picture").SetAnchors(CENTER).SetSizeDelta({SIZE, SIZE}).object();
    disc.Add<LayoutElement>().SetPreferred({SIZE, SIZE}).SetMin({SIZE, SIZE});
    Image& face = disc.Add<Image>();
    face.SetStyle(
        {.top = Look::NIGHT, .bottom = Look::NIGHT, .radius = SIZE / 2, .border = Look::NOTE.WithAlpha(0.6f)});
    face.takesPointer = false;
    Look::AddIcon(disc, FindSprite(sprite), SIZE - 6, Look::LIFE).takesPointer = false;
    return disc;
}

void GamepadUIManager::AddPictures(SceneObject& parent, Action action) {
    const GamepadConfig& config = GamepadConfig::Get();
    for (PadButton button : config.ButtonsOf(action)) AddPicture(parent, config.SpriteOf(button));
}

void GamepadUIManager::AddHints(SceneObject& root) {
    SceneObject& layer = AddRect(root, "button hints").object();
    int below = root.GetInParents<Canvas>()->Order();
    layer.Add<Canvas>([below](Canvas& canvas) { canvas.SetOrder(below + ABOVE_CUTSCENES); });
    AddAimMark(layer);
    for (GamepadWidgetId id : {WidgetSidebarEdge, WigetTileActions, WidgetTutorialButton, WidgetCamera,
                               WidgetDialogCancel, WidgetDialogOK}) {
        int index = 0;
        for (Action action : ActionsOf(id)) {
            SceneObject& hint = AddRect(layer, fmt::format("hint {}", NameOf(action))).SetAnchors(CENTER).object();
            AddPictures(hint, action);
            AddWidget(layer, hint, id, index++);
        }
    }
}

void GamepadUIManager::AddLegend(SceneObject& column) {
    for (auto [id, term] : {std::pair{WidgetBackgroundTap, "gamepad_tap"},
                            {WidgetCycleGardens, "gamepad_places"},
                            {WidgetHudButtons, "gamepad_buttons"}}) {
        SceneObject& row = Look::AddRow(column, fmt::format("hint {}", NameOf(ActionsOf(id)[0])), 6);
        for (Action action : ActionsOf(id)) AddPictures(row, action);
        row.Get<HorizontalLayout>()->SetPadding({.right = 12});
        Image& ground = row.Add<Image>();   // a garden may be bright behind it
        ground.SetStyle(
            {.top = Look::NIGHT.WithAlpha(0.7f), .bottom = Look::NIGHT.WithAlpha(0.7f), .radius = SIZE / 2});
        ground.takesPointer = false;
        Look::AddNote(row, term);
        AddWidget(column, row, id, 0);
    }
}

}   // namespace Tarn::Quill::Gamepad
