#pragma once

#include "synth/Score.h"

namespace synth {

// Plays pieces with the instruments that content describes.
class Orchestra {
public:
    explicit Orchestra(const std::map<std::string, const engine::DataNode*>& instruments) : rows(instruments) {}

    Stereo Perform(const Piece& piece);   // as loud as it comes
    // Music is as loud as all other music, in LUFS. What isn't round gets the time that it needs to fade.
    Stereo Play(const Piece& piece, float loudness);
    // A sound is as loud as all others in its loudest moment.
    Stereo PlaySound(const Piece& piece, float loudness);

private:
    struct Player {
        std::unique_ptr<Instrument> instrument;
        float gain = 1;   // makes all instruments equally loud
    };
    Player* Find(const std::string& name);

    const std::map<std::string, const engine::DataNode*>& rows;
    std::map<std::string, Player> players;
};

}   // namespace synth
