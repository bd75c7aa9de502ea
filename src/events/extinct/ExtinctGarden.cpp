// What the event about extinctions has of its own: the planet over its table, its cards, the embers of its trophies,
// and animals that turn to stone.

#include "core/NewLife.h"
#include "engine/base/EnumNames.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "engine/system/DataFile.h"
#include "events/extinct/ExtinctionCard.h"
#include "events/extinct/GlobePainter.h"
#include "events/extinct/PlanetStages.h"
#include "events/garden/EventGarden.h"
#include "events/garden/Spawner.h"
#include "events/rules/Extinctions.h"
#include "events/scene/EventController.h"
#include "items/ItemInfo.h"
#include "presentation/effects/motion/Rotators.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/nodes/NodeBase.h"
#include "tree/nodes/TileState.h"

using namespace engine;

namespace game {

using namespace GardenLine;

namespace {

// -- The planet

// Shows the planet as it was at the stage that the player has reached, whether they saw its reveal or not.
class Extinction_Animation_Helper final : public Component {
public:
    // If `delayed`, the planet is shown one stage earlier, so that a reveal can fade on from there.
    void DetermineCurrentState(bool delayed) const {
        auto& picture = *Get<LteVisualController>();
        auto isRevealed = [](const LteStage& stage) {
            const ItemInfo* item = ItemInfo::FindItemOrNull(stage.unlockItemId);
            return item && item->didShowCutscene;
        };
        auto last = std::ranges::find_if(picture.stages.rbegin(), picture.stages.rend(), isRevealed);
        int reached = last == picture.stages.rend() ? 0 : int(picture.stages.rend() - last) - 1;
        picture.SetTexture(reached - delayed);
    }

    void OnEnable() override {
        if (!newLifeInProgress) DetermineCurrentState(false);
    }
};

// "surface SEA WILD DRY APART SEA-LEVEL ICE LAVA [SECONDS [HOLD]]"
LteSubstage ReadSurface(const DataNode& line) {
    return {.texture = PaintGlobe({ColorAt(line, 1), ColorAt(line, 2), ColorAt(line, 3), FloatAt(line, 4),
                                   FloatAt(line, 5), FloatAt(line, 6), FloatAt(line, 7)}),
            .animDuration = line.Number(8, 2),
            .waitDuration = line.Number(9, 0)};
}

// "stage NAME FROM TO CLOUDS [TINT]", and below it "brought_by ITEM" and the surfaces
void ReadStage(LteVisualController& picture, const DataNode& line) {
    auto cover = MemberNamed<LteStage::CloudCover>(line.Word(4));
    const DataNode* item = line.Find("brought_by");
    if (!cover || !line.Find("surface")) return line.Report("a stage has a cover of clouds and a surface");
    picture.stages.push_back({.stageId = line.Word(1),
                              .unlockItemId = item ? item->Word(1) : "",
                              .tint = line.Has(5) ? ColorAt(line, 5) : WHITE,
                              .cloudCover = *cover,
                              .lastMillionYearsAgo = FloatAt(line, 2),
                              .currentMillionYearsAgo = FloatAt(line, 3)});
    for (const DataNode& surface : line.Children()) {
        if (surface.Key() == "surface") picture.stages.back().substages.push_back(ReadSurface(surface));
    }
}

ParticleSystem& AddClouds(SceneObject& ball, float radius) {
    return ball.AddChild("clouds").Add<ParticleSystem>([&](ParticleSystem& clouds) {
        constexpr Color VAPOUR = Color::Hex(0xe8e4e0, 0.1f);
        clouds.source = ParticleStyle::Source::Shell;
        clouds.extent = Vector3(radius * 1.04f);
        clouds.speed = 0;
        clouds.lifetime = {4, 8};
        clouds.size = {radius * 0.2f, radius * 0.5f};
        clouds.color = {{0, VAPOUR.WithAlpha(0)}, {0.2f, VAPOUR}, {0.8f, VAPOUR}, {1, VAPOUR.WithAlpha(0)}};
        clouds.additive = 0;
        clouds.isInWorld = false;
    });
}

// -- Cards and tiles

UINewLifeController& CardFor(const ItemInfo& item, const LteStage& stage) {
    if (item.ContainsEffect(EffectMetaType::ZERO_BANK)) {
        auto& card = UiNewLifeController_Extinct::Create();
        card.Init("lte_extinction_lost", item.DisplayName(), float(Extinctions::GetExtinctionValue(item.type)), item);
        return *card.Get<UINewLifeController>();
    }
    UINewLifeController& card = UINewLifeController::Create();
    card.InitExtinct(item.DisplayName(), "<size=32>" + item.DisplayName() + "</size>",
                     {stage.stageId, stage.lastMillionYearsAgo, stage.currentMillionYearsAgo});
    return card;
}

// Embers in the colour of an extinction rise around its tile as soon as it can be bought.
class Extinction_Particle_Color final : public Component {
public:
    static void Init(const ItemInfo& item) {
        const Extinction* extinction = Extinctions::Find(item.type);
        if (!extinction || !item.lifeTile || !IsOpen(TileStateOf(item))) return;
        SceneObject& tile = item.lifeTile->object();
        if (tile.Get<Extinction_Particle_Color>()) return;
        tile.Add<Extinction_Particle_Color>();
        SceneObject& embers = tile.AddChild("embers");
        embers.SetLayer(tile.Layer());
        embers.Add<ParticleSystem>([&](ParticleSystem& ps) {
            ps.rate = 30;
            ps.source = ParticleStyle::Source::Shell;
            ps.extent = Vector3(TileRadius(item));
            ps.speed = {0.2f, 0.7f};
            ps.force = {0, 0.3f, 0};
            ps.lifetime = {1, 2.2f};
            ps.size = {0.12f, 0.32f};
            ps.color = {{0, extinction->color}, {1, extinction->color.WithAlpha(0)}};
        });
    }
};

// "globe LIFT RADIUS", with its stages below it.
const RegisterGardenPart globe("globe", [](const GardenSite& site, const DataNode& line) {
    SceneObject& ball = site.object.AddChild("globe");
    ball.SetPosition(Y_AXIS * FloatAt(line, 1));
    ball.SetRotation(Euler({0, 110, 0}));   // most of the land faces the player
    ball.Add<SimpleRotator>().speed = 2;
    auto& helper = ball.Add<Extinction_Animation_Helper>();
    auto& picture = ball.Add<LteVisualController>();
    LteVisualController::instance = picture;
    picture.renderer = ball.Add<MeshRenderer>();
    picture.renderer->mesh = MakeSphere(FloatAt(line, 2), 40);
    picture.renderer->materials = {Material::Find("blended")};
    picture.cloudParticles = AddClouds(ball, FloatAt(line, 2));
    for (const DataNode& stage : line.Children()) ReadStage(picture, stage);
    if (picture.stages.empty()) return;
    helper.DetermineCurrentState(false);

    EventController& event = *EventController::instance;
    event.OnRevealing.Connect(&picture, [&picture](ItemInfo& item) { picture.UnlockTexture(item.type); });
    event.makeCard = [&picture](ItemInfo& item) -> UINewLifeController& {
        return CardFor(item, picture.FindStage(picture.currentStage));
    };
    NodeBase::OnStateChanged.Connect(&picture, Extinction_Particle_Color::Init);
});

// -- Fossils

// When the component's object appears, the figures below `living` turn to stone: after some seconds in a reveal, else
// at once.
class Petrifier final : public Component {
public:
    Ref<SceneObject> living;
    bool isLongAgo = false;   // the extinction was revealed at an earlier visit

    void OnCreate() override {
        if (newLifeInProgress && !isLongAgo) CallLater(*living, 3.5_s, [&figures = *living] { Petrify(figures); });
        else Petrify(*living);
    }

private:
    static void Petrify(const SceneObject& figures) {
        for (MeshRenderer* skin : figures.GetAllInChildren<MeshRenderer>(Inactive::Include))
            skin->materials = {Material::Find("figure of stone")};
    }
};

// "petrifies ITEM", below the spawner of an extinction. What the spawner of that item has brought turns to stone.
const RegisterGardenPart petrifies("petrifies", [](const GardenSite& site, const DataNode& line) {
    const auto* spawner = site.object.GetInParents<LteSpawnController>(Inactive::Include);
    SceneObject* living = spawner ? spawner->object().Parent()->FindDescendant("life of " + line.Word(1)) : nullptr;
    if (!living) return line.Report("it stands below a spawner, and an earlier one brings that item");
    site.object.Add<Petrifier>([&](Petrifier& added) {
        added.living = living;
        added.isLongAgo = ItemInfo::FindItem(spawner->itemID).didShowCutscene;
    });
});

}   // namespace

}   // namespace game
