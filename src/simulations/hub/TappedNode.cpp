#include "simulations/hub/TappedNode.h"

#include "engine/base/Clocks.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "presentation/audio/AudioController.h"
#include "simulations/rules/Worlds.h"
#include "text/Localization.h"
#include "tree/nodes/NodeLabels.h"
#include "tree/photo/PhotoManager.h"
#include "tree/views/GameViewTechTree.h"
#include "tree/views/WorldTouchHandler.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

SceneObject& TappedNode::AddPlace(SceneObject& tree, const std::string& name, const WorldGate& gate) {
    SceneObject& place = tree.AddChild(name);
    place.SetPosition(gate.rock->position);
    return place;
}

void TappedNode::AddHolder(const WorldGate& gate, const std::string& name, float radius, float labelsInFront) {
    Init(*gate.rock);
    holder = &object().AddChild(name);
    holder->Add<SphereCollider>().radius = radius;
    labels = &NodeLabels::AddTo(*holder);
    labels->object().SetPosition({0, 0, -labelsInFront});
    labels->TakeTaps();
    localization().OnLanguageChanged.Connect(this, [this] { shownTaps = -1; });   // the name is written anew
}

void TappedNode::ShowHit(const Hit& hit, const Vector3& where) {
    if (!IsCurrentInfo()) GameViewTechTree::SetCurrentInfo(itemInfo.Get());
    AudioController::getSingleton().PlaySfx(hit.sound, hit.volume, hit.pitch);
    BurstAt(*holder, hit.chips, hit.chipCount, 0.8f, where - holder->WorldPosition());
    holder->SetScale(0.95f);
    ScaleTo(*holder, 1, 0.15_s).Ease(OutBack);
}

void TappedNode::ShowNameAndTaps(float nameHeight, float tapsHeight, int taps, const Color& color) {
    Color night = Look::NIGHT.WithAlpha(0.9f);
    labels->SetPills({{{0, nameHeight}, itemInfo->DisplayName(), Look::TEXT, night, CLEAR, 0.4f},
                      {{0, tapsHeight}, std::to_string(taps), Look::HIGHLIGHT, night, color, 0.44f}});
}

void TappedNode::OnPointerClick(PointerEvent& event) {
    if (!event.IsTap() || PhotoManager::IsLoaded()) return;
    WorldTouchHandler::KeepHammering();
    Tap(event.worldPosition);
}

bool TappedNode::TryTriggerItem(int verb, bool) {
    if (!Accepts(verb)) return false;
    Vector3 front(0, 0, -holder->Get<SphereCollider>()->radius);
    Tap(holder->WorldPosition() + front + RandomWithinOne<Vector3>(engine::random()) * Vector3(1, 1, 0.25f));
    return true;
}

}   // namespace game
