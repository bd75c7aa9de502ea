/*
 * Decides which missions are in play, credits what the player does to them, and claims their
 * prizes. RefreshMissionActivation is the base: it rebuilds the current mission and activated
 * chapter of each track and the list of creditable missions, which the other methods then read.
 * Purchases, the regular poll and claims lead to CheckMissionProgress, which refreshes first,
 * checks progress and tells the listeners. Interactions and photos go through Credit, which
 * refreshes as well but touches only matching objectives.
 */
#include "missions/rules/PrimaryMissionController.h"

#include "chamber/rules/ChamberGlitches.h"
#include "core/Constants.h"
#include "core/GameViewID.h"
#include "economy/Calculator.h"
#include "missions/rules/MissionController.h"
#include "missions/rules/Prize.h"
#include "tree/gardens/rules/GardenTable.h"

// The part of PrimaryMissionController that deals with single missions. Chapters and repairs have files of their own.
namespace game {

using MissionsV2::ClaimRequestResult;
using MissionsV2::Objective;
using MissionsV2::ObjectiveType;
using MissionsV2::PrimaryMissionRuntime;
using MissionsV2::TRACKS;

namespace {

// The tracks whose photos a garden offers, its own track first. Empty for a view without photos.
std::vector<MissionsV2::TreeType> PhotoPriorities(GameViewID view) {
    // On Earth photos of every track are on offer, in the usual order of the tracks.
    if (view == GameViewID::EARTH) return {TRACKS.begin(), TRACKS.end()};
    std::vector<MissionsV2::TreeType> tracks;
    if (const GardenInfo* garden = FindGarden(view))
        for (const std::string& track : garden->photoTracks)
            tracks.push_back(engine::MemberNamed<MissionsV2::TreeType>(track).value_or(MissionsV2::TreeType::NONE));
    return tracks;
}

// A requirement can depend on a mission in three ways: by naming the mission, by naming the item
// it asks for, or by naming the statistic that counts that item.
bool IsGateFor(const MissionsV2::Req& req, const MissionsV2::Mission& mission, const std::string& itemId) {
    if (req.type == MissionsV2::ReqType::MissionCollected) return req.missionId == mission.id;
    const ItemInfo* counter = Calculator::GetFactoryStat(itemId);
    return req.type == MissionsV2::ReqType::Item && (req.itemId == itemId || (counter && req.itemId == counter->type));
}

}   // namespace

PrimaryMissionController* primaryMissions() {
    MissionController* controller = MissionController::GetMissionController();
    return controller ? controller->PrimaryMissions() : nullptr;
}

PrimaryMissionController::PrimaryMissionController(MissionsV2::MissionData data)
    : runtime(std::make_unique<PrimaryMissionRuntime>(std::move(data))), terminus(runtime->unit()) {
    // Missions start out active by default. Clearing the flags leaves it to Activate to say which
    // ones count.
    for (ChapterMission* mission : Unit().AllMissions()) mission->active = false;
    Calculator::OnItemBought.Connect(this, [this](ItemInfo& item) { OnItemBought(item); });
    PrimaryMissionRuntime::OnMissionClaimed.Connect(this, [this](auto&, TreeType) { CheckMissionProgress(); });
}

void PrimaryMissionController::LoadSaveData(const MissionsV2::SaveData& data) {
    runtime->data.LoadSaveData(data);
    // The saved active flags are discarded, since activation is worked out from the loaded
    // progress at the next refresh.
    for (ChapterMission* mission : Unit().AllMissions()) mission->active = false;
}

// --- Which missions are played

void PrimaryMissionController::RefreshMissionActivation() {
    // The list is emptied once and then grows track by track, each time after Activate has updated
    // the flags of that track.
    creditable.clear();
    for (TreeType track : TRACKS) {
        Activate(track);
        runtime->CreditableMissions(track, creditable);
    }
}

void PrimaryMissionController::Activate(TreeType track) {
    // A reference, so that the assignments below change the stored mission of the track.
    ChapterMission*& mission = current[IndexOf(track)];
    mission = runtime->GetCurrentMission(track);
    // A track that waits at the breach has no current mission. The chapter is then null too, and
    // the one activated before is switched off below.
    if (mission && ShouldHideMissionForFutureBreach(track, mission->ChapterId)) mission = nullptr;

    Chapter* chapter = mission ? runtime->FindChapter(track, mission->ChapterId) : nullptr;
    // The exchange stores the new chapter and yields the old one, whose missions are switched off
    // only if the chapter has really changed.
    if (Chapter* before = std::exchange(activated[IndexOf(track)], chapter); before && before != chapter)
        for (ChapterMission& each : before->missions) each.active = false;
    if (!chapter) return;

    bool isLive = IsChapterLive(*chapter);
    for (ChapterMission& each : chapter->missions) {
        each.active = isLive && !each.collected && each.ReqsMet(Unit());
        // The current mission gets its baseline even while its requirements or its glitch keep it
        // inactive.
        if (each.active || &each == mission) PrimaryMissionRuntime::PrepareStatBaseline(each);
    }
    // A chapter was found, so mission isn't null here. Becoming current is what reveals the
    // targets of a mission.
    for (Objective& objective : mission->objectives) objective.hidden = false;
}

bool PrimaryMissionController::IsCurrentMissionItem(std::string_view itemId) const {
    return std::ranges::any_of(current,
                               [&](const ChapterMission* mission) { return mission && mission->AsksFor(itemId); });
}

bool PrimaryMissionController::IsHidden(const ItemInfo& item) {
    if (item.OwnsAnyAmountOf() || item.TimesBought() > 0) return false;
    auto isOwned = [](const RequiredInfoParam& req) { return req.reqInfo->OwnsAnyAmountOf(); };
    auto wasReached = [&](const RequiredInfoParam& req) {
        return req.reqInfo->category == CategoryType::GLITCH ? isOwned(req) : req.reqInfo->TimesBought() > 0;
    };
    // One of the two tests has to hold for every requirement. A requirement with 0 owned but 3
    // bought was reached, though it isn't owned now; a glitch must be owned either way. If one
    // requirement is owned but was never bought, and another was bought but is used up, both tests
    // fail and the item is hidden. An item without requirements is not hidden.
    return !std::ranges::all_of(item.reqInfos(), isOwned) && !std::ranges::all_of(item.reqInfos(), wasReached);
}

bool PrimaryMissionController::IsUnlockedByMissions(const std::string& itemId) const {
    std::vector<ChapterMission*> all = Unit().AllMissions();
    auto mission = std::ranges::find_if(all, [&](const ChapterMission* each) {
        // Only the first objective of a mission says what the mission is about; later ones aren't
        // considered. An item that no mission leads with needs no unlock.
        return !each->objectives.empty() && each->objectives.front().reqItemId == itemId;
    });
    if (mission == all.end()) return true;
    for (TreeType track : TRACKS) {
        const std::vector<Chapter>& chapters = Unit().Track(track);
        auto gates = [&](const MissionsV2::Req& req) { return IsGateFor(req, **mission, itemId); };
        // If the first chapter of a track waits for this mission or item, the state of the track
        // decides, not whether the mission was collected.
        if (!chapters.empty() && std::ranges::any_of(chapters.front().reqs, gates))
            return runtime->IsTrackUnlocked(track);
    }
    return (*mission)->collected;
}

// --- Progress

void PrimaryMissionController::CheckMissionProgress() {
    RefreshMissionActivation();
    for (ChapterMission* mission : creditable) PrimaryMissionRuntime::CheckProgress(*mission);
    // Raised on every check, even if no progress was made, whereas Credit raises it only after a
    // match.
    OnChanged.Raise();
}

void PrimaryMissionController::OnItemBought(ItemInfo& item) {
    // A glitch whose item has no chapter has nothing left to complete once it is open.
    if (item.category == CategoryType::GLITCH && !HasChapter(ChamberGlitches::GetItemFromGlitchID(item.type).type))
        item.EndChapter();
    CheckMissionProgress();
}

void PrimaryMissionController::PollCurrencyProgress(double secondsPassed) {
    untilPoll -= secondsPassed;
    // The countdown keeps running during an ascension, so the first call after it polls at once.
    if (untilPoll > 0 || Calculator::isAscending) return;
    untilPoll = CurrencyPollInterval;
    CheckMissionProgress();
    if (Constants::AutoClaimMissions) ClaimAutomatically();
}

void PrimaryMissionController::CreditInteraction(std::string_view key, double amount, TreeType trackFilter) {
    Credit(ObjectiveType::Collect, key, amount, trackFilter);
}

void PrimaryMissionController::CreditPhoto(std::string_view itemId) {
    // NONE means no filter here, so a photo counts for each track that wants it.
    Credit(ObjectiveType::Photo, itemId, 1, TreeType::NONE);
}

void PrimaryMissionController::Credit(ObjectiveType type, std::string_view key, double amount, TreeType trackFilter) {
    RefreshMissionActivation();
    bool isChanged = false;
    for (ChapterMission* mission : creditable) {
        if (trackFilter != TreeType::NONE && mission->OwnerTrack != trackFilter) continue;
        for (Objective& objective : mission->objectives) {
            // Every objective that matches gets the full amount: a credit of 10 for two objectives
            // adds 10 to both. Those already complete take no more.
            if (objective.complete || objective.type != type || objective.reqItemId != key) continue;
            // Keeps the value finite and not below zero: 2 with a credit of -5 becomes 0, and a
            // sum that overflows to infinity becomes the largest double.
            objective.currentValue =
                std::clamp(objective.currentValue + amount, 0.0, std::numeric_limits<double>::max());
            PrimaryMissionRuntime::CheckProgress(*mission);
            isChanged = true;
        }
    }
    if (isChanged) OnChanged.Raise();
}

std::set<std::string> PrimaryMissionController::GetCurrentPhotoMissions() const {
    std::set<std::string> wanted;
    // Reads the list as the last refresh left it. The set lists an item once, even if several
    // missions want its photo.
    for (const ChapterMission* mission : creditable)
        for (const Objective& objective : mission->objectives)
            if (objective.type == ObjectiveType::Photo && !objective.complete) wanted.insert(objective.reqItemId.Id());
    return wanted;
}

const Objective* PrimaryMissionController::GetCurrentPhotoObjective(GameViewID view) const {
    for (TreeType track : PhotoPriorities(view)) {
        const ChapterMission* mission = CurrentMission(track);
        if (!mission) continue;
        // Takes the first photo objective whether or not it is complete, unlike
        // GetCurrentPhotoMissions.
        auto photo = std::ranges::find(mission->objectives, ObjectiveType::Photo, &Objective::type);
        if (photo != mission->objectives.end()) return &*photo;
    }
    return nullptr;
}

// --- Claims

ClaimRequestResult PrimaryMissionController::Claim(ChapterMission& mission) {
    ClaimRequestResult answer = runtime->RequestClaim(mission);
    // ShowPopup is the answer that lets a claim proceed; any other goes straight back to the
    // caller. It is also what the caller gets after the claim is confirmed.
    if (answer != ClaimRequestResult::ShowPopup) return answer;
    if (!mission.Complete()) return ClaimRequestResult::Unavailable;
    runtime->ConfirmClaim(mission);
    return answer;
}

std::vector<MissionsV2::Mission*> PrimaryMissionController::ClaimableMissions() const {
    std::vector<ChapterMission*> claimable;
    // While a chapter of the track waits for its end, no mission there is offered, so the chapter
    // has to end first.
    for (ChapterMission* mission : creditable)
        if (mission->active && mission->IsClaimable() && !GetPendingChapter(mission->OwnerTrack))
            claimable.push_back(mission);
    return claimable;
}

void PrimaryMissionController::ClaimAll() {
    if (Calculator::isAscending) return;
    RefreshMissionActivation();
    // Works on a list of its own, because a claim can lead through OnMissionClaimed to a refresh
    // that empties creditable.
    for (ChapterMission* mission : ClaimableMissions()) Claim(*mission);
}

void PrimaryMissionController::ClaimAutomatically() {
    ClaimAll();
    // Comes after the claims, since a chapter can end only when its missions are collected.
    for (TreeType track : TRACKS) EndChapter(track);
}

// Adds up the prizes as the content now states them, for missions marked as collected. It keeps no
// record of what was paid out at the time.
double PrimaryMissionController::GetCollectedLevelPointTotal() const {
    double total = 0;
    for (const ChapterMission* mission : Unit().AllMissions()) {
        if (!mission->collected) continue;
        for (const auto& prize : mission->prizes)
            if (prize->kind == Reward::Kind::LevelPoints) total += prize->amount.ToDouble();
    }
    return total;
}

}   // namespace game
