#include "online/rules/backend/Claims.h"

#include "core/CurrencyType.h"
#include "engine/net/Json.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "rewards/rules/Grants.h"
#include "save/SaveSystem.h"
#include "save/SavedValue.h"

namespace game {

using namespace engine;

namespace {

SavedValue<std::string> savedNotes("openClaims");   // a JSON array
Lasting<std::set<std::string>> underWay;            // the keys of gifts that are being claimed

// Earlier notes name a currency.
Reward::Kind KindIn(const Json& note) {
    if (const Reward* reward = Reward::Find(note["reward"].Text())) return reward->kind;
    return CurrencyType(note["currency"].Int()) == CurrencyType::LOGIT ? Reward::Kind::Logits : Reward::Kind::Varadodiz;
}

std::vector<Gift> Notes() {
    std::vector<Gift> notes;
    try {
        Json saved = Json::Parse(*savedNotes).value_or(Json());
        for (const Json& note : saved.Elements()) {
            notes.push_back({Gift::Mark(note["mark"].Int()), note["key"].Text(), KindIn(note), note["amount"].Int(),
                             note["source"].Text()});
        }
    } catch (const JsonError& fault) {
        LogWarning("[Claims] A note in the save can't be read and is dropped: {}", fault.what());
    }
    return notes;
}

void Store(const std::vector<Gift>& notes) {
    Json::Array saved;
    for (const Gift& note : notes) {
        saved.push_back(Json::Object{{"mark", int(note.mark)},
                                     {"key", note.key},
                                     {"reward", std::string(Reward::Of(note.kind).word)},
                                     {"amount", note.amount},
                                     {"source", note.source}});
    }
    savedNotes = notes.empty() ? "" : Json(saved).ToString();
}

// False if the save has no such note: then it isn't the save in which the claim was noted.
bool DropNote(const Gift& gift) {
    std::vector<Gift> notes = Notes();
    bool wasThere = std::erase_if(notes, [&](const Gift& note) { return note.key == gift.key; });
    Store(notes);
    return wasThere;
}

bool SaveNote(const Gift& gift) {
    std::string before = savedNotes;
    DropNote(gift);
    std::vector<Gift> notes = Notes();
    notes.push_back(gift);
    Store(notes);
    if (SaveSystem::SaveGameAndWait()) return true;
    savedNotes = before;
    return false;
}

void Pay(const Gift& gift) {
    Grants::Give({.kind = gift.kind, .amount = gift.amount, .reason = Grant::Reason::Unseen, .source = gift.source});
    if (!SaveSystem::SaveGame()) SaveSystem::QueueSave();
    LogInfo("Gift {} granted", gift.kind == Reward::Kind::Varadodiz ? "cubes" : Reward::Of(gift.kind).word);
    Claims::OnPaid.Raise(gift);
}

// Waits for the end of a change of scenes: the next scene reads the save anew, and a payment before that would be lost.
Routine PayWhenPlaying(Gift gift, Answer<Gift> answer) {
    if (!SaveSystem::HasGame()) co_await Until{SaveSystem::HasGame};
    underWay->erase(gift.key);
    if (!DropNote(gift)) co_return answer.Fail({.Message = "The save has changed"});
    if (gift.mark == Gift::Mark::Statistic) PlayerStatistics::SetLocalStatValueByName(gift.key, 0);
    Pay(gift);
    answer.Succeed(gift);
}

void Settle(const Gift& gift, bool isMarked) {
    if (isMarked) {
        StartRoutine(PayWhenPlaying(gift, {}));
    } else {
        underWay->erase(gift.key);
        DropNote(gift);
    }
}

}   // namespace

void Claims::Claim(Gift gift, Answer<Gift> answer, TextsByKey alsoWritten) {
    if (underWay->contains(gift.key)) return answer.Fail({.Message = "The gift is being claimed"});
    // If the answer to an earlier claim was lost, its mark may have been made. Its note then stays, even if this claim
    // fails.
    bool wasNoted = std::ranges::count(Notes(), gift.key, &Gift::key) > 0;
    if (!SaveNote(gift)) return answer.Fail({.Message = "The claim can't be saved"});
    underWay->insert(gift.key);

    auto marked = [=](const EmptyResponse&) { StartRoutine(PayWhenPlaying(gift, answer)); };
    auto failed = [=](const BackendError& error) {
        underWay->erase(gift.key);
        // After a lost connection the mark may have been made, so the note stays, and the next login pays.
        if (!wasNoted && error.Error != BackendErrorCode::ConnectionError) DropNote(gift);
        answer.Fail(error);
    };
    if (gift.mark == Gift::Mark::Statistic) {
        BackendGateway::UpdatePlayerStatistics({.Statistics = {{gift.key, 0}}}, {NOBODY, marked, failed});
    } else {
        alsoWritten[gift.key] = "1";
        BackendGateway::UpdateUserData({.Data = std::move(alsoWritten)}, {NOBODY, marked, failed});
    }
}

void Claims::SettleOpenClaims() {
    for (const Gift& gift : Notes()) {
        if (!underWay->insert(gift.key).second) continue;
        auto leave = [gift](const BackendError&) { underWay->erase(gift.key); };
        if (gift.mark == Gift::Mark::Statistic) {
            auto read = [gift](const GetPlayerStatisticsResult& result) {
                Settle(gift, !result.Statistics.empty() && result.Statistics[0].Value == 0);
            };
            BackendGateway::GetPlayerStatistics({{gift.key}}, {NOBODY, read, leave}, true);
        } else {
            auto read = [gift](const GetUserDataResult& result) {
                Settle(gift, result.Data == TextsByKey{{gift.key, "1"}});
            };
            BackendGateway::GetUserData({{gift.key}}, {NOBODY, read, leave}, true);
        }
    }
}

}   // namespace game
