/*
 * Builds the bodies of the sky from rows of a data file. RecipeOf turns a row into a Recipe on
 * first use: Options sorts the words of a line, and ReadPart makes a mesh and a material of them,
 * or notes the name of a figure. The recipe is cached, and Make places its parts as scene objects
 * that share those meshes and materials. MakeModel adds pose, portrait and stage size, and
 * RegisterAsModels puts it in the place of item models, so that a recipe is read only when a model
 * is made.
 */
#include "beyond/sky/looks/SkyLooks.h"

#include "beyond/sky/looks/SkyMeshes.h"
#include "beyond/story/RankUpCutscene.h"
#include "engine/base/Log.h"
#include "engine/figures/Figure.h"
#include "engine/figures/Portrait.h"
#include "engine/motion/Turns.h"
#include "engine/render/Renderer.h"
#include "engine/system/Resources.h"
#include "items/ItemDefs.h"
#include "presentation/PlanetMap.h"

using namespace engine;

namespace game::SkyLooks {

namespace {

// The optional words at the end of a line: names, each followed by its numbers and colours.
class Options {
public:
    // Numbers go to the name before them, or to "" if there is none yet. From `200 0.01 #ff8000
    // thick 0.3`, the list "" gets 200, 0.01 and the colour's four components, and `thick` gets
    // 0.3. A name that comes twice goes on with its first list.
    Options(const DataNode& line, size_t first) {
        // The pointer stays valid while names are added, because a std::map doesn't move its
        // entries.
        std::vector<float>* numbers = &values[""];
        for (size_t i = first; i < line.Size(); ++i) {
            const std::string& word = line.Word(i);
            if (word.starts_with('#')) {
                // A colour that can't be read still adds four numbers, so the values after it keep
                // their places.
                Color color = Color::Parse(word).value_or(WHITE);
                numbers->insert(numbers->end(), {color.r, color.g, color.b, color.a});
            } else if (word.starts_with('_') || std::isalpha(word[0])) {
                numbers = &values[word];
            } else {
                numbers->push_back(float(line.Number(i)));
            }
        }
    }

    // `name` is "" for the values before the first name.
    float Number(const std::string& name, size_t index, float missing) const {
        auto found = values.find(name);
        return found != values.end() && index < found->second.size() ? found->second[index] : missing;
    }
    Vector4 Four(const std::string& name, size_t first = 0, const Vector4& missing = Vector4(0)) const {
        return {Number(name, first, missing.x), Number(name, first + 1, missing.y), Number(name, first + 2, missing.z),
                Number(name, first + 3, missing.w)};
    }
    Color ColorAt(size_t first, const Color& missing) const {
        Vector4 four = Four("", first, {missing.r, missing.g, missing.b, missing.a});
        return {four.x, four.y, four.z, four.w};
    }

    std::map<std::string, std::vector<float>> values;
};

struct Part {
    std::string figure;   // the name of a figure; "" if the part is a mesh
    std::shared_ptr<const Mesh> mesh;
    std::shared_ptr<Material> material;
    Vector3 place{0}, size{1};
    Quaternion turn{1, 0, 0, 0};
};

struct Recipe {
    std::vector<Part> parts;
    Vector3 pose{0};
    Vector3 portrait{1, 0, 0};   // on a tile: how much nearer it is, and how far it is moved to the right and up
    float onStage = 1;           // how large it is in the cutscene of its ranks
};

// The unnamed values are the count, the size, four numbers for the inner colour and four for the
// outer one, which falls back to the inner. A form that isn't known is reported and becomes a
// ball.
std::shared_ptr<const Mesh> ReadCloud(const DataNode& line, const Options& options, uint64_t seed) {
    std::optional<CloudRecipe::Form> form = CloudRecipe::FormNamed(line.Word(1));
    if (!form) line.Report("no such form");
    // The seed passes through a float, which is exact up to 2^24. The seeds of RecipeOf start
    // below 99991 and so stay whole.
    CloudRecipe recipe{.form = form.value_or(CloudRecipe::Form::Ball),
                       .count = int(options.Number("", 0, 0)),
                       .size = options.Number("", 1, 0),
                       .inner = options.ColorAt(2, WHITE),
                       .outer = options.ColorAt(6, options.ColorAt(2, WHITE)),
                       .thick = options.Number("thick", 0, 0.1f),
                       .from = options.Number("part", 0, 0.2f),
                       .to = options.Number("part", 1, 1),
                       .wisp = options.Number("wisp", 0, 0),
                       .wispScale = options.Number("wisp", 1, 4),
                       .holes = options.Number("holes", 0, 0),
                       .holeScale = options.Number("holes", 1, 6),
                       .seed = uint64_t(options.Number("seed", 0, float(seed)))};
    // Takes the numbers in fours, and fills up a short last group with zeros: six numbers give two
    // entries, the second ending in 0, 0.
    for (size_t i = 0; options.values.contains("via") && i < options.values.at("via").size(); i += 4)
        recipe.via.push_back(options.Four("via", i));
    return MakeCloud(ScatterCloud(recipe));
}

std::shared_ptr<const Mesh> ReadMesh(const DataNode& line, const Options& options, uint64_t seed) {
    // These two don't depend on the line, so all looks share them.
    static const std::shared_ptr<const Mesh> BALL = MakeSphere(0.5f, 40), DISC = MakeSheet(0);
    const std::string& kind = line.Key();
    if (kind == "ball") return BALL;
    if (kind == "disc") return DISC;
    if (kind == "sheet") return MakeSheet(options.Number("bend", 0, 0));
    if (kind == "light") return MakeCloud(std::array{Speck{{0, 0, 0}, 1, options.ColorAt(0, WHITE)}});
    if (kind == "catalogue") return MakeStarsOfTheEarth();
    if (kind == "band") return MakeGalacticBand();
    if (kind == "stars" || kind == "gas" || kind == "dust" || kind == "haze") return ReadCloud(line, options, seed);
    line.Report("no such part");
    return nullptr;
}

Part ReadPart(const DataNode& line, uint64_t seed) {
    Options options(line, 2);
    float size = options.Number("size", 0, 1);
    Part part{.place = options.Four("at"),
              .size = options.Four("size", 0, Vector4(size)),
              .turn = Euler(options.Four("turn"))};
    if (line.Key() == "figure") {
        part.figure = line.Word(1);
        return part;
    }
    part.mesh = ReadMesh(line, options, seed);
    // The second word of a line is either the form of a cloud, whose material is then named after
    // the first word, or itself the name of the material.
    bool isCloud = CloudRecipe::FormNamed(line.Word(1)).has_value();
    // Copied because the line's own properties are set on it, which would otherwise change each
    // part that uses the material.
    part.material = Material::Find("sky " + (isCloud ? line.Key() : line.Word(1)))->Copy();
    for (const auto& [name, numbers] : options.values) {
        // A property is passed on as four numbers, with zeros for those that are left out.
        if (name.starts_with('_')) part.material->properties.Set(name, options.Four(name));
    }
    if (part.material->shader == "planet") part.material->properties.Set("_MainTex", EarthMap());
    return part;
}

const DataFile& File() {
    static const std::shared_ptr<const DataFile> file = resources().Data("sky/looks");
    return *file;
}

// The first row with the id counts. The pointer stays good, because File holds on to its data.
const DataNode* FindRow(std::string_view id) {
    auto found = std::ranges::find_if(File(), [=](const DataNode& row) { return row.Word(1) == id; });
    return found == File().end() ? nullptr : &*found;
}

const Recipe& RecipeOf(std::string_view id) {
    static std::map<std::string, Recipe, std::less<>> made;
    auto [entry, isNew] = made.try_emplace(std::string(id));
    Recipe& recipe = entry->second;
    if (!isNew) return recipe;
    const DataNode* row = FindRow(id);
    if (!row) {
        LogError("sky/looks has no look {}; a plain ball stands in", id);
        recipe.parts.push_back({.mesh = MakeSphere(), .material = Material::Find("plain")});
        return recipe;
    }
    // The seed comes from the look's id, so that a cloud stays as it is when other looks are edited.
    uint64_t seed = 0;
    // For the id "ab" this gives 97, then 97 * 31 + 98 = 3105, so its first part gets the seed
    // 3106 and its second 3107.
    for (char letter : id) seed = (seed * 31 + uint8_t(letter)) % 99991;
    for (const DataNode& line : row->Children()) {
        if (line.Key() == "pose") {
            recipe.pose = Options(line, 1).Four("");
        } else if (line.Key() == "portrait") {
            recipe.portrait = Options(line, 1).Four("");
        } else if (line.Key() == "stage") {
            recipe.onStage = Options(line, 1).Number("", 0, 1);
        } else {
            // Only parts use up a seed. A part put in before others shifts the seeds of those
            // after it, and so changes clouds that don't name their own.
            recipe.parts.push_back(ReadPart(line, ++seed));
        }
    }
    return recipe;
}

void AddFigurePart(SceneObject& holder, const std::string& path) {
    SceneObject& model = AddFigure(holder, path);
    Figure& figure = *model.Get<Figure>();
    figure.FitInto(1);
    // Moves the middle of the figure to the holder's origin. It comes after FitInto because the
    // offset depends on the scale that the model ends up with.
    model.SetPosition(-figure.Bounds().Center() * model.Scale());
}

}   // namespace

bool Has(std::string_view id) { return FindRow(id) != nullptr; }

// An id without a row gives the plain ball of RecipeOf, so callers that need to know must ask Has
// first.
SceneObject& Make(std::string_view id, SceneObject& parent) {
    SceneObject& look = parent.AddChild("look");
    int order = 0;
    for (const Part& part : RecipeOf(id).parts) {
        SceneObject& piece = look.AddChild("part");
        piece.SetPosition(part.place);
        piece.SetRotation(part.turn);
        piece.SetScale(part.size);
        if (!part.figure.empty()) AddFigurePart(piece, part.figure);
        // A figure brings its own renderers, and a part of an unknown kind has no mesh; neither
        // takes a number in the order.
        if (!part.mesh) continue;
        piece.Add<MeshRenderer>([&](MeshRenderer& renderer) {
            renderer.mesh = part.mesh;
            renderer.materials = {part.material};
            renderer.order = order++;
        });
    }
    return look;
}

SceneObject& MakeModel(std::string_view id, SceneObject& parent) {
    SceneObject& model = parent.AddChild(std::string(id));
    const Recipe& recipe = RecipeOf(id);
    // The pose turns the look inside the model, which leaves the rotation of the model itself free
    // for whoever shows it.
    Make(id, model).SetRotation(Euler(recipe.pose));
    model.Add<ModelPortrait>([&](ModelPortrait& portrait) {
        // A body's front is on the side on which a figure has its back.
        portrait.view = {180, 0, recipe.portrait.x, {recipe.portrait.y, recipe.portrait.z}};
    });
    if (recipe.onStage != 1) model.Add<Rankup_Cutscene_Resize>().newSize = Vector3(recipe.onStage);
    return model;
}

void RegisterAsModels() {
    for (const DataNode& row : File()) {
        if (const std::string* path = ItemDefs::TryGetModelURL(row.Word(1)))
            Template::Replace(
                *path, [id = row.Word(1)](SceneObject& parent) -> SceneObject& { return MakeModel(id, parent); });
    }
}

}   // namespace game::SkyLooks
