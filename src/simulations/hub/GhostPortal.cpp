/*
 * Puts portals on the main tree for worlds that are still closed, and answers taps on them.
 * AddGhostPortals creates each portal with its key and a condition for showing it. The first tap
 * explains what is missing and marks the portal as selected; a tap on a selected portal raises
 * OnHubWanted with its key. Any change of the tree's current item clears the mark, so the
 * explanation comes first again.
 */
#include "simulations/hub/GhostPortal.h"

#include "chamber/rules/FutureBreach.h"
#include "core/GameController.h"
#include "engine/base/Log.h"
#include "engine/pictures/Sprite.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rules/Worlds.h"
#include "text/LocalizedUiText.h"
#include "tree/cinema/CinemaController.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/ShowGate.h"

namespace game {

using namespace engine;
using LocalizedUiText::Format;

namespace {

const std::string& Text(std::string_view term) { return LocalizedUiText::Get(term); }

// Dino and Beyond name the research level that their gate requires, so the text follows the gate;
// the other keys have fixed texts.
std::string ExplanationOf(GhostPortal::PortalKey key) {
    using enum GhostPortal::PortalKey;
    auto level = [](SimulationOrigin world) {
        return Format("w_reach_research_lvl_x", WorldGate::Of(world).RequiredLevel());
    };
    switch (key) {
        case Dino: return level(SimulationOrigin::Dinosaurs);
        case Beyond: return level(SimulationOrigin::Beyond);
        case Events: return Text("glitch_subheading");
        case Future: return Text("u_machine_learning");
        case None: break;
    }
    return "";
}

}   // namespace

void GhostPortal::OnCreate() {
    // The face must exist before ShowSelected fetches it. ShowSelected sets the same radius again,
    // so the two values have to be changed together.
    TileFace::AddTo(object(), {.radius = 1.1f});
    ShowSelected(false);
    GameViewTechTree::OnInfoChanged.Connect(this, [this](ItemInfo*) { ShowSelected(false); });
}

GhostPortal* GhostPortal::Find(SimulationOrigin world) {
    using enum PortalKey;
    // Every world other than the dinosaurs and Beyond, the main simulation included, falls to the
    // Events key. The Future portal is never found this way.
    PortalKey key = world == SimulationOrigin::Dinosaurs ? Dino : world == SimulationOrigin::Beyond ? Beyond : Events;
    const GameView* tree = GameController::GetView(GameViewID::TREE);
    if (!tree) return nullptr;
    // The search takes in inactive objects too, so the check on the portal itself is what leaves
    // out those that are switched off.
    for (GhostPortal* portal : tree->object().GetAllInChildren<GhostPortal>(Inactive::Include))
        if (portal->currentKey == key && portal->object().IsActive()) return portal;
    return nullptr;
}

void GhostPortal::Show() {
    // The tree has to be the current view before the next line pans it.
    if (GameController::currentViewID != GameViewID::TREE) GameController::LoadView(GameViewID::TREE);
    GameController::CurrentView()->PanTo(Vector2(object().WorldPosition()), 0.5f);
    // A tap on a portal that is already selected would ask for the hub instead of explaining, so
    // it is left out then.
    if (!isSelected) TileClick();
}

void GhostPortal::ShowSelected(bool selected) {
    isSelected = selected;
    Get<TileFace>()->SetContent({.state = TileState::BehindLevel,
                                 .isSelected = selected,
                                 .isFarOff = true,
                                 .radius = 1.1f,
                                 .icon = FindSprite(fmt::format("sprites/portals/{}", selected ? "open" : "shut")),
                                 .glass = Color::Hex(0x2c2148)});
}

void GhostPortal::TileClick() {
    using enum PortalKey;
    // The effect and the sound come with every tap on this portal, also with the one that asks for
    // the hub.
    if (currentKey == Future) {
        cinema().MinorEffect3(0.3_s);
        AudioController::getSingleton().PlaySfx("glitchNode"_sound);
    }
    if (isSelected) return OnHubWanted.Raise(currentKey);
    if (currentKey == None) return LogWarning("Unknown key!");
    ShowAnomaly(Text("glitch_title"), Text("glitch_tooltip"), ExplanationOf(currentKey));
    // The mark is set last, because any OnInfoChanged raised while the explanation is put up would
    // clear it.
    ShowSelected(true);
}

void AddGhostPortals(SceneObject& tree) {
    using enum GhostPortal::PortalKey;
    struct Place {
        GhostPortal::PortalKey key;
        const char* gate;
        Vector2 position;
    };
    constexpr Place PLACES[] = {{Dino, "Mesozoic ghost", {58.3f, 23}},
                                {Beyond, "Beyond ghost", {124.6f, 32.1f}},
                                {Events, "explorations ghost", {40.4f, 16.5f}}};
    for (const Place& place : PLACES) {
        SceneObject& portal = tree.AddChild(place.gate);
        portal.SetPosition({place.position, 0});
        // Without this the key stays None, and a tap would only log a warning.
        portal.Add<GhostPortal>([&](GhostPortal& created) { created.currentKey = place.key; });
        ShowWhile(portal, place.gate);
    }
    // Between the first crash and the rock that stands in the same place.
    SceneObject& future = tree.AddChild("future ghost");
    // The place is read from the item, so the portal moves along if the item's position changes.
    future.SetPosition({Vector2("item_the_future"_item->position), 0});
    future.Add<GhostPortal>([](GhostPortal& shut) { shut.currentKey = GhostPortal::PortalKey::Future; });
    // All four conditions must hold: part one of the breach is finished, part two is not, the rock
    // is absent, and the player owns some of the named technology.
    ShowWhile(future, [] {
        return FutureBreach::IsFutureBreachPt1Finished() && !FutureBreach::IsFutureBreachPt2Finished() &&
               !FutureBreach::DoesRockStand() && "tech_emergent_technoligy"_item->OwnsAnyAmountOf();
    });
}

}   // namespace game
