#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/canvas/Canvas.h"
#include "gallery/widgets/SpareStatefulTexts.h"
#include "gallery/widgets/StatefulWidgets.h"
#include "support/Stage.h"
#include "support/looks/Speaking.h"
#include "ui/kit/Look.h"
#include "ui/kit/StatefulTexts.h"

using namespace engine;
using namespace Quill::UI::Stateful;

class StatefulWidgets : public Stage {
protected:
    template <class Widget, class Setup>
    Widget& Add(Setup setup) {
        return AddRect(canvas, "widget").object().Add<Widget>([&](Widget& widget) { setup(widget); });
    }

    Canvas& canvas = AddCanvas(scene, "canvas");
};

TEST_F(StatefulWidgets, ChangeOnlyWithTheirState) {
    auto& tinter = Add<StatefulImageTinter>([](StatefulImageTinter& widget) {
        widget.object().Add<Image>();
        widget.states = {{{0}, WHITE}, {{2}, BLACK}};
    });
    Frame();
    int changes = 0;
    bool wasOK = true;
    tinter.listeners.Connect(&tinter, [&](int, int, const std::string&, bool ok) { ++changes, wasOK = ok; });
    EXPECT_TRUE(tinter.SetState(2, "dark"));
    EXPECT_TRUE(tinter.SetState(2, "dark"));
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(tinter.SetState(2, "dark", true));
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(tinter.Get<Image>()->GetColor(), BLACK);

    LogWatch log;
    EXPECT_FALSE(tinter.SetState(7, "unknown"));
    EXPECT_FALSE(wasOK);
    EXPECT_EQ(tinter.GetCurrentState(), 7) << "it is the current state all the same";
    EXPECT_EQ(log.Count("failed to perform state transition 2 -> 7"), 1);
}

TEST_F(StatefulWidgets, AreToldByAForwarder) {
    auto& button = Add<StatefulButtonBase>([](StatefulButtonBase& widget) {
        widget.object().Add<engine::Button>();
        widget.states = {{{0}, true}, {{1}, false}};
    });
    auto& forwarder = Add<StateForwarder>([&](StateForwarder& widget) { widget.targets = {button}; });
    Frame();
    EXPECT_TRUE(forwarder.SetState(1));
    EXPECT_FALSE(button.Get<engine::Button>()->IsInteractable());

    LogWatch log;
    EXPECT_FALSE(forwarder.SetState(5)) << "its only target has no answer";
    auto& lonely = Add<StateForwarder>([](StateForwarder&) {});
    Frame();
    EXPECT_EQ(log.Count("no valid targets"), 1);
    EXPECT_FALSE(lonely.IsEnabled());
}

TEST_F(StatefulWidgets, ReportAStateThatIsThereTwice) {
    LogWatch log;
    Add<StatefulRectTransforms>([](StatefulRectTransforms& widget) { widget.states = {{{1}}, {{0}}, {{1}}}; });
    Frame();
    EXPECT_EQ(log.Count("Duplicate stateId: 1, in element 2"), 1);
}

TEST_F(StatefulWidgets, MoveAndHideRectangles) {
    CanvasRect& target = AddRect(canvas, "target").PlaceAt(BOTTOM_LEFT, {100, 100}, {40, 20});
    auto& widget = Add<StatefulRectTransforms>([&](StatefulRectTransforms& created) {
        created.autoDefault = false;
        created.states = {{{1}, {{.targetTransform = target, .setPosition = Vector2(0, 0), .positionMask = {1, 0}}}},
                          {{2}, {{.targetTransform = target, .setPosition = Vector2(90, 130), .modifyTopLeft = true}}},
                          {{3}, {{.targetTransform = target, .setGameObjectActive = false}}}};
    });
    Frame();
    float height = target.object().Position().y;
    widget.SetState(1);
    EXPECT_EQ(target.object().Position().x, 0);
    EXPECT_EQ(target.object().Position().y, height) << "the mask keeps it";

    target.PlaceAt(BOTTOM_LEFT, {100, 100}, {40, 20});
    widget.SetState(2);
    EXPECT_EQ(target.AreaOnCanvas().Size(), Vector2(50, 30)) << "right and lower edge stay";
    widget.SetState(3);
    EXPECT_FALSE(target.object().IsActive());
}

TEST_F(StatefulWidgets, TakeOneSizeFromAnotherState) {
    auto& widget = Add<StatefulLayoutElement>([](StatefulLayoutElement& created) {
        created.object().Add<LayoutElement>().SetPreferred({10, 10});
        created.states = {{{0}, {}, {}, {}, {.width = 50.0f}}, {{1}, 0}, {{2}, 9}};
    });
    widget.TryInitOnce();
    EXPECT_EQ(widget.Get<LayoutElement>()->Preferred(), Vector2(50, 10));
    widget.Get<LayoutElement>()->SetPreferred({10, 10});
    EXPECT_TRUE(widget.SetState(1));
    EXPECT_EQ(widget.Get<LayoutElement>()->Preferred(), Vector2(50, 10));
    LogWatch log;
    EXPECT_FALSE(widget.SetState(2)) << "there is no state 9";
}

TEST_F(StatefulWidgets, WriteTermsWithTheirNumbers) {
    Speaking english("en");
    game::localization().Set("price", "From {100} to {101}");
    game::localization().Set("price", "Von {100} bis {101}", "de");
    auto& widget = Add<StatefulText>([](StatefulText& created) {
        created.object().Add<Label>();
        created.replacements = {"5", "7"};
        created.states = {{{0}, WHITE, "price"}, {{1}, BLACK, "nobody wrote this"}};
    });
    Frame();
    Label& label = *widget.Get<Label>();
    EXPECT_EQ(label.Text(), "From 5 to 7");
    english.Switch("de");
    Frame();
    EXPECT_EQ(label.Text(), "Von 5 bis 7");

    LogWatch log;
    widget.SetState(1);
    EXPECT_EQ(label.Text(), "ERR: [de]: nobody wrote this");
    EXPECT_EQ(label.GetColor(), BLACK);
    widget.SetState(0);
    widget.SetState(1);
    EXPECT_EQ(log.Count("missing translation for key: nobody wrote this"), 1);
}

TEST_F(StatefulWidgets, FillPlaceholdersAgainAndAgain) {
    auto& widget = Add<StatefulCustomTextReplacer>([](StatefulCustomTextReplacer& created) {
        created.object().Add<Label>().SetText("{0} of {metabits}");
        created.rules = {{.replacements = {"three"}, .useMainReplacer = true}};
    });
    widget.TryInitOnce();
    int metabits = 10;
    widget.AssignTextConverter(
        [&](const std::string& text) { return ReplaceAll(text, "{metabits}", std::to_string(metabits)); });
    widget.SetState(1);
    EXPECT_EQ(widget.Get<Label>()->Text(), "three of 10");
    metabits = 20;
    widget.SetState(2);
    EXPECT_EQ(widget.Get<Label>()->Text(), "three of 20");
    widget.rules[0].disabled = true;
    widget.SetState(3);
    EXPECT_EQ(widget.Get<Label>()->Text(), "{0} of 20") << "without rules there is only the screen's converter";
    widget.Get<Label>()->SetText("{metabits}!");
    widget.SetState(4);
    EXPECT_EQ(widget.Get<Label>()->Text(), "20!") << "a new text is a new template";
}
