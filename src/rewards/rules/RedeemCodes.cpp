/*
 * Takes a code from the player's typing to its reward. CheckCode normalizes it and answers at once
 * if it is one of the game's own words, is claimed already or can't be recorded; any other code
 * goes to the redeem service. The reply waits in a routine until a game is loaded, then TakeReply
 * turns it into an Outcome and pays through DispenseReward if the service agreed. Listeners hear
 * the result through OnOutcome. isRequesting is set from the sending until the reply is taken up,
 * which keeps a second request from starting.
 */
#include "rewards/rules/RedeemCodes.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>

#include "core/BySimulation.h"
#include "core/Constants.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Settings.h"
#include "engine/net/Http.h"
#include "engine/net/Json.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/home/HomeLink.h"
#include "online/rules/telemetry/Analytics.h"
#include "online/rules/web/ServerMono.h"
#include "rewards/rules/ClaimRecord.h"
#include "rewards/rules/Grants.h"
#include "rewards/rules/LootboxInfo.h"
#include "save/SaveSystem.h"
#include "text/IcuText.h"

using namespace engine;

namespace game {

using enum RedeemCodes::Result;
using Outcome = RedeemCodes::Outcome;

namespace {

// An empty box means that the kind alone says what is paid. Only a Lootbox needs an id here.
struct CodeReward {
    Reward::Kind kind;
    const char* box = "";
};

// The service has words of its own for most rewards. Any other goes by its word on the list.
std::optional<CodeReward> FindReward(std::string_view type) {
    using enum Reward::Kind;
    static const std::map<std::string_view, CodeReward> OF_THE_SERVICE = {
        {"Riduvi", {Varadodiz}},
        {"Logit", {Logits}},
        {"Muta", {Mutagen}},
        {"Dark", {DarkMatter}},
        {"Stone", {Lootbox, "stone"}},
        {"Silver", {Lootbox, "silver"}},
        {"Gold", {Lootbox, "gold"}},
        {"Diamond", {Lootbox, "diamond"}},
        {"Dwarf", {Lootbox, "red_dwarf"}},
        {"Mid", {Lootbox, "yellow_dwarf"}},
        {"Giant", {Lootbox, "blue_giant"}},
    };
    if (auto found = OF_THE_SERVICE.find(type); found != OF_THE_SERVICE.end()) return found->second;
    // A word on the list counts only if its reward isn't single, since the word alone can't say
    // which card or badge is meant. So "Stone" brings the box "stone", "logits" brings Logits, and
    // "card" brings nothing.
    const Reward* reward = Reward::Find(type);
    return reward && !reward->isSingle ? std::optional(CodeReward{reward->kind}) : std::nullopt;
}

// The only simulation in which the reward can be had; Invalid for all.
SimulationOrigin SimulationOf(const CodeReward& reward) {
    // A box takes its simulation from LootboxInfo, which must know each id in the table above,
    // because the result is used without a check.
    return *reward.box ? LootboxInfo::Find(reward.box)->simulation : Reward::Of(reward.kind).home;
}

Lasting<bool> isRequesting = false;

// An empty code matches nothing, even if the setting is empty too. The setting is normalized like
// the typed code, so its case and the spaces around it don't matter.
bool IsSetting(const std::string& code, std::string_view setting) {
    return !code.empty() && code == RedeemCodes::NormalizeCode(Setting(setting));
}

void EnterPromotion() {
    constexpr int VARADODIZ = 500;
    Constants::PROMO_OVERRIDE = true;
    PlayerPrefsUtil::SetInt(RedeemCodes::PROMO_PREFERENCE, 1);
    PlayerPrefsUtil::Save();
    // This achievement also marks that the gift was paid: typing the word again turns the mode on
    // anew, but gives no second 500.
    if ("achievement_explore_fix"_item->OwnsAnyAmountOf()) return;
    for (const ItemInCode* item : {&"achievement_explore_fix"_item, &"achievement_first_life"_item}) {
        if (!(*item)->OwnsAnyAmountOf()) (*item)->SetOwned(Achievement::EARNED);
    }
    Grants::GiveUnseen(Reward::Kind::Varadodiz, VARADODIZ);
    SaveSystem::SaveGame();
}

Outcome DispenseReward(const std::string& code, const std::string& typeName, int amount) {
    std::optional<CodeReward> reward = FindReward(typeName);
    if (!reward) {
        LogWarning("RedeemUI: unknown rewardType '{}' — ignoring.", FirstCharacters(typeName, 40));
        return {InternalError};
    }
    SimulationOrigin only = SimulationOf(*reward);
    // This comes before the code is marked, so a try in the wrong simulation doesn't use it up in
    // the claim record.
    if (only != SimulationOrigin::Invalid && only != GameScene::Simulation()) return {WrongSim, typeName};
    bool isBox = *reward->box;
    if (!isBox && (amount < 1 || amount > RedeemCodes::MOST_CURRENCY)) return {InternalError};
    if (ClaimRecord::IsPromoCodeClaimed(code)) return {CodeUsed};
    // Marking comes before paying: a code that can't be marked pays nothing, since it could
    // otherwise be paid again.
    if (!ClaimRecord::MarkPromoCodeClaimed(code)) return {InternalError};

    // A box is given once, whatever number the reply holds, which is why the range check above
    // leaves boxes out. A currency is paid in the amount of the reply, from 1 to 1'000'000.
    Grants::Give({.kind = reward->kind,
                  .amount = isBox ? 1 : amount,
                  .id = reward->box,
                  .reason = Grant::Reason::Unseen});   // a panel shows it
    SaveSystem::SaveGame();
    Analytics::LogPromoCodeRedeem(code, typeName, amount);
    return {Granted, typeName, amount};
}

// The code and the reply are taken by value, because the routine may wait long after the callback
// that started it has returned. The flag falls before the event is raised, so a listener can
// already send another code.
Routine TakeReplyInAGame(std::string code, HttpResponse reply) {
    // The player may be between two simulations.
    if (!SaveSystem::HasGame()) co_await Until{SaveSystem::HasGame};
    isRequesting = false;
    RedeemCodes::OnOutcome.Raise(RedeemCodes::TakeReply(code, reply));
}

void SubmitCode(const std::string& code) {
    constexpr BySimulation<const char*> NAMES{.main = "main", .dinosaurs = "lte", .beyond = "beyond"};
    Json request = Json::Object{{"code", code},
                                {"playerId", BackendLogin::playerId()},
                                {"deviceId", BackendLogin::DeviceId()},
                                {"currentSim", *NAMES}};
    const std::string& host = Setting("redeem_host");
    isRequesting = true;
    ServerMono::Send({.method = "POST",
                      .url = host.empty() ? HomeRoutes::REDEEM_CODE : host + "/api/public/redeem-code",
                      .headers = {{"Content-Type", "application/json"}},
                      .body = request.ToString(),
                      .timeLimit = Duration::Seconds(RedeemCodes::REQUEST_TIMEOUT_SECONDS)},
                     NOBODY, [code](const HttpResponse& reply) { StartRoutine(TakeReplyInAGame(code, reply)); });
}

}   // namespace

// A code that is copied from a page or typed in Japanese may have white space of other kinds around it.
std::string RedeemCodes::NormalizeCode(std::string_view typed) {
    icu::UnicodeString code = Wide(typed);
    int32_t from = 0, to = code.length();
    while (from < to && u_isUWhiteSpace(code[from])) ++from;
    while (from < to && u_isUWhiteSpace(code[to - 1])) --to;
    // The root locale gives the same result on a Turkish device, where i would otherwise become İ.
    // An İ that was typed as such is replaced afterwards, so " gİft " becomes "GIFT".
    return ReplaceAll(Narrow(code.retainBetween(from, to).toUpper(icu::Locale::getRoot())), "İ", "I");
}

bool RedeemCodes::IsRequesting() { return isRequesting; }

void RedeemCodes::CheckCode(std::string_view typed) {
    std::string code = NormalizeCode(typed);
    // The game's own words are asked before the running request, so they work while another code
    // is still on its way.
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
    // This status has a result of its own, so it is asked before the other failures, which end as
    // InternalError.
    if (reply.status == TOO_MANY_REQUESTS) return {RateLimited};
    if (reply.result != RequestResult::Success) {
        LogWarning("RedeemUI HTTP {}: {}", reply.status, FirstCharacters(reply.body, LOGGED));
        return {InternalError};
    }
    try {
        std::optional<Json> answer = Json::Parse(reply.body);
        // Thrown so that an empty answer takes the same way out as a broken one, through the log
        // and InternalError below.
        if (!answer || answer->IsNull()) throw JsonError("it is no JSON object");
        std::string type = (*answer)["rewardType"].Text(), reason = (*answer)["reason"].Text();
        if ((*answer)["success"].Bool()) return DispenseReward(code, type, (*answer)["reward"].Int());
        // Any reason but these two words ends as CodeUsed, an empty one too.
        return {reason == "wrong_sim" ? WrongSim : reason == "invalid" ? Invalid : CodeUsed, type};
    } catch (const JsonError& fault) {
        LogWarning("RedeemUI parse error: {} body: {}", fault.what(), FirstCharacters(reply.body, LOGGED));
        return {InternalError};
    }
}

const Reward* RedeemCodes::RewardOf(std::string_view rewardType) {
    std::optional<CodeReward> reward = FindReward(rewardType);
    // The id of the box is lost here: "Stone" and "Gold" both answer with the row of Lootbox.
    return reward ? &Reward::Of(reward->kind) : nullptr;
}

std::string_view RedeemCodes::HomeOf(std::string_view rewardType) {
    std::optional<CodeReward> reward = FindReward(rewardType);
    if (!reward) return "";
    SimulationOrigin only = SimulationOf(*reward);
    // What can be had in all simulations falls to the main one: "Muta" gives w_code_dino, "Dark"
    // gives w_beyond, and "Riduvi", whose home is Invalid, gives w_code_main.
    return only == SimulationOrigin::Dinosaurs ? "w_code_dino"
           : only == SimulationOrigin::Beyond  ? "w_beyond"
                                               : "w_code_main";
}

}   // namespace game
