#include "social/rules/profile/OwnProfile.h"

#include "core/PlayerPrefsUtil.h"
#include "level/rules/PlayerLevel.h"
#include "online/rules/backend/BackendGateway.h"
#include "online/rules/backend/PlayerStatistics.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/PlayerNames.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/LocalizedUiText.h"

namespace game {

using namespace engine;

namespace {

// The colours that each player has chosen in this run; the local copy of the statistics has only older ones.
Lasting<std::map<std::pair<std::string, std::string>, int>> chosenColors;
std::pair<std::string, std::string> KeyOf(std::string_view stat) {
    return {BackendLogin::playerId(), std::string(stat)};
}

// The level board carries name and picture in the player's entry.
void ShowOnLevelBoard() { PlayerLevel::SavePlayerLevelToBackend(); }

}   // namespace

void OwnProfile::UpdatePlayerName(std::string name, NameRefusal onError) {
    if (!BackendGateway::IsClientLoggedIn()) return;
    auto accepted = [name](const EmptyResponse&) {
        PlayerPrefsUtil::SetString(HighScore::kPlayerName, name);
        HighScore::playerInfo().TitleDisplayName = HighScore::playerInfo().Profile.DisplayName = name;
        ShowOnLevelBoard();
        OnNameChanged.Raise();
    };
    auto refused = [onError](const BackendError& error) {
        bool isTaken = error.Error == BackendErrorCode::NameNotAvailable;
        std::string message =
            isTaken ? LocalizedUiText::Get("backend_error_NameNotAvailable") : error.GenerateErrorReport();
        onError ? onError(message, isTaken) : OnNameRefused.Raise(message);
    };
    BackendGateway::UpdateUserTitleDisplayName({.DisplayName = name}, {NOBODY, accepted, refused});
}

void OwnProfile::UpdatePlayerAvatarUrl(std::string_view url) {
    if (!BackendGateway::IsClientLoggedIn()) return;
    std::string id = ProfileIconManager::CanonicalizeAvatarValue(url);
    if (id.empty()) return LogWarning("Refusing to publish unknown avatar value '{}'", url);
    auto accepted = [id](const EmptyResponse&) {
        PlayerPrefsUtil::SetString(HighScore::kPlayerAvatarUrl, id);
        HighScore::playerInfo().Profile.AvatarUrl = id;
        ShowOnLevelBoard();
        OnAvatarAccepted.Raise();
    };
    BackendGateway::UpdateAvatarUrl({.ImageUrl = id},
                                    {NOBODY, accepted, [](const BackendError& error) { OnError.Raise(error); }});
}

void OwnProfile::UpdatePlayerProfileColor(int hexInt, std::string_view stat) {
    if (!BackendGateway::IsClientLoggedIn()) return;
    if (stat != STAT_COLOR_MAIN && stat != STAT_COLOR_ALT) return LogError("Invalid stat for color update: {}", stat);
    ColorOwnCard(hexInt, stat);
    PlayerStatistics::LogHighScoreStatistic(std::string(stat), hexInt);
}

void OwnProfile::ColorOwnCard(int hexInt, std::string_view stat) {
    (*chosenColors)[KeyOf(stat)] = hexInt;
    PlayerStatistics::SetLocalStatValueByName(stat, hexInt);
}

std::string OwnProfile::ShownName(std::string_view name) {
    return HighScore::IsChosen(name) ? PlayerNames::Shown(name) : LocalizedUiText::Get("a_new_name");
}

std::optional<int> OwnProfile::ColorValue(std::string_view stat) {
    if (auto chosen = chosenColors->find(KeyOf(stat)); chosen != chosenColors->end()) return chosen->second;
    const StatisticValue* known = PlayerStatistics::FindStatByName(stat);
    return known ? std::optional(known->Value) : std::nullopt;
}

}   // namespace game
