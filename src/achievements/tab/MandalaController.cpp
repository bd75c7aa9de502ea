#include "achievements/tab/MandalaController.h"

#include "items/ItemInfo.h"
#include "items/ItemLiterals.h"
#include "ui/kit/Look.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

enum Milestone { Brain, Sing, Mars, Bird, Trex, Mammal, Whale, Reptile, SolarSystem, AlphaCentauri };

struct Node {
    const char *item, *sign;
    Vector2 place;
    const char* formerItem = item;   // by which players of older versions have reached it
};
const Node NODES[] = {
    {"achievement_first_human"_id, "brain", {42, 0}},
    {"k_real_singularity"_id, "singularity", {2, 46}, "achievement_singularity"_id},
    {"k_crewed_mars"_id, "mars", {-37, 0}},
    {"achievement_neoaves"_id, "bird", {-86, -46}},
    {"ach_trex"_id, "trex", {-86, 46}},
    {"ach_feliformes"_id, "mammal", {2, -46}},
    {"ach_cetaceans"_id, "whale", {-86, 0}},
    {"ach_croc"_id, "reptile", {-137, 0}},
    {"ach_complete_planets"_id, "planets", {90, 0}},
    {"ach_complete_beyond1"_id, "stars", {137, 0}},
};
// The figure is drawn in one stroke, which passes some nodes twice.
constexpr Milestone STROKE[] = {AlphaCentauri, SolarSystem, Brain,   Sing, Trex,    Whale, Brain, Mammal, Bird,
                                Whale,         Bird,        Reptile, Trex, Reptile, Mars,  Sing,  Mars,   Mammal};

class Stroke final : public Graphic {
public:
    void Draw(Painter& painter) override {
        constexpr float HALF_WIDTH = 0.75f;
        for (size_t i = 1; i < std::size(STROKE); ++i) {
            Vector2 from = NODES[STROKE[i - 1]].place, way = NODES[STROKE[i]].place - from;
            Vector2 right = glm::normalize(way);
            painter.Add({.origin = {from, 0},
                         .right = {right, 0},
                         .up = {-right.y, right.x, 0},
                         .rect = {{0, -HALF_WIDTH}, {glm::length(way), HALF_WIDTH}},
                         .color = GetColor()});
        }
    }
};

bool IsReached(const char* id) {
    const ItemInfo* item = ItemInfo::FindItemOrNull(id);
    return item && (item->OwnsAnyAmountOf() || item->TimesBought() > 0);
}

Image& AddSign(SceneObject& figure, const Node& node, const std::string& sprite, const Color& ring, Gate gate) {
    constexpr float SIZE = 34;
    Image& lens = Look::AddLens(figure, sprite, FindSprite("ui/milestones/" + sprite), ring, SIZE);
    lens.rect().SetAnchoredPosition(node.place);
    ShowWhile(lens.object(), std::move(gate));
    return lens;
}

}   // namespace

SceneObject& AddMandala(SceneObject& parent) {
    SceneObject& mandala = AddRect(parent, "mandala").object();
    mandala.Add<LayoutElement>().SetPreferredHeight(134);
    Stroke& stroke = AddRect(mandala, "stroke").PlaceAt(CENTER, {0, 0}, {0, 0}).object().Add<Stroke>();
    stroke.SetColor(Look::NOTE.Times(0.5f));
    stroke.takesPointer = false;
    for (const Node& node : NODES) {
        Gate isReached = [&node] { return IsReached(node.item) || IsReached(node.formerItem); };
        Image& sign = AddSign(mandala, node, node.sign, Look::LIFE, isReached);
        AddHoverName(sign.object(), [item = node.item] { return ItemInfo::FindItem(item).DisplayName(); });
        Image& placeholder = AddSign(mandala, node, "unknown", Look::NOTE.Times(0.5f), Gates::Not(isReached));
        placeholder.object().Child(0).Get<Image>()->SetAlpha(0.3f);
    }
    return mandala;
}

}   // namespace game
