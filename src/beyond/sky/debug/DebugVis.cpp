/*
 * Merges debug-drawing rules into settings for a caller, draws rays and axes, and tallies visible
 * lines. A caller asks TryDebugVis, which has the manager merge the enabled rules that fit the
 * object and the case, and then filters the result by flags. The drawing helpers all end in the
 * DrawRay that takes a delta, so its alpha test holds for each of them. The tally is separate:
 * AssertVisible collects work during a frame, and OnFrame publishes it and starts anew.
 */
#include "beyond/sky/debug/DebugVis.h"

#include "beyond/sky/lines/SpaceLineArt.h"
#include "beyond/sky/orbits/OrbitMotion.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"
#include "engine/render/DebugLines.h"

using namespace engine;

namespace game {

bool AreAlike(const Color& a, const Color& b) {
    constexpr float ROUNDING = 1e-5f;
    return glm::distance(Vector4(a.r, a.g, a.b, a.a), Vector4(b.r, b.g, b.b, b.a)) < ROUNDING;
}

// -- Rules

void DebugEntryInfo::Add(const DebugEntryInfo& match) {
    // White counts as unset, so the order of merging decides: the earlier rule's colour wins, and
    // a later one only fills what is still white.
    for (auto color : {&DebugEntryInfo::visColorA, &DebugEntryInfo::visColorB, &DebugEntryInfo::visColorC}) {
        if (AreAlike(this->*color, WHITE)) this->*color = match.*color;
    }
    // Lengths act as factors: 2 and 3 give 6, and a single 0 keeps the length at 0 whatever is
    // merged later.
    debugLength *= match.debugLength;
    debugLength2 *= match.debugLength2;
    debugLength3 *= match.debugLength3;
    genericDebugFlagA |= match.genericDebugFlagA;
    genericDebugFlagB |= match.genericDebugFlagB;
}

// A null object fits only rules with an empty list, and a real object only rules that name it. An
// empty list therefore doesn't mean "every object".
static bool IsFor(const DebugVisManager::DebugEntry& rule, const SceneObject* object) {
    auto isIt = [=](const Ref<SceneObject>& named) { return named == object; };
    return rule.enable && (object ? std::ranges::any_of(rule.applyTo, isIt) : rule.applyTo.empty());
}

bool DebugVisManager::DebugEntry::Where(const SceneObject* mustFind, DebugVisConstants mustMatch) const {
    return matchCase == mustMatch && IsFor(*this, mustFind);
}

// The first manager stays in force; a later one doesn't replace it while Instance is set.
void DebugVisManager::OnCreate() {
    if (!Instance) Instance = this;
}

// The result stays empty until a rule fits, so callers can tell "no rule" from a rule with neutral
// settings. MatchNone is refused because it is the default of a new rule: rules that were never
// given a case are not selected here.
std::optional<DebugEntryInfo> DebugVisManager::TrySelect(const SceneObject* object, DebugVisConstants which) {
    std::optional<DebugEntryInfo> merged;
    if (!Instance || which == DebugVisConstants::MatchNone) return merged;
    for (const DebugEntry& rule : Instance->debugList) {
        if (rule.Where(object, which)) (merged ? *merged : merged.emplace()).Add(rule.entry);
    }
    return merged;
}

DebugEntryInfo DebugVisManager::GetDebugInfoNonAlloc(const SceneObject& object) {
    if (!Instance) return {};
    // The global settings come first, so their colours, unless white, win over those of the rules.
    DebugEntryInfo merged = Instance->globalDebug;
    for (const DebugEntry& rule : Instance->debugList) {
        if (IsFor(rule, &object)) merged.Add(rule.entry);
    }
    return merged;
}

std::optional<DebugEntryInfo> DebugVisUtil::TryDebugVis(const SceneObject* object, DebugVisConstants which,
                                                        int anyFlags) {
    std::optional<DebugEntryInfo> info = DebugVisManager::TrySelect(object, which);
    if (!info || anyFlags == 0) return info;
    // The two flags are packed into a mask. If only flag B is set the mask is 2: asking for 3
    // gives the settings, asking for 1 gives none.
    return anyFlags & (FlagA * info->genericDebugFlagA + FlagB * info->genericDebugFlagB) ? info : std::nullopt;
}

// An alpha of 0 switches a ray off, which lets a caller leave out a single axis through its
// colour.
void DebugVisUtil::DrawRay(const Vector3& start, const Vector3& delta, const Color& color) {
    if (color.a > 0) DebugLines::Line(start, start + delta, color);
}

void DebugVisUtil::DrawAxes(const Vector3& start, const Quaternion& rotation, float length,
                            const std::array<Color, 3>& colors) {
    // The columns of the rotation matrix are the turned x, y and z axes, each of length 1, so
    // scaling by the length is enough.
    glm::mat3 axes = glm::mat3_cast(rotation);
    for (int axis = 0; axis < 3; ++axis) DrawRay(start, axes[axis] * length, colors[size_t(axis)]);
}

void DebugVisUtil::DrawRay(const Vector3& start, const Quaternion& rotation, float length, const Color& color) {
    DrawRay(start, rotation * Vector3(0, 0, length), color);
}

void DebugVisUtil::DrawTransformAxes(const SceneObject* object, float length, const std::array<Color, 3>& colors) {
    if (object) DrawAxes(object->WorldPosition(), object->WorldRotation(), length, colors);
}

// -- The tally of lines

VisibleLineDebugger& VisibleLineDebugger::TryCreateDebugger() {
    // Only this call creates the tally. AssertVisible does nothing without it, so drawing code can
    // report at little cost when nobody is counting.
    if (!Instance) Instance = world().Active().Add("VisibleLineDebugger").Add<VisibleLineDebugger>();
    return *Instance;
}

void VisibleLineDebugger::AssertVisible(const OrbitMotion& trail, int work) {
    if (Instance && !Instance->bFreeze) Instance->newTrails[trail.object().name] += work;
}

void VisibleLineDebugger::AssertVisible(const SpaceLineArt& art, int work) {
    if (!Instance || Instance->bFreeze) return;
    // Art of the same name under different parents gets separate entries; where both names agree,
    // the work adds up in one.
    const SceneObject* parent = art.object().Parent();
    Instance->newSpaceLines[(parent ? parent->name : "<null>") + "/" + art.object().name] += work;
}

void VisibleLineDebugger::OnFrame() {
    // While frozen, the published numbers stay and AssertVisible adds nothing, so one frame can be
    // studied at leisure.
    if (bFreeze) return;
    // The exchange publishes what came in since the last call and leaves an empty tally for the
    // next frame. The sums are then rebuilt from the published maps.
    trails = std::exchange(newTrails, {});
    spaceLines = std::exchange(newSpaceLines, {});
    workTrails = workSpaceLines = 0;
    for (const auto& [name, work] : trails) workTrails += work;
    for (const auto& [name, work] : spaceLines) workSpaceLines += work;
}

// -- Small aids

void AxesVisualizer::OnAfterFrame() {
    if (!show) return;
    // The world's axes use the identity rotation, whose w comes first, but they still start at the
    // object.
    if (local) DebugVisUtil::DrawTransformAxes(&object(), length, colors);
    else DebugVisUtil::DrawAxes(object().WorldPosition(), Quaternion(1, 0, 0, 0), length, colors);
}

// Both rays follow fixed world axes; copyPosition takes over where the object is, not how it is
// turned.
void EclipticVisualizer::OnAfterFrame() {
    Vector3 from = copyPosition ? object().WorldPosition() : start;
    if (showVernelPoint) DebugVisUtil::DrawRay(from, Z_AXIS * length, {0, 0, 1, 1});
    if (showEclipticNormal) DebugVisUtil::DrawRay(from, Y_AXIS * length, {0, 1, 0, 1});
}

void CameraHandlerDebugManager::OnCreate() {
    // A second manager only logs the error and leaves the first one in force.
    if (instance) return LogError("additional camerahandlerdebugmanagers found!");
    instance = this;
}

}   // namespace game
