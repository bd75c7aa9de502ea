#pragma once

#include "stores/rules/StoreList.h"

namespace game {

// One of the lists of the Beyond's store. The furthest bodies stand on top.
class BeyondList final : public StoreList {
public:
    // Late trophies stand among the galaxies, too.
    enum class Section { Celestial, Kuiper, Sentience, Intergalactic, LateTrophy, Trophy };
    static BeyondList& Of(Section section);
    static bool Belongs(const ItemInfo& item, Section section);

    explicit BeyondList(Section section) : section(section) {}
    bool HidesOwned() const override { return section >= Section::LateTrophy; }

private:
    bool Sells(const ItemInfo& item) const override { return Belongs(item, section); }
    bool IsShown(const ItemInfo& item) const override;
    void OnListed() override;

    Section section;
};

}   // namespace game
