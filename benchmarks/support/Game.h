#pragma once

#include <unistd.h>

#include "core/Room.h"
#include "engine/base/Lasting.h"
#include "engine/system/Application.h"
#include "engine/system/Loop.h"
#include "engine/system/Preferences.h"
#include "game/GameControllerBase.h"
#include "game/Preloader.h"
#include "items/ItemInfo.h"
#include "tree/camera/CameraHandler.h"
#include "tree/views/GameView.h"
#include "tutorial/rules/ShowsTutorials.h"

namespace game {

constexpr double FRAME = 1.0 / 60;

// A simulation without a window, on a data folder of its own.
class Game {
public:
    explicit Game(std::string_view scene = "main", bool withTutorials = false) {
        showsTutorials = withTutorials;
        engine::application().dataFolder = folder;
        std::filesystem::create_directories(folder);
        engine::preferences().SetInt("FirstRun", 1);
        Rooms::Open();
        Preloader::bLoadComplete = false;
        engine::world().Load(scene);
        while (!Preloader::IsSceneReady() || !Preloader::bLoadComplete) engine::loop().RunFrame(FRAME);
    }
    ~Game() {
        engine::world().UnloadAll();
        Rooms::Close();
        std::filesystem::remove_all(folder);
        engine::LastingBase::ResetAll();   // the next game's service doesn't know this one's player
    }

    // Gives the player everything, so that the whole tree is in sight and grows.
    void ShowEverything() {
        for (auto& [id, item] : ItemInfo::items()) {
            if (item->category != CategoryType::STAT && !item->IsErrorItem())
                item->SetOwned(item->IsGenerator() ? 30 : 1);
        }
        engine::loop().RunFrame(FRAME);
        SceneController& controller = *GameController::instance();
        controller.LoadView(GameViewID::TREE);
        GameView& tree = *controller.GetView(GameViewID::TREE);
        GameController::camHandler->PlaceAt({155, 50, 0});
        tree.SetFovLimits(10, 120);
        GameController::camHandler->SetZoom(115);
        for (int i = 0; i < 120; ++i) engine::loop().RunFrame(FRAME);
    }

private:
    std::filesystem::path folder =
        fmt::format("{}/deep-time-bench-{}", std::filesystem::temp_directory_path().string(), getpid());
};

}   // namespace game
