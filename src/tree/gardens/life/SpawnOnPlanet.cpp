#include "tree/gardens/life/SpawnOnPlanet.h"

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/base/RandomPlaces.h"
#include "engine/motion/Turns.h"
#include "game/LoadingFrameBudget.h"
#include "game/MemoryPressure.h"
#include "items/ItemInfo.h"
#include "online/rules/telemetry/MemoryStatsLogger.h"
#include "presentation/effects/motion/Movers.h"
#include "tree/gardens/reveal/Reveal.h"

using namespace engine;

namespace game {

void SpawnOnPlanet::Init() {
    Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) { OnItemBought(purchase); });
    MemoryPressureResponder::OnRelease.Connect(this, [this] {
        if (!IsActive() && SpawnedRootCount() > 0) DespawnAll();
    });
}

SpawnOnPlanet::Kind* SpawnOnPlanet::KindOf(const ItemInfo& item) {
    auto found = std::ranges::find_if(kinds, [&](const Kind& kind) { return kind.item == &item; });
    return found == kinds.end() ? nullptr : &*found;
}

bool SpawnOnPlanet::LacksUnits(const Kind& kind) {
    return kind.item && double(kind.units.size() + 1) <= std::min<double>(kind.item->owned(), MAX_ANIMALS);
}

int SpawnOnPlanet::SpawnedRootCount() const {
    size_t count = 0;
    for (const Kind& kind : kinds) count += kind.units.size();
    return int(count);
}

GardenObject& SpawnOnPlanet::PlaceOnSphere(Kind& kind) {
    GardenObject::Look look = kind.look;
    // The first few are larger, so that they are found in a garden that is nearly empty.
    look.size *= float(engine::random().Range(0.8, 1.2)) + 2.5f / float(kind.units.size() + 2);
    look.yaw = kind.isRooted ? float(engine::random().Range(0, 360)) : 180;   // a wanderer turns its back to its way
    GardenObject& unit = GardenObject::Add(object(), *kind.item, std::move(look));
    if (kind.isRooted && !groundPnts.empty()) {
        unit.object().SetPosition(groundPnts[kind.units.size() % groundPnts.size()]);
    } else {
        unit.object().Add<Wander>().StartingOffset();
        unit.object().SetPosition(RandomInBall() * 3.8f);
    }
    unit.newLifeYRotationOffset = 0;   // it turns by itself, so its reveal keeps to the front of the garden
    kind.units.emplace_back(unit);
    return unit;
}

GardenObject* SpawnOnPlanet::SpawnLife(const ItemInfo& item) {
    Kind* kind = KindOf(item);
    if (!kind) return nullptr;
    while (LacksUnits(*kind)) PlaceOnSphere(*kind).GrowIn();
    return kind->units.empty() ? nullptr : kind->units.back().Get();
}

void SpawnOnPlanet::OnItemBought(const Purchase& purchase) {
    ItemInfo& item = *purchase.item;
    if (!KindOf(item)) return;
    if (DeservesReveal(purchase)) {
        return StartReveal(item, viewID, REVEAL_IN_WATER, [self = Ref(this), life = Ref(item)] {
            return self && life ? self->SpawnLife(*life) : nullptr;
        });
    }
    // A hidden garden catches up when it is shown.
    if (IsActive()) SpawnLife(item);
}

void SpawnOnPlanet::DespawnAll() {
    ++populationVersion;
    for (Kind& kind : kinds) {
        for (const Ref<GardenObject>& unit : std::exchange(kind.units, {})) {
            if (unit) unit->object().Destroy();
        }
    }
    isTornDown = true;
    MemoryStatsLogger::LogPoint(fmt::format("gardenDespawn:{}", NameOf(viewID)));
}

Routine SpawnOnPlanet::RespawnAllCR() {
    int version = ++populationVersion;
    for (Kind& kind : kinds) {
        while (LacksUnits(kind)) {
            if (LoadingFrameBudget::HasTimeLeft()) PlaceOnSphere(kind);
            else co_await NextFrame();
            if (populationVersion != version) co_return;
        }
    }
    isTornDown = false;
}

}   // namespace game
