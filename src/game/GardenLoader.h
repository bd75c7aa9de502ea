#pragma once

#include "core/GameViewID.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {

// Brings the gardens into the main simulation while it runs: one after the other, without a hitch, and some only when
// an item has opened them.
class GardenLoader final : public engine::Component {
public:
    struct Garden {
        GameViewID gardenId;
        const char* path;                  // of its template
        const char* loadOnKey = "";        // the item that opens it; "" for one that is open from the start
        const char* preventLoadAch = "";   // once this is reached, nobody goes there any more
    };
    static std::span<const Garden> GardenLoadOrder();

    // Everything that comes before them is there.
    void InitiateGardenLoad();
    // Somebody wants to go there: it comes next. False for one that is closed, and for what is no garden.
    bool Want(GameViewID id);
    void LoadGardenNow(GameViewID id);

    engine::Event<engine::SceneObject&> OnGardenLoaded;

    void OnCreate() override;

private:
    void QueueGardenLoad(const Garden& garden, bool prioritize);
    engine::Routine LoadQueuedGardens();
    void Load(const Garden& garden);

    std::vector<const Garden*> gardenLoadQueue;   // the first is next
    std::set<GameViewID> loaded;
    engine::RoutineHandle loading;
};

}   // namespace game
