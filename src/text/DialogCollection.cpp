#include "text/DialogCollection.h"

#include "engine/system/Resources.h"

namespace game {

DialogCollection DialogCollection::Load(std::string_view path) {
    DialogCollection story;
    for (const engine::DataNode& row : *engine::resources().Data(path)) {
        Dialog& lines = story.dialogCollection.emplace_back();
        for (size_t i = 1; i < row.Size(); ++i) lines.dialog.push_back(row.Word(i));
    }
    return story;
}

const DialogCollection::Dialog* DialogCollection::At(int rank) const {
    return rank >= 0 && rank < std::ssize(dialogCollection) ? &dialogCollection[size_t(rank)] : nullptr;
}

}   // namespace game
