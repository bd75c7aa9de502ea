#pragma once

namespace game {

class ItemInfo;

// The subjects of a photo: the selected item, if there is one, and all items that can be seen near enough.
struct PhotoSubjects {
    const ItemInfo* selected = nullptr;
    std::set<std::string> inSight{};
};

// Credits the missions that ask for a photo of these subjects, each item once, and saves. Ranks count only the selected
// item.
void CreditPhoto(const PhotoSubjects& subjects);

}   // namespace game
