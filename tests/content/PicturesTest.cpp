#include <gtest/gtest.h>

#include "engine/pictures/Sprite.h"
#include "items/ItemInfo.h"
#include "items/ItemRegistration.h"

using namespace game;

TEST(Pictures, ShowAllThatPlayersSee) {
    for (SimulationOrigin simulation :
         {SimulationOrigin::MainSimulation, SimulationOrigin::Dinosaurs, SimulationOrigin::Beyond}) {
        SCOPED_TRACE(engine::NameOf(simulation));
        RegisterItems(simulation);
        for (const auto& [id, item] : ItemInfo::items()) {
            bool isSeen = item->nodeType != NodeType::NONE || item->category == CategoryType::ACHIEVEMENT ||
                          item->category == CategoryType::STORE;
            if (isSeen) EXPECT_NE(item->icon(), engine::FindInlineSprite("missing")) << id << " has no picture";
        }
    }
}
