#pragma once

#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"
#include "events/rules/EventSchedule.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/home/HomeLink.h"
#include "support/WholeGame.h"

namespace game {

// The whole game, for tests that need the home service.
class Online : public WholeGame {
protected:
    // Starts the rules, and waits for the login, the server's time and the global variables.
    void GoOnline() {
        OpenWithoutScene();
        PassUntil([] {
            return LteServer::ServerConnectedAndHasTime() &&
                   LteServer::state() != LteServer::EventServerState::SERVER_LOADING;
        });
    }

    // Gives the service this text in place of one of its files. Call it before the start.
    void ServeFile(const std::string& name, std::string_view text) {
        std::filesystem::path own = folder / "service";
        if (!std::filesystem::exists(own))
            std::filesystem::copy(engine::ContentFolder() / "service", own, std::filesystem::copy_options::recursive);
        std::filesystem::create_directories((own / name).parent_path());
        engine::WriteFile(own / name, text);
        HomeLink::contentFolder = own;
    }

    // From now on, requests whose name contains `part` have this trouble. All others succeed.
    static void Trouble(std::string part, HomeLink::Trouble trouble) {
        *HomeLink::trouble = [=](std::string_view name) {
            return name.find(part) != name.npos ? trouble : HomeLink::Trouble();
        };
    }
    static void EndTrouble() { *HomeLink::trouble = nullptr; }
    static constexpr HomeLink::Trouble SILENCE = {.delay = engine::Duration::Seconds(1e9)};
};

// Collects the answers of the backend.
template <class Result>
struct Received {
    std::vector<Result> results;
    std::vector<BackendError> errors;

    operator Answer<Result>() {
        return {engine::NOBODY, [this](const Result& result) { results.push_back(result); },
                [this](const BackendError& error) { errors.push_back(error); }};
    }
};

}   // namespace game
