/*
 * Turns news items of the backend into stories, decides which of them suit this platform and kind
 * of build, and remembers their state. A story's details are JSON inside the item's body. What was
 * viewed and which gifts are open are two separate lists of ids in the preferences, both kept
 * through IsIn and Store.
 */
#include "online/rules/news/NewsItemData.h"

#include "core/PlayerPrefsUtil.h"
#include "engine/net/Json.h"
#include "online/rules/backend/BackendTypes.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

std::string TextOr(const Json& member, std::string_view missing) {
    // Only null is replaced. An empty text stays empty, so a platform of "" matches no platform.
    return member.IsNull() ? std::string(missing) : member.Text();
}

constexpr const char* OPEN_GIFTS = "news_open_gifts";   // stories that were read without claiming their gifts

bool IsIn(const char* preference, const std::string& id) {
    // Whole ids are compared, so "12" isn't found in "112,7". An id must hold no comma, since that
    // divides the entries.
    return std::ranges::count(Split(PlayerPrefsUtil::GetString(preference), ','), id) > 0;
}

void Store(const char* preference, const std::string& id, bool isIn) {
    if (IsIn(preference, id) == isIn) return;
    std::vector<std::string> ids = Split(PlayerPrefsUtil::GetString(preference), ',');
    // Removing the id first keeps it from being listed twice. Empty entries go as well: "a,,b"
    // without "b" becomes "a".
    std::erase_if(ids, [&](const std::string& stored) { return stored.empty() || stored == id; });
    if (isIn) ids.push_back(id);
    PlayerPrefsUtil::SetString(preference, fmt::format("{}", fmt::join(ids, ",")));
    PlayerPrefsUtil::Save();
}

}   // namespace

// The handler covers the whole function, so a fault in one item yields none and the caller's loop
// goes on with the next.
std::optional<NewsItemData> NewsItemData::Read(const TitleNewsItem& item) try {
    if (item.Body.empty()) return {};
    if (item.Title.empty() || item.NewsId.empty()) throw JsonError("NewsItemData: Invalid news item data");
    std::optional<Json> parsed = Json::Parse(item.Body);
    if (!parsed) throw JsonError("its body is no JSON");
    const Json& body = *parsed;
    return NewsItemData{.NewsId = item.NewsId,
                        .Title = item.Title,
                        .Body = TextOr(body["body"], LocalizedUiText::Get("news_no_text")),
                        .Timestamp = item.Timestamp,
                        .gift_cubes = body["gift_cubes"].Int(),
                        .url = body["url"].Text(),
                        .imageURL = body["image"].Text(),
                        .platform = TextOr(body["platform"], "all"),
                        .audience = body["audience"].Text(),
                        .device = body["device"].Text()};
} catch (const JsonError& fault) {
    LogError("Skipping news item {}: {}", item.NewsId, fault.what());
    return {};
}

bool NewsItemData::IsMeantFor(bool isProduction) const {
    auto isHere = [](const std::string& name) { return name == "all" || name == THIS_PLATFORM; };
    if (audience.empty()) return isHere(platform);
    // With audience "beta" and device "linux" a story shows on Linux outside production. With an
    // empty device the platform doesn't matter.
    return (audience == "all" || audience == (isProduction ? "prod" : "beta")) && (device.empty() || isHere(device));
}

bool NewsItemData::HasBeenViewed() const { return IsIn(NEWS_VIEWED_KEY, NewsId); }
void NewsItemData::SetViewed() const { Store(NEWS_VIEWED_KEY, NewsId, true); }
void NewsItemData::ClearViewed() const { Store(NEWS_VIEWED_KEY, NewsId, false); }

bool NewsItemData::WasGiftLeft(const std::string& id) { return IsIn(OPEN_GIFTS, id); }
void NewsItemData::SetGiftOpen(bool isOpen) const { Store(OPEN_GIFTS, NewsId, isOpen); }

}   // namespace game
