#include "engine/system/Files.h"

#include <atomic>
#include <fstream>
#include <thread>

#include <gtest/gtest.h>

#include "support/files/TemporaryFolder.h"

using namespace engine;

TEST(Files, AreReadWholeAlsoWhileAnotherOneTakesTheirPlace) {
    TemporaryFolder folder;
    const std::string contents[] = {std::string(10, 'a'), std::string(10000, 'b')};
    const std::filesystem::path file = folder / "file";
    WriteFile(file, contents[0]);
    std::atomic<bool> isOver = false;
    std::thread other([&] {
        for (int i = 1; !isOver; ++i) {
            std::ofstream(folder / "next") << contents[i % 2];
            std::filesystem::rename(folder / "next", file);
        }
    });
    for (int i = 0; i < 20000; ++i) {
        std::optional<std::string> read = ReadFile(file);
        if (read == contents[0] || read == contents[1]) continue;
        ADD_FAILURE() << "after " << i << " times: " << (read ? int(read->size()) : -1);
        break;
    }
    isOver = true;
    other.join();
}

TEST(Files, AreWrittenWhereTheirLinksLead) {
    TemporaryFolder folder, synchronised;
    const std::filesystem::path link = folder / "save", second = folder / "second", target = synchronised / "save";
    std::filesystem::create_symlink(target, link);
    std::filesystem::create_symlink("save", second);
    for (std::string text : {"first", "next"}) {   // at first there is nothing at the link's end
        EXPECT_TRUE(WriteFile(second, text));
        EXPECT_EQ(ReadFile(target), text);
    }
    EXPECT_TRUE(std::filesystem::is_symlink(link) && std::filesystem::is_symlink(second));
}

TEST(Files, AreNotReadWhenTheyAreFarTooLarge) {
    TemporaryFolder folder;
    std::ofstream(folder / "preferences.txt") << "int \"slot\" 1\n";
    std::filesystem::resize_file(folder / "preferences.txt", uintmax_t(5) << 30);
    EXPECT_FALSE(ReadFile(folder / "preferences.txt"));
}
