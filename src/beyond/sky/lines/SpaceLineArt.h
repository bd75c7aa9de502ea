#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class SkyLine;
class SpaceLineArtGroupController;

// Keeps all line art hidden while it lives, for a cutscene or a photo. One from before the garden was last set up
// counts for nothing.
class SpaceLineArtHider {
public:
    SpaceLineArtHider() = default;   // hides nothing
    SpaceLineArtHider(SpaceLineArtHider&& other) = default;
    SpaceLineArtHider& operator=(SpaceLineArtHider other) noexcept {
        std::swap(sky, other.sky);
        std::swap(gardenResets, other.gardenResets);
        return *this;
    }
    ~SpaceLineArtHider() { Exit(); }
    void Exit();

private:
    friend class SpaceLineArt;
    engine::Ref<SkyState> sky;
    int gardenResets = 0;
};

// An end of a piece of line art, as its debug cube shows it.
struct LineDebugInfo {
    engine::Vector3 truePosition{0};   // in the engine, before the cut at the camera
    float fraction = 0;                // of the way through the figure
};

// Guide lines that give a scale its floor: rings, spokes, ticks on the outer ring, or lines from bodies down to the
// plane of the rings.
class SpaceLineArt final : public engine::Component {
public:
    enum class LineArtType : int { DrawCircle, DrawLines, DrawDropLines, DrawVerticalLines };
    // With the two simple ones, a piece that reaches behind the camera is left out whole.
    enum class CullStrategy : int { CullNone, CullSimple, CullIntersect, CullSimpleAdvanced };
    enum class DropLineStrategy : int { DLBasic, DLFractional };

    engine::Ref<engine::SceneObject> tran;      // its middle; the Sun, if none
    int minLineLevel = -1, maxLineLevel = -1;   // between which it shows; -1 is open
    engine::Ref<SpaceLineArtGroupController> lineGroup;
    float lineWidth = 4;
    engine::Color myColor{0, 1, 0, 1};
    LineArtType drawWhat = LineArtType::DrawCircle;
    CullStrategy cullStrat = CullStrategy::CullIntersect;
    int numSegments = 8;   // of a straight line, where pieces are left out whole

    bool useParentAxes = true, useParentDisplacement = true, useParentScale = true;
    engine::Quaternion axes{1, 0, 0, 0};   // rings lie in the plane of x and z
    DVector3 displacement;
    double localScaleModifier = 1;

    std::vector<float> ringRadii;   // the last is where spokes end and ticks stand
    int numLines = 8;
    float minRadius = 0, verticalScale = 20;

    std::vector<engine::Ref<engine::SceneObject>> dropLineTargets;   // those that are shown get one
    DropLineStrategy dropLineStrat = DropLineStrategy::DLBasic;
    float dropLineFractionToCenter = 0.95f;
    bool drawDropLinesToCenter = true;

    bool drawDebugCubes = false, debugDisableVerticalDroplines = false, debugDrawAllLines = false;
    float scaleDebugCubes = 100;

    [[nodiscard]] static SpaceLineArtHider AcquireHider();
    static bool AreSpaceLineArtsHidden() { return skyState().lineArtHiders > 0; }
    static void OnGardenReset();
    static void SetShowLineLevel(int level) { skyState().showLineLevel = level; }

    void RunUpdate();   // at the end of each solve
    SkyLine& Line() const { return *line; }
    std::vector<LineDebugInfo> DebugCubes() const;

    void OnCreate() override;

private:
    float WantedOpacity(const engine::Vector3& center) const;
    double LocalScale() const;
    void BuildFigure();
    void UpdateDropLines(const engine::Vector3& center);
    void AddStraight(const engine::Vector3& from, const engine::Vector3& to);

    engine::Ref<SkyLine> line;
    std::vector<engine::Vector3> drops, builtDrops;   // from the middle
};

}   // namespace game
