/*
 * Checks when a mesh is read and let go of, by counting the readings and moving the clock by hand.
 */
#include "engine/render/CloseUp.h"

#include <gtest/gtest.h>

#include "engine/base/Clocks.h"
#include "engine/render/Mesh.h"

using namespace engine;

TEST(CloseUp, IsReadWhenSomebodyComesAndGoesWhenAllHaveLeft) {
    // Watches the mesh without keeping it alive.
    std::weak_ptr<const Mesh> box;
    int readings = 0;
    CloseUp near([&] {
        ++readings;
        std::shared_ptr<const Mesh> made = MakeBox();
        box = made;
        return made;
    });
    CloseUp other([] { return MakeBox(); }), next([] { return MakeBox(); });
    ASSERT_TRUE(near.Find());
    EXPECT_EQ(near.Find(), box.lock().get());

    // The box outlasts a pause of 9 but not one of 11. It is let go of when another close-up is
    // looked for.
    clocks().PassFrame(9);
    other.Find();
    EXPECT_FALSE(box.expired()) << "somebody may come back";
    clocks().PassFrame(2);
    next.Find();
    EXPECT_TRUE(box.expired());
    EXPECT_TRUE(near.Find());
    EXPECT_EQ(readings, 2);
}

TEST(CloseUp, ThatCannotBeReadIsTriedOnce) {
    int readings = 0;
    CloseUp damaged([&] { return ++readings, nullptr; });
    for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(damaged.Find());
    EXPECT_EQ(readings, 1);
}
