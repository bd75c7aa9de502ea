#pragma once

namespace game {

// The currencies by name. Analytics sends the names of the members; stored data holds their values.
enum class CurrencyType : int {
    ZEZ,          // slot A of an amount: entropy, stardust in the Beyond
    IDEA,         // slot B: ideas, energy
    PREMIUM,      // slot C: Varadodiz
    DINO,         // slot F: fossils, sentience
    SCI,          // slot E: mutagen, dark matter
    LOGIT,        // in no slot: how many "stat_durire" are owned
    EVENT,        // in no slot: counted by the boards of an event
    ENTROPYBIT,   // slot D: metabits
    IDEABIT,      // slot G: idea bits
    LEVELPOINT,
    SINGULARITY_SHARD,
};

}   // namespace game
