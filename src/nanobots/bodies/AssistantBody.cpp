/*
 * Builds the bodies of nanobots and assistants from a table of looks, then colours and moves them.
 * Make stacks an object, a hover child and an art child above the figure, so that scaling,
 * drifting and hopping each write to a transform of their own. The table's colours go into colFly
 * and colBuy, and Paint spreads one of them over figure, glow and trail. The hover child drifts
 * only when NoiseStep is called.
 */
#include "nanobots/bodies/AssistantBody.h"

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "engine/scene/Scene.h"
#include "nanobots/bodies/BotArms.h"
#include "presentation/effects/motion/Billboards.h"

using namespace engine;

namespace game {

namespace {

enum class Claws { Snap, Swing, Pistons };

struct BodyLook {
    std::string_view skin;
    Color tapper, buyer;
    Claws claws = Claws::Snap;
};

// In every skin tappers have a warm colour and buyers a cool one.
constexpr BodyLook LOOKS[] = {
    {"AssistantBodyV3", Color::Hex(0xff9a42), Color::Hex(0x2fe0c4)},
    {"AssistantBodyCat", Color::Hex(0xffc94d), Color::Hex(0x7dffa8)},
    {"AssistantBodyInvader", Color::Hex(0xff7a8a), Color::Hex(0x62f0ff), Claws::Pistons},
    {"AssistantBodyBee", Color::Hex(0xffb347), Color::Hex(0x8fe6ff)},
    {"AssistantBodyNew1", Color::Hex(0xff8ab0), Color::Hex(0x6fe8ff)},
    {"AssistantBodyNew2", Color::Hex(0xffa64d), Color::Hex(0x5fe6c0)},
    {"AssistantBodyNew3", Color::Hex(0xff8a5c), Color::Hex(0x6fd8ff)},
    {"AssistantBodyNew4", Color::Hex(0xffc14d), Color::Hex(0x5ff0d0)},
    {"AssistantBodyNew5", Color::Hex(0xff7a3a), Color::Hex(0x5cc8ff), Claws::Pistons},
    {"AssistantBodyNew6", Color::Hex(0xff6a5a), Color::Hex(0x8affb8)},
    {"AssistantBodyNew7", Color::Hex(0xffd25c), Color::Hex(0x6fe8ff)},
    {"AssistantBodyNew8", Color::Hex(0xffb45c), Color::Hex(0x8ff0dc), Claws::Swing},
};

// An unknown skin gets the first look. Make therefore names the object and picks the figure by the
// look found, not by the name it was asked for.
const BodyLook& LookOf(std::string_view skin) {
    auto found = std::ranges::find(LOOKS, skin, &BodyLook::skin);
    return found == std::end(LOOKS) ? LOOKS[0] : *found;
}

// Puts a joint between the figure and each of a pair of its children. At an angle of `rest` the children look as they
// were modelled; the same angle raises both alike. For pistons, a joint's x axis points up.
std::vector<Ref<SceneObject>> AddJoints(SceneObject& figure, const std::string& name, float rest, bool arePistons) {
    std::vector<Ref<SceneObject>> joints;
    for (const std::string& side : {name, name + " 2"}) {
        SceneObject* limb = figure.FindChild(side);
        if (!limb) continue;
        SceneObject &shoulder = figure.AddChild("shoulder"), &joint = shoulder.AddChild("joint");
        shoulder.SetPosition(limb->Position());
        // Quarter turns in opposite senses point the two joints' y axes opposite ways along z, so
        // one angle moves both limbs as mirror images.
        shoulder.SetRotation(arePistons ? AboutAxis(Z_AXIS, 90) : AboutAxis(X_AXIS, limb->Position().x > 0 ? 90 : -90));
        joint.SetRotation(AboutAxis(Y_AXIS, rest));
        limb->SetParent(&joint);
        joints.emplace_back(joint);
    }
    return joints;
}

BotArms& AddArms(SceneObject& figure, Claws claws) {
    if (SceneObject* feeler = figure.FindChild("feeler")) feeler->Add<BotArm>();
    if (auto legs = AddJoints(figure, "legs", 90, false); !legs.empty()) figure.Add<BotArmsInTree>().targets = legs;
    return figure.Add<BotArms>([&](BotArms& arms) {
        arms.useNewAnimationMethod = claws != Claws::Swing;
        arms.useUpAndDownRotation = claws == Claws::Pistons;
        arms.duration = 0.36f;
        // The least angle is also the joints' rest angle, so a turning snap ends in the modelled
        // pose. For pistons these fields set travel instead: a most of 10 becomes 10 / 50 = 0.2
        // units in BotArms.
        arms.minAngle = claws == Claws::Pistons ? 0 : 35;
        arms.maxAngle = claws == Claws::Pistons ? 10 : 105;
        arms.targets = AddJoints(figure, "claw", arms.minAngle, claws == Claws::Pistons);
    });
}

const std::vector<RegisterTemplate> templates = [] {
    std::vector<RegisterTemplate> all;
    for (const BodyLook& look : LOOKS) {
        all.emplace_back(std::string(look.skin), [skin = look.skin](SceneObject& parent) -> SceneObject& {
            return AssistantBody::Make(parent, skin).object();
        });
    }
    return all;
}();

}   // namespace

void AssistantNoiseAround::OnCreate() {
    strPos = object().Position();
    for (int axis = 0; axis < 3; ++axis) phases[axis] = float(engine::random().Range(-100.0, 100.0));
}

void AssistantNoiseAround::NoiseStep(float gain) {
    // The beat is read from the clock, not added up, so skipped frames do no harm. Whole turns
    // come off before the narrowing to float, which would cost precision at large times. Speed 4
    // and gain 1 give 2 radians a second, a cycle of about 3.1 seconds.
    auto beat = float(std::fmod(speed * gain * clocks().Time() / 2, 2 * std::numbers::pi));
    object().SetPosition(strPos + glm::sin(phases + beat) * dist);
}

AssistantBody& AssistantBody::Make(SceneObject& parent, std::string_view skin) {
    constexpr float MIDDLE = 0.55f;   // the middle of a figure, above its ground
    const BodyLook& look = LookOf(skin);
    BuildScope building;
    SceneObject &object = parent.AddChild(std::string(look.skin)), &hover = object.AddChild("hover");
    SceneObject &art = hover.AddChild("art"), &figure = AddFigure(art, look.skin), &light = hover.AddChild("glow");
    figure.SetPosition({0, -MIDDLE, 0});
    figure.SetRotation(AboutAxis(Y_AXIS, 180));
    // The figure faces against the z axis, so this puts the glow behind it.
    light.SetPosition({0, 0, 0.6f});

    return object.Add<AssistantBody>([&](AssistantBody& body) {
        body.figure = figure;
        body.colFly = look.tapper;
        body.colBuy = look.buyer;
        body.arms = AddArms(figure, look.claws);
        body.billboard = object.Add<BillboardBetter>();
        body.glow = light.Add<ShapeRenderer>([](ShapeRenderer& shapes) { shapes.facesCamera = true; });
        body.noise = hover.Add<AssistantNoiseAround>([&](AssistantNoiseAround& noise) {
            noise.artholder = art;
            noise.dist = 0.07f;
            noise.speed = 4;
        });
        body.trail = hover.Add<TrailRenderer>([](TrailRenderer& line) {
            line.lifetime = 0.45f;
            line.width = 0.45f;
            line.leastStep = 0.3f;
        });
        // Comes last, as Paint needs the figure, the colours, the glow and the trail.
        body.SetAsEarner();
    });
}

// --- Looks

void AssistantBody::Tint(const Color& shell, const Color& trim, const Color& lights) {
    figure->Get<Figure>()->SetTint(shell);
    for (auto [name, color] : {std::pair{"trim", trim}, {"lights", lights}}) {
        // A figure may lack either part, but a part that exists must carry a MeshRenderer.
        if (SceneObject* part = figure->FindChild(name)) part->Get<MeshRenderer>()->tint = color;
    }
}

void AssistantBody::Paint(const Color& color, bool hasTrail) {
    Tint(WHITE, color, color);
    glow->SetShapes({{.rect = Rect::Around({0, 0}, Vector2(0.3f)),
                      .color = color.WithAlpha(0.3f),
                      .glow = color.WithAlpha(0.35f),
                      .radius = 99,
                      .glowWidth = 0.95f}});
    // The old points go first, or the path already flown could show in the new colour.
    trail->Clear();
    trail->color = {{0, color.WithAlpha(0.7f)}, {1, color.WithAlpha(0)}};
    trail->SetEnabled(hasTrail);
}

// Keeps no record of the former look: SetAsEarner or SetAsBuyer sets anew all that is changed
// here.
void AssistantBody::SetAsleep() {
    constexpr Color DULL = Color::Hex(0xa3b2c2);
    Tint(DULL, DULL.Times(0.7f), DULL.Times(0.35f));
    glow->SetShapes({});
    trail->SetEnabled(false);
}

void AssistantBody::CleanTrail() { trail->Clear(); }

void AssistantBody::AddSparks() {
    // Each call adds another emitter. At 9 sparks a second, living 0.6 seconds on average, about
    // five are alive at once.
    object().AddChild("sparks").Add<ParticleSystem>([this](ParticleSystem& sparks) {
        sparks.rate = 9;
        sparks.source = ParticleStyle::Source::Shell;
        sparks.extent = Vector3(0.5f);
        sparks.speed = {0.6f, 1.4f};
        sparks.lifetime = {0.4f, 0.8f};
        sparks.size = {0.15f, 0.3f};
        sparks.color = {{0, WHITE}, {0.3f, colFly}, {1, colFly.WithAlpha(0)}};
    });
}

// --- Motion

// A hop begins where an earlier one has come to.
void AssistantBody::PlayAction() {
    constexpr float LIFT = 0.25f;
    arms->PlayClawAnimation();
    SceneObject& art = *noise->artholder;
    hopping = Drive(art, 0.4_s, [&art, from = art.Position().y](float t) {
        // Falls from 1 to 0 at half time and rises to 1 again. A hop that starts at 0.1 is thus at
        // 0.1, then 0.25, then 0. Changing the lower end at t = 0.5 causes no jump, because its
        // weight is 0 there.
        float fromTop = (2 * t - 1) * (2 * t - 1);
        art.SetPosition({0, std::lerp(LIFT, t < 0.5f ? from : 0, fromTop), 0});
    });
}

void AssistantBody::ResetAction() { hopping = MoveTo(*noise->artholder, {0, 0, 0}, 0.2_s).Ease(OutQuad); }

Tween AssistantBody::Spin(float fromScale, float toScale, float degrees) {
    // Set at once, so that the body does not show its old size before the tween's first step.
    object().SetScale(fromScale);
    return spinning = Drive(*this, SpawnAnimationDuration, [=, this](float t) {
               object().SetScale(std::lerp(fromScale, toScale, t));
               noise->object().SetRotation(AboutAxis(Y_AXIS, degrees * t));
           });
}

void AssistantBody::SpinIn(float scale) { Spin(0, scale, 360).Ease(OutCubic); }

void AssistantBody::SpinOut() {
    // Starts from the present scale, so a body that has grown to 0.4 shrinks from 0.4. One axis is
    // enough, as Spin scales all three alike. The object lives until the tween ends, a second
    // later.
    Spin(object().Scale().x, 0, -360).Ease(InQuad).Then([this] { object().Destroy(); });
}

}   // namespace game
