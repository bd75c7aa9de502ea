// The player's save: the comparison with its backups, and the last write before the program ends.

#include "core/GameScene.h"
#include "core/Room.h"
#include "save/SaveRestore.h"
#include "save/SaveWriter.h"

namespace game {

static void CompareWithBackups() {
    if (GameScene::IsMainSim()) SaveRestore::SafteyCheck();
}

static const RegisterRoom savesRoom("saves",
                                    {.close = [] { saveWriter().Finish(); }, .firstFrame = CompareWithBackups});

}   // namespace game
