#pragma once

#include "engine/scene/Component.h"

namespace game {

class OrbitMotion;
class SpaceLineArt;

// The kinds of parts that can draw themselves.
enum class DebugVisConstants : int {
    MatchNone,
    CameraHandlerTarget,
    RotationMotionAboutAxis,
    OrbitalElements,
    ReferencePlane,
};

struct DebugEntryInfo {
    engine::Color visColorA, visColorB, visColorC;
    float debugLength = 1, debugLength2 = 1, debugLength3 = 1;
    bool genericDebugFlagA = false, genericDebugFlagB = false;

    // The first colour that isn't white stays, lengths multiply, and flags add up.
    void Add(const DebugEntryInfo& match);
};

// Colours that are worked out twice may differ in their last digits.
bool AreAlike(const engine::Color& a, const engine::Color& b);

// Rules by which parts of the solar garden draw their axes and planes. Without a manager nothing is drawn.
class DebugVisManager final : public engine::Component {
public:
    struct DebugEntry {
        bool enable = true;
        DebugVisConstants matchCase = DebugVisConstants::MatchNone;
        DebugEntryInfo entry;
        std::vector<engine::Ref<engine::SceneObject>> applyTo;   // if empty, the rule is for callers without an object

        bool Where(const engine::SceneObject* mustFind, DebugVisConstants mustMatch) const;
    };
    DebugEntryInfo globalDebug;
    std::vector<DebugEntry> debugList;

    inline static engine::Ref<DebugVisManager> Instance;

    // All rules of this case for the object, merged; none if there is no such rule.
    static std::optional<DebugEntryInfo> TrySelect(const engine::SceneObject* object, DebugVisConstants which);
    // The global settings with all rules for the object, whatever their case.
    static DebugEntryInfo GetDebugInfoNonAlloc(const engine::SceneObject& object);

    void OnCreate() override;

    // --- Called by nobody today

    // The same; neutral settings if there is none.
    static DebugEntryInfo SelectA(const engine::SceneObject* object, DebugVisConstants which) {
        return TrySelect(object, which).value_or(DebugEntryInfo());
    }
};

namespace DebugVisUtil {

inline constexpr int FlagA = 1, FlagB = 2;
// The object's settings, if one of `anyFlags` is set in them or `anyFlags` is 0.
std::optional<DebugEntryInfo> TryDebugVis(const engine::SceneObject* object, DebugVisConstants which, int anyFlags);

void DrawRay(const engine::Vector3& start, const engine::Vector3& delta, const engine::Color& color);
void DrawRay(const engine::Vector3& start, const engine::Quaternion& rotation, float length,
             const engine::Color& color);
void DrawAxes(const engine::Vector3& start, const engine::Quaternion& rotation, float length,
              const std::array<engine::Color, 3>& colors);
void DrawTransformAxes(const engine::SceneObject* object, float length, const std::array<engine::Color, 3>& colors);

}   // namespace DebugVisUtil

// Counts the trails and the line art that were drawn in the last frame, and their pieces.
class VisibleLineDebugger final : public engine::Component {
public:
    using Tally = std::map<std::string, int>;   // pieces by name

    inline static engine::Ref<VisibleLineDebugger> Instance;
    static VisibleLineDebugger& TryCreateDebugger();
    static void AssertVisible(const OrbitMotion& trail, int work);
    static void AssertVisible(const SpaceLineArt& art, int work);

    bool bFreeze = false;
    Tally trails, spaceLines;
    int workTrails = 0, workSpaceLines = 0;

    void OnFrame() override;

private:
    Tally newTrails, newSpaceLines;
};

// Draws the axes of its object, or those of the world.
class AxesVisualizer final : public engine::Component {
public:
    bool show = true, local = true;
    std::array<engine::Color, 3> colors{{{1, 0, 0, 1}, {0, 1, 0, 1}, {0, 0, 1, 1}}};
    float length = 20;

    static constexpr int ORDER = 101;   // after the garden is solved
    void OnAfterFrame() override;
};

// Draws the direction of right ascension 0 and the pole of the planets' plane.
class EclipticVisualizer final : public engine::Component {
public:
    bool showVernelPoint = true, showEclipticNormal = true;
    bool copyPosition = false;   // the position is the object's, not `start`
    engine::Vector3 start{0};
    float length = 1000;

    static constexpr int ORDER = 101;
    void OnAfterFrame() override;
};

// A switch for developers who examine the camera. The rig ignores it.
class CameraHandlerDebugManager final : public engine::Component {
public:
    bool disableZeroPosition = false;

    void OnCreate() override;

    // --- Called by nobody today

    static bool CheckDisableZeroPosition() { return instance && instance->disableZeroPosition; }

private:
    inline static engine::Ref<CameraHandlerDebugManager> instance;
};

}   // namespace game
