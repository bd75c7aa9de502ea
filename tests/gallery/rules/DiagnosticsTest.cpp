/*
 * Exercises the logging and profiling helpers, with a LogWatch to catch what they print and a fake
 * clock to move from frame to frame. Profile labels are read back through their report.
 */
#include "gallery/rules/Diagnostics.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

TEST(Diagnostics, CountPerFrameAndPerGroup) {
    using namespace Tarn::Util;
    engine::FakeClocks clock;
    engine::LogWatch log;
    FrameEventCounter counter("rebuilds", false, 1);
    // A frame's count is reported by the first event of a later frame. These three log nothing
    // until the clock moves on and the fourth is raised.
    for (int i = 0; i < 3; ++i) counter.RaiseEvent();
    EXPECT_EQ(log.Errors(), 0);
    engine::clocks().PassFrame(0.01);
    counter.RaiseEvent();
    EXPECT_EQ(log.Count("rebuilds: 3"), 1);

    StatTrackerGroup group("items");
    ReadWriteStats cost("cost"), income("income");
    // HideWrites drops the write part from the text of this one stat, while income still shows its
    // read count of 0.
    cost.HideWrites().IncrementRead();
    income.IncrementWrite();
    group.AddStat(cost);
    group.AddStat(income);
    EXPECT_EQ(group.GetText(), "items: \n\tcost: read=1\n\tincome: read=0, write=1\n");
    group.PrintStats();
    EXPECT_EQ(log.Count("income: read=0, write=1"), 1);
}

TEST(Diagnostics, LogTheWayHere) {
    engine::LogWatch log;
    Tarn::Util::DebugUtil::PrintStackTraceAsError("here");
    EXPECT_EQ(log.Count("here: \n"), 1);
    EXPECT_NE(Tarn::Util::DebugUtil::GetStackTrace(), "");
}

TEST(Diagnostics, MakeOneLabelForEachKey) {
    Tarn::Util::ProfileByKey<int> labels;
    // Labels are compared by address: the same key has to return the very same label.
    engine::ProfileLabel& first = labels.GetOrCreateMarker(1, "sharks");
    EXPECT_NE(&first, &labels.GetOrCreateMarker(2, "whales"));
    EXPECT_EQ(&first, &labels.GetOrCreateMarker(1, "sharks"));

    Tarn::Util::ProfileByKey<const std::type_info*> classes;
    engine::ProfileLabel::isOn = true;
    // AutoMarker has to cope with a null type as well. For a real one the label is the class name
    // without its namespace.
    for (const std::type_info* type : {&typeid(engine::LogWatch), static_cast<const std::type_info*>(nullptr)})
        classes.AutoMarker(type).Exit();
    // The switch is shared by the whole program, so it is turned off again for the tests that
    // follow.
    engine::ProfileLabel::isOn = false;
    EXPECT_NE(engine::ProfileLabel::Report().find("  LogWatch\n"), std::string::npos);
}
