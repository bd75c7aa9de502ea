#pragma once

#include <mutex>

#include "synth/Instrument.h"
#include "synth/Score.h"

namespace synth {

// Plays pieces with the instruments that content describes; several at once, if several threads ask.
class Orchestra {
public:
    explicit Orchestra(const std::map<std::string, const engine::DataNode*>& instruments) : rows(instruments) {}

    Stereo Perform(const Piece& piece) const;   // as loud as it comes
    // Music is as loud as all other music, in LUFS. What isn't round gets the time that it needs to fade.
    Stereo Play(const Piece& piece, float loudness) const;
    // A sound is as loud as all others in its loudest moment.
    Stereo PlaySound(const Piece& piece, float loudness) const;

private:
    std::unique_ptr<Instrument> Hire(const std::string& name) const;   // none when nobody knows it

    float OwnGainOf(const std::string& name, Instrument& instrument) const;

    const std::map<std::string, const engine::DataNode*>& rows;
    mutable std::mutex mutex;
    mutable std::map<std::string, float> ownGains;   // what makes each instrument as loud as the others
};

}   // namespace synth
