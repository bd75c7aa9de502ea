/*
 * Keeps the list of news stories up to date and handles their gifts. A check waits for the login,
 * confirms the language of the profile if need be, loads the stories and filters them into
 * `newsItems`; isChecking spans this whole chain, so that one check runs at a time. Listeners hear
 * of the outcome through OnChanged. Whether the tutorial was left and which language was confirmed
 * is kept in the preferences, and so outlasts the scene.
 */
#include "online/rules/news/GameNewsManager.h"

#include "core/Constants.h"
#include "core/CrashReporter.h"
#include "core/PlayerPrefsUtil.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "online/rules/backend/BackendClient.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/backend/Claims.h"
#include "online/rules/telemetry/Analytics.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

constexpr int MOST_STORIES = 100;
constexpr const char* TUTORIAL_ID = "news_tut_id";

Achievement& DryLand() { return Achievement::findAchievement("achievement_on_dry_land"_id); }
bool HasLeftTutorial() { return PlayerPrefsUtil::GetInt(GameNewsManager::NEWS_TUTORIAL_PREFSKEY) >= 1; }

}   // namespace

// Two codes are translated from region to script, so "zh-CN" becomes "zh-Hans"; others, such as
// "de", pass unchanged.
std::string GameNewsManager::ProfileLanguage(std::string_view code) {
    return std::string(code == "zh-CN" ? "zh-Hans" : code == "zh-TW" ? "zh-Hant" : code);
}

void GameNewsManager::OnCreate() {
    Singleton::OnCreate();
    isInTutorial = !HasLeftTutorial();
    // The tutorial may have been left without its gift, if the game ended during the claim.
    if (isInTutorial || NewsItemData::WasGiftLeft(TUTORIAL_ID)) tutorialTime = clocks().Local();
    // CallsForAttention depends on this achievement, so earning it has to raise OnChanged although
    // the list is the same.
    Achievement::OnEarned.Connect(this, [this](Achievement& earned) {
        if (&earned == &DryLand()) OnChanged.Raise();
    });
}

void GameNewsManager::OnStart() { StartRoutine(CheckSoon()); }

Routine GameNewsManager::CheckSoon() {
    LogInfo("Checking for News...");
    co_await DELAY_BEFORE_CHECKING_NEWS;
    CheckNews();
}

void GameNewsManager::CheckNews() {
    // A call during a check does nothing. The flag is cleared only in the two callbacks of
    // LoadNews, so each path through the chain has to end there.
    if (!std::exchange(isChecking, true)) StartRoutine(CheckAfterLogin());
}

Routine GameNewsManager::CheckAfterLogin() {
    if (!BackendLogin::IsLoggedIn()) co_await Until{BackendLogin::IsLoggedIn};
    ConfirmLanguageAndLoad();
}

// The service answers in the language of the player's profile. A new profile knows none yet.
void GameNewsManager::ConfirmLanguageAndLoad() {
    // The player's id is part of the remembered text, so another account on the same machine has
    // its own profile confirmed: "P1 de" doesn't match "P2 de".
    std::string language = ProfileLanguage(localization().Code()), known = BackendLogin::playerId() + " " + language;
    if (known == PlayerPrefsUtil::GetString(PROFILE_LANGUAGE_PREFSKEY)) return LoadNews();
    auto confirmed = [this, known](const EmptyResponse&) {
        // Remembered only after the service has accepted it. After a failure the stories are
        // loaded all the same, and the next check tries the language again.
        PlayerPrefsUtil::SetString(PROFILE_LANGUAGE_PREFSKEY, known);
        LoadNews();
    };
    auto failed = [this](const BackendError& error) {
        error.Log("Error confirming language: ");
        LoadNews();
    };
    BackendClient::Send(SetProfileLanguageRequest{.Language = language}, {this, confirmed, failed});
}

void GameNewsManager::LoadNews() {
    auto loaded = [this](const GetTitleNewsResult& result) {
        List(result.News);
        // Cleared before OnChanged is raised, so that a listener sees the check as ended and may
        // start another.
        isChecking = false;
        firstLoadCompleted = true;
        OnChanged.Raise();
    };
    // The list stays as it was, but OnChanged is raised so that listeners learn that the check is
    // over.
    auto failed = [this](const BackendError& error) {
        error.Log("Error loading news: ");
        isChecking = false;
        OnChanged.Raise();
    };
    BackendGateway::GetTitleNews({.Count = MOST_STORIES}, {this, loaded, failed});
}

void GameNewsManager::List(const std::vector<TitleNewsItem>& items) {
    newsItems.clear();
    for (const TitleNewsItem& item : items) {
        std::optional<NewsItemData> story = NewsItemData::Read(item);
        // A story dated in the future is held back until a check after its time. Before the
        // tutorial is left, none of the service's stories pass.
        if (story && story->IsMeantFor(Constants::IsProduction()) && story->Timestamp < clocks().Utc() &&
            HasLeftTutorial())
            newsItems.push_back(std::move(*story));
    }
    // tutorialTime also serves as the sign that the tutorial's story belongs in the list. It isn't
    // reset on leaving, so later checks add the story again.
    if (!tutorialTime) return;
    newsItems.push_back({.NewsId = TUTORIAL_ID,
                         .Title = LocalizedUiText::Get("tut_news_title"),
                         .Body = LocalizedUiText::Get("tut_news_body"),
                         .Timestamp = *tutorialTime,
                         .gift_cubes = 1});
}

int GameNewsManager::GetUnreadCount() const {
    return int(std::ranges::count(newsItems, false, &NewsItemData::HasBeenViewed));
}

bool GameNewsManager::HasCubeRewards() const { return std::ranges::any_of(newsItems, &NewsItemData::ShowsGift); }

bool GameNewsManager::CallsForAttention() const {
    // During the tutorial an unread story isn't needed: once the first load is done and the
    // achievement unlocked, a count of 0 still gives true.
    return DryLand().isAchievementUnlocked() && firstLoadCompleted && (isInTutorial || GetUnreadCount() > 0);
}

void GameNewsManager::MarkRead(const NewsItemData& story) {
    story.SetViewed();
    OnChanged.Raise();
}

void GameNewsManager::LeaveTutorial() {
    // Must be stored before CheckNews, because List reads this preference and would otherwise drop
    // the other stories again.
    PlayerPrefsUtil::SetInt(NEWS_TUTORIAL_PREFSKEY, 1);
    PlayerPrefsUtil::Save();
    // Without an instance only the preference is written. The exchange lets only the first call
    // start a check.
    if (instance() && std::exchange(instance()->isInTutorial, false)) instance()->CheckNews();
}

void GameNewsManager::ReadGiftState(const NewsItemData& story, Owner owner,
                                    std::function<void(std::optional<bool>)> then) {
    auto read = [then, story](const GetUserDataResult& result) {
        auto mark = result.Data.find(story.NewsId);
        // Only the text "1" under the story's id means claimed; a missing entry or another text
        // leaves the gift open.
        bool isClaimed = mark != result.Data.end() && mark->second == "1";
        story.SetGiftOpen(!isClaimed);
        then(isClaimed);
    };
    auto failed = [then, story](const BackendError& error) {
        error.Log("Could not connect to the backend to confirm gift claim still available: ");
        CrashReporter::NonFatal("GameNewsStory.Init",
                                "GetNews error getting player user data " + error.GenerateErrorReport());
        // When in doubt the gift is remembered as open, so that it isn't lost to the player.
        story.SetGiftOpen(true);
        then({});
    };
    BackendGateway::GetUserData({.Keys = {story.NewsId}}, {owner, read, failed});
}

void GameNewsManager::ClaimGiftCubes(const NewsItemData& story, Owner owner, std::function<void(bool)> then) {
    if (isInTutorial) LeaveTutorial();
    // The callbacks are tied to this manager and hold a copy of the story, so the payment is
    // recorded even if the owner has gone. Only `then` needs the owner.
    auto paid = [=](const Gift&) {
        story.SetGiftOpen(false);
        if (!owner.IsGone()) then(true);
    };
    auto failed = [=](const BackendError& error) {
        error.Log("Failed to claim cubes: ");
        if (!owner.IsGone()) then(false);
    };
    Claims::Claim({.key = story.NewsId, .amount = story.GetCubeGiftCount(), .source = Analytics::CUBE_NEWS},
                  {this, paid, failed}, BackendLogin::SupportDetails());
}

}   // namespace game
