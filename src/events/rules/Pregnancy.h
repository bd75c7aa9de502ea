#pragma once

namespace game {

// How far the child of the event about the nine months has come, by the items that the player owns. Months count from
// 0, and -1 is none.
struct Pregnancy {
    // A month's part of the one clip in which the child grows.
    struct UnlockStage {
        std::string itemId;
        float startFrame, stopFrame;
    };
    std::vector<UnlockStage> months;
    std::string birth;   // the id of the item that stands for the birth

    int LastMonth() const { return int(months.size()) - 1; }
    int MonthOf(std::string_view itemId) const;
    int MonthReached() const;   // the latest month that is owned, even if earlier ones are missing
    bool IsBorn() const;
};

}   // namespace game
