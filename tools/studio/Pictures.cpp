/*
 * Turns the rows of the picture tables into PNG files and a catalogue of their sizes. Each row
 * gets a fingerprint of what it is drawn from, and only a row whose fingerprint the cache lacks
 * goes to a Painter. The Painter reads the row's lines into a Set and a Paper: flat parts are
 * drawn as they are read, while figures, camera and light are collected for a single shot. Faults
 * are reported at the line they belong to, and the fault count decides whether a picture may be
 * cached and whether the whole run succeeds.
 */
#include "studio/Pictures.h"

#include "cache/Cache.h"
#include "cache/Fingerprint.h"
#include "engine/base/Text.h"
#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/Sprite.h"
#include "engine/system/Files.h"
#include "engine/system/FilesOfFolders.h"
#include "studio/Set.h"

using namespace engine;
using namespace figures;
namespace fs = std::filesystem;

namespace studio {

namespace {

constexpr int LARGEST = 4096;

// Draws one picture, line by line.
class Painter {
public:
    // The row, the folder and the recipes are kept as references, so they must outlive the
    // Painter.
    Painter(const DataNode& row, const fs::path& tables, const Recipes& recipes)
        : row(row), tables(tables), recipes(recipes), paper(row.Int(2), row.Int(3)) {}

    std::string Paint() {
        std::vector<const DataNode*> inFront;
        for (const DataNode& line : row.Children()) {
            // The place of a drawing among the lines matters. One before the first "put" is drawn
            // at once and ends up behind the figures; one after it waits until they have been
            // shot.
            if (line.Key() == "drawing" && HasCast()) {
                inFront.push_back(&line);
            } else {
                Read(line);
            }
        }
        // The shot waits for all lines, because camera and light may be described after the
        // figures. Without a "put" there is no shot, so a flat picture needs no OpenGL.
        if (HasCast()) set.Shoot(paper, paper.Whole());
        for (const DataNode* line : inFront) Read(*line);
        return paper.Png();
    }

private:
    bool HasCast() const { return !set.cast.Children().empty(); }

    void Read(const DataNode& line) {
        Words words(line);
        const std::string& key = line.Key();
        // Both place a model, but the camera is fitted to the cast alone. A "prop" is visible
        // without influencing the framing, and a row that has only props isn't shot.
        if (key == "put" || key == "prop") {
            Put(words, key == "put" ? set.cast : set.root);
        } else if (key == "drawing") {
            if (!paper.DrawSvg(tables / words.Next())) words.Fail("there is no such drawing");
        } else if (key == "backdrop") {
            // A backdrop with one colour fades to 0.3 of it at the edge. Since it is painted
            // immediately, it covers whatever was drawn before it.
            Color middle = words.NextColor(recipes),
                  edge = words.IsAtEnd() ? middle.Times(0.3f) : words.NextColor(recipes);
            paper.DrawBackdrop(paper.Whole(), middle, edge);
        } else if (key == "ground") {
            // The colour is read in a statement of its own: C++ may evaluate arguments in any
            // order, but these words have to be taken from left to right.
            Color color = words.NextColor(recipes);
            set.AddGround(color, words.Numbers(1, 1, "COLOUR RADIUS")[0]);
        } else if (!ReadCamera(key, words) && !ReadLight(key, words)) {
            words.Fail(fmt::format("\"{}\" is nothing that a picture has", key));
        }
        if (!words.IsAtEnd()) words.Fail(fmt::format("\"{}\" is too much", words.Next()));
        if (!words.Fault().empty()) line.Report(words.Fault());
    }

    bool ReadCamera(const std::string& key, Words& words) {
        if (key == "view") {
            std::vector<float> n = words.Numbers(2, 3, "AROUND ABOVE [ZOOM]");
            set.view = {n[0], n[1]};
            if (n.size() > 2) set.zoom = n[2];
        } else if (key == "look") {
            std::vector<float> n = words.Numbers(4, 4, "X Y Z DISTANCE");
            // The distance travels in the fourth component. Once there is a target, Set::Aim
            // places the camera by it instead of fitting it to the cast.
            set.target = Vector4(VectorIn(n), n[3]);
        } else if (key == "lens") {
            set.camera.fieldOfView = words.Numbers(1, 1, "DEGREES")[0];
        } else if (key == "shift") {
            std::vector<float> n = words.Numbers(2, 2, "RIGHT UP");
            set.camera.lensShift = {-n[0], -n[1]};
        } else if (key == "blur") {
            // Only the strength of the blur is given here. Set::Aim sets the distance that stays
            // sharp.
            set.camera.effects.depthOfField.size = words.Numbers(1, 1, "PIXELS")[0];
        } else {
            return false;
        }
        return true;
    }

    bool ReadLight(const std::string& key, Words& words) {
        Surroundings& air = *set.camera.ownSurroundings;
        if (key == "sun") {
            set.key.color = words.NextColor(recipes);
            // The angles come as a pair or not at all, since both are used as soon as there are
            // any.
            if (std::vector<float> n = words.Numbers(0, 2, "COLOUR [AROUND HIGHER]", 2); !n.empty())
                set.keyTurn = {n[0], n[1]};
        } else if (key == "air") {
            air.skyLight = words.NextColor(recipes);
            // One colour lights the scene from all heights, weaker towards the ground: a channel
            // of 0.5 gives 0.41 at the equator and 0.275 from below.
            air.equatorLight = air.skyLight.Times(0.82f);
            air.groundLight = air.skyLight.Times(0.55f);
        } else if (key == "rim") {
            air.rimLight = words.NextColor(recipes);
        } else if (key == "fog") {
            air.hasFog = true;
            air.fogColor = words.NextColor(recipes);
            std::vector<float> n = words.Numbers(2, 2, "COLOUR START END");
            air.fogStart = n[0];
            air.fogEnd = n[1];
        } else if (key == "lamp") {
            // Every such line adds another lamp. It hangs from the root, so it doesn't count as
            // cast.
            PointLight& lamp = set.root.AddChild("lamp").Add<PointLight>();
            lamp.color = words.NextColor(recipes);
            std::vector<float> n = words.Numbers(4, 4, "COLOUR X Y Z RANGE");
            lamp.object().SetPosition(VectorIn(n));
            lamp.range = n[3];
        } else {
            return false;
        }
        return true;
    }

    void Put(Words& words, SceneObject& parent) {
        const std::string& path = words.Next();
        if (!HasFigure(path) && !FindSprite(path))
            return words.Fail(fmt::format("\"{}\" is neither a figure nor an icon", path));
        SceneObject& object = FindModel(path, FindSprite(path)).Make(parent);
        Figure& figure = *object.Get<Figure>();
        // Each figure starts from a fixed phase, so that the same row gives the same picture.
        figure.SetPhase(0);
        if (std::vector<float> n = words.Numbers(0, 3, "PATH [X Y Z]", 3); !n.empty()) object.SetPosition(VectorIn(n));
        while (!words.IsAtEnd()) ReadPose(words.Next(), words, figure);
    }

    void ReadPose(const std::string& option, Words& words, Figure& figure) {
        SceneObject& object = figure.object();
        if (option == "turn") {
            std::vector<float> n = words.Numbers(1, 3, "turn Y, or turn X Y Z", 2);
            // A single number turns the object around the vertical axis.
            object.SetRotation(Euler(n.size() == 1 ? Vector3(0, n[0], 0) : VectorIn(n)));
        } else if (option == "size") {
            object.SetScale(words.Numbers(1, 1, "size FACTOR")[0]);
        } else if (option == "beat") {
            figure.SetPace(1);
            figure.SetPhase(words.Numbers(1, 1, "beat PHASE")[0]);
        } else if (option == "tint") {
            figure.SetTint(words.NextColor(recipes));
        } else if (option == "shape") {
            const std::string& name = words.Next();
            if (!figure.SetBlendShape(name, words.Numbers(1, 1, "shape NAME WEIGHT")[0]))
                words.Fail("it has no such blend shape");
        } else if (option == "show" || option == "hide" || option == "bend") {
            SceneObject* child = object.FindDescendant(words.Next());
            if (!child) return words.Fail("it has no such child");
            if (option == "bend") child->SetRotation(Euler(VectorIn(words.Numbers(3, 3, "bend CHILD X Y Z"))));
            // Bending a child also makes it visible, just as "show" does; only "hide" switches it
            // off.
            child->SetActive(option != "hide");
        } else {
            words.Fail(fmt::format("\"{}\" is no option of this line", option));
        }
    }

    const DataNode& row;
    const fs::path& tables;
    const Recipes& recipes;
    Paper paper;
    Set set;
};

// The row merely names its ingredients, so their contents have to be added too. Otherwise an
// edited drawing, figure or colour would leave the fingerprint as it was, and the old picture
// would come from the cache.
uint64_t FingerprintOf(const DataNode& row, const fs::path& tables, const Recipes& recipes, const Fingerprints& figures,
                       uint64_t program) {
    cache::Fingerprint fingerprint;
    fingerprint.Add(program);
    fingerprint.Add(row);
    for (const DataNode& line : row.Children()) {
        if (line.Key() == "drawing") fingerprint.Add(ReadFile(tables / line.Word(1)).value_or(""));
        if (auto figure = figures.find(ToLower(line.Word(1))); figure != figures.end()) fingerprint.Add(figure->second);
        // Every word is tried as a colour, without regard to what its line means. Words that
        // aren't colours add the same constant, and their text is already part of the row.
        for (size_t i = 1; i < line.Size(); ++i)
            fingerprint.Add(recipes.FindColor(line.Word(i)).value_or(CLEAR).Packed());
    }
    return fingerprint.Sum();
}

}   // namespace

bool DrawAllPictures(const fs::path& tables, const Recipes& recipes, const Fingerprints& figures, uint64_t program,
                     const fs::path& folder) {
    cache::Cache cache("pictures", ".png");
    // Starting from an empty folder removes pictures that no table describes any more.
    fs::remove_all(folder);
    fs::create_directories(folder);
    std::map<std::string, std::string> catalog;
    // A set keeps the files sorted, so the order of reading doesn't depend on how the system lists
    // a folder.
    std::set<fs::path> files = FilesOfFolders(tables / "../../events", "pictures.txt");
    files.insert(fs::directory_iterator(tables), {});
    for (const fs::path& file : files) {
        if (file.extension() != ".txt") continue;
        for (const DataNode& row : DataFile::Load(file)) {
            std::string path = ToLower(row.Word(1));
            // Both sides must lie between 1 and 4096: 4096 by 1 fits, 4097 by 1 and 0 by 10 don't.
            bool fits = std::min(row.Int(2), row.Int(3)) > 0 && std::max(row.Int(2), row.Int(3)) <= LARGEST;
            // The path becomes a file name below the folder. A leading slash would replace the
            // folder altogether, and ".." could climb out of it.
            if (row.Key() != "picture" || !fits || path.starts_with('/') || path.find("..") != path.npos) {
                row.Report(fmt::format("not \"picture PATH WIDTH HEIGHT\", with sides up to {}", LARGEST));
                continue;
            }
            // Paths are compared in lower case. The first picture of a path keeps its catalogue
            // line.
            if (!catalog.emplace(path, fmt::format("\"{}\" {} {}\n", path, row.Int(2), row.Int(3))).second)
                row.Report("there is another picture of this path");
            uint64_t fingerprint = FingerprintOf(row, tables, recipes, figures, program);
            if (!cache.Has(fingerprint)) {
                std::string png = Painter(row, tables, recipes).Paint();
                // The count covers everything read so far, so a fault in an earlier row also stops
                // the run here, before anything doubtful gets into the cache.
                if (DataFile::FaultCount() > 0) return false;
                cache.Put(fingerprint, png);
            }
            cache.Lend(fingerprint, folder / (path + ".png"));
        }
    }
    // Catches the faults of rows that were passed over, or that came before pictures which were
    // all in the cache.
    if (DataFile::FaultCount() > 0) return false;
    std::string list;
    for (const auto& [path, line] : catalog) list += line;
    cache.Tidy();
    return WriteFile(folder / "catalog.txt", list);
}

}   // namespace studio
