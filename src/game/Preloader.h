#pragma once

namespace game {

// The screen that the game starts with, and what it and every change of scene wait for.
class Preloader {
public:
    inline static bool bLoadComplete = false;     // the main tree stands
    inline static bool bStartViewReady = false;   // the player sees the first view

    static bool IsSceneReady() { return bLoadComplete || bStartViewReady; }
};

}   // namespace game
