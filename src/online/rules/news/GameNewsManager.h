#pragma once

#include "core/Singleton.h"
#include "engine/base/Event.h"
#include "engine/base/Owner.h"
#include "online/rules/news/NewsItemData.h"

namespace game {

// The news of the main simulation: which stories are listed, which are read, and their gifts. A new player gets one
// story of the game's own, which shows how gifts are claimed; the others come once the player has left that one.
class GameNewsManager final : public Singleton<GameNewsManager> {
public:
    static constexpr const char* NEWS_TUTORIAL_PREFSKEY = "news_tutorkey";
    static constexpr const char* PROFILE_LANGUAGE_PREFSKEY = "news_profile_language";
    static constexpr engine::Duration DELAY_BEFORE_CHECKING_NEWS = engine::Duration::Seconds(1);

    static std::string ProfileLanguage(std::string_view code);   // as the service calls a language of the game

    const std::vector<NewsItemData>& NewsItems() const { return newsItems; }
    int GetUnreadCount() const;
    bool HasCubeRewards() const;   // whether an unread story has a gift
    bool HasCompletedFirstLoad() const { return firstLoadCompleted; }
    // The HUD shows the button of the news once life has reached dry land, and only while there is something new.
    bool CallsForAttention() const;
    engine::Event<> OnChanged;   // the list, what is unread, or a gift has changed

    // Fetches the stories in the player's language, as soon as the player is logged in. If that fails, the old ones
    // stay.
    void CheckNews();
    bool IsChecking() const { return isChecking; }

    void MarkRead(const NewsItemData& story);
    static void LeaveTutorial();   // fetches the other stories

    // Calls `then` with none when the service doesn't say. Then the gift can't be claimed now, but perhaps later.
    static void ReadGiftState(const NewsItemData& story, engine::Owner owner,
                              std::function<void(std::optional<bool> isClaimed)> then);
    // The gift is paid also if the owner has gone meanwhile.
    void ClaimGiftCubes(const NewsItemData& story, engine::Owner owner, std::function<void(bool isPaid)> then);

    void OnCreate() override;
    void OnStart() override;

private:
    engine::Routine CheckSoon();
    engine::Routine CheckAfterLogin();
    void ConfirmLanguageAndLoad();
    void LoadNews();
    void List(const std::vector<TitleNewsItem>& items);

    std::vector<NewsItemData> newsItems;
    std::optional<engine::TimePoint> tutorialTime;   // the tutorial's story stays for the rest of the scene
    bool isInTutorial = false, isChecking = false, firstLoadCompleted = false;
};

}   // namespace game
