#pragma once

namespace game {

// Other prices and incomes for the main simulation, to learn which ones play better. The server or the save says which
// set holds; each has a file in content/economy, written like the items of the trees. What a set doesn't say of an item
// stays as it is.
class PriceSets {
public:
    enum class PricingSet { DEFAULT, TEST_A, TEST_B };

    static void Choose(PricingSet set);
    // Takes the server's choice, which is a number. One that names no set changes nothing.
    static void UpdateFromRemote(std::string_view value);

    // Brings the chosen set into the items. Whoever builds a registry calls it.
    static void ImportNewPrices();

    // --- For tests and tools

    static PricingSet GetSet();
};

}   // namespace game
