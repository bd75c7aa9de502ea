#include "rewards/rules/RedeemCodes.h"

#include <unicode/locid.h>

#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "economy/ClaimRecord.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/web/ServerMono.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/PrizeShows.h"
#include "save/SaveSystem.h"
#include "text/IcuText.h"

using namespace engine;

namespace game {

using enum RedeemCodes::Result;
using Outcome = RedeemCodes::Outcome;

namespace {

struct RewardType {
    std::string_view name;
    SimulationOrigin only;   // Invalid: in every simulation
    const char* box{};       // none for a currency
};
constexpr auto EVERYWHERE = SimulationOrigin::Invalid, DINOSAURS = SimulationOrigin::Dinosaurs,
               BEYOND = SimulationOrigin::Beyond;
constexpr RewardType REWARD_TYPES[] = {
    {"Riduvi", EVERYWHERE},
    {"Logit", EVERYWHERE},
    {"Muta", DINOSAURS},
    {"Stone", DINOSAURS, "stone"},
    {"Silver", DINOSAURS, "silver"},
    {"Gold", DINOSAURS, "gold"},
    {"Diamond", DINOSAURS, "diamond"},
    {"Dark", BEYOND},
    {"Dwarf", BEYOND, "red_dwarf"},
    {"Mid", BEYOND, "yellow_dwarf"},
    {"Giant", BEYOND, "blue_giant"},
};

const RewardType* FindType(std::string_view name) {
    const RewardType* found = std::ranges::find(REWARD_TYPES, name, &RewardType::name);
    return found == std::end(REWARD_TYPES) ? nullptr : found;
}

Lasting<bool> isRequesting = false;

bool IsSetting(const std::string& code, std::string_view setting) {
    return !code.empty() && code == RedeemCodes::NormalizeCode(Setting(setting));
}

void EnterPromotion() {
    constexpr int VARADODIZ = 500;
    Constants::PROMO_OVERRIDE = true;
    PlayerPrefsUtil::SetInt(RedeemCodes::PROMO_PREFERENCE, 1);
    PlayerPrefsUtil::Save();
    if ("achievement_explore_fix"_item->OwnsAnyAmountOf()) return;
    for (const ItemInCode* item : {&"achievement_explore_fix"_item, &"achievement_first_life"_item}) {
        if (!(*item)->OwnsAnyAmountOf()) (*item)->SetOwned(Achievement::EARNED);
    }
    Grants::GiveMoney(Cry::MakeC(VARADODIZ));
    SaveSystem::SaveGame();
}

Outcome DispenseReward(const std::string& code, const std::string& typeName, int reward) {
    const RewardType* type = FindType(typeName);
    if (!type) {
        LogWarning("RedeemUI: unknown rewardType '{}' — ignoring.", FirstCharacters(typeName, 40));
        return {InternalError};
    }
    if (type->only != EVERYWHERE && type->only != GameScene::Simulation()) return {WrongSim, typeName};
    if (!type->box && (reward < 1 || reward > RedeemCodes::MOST_CURRENCY)) return {InternalError};
    if (ClaimRecord::IsPromoCodeClaimed(code)) return {CodeUsed};
    if (!ClaimRecord::MarkPromoCodeClaimed(code)) return {InternalError};

    if (type->box) PrizeShows::GrantBox(type->box);
    else if (typeName == "Riduvi") Grants::GiveDawinCube(reward);
    else if (typeName == "Logit") Grants::GiveLogit(reward);
    else Grants::Give({.amount = Cry::MakeE(reward)});
    SaveSystem::SaveGame();
    Analytics::LogPromoCodeRedeem(code, typeName, reward);
    return {Granted, typeName, reward};
}

Routine TakeReplyInAGame(std::string code, HttpResponse reply) {
    // The player may be between two simulations.
    if (!SaveSystem::HasGame()) co_await Until{SaveSystem::HasGame};
    isRequesting = false;
    RedeemCodes::OnOutcome.Raise(RedeemCodes::TakeReply(code, reply));
}

void SubmitCode(const std::string& code) {
    Json request = Json::Object{{"code", code},
                                {"playerId", BackendLogin::playerId()},
                                {"deviceId", BackendLogin::DeviceId()},
                                {"currentSim", GameScene::IsDinosaurSim() ? "lte"
                                               : GameScene::IsBeyond()    ? "beyond"
                                                                          : "main"}};
    isRequesting = true;
    ServerMono::Send({.method = "POST",
                      .url = HomeRoutes::REDEEM_CODE,
                      .headers = {{"Content-Type", "application/json"}},
                      .body = request.ToString(),
                      .timeLimit = Duration::Seconds(RedeemCodes::REQUEST_TIMEOUT_SECONDS)},
                     NOBODY, [code](const HttpResponse& reply) { StartRoutine(TakeReplyInAGame(code, reply)); });
}

}   // namespace

std::string RedeemCodes::NormalizeCode(std::string_view typed) {
    return ReplaceAll(Narrow(Wide(Trim(typed)).toUpper(icu::Locale::getRoot())), "İ", "I");
}

bool RedeemCodes::IsRequesting() { return isRequesting; }

void RedeemCodes::CheckCode(std::string_view typed) {
    std::string code = NormalizeCode(typed);
    if (IsSetting(code, "promo_code")) {
        EnterPromotion();
        OnOutcome.Raise({Promotion});
    } else if (IsSetting(code, "portal_word")) {
        OnOutcome.Raise({"ach_roblox"_item->OwnsAnyAmountOf() ? CodeUsed : Clue});
    } else if (IsRequesting()) {
        return;
    } else if (CharacterCount(code) > LONGEST_CODE || !ClaimRecord::CanRecord(code)) {
        OnOutcome.Raise({Invalid});
    } else if (ClaimRecord::IsPromoCodeClaimed(code)) {
        OnOutcome.Raise({CodeUsed});
    } else {
        SubmitCode(code);
    }
}

Outcome RedeemCodes::TakeReply(const std::string& code, const HttpResponse& reply) {
    constexpr int TOO_MANY_REQUESTS = 429;
    constexpr size_t LOGGED = 200;   // characters of a reply
    if (reply.result == RequestResult::ConnectionError) {
        LogWarning("RedeemUI connection error: {}", reply.error);
        return {Timeout};
    }
    if (reply.status == TOO_MANY_REQUESTS) return {RateLimited};
    if (reply.result != RequestResult::Success) {
        LogWarning("RedeemUI HTTP {}: {}", reply.status, FirstCharacters(reply.body, LOGGED));
        return {InternalError};
    }
    try {
        std::optional<Json> answer = Json::Parse(reply.body);
        if (!answer || answer->IsNull()) throw JsonError("it is no JSON object");
        std::string type = (*answer)["rewardType"].Text(), reason = (*answer)["reason"].Text();
        if ((*answer)["success"].Bool()) return DispenseReward(code, type, (*answer)["reward"].Int());
        return {reason == "wrong_sim" ? WrongSim : reason == "invalid" ? Invalid : CodeUsed, type};
    } catch (const JsonError& fault) {
        LogWarning("RedeemUI parse error: {} body: {}", fault.what(), FirstCharacters(reply.body, LOGGED));
        return {InternalError};
    }
}

bool RedeemCodes::IsBox(std::string_view rewardType) { return FindType(rewardType) && FindType(rewardType)->box; }

std::string_view RedeemCodes::HomeOf(std::string_view rewardType) {
    const RewardType* type = FindType(rewardType);
    if (!type) return "";
    return type->only == EVERYWHERE ? "w_code_main" : type->only == DINOSAURS ? "w_code_dino" : "w_beyond";
}

}   // namespace game
