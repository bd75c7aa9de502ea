#include "engine/base/FreePlace.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(FreePlace, LiesBesideWhatIsTakenAndWithinWhatIsAllowed) {
    constexpr Rect ROOM{{0, 0}, {100, 50}};
    struct {
        const char* name;
        std::vector<Rect> taken;
        Vector2 place;
    } cases[]{
        {"nothing is in the way", {{{60, 10}, {70, 20}}}, {50, 10}},
        {"to the nearer side", {{{30, 0}, {55, 50}}}, {55, 10}},
        {"into the corner between two", {{{40, -9}, {90, 20}}, {{0, 5}, {60, 26}}}, {40, 5}},
        {"not out of the room", {{{45, -1}, {101, 40}}, {{10, -1}, {46, 60}}}, {50, 40}},
        {"where nothing is free", {{{-1, -1}, {101, 51}}}, {50, 10}},
    };
    EXPECT_LT(glm::distance(NearestFreePlace({120, 10}, ROOM, {}), {100, 10}), 0.1f) << "from outside the room";
    for (const auto& [name, taken, place] : cases)
        EXPECT_LT(glm::distance(NearestFreePlace({50, 10}, ROOM, taken), place), 0.1f) << name;
}

}   // namespace
}   // namespace engine
