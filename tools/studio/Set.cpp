/*
 * Holds a small scene with a cast, a camera and a key light, and photographs it onto a Paper.
 * Callers fill the scene and adjust its view first; the first shot then aims camera, focus and
 * shadows, and later shots keep that aim. The window and the drawer behind it are shared by all
 * Sets and are created when something is first shot.
 */
#include "studio/Set.h"

#include "engine/figures/Lamplight.h"
#include "engine/motion/Turns.h"
#include "engine/render/FrameDrawer.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"
#include "figures/HardMesh.h"

using namespace engine;

namespace studio {

static FrameDrawer& Drawer() {
    // Neither the window nor the drawer is ever destroyed, so both last until the program ends.
    // The window comes first, because the drawer needs its OpenGL.
    static Window* window = Window::Open({.width = 16, .height = 16, .isHidden = true}).release();
    if (!window)
        throw std::runtime_error("pictures of figures need OpenGL; a driver that draws with the processor will do");
    static FrameDrawer& drawer = *new FrameDrawer;
    return drawer;
}

Set::Set()
    : root(world().Create("set").Add("set")),
      cast(root.AddChild("cast")),
      camera(root.AddChild("camera").Add<Camera>()),
      key(AddKeyLight(root, 0)) {
    camera.fieldOfView = 26;
    // An empty background lets what is already on the paper show through.
    camera.backgroundColor = CLEAR;
    camera.ownSurroundings = LamplightAir();
    camera.effects.bloom = {.strength = 0.45f, .threshold = 1.05f, .radius = 0.55f};
}

// This empties the whole world, not just this root, so two Sets must not be alive at once.
Set::~Set() { world().UnloadAll(); }

void Set::AddGround(const Color& color, float radius, const Vector3& middle) {
    figures::Form table;
    table.kind = figures::Form::Kind::Lathe;
    // A disc of radius 1 whose top lies at height 0. Scaling affects its thickness too: radius 2
    // makes it 0.14 thick.
    table.outline = {{0, -0.07f}, {1, -0.07f}, {1, 0}, {0, 0}};
    table.SetPlace(Matrix(1));
    auto mesh = std::make_shared<Mesh>(MeshOfHardForm(table, {.tolerance = 0.0005f, .bevel = 0.02f, .longestEdge = 9}));
    mesh->MarkChanged();
    SceneObject& ground = root.AddChild("ground");
    ground.SetPosition(middle);
    ground.SetScale(radius);
    ground.Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = mesh;
        renderer.materials = {Material::Find("painted")};
        renderer.tint = color;
    });
}

void Set::Aim() {
    SceneObject& eye = camera.object();
    eye.SetRotation(Euler({view.y, 180 - view.x, 0}));
    Vector3 middle = target ? Vector3(*target) : FitCamera(camera, cast, {.margin = 1.2f / zoom}).value_or(Vector3(0));
    // The eye backs away from the target along its own line of sight, so it has to be turned
    // first. Distance 10 with zoom 2 puts it 5 away.
    if (target) eye.SetPosition(middle - eye.Rotation() * Z_AXIS * target->w / zoom);
    float distance = std::max(glm::distance(eye.Position(), middle), 0.01f);
    // Half of what is visible at that distance, along the longer side. Distance 10, 26 degrees and
    // an aspect of 1.5 give about 3.46, and a shadow reach of 8.7.
    float halfWidth = distance * std::tan(glm::radians(camera.fieldOfView / 2)) * std::max(camera.Aspect(), 1.f);
    camera.effects.depthOfField.focalLength = distance;
    // The light turns along with the view, so it falls from the same side of the picture whatever
    // the angle.
    key.object().SetRotation(Euler({0, 180 - view.x + keyTurn.x, 0}) * key.object().Rotation() *
                             Euler({keyTurn.y, 0, 0}));
    key.shadowCenter = middle;
    key.shadowReach = halfWidth * 2.5f;
    key.shadowSoftness = halfWidth * 0.022f;
}

void Set::Shoot(Paper& paper, const Rect& area) {
    constexpr int TIMES = 2;   // as large as it is wanted, so that edges and shadows are smooth
    FrameDrawer& drawer = Drawer();
    RenderTarget frame(int(area.Width()) * TIMES, int(area.Height()) * TIMES, PixelFormat::Color, false);
    screen().Resize(frame.Width(), frame.Height(), TIMES);
    screen().samples = isRough ? 1 : 4;
    // Aim runs once, since it turns the light further from where it stands. The screen gets its
    // size before that, as Aim uses the camera's aspect.
    if (!std::exchange(isAimed, true)) Aim();
    drawer.Draw(frame);
    paper.DrawPixels(area, frame.ReadPixels(), frame.Width(), frame.Height());
}

}   // namespace studio
