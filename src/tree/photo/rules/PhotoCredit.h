#pragma once

namespace game {

class ItemInfo;

// What a photo shows: the item of what is selected, if anything is, and all that can be seen near enough.
struct PhotoSubjects {
    const ItemInfo* selected = nullptr;
    std::set<std::string> inSight{};
};

// Credits the missions that ask for such a photo, each item once, and saves. Ranks count only what is selected.
void CreditPhoto(const PhotoSubjects& subjects);

}   // namespace game
