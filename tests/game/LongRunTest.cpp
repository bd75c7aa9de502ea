#include <bitset>

#include "core/GameController.h"
#include "engine/base/EnumNames.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "save/SaveFileIO.h"
#include "support/files/KeptSaves.h"
#include "support/worlds/InEvent.h"

namespace game {
namespace {

using namespace engine;

// A game that is left open for weeks, in one of its scenes.
class LongRun : public InEvent, public testing::WithParamInterface<SimulationOrigin> {
protected:
    static constexpr int FRAMES = 60;

    // How an object moves within a second.
    struct Motion {
        Matrix place{0};
        Vector4 extent{0};   // some things move only in what they draw
        std::bitset<FRAMES> moves{};

        bool IsSteady() const { return moves.all(); }
        size_t Departures() const { return (moves & ~(moves << 1)).count(); }
    };
    using Motions = std::map<const SceneObject*, Motion>;

    // Somebody who has come far owns every other thing. What they lack floats.
    void OpenWithManyThings() {
        copy_file(KeptSaves().front(), SaveFileIO::GetSaveSlotFilename(0));
        bool isEvent = GetParam() == SimulationOrigin::Event;
        isEvent ? StartRules("tea") : OpenWithoutScene(GetParam());
        for (const char* rank : {"stat_beyond_rank", "stat_dino_rank"}) Item(rank).SetOwned(9);
        bool isOwned = false;
        for (const auto& [id, item] : ItemInfo::items()) {
            if (!item->IsGenerator() && item->category != CategoryType::UPGRADE) continue;
            item->didShowCutscene = true;
            isOwned = !isOwned;
            if (isOwned) item->SetOwned(1);
        }
        SaveSystem::SaveGameAndWait();
        isEvent ? KillAndEnter() : Kill();
        isEvent ? Open("EventGame") : Open(GetParam());
    }

    static void Look(const SceneObject& object, int frame, Motions& motions) {
        if (!object.IsActive()) return;
        const auto* flat = object.Get<FlatRenderer>();
        Motion& motion = motions[&object];
        Matrix place = object.LocalMatrix();
        Vector4 extent = flat ? flat->Extent() : Vector4(0);
        if (frame >= 0) motion.moves[size_t(frame)] = place != motion.place || extent != motion.extent;
        motion.place = place;
        motion.extent = extent;
        for (const auto& child : object.Children()) Look(*child, frame, motions);
    }
    Motions Watch() {
        Motions motions;
        for (int frame = -1; frame < FRAMES; ++frame, Frame())
            for (const auto& object : world().Active().Objects()) Look(*object, frame, motions);
        return motions;
    }
};

INSTANTIATE_TEST_SUITE_P(, LongRun, testing::ValuesIn(SIMULATIONS),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

TEST_P(LongRun, StaysInMotion) {
    OpenWithManyThings();
    for (int view = 0; view <= int(GameViewID::GARDEN_MOON); ++view) {
        if (!GameController::GetView(GameViewID(view))) continue;
        GameController::LoadView(GameViewID(view));
        Pass(5, 0.1);
        Motions before = Watch();
        clocks().PassFrame(30 * 86'400);
        for (const auto& [object, motion] : Watch()) {
            if (before[object].IsSteady())
                EXPECT_LE(motion.Departures(), 3) << object->name << " jerks in " << NameOf(GameViewID(view));
        }
    }
}

}   // namespace
}   // namespace game
