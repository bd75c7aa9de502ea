#pragma once

namespace game {

// The lines of a story that goes on from rank to rank, as terms. In its file each "dialog" is the next rank, from 0:
//
//     dialog s_story_rank1 s_story_rank1_1
struct DialogCollection {
    struct Dialog {
        std::vector<std::string> dialog;
    };
    std::vector<Dialog> dialogCollection;

    static DialogCollection Load(std::string_view path);
    const Dialog* At(int rank) const;   // null if the story has no dialog for this rank
};

}   // namespace game
