/*
 * Builds a gallery page that shows visual effects at work on meshes, sprites, striped lines and
 * particles. The table MATTERS pairs a label with a function that fills the place it is given, and
 * BuildMatter hands the table to AddShelf. The helpers above the table make plain carriers, such
 * as a tilted box, a striped quad, a lens or a cloud of dust, and return the object or component,
 * so that an entry can add the effect to it in the same expression. Effects that need a push from
 * outside get it from a repeating timer, or from a collider with a button where the label says
 * "tap".
 */
#include "core/GameScene.h"
#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "engine/text/TextRenderer.h"
#include "gallery/Gallery.h"
#include "gallery/GalleryShelf.h"
#include "gallery/effects/DrawingFixes.h"
#include "gallery/effects/GlitchMyWorld.h"
#include "gallery/effects/Glows.h"
#include "gallery/effects/ParticleControls.h"
#include "gallery/effects/ReflectSelf.h"
#include "gallery/effects/SparePulses.h"
#include "gallery/effects/TextureScrollers.h"
#include "gallery/effects/WireframeShader.h"
#include "items/ItemInfo.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/materials/OffsetLineTexture.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "presentation/effects/materials/Wireframes.h"
#include "research/world/PredictionPicture.h"
#include "tree/nodes/TileFace.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::Gallery {

namespace {

const Sprite* LifeIcon() { return FindSprite("ui/icons/life"); }

// The renderer gets its own copy of the named material. AddStriped changes keywords and properties
// on that copy, and without it those changes would land on the material that Find hands out to
// others as well.
MeshRenderer& AddMesh(SceneObject& place, std::shared_ptr<Mesh> mesh, const char* material) {
    return place.Add<MeshRenderer>(
        [&](MeshRenderer& added) { added.mesh = mesh, added.materials = {Material::Find(material)->Copy()}; });
}

// The tilt goes on the place itself, so whatever is added to the place later is turned along with
// the box. The object returned is that same place, because the renderer is added to it directly.
SceneObject& AddBlock(SceneObject& place, const char* material) {
    place.SetRotation(Euler({-20, 35, 0}));
    return AddMesh(place, MakeBox(Vector3(1.1f)), material).object();
}

SceneObject& AddStriped(SceneObject& place) {
    Material& material = *AddMesh(place, MakeQuad({1.6f, 1.3f}), "flat").materials[0];
    material.SetKeyword("TEXTURE", true);
    material.properties.Set("_MainTex", Stripes());
    // The first two numbers are the scale and the last two the offset, so the stripes repeat three
    // times in both directions and start unshifted.
    material.properties.Set("_MainTex_ST", Vector4(3, 3, 0, 0));
    return place;
}

LineRenderer& AddStripedLine(SceneObject& place) {
    // The line gets a child of its own. Callers that ask the result for its object therefore reach
    // the child and not the place, which is how OffsetLineTexture ends up beside the line it
    // scrolls.
    auto& line = place.AddChild("line").Add<LineRenderer>();
    std::vector<LinePoint> points;
    // Samples a sine wave from x = -0.9 to about 0.9. At t = 0.5, for example, the point is x =
    // 0.45 and y = sin(2) * 0.4, about 0.36. The steps of 0.1 add up with rounding, so whether a
    // point falls on t = 1 itself depends on the sum.
    for (float t = -1; t <= 1; t += 0.1f)
        points.push_back({.position = {t * 0.9f, std::sin(t * 4) * 0.4f, -0.7f}, .width = 0.09f});
    line.SetPoints(std::move(points));
    line.SetLook({.texture = Stripes()->Id(), .repeats = 6});
    return line;
}

SceneObject& AddLens(SceneObject& place) {
    return TileFace::AddTo(place, {.state = TileState::Owned, .radius = 0.75f, .icon = LifeIcon()}).object();
}

SceneObject& AddPicture(SceneObject& place) {
    place.Add<SpriteRenderer>(
        [](SpriteRenderer& sprite) { sprite.SetSprite(LifeIcon()), sprite.SetSize(Vector2(1.4f)); });
    return place;
}

// The defaults are meant to be overridden through the returned reference, as AddStream and AddStar
// do. A rate of 40 and a lifetime of 1.6 seconds keep about 64 particles alive at once.
ParticleSystem& AddDust(SceneObject& place, const Color& color = Look::IDEAS) {
    return place.Add<ParticleSystem>([&](ParticleSystem& dust) {
        dust.isInWorld = false;
        dust.rate = 40, dust.speed = 0.5f, dust.lifetime = 1.6f, dust.size = 0.22f;
        dust.startColor = color;
        // This gradient runs over the life of a particle: white up to 0.7, then fading to clear.
        // With a lifetime of 1.6 seconds the fade takes up the last 0.48 seconds, so particles
        // don't vanish abruptly.
        dust.color = {{0, WHITE}, {0.7f, WHITE}, {1, WHITE.WithAlpha(0)}};
    });
}

// Flips the direction of the dissolve every 3 seconds, so a full round takes 6. The timer is tied
// to the object that holds the controller, because its callback keeps a reference to that
// controller.
void BurnInAndOut(SceneObject& object) {
    auto& dissolve =
        object.Add<DissolveController>([](DissolveController& added) { added.multiMaterialRenderer = true; });
    dissolve.Value = DissolveController::MinVal;
    Every(object, 3_s, [&dissolve] { dissolve.show = !dissolve.show; });
}

// Adds two materials that fill each other's holes.
void AddPhases(SceneObject& place) {
    auto& modifier = place.Add<DissolveMaterialModifier>();
    modifier.settings.dissolveAxisU = modifier.settings.dissolveAxisV = {0, 1, 0, 0};
    // Both balls have the same size and the same centre, so the one shows through wherever the
    // other is dissolved. They differ in tint and in the isOld flag passed to Apply.
    for (bool isOld : {false, true}) {
        MeshRenderer& ball = AddMesh(place.AddChild("phase"), MakeSphere(0.8f), "painted");
        ball.tint = isOld ? Color::Hex(0x8a5a3c) : Color::Hex(0x3f9a5a);
        // The two drives start in the same call with the same length and the same ping-pong, so
        // both balls get the same t. With different timing their holes would no longer match.
        Drive(modifier, 3_s, [&modifier, &ball, isOld](float t) {
            modifier.Apply(ball.materials[0].get(), true, isOld, t);
        }).PingPong();
    }
}

void AddTransfer(SceneObject& place) {
    // Static, so that the item is still there after this function returns, in case the effect
    // holds on to it.
    static const ItemInfo predicted{ItemDefinition{}};
    Node_FX_Ref& effect = Node_FX_Ref::AddTo(place, LifeIcon(), 1);
    effect.Initialize(predicted);
    effect.Refresh(true);
    // The button needs a shape that a tap can hit, and the collider provides it. AddStar does the
    // same.
    place.Add<CircleCollider>().radius = 0.8f;
    place.Add<Button>().OnClick.Connect(&effect, [&effect] { effect.PlayLocalDissolve(3, 0.5f); });
}

// Works for a component that has the fields path, endPoint and speed; the caller names it as the
// template argument, which turns this into a plain function that fits into the table.
template <class Follower>
void AddStream(SceneObject& place) {
    ParticleSystem& dust = AddDust(place, Look::HIGHLIGHT);
    // With the lifetime of 1.6 seconds from AddDust, a rate of 6 gives about 10 particles at once.
    // The cap of 60 leaves room for a follower that makes them live longer.
    dust.isInWorld = true, dust.rate = 6, dust.most = 60;
    // The order of the corners matters: down the right side, across to the upper left, down the
    // left side and back across. The two crossings meet in the middle, so the loop is a figure
    // eight lying on its side and not a rectangle.
    const Vector3 loop[] = {{0.5f, 0.25f, 0}, {0.5f, -0.25f, 0}, {-0.5f, 0.25f, 0}, {-0.5f, -0.25f, 0}};
    place.Add<Follower>([&](Follower& follower) {
        follower.path = Path::Through(loop, true), follower.endPoint = place, follower.speed = 0.5f;
    });
}

void AddStar(SceneObject& place) {
    auto& star = place.Add<StarVfx>();
    star.outerDust = AddDust(place.AddChild("outer"), Look::ENTROPY);
    star.glowDust = AddDust(place.AddChild("glow"));
    // The outer dust plays from the start, while the glow waits until something starts it.
    star.glowDust->playsAtOnce = false;
    star.glowDust->source = ParticleStyle::Source::Circle;
    // Without speed the particles stay where they appear on the circle, so the glow keeps its ring
    // shape for the second that they live.
    star.glowDust->speed = 0, star.glowDust->lifetime = 1;
    place.Add<CircleCollider>().radius = 0.9f;
    place.Add<Button>().OnClick.Connect(&star, [&star] { star.OnBGTap(); });
}

// Usually the cup would be drawn below the other picture. The forced order puts it above.
void AddForcedOrder(SceneObject& place) {
    auto& cup = *AddPicture(place.AddChild("cup")).Get<SpriteRenderer>();
    cup.SetSprite(FindSprite("ui/icons/trophy"));
    cup.SetColor(Look::HIGHLIGHT);
    AddPicture(place.AddChild("cover")).Get<SpriteRenderer>()->order = 1;
    // The hack is given the cup alone. The cover keeps its order of 1, which beats the cup's
    // default until the hack steps in.
    place.Add<QuantumSortOrderHack>([&](QuantumSortOrderHack& fix) {
        fix.renderers = {cup};
        // Takes whichever simulation is current while the page is built, so the exhibit doesn't
        // depend on where the gallery was opened from.
        fix.applyToSims = {GameScene::Simulation()};
    });
}

// The entries hold functions and not finished objects. Sprites, materials and colours are
// therefore looked up when an entry is run and not while the program's static data is set up, when
// they might not be ready.
const Exhibit MATTERS[] = {
    {"Dissolve: a figure", [](SceneObject& place) { BurnInAndOut(AddToy(place, "model/foxTree", 2)); }},
    {"Dissolve: a lens", [](SceneObject& place) { BurnInAndOut(AddLens(place)); }},
    {"Dissolve: phases", AddPhases},
    {"Glitch: a figure", [](SceneObject& place) { AddToy(place, "model/foxTree", 2).Add<GlitchMyWorld>(); }},
    {"Glitch: a lens", [](SceneObject& place) { AddLens(place).Add<GlitchMyWorld>(); }},
    {"Marble: a ball",
     [](SceneObject& place) {
         AddMesh(place, MakeSphere(0.8f), "marble").object().Add<RealityMarble_SpriteLoader>().targetSprite =
             LifeIcon();
     }},
    {"Marble: a lens",
     [](SceneObject& place) {
         auto& marble =
             RealityMarble_SpriteLoader::AddTo(place, FindSprite("ui/icons/trophy"), 1.6f, Color::Hex(0xc0702a));
         // Reads the present state to choose the next one: at a disabledness of 0 the call gets
         // false and disables the lens, at 1 it gets true and enables it. The lens keeps switching
         // as long as a change passes the middle within 4 seconds.
         Every(place, 4_s, [&marble] { marble.SetButtonEnabled(marble.disabledness > 0.5f, false); });
     }},
    {"Node_FX_Ref: tap", AddTransfer},
    {"WireframeShader",
     [](SceneObject& place) {
         // AddBlock puts its mesh on the place itself, so WireframeShader and Block2 end up on one
         // object together with the renderer.
         AddBlock(place, "wall and ground").Add<WireframeShader>(), place.Add<Block2>().wallColor = Look::GLASS;
     }},
    {"Wireframer", [](SceneObject& place) { Wireframer::Wireframeize(AddMesh(place, MakeSphere(0.8f, 6), "plain")); }},
    {"OffsetLineTexture",
     [](SceneObject& place) { AddStripedLine(place).object().Add<OffsetLineTexture>().scrollSpeed = -1; }},
    {"UVOffsetter", [](SceneObject& place) { AddStriped(place).Add<UVOffsetter>().offsetSpeed = {1, 0.6f}; }},
    {"Uvphonescreen", [](SceneObject& place) { AddStriped(place).Add<Uvphonescreen>().scrollSpeed = 0.4f; }},
    {"MovingStarBoostEffect",
     [](SceneObject& place) {
         AddMesh(place, MakeQuad({1.8f, 1.8f}), "moving stars").object().Add<MovingStarBoostEffect>();
     }},
    {"GlowyBrain",
     [](SceneObject& place) {
         AddMesh(place, MakeSphere(0.7f), "shining");
         place.Add<GlowyBrain>().lines = {{.lr = AddStripedLine(place)}};
     }},
    {"PulseSprite", [](SceneObject& place) { AddPicture(place).Add<PulseSprite>(); }},
    {"AlphaNoise", [](SceneObject& place) { AddPicture(place).Add<AlphaNoise>().intensity = 5; }},
    {"AlphaColorPingPong", [](SceneObject& place) { AddPicture(place).Add<AlphaColorPingPong>().col1 = Look::BEYOND; }},
    {"CircuitBoardTrace",
     [](SceneObject& place) {
         AddDust(place).stretch = 3;
         place.Add<CircuitBoardTraceParticles>(
             [](auto& circuit) { circuit.speed = 0.6f, circuit.speedVariation = 0.1f; });
     }},
    {"Particle_Path", AddStream<Particle_Path>},
    {"ParticleZoomIn",
     [](SceneObject& place) {
         ParticleSystem& dust = AddDust(place);
         // The negative speed sends the dust inwards. The numbers look large because the place is
         // shrunk to 0.09 below: a size of 2.2 comes out at about 0.2 and a speed of 6 at about
         // 0.54, close to the defaults of AddDust.
         dust.speed = -6, dust.size = 2.2f;
         place.SetScale(0.09f);
         place.Add<ParticleZoomIn>();
     }},
    {"Quickstart_PS", [](SceneObject& place) { AddDust(place, Look::DINOSAURS).object().Add<Quickstart_PS>(); }},
    {"BeyondEventPhase",
     [](SceneObject& place) {
         auto& phase = AddDust(place, Look::BEYOND).object().Add<BeyondEventPhase>();
         // Switching the component off and on again shows what it does at both moments. The timer
         // hangs on the place and not on the component, which is disabled half of the time.
         Every(place, 2_s, [&phase] { phase.SetEnabled(!phase.IsEnabled()); });
     }},
    {"StarVfx: tap", AddStar},
    {"ParticleRankUpText",
     [](SceneObject& place) {
         auto& burst = AddDust(place, Look::METABITS).object().Add<ParticleRankUpText>();
         // The label has to be assigned and styled before setText is called below, which needs a
         // text to write to.
         burst.txt = place.AddChild("label").Add<TextRenderer>();
         burst.txt->order = 1;
         burst.txt->SetStyle({.size = 0.6f,
                              .glow = BLACK,
                              .glowWidth = 0.1f,
                              .bold = true,
                              .align = TextAlign::Center,
                              .anchor = TextAnchor::Middle,
                              .wraps = false});
         burst.setText("x3");
     }},
    {"QuantumSortOrderHack", AddForcedOrder},
    {"Block", [](SceneObject& place) { AddBlock(place, "two tones").Add<Block>().tint = WHITE.Times(0.7f); }},
    {"Block2",
     [](SceneObject& place) { AddBlock(place, "wall and ground").Add<Block2>().groundColor = Look::AFFORDABLE; }},
    {"ReflectSelf",
     [](SceneObject& place) {
         SceneObject& standing = place.AddChild("standing");
         AddToy(standing, "model/plants/fir", 1).SetPosition({0, 0.5f, 0});
         // Reflect is called last, when the fir already stands under this object. Called earlier,
         // it would have no figure to work on.
         standing.Add<ReflectSelf>().Reflect();
     }},
};

}   // namespace

void BuildMatter(SceneObject& page) { AddShelf(page, MATTERS, 8); }

}   // namespace game::Gallery
