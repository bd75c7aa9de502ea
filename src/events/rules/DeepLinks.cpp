#include "events/rules/DeepLinks.h"

#include <thread>

#include "engine/base/EnumNames.h"
#include "engine/base/Text.h"
#include "engine/system/Application.h"
#include "engine/system/Files.h"
#include "events/rules/EventSchedule.h"

namespace game::DeepLinks {

using namespace engine;

namespace {

constexpr uintmax_t LONGEST_LINK = 200;

Lasting<std::string> linkAtStart;                 // kept until the events are known
Lasting<std::optional<std::string>> deepLinkID;   // the event whose panel is to open; "" for the current one

std::filesystem::path Letterbox() { return application().dataFolder / "link"; }

}   // namespace

std::string ParseDeepLink(std::string_view url) {
    if (url.starts_with(SCHEME)) url.remove_prefix(SCHEME.size());
    if (url.ends_with('/')) url.remove_suffix(1);   // some browsers add a slash
    if (url.empty()) return "";
    const std::vector<LTEData>& events = *LteServer::masterLteData;
    auto other = std::ranges::find(events, url, &LTEData::linkWord);
    if (other != events.end()) return other->LTE_Name;
    std::optional<LteServer::EventId> id = MemberNamed<LteServer::EventId>(url);
    return LteServer::FindData(url) || (id && NameOf(*id) == url) ? std::string(url) : "";
}

void OpenedAtStart(std::string url) { linkAtStart = std::move(url); }
void OpenedFromDeepLink(std::string_view url) { *deepLinkID = ParseDeepLink(url); }

bool HandOver() { return WriteFile(Letterbox(), linkAtStart->substr(0, LONGEST_LINK)); }

bool WaitUntilTaken() {
    constexpr int PATIENCE = 100;   // tenths of a second: the game may be starting itself
    std::error_code none;
    for (int i = 0; i < PATIENCE && std::filesystem::exists(Letterbox(), none); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return !std::filesystem::remove(Letterbox(), none);
}

bool LookForHandedOver() {
    std::error_code none;
    uintmax_t size = std::filesystem::file_size(Letterbox(), none);
    if (none) return false;
    std::string url = size <= LONGEST_LINK ? ReadFile(Letterbox()).value_or("") : "";
    if (!std::filesystem::remove(Letterbox(), none)) return false;
    if (!url.empty()) OpenedFromDeepLink(url);
    return true;
}

std::optional<LteServerData> TakeDue() {
    if (std::string id = ParseDeepLink(std::exchange(*linkAtStart, "")); !id.empty()) *deepLinkID = id;
    if (!*deepLinkID || !LteServer::ServerConnectedAndHasTime() || !LteServer::lte()) return {};
    std::string id = *std::exchange(*deepLinkID, std::nullopt);
    const auto &active = LteServer::activeEventDatas(), &upcoming = LteServer::upcomingEventDatas();
    if (auto last = std::ranges::find(active.rbegin(), active.rend(), id, &LteServerData::id); last != active.rend())
        return *last;
    auto first = std::ranges::find(upcoming, id, &LteServerData::id);
    return first != upcoming.end() ? *first : *LteServer::lte();
}

}   // namespace game::DeepLinks
