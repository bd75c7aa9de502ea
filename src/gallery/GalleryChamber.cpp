// The pieces of the terminus chamber, one by one: "gallery semblance" has its heads, "gallery chamber" its glass nodes
// and machines, and "gallery terminus" the panels that no module of the game shows yet.
#include "chamber/rules/ChamberShape.h"
#include "chamber/semblance/SemblanceAvatar.h"
#include "chamber/semblance/SemblanceCutscenes.h"
#include "chamber/semblance/SemblanceHeads.h"
#include "chamber/semblance/SemblancePhaseMorph.h"
#include "chamber/semblance/SemblancePhaseParticles.h"
#include "chamber/singularity/SingularityLevelUpCutscene.h"
#include "chamber/singularity/SingularityNode.h"
#include "chamber/view/ChamberFleet.h"
#include "chamber/view/ChamberHud.h"
#include "chamber/view/ChamberSphere.h"
#include "economy/Calculator.h"
#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "gallery/Gallery.h"
#include "gallery/GalleryShelf.h"
#include "gallery/garden/SemblanceRings.h"
#include "gallery/widgets/ChamberFillbar.h"
#include "gallery/widgets/ChamberPanel.h"
#include "items/ItemLiterals.h"
#include "items/ItemRegistration.h"
#include "prestige/engine/ModulePanel.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game::Gallery {

namespace {

using enum TerminusNodeState;

// Prepares what the shelves of heads and machines have in common. The items are registered anew
// before AddShelf, so the exhibits are built when the items are already there.
void AddStage(Scene& scene, std::span<const Exhibit> exhibits, int columns) {
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    SceneObject& eye = scene.Add("camera");
    eye.Add<Camera>([](Camera& camera) {
        // The narrow angle belongs with the distance of 29 that StepBack gets below. Changing one
        // without the other changes how large the exhibits look.
        camera.fieldOfView = 14;
        camera.ownSurroundings = LamplightAir();
        camera.effects.bloom.strength = 0.5f;
    });
    eye.Add<StepBack>([](StepBack& back) { back.place = {0, -0.2f, -29}, back.most = 3.2f; });
    AddShelf(scene.Add("shelf"), exhibits, columns);
}

// -- Heads: at rest, and one tap before they are whole

template <int INDEX, bool IS_TAPPED>
void ShowHead(SceneObject& place) {
    SingularityPhase phase = RuzizudedPhaseModels::AuthoringPhases[INDEX];
    // Dividing by HEAD_RADIUS makes a length of one head radius 0.72 units long, whatever the
    // constant is.
    place.SetScale(0.72f / HEAD_RADIUS);
    place.SetRotation(Euler({0, 165, 0}));
    SceneObject& head = AddHead(place, phase);
    // AddHead must have run, since the morph is taken from the head without a check. The fraction
    // is 29 of 30 taps, and the float keeps the division from giving 0. Only heads at rest get the
    // particles of their phase.
    if (IS_TAPPED) head.Get<RuzizudedPhaseMorph>()->PulseTap(29.f / 30);
    else RuzizudedPhaseParticles::FindOrCreate(place).Show(phase);
}

// The phase and the tap are template arguments because an exhibit holds a plain function that
// takes nothing but its place. Phase 0 appears only at rest; the tapped heads start with phase 1.
constexpr Exhibit HEADS[] = {{"broken", ShowHead<0, false>},
                             {"space", ShowHead<1, false>},
                             {"intelligence", ShowHead<2, false>},
                             {"exploration", ShowHead<3, false>},
                             {"life", ShowHead<4, false>},
                             {"earth", ShowHead<5, false>},
                             {"final", ShowHead<6, false>},
                             {"ball", [](SceneObject& place) { RuzizudedAvatar::AddTo(place, false); }},
                             {"space, tapped", ShowHead<1, true>},
                             {"intelligence, tapped", ShowHead<2, true>},
                             {"exploration, tapped", ShowHead<3, true>},
                             {"life, tapped", ShowHead<4, true>},
                             {"earth, tapped", ShowHead<5, true>},
                             {"final, tapped", ShowHead<6, true>}};

// -- Nodes and machines

GlassNode& AddNode(SceneObject& place, TerminusNodeState state) {
    // Scale and rotation are set, not multiplied, so ShowBreaking can call this again for the same
    // place without shrinking it.
    place.SetScale(0.5f);
    place.SetRotation(Euler({-12, 30, 0}));
    // The node asks this function for a state and gets the same answer for every name, so its look
    // does not depend on progress in the game. The state is captured by value because the function
    // can outlive this call.
    return GlassNode::AddTo(place, ChamberGlitches::glitchDict()[1], [=](std::string_view) { return state; });
}

template <TerminusNodeState STATE>
void ShowNode(SceneObject& place) {
    AddNode(place, STATE);
}

void ShowForcedLooks(SceneObject& place) {
    GlassNode& node = AddNode(place, Undiscovered);
    // The counter sits behind a shared pointer because the lambda is not mutable and could not
    // raise a plain int of its own. Turns 0, 1 and 2 pick the three looks in order, and turn 3
    // picks SetNull again.
    Every(place, 1.5_s, [&node, turn = std::make_shared<int>()] {
        constexpr std::array LOOKS = {&GlassNode::SetNull, &GlassNode::SetInProgress, &GlassNode::SetInactive};
        std::invoke(LOOKS[size_t((*turn)++) % LOOKS.size()], node);
    });
}

void ShowCrystallizing(SceneObject& place) {
    GlassNode& node = AddNode(place, Complete);
    Every(place, 5_s, [&node] { node.CrystallizeEffect(); });
}

void ShowBreaking(SceneObject& place) {
    AddNode(place, Complete);
    // Captures the place and looks the node up each time, since the node is replaced again and
    // again. One round breaks it; a later round that finds it broken destroys it and adds a whole
    // one. There must be a node below the place at each round, as the result of the search is used
    // unchecked.
    Every(place, 3_s, [&place] {
        GlassNode& node = *place.GetInChildren<GlassNode>();
        if (!node.IsBroken()) return node.BreakNode();
        node.object().Destroy();
        AddNode(place, Complete);
    });
}

void ShowRings(SceneObject& place) {
    RuzizudedAvatar::AddTo(place, false).object().SetScale(0.5f);
    RuzizudedRingsManager& rings = RuzizudedRingsManager::AddTo(place);
    rings.SetActiveRingCount(1);
    // The count starts at 1 to match the ring that is already active, and it is raised before both
    // calls use it. At 12 there are twelve active rings and the number passed for stopping is 2,
    // so stopping trails ten behind.
    Every(place, 1_s, [&rings, seconds = std::make_shared<int>(1)] {
        rings.SetActiveRingCount(++*seconds);
        rings.StopRingAtRotation(*seconds - 10, 2_s);
    });
}

// The nanobots carry their shards to the sphere, and lines are drawn between the shards.
void ShowFleet(SceneObject& place) {
    place.SetScale(0.048f);
    // The fleet gets as many nanobots as the glitch dictionary has entries.
    ChamberFleet& fleet = ChamberFleet::AddTo(place, int(ChamberGlitches::glitchDict().size()));
    fleet.PrimeAllNanobots();
    // The fleet is a parameter and not a capture: a coroutine keeps copies of its parameters, but
    // captures would be gone with the temporary lambda at its first wait.
    fleet.StartRoutine([](Ref<ChamberFleet> working) -> Routine {
        co_await Until{[=] { return working->IsNanobotsFinished(); }};
        std::vector<Ref<SceneObject>> shards;
        // The targets are collected after the wait, in the order of the paths, which is also the
        // order in which DrawWireFrame receives them.
        for (const ChamberFleet::NanobotPath& path : working->nanobotPaths) shards.push_back(path.targetPos);
        co_await ChamberSphere::DrawWireFrame(working->nullNodeTransform, shards, 0.03_s);
    }(fleet));
}

constexpr Exhibit MACHINES[] = {{"inactive", ShowNode<TerminusNodeState::Inactive>},
                                {"undiscovered", ShowNode<Undiscovered>},
                                {"in progress", ShowNode<InProgress>},
                                {"complete", ShowNode<Complete>},
                                {"forced looks", ShowForcedLooks},
                                {"CrystallizeEffect", ShowCrystallizing},
                                {"BreakNode", ShowBreaking},
                                {"rings", ShowRings},
                                {"fleet", ShowFleet}};

// -- Panels

ItemInfo& MakeModule(const char* id, int owned, double cost, std::vector<Effect> objectives) {
    // Changes the registered item itself and returns a reference to it. A second call with the
    // same id would add the tag again, so the scene registers its items anew first.
    ItemInfo& node = ItemInfo::FindItem(id);
    node.tags.push_back(MetaTag::RE_MODULE);
    node.effects = std::move(objectives);
    // Clears the whole cost before one part is set, so nothing of the registered cost stays beside
    // it.
    node.baseCost = {};
    node.baseCost.d = cost;
    node.SetOwned(owned);
    return node;
}

void BuildPanels(Scene& scene) {
    ItemInfo::Clean();
    RegisterItems(SimulationOrigin::MainSimulation);
    scene.Add("camera").Add<Camera>();
    SceneObject& page = Look::AddColumn(BuildUI(scene).GetPanelContainer(), "page", 20);
    RectOf(page).Fill(Margins::All(30));
    "item_fish"_item->SetOwned(1);

    SceneObject& cards = Look::AddRow(page, "cards", 16);
    // The cards cover four cases: owned with one objective, owned with three, not owned at no
    // cost, and not owned at a cost of 500 without objectives. The pointers lead to registered
    // items, so they stay good after the list is gone.
    for (ItemInfo* node :
         {&MakeModule("a_life_tap", 1, 0, {{"item_fish"}}),
          &MakeModule("a_buy_speed", 1, 0, {{"item_fish"}, {"item_mammal"}, {"achievement_dinosaur"}}),
          &MakeModule("a_entrobit_compiler", 0, 0, {{"item_fish"}}), &MakeModule("a_ideabit_compiler", 0, 500, {})}) {
        SceneObject& card = TerminusNodePanel::Build(cards);
        card.GetOrAdd<LayoutElement>().SetPreferred({200, 245});
        card.Get<TerminusNodePanel>()->Init(nullptr, *node);
    }
    SceneObject& strips = Look::AddRow(page, "strips", 16);
    TerminusMissionHud::AddTo(strips);
    UIMaproom::AddTo(strips).Load();
    TerminusFillbar::AddTo(strips).object().Add<LayoutElement>().SetPreferredWidth(160);

    SceneObject& buttons = Look::AddRow(page, "buttons", 16);
    Look::AddButton(buttons, "A shard is spent", Look::DISMISS, [] { SingularityLevelUpCutscene::Show(0.35f, 0.4f); });
    Look::AddButton(buttons, "The shard's popup", Look::DISMISS, Singularity_Node::ShowShardPopup);
    // The page, with its buttons, is shown only while no cutscene is playing. The condition holds
    // a Ref, so it can still be asked after the cutscene's object is gone.
    Look::AddButton(buttons, "Welcome back", Look::DISMISS, [&scene, &page] {
        SceneObject& cutscene = RuzizudedCutscene::Show(scene).object();
        ShowWhile(page, [playing = Ref(cutscene)] { return !playing; });
    });
}

// These objects register their scenes while they are constructed, before main runs, so nothing
// else has to call the builders by name.
const RegisterScene heads("gallery semblance", [](Scene& scene) { AddStage(scene, HEADS, 5); }),
    machines("gallery chamber", [](Scene& scene) { AddStage(scene, MACHINES, 5); }),
    panels("gallery terminus", BuildPanels);

}   // namespace

}   // namespace game::Gallery
