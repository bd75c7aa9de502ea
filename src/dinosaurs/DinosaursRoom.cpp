// The dinosaurs: their scene, their lounge, and their room.

#include "core/Room.h"
#include "dinosaurs/DinosaurController.h"
#include "dinosaurs/Extinction.h"
#include "dinosaurs/GameViewDinoGarden.h"
#include "dinosaurs/LoungeDoor.h"
#include "dinosaurs/RankDisplay.h"
#include "dinosaurs/RankStories.h"
#include "dinosaurs/rules/Dinosaurs.h"
#include "engine/base/Random.h"
#include "engine/scene/Scene.h"
#include "items/ItemUnlocks.h"
#include "missions/ranks/RankHud.h"
#include "presentation/audio/AudioController.h"

using namespace engine;

namespace game {

namespace {

std::span<const DashboardUI::Tab> DinosaurTabs() {
    using enum AbstractDashboard::PanelState;
    static constexpr DashboardUI::Tab TABS[] = {
        {Dinos, "Dinosaurs", "ui/icons/dinosaurs", "ui/dashboard/Dinosaurs"},
        {Cards, "Cards", "ui/icons/cards", "ui/dashboard/Cards"},
        {Boost, "Boosts", "ui/icons/time", "ui/dashboard/Boosts"},
        {Toolbox, "Toolbox", "ui/icons/toolbox", "ui/dashboard/Toolbox"},
        {Achievement, "Achievements", "ui/icons/trophy", "ui/dashboard/Achievements"},
        {Exploration, "Explorations", "ui/icons/explorations", "ui/dashboard/Explorations"},
    };
    return TABS;
}

SceneObject& BuildDinosaurs(Scene& scene) {
    SceneObject& world = BuildSimulation<LteController>(scene, DinosaurTabs());
    SceneObject& tree = AddSideTree(world);
    RankDisplay::AddTo(tree, {-4.4f, -0.4f});
    GotoLoungeSceneBtn::AddTo(tree);
    return world;
}

void AddToScene(SceneObject& world) {
    if (!world.Get<LteController>()) return;   // a gallery has no controller
    ExtinctionEvent& extinction = world.Add<ExtinctionEvent>();
    extinction.garden = GameViewDinoGarden::AddTo(world);
    UIRank::OnRankUpWanted.Connect(&extinction, [&extinction] { extinction.LevelUp(); });
    UIRank::OnPrestigeWanted.Connect(&world, RankDisplay::TryPrestige);
    OnSciencePaid.Connect(&world, [](ItemInfo&, const Cry&) { TutShowFirstMutegenEarned(); });
}

const RegisterScene valley("lte_template", [](Scene& scene) { BuildDinosaurs(scene); });
const RegisterScene lounge("lte_architects_lounge_vip",
                           [](Scene& scene) { BuildDinosaurs(scene).Get<LteController>()->bIsLounge = true; });

std::string ChooseMusic() {
    std::vector tracks = {"bgm08"_sound, "bgm09"_sound};
    return Dinosaurs::bIsLounge ? "bgmLounge"_sound : engine::random().Pick(tracks);
}

const RegisterMusic music(SimulationOrigin::Dinosaurs, ChooseMusic);

const RegisterRoom room("dinosaurs", {.simulations = {SimulationOrigin::Dinosaurs},
                                      .start = [](Simulation&) { Dinosaurs::Start(); },
                                      .addToScene = AddToScene});

}   // namespace

}   // namespace game
