#include <gmock/gmock.h>

// Graphics drivers keep memory to the end and are unloaded before the leaks are counted.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\nleak:libLLVM\nleak:_dri.so\n"; }

int main(int argc, char** argv) {
    testing::InitGoogleMock(&argc, argv);
    return RUN_ALL_TESTS();
}
