#pragma once

namespace game {

// The currencies by name. Analytics sends the names of the members; stored data holds their values.
enum class CurrencyType : int {
    ZEZ,          // slot A of an amount: entropy, stardust in the Beyond
    IDEA,         // B: ideas, energy
    PREMIUM,      // C: Varadodiz
    DINO,         // F: fossils, sentience
    SCI,          // E: mutagen, dark matter
    LOGIT,        // in no slot: how many "stat_durire" are owned
    EVENT,        // in no slot: counted by the boards of an event
    ENTROPYBIT,   // D: metabits
    IDEABIT,      // G: idea bits
    LEVELPOINT,
    SINGULARITY_SHARD,
};

}   // namespace game
