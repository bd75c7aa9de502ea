#pragma once

#include "save/SaveFile.h"
#include "save/nrbf/Schema.h"

// Names, order and types of all members are part of the file format.
namespace game::nrbf {

template <>
struct Schema<BigNumber> {
    static std::string Name() { return "BigNumber"; }
    static void Members(auto& number, auto&& member) {
        double mantissa = number.Mantissa();
        int64_t exponent = number.Exponent();
        member("mantissa", mantissa);
        member("exponent", exponent);
        Store(number, mantissa, exponent);
    }
    static void Store(const BigNumber&, double, int64_t) {}
    static void Store(BigNumber& number, double mantissa, int64_t exponent) {
        number = BigNumber(mantissa, std::clamp(exponent, -2 * BigNumber::MAX_EXPONENT, 2 * BigNumber::MAX_EXPONENT));
    }
};

template <>
struct Schema<Cry> {
    static std::string Name() { return "Cry"; }
    static void Members(auto& amount, auto&& member) {
        StoredCry stored = StoredCry::From(amount);
        member("_a", stored._a);
        member("backingA", stored.backingA);
        member("_b", stored._b);
        member("backingB", stored.backingB);
        member("c", stored.c);
        member("d", stored.d);
        member("e", stored.e);
        member("f", stored.f);
        member("g", stored.g);
        member("h", stored.h);
        if constexpr (!std::is_const_v<std::remove_reference_t<decltype(amount)>>) amount = stored.Read();
    }
};

template <>
struct Schema<ItemSaveData> {
    static std::string Name() { return "ItemSaveData"; }
    static void Members(auto& item, auto&& member) {
        double owned = item.bigOwned.Mantissa();
        int64_t ownedExponent = item.bigOwned.Exponent();
        member("owned", owned);
        member("ownedExponent", ownedExponent);
        member("progress", item.progress);
        member("dVar1", item.dVar1);
        member("dVars", item.dVars);
        member("automationLevel", item.automationLevel);
        Schema<BigNumber>::Store(item.bigOwned, owned, ownedExponent);
    }
};

template <>
struct Schema<MissionSaveData> {
    static std::string Name() { return "MissionSaveData"; }
    static void Members(auto& mission, auto&& member) {
        member("earned", mission.earned);
        member("active", mission.active);
        member("complete", mission.complete);
        member("collected", mission.collected);
        member("stardustPerSec", mission.stardustPerSec);
        member("timeToComplete", mission.timeToComplete);
    }
};

template <>
struct Schema<RankSaveData> {
    static std::string Name() { return "RankSaveData"; }
    static void Members(auto& rank, auto&& member) {
        member("completed", rank.completed);
        member("collected", rank.collected);
        member("missions", rank.missions);
    }
};

template <>
struct Schema<GameTimer> {
    static std::string Name() { return "GameTimer"; }
    static void Members(auto& timer, auto&& member) {
        member("startTime", timer.startTime);
        member("duration", timer.duration);
    }
};

template <>
struct Schema<MissionsV2::ObjectiveSaveData> {
    static std::string Name() { return "MissionsV2.ObjectiveSaveData"; }
    static void Members(auto& objective, auto&& member) {
        member("objectiveId", objective.objectiveId);
        member("complete", objective.complete);
        member("currentValue", objective.currentValue);
        member("statBaselineCaptured", objective.statBaselineCaptured);
        member("statBaselineValue", objective.statBaselineValue);
    }
};

template <>
struct Schema<MissionsV2::MissionSaveData> {
    static std::string Name() { return "MissionsV2.MissionSaveData"; }
    static void Members(auto& mission, auto&& member) {
        member("missionId", mission.missionId);
        member("active", mission.active);
        member("collected", mission.collected);
        member("complete", mission.complete);
        member("objectives", mission.objectives);
    }
};

template <>
struct Schema<MissionsV2::ChapterSaveData> {
    static std::string Name() { return "MissionsV2.ChapterSaveData"; }
    static void Members(auto& chapter, auto&& member) {
        member("chapterId", chapter.chapterId);
        member("complete", chapter.complete);
        member("missions", chapter.missions);
    }
};

template <>
struct Schema<MissionsV2::UnitSaveData> {
    static std::string Name() { return "MissionsV2.UnitSaveData"; }
    static void Members(auto& unit, auto&& member) {
        member("complete", unit.complete);
        member("tuningElapsed", unit.tuningElapsed);
        member("tuningCryCollected", unit.tuningCryCollected);
        member("tuningEpicSpeedMult", unit.tuningEpicSpeedMult);
        member("tuningEpicPayoutMult", unit.tuningEpicPayoutMult);
        member("tuningEpicDiscountMult", unit.tuningEpicDiscountMult);
        member("tuningEpicCards", unit.tuningEpicCards);
        member("tuningRareCards", unit.tuningRareCards);
        member("tuningCommonCards", unit.tuningCommonCards);
        member("trackOne", unit.trackOne);
        member("trackTwo", unit.trackTwo);
        member("trackThree", unit.trackThree);
    }
};

template <>
struct Schema<MissionsV2::SaveData> {
    static std::string Name() { return "MissionsV2.SaveData"; }
    static void Members(auto& missions, auto&& member) { member("units", missions.units); }
};

template <>
struct Schema<SaveFile> {
    static std::string Name() { return "SaveFile"; }
    static void Members(auto& save, auto&& member) {
        member("metaVars", save.metaVars);
        member("customVars", save.customVars);
        member("mainItems", save.mainItems);
        member("mainRanks", AsList(save.mainRanks));
        member("primaryMissions", save.primaryMissions);
        member("dinoItems", save.dinoItems);
        member("dinoRanks", AsList(save.dinoRanks));
        member("beyondItems", save.beyondItems);
        member("beyondRanks", AsList(save.beyondRanks));
        member("beyondPrestigeItems", save.beyondPrestigeItems);
        member("beyondPresigeRanks", AsList(save.beyondPresigeRanks));
        member("timers", save.timers);
        member("eventItems", save.eventItems);
        member("eventRanks", AsList(save.eventRanks));
        member("stateVars", save.stateVars);
    }
};

}   // namespace game::nrbf
