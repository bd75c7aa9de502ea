#include "save/Serializer.h"

#include "save/nrbf/Reader.h"
#include "save/nrbf/Writer.h"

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

// A record as it is written: with other customVars than its own.
struct SealedSave {
    const SaveFile& save;
    decltype(SaveFile::customVars) customVars;
};

template <>
struct Schema<SealedSave> {
    static std::string Name() { return Schema<SaveFile>::Name(); }
    static void Members(const SealedSave& sealed, auto&& member) {
        Schema<SaveFile>::Members(sealed.save, [&]<class T>(std::string_view name, const T& value) {
            if constexpr (std::is_same_v<T, decltype(sealed.customVars)>) member(name, sealed.customVars);
            else member(name, value);
        });
    }
};

}   // namespace game::nrbf

namespace Quillon::Serializer {

namespace {

// The value is the mark and the digits. Key and mark each tell that there is a checksum: damage to one of them can't
// pass the record off as one from before there were checksums.
constexpr const char* CHECKSUM_KEY = "checksum";
constexpr std::string_view MARK = "fnv-1a/64:";
constexpr size_t DIGITS = 16;

// Of all bytes but the digits that begin at this place.
std::string Checksum(std::string_view bytes, size_t place) {
    uint64_t hash = 0xcbf29ce484222325;
    for (std::string_view part : {bytes.substr(0, place), bytes.substr(std::min(place + DIGITS, bytes.size()))})
        for (char byte : part) hash = (hash ^ uint8_t(byte)) * 0x100000001b3;
    return fmt::format("{:016x}", hash);
}

}   // namespace

std::string ToByteArray(const game::SaveFile& save) {
    // The checksum comes first, so that the first mark in the stream is its own, whatever texts follow.
    game::nrbf::SealedSave sealed{save, {}};
    sealed.customVars.Set(CHECKSUM_KEY, std::string(MARK) + std::string(DIGITS, '0'));
    for (const auto& [key, value] : save.customVars)
        if (key != CHECKSUM_KEY) sealed.customVars.Set(key, value);
    std::string bytes = game::nrbf::Writer::Write(sealed);
    size_t place = bytes.find(MARK) + MARK.size();
    bytes.replace(place, DIGITS, Checksum(bytes, place));
    return bytes;
}

game::SaveFile FromByteArray(std::string_view bytes) {
    auto save = game::nrbf::Reader::Read<game::SaveFile>(bytes);
    size_t mark = bytes.find(MARK), place = mark + MARK.size();
    bool isSound =
        mark == bytes.npos ? !save.customVars.Has(CHECKSUM_KEY) : bytes.substr(place, DIGITS) == Checksum(bytes, place);
    if (!isSound) throw game::nrbf::FormatError("its checksum is wrong");
    save.customVars.Remove(CHECKSUM_KEY);
    return save;
}

}   // namespace Quillon::Serializer
