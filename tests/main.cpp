#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "support/NewRun.h"

// Graphics drivers keep memory to the end and are unloaded before the leaks are counted.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\nleak:libLLVM\nleak:_dri.so\n"; }

namespace {

// Every test finds the program as it is at its start, whatever the one before it did, and has the same luck in
// every run.
class NewRun : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { engine::random().Seed(1); }
    void OnTestEnd(const testing::TestInfo&) override { game::BeginNewRun(); }
};

}   // namespace

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new NewRun);
    return RUN_ALL_TESTS();
}
