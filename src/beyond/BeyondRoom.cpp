// The Beyond: the simulation of the solar system and the stars, and the black hole that leads there.

#include "beyond/BeyondController.h"
#include "beyond/ForTesters.h"
#include "beyond/constellations/GameViewConstellationGarden.h"
#include "beyond/constellations/UIDisplaystarfragments.h"
#include "beyond/dispatch/DispatchStore.h"
#include "beyond/portal/MassClickObject.h"
#include "beyond/rules/AstronomyClaim.h"
#include "beyond/rules/Beyond.h"
#include "beyond/rules/DispatchManager.h"
#include "beyond/story/BeyondEnding.h"
#include "core/Room.h"
#include "core/Simulation.h"
#include "economy/TimeManager.h"
#include "presentation/audio/AudioController.h"
#include "simulations/nodes/RankMedal.h"
#include "simulations/rules/Worlds.h"
#include "tree/hud/Hud.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

namespace {

const RegisterScene scene("lte_beyond", [](Scene& built) {
    constexpr Vector2 MEDAL(1.9f, 5.3f);   // beside the missions of a tall window
    RankDisplayBeyond::AddTo(AddSideTree(BuildSimulation<LteBeyond>(built, LteBeyond::Tabs())), MEDAL);
});

void FollowBoost() { TimeManager::speedFactor = float(DispatchBoost::GetSpeedFactor()); }

void Start(Simulation& simulation) {
    Beyond::Start(simulation);
    DispatchManager::Start(simulation);
    FollowBoost();
    TimeManager::instance().perSecond.Connect(&simulation, FollowBoost);   // also while a show holds the economy up
}

SceneObject* TreeOf(SceneObject& world) {
    auto* tree = world.GetInChildren<GameViewTechTree>(Inactive::Include);
    return tree ? &tree->object() : nullptr;
}

void AddToScene(SceneObject& world) {
    GameViewConstellationGarden::AddTo(world);
    if (SceneObject* tree = TreeOf(world)) BeyondEndingMessage::AddTo(*tree);
    world.Add<BeyondBetaTest>();
}

void AddToHud(Hud& hud) {
    UIDisplaystarfragments::AddTo(*hud.left);
    UI_DispatchMissions::AddTo(*hud.left);
    DispatchBoost_UI::AddTo(*hud.left);
}

const RegisterMusic music(SimulationOrigin::Beyond, []() -> std::string {
    AudioController::getSingleton().ambientController->FadeInMaster();
    return "bgm_beyond_noise_brown_lowpass"_sound;
});

const RegisterRoom room("beyond", {.simulations = {SimulationOrigin::Beyond},
                                   .store = [](SaveFile&) { SaveAstronomyClaimTime(); },
                                   .start = Start,
                                   .end = [] { TimeManager::speedFactor = 1; },
                                   .addToScene = AddToScene,
                                   .addToHud = AddToHud,
                                   .addToSettings = AddButtonsForTesters});

const RegisterRoom wayIn("black hole",
                         {.simulations = {SimulationOrigin::MainSimulation},
                          .start = [](Simulation&) { HideTheRockStoryItemAfterUnlock(SimulationOrigin::Beyond); },
                          .addToScene =
                              [](SceneObject& world) {
                                  if (SceneObject* tree = TreeOf(world)) AddBlackHole(*tree);
                              }});

}   // namespace

}   // namespace game
