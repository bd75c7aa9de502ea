#pragma once

#include "core/Singleton.h"
#include "engine/base/Lasting.h"
#include "online/rules/backend/BackendTypes.h"
#include "online/rules/backend/ServiceRequestRecovery.h"

namespace game {

// Logs the player in with the secret id that their save holds, keeps trying until that works, and logs in again when
// the session is lost. After each login it fetches the records below.
class BackendLogin : public Singleton<BackendLogin> {
public:
    static bool IsLoggedIn() { return isLoggedIn; }
    static const std::string& playerId() { return logInResults->PlayerId; }   // "" before the first login
    inline static engine::Lasting<LoginResult> logInResults;
    inline static engine::Event<const LoginResult&> OnLoggedIn;

    static const std::string& DeviceId();   // a random id, kept in the data folder

    // One of the two is called once: after the next login, or the next attempt that fails.
    static void ReAuthenticateSession(std::function<void(const LoginResult&)> onSuccess,
                                      std::function<void()> onFailure);
    static void RecoverAuthentication();

    static void LogOut();   // holds until the services are started again
    // Deletes all that the backend has of the player, and logs out if that worked.
    static void DeletePlayer(Answer<EmptyResponse> answer = {});
    // What support needs to know of the player: their address, if they have typed one, and their system.
    static TextsByKey SupportDetails();
    static void SavePlayerEmail();   // sends these details

    // --- Copies of the backend's records

    static constexpr engine::TimePoint NO_TIME = engine::TimePoint::UnixSeconds(0);
    inline static engine::Lasting<engine::TimePoint> ServerUtcNow = NO_TIME;   // the time of the last answer
    static void GetServerUtcNow();

    inline static engine::Lasting<TextsByKey> titleData;
    static void ClientGetTitleData();

    inline static engine::Lasting<FriendInfo> playerInfo;   // the player, as friends see them
    static void GetPlayerProfile();
    inline static engine::Event<> OnProfileRead;
    inline static engine::Event<> OnDebugAllowed;   // the player's data has the key of a tester

    void OnStart() override;
    void OnFrame() override;

    // --- For tests and tools

    static void UnlinkStoreAccount();

private:
    struct Waiter {
        std::function<void(const LoginResult&)> onSuccess;
        std::function<void()> onFailure;
    };

    void TryRecoverLogin();
    void BeginLogin();
    void LinkNewGuid();
    void CompleteLoginWithMyGUID();
    template <class Request>
    void SendLoginRequest(Request request, std::function<void(const typename Request::Result&)> onSuccess);
    void OnLoginSuccess(const LoginResult& result);
    void OnLoginFailure(const BackendError& error);
    void ApplyLoginProfile(const LoginResult& result);
    engine::Routine AfterLogin();
    engine::Routine PingUTCWorldTime();
    static void CheckDebugVariable();

    inline static engine::Lasting<bool> isLoggedIn = false;
    ServiceRequestRecovery loginRequest{30, 5, 30};
    bool loginRecoveryRequested = false;
    bool recoveringSession = false;   // while this is on, a login makes no new account
    int loginAttemptsCounter = 0;     // failures in a row
    std::vector<Waiter> waiters;
    engine::RoutineHandle timerRoutine;
};

}   // namespace game
