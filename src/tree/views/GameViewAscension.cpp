#include "tree/views/GameViewAscension.h"

#include "chamber/semblance/rules/SemblanceSuggestion.h"
#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "tree/camera/CameraHandler.h"

using namespace engine;

namespace game {

constexpr Color RUNNING = Color::Hex(0x1c0f3a), ASCENDING = Color::Hex(0x5c4210);

// Where the player left the engine, also before they went to another simulation.
static Lasting<std::optional<Vector3>> lastAscensionCamPos;
constexpr float USUAL_ZOOM = 50;
static Lasting<float> lastAscensionZoom = USUAL_ZOOM;

GameViewAscension::GameViewAscension() {
    viewID = GameViewID::ASCENSION;
    vignetteStrength = 0.6f;
    lastCamPos = *lastAscensionCamPos;
    if (lastCamPos) fov = lastAscensionZoom;
}

void GameViewAscension::SetCurrentInfo(ItemInfo* info) {
    currentInfo = info;
    OnInfoChanged.Raise(info);
}

void GameViewAscension::OnCreate() {
    TreeView::OnCreate();
    OnInfoChanged.Connect(this, [this](ItemInfo* info) { ShowSelected(info); });
    sparks = object().AddChild("sparks").Add<ShapeRenderer>([](ShapeRenderer& renderer) { renderer.order = 1; });
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) {
        if (IsActive()) BumpScroll(2);
    });
}

void GameViewAscension::Close() {
    if (Calculator::isAscending)
        return LogInfo(
            "Can't Return to Primary Simulation while isAscending. (You should be using 'Start Simulation' instead!)");
    if (auto* engine = dynamic_cast<GameViewAscension*>(GameController::GetView(GameViewID::ASCENSION)))
        GameController::LoadView(engine->viewBefore);
}

void GameViewAscension::ForgetCamera() {
    lastAscensionCamPos->reset();
    lastAscensionZoom = USUAL_ZOOM;
}

void GameViewAscension::Load(ItemInfo* info) {
    using enum GameViewID;
    GameViewID before = GameController::prevViewID;
    if (before != GARDEN_SIMULACRUM && before != INTRO && before != NONE) viewBefore = before;
    if (!IsActive()) SemblenceSuggestion::Load();
    vignetteColor = Calculator::isAscending ? ASCENDING : RUNNING;
    TreeView::Load(info);
}

void GameViewAscension::Unload() {
    if (!IsActive()) return;
    TreeView::Unload();
    lastAscensionCamPos = lastCamPos;
    lastAscensionZoom = fov;
}

void GameViewAscension::TintTo(const Color& color, float strength, Duration duration) {
    auto& vignette = GameController::camHandler->cam().effects.vignette;
    tinting = Drive(*this, duration, [=, &vignette, from = vignette](float t) {
                  vignette.color = Mix(from.color, color, t);
                  vignette.strength = std::lerp(from.strength, strength, t);
              }).InRealTime();
}

void GameViewAscension::StartUniverseSequence(Duration duration) { TintTo(RUNNING, vignetteStrength, duration); }

void GameViewAscension::StopUniverseSequence(Duration duration) {
    SetCurrentInfo(nullptr);
    TintTo(BLACK, 1, duration);
}

void GameViewAscension::ComeOutOfTheDark() {
    auto& vignette = GameController::camHandler->cam().effects.vignette;
    vignette.color = BLACK;
    vignette.strength = 1;
    TintTo(vignetteColor, vignetteStrength, 2_s);
    tinting.Delay(1_s);
}

void GameViewAscension::OnFrame() {
    ScrollLines();
    TreeView::OnFrame();
}

void GameViewAscension::ScrollLines() {
    constexpr float SPEED = 0.25f;   // in lines a second
    float seconds = float(clocks().DeltaTime());
    scrollBump *= std::exp(-seconds);
    lineScroll = std::fmod(lineScroll + (SPEED + scrollBump) * seconds, 1.0f);
    if (std::exchange(linesAmong, object().Children().size()) != object().Children().size()) {
        lines.clear();
        for (const auto& child : object().Children())
            if (auto* line = child->Get<LineRenderer>()) lines.push_back(line);
    }
    std::vector<Shape> shapes;
    for (const auto& line : lines) {
        if (!line || !line->IsActive() || line->Look().glowWidth <= 0 || line->Points().size() < 2) continue;
        std::span points = line->Points();
        // The sparks of different tiles are at different places of their way.
        Vector2 tile(points.back().position);
        float way = glm::fract(lineScroll + 0.618f * tile.x + 0.414f * tile.y), along = way * float(points.size() - 1);
        Color light = Color::Hex(0xfff1c4, std::sin(way * 3.14159f));
        size_t before = std::min(size_t(along), points.size() - 2);
        Vector2 place = glm::mix(points[before].position, points[before + 1].position, along - float(before));
        shapes.push_back({.rect = Rect::Around(place, Vector2(0.16f)),
                          .color = light,
                          .glow = light.Faded(0.5f),
                          .radius = 1,
                          .glowWidth = 0.25f});
    }
    sparks->SetShapes(std::move(shapes));
}

}   // namespace game
