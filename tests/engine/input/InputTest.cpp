#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

using namespace engine;

TEST(Input, EndsEverythingHeldWhenTheWindowLosesTheFocus) {
    Input input;
    input.Add({.kind = InputEvent::KeyDown, .key = Key::W});
    input.Add({.kind = InputEvent::PointerDown, .pointer = 0, .position = {3, 4}});
    input.BeginFrame();
    input.ReleaseAll();
    EXPECT_TRUE(input.WasReleased(Key::W));
    EXPECT_FALSE(input.IsDown(Key::W));
    EXPECT_TRUE(input.Touches().empty());
    ASSERT_EQ(input.Events().size(), 2u);
    EXPECT_EQ(input.Events()[1].position, Vector2(3, 4));
}

TEST(Input, KeysRememberWhatWasHeldWithThem) {
    Input input;
    for (auto kind : {InputEvent::KeyDown, InputEvent::KeyUp}) {
        input.Add({.kind = kind, .key = Key::LeftControl});
        input.Add({.kind = kind, .key = Key::C});
    }
    EXPECT_FALSE(input.IsDown(Key::LeftControl)) << "all within one slow frame";
    EXPECT_TRUE(input.Events()[1].withControl);
    EXPECT_FALSE(input.Events()[3].withControl);
}

TEST(Input, OpensWebPagesOnly) {
    LogWatch log;
    for (const char* url :
         {"file:///etc/passwd", "javascript:alert(1)", "", "--help", "https://a.example/ b", "HTTPS"}) {
        EXPECT_FALSE(OpenUrl(url)) << url;
    }
    EXPECT_EQ(log.Count("was not opened"), 6);
}
