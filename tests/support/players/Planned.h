#pragma once

#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

namespace game {

// The plan in content/economy/pace.txt.
inline engine::DataFile PlannedPace() { return engine::DataFile::Load(engine::ContentFolder() / "economy/pace.txt"); }

// Tests a measured value against its planned range, prints both, and answers the value.
inline double ExpectAsPlanned(const engine::DataNode& plan, const std::map<std::string, double>& notes) {
    const std::string& name = plan.Key();
    auto note = notes.find(name);
    if (note == notes.end()) {
        ADD_FAILURE() << name << " was never reached";
        return 0;
    }
    double measured = note->second, from = plan.Number(1), to = plan.Number(2);
    fmt::print("{:22} {:6.1f}, planned {:g} to {:g}\n", name, measured, from, to);
    EXPECT_TRUE(measured >= from && measured <= to) << name << ": " << measured;
    return measured;
}

}   // namespace game
