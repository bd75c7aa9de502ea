#pragma once

#include <gtest/gtest.h>

#include <thread>

// Waits for another thread. Fails the test if that takes a minute.
inline void WaitFor(const std::function<bool()>& isSo) {
    auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!isSo()) {
        ASSERT_LT(std::chrono::steady_clock::now(), limit) << "What the test waits for didn't come from its thread";
        std::this_thread::yield();
    }
}
