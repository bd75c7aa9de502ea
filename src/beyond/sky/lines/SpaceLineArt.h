#pragma once

#include "beyond/sky/rules/SkyState.h"

namespace game {

class SkyLine;
class SpaceLineArtGroupController;

// Keeps all line art hidden while it lives, for a cutscene or a photo. A hider from before the garden was last set up
// has no effect.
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
    engine::Vector3 truePosition{0};   // in units of the engine, before the line is cut at the camera
    float fraction = 0;                // the part of the figure that comes before this end
};

// Guide lines in the plane of a system: rings, spokes, ticks on the outer ring, or lines from bodies down to that
// plane.
class SpaceLineArt final : public engine::Component {
public:
    enum class LineArtType : int { DrawCircle, DrawLines, DrawDropLines, DrawVerticalLines };
    // What reaches behind the camera is cut there. CullSimple leaves out the whole piece instead, and
    // CullSimpleAdvanced does so with drop lines.
    enum class CullStrategy : int { CullNone, CullSimple, CullIntersect, CullSimpleAdvanced };
    enum class DropLineStrategy : int { DLBasic, DLFractional };

    engine::Ref<engine::SceneObject> tran;      // the middle of the figure; the Sun if null
    int minLineLevel = -1, maxLineLevel = -1;   // the levels at which the figure shows; -1 for no limit
    engine::Ref<SpaceLineArtGroupController> lineGroup;
    float lineWidth = 4;
    engine::Color myColor{0, 1, 0, 1};
    LineArtType drawWhat = LineArtType::DrawCircle;
    CullStrategy cullStrat = CullStrategy::CullIntersect;
    int numSegments = 8;   // pieces of a straight line, where whole pieces are left out

    bool useParentAxes = true, useParentDisplacement = true, useParentScale = true;
    engine::Quaternion axes{1, 0, 0, 0};   // rings lie in the plane of x and z
    DVector3 displacement;
    double localScaleModifier = 1;

    std::vector<float> ringRadii;   // spokes end, and ticks stand, at the last ring
    int numLines = 8;
    float minRadius = 0, verticalScale = 20;

    std::vector<engine::Ref<engine::SceneObject>> dropLineTargets;   // only bodies that are shown get a line
    DropLineStrategy dropLineStrat = DropLineStrategy::DLBasic;
    float dropLineFractionToCenter = 0.95f;
    bool drawDropLinesToCenter = true;

    bool drawDebugCubes = false, debugDisableVerticalDroplines = false, debugDrawAllLines = false;
    float scaleDebugCubes = 100;

    [[nodiscard]] static SpaceLineArtHider AcquireHider();
    static bool AreSpaceLineArtsHidden() { return skyState().lineArtHiders > 0; }
    static void OnGardenReset();
    static void SetShowLineLevel(int level) { skyState().showLineLevel = level; }

    void RunUpdate();   // called at the end of each solve
    SkyLine& Line() const { return *line; }
    std::vector<LineDebugInfo> DebugCubes() const;

    void OnCreate() override;

private:
    float WantedOpacity(const engine::Vector3& center) const;
    double LocalScale() const;
    bool DropsWholePieces() const;
    void BuildFigure();
    void UpdateDropLines(const engine::Vector3& center);
    void AddStraight(const engine::Vector3& from, const engine::Vector3& to);

    engine::Ref<SkyLine> line;
    std::vector<engine::Vector3> drops, builtDrops;   // positions from the middle of the figure
};

}   // namespace game
