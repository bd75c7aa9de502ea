#pragma once

#include "achievements/rules/PlatformAchievements.h"
#include "engine/base/Time.h"

namespace game {

// What some platforms offer every game: a signed-in player, achievements, one saved game, and statistics of players.
// The Linux desktop has none. Answers come on the main thread, at once or later.
class GameServices : public AchievementService {
public:
    // The platform's service; null if it offers achievements only.
    static GameServices* Current() { return dynamic_cast<GameServices*>(PlatformAchievements::service->Get()); }

    virtual bool IsReachable() const { return true; }

    // --- The player

    enum class SignInStatus { Success, InternalError, Canceled };
    virtual void SignIn(std::function<void(SignInStatus)> done) = 0;
    void Authenticate(Done done) final {
        SignIn([done](SignInStatus status) { done(status == SignInStatus::Success); });
    }

    struct User {
        std::string name, id;
        std::string picture{};   // a sprite's path
    };
    virtual User LocalUser() const = 0;
    virtual void ShowAchievementsUI() = 0;

    // --- Saved games. Of copies that disagree the platform takes the one with the longest play time.

    enum class RequestStatus { Success, TimeoutError, InternalError, AuthenticationError, BadInputError };
    struct SavedGame {
        std::string filename, description;
        engine::Duration totalTimePlayed;
        engine::TimePoint lastModified;   // UTC
    };
    using Opened = std::function<void(RequestStatus, const SavedGame&)>;
    virtual void Open(const std::string& filename, Opened done) = 0;
    virtual void ReadBinaryData(const SavedGame& game, std::function<void(RequestStatus, const std::string&)> done) = 0;
    virtual void CommitUpdate(const SavedGame& updated, std::string bytes, Opened done) = 0;
    virtual void Delete(const SavedGame& game) = 0;

    // --- Statistics. Both operations may throw.

    struct PlayerEvent {
        std::string name, property;
        std::variant<int64_t, bool, std::string> value;
        bool operator==(const PlayerEvent&) const = default;
    };
    virtual void RecordEvent(const PlayerEvent& event) = 0;
    virtual void RequestEventsUpload() = 0;
};

}   // namespace game
