// Meshes the recipes of content/figures and draws the pictures of content/pictures/coloured, into folders beside
// itself. The build runs it. It also draws contact sheets, of the recipes as they are at that moment:
//
//     studio
//     studio SHEET.png [--moving | --sizes | --shapes] WORD...
//
// A broken recipe or picture is reported with file and line, and the program fails.

#include "cache/Fingerprint.h"
#include "engine/base/EnumNames.h"
#include "engine/system/ContentFolder.h"
#include "engine/system/Files.h"
#include "engine/system/FilesOfFolders.h"
#include "studio/ContactSheet.h"
#include "studio/Pictures.h"

using namespace engine;
using namespace studio;
namespace fs = std::filesystem;

// The graphics driver and the fonts keep memory until the end. In a sanitized build that must not fail the build.
extern "C" const char* __lsan_default_options();
extern "C" const char* __lsan_default_options() { return "detect_leaks=0"; }

namespace {

// The fingerprint of the sources that decide the result, so that no other change makes anything anew. The build copies
// them.
uint64_t FingerprintOfSources(const fs::path& copy) {
    std::optional<std::string> sources = ReadFile(copy);
    if (!sources) throw std::runtime_error(fmt::format("{} is missing; build the studio again", copy.string()));
    cache::Fingerprint fingerprint;
    fingerprint.AddCode(*sources);
    return fingerprint.Sum();
}

int Run(std::span<const std::string> arguments) {
    std::optional<SheetKind> kind = SheetKind::Sides;
    size_t firstWord = arguments.size() > 1 && arguments[1].starts_with("--") ? 2 : 1;
    if (firstWord == 2) kind = MemberNamed<SheetKind>(arguments[1].substr(2));
    if (!arguments.empty() && (!arguments[0].ends_with(".png") || !kind || arguments.size() <= firstWord))
        throw std::runtime_error("a contact sheet is made by SHEET.png [--moving | --sizes | --shapes] WORD...");

    fs::path build = ContentFolder().parent_path();
    figures::Recipes recipes;
    recipes.AddFolder(ContentFolder() / "figures");
    for (const fs::path& path : FilesOfFolders(ContentFolder() / "events", "figures.txt"))
        recipes.Add(DataFile::Load(path));
    std::optional<Fingerprints> figures =
        MeshAll(recipes, FingerprintOfSources(build / "mesher-sources.txt"), build / "figures");
    if (!figures) return 1;
    if (arguments.empty()) {
        uint64_t program = FingerprintOfSources(build / "painter-sources.txt");
        return DrawAllPictures(ContentFolder() / "pictures/coloured", recipes, *figures, program, build / "coloured")
                   ? 0
                   : 1;
    }
    std::string png = DrawContactSheet(arguments.subspan(firstWord), *kind);
    return WriteFile(fs::absolute(arguments[0]), png) ? 0 : 1;
}

}   // namespace

int main(int count, char** values) {
    try {
        return Run(std::vector<std::string>(values + 1, values + count));
    } catch (const std::exception& fault) {
        fmt::print(stderr, "studio: {}\n", fault.what());
        return 1;
    }
}
