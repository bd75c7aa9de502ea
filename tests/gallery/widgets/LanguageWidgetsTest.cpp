#include "gallery/widgets/LanguageWidgets.h"

#include "support/looks/Speaking.h"

using namespace game;

TEST(TranslationNotifier, TellsOfASwitchAtOnceOrWhenItIsAsked) {
    Speaking player("en");
    TranslationNotifier atOnce, asked;
    asked.bNeedTick = true;
    int told = 0, toldWhenAsked = 0;
    atOnce.Listeners.Connect([&] { ++told; });
    asked.Listeners.Connect([&] { ++toldWhenAsked; });
    for (TranslationNotifier* notifier : {&atOnce, &asked}) notifier->SetupNotifier();
    EXPECT_EQ(told, 1) << "builds the first texts";

    player.Switch("fr");
    player.Switch("de");
    EXPECT_EQ(told, 3);
    EXPECT_EQ(toldWhenAsked, 0);
    for (int frame = 0; frame < 2; ++frame) asked.Update();
    EXPECT_EQ(toldWhenAsked, 1);

    atOnce.DestroyNotifier();
    player.Switch("en");
    EXPECT_EQ(told, 3);
}
