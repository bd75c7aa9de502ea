// The terminus chamber as a room. Its walls can be seen only from inside, so a camera that steps back through the near
// wall still looks into the room.
#include "chamber/rules/ChamberGlitches.h"
#include "chamber/rules/ChamberShape.h"
#include "chamber/rules/SingularityPhase.h"
#include "chamber/semblance/SemblanceAvatar.h"
#include "chamber/semblance/SemblanceCore.h"
#include "chamber/semblance/SemblanceDialogues.h"
#include "chamber/semblance/SemblanceTalk.h"
#include "chamber/view/ChamberFleet.h"
#include "chamber/view/ChamberParts.h"
#include "engine/animation/Animator.h"
#include "engine/figures/Figure.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/camera/LightData.h"
#include "tree/cinema/BallTalk.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

namespace {

constexpr float HARDWARE_HEIGHT = 21;   // the height of the hardware's lenses, above and below the middle

MeshRenderer& AddMesh(SceneObject& parent, std::string name, std::shared_ptr<const Mesh> mesh, const char* material) {
    auto& renderer = parent.AddChild(std::move(name)).Add<MeshRenderer>();
    renderer.mesh = std::move(mesh);
    renderer.materials = {Material::Find(material)};
    return renderer;
}

// -- Walls

void AddOldRow(SceneObject& wall, std::vector<ChamberParts::Object>& row, float side) {
    constexpr int PANELS = 16;
    constexpr float RADIUS = 43, TILT = 13;
    static const std::shared_ptr<const Mesh> panel = MakeQuad({15, 19});
    for (int i = 0; i < PANELS; ++i) {
        SceneObject& object = AddMesh(wall, "old panel", panel, "old panel").object();
        Quaternion around = Euler({0, 360 * float(i) / PANELS, 0});
        object.SetPosition(around * Vector3(0, 10.2f * side, RADIUS));
        object.SetRotation(around * Euler({-TILT * side, 0, 0}));
        row.push_back(object);
    }
}

// The new wall is a ball, divided by so many degrees.
constexpr float WALL_RADIUS = 80, COLUMN = 12, ROW = 10, HIGHEST = 60;

// A piece of the wall, between two longitudes and two latitudes.
void AddPiece(Mesh& mesh, const Rect& degrees, const Color& color) {
    auto corner = [&](float x, float y) {
        Vector2 place = glm::mix(degrees.min, degrees.max, Vector2(x, y));
        Vector3 outwards = Euler({-place.y, place.x, 0}) * Z_AXIS;
        return mesh.Add({outwards * WALL_RADIUS, -outwards, {x, 1 - y}, color.Packed()});
    };
    std::array corners = {corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)};
    mesh.AddQuad(corners[0], corners[1], corners[2], corners[3]);
}

template <class AddCell>
std::shared_ptr<const Mesh> MakeWall(AddCell addCell) {
    auto mesh = std::make_shared<Mesh>();
    for (float latitude = -HIGHEST; latitude < HIGHEST; latitude += ROW)
        for (float longitude = 0; longitude < 360; longitude += COLUMN)
            addCell(*mesh, Rect::Of({longitude, latitude}, {COLUMN, ROW}));
    mesh->MarkChanged();
    return mesh;
}

void AddWalls(ChamberParts& parts, SceneObject& room) {
    SceneObject& old = room.AddChild("old wall");
    AddOldRow(old, parts.phase1PanelsUpper, 1);
    AddOldRow(old, parts.phase1PanelsLower, -1);

    // Pieces and frame fade towards the poles, where the hardware hangs.
    static constexpr auto shade = [](const Rect& cell) {
        return 1 - InQuad(std::abs(cell.Center().y) / HIGHEST) * 0.9f;
    };
    static const auto pieces = MakeWall([](Mesh& mesh, const Rect& cell) {
        float ownLight = 0.55f + 0.7f * PerlinNoise(cell.min.x * 0.37f, cell.min.y * 0.53f);
        AddPiece(mesh, cell.Grown(-0.55f), WHITE.Times(std::min(ownLight, 1.f) * shade(cell)));
    });
    static const auto ribs = MakeWall([](Mesh& mesh, const Rect& cell) {
        constexpr float HALF = 0.06f;
        Color color = WHITE.Times(0.3f * shade(cell));
        AddPiece(mesh, {cell.min - Vector2(HALF, 0), {cell.min.x + HALF, cell.max.y}}, color);
        AddPiece(mesh, {cell.min - Vector2(0, HALF), {cell.max.x, cell.min.y + HALF}}, color);
    });
    parts.phase2Frame = AddMesh(room, "frame", ribs, "shining").object();
    parts.phase2Panels = AddMesh(room, "new wall", pieces, "new panel").object();
}

// -- Hardware

struct Projector {
    SceneObject& whole;
    MeshRenderer& cone;
    SpriteRenderer& opening;
};

// Builds the hardware as the lower one, which shines upwards. The clip knows the parts by their names.
Projector AddProjector(SceneObject& room, const std::string& end, float upsideDown) {
    static const std::shared_ptr<const Mesh> cone = MakeCylinder(2.2f, 11.5f, 9.5f, 48);
    SceneObject& whole = room.AddChild(end + " hardware");
    whole.SetRotation(Euler({upsideDown, 0, 0}));
    SceneObject& body = whole.AddChild(end + " body");
    body.SetPosition({0, -HARDWARE_HEIGHT, 0});
    AddFigure(body, "model/chamber/projector").SetScale(6);
    SceneObject& crown = AddFigure(body.AddChild(end + " crown"), "model/chamber/crown");
    crown.SetScale(6);
    crown.Add<RotationAxis>().speed = 8;
    return {whole, AddMesh(body, end + " cone", cone, "cone of light"),
            AddHalo(body, end + " opening", 13, Color::Hex(0x9fe6ff, 0.8f))};
}

void AddHardware(ChamberParts& parts, SceneObject& room) {
    SceneObject& hardware = room.AddChild("hardware");
    Projector top = AddProjector(hardware, "top", 180), bottom = AddProjector(hardware, "bottom", 0);
    parts.topHardware = top.whole, parts.topCone = top.cone, parts.beamOpeningT = top.opening;
    parts.botHardware = bottom.whole, parts.botCone = bottom.cone, parts.beamOpeningB = bottom.opening;

    static const std::shared_ptr<const Mesh> beam = MakeCylinder(1.5f, 1.5f, 2 * HARDWARE_HEIGHT),
                                             sphere = MakeSphere(ChamberShape::RADIUS, 32);
    parts.beam = AddMesh(hardware, "beam", beam, "beam");
    parts.beam->object().SetPosition({0, -HARDWARE_HEIGHT, 0});
    parts.holosphere = AddMesh(hardware, "holosphere", sphere, "holosphere");
    parts.beamParticles = hardware.AddChild("beam particles").Add<ParticleSystem>([](ParticleSystem& motes) {
        static_cast<ParticleStyle&>(motes) = {
            .rate = 26,
            .source = ParticleStyle::Source::Box,
            .extent = {1.6f, HARDWARE_HEIGHT - 2, 1.6f},
            .speed = {0, 0.3f},
            .lifetime = {1.5f, 2.5f},
            .size = {0.15f, 0.4f},
            .force = {0, 0.8f, 0},
            .color = {{0, WHITE.WithAlpha(0)}, {0.3f, Color::Hex(0xc8f4ff)}, {1, WHITE.WithAlpha(0)}},
            .isInWorld = false};
    });
    parts.hardwareUpgradeClip = AddAnimator(hardware, "chamber hardware");
    parts.hardwareUpgradeClip->SetEnabled(false);   // the clip never runs: callers set it to one of its moments
}

void AddMiddle(ChamberParts& parts, SceneObject& room) {
    SceneObject& holder = *(parts.ruzizudedHolder = room.AddChild("middle"));
    holder.Add<PointLight>([](PointLight& lamp) {
        lamp.color = Color::Hex(0xa8dcff);
        lamp.range = 34;
    });
    parts.ruzizuded = RuzizudedAvatar::AddTo(holder, false);
    parts.ruzizuded->object().SetScale(3);
    parts.ruzizudedPhaseRotator = holder.AddChild("heads");
    parts.ruzizudedPhaseRotator->Add<SpinObject>().useLocalSpace = true;
    parts.crashRuzizuded = Template::Find(RuzizudedPhaseModels::ResourcePath(SingularityPhase::Default));
}

void AddStory(ChamberParts& parts, SceneObject& room) {
    SceneObject& place = *(parts.story = room.AddChild("story"));
    BallTalk& ball = BallTalk::AddTo(place, BallTalk::SCREEN, BallTalk::Role::Prop);
    ball.object().name = "about the chamber";
    ball.object().Add<SphereCollider>().radius = 0.9f;
    ball.object().Add<DialogSemblenceMapRoom>().highlight = ball.glow;
    ShowWhile(place, [] { return !ChamberGlitches::cutsceneInProgress; });
}

}   // namespace

void ChamberParts::Build(SceneObject& room) {
    constexpr int NANOBOTS = 12;
    lighting = room.Add<LightData>([](LightData& light) {
        light.skyColor = Color::Hex(0x7f9cb4);
        light.equatorColor = Color::Hex(0x55668a);
        light.groundColor = Color::Hex(0x3c4064);
        light.shadowStrength = 0;
    });
    overview = room.Add<CameraHandlerTarget>([](CameraHandlerTarget& whole) {
        whole.followHeight3 = 0;
        whole.showReticule2 = false;
    });
    AddWalls(*this, room);
    AddHardware(*this, room);
    AddMiddle(*this, room);
    AddStory(*this, room);
    glassContainer = room.AddChild("glass nodes");
    fleet = ChamberFleet::AddTo(room, NANOBOTS);
    fleet->object().SetActive(false);
}

}   // namespace game
