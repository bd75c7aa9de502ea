#include "chamber/view/ChamberFleet.h"

#include "chamber/rules/ChamberShape.h"
#include "chamber/view/ChamberSphere.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "nanobots/bodies/BotArms.h"

using namespace engine;

namespace game {

using enum ChamberFleet::NanoBotPathState;

constexpr Vector3 ABOVE_ITS_LOAD(0, 4, 0);

ChamberFleet& ChamberFleet::AddTo(SceneObject& parent, int count) {
    auto& fleet = parent.AddChild("nanobots").Add<ChamberFleet>();
    fleet.nullNodeTransform = fleet.object().AddChild("shards");
    for (const Vector3& place : ChamberShape::Ring(count, ChamberShape::RADIUS)) {
        SceneObject& nanobot = AddFigure(fleet.object(), "model/chamber/nanobot");
        nanobot.SetPosition(place * 1.2f + Y_AXIS * 18.f);
        nanobot.SetRotation(LookRotation(-place));
        nanobot.Add<BotArms>().targets = {nanobot.FindDescendant("claws")};
        SceneObject& shard = AddFigure(*fleet.nullNodeTransform, "model/chamber/shard");
        shard.SetPosition(place - Y_AXIS * 19.f);
        fleet.nanobotPaths.push_back({nanobot, shard});
    }
    return fleet;
}

void ChamberFleet::PrimeAllNanobots() {
    for (NanobotPath& path : nanobotPaths) {
        path.pendingNewPath = true;
        path.nanobot->Get<BotArms>()->PlayClawAnimation();
    }
}

bool ChamberFleet::IsNanobotsFinished() const {
    return std::ranges::all_of(nanobotPaths, [](const NanobotPath& path) { return path.pathState == Finished; });
}

void ChamberFleet::OnFrame() {
    for (size_t i = 0; i < nanobotPaths.size(); ++i)
        if (nanobotPaths[i].pendingNewPath) AssignNanobotToPath(i);
}

void ChamberFleet::AssignNanobotToPath(size_t index) {
    static const std::vector<Vector3> SLOTS = ChamberSphere::GetTerminusChamberPhase2Points();
    NanobotPath& path = nanobotPaths[index];
    path.pendingNewPath = false;
    CancelTweens(*path.nanobot);
    switch (path.pathState) {
        case Idle:
            path.pathState = GoingTo;
            path.originalPosition = path.nanobot->Position();
            return Fly(index, path.targetPos->Position() + ABOVE_ITS_LOAD, 5);
        case GoingTo:
            path.pathState = PickingUp;
            path.targetPos->SetParent(path.nanobot.Get());
            return Hover(index);
        case PickingUp:
            path.pathState = TransportingTo;
            return Fly(index, SLOTS[index % SLOTS.size()] + ABOVE_ITS_LOAD, 1.5);
        case TransportingTo: path.pathState = DroppingOff; return Hover(index);
        case DroppingOff:
            path.pathState = Leaving;
            path.targetPos->SetParent(nullNodeTransform.Get());
            return Fly(index, path.originalPosition, 1.5);
        case Leaving:
        case Finished: path.pathState = Finished;
    }
}

void ChamberFleet::Fly(size_t index, const Vector3& place, double longest) {
    MoveTo(*nanobotPaths[index].nanobot, place, Duration::Seconds(engine::random().Range(1.0, longest)))
        .InRealTime()
        .Then([this, index] { nanobotPaths[index].pendingNewPath = true; });
}

void ChamberFleet::Hover(size_t index) {
    CallLater(*nanobotPaths[index].nanobot, 1_s, [this, index] { nanobotPaths[index].pendingNewPath = true; });
}

}   // namespace game
