/*
 * Builds a figure of milestones under a parent: one line through the nodes, then a disc with two
 * signs at each node. Opposite gates control the two signs, so a node shows either its own sign or
 * the one for unknown. Everything is built in a single call, and the caller gets the root of the
 * figure.
 */
#include "gallery/effects/MandalaController.h"

#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "items/ItemLiterals.h"
#include "ui/kit/AchievementGates.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

// The values are indices into NODES, so both must keep the same order: Mars is 2, and NODES[2] is
// the node with the sign "mars".
enum Milestone { Brain, Sing, Mars, Bird, Trex, Mammal, Whale, Reptile, SolarSystem, AlphaCentauri };

struct Node {
    const char *item, *sign;
    Vector3 place;
};
// `item` names the node's object and is also the achievement its gates ask for. Places are
// relative to the figure.
const Node NODES[] = {
    {"achievement_first_human"_id, "brain", {0, 1.2f, 0}},
    {"achievement_singularity"_id, "singularity", {-1.7f, 0.3f, 0}},
    {"achievement_terraform"_id, "mars", {0, -0.6f, 0}},
    {"achievement_neoaves"_id, "bird", {1.7f, -1.7f, 0}},
    {"ach_trex"_id, "trex", {-1.7f, -1.7f, 0}},
    {"ach_feliformes"_id, "mammal", {1.7f, 0.3f, 0}},
    {"ach_cetaceans"_id, "whale", {0, -1.7f, 0}},
    {"ach_croc"_id, "reptile", {0, -2.9f, 0}},
    {"ach_complete_planets"_id, "planets", {0, 2.3f, 0}},
    {"ach_complete_beyond1"_id, "stars", {0, 3.4f, 0}},
};
// The figure is drawn in one stroke, which passes some nodes twice.
constexpr Milestone STROKE[] = {AlphaCentauri, SolarSystem, Brain,   Sing, Trex,    Whale, Brain, Mammal, Bird,
                                Whale,         Bird,        Reptile, Trex, Reptile, Mars,  Sing,  Mars,   Mammal};

// The sprite's name also names the child object. At 0.6 the sign fits on the disc of size 1, and
// its order of 2 puts it in front of the disc's 1.
void AddSign(SceneObject& node, std::string_view sprite, const Color& color, Gate gate) {
    SceneObject& object = node.AddChild(std::string(sprite));
    object.Add<SpriteRenderer>([&](SpriteRenderer& sign) {
        sign.SetSprite(FindSprite(fmt::format("ui/milestones/{}", sprite)));
        sign.SetSize(Vector2(0.6f));
        sign.SetColor(color);
        sign.order = 2;
    });
    ShowWhile(object, std::move(gate));
}

}   // namespace

SceneObject& AddMandala(SceneObject& parent) {
    SceneObject& mandala = parent.AddChild("mandala");
    std::vector<LinePoint> stroke;
    // Neighbours in STROKE are joined, so its 18 entries give 17 pieces. Bird, Whale, Bird runs
    // back over the same piece, which lets the stroke go on to Reptile without a gap.
    for (Milestone point : STROKE) stroke.push_back({NODES[point].place, 0.03f, Look::NOTE});
    mandala.Add<LineRenderer>().SetPoints(std::move(stroke));
    for (const auto& [item, sign, place] : NODES) {
        SceneObject& node = mandala.AddChild(item);
        node.SetPosition(place);
        node.Add<SpriteRenderer>([](SpriteRenderer& disc) {
            disc.SetSprite(FindSprite("ui/milestones/disc"));
            disc.SetSize(Vector2(1));
            disc.order = 1;
        });
        AddSign(node, sign, WHITE, Gates::Achieved(item));
        AddSign(node, "unknown", WHITE.WithAlpha(0.3f), Gates::Not(Gates::Achieved(item)));
    }
    return mandala;
}

}   // namespace game
