#include "events/rock/GeodeSpawner.h"

#include "core/Constants.h"
#include "engine/base/Random.h"
#include "engine/motion/Turns.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Collider.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "events/rock/Geode.h"
#include "events/rules/EventRun.h"
#include "events/scene/EventController.h"
#include "items/ItemInfo.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/building/Terrain.h"
#include "tree/views/GameView.h"
#include "tree/views/GameViewTechTree.h"

using namespace engine;

namespace game {

using namespace GardenLine;

void LteSpawnController_Rock::Init() {
    SpawnRandom(0);
    EventRun::OnFirstBought.Connect(this, [this](ItemInfo& item) { OnFirstBought(item); });
}

void LteSpawnController_Rock::SpawnRandom(double dur) {
    auto end =
        std::ranges::find_if(rocks, [](const Rock& rock) { return !ItemInfo::FindItem(rock.id).OwnsAnyAmountOf(); });
    if (int owned = int(end - rocks.begin())) Spawn(rocks[size_t(engine::random().Range(0, owned))], dur);
}

RockEventGeode& LteSpawnController_Rock::Spawn(const Rock& rock, double dur) {
    constexpr float HEIGHT = 20, NEARLY_THERE = 0.97f;
    if (activeRock) activeRock->object().Destroy(2_s);
    RockEventGeode& geode = RockEventGeode::Add(object(), rock.id, rock.look);
    PayTaps(geode.object(), rock.currency);
    geode.Init(*this);
    activeRock = geode;
    // A falling geode takes no taps: whoever taps fast would burst one after the other out of sight.
    geode.allowClick = dur <= 0;
    if (dur <= 0) return geode;
    geode.object().SetPosition(Y_AXIS * HEIGHT);
    MoveTo(geode.object(), Vector3(0), Duration::Seconds(dur))
        .Ease(OutExpo)
        .Delay(1_s)
        .OnStart([id = rock.id] { GameViewTechTree::SetCurrentInfo(ItemInfo::FindItemOrNull(id)); })
        .OnStep([&geode](float way) { geode.allowClick = way > NEARLY_THERE; });
    return geode;
}

void LteSpawnController_Rock::OnFirstBought(ItemInfo& item) {
    auto rock = std::ranges::find_if(rocks, [&](const Rock& kind) {
        return kind.id == item.type || (forceCutscene && item.category == CategoryType::UPGRADE);
    });
    if (rock == rocks.end()) return;
    if (activeRock) std::exchange(activeRock, nullptr)->object().Destroy();
    Spawn(*rock, Constants::SkipCutscenes ? 0 : 5);
    if (!Constants::SkipCutscenes) EventController::instance->StartGenCR(item, {}, yRot, forceCutscene);
}

// -- Lines of the garden's file

namespace {

// Hands the taps on the garden's empty space to the geode.
class TapsBesideGeode final : public Component, public PointerClickHandler {
public:
    Ref<LteSpawnController_Rock> spawner;

    void OnPointerClick(PointerEvent&) override {
        if (spawner->activeRock) spawner->activeRock->OnBGClick();
    }
};

// "rock ITEM CURRENCY CRUST VEIN CRYSTAL [SPIKES]"
void ReadRock(LteSpawnController_Rock& spawner, const DataNode& line) {
    std::optional<size_t> currency = CurrencyAt(line, 2);
    if (!ItemOf(line) || !currency) return;
    spawner.rocks.push_back({line.Word(1),
                             *currency,
                             {.rock = ColorAt(line, 3),
                              .vein = ColorAt(line, 4),
                              .crystal = ColorAt(line, 5),
                              .spikes = line.Int(6, 0),
                              .seed = spawner.rocks.size() + 1}});
}

// "geodes X Z LIFT SIZE [forced]"
const RegisterGardenPart geodes("geodes", [](const GardenSite& site, const DataNode& line) {
    constexpr float THICK = 2;
    Vector3 foot = site.terrain.PointAt(PlaceAt(line, 1));
    site.object.AddChild("floor of the geodes").Add<BoxCollider>([&](BoxCollider& floor) {
        floor.size = {site.terrain.radius * 1.4f, THICK, site.terrain.radius * 1.4f};
        floor.center.y = foot.y - THICK / 2;
        floor.takesPointer = false;
    });

    auto& spawner = site.object.AddChild("geodes").Add<LteSpawnController_Rock>();
    spawner.object().SetPosition(foot + Y_AXIS * FloatAt(line, 3));
    spawner.object().SetScale(FloatAt(line, 4) / 2);
    spawner.forceCutscene = line.Word(5) == "forced";
    for (const DataNode& rock : line.Children()) ReadRock(spawner, rock);
    site.object.GetInParents<GameView>(Inactive::Include)->object().Add<TapsBesideGeode>().spawner = spawner;
    spawner.Init();
});

}   // namespace

}   // namespace game
