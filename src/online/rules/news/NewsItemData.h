#pragma once

#include "engine/base/Time.h"

namespace game {

struct TitleNewsItem;

// One story of the news.
struct NewsItemData {
    static constexpr const char* NEWS_VIEWED_KEY = "news_viewed";
    static constexpr const char* THIS_PLATFORM = "linux";

    std::string NewsId, Title;
    std::string Body;   // may hold tags
    engine::TimePoint Timestamp = {};
    int gift_cubes = 0;   // Varadodiz, once for each account
    std::string url = {}, imageURL = {};
    std::string platform = "all";   // ignored if there is an audience
    // `audience` is "all", "beta" or "prod"; `device` is the platform that goes with it.
    std::string audience = {}, device = {};

    // None, with a line in the log, for a story that can't be read.
    static std::optional<NewsItemData> Read(const TitleNewsItem& item);

    bool IsMeantFor(bool isProduction) const;
    int GetCubeGiftCount() const { return std::max(gift_cubes, 0); }

    // This machine remembers which stories were viewed.
    bool HasBeenViewed() const;
    void SetViewed() const;
    bool ShowsGift() const { return gift_cubes > 0 && !HasBeenViewed(); }
    static bool WasGiftLeft(const std::string& id);   // whether the story was read without claiming its gift
    void SetGiftOpen(bool isOpen) const;

    // --- For tests and tools

    void ClearViewed() const;
};

}   // namespace game
