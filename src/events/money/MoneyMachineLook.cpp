// How a machine is put together: a cabinet with its display, a lever at its side, and in front a tray whose floor is
// the doors of a vault. The measures are those of the figures in content/events/money/figures.txt.

#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/pictures/Sprite.h"
#include "engine/text/TextRenderer.h"
#include "events/captions/EventCaption.h"
#include "events/garden/EventGarden.h"
#include "events/money/FallingMoney.h"
#include "events/money/MachineParts.h"
#include "events/money/MoneyLever.h"
#include "events/money/MoneyMachine.h"
#include "events/money/MoneyNetwork.h"
#include "events/rules/EventRun.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

constexpr float FRONT = -0.66f;            // the place of the cabinet's front, where its lights are
constexpr Vector3 TRAY(0, 0.9f, -1.85f);   // the middle of the tray's floor
constexpr Vector2 TRAY_SIZE(2.6f, 2.4f);

// A tap on the sign of a full machine does what its lever does.
class DepositButton final : public Component, public PointerClickHandler {
public:
    void OnPointerClick(PointerEvent&) override { object().GetInParents<MoneyTapSpawner>()->TriggerDeposit(); }
};

SceneObject& AddSign(SceneObject& parent, std::string name, const std::string& sprite, const Vector3& place, float size,
                     const Color& color) {
    SceneObject& sign = parent.AddChild(std::move(name));
    sign.SetPosition(place);
    SpriteRenderer& picture = sign.Add<SpriteRenderer>();
    picture.SetSprite(FindSprite(sprite));
    picture.SetSize(Vector2(size));
    picture.SetColor(color);
    return sign;
}

void AddTouch(SceneObject& object, const Vector3& size) {
    object.Add<BoxCollider>([&](BoxCollider& box) { box.size = size, box.isTrigger = true; });
}

}   // namespace

void MoneyTapSpawner::Build(float heading, float distance) {
    PayTaps(object(), typeIdx);
    stand = &AddStand(object(), "stand", heading, distance);
    pool = &object().AddChild("coins");
    AddCabinet();
    AddTray();
    AddLever();
    if (!hasNetwork) return;
    blockchainViz = &BlockchainViz::Add(*stand, 0.95f, barColor);
    blockchainViz->object().SetPosition({0, 5.75f, 0});
}

void MoneyTapSpawner::AddCabinet() {
    constexpr Vector2 WINDOW(2.15f, 1.75f), BAR(1.9f, 0.42f), CAPTION(480, 240);
    spawnCollider = &stand->AddChild(fmt::format("money machine {}", typeIdx + 1));
    spawnCollider->SetPosition({0, 3, 0});
    spawnCollider->Add<BoxCollider>().size = {2.5f, 4.2f, 1.3f};

    atm = &stand->AddChild("cabinet");
    AddMachineFigure(*atm, cabinetFigure);
    atmBG = &MachineLight::Add(*atm, "window", {0, 2.95f, FRONT}, WINDOW, Mix(Look::NIGHT, barColor, 0.1f));
    SceneObject& window = atmBG->object();
    SceneObject& track = MachineLight::Add(window, "track", {0, -0.56f, 0}, BAR, barColor.Times(0.28f)).object();
    fillBar = &MachineLight::Add(track, "bar", Vector3(0), BAR, barColor.Times(0.75f));
    amtTextMesh = &AddMachineText(track, "amount", Vector3(0), {BAR.x, 0.5f}, 0.3f);
    prizeLockIcon = &AddSign(window, "lock", EventRun::Playing()->OwnPath("lock"), {0, 0.2f, 0}, 1, Look::NOTE);
    caption = &EventCaption::AddTo(window, *CaptionRow::Named(std::to_string(typeIdx + 1)), 0.25f, CAPTION);
    caption->SetPosition({0, 0.78f, 0});

    constexpr Vector3 STATE(0, 4.13f, FRONT);
    constexpr Vector2 SIGN(WINDOW.x, 0.44f);
    readyTextMesh = &AddMachineText(*atm, "state", STATE, {2, 0.42f}, 0.34f);
    readyTextMesh->SetColor(Look::LIFE);
    readyGO = &MachineLight::Add(*atm, "ready", STATE, SIGN, Look::MAIN).object();
    // A press lifts the cabinet, and would take the sign away from the pointer.
    readyTouch = &stand->AddChild(fmt::format("money ready {}", typeIdx + 1));
    readyTouch->SetPosition(STATE);
    AddTouch(*readyTouch, {SIGN, 0.1f});
    readyTouch->Add<DepositButton>();
}

void MoneyTapSpawner::AddTray() {
    constexpr float THICK = 0.3f, RIM = 0.8f, HIGH = 7;
    SceneObject& tray = stand->AddChild("tray");
    tray.SetPosition(TRAY);
    AddMachineFigure(tray, EventRun::Playing()->OwnPath("tray")).SetPosition(-Y_AXIS * TRAY.y);
    Vector2 beside = (TRAY_SIZE + THICK) / 2.f;
    // Above the glass, invisible walls keep most of the thrown coins in.
    for (float side : {-1.f, 1.f})
        AddWall(tray, {side * beside.x, HIGH / 2 - TRAY.y, 0}, {THICK, HIGH, TRAY_SIZE.y + 2 * THICK});
    AddWall(tray, {0, HIGH / 2 - TRAY.y, beside.y}, {TRAY_SIZE.x, HIGH, THICK});
    AddWall(tray, {0, (RIM - TRAY.y) / 2, -beside.y}, {TRAY_SIZE.x, RIM + TRAY.y, THICK});
    // The whole tray takes taps, down to its plinth, because the coins fall here.
    SceneObject& touch = spawnCollider->AddChild(fmt::format("money tray {}", typeIdx + 1));
    touch.SetPosition(Vector3(TRAY.x, (TRAY.y + RIM) / 2, TRAY.z) - spawnCollider->Position());
    AddTouch(touch, Vector3(TRAY_SIZE.x, TRAY.y + RIM, TRAY_SIZE.y) + 2 * THICK);

    for (size_t i = 0; i < doors.size(); ++i) {
        float side = i == 0 ? -1 : 1;
        doors[i] = &tray.AddChild("door");
        doors[i]->SetPosition({side * TRAY_SIZE.x / 2, 0, 0});
        AddMachineFigure(*doors[i], EventRun::Playing()->OwnPath("door"))
            .SetPosition({-side * TRAY_SIZE.x / 4, -0.1f, 0});
        AddWall(*doors[i], {-side * TRAY_SIZE.x / 4, -THICK / 2, 0}, {TRAY_SIZE.x / 2, THICK, TRAY_SIZE.y});
    }
    BoxCollider& vault = AddWall(tray, {0, -TRAY.y - 0.6f, 0}, {TRAY_SIZE.x, 2, TRAY_SIZE.y});
    vault.isTrigger = true;
    vault.object().Add<MoneyCapturer>();
    rainSpawnPoint = &tray.AddChild("rain");
    rainSpawnPoint->SetPosition(Y_AXIS * 4.5f);
}

void MoneyTapSpawner::AddLever() {
    constexpr Vector3 AXLE(1.45f, 2.7f, -0.2f);
    SceneObject& pivot = stand->AddChild("pivot");
    pivot.SetPosition(AXLE);
    AddMachineFigure(pivot, EventRun::Playing()->OwnPath("lever"));
    SceneObject& handle = pivot.AddChild(fmt::format("money lever {}", typeIdx + 1));
    handle.SetPosition({0.1f, 1, 0});
    AddTouch(handle, {0.7f, 1.4f, 0.7f});
    handle.Add<MoneyLever>([&](MoneyLever& lever) { lever.spawner = this, lever.pivot = pivot; });

    constexpr Vector3 SIGN = AXLE + Vector3(0.5f, 0, -0.5f);
    notReadyIcon = &AddSign(*stand, "not ready", EventRun::Playing()->OwnPath("lock"), SIGN, 0.6f, CLEAR);
    scrollArrowBar = &stand->AddChild("arrow");
    scrollArrowBar->SetPosition(SIGN);
    SceneObject& arrow =
        AddSign(*scrollArrowBar, "arrow", EventRun::Playing()->OwnPath("pull"), Y_AXIS * 0.4f, 0.55f, barColor);
    MoveTo(arrow, -Y_AXIS * 0.3f, 0.9_s).Ease(InOutSine).Loops();
}

// Coins lie in layers on the tray's floor, each layer a little off the one below.
Vector3 MoneyTapSpawner::RestPosition(int coin) const {
    constexpr int ACROSS = 5, DEEP = 6;
    constexpr float LAYER = 0.13f;
    int layer = coin / (ACROSS * DEEP);
    Vector2 cell(float(coin % ACROSS) + 0.5f, float(coin / ACROSS % DEEP) + 0.5f);
    Vector2 place = ((cell + (layer % 2 ? 0.12f : -0.12f)) / Vector2(ACROSS, DEEP) - 0.5f) * (TRAY_SIZE - 0.15f);
    return Vector3(stand->WorldMatrix() * Vector4(TRAY + Vector3(place.x, LAYER * float(layer), place.y), 1));
}

}   // namespace game
