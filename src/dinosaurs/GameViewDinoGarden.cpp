#include "dinosaurs/GameViewDinoGarden.h"

#include "core/GameController.h"
#include "dinosaurs/DinoStory.h"
#include "dinosaurs/ValleyPieces.h"
#include "engine/figures/Figure.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "items/ItemLiterals.h"
#include "online/guests/Contests.h"
#include "online/rules/live/GlobalVars.h"
#include "presentation/audio/AudioController.h"
#include "social/cosmetics/Cosmetics.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/LightData.h"
#include "tree/gardens/building/GardenBuilder.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/reveal/TRexSequence.h"
#include "ui/UIManager.h"

using namespace engine;

namespace game {

namespace {

SceneObject& AddBubbles(SceneObject& parent) {
    SceneObject& bubbles = parent.AddChild("bubbles");
    bubbles.Add<ParticleSystem>([](ParticleSystem& air) {
        air.rate = 25;
        air.source = ParticleStyle::Source::Box;
        air.extent = {3, 1.5f, 2};
        air.speed = 0.1f;
        air.force = {0, 0.5f, 0};
        air.wander = 0.2f;
        air.lifetime = {1, 2};
        air.size = {0.03f, 0.1f};
        air.softness = 0.3f;
        air.color = {{0, WHITE.WithAlpha(0)}, {0.2f, Color::Hex(0xcfefff, 0.6f)}, {1, WHITE.WithAlpha(0)}};
    });
    return bubbles;
}

}   // namespace

GameViewDinoGarden& GameViewDinoGarden::AddTo(SceneObject& world) {
    auto addView = [](SceneObject& garden) -> GameViewGarden& { return garden.Add<GameViewDinoGarden>(); };
    GameViewDinoGarden& view = *BuildGardenFile(world, "dinos.txt", addView).Get<GameViewDinoGarden>();
    view.Furnish();
    view.PrepareEnding();
    return view;
}

void GameViewDinoGarden::Furnish() {
    waterMesh = object().FindChild("water");
    godRayContainer = object().FindChild("sunshine");
    underwaterContainer = object().FindChild("under water");
    bubbles = AddBubbles(*underwaterContainer);
    underwaterLight = underwaterContainer->Add<LightData>([](LightData& light) {
        light.skyColor = Color::Hex(0x8fd0e8);
        light.equatorColor = Color::Hex(0x4f98b8);
        light.groundColor = Color::Hex(0x3c7c90);
        light.fog = true;
        light.camBgColor = light.fogColor = Color::Hex(0x14607c);
        light.fogStartDistance = 2;
        light.fogEndDistance = 18;
    });
    AddNightOfTheValley(object(), *godRayContainer);
}

void GameViewDinoGarden::PrepareEnding() {
    TRexSequence& ending = object().Add<TRexSequence>();
    ending.waterMesh = waterMesh;
    ending.propsContainer = object().FindChild("props");
    ending.godRayContainer = godRayContainer;
    ending.treesContainer = object().FindChild("trees");
    ending.terrainMesh1 = object().FindChild("ground");
    ending.dinoContainer = object().FindChild("life");
    ending.dinoEndingPrefab = Template("ending", CutSceneDinoEndingController::Make);
    ending.farDistance = 110;
    ending.farZoom = 70;
}

// Moves the valley to the middle of a tall window. Otherwise it would stand in the upper half, with nothing below it.
void GameViewDinoGarden::Settle(GameOrientation shape) {
    lensShift = {0, shape == GameOrientation::Portrait ? -0.1f : 0};
    if (IsActive() && GameController::camHandler) GameController::camHandler->lensShiftOffset = -lensShift;
}

void GameViewDinoGarden::Init() {
    GameViewGarden::Init();
    UIManager::OnOrientationChanged.Connect(this, [this](GameOrientation shape) { Settle(shape); });
    Settle(UIManager::Orientation());
    Server::GlobalVars::onGotGlobalVars.Connect(this, [this] {
        if (IsActive()) CrownChampion();
    });
    // The first dinosaur has no reveal: the guide is speaking while the player buys it.
    if (auto first = spawnerDict.find("d_archosaur"_id); first != spawnerDict.end())
        first->second->instructions.front().showCutscene = false;
}

void GameViewDinoGarden::Load(ItemInfo* info) {
    GameViewGarden::Load(info);
    CrownChampion();
}

void GameViewDinoGarden::CrownChampion() {
    auto champion = spawnerDict.find(Server::GlobalVars::Get("mania_champ"));
    if (champion == spawnerDict.end() || std::exchange(isCrowned, true)) return;
    for (GardenObject* animal : champion->second->object().GetAllInChildren<GardenObject>(Inactive::Include)) {
        animal->Dress();
        AddDinoCrown(animal->Body().Child(0), champion->first);
    }
}

void GameViewDinoGarden::HoldAnimals(bool isHeld) const {
    for (const Ref<GameStateManager>& kind : spawnerList) {
        if (isHeld) kind->Cleanup();
        else kind->Init();
    }
}

// -- Under water

void GameViewDinoGarden::OnFrame() {
    GameViewGarden::OnFrame();
    const SceneObject& eye = GameController::camHandler->cam().object();
    if (isUnderwater != (eye.WorldPosition().y < waterMesh->WorldPosition().y)) {
        SetUnderwater(!isUnderwater);
        (isUnderwater ? *underwaterLight : *Get<LightData>()).Apply();
        if (!isUnderwater) Cosmetic_Meso_Night::ApplyIfActive();
        AudioController::getSingleton().PlaySfx(isUnderwater ? "enterWater"_sound : "exitWater"_sound);
        Splash();
    }
    if (isUnderwater) bubbles->SetWorldPosition(eye.WorldPosition() + eye.WorldRotation() * Vector3(0, 0, 4));
}

void GameViewDinoGarden::OnDisable() {
    GameViewGarden::OnDisable();
    SetUnderwater(false);
    splashing.Finish();
}

void GameViewDinoGarden::SetUnderwater(bool value) {
    isUnderwater = value;
    if (underwaterContainer) underwaterContainer->SetActive(value);
    underwaterSfxHandle.Cancel();
    if (value) underwaterSfxHandle = AudioController::getSingleton().PlayVoiceSfx("underwaterAmbiance"_sound);
}

void GameViewDinoGarden::Splash() {
    splashing = DriveValue(*this, 1, 0, 0.6_s, [](float left) {
                    if (!GameController::camHandler) return;
                    ScreenEffects& effects = GameController::camHandler->cam().effects;
                    effects.blur.size = 3 * left;
                    effects.vortex.angle = 30 * left;
                    effects.fisheye.strength = Vector2(0.3f * left);
                }).InRealTime();
}

}   // namespace game
