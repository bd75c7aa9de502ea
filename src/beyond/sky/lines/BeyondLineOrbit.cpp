/*
 * Draws the orbit of a body as a ring of straight pieces, with a trail that follows the body along
 * it. DoUpdateWorkload fades the line, and while it can be seen rebuilds it if the orbit's shape
 * has changed, puts it in place and sets the head of the trail. EllipseRenderer's two functions
 * have to measure the way along the ring alike, or the trail would part from the body.
 */
#include "beyond/sky/lines/BeyondLineOrbit.h"

#include "beyond/sky/debug/DebugVis.h"
#include "beyond/sky/lines/SkyLine.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "beyond/sky/orbits/OrbitalConfig.h"
#include "beyond/sky/orbits/OrbitalPaths.h"
#include "beyond/sky/rules/KeplerSolver.h"
#include "engine/base/Clocks.h"
#include "engine/motion/Turns.h"

using namespace engine;

namespace game {

static const OrbitalConfig* EllipseOf(const OrbitMotion& orbit) {
    auto* kepler = dynamic_cast<const KeplerOrbit*>(orbit.GetOrbitalPath());
    return kepler ? kepler->Config() : nullptr;
}

void EllipseRenderer::Init(SkyLine& line, const OrbitMotion& orbit) {
    constexpr double MOST_GAP = 0.2;   // between a straight piece and the orbit, in units of the engine
    constexpr int LEAST_PIECES = 128, MOST_PIECES = 4096;
    const OrbitalConfig* ellipse = EllipseOf(orbit);
    double radius = ellipse ? ellipse->SemiMajorAxisRadius() : 0;
    // A chord of a circle cut into n pieces lies about radius * pi² / (2 * n²) off the arc, and
    // this solves that for n. A radius of 1000 gives sqrt(1000 / 1.6) = 25, times two pi, so 157
    // pieces. Paths that aren't ellipses have radius 0 here and get the least number.
    int pieces = std::clamp(int(KeplerSolver::TwoPi * std::sqrt(radius / (8 * MOST_GAP))), LEAST_PIECES, MOST_PIECES);

    auto pointAt = [&](int index) {
        double along = double(index) / pieces;
        // Runs against orbitProgress, just as PlaceOfBody does for such a path.
        if (!ellipse) return SkyLine::Point{orbit.SolveOrbitalPositionAtU(1 - along, false).ToVec3(), float(along)};
        glm::dvec2 flat = KeplerSolver::PointOnEllipse(along * KeplerSolver::TwoPi, ellipse->eccentrity, radius,
                                                       ellipse->SemiMinorAxisRadius());
        DVector3 place = ellipse->GetSemiMajorAxisDir() * flat.x + ellipse->GetSemiMinorAxisDir() * flat.y;
        return SkyLine::Point{place.ToVec3(), float(along)};
    };
    line.Clear();
    for (int i = 0; i < pieces; ++i) line.AddPiece(pointAt(i), pointAt(i + 1));
    line.Finish();
}

float EllipseRenderer::PlaceOfBody(const OrbitMotion& orbit) {
    const OrbitalConfig* ellipse = EllipseOf(orbit);
    double along = 1 - orbit.orbitProgress;
    if (ellipse) along = KeplerSolver::SolveE(orbit.orbitProgress, true, ellipse->eccentrity) / KeplerSolver::TwoPi;
    // Wraps into one round: a progress of 1.25 gives -0.25, and less its floor of -1 that is 0.75.
    return float(along - std::floor(along));
}

BeyondLineOrbit& BeyondLineOrbit::AddTo(OrbitMotion& motion) {
    SceneObject& object = motion.object().AddChild(motion.object().name + "_OrbitalTrails");
    return object.Add<BeyondLineOrbit>([&](BeyondLineOrbit& trail) {
        trail.orbit = motion;
        trail.line = object.Add<SkyLine>();
    });
}

void BeyondLineOrbit::HideAtOnce() {
    if (line) line->SetOpacity(0);
}

void BeyondLineOrbit::DoUpdateWorkload(float distFadeAlpha) {
    if (!IsActive()) return;
    // Stands before the test of the opacity, since a line that has faded out could otherwise never
    // come back.
    line->FadeTowards(isAllowed && !skyState().orbitLinesCulled ? distFadeAlpha : 0);
    if (line->Opacity() <= 0) return;

    const OrbitalConfig* ellipse = EllipseOf(*orbit);
    std::pair shape(Ref(orbit->GetOrbitalPath()), ellipse ? ellipse->Version() : 0);
    // A hidden line doesn't get here, so builtShape stays old and the change is noticed when the
    // line shows again.
    if (std::exchange(builtShape, shape) != shape) EllipseRenderer::Init(*line, *orbit);
    FollowParent();
    line->SetLook(orbit->tintColor, orbit->lineWidth);
    line->SetTrail({.head = EllipseRenderer::PlaceOfBody(*orbit),
                    .length = std::max(orbit->trailFraction, 1e-4f),   // 0 would stand for the whole line
                    .fadeStart = orbit->trailFadeStart,
                    .least = orbit->trailMinAlpha,
                    .most = orbit->trailMaxAlpha,
                    .liesBefore = orbit->invertTrailDir});
    VisibleLineDebugger::AssertVisible(*orbit, int(line->PieceCount()));
}

void BeyondLineOrbit::FollowParent() {
    const SceneObject* plane = orbit->OrbitParent();
    Quaternion turn = plane ? plane->WorldRotation() : Quaternion(1, 0, 0, 0);
    // Normalizing at each step keeps rounding errors from piling up in `spun`.
    if (rotateObject) spun = glm::normalize(spun * Euler(rotationAxis * rotateSpeed * float(clocks().DeltaTime())));
    // The line's object is a child of the moving body, so its place has to be set again in each
    // update.
    object().SetPosition(plane ? plane->WorldPosition() : (-skyState().floatingOrigin).ToVec3());
    object().SetRotation(turn * spun);
}

}   // namespace game
