/*
 * Checks objects that are polled for changes of language or notation, and helpers that act once a
 * frame or undo earlier setup. For the notifiers, Update reports a change and consumes it, while
 * peeking leaves it standing. Each notifier remembers by itself what it has seen, so several can
 * report the same change. The tests of frames install FakeClocks, and a new frame begins for them
 * when PassFrame is called.
 */
#include "core/ChangeNotifiers.h"

#include <gmock/gmock.h>

#include "core/InitializationTracker.h"
#include "engine/base/Log.h"
#include "support/looks/Speaking.h"

using namespace Tarn::Util;

TEST(ChangeNotifiers, ReportTheFirstChangeAndEachOneThatConcernsThem) {
    Speaking language("en");
    LightweightNotationChangeNotifier notation;
    LightweightTranslationNotifier translation;
    LightweightCacheInvalidator all, languageOnly(LightweightCacheInvalidator::InvalidateOnLanguageChange),
        notationOnly(LightweightCacheInvalidator::InvalidateOnNotationChange);
    // Each call polls the five once and consumes what they report. Elements in braces are
    // evaluated from left to right, so the results stand in the order written.
    auto updates = [&] {
        return std::array{notation.Update(), translation.Update(), all.Update(), languageOnly.Update(),
                          notationOnly.Update()};
    };
    EXPECT_TRUE(notation.PeekHasChanged() && notation.PeekHasChanged());
    EXPECT_THAT(updates(), testing::ElementsAre(true, true, true, true, true));
    EXPECT_THAT(updates(), testing::ElementsAre(false, false, false, false, false));
    // Two changes between polls are reported as one.
    LightweightNotationChangeNotifier::InvalidateNotation();
    LightweightNotationChangeNotifier::InvalidateNotation();
    EXPECT_THAT(updates(), testing::ElementsAre(true, false, true, false, true));
    language.Switch("de");
    EXPECT_THAT(updates(), testing::ElementsAre(false, true, true, true, false));
    EXPECT_THAT(updates(), testing::ElementsAre(false, false, false, false, false));
}

TEST(ChangeNotifiers, OnlyTheOwnerOfASharedOneConsumes) {
    LightweightNotationChangeNotifier shared;
    // The borrower looks at the shared notifier, while the owner has one of its own. Consuming
    // through the borrower leaves the change standing, so it still answers true until
    // shared.Update() takes it.
    Invalidator borrower(&shared), owner;
    borrower.TryConsume();
    owner.TryConsume();
    EXPECT_TRUE(borrower.Peek());
    EXPECT_TRUE(borrower.Consume() && borrower.Consume());
    EXPECT_FALSE(owner.Peek());
    shared.Update();
    EXPECT_FALSE(borrower.Peek());
}

TEST(FrameTrigger, FiresOnceAFrame) {
    engine::FakeClocks clock;
    FrameTrigger trigger;
    EXPECT_TRUE(trigger.TryTrigger());
    EXPECT_FALSE(trigger.TryTrigger());
    engine::clocks().PassFrame(0.01);
    // CheckOnly does not use up the frame's one firing, so the call after it still succeeds.
    EXPECT_TRUE(trigger.CheckOnly());
    EXPECT_EQ(trigger.TryTriggerAndGetFrame(), std::pair(true, engine::clocks().FrameCount() - 1));
}

TEST(CacherManager, PrintsOnceAFrame) {
    engine::FakeClocks clock;
    engine::LogWatch log;
    CacherManager::OnChange();
    CacherManager::TryPrintStats();
    CacherManager::OnChange();
    CacherManager::TryPrintStats();
    engine::clocks().PassFrame(0.01);
    CacherManager::TryPrintStats();
    engine::clocks().PassFrame(0.01);
    CacherManager::TryPrintStats();
    // Four calls spread over three frames leave two lines.
    EXPECT_EQ(log.Count("numChanges this frame"), 2);
}

TEST(InitializationTracker, UndoesEverythingInOrder) {
    using namespace Quill::Util;
    // Static, because member functions of a local struct cannot use the automatic variables of the
    // test.
    static std::string said;
    struct Part : engine::Mortal, IInit {
        explicit Part(char name, bool fails = false) : name(name), fails(fails) {}
        void Init() override { said += name; }
        void Cleanup() override {
            // The letter is added before the throw, so the text shows that the cleanup was reached
            // even when it fails.
            said += char(std::toupper(name));
            if (fails) throw std::runtime_error("broken");
        }
        char name;
        bool fails;
    };
    engine::LogWatch log;
    engine::Event<int> event;
    Part a('a', true), b('b'), c('c');
    auto gone = std::make_unique<Part>('d');
    InitializationTracker tracker;
    for (Part* part : {&a, gone.get(), &b, &c}) tracker.InitObject(part);
    tracker.InitObject(nullptr);
    tracker.AddTrackedListener(event, [](int number) { said += std::to_string(number); });
    event.Raise(1);
    tracker.CleanupObject(&c);
    gone.reset();
    tracker.CleanupAll();
    event.Raise(2);
    tracker.CleanupAll();
    // Setup gives "adbc" and the event "1". Cleaning c alone adds "C", then CleanupAll adds "A"
    // and "B" in the order of setup. It passes over the destroyed d, carries on after the
    // exception from a, and drops the listener, so the second event and the second CleanupAll add
    // nothing.
    EXPECT_EQ(said, "adbc1CAB");
    EXPECT_EQ(log.Count("broken"), 1);
}
