#pragma once

namespace engine {
class DataFile;
}

namespace game {

// The story so far, as the tables in content/logs tell it. Nothing of it is stored: each time it is told anew, by what
// the player has reached.
class DataLog {
public:
    struct Block {
        enum class Kind { Header, Chapter, Text, Warning, Transmission, Footing };
        Kind kind;
        std::string text{}, icon{};
    };

    static std::vector<Block> OfThisSimulation();
    static std::vector<Block> Read(const engine::DataFile& table);
    // Reports each term without a text and each item that doesn't exist, whether the player has come so far or not.
    static void Check(const engine::DataFile& table);

    static std::string_view StatusTerm();   // what the semblance thinks of its research
};

}   // namespace game
