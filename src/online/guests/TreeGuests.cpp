#include "online/guests/TreeGuests.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "online/guests/Contests.h"
#include "online/guests/LiveEvents.h"
#include "online/guests/Portal.h"
#include "tree/photo/PhotoManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void AddTreeGuests(SceneObject& tree, SimulationOrigin simulation) {
    BuildScope building;
    tree.Add<ContestController>();
    if (simulation != SimulationOrigin::MainSimulation && simulation != SimulationOrigin::Dinosaurs) return;
    AddContestStand(AddAt(tree, "Contest stand", {-13, 8}));
    if (simulation != SimulationOrigin::MainSimulation) return;
    AddVoteDisplay(AddAt(tree, "Live vote", {-13, -9}));
    AddSharedRock(AddAt(tree, "Shared tapping", {-13, -1}));
    AddPortal(AddAt(tree, "Portal", PORTAL_PLACE));
}

bool GuestButton::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    action(nullptr);
    return true;
}

void GuestButton::OnPointerClick(PointerEvent& event) {
    if (event.IsPrimary() && !event.isDragging && !PhotoManager::IsLoaded()) action(&event);
}

GuestButton& MakeTappable(SceneObject& object, float radius, std::function<void(const PointerEvent*)> action) {
    object.Add<SphereCollider>([&](SphereCollider& area) { area.radius = radius; });
    return object.Add<GuestButton>([&](GuestButton& button) { button.action = std::move(action); });
}

SceneObject& Present(SceneObject& object, float size, float turn) {
    Figure* figure = object.Get<Figure>();
    if (!figure) return object;
    figure->FitInto(size);
    object.SetRotation(Euler({-12, 0, 0}) * Euler({0, 180 + turn, 0}));
    object.SetPosition(object.Rotation() * -(figure->Bounds().Center() * object.Scale()));
    return object;
}

TextRenderer& AddCaption(SceneObject& parent, Vector2 place, float size, const Color& color) {
    auto& caption = AddAt(parent, "caption", place).Add<TextRenderer>();
    caption.SetStyle({.font = Font::Find("Quicksand"),
                      .size = size,
                      .color = color,
                      .glow = Look::NIGHT,
                      .glowWidth = size * 0.2f,
                      .bold = true,
                      .align = TextAlign::Center,
                      .anchor = TextAnchor::Middle});
    return caption;
}

SceneObject& AddAt(SceneObject& parent, std::string name, Vector2 place) {
    SceneObject& child = parent.AddChild(std::move(name));
    child.SetPosition({place, 0});
    return child;
}

}   // namespace game
