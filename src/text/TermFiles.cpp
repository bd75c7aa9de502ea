#include "text/TermFiles.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "engine/system/FilesOfFolders.h"

namespace game {

// A line below a term adds to the term's name: "desc" below "item_dna" is "item_dna_desc". A blank text counts as none,
// so that the English one takes its place.
static void ReadTerms(const std::vector<engine::DataNode>& nodes, const std::string& above, const auto& take) {
    for (const engine::DataNode& node : nodes) {
        std::string term = above + node.Key();
        if (node.Size() > 2) node.Report("more than one text; put it in quotes");
        else if (!engine::Trim(node.Word(1)).empty() && !take(term, node.Word(1)))
            node.Report("\"" + term + "\" has a text already");
        ReadTerms(node.Children(), term + "_", take);
    }
}

std::filesystem::path FolderOfLanguage(std::string_view code) { return engine::ContentFolder() / "text" / code; }

void ReadTermFiles(std::string_view code, const std::function<bool(const std::string&, const std::string&)>& take) {
    std::error_code none;
    std::set<std::filesystem::path> files;   // sorted by name, so that the order doesn't depend on the disk
    for (const auto& entry : std::filesystem::directory_iterator(FolderOfLanguage(code), none))
        files.insert(entry.path());
    files.merge(engine::FilesOfFolders(engine::ContentFolder() / "events", fmt::format("text/{}.txt", code)));
    for (const auto& file : files) {
        if (file.extension() == ".txt") ReadTerms(engine::DataFile::Load(file).Nodes(), "", take);
    }
}

}   // namespace game
