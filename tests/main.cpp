#include <gmock/gmock.h>

#include <cstdlib>
#include <ctime>

#include "engine/base/Clocks.h"
#include "engine/base/Random.h"
#include "engine/system/Application.h"
#include "support/NewRun.h"

// Graphics drivers keep memory to the end and are unloaded before the leaks are counted.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\nleak:libLLVM\nleak:_dri.so\n"; }

namespace {

// Every test finds the program as it is at its start, whatever the one before it did. It has the same luck and the
// same date in every run, and no time passes but what it lets pass.
class NewRun : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        engine::random().Seed(1);
        clock.emplace();
    }
    void OnTestEnd(const testing::TestInfo&) override {
        game::BeginNewRun();
        clock.reset();
        engine::application().dataFolder.clear();
    }

    std::optional<engine::FakeClocks> clock;
};

}   // namespace

int main(int argc, char** argv) {
    setenv("TZ", "UTC0", true);   // local dates are the same on every machine
    tzset();
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new NewRun);
    return RUN_ALL_TESTS();
}
