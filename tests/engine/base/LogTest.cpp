#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <unistd.h>

using namespace engine;

TEST(Log, ThatCannotBeWrittenStopsNobody) {
    int before = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY | O_CLOEXEC);
    dup2(full, STDERR_FILENO);
    EXPECT_NO_THROW(LogError("the disk is full"));
    dup2(before, STDERR_FILENO);
    close(before);
    close(full);
}
