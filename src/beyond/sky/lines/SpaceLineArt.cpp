#include "beyond/sky/lines/SpaceLineArt.h"

#include "beyond/sky/debug/DebugVis.h"
#include "beyond/sky/garden/BeyondSolarGardenObject.h"
#include "beyond/sky/garden/GameViewBeyondGarden.h"
#include "beyond/sky/lines/SkyLine.h"
#include "beyond/sky/lines/SpaceLineArtGroupController.h"
#include "beyond/sky/orbits/OrbitBindings.h"
#include "core/Geometry.h"
#include "engine/base/Log.h"
#include "engine/render/DebugLines.h"

using namespace engine;

namespace game {

// -- Hiding all line art

SpaceLineArtHider SpaceLineArt::AcquireHider() {
    SpaceLineArtHider hider;
    hider.sky = skyState();
    hider.gardenResets = hider.sky->gardenResets;
    ++hider.sky->lineArtHiders;
    return hider;
}

void SpaceLineArtHider::Exit() {
    if (sky && sky->gardenResets == gardenResets) --sky->lineArtHiders;
    sky = nullptr;
}

void SpaceLineArt::OnGardenReset() {
    SkyState& sky = skyState();
    if (sky.lineArtHiders != 0)
        LogError("SpaceLineArt::OnGardenReset: disableCounter was not zero: {}", sky.lineArtHiders);
    sky.lineArtHiders = 0;
    sky.showLineLevel = -1;
    ++sky.gardenResets;
}

// -- One figure

void SpaceLineArt::OnCreate() {
    line = object().AddChild(object().name + "_vectorline").Add<SkyLine>();
    if (!tran) {
        tran = SunFinderHack::GetInstance();
        if (!tran) LogError("Failed to find sol!");
    }
    if (!tran) {
        LogError("SpaceLineArt: tran target null!");
        return SetEnabled(false);
    }
    // A body's object stays in place; its reference plane is what moves.
    if (auto* bindings = tran->Get<OrbitBindings>()) {
        tran = bindings->referencePlane;
        if (tran) {
            LogWarning(
                "WARN: tran targetting something with orbitbindings! it should be the referenceplane!: {}; tran={}",
                object().name, tran->name);
        } else {
            LogError("SLA tran field: missing refplane for {}, this={}", bindings->object().name, object().name);
        }
    }
    for (Ref<SceneObject>& target : dropLineTargets) {
        if (SceneObject* plane = GetReferencePlane(target.Get())) target = plane;
    }
    if (lineGroup) lineGroup->SyncAxes();
    if (useParentAxes && !lineGroup) LogError("SpaceLineArt: useParentAxes but no parent!: {}", object().name);
    if (auto* garden = object().GetInParents<GameViewBeyondGarden>(Inactive::Include)) garden->RegisterSLA(*this);
}

double SpaceLineArt::LocalScale() const {
    return (useParentScale && lineGroup ? lineGroup->GetSLALocalScale() : 1) * localScaleModifier;
}

float SpaceLineArt::WantedOpacity(const Vector3& center) const {
    int level = skyState().showLineLevel;
    bool isOfLevel = level == -1 || (level >= minLineLevel && (maxLineLevel == -1 || level <= maxLineLevel));
    if (!isOfLevel || AreSpaceLineArtsHidden()) return 0;
    if (!lineGroup) return 1;
    float alpha = lineGroup->CalcAlphaAndVisibility(DVector3(center).Magnitude()).value_or(0);
    const GameViewBeyondGarden* garden = GameViewBeyondGarden::instance.Get();
    const BeyondSolarGardenObject* selected = garden ? garden->GetSelectedBSGO() : nullptr;
    return alpha *
           (selected ? selected->CalculatePerObject_SpaceLineArt_FadeFraction(garden->GetLastActualDistance()) : 1);
}

void SpaceLineArt::RunUpdate() {
    if (!IsActive() || !tran) return line->SetOpacity(0);
    if (lineGroup && useParentAxes) axes = lineGroup->axes;
    if (lineGroup && useParentDisplacement) displacement = lineGroup->Displacement();
    Vector3 center = tran->WorldPosition() + axes * (displacement * LocalScale()).ToVec3();
    line->FadeTowards(WantedOpacity(center));
    if (line->Opacity() <= 0) return;

    SceneObject& figure = line->object();
    figure.SetPosition(center);
    if (drawWhat == LineArtType::DrawDropLines) {
        UpdateDropLines(center);
    } else {
        figure.SetRotation(axes);
        figure.SetScale(float(LocalScale() * (lineGroup ? lineGroup->scaleLineArts : 1)));
        if (line->Builds() == 0) BuildFigure();
    }
    line->SetLook(lineGroup ? myColor * lineGroup->tintColor : myColor, lineWidth,
                  DropsWholePieces() ? SkyLine::Cut::WholePiece : SkyLine::Cut::AtNearPlane);
    VisibleLineDebugger::AssertVisible(*this, int(line->PieceCount()));
    if (!drawDebugCubes) return;
    for (const LineDebugInfo& cube : DebugCubes())
        DebugLines::WireCube(cube.truePosition, scaleDebugCubes, Mix(WHITE, myColor.WithAlpha(1), cube.fraction));
}

bool SpaceLineArt::DropsWholePieces() const {
    return cullStrat == CullStrategy::CullSimple ||
           (cullStrat == CullStrategy::CullSimpleAdvanced && drawWhat == LineArtType::DrawDropLines);
}

void SpaceLineArt::AddStraight(const Vector3& from, const Vector3& to) {
    int pieces = DropsWholePieces() ? numSegments : 1;
    for (int i = 0; i < pieces; ++i)
        line->AddPiece({glm::mix(from, to, float(i) / float(pieces))},
                       {glm::mix(from, to, float(i + 1) / float(pieces))});
}

void SpaceLineArt::BuildFigure() {
    constexpr int RING_PIECES = 48;
    auto way = [](int index, int count) {
        return AngleUtil::Vec2ToXZ(AngleUtil::CircleCoordsRad(AngleUtil::TwoPi * float(index) / float(count)));
    };
    if (drawWhat < LineArtType::DrawCircle || drawWhat > LineArtType::DrawVerticalLines) {
        LogError("unhandled draw type: {}", int(drawWhat));
    } else if (drawWhat == LineArtType::DrawCircle) {
        for (float radius : ringRadii) {
            for (int i = 0; i < RING_PIECES; ++i)
                line->AddPiece({way(i, RING_PIECES) * radius}, {way(i + 1, RING_PIECES) * radius});
        }
    } else if (!ringRadii.empty()) {
        Vector3 half(0, verticalScale / 2, 0);
        for (int i = 0; i < numLines; ++i) {
            Vector3 outer = way(i, numLines) * ringRadii.back();
            drawWhat == LineArtType::DrawLines ? AddStraight(way(i, numLines) * minRadius, outer)
                                               : AddStraight(outer - half, outer + half);
        }
    }
    line->Finish();
}

// Builds the drop lines anew only when a body has come, gone or moved by more than a rounding error.
void SpaceLineArt::UpdateDropLines(const Vector3& center) {
    drops.clear();
    for (const Ref<SceneObject>& target : dropLineTargets) {
        if (target && (target->IsActive() || debugDrawAllLines)) drops.push_back(target->WorldPosition() - center);
    }
    auto isSame = [](const Vector3& a, const Vector3& b) {
        return DVector3(a - b).Magnitude() <= 1e-4 * DVector3(a).Magnitude();
    };
    if (std::ranges::equal(drops, builtDrops, isSame)) return;
    builtDrops = drops;
    float left = dropLineStrat == DropLineStrategy::DLBasic ? 0 : 1 - std::clamp(dropLineFractionToCenter, 0.f, 1.f);
    line->Clear();
    for (const Vector3& body : drops) {
        Vector3 base(body.x, body.y * left, body.z);
        if (!debugDisableVerticalDroplines) AddStraight(base, body);
        if (drawDropLinesToCenter) AddStraight(base, Vector3(0));
    }
    line->Finish();
}

std::vector<LineDebugInfo> SpaceLineArt::DebugCubes() const {
    std::vector<LineDebugInfo> cubes;
    auto add = [&](const Vector3& end, size_t piecesBefore) {
        cubes.push_back(
            {Vector3(line->object().WorldMatrix() * Vector4(end, 1)), float(piecesBefore) / float(line->PieceCount())});
    };
    for (size_t i = 0; i < line->PieceCount(); ++i) {
        add(line->Piece(i).first, i);
        add(line->Piece(i).second, i + 1);
    }
    return cubes;
}

}   // namespace game
