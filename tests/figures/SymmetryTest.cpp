/*
 * Reads the recipe files of the game's content and checks habits of drawing that the parser
 * wouldn't enforce: things beside the middle have a counterpart, eyes look ahead, and beads of one
 * colour are of similar size. ForEachFigure finds the files and hands each figure to a visitor,
 * which looks at words and numbers by their position in the line. Nothing is resolved or meshed,
 * so inherited lines are not seen.
 */
#include <gtest/gtest.h>

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"

using engine::DataNode;
using namespace std::literals;

namespace {

// Everything beside the middle of an animal; elsewhere limbs that move, and eyes.
bool NeedsATwin(const DataNode& line, bool isAnimal) {
    static const std::set<std::string_view> FORMS = {"limb", "ball",     "sheet", "horn", "tube",  "bead", "eye",
                                                     "box",  "cylinder", "dome",  "ring", "lathe", "child"};
    static const std::set<std::string_view> LIMBS = {"leg", "arm", "wing", "fin", "feeler"};
    static const std::set<std::string_view> REPEATS = {"around", "allover", "repeat"};
    // An eye counts as a limb by its key alone; other forms need a word such as leg or wing.
    // Repeated forms are let off, since their copies may lie on the other side.
    bool isLimb = line.Key() == "eye", isRepeated = false;
    for (size_t i = 1; i < line.Size(); ++i) {
        isLimb |= LIMBS.contains(line.Word(i));
        isRepeated |= REPEATS.contains(line.Word(i));
    }
    return FORMS.contains(line.Key()) && (isAnimal || isLimb) && !isRepeated;
}

// The x of a form follows its key and one word, so it is word 2; in a sheet it comes one word
// later.
double Sideways(const DataNode& line) { return line.Number(line.Key() == "sheet" ? 3 : 2); }

void ExpectTwins(const DataNode& part, const std::string& figure, bool isAnimal) {
    for (const DataNode& line : part.Children()) {
        bool isPair = false;
        for (size_t i = 1; i < line.Size(); ++i) isPair |= line.Word(i) == "pair";
        // A pair is mirrored with all that hangs on it, so its children are skipped as well.
        if (isPair) continue;
        if (NeedsATwin(line, isAnimal) && Sideways(line) != 0) {
            // Only key and x are compared, and x exactly: a leg at 0.3 needs a leg at -0.3 among
            // the same parent's lines, whatever its height.
            bool hasTwin = std::ranges::any_of(part.Children(), [&](const DataNode& other) {
                return other.Key() == line.Key() && Sideways(other) == -Sideways(line);
            });
            EXPECT_TRUE(hasTwin) << figure << " has only one " << line.Key() << " at " << Sideways(line);
        }
        ExpectTwins(line, figure, isAnimal);
    }
}

void ForEachFigure(const std::function<void(const DataNode&, const std::filesystem::path&)>& visit) {
    for (const char* folder : {"figures", "events"}) {
        for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::ContentFolder() / folder)) {
            const std::filesystem::path& path = entry.path();
            // Below events only files named figures.txt are read, as other texts there needn't
            // hold figures. The sv makes this compare letters instead of pointers.
            if (path.extension() != ".txt" || (folder == "events"sv && path.filename() != "figures.txt")) continue;
            for (const DataNode& figure : engine::DataFile::Load(path)) visit(figure, path);
        }
    }
}

}   // namespace

TEST(Recipes, GiveALimbOrEyeBesideTheMiddleItsTwin) {
    // These hold something, are seen from one side, or have bent bodies.
    const std::set<std::string_view> ONE_SIDED = {
        "garden/knight",    "garden/germ_long",        "secrets/tropical",          "event/philo/race",
        "AssistantBodyCat", "event/plague/white_cell", "model/prizes/charge_fetus", "model/Shark_HammerHead_Tree"};
    ForEachFigure([&](const DataNode& figure, const std::filesystem::path& path) {
        if (!ONE_SIDED.contains(figure.Word(1)))
            ExpectTwins(figure, figure.Word(1), path.parent_path().filename() == "animals");
    });
}

TEST(Recipes, LetEyesLookAhead) {
    int eyes = 0;
    ForEachFigure([&](const DataNode& figure, const std::filesystem::path&) {
        for (const DataNode& line : figure.Children()) {
            if (line.Key() != "eye") continue;
            EXPECT_GT(line.Number(4), 0) << figure.Word(1) << " has an eye at its back";
            ++eyes;
        }
    });
    // Without this the test would also pass if no file or no eye were found.
    EXPECT_GT(eyes, 0);
}

TEST(Recipes, GiveBeadsOfOneColourMuchTheSameSize) {
    constexpr double MOST = 7;
    int beads = 0;
    ForEachFigure([&](const DataNode& figure, const std::filesystem::path&) {
        std::map<std::string, double> sizes;   // by colour
        for (const DataNode& line : figure.Children()) {
            if (line.Key() != "bead") continue;
            // The first bead of a colour sets the measure, as try_emplace keeps what is there; it
            // compares itself with itself and gets 1. After a first bead of 0.1, one of 0.6 passes
            // with 6 and one of 0.8 fails with 8.
            double times = line.Number(5) / sizes.try_emplace(line.Word(1), line.Number(5)).first->second;
            EXPECT_TRUE(times < MOST && times > 1 / MOST)
                << figure.Word(1) << " has a bead " << times << " times as large as another";
            ++beads;
        }
    });
    EXPECT_GT(beads, 0);
}
