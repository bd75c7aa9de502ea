#include "events/captions/EventCaption.h"

#include <gmock/gmock.h>

#include "engine/system/DataFile.h"
#include "engine/text/TextRenderer.h"
#include "support/worlds/InEvent.h"
#include "text/Localization.h"

using namespace engine;
using testing::HasSubstr;

namespace game {
namespace {

class EventCaptions : public InEvent {
protected:
    void SetUp() override { OpenScene("test"); }
    void TearDown() override { localization().Reset(); }

    TextRenderer& Add(std::string_view rows) {
        DataFile file = DataFile::Parse(rows, "captions.txt");
        SceneObject& caption = EventCaption::AddTo(world().Active().Add("board"), CaptionRow::Read(file.Nodes()[0]), 1);
        Pass(0.1);
        return *caption.GetInChildren<TextRenderer>();
    }
};

TEST_F(EventCaptions, PutAnIconBelowOnlyIfItWouldFollowWordsOnALaterLine) {
    struct Case {
        const char* words;
        bool isBelow;
        float moved;
    };
    localization().Set("event_tutorial_it", "");
    TextRenderer& label = Add("caption a\n\tearn it EmojiTwo_45\n\toffset 2 3\n");
    auto& layout = *label.Get<EventTutorialCaptionLayout>();
    for (auto [words, isBelow, moved] : {Case{"One line", false, 0},
                                         {"One\nand two", true, 0},
                                         {"One\ntwo\nand three", true, 2},
                                         {"Three\nlines\nagain", true, 2},
                                         {"The icon is alone\n", false, 0}}) {
        SCOPED_TRACE(words);
        localization().Set("event_tutorial_it", words);
        localization().OnLanguageChanged.Raise();
        Frame();
        EXPECT_EQ(layout.IsIconBelow(), isBelow);
        EXPECT_EQ(label.object().Position().y, moved);
        EXPECT_EQ(label.Text().find("<size=80><sprite") == std::string::npos, isBelow);
        if (!isBelow) continue;
        Rect text = label.Layout().Bounds(), icon = layout.SeparateIcon()->Layout().Bounds();
        Vector2 place(layout.SeparateIcon()->object().Position());
        EXPECT_NEAR(place.x + icon.Center().x, text.Center().x, 0.01);
        EXPECT_LT(place.y + icon.max.y, text.min.y);
    }

    LocalizedEventTutorialText::SetEarn(label, "it", "<sprite name=EmojiTwo_45>", 80, false);
    layout.SetSeparatedOffset({0, 2, 0}, 3);
    EXPECT_FALSE(layout.IsPending()) << "nothing has changed";
}

TEST_F(EventCaptions, InAGardenEndNoLowerThanOneLineWould) {
    localization().Set("event_tutorial_it", "One\ntwo\nand three");
    CaptionRow row{.words = {"it", "EmojiTwo_45"}, .growsUpwards = true};
    SceneObject& caption = EventCaption::AddTo(world().Active().Add("board"), row, 1);
    Pass(0.1);
    TextRenderer& icon = *caption.GetInChildren<EventTutorialCaptionLayout>()->SeparateIcon();
    float lowest = icon.object().WorldPosition().y + icon.Layout().Bounds().min.y * caption.Child(0).Scale().y;
    EXPECT_NEAR(lowest, -1.2, 0.3);
}

TEST_F(EventCaptions, FollowTheirRows) {
    namespace Words = LocalizedEventTutorialText;
    localization().Set("event_tutorial_it", "Make {0}{2}it{3}{1}");
    localization().Set("event_tutorial_more", "More");
    EXPECT_EQ(Words::EarnCaption("it", true), "Make <color=#c4cfd6ff><b>it</b></color>") << "the light of the event";
    EXPECT_EQ(Add("caption a\n\tearn it EmojiTwo_45\n\tsize 60\n").Text(),
              Words::Earn("it", "<sprite name=EmojiTwo_45>", 60, false));
    EXPECT_EQ(Add("caption a\n\tpush EmojiTwo_47\n").Text(), Words::Push("<sprite name=EmojiTwo_47>"));
    EXPECT_EQ(Add("caption a\n\tyellow w_ok\n").Text(), "<color=#c4cfd6ff>OK</color>");

    TextRenderer& label =
        Add("caption a\n\tearn it 1\n\tswitch stat_ascend it 2\n\tswitch stat_times_charged more EmojiTwo_49\n");
    Item("stat_ascend").SetOwned(1);
    Item("stat_times_charged").SetOwned(1);
    Pass(0.1);
    EXPECT_THAT(label.Text(), HasSubstr("More <size=80><sprite name=EmojiTwo_49>")) << "the last switch wins";
}

}   // namespace
}   // namespace game
