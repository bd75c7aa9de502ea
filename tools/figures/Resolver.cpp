/*
 * Turns a recipe into a Blueprint by walking its lines recursively. Each line is read into a Line,
 * whose options build up a list of copies; then every copy adds its form or piece, and the lines
 * below are read once for each copy. A Context goes down by value and brings the place, piece,
 * mover and colours along, while the blueprint, the fingerprint and the set of faulty lines are
 * shared by the whole walk. Faults gather in Words and are reported by Check; after the first one
 * no further recipe is entered.
 */
#include "figures/Resolver.h"

#include <glm/gtc/matrix_transform.hpp>

#include "cache/Fingerprint.h"
#include "engine/base/EnumNames.h"
#include "figures/FormLines.h"

using namespace engine;

namespace figures {

namespace {

// MOST_COPIES limits both the copies of one line and the forms of the whole figure.
constexpr size_t MOST_COPIES = 4000, DEEPEST = 24;
constexpr float GOLDEN_ANGLE = 137.50776f;

Matrix Moved(const Vector3& by) { return glm::translate(Matrix(1), by); }
Matrix Scaled(const Vector3& by) { return glm::scale(Matrix(1), by); }
Matrix Turned(const Vector3& degrees) { return glm::mat4_cast(Quaternion(glm::radians(degrees))); }
Vector3 PointIn(const Matrix& place, const Vector3& point) { return Vector3(place * Vector4(point, 1)); }
// The cube root of the volume factor, so a size of 1, 2 and 4 counts as 2. The absolute value is
// for mirrored copies, whose determinant is negative.
float ScaleOf(const Matrix& place) { return std::cbrt(std::abs(glm::determinant(glm::mat3(place)))); }

// What a line takes over from the line that it is indented under.
struct Context {
    Matrix place{1};
    // Forms go to piece 0 until a "child" line makes another, so a new Blueprint must hold that
    // piece already.
    size_t piece = 0, depth = 0;
    // An index into the movers of the blueprint, or -1 for none. A form without a mover of its own
    // takes this one.
    int mover = -1;
    // This and `leftOut` point to locals of ReadRecipe, Use or Resolve, so a Context must not
    // outlive the call that filled it.
    const Recipes::Colors* colors = nullptr;
    const std::set<std::string>* leftOut = nullptr;
};

// A line with its options read.
struct Line : PlainForm {
    std::vector<Matrix> copies{Matrix(1)};
    std::optional<Mover> mover;
    std::optional<float> blend;
    std::string name;
    bool isHidden = false, isHardOnly = false;

    // Each copy so far becomes `count` of them.
    void Repeat(float count, const std::function<Matrix(float)>& placeOf) {
        // Options multiply: "repeat" with 3 and then "pair" give 6 copies. A count of 0 leaves
        // none, and then nothing below the line is read either. The loop ends soon after the limit
        // is passed, and ReadOptions makes a fault of the surplus.
        std::vector<Matrix> before = std::exchange(copies, {});
        for (float i = 0; i < count && copies.size() <= MOST_COPIES; ++i) {
            for (const Matrix& copy : before) copies.push_back(placeOf(i) * copy);
        }
    }
    void Move(const Matrix& by) {
        // Multiplying from the left applies each option after those before it, so "at" followed by
        // "turn" swings the moved copy around, while "turn" followed by "at" turns it on the spot.
        for (Matrix& copy : copies) copy = by * copy;
    }
};

class Resolver {
public:
    explicit Resolver(const Recipes& recipes) : recipes(recipes) {}

    // Can be called once, on a temporary, because the blueprint is moved out. The two empty locals
    // live as long as the walk that points to them.
    Blueprint Resolve(const DataNode& row) && {
        const Recipes::Colors noColors;
        const std::set<std::string> nothing;
        ReadRecipe(row, {.colors = &noColors, .leftOut = &nothing}, true);
        if (formCount == 0 && faulty.empty()) row.Report("there is nothing to see of it");
        blueprint.fingerprint = fingerprint.Sum();
        return std::move(blueprint);
    }

private:
    // The colours that `context` brings along win over the recipe's own. Only kin have a say in how the figure moves.
    void ReadRecipe(const DataNode& row, Context context, bool isKin) {
        // Lines of every recipe that is entered count, so a change to a kit also changes the
        // fingerprint of the figures that use it.
        for (const DataNode& line : row.Children()) fingerprint.Add(line);
        // Copies, so that what this recipe adds doesn't reach the recipe that names it. As
        // `emplace` never replaces, colours that are in the map already win.
        Recipes::Colors colors = *context.colors;
        std::set<std::string> leftOut = *context.leftOut;
        context.colors = &colors;
        context.leftOut = &leftOut;
        // Colours, omissions and size are gathered in a pass of their own, so they hold for the
        // whole recipe, even for lines that stand above them. A colour can build on one defined
        // earlier, as `context.colors` is the map being filled.
        for (const DataNode& line : row.Children()) {
            Words words(line);
            ReadChange(line, words, colors, leftOut, context);
            if (line.Key() == "size") context.place *= ReadScale(words);
            Check(line, words);
        }
        for (const DataNode& line : row.Children()) {
            Words words(line);
            if (line.Key() == "like") {
                // Kin are read at the place of their "like" line. A "tempo" below it therefore
                // overrides that of the kin, and one above it is overwritten. For a recipe that is
                // merely used, such lines are read for their faults, but their values go to
                // `ignored`.
                if (const DataNode* kin = FindRecipe(words, context)) ReadRecipe(*kin, Below(context), isKin);
            } else if (!ReadManner(line.Key(), words, isKin ? blueprint : ignored) && !IsChange(line) &&
                       line.Key() != "size") {
                ReadLine(line, context);
            }
            Check(line, words);
        }
    }

    static bool IsChange(const DataNode& line) { return line.Key() == "color" || line.Key() == "without"; }

    void ReadChange(const DataNode& line, Words& words, Recipes::Colors& colors, std::set<std::string>& leftOut,
                    const Context& context) {
        if (line.Key() == "color") {
            const std::string& name = words.Next();
            colors.emplace(name, ReadColor(words, context));
        }
        while (line.Key() == "without" && !words.IsAtEnd()) leftOut.insert(words.Next());
    }

    static bool ReadManner(const std::string& key, Words& words, Blueprint& figure) {
        if (key == "tempo") {
            figure.tempo = words.Numbers(1, 1, "BEATS-A-SECOND")[0];
        } else if (key == "pace") {
            figure.pace = words.Numbers(1, 1, "PACE")[0];
        } else if (key == "detail") {
            figure.detail = std::clamp(words.Numbers(1, 1, "TIMES")[0], 0.25f, 2.5f);
        } else if (key == "portrait") {
            // Two, three or five numbers fit; four would give RIGHT without UP. Filling up to five
            // with zeros makes the missing shift 0, and a zoom of 0 then becomes 1.
            std::vector<float> n = words.Numbers(2, 5, "portrait AROUND ABOVE [ZOOM [RIGHT UP]]");
            if (n.size() == 4 || (n.size() > 2 && n[2] <= 0)) words.Fail("portrait AROUND ABOVE [ZOOM [RIGHT UP]]");
            n.resize(5);
            figure.portrait = {n[0], n[1], n[2] > 0 ? n[2] : 1, {n[3], n[4]}};
        } else if (key == "moves") {
            std::optional<Gait::Kind> kind = MemberNamed<Gait::Kind>(words.Next());
            if (!kind) words.Fail("a figure moves by swim, dive, slither, pulse, wobble, sway or hover");
            // A gait named again replaces the one of its kind, so a figure can change the amount
            // that it has from its kin. An unknown kind equals no gait and removes nothing.
            std::erase_if(figure.gaits, [&](const Gait& gait) { return gait.kind == kind; });
            if (kind) figure.gaits.push_back({*kind, Optional(words, 1, "[AMOUNT]")});
        } else {
            return false;
        }
        return true;
    }

    void ReadLine(const DataNode& node, const Context& context) {
        const std::string& key = node.Key();
        Words words(node);
        Line line;
        const DataNode* used = nullptr;
        if (IsForm(key)) {
            Color color = ReadColor(words, context);
            // The assignment replaces the whole PlainForm, coat included, so the colour, though
            // read first, must be set after it.
            static_cast<PlainForm&>(line) = ReadForm(key, words);
            line.form.coat.color = color;
        } else if (key == "child") {
            line.name = words.Next();
            line.anchor = VectorIn(words.Numbers(3, 3, "child NAME X Y Z"));
        } else if (key == "use") {
            used = FindRecipe(words, context);
        } else if (key == "shape") {
            return ReadShape(node, context);
        } else if (key != "group") {
            words.Fail(fmt::format("\"{}\" is nothing that can stand here", key));
        }
        ReadOptions(words, line, IsForm(key), context);
        // Faults are told before the line is left out. Leaving out a line drops everything
        // indented under it as well.
        if (!Check(node, words) || context.leftOut->contains(line.name)) return;

        for (const Matrix& copy : line.copies) {
            Context inner = Below(context);
            // The lines below take over the place of the copy, but not `line.place`: what "turn"
            // and "squash" do to a form stays with that form.
            inner.place = context.place * copy;
            // AddForm may set `inner.mover`, and AddPiece gives the new piece, so both must come
            // before the lines below are read with `inner`.
            if (IsForm(key)) AddForm(words, line, inner);
            if (key == "child") inner.piece = AddPiece(line, inner);
            // AddForm can fail too, and then the remaining copies are skipped.
            if (!Check(node, words)) return;
            used ? Use(*used, node, inner) : ReadBelow(node, inner);
        }
    }

    void ReadBelow(const DataNode& node, const Context& context) {
        for (const DataNode& line : node.Children()) ReadLine(line, context);
    }

    void Use(const DataNode& used, const DataNode& node, Context context) {
        // These start empty, so a used recipe sees only the changes written below "use", not all
        // colours of its user. The words of those changes are still looked up among the user's
        // colours, which is why `context` is switched only after the loop.
        Recipes::Colors colors;
        std::set<std::string> leftOut;
        for (const DataNode& line : node.Children()) {
            Words words(line);
            if (!IsChange(line)) words.Fail("only \"color\" and \"without\" stand below \"use\"");
            ReadChange(line, words, colors, leftOut, context);
            Check(line, words);
        }
        context.colors = &colors;
        context.leftOut = &leftOut;
        ReadRecipe(used, context, false);
    }

    void ReadOptions(Words& words, Line& line, bool isForm, const Context& context) {
        while (!words.IsAtEnd()) {
            const std::string& option = words.Next();
            if (option == "named") {
                line.name = words.Next();
            } else if (option == "hidden" && !isForm) {
                line.isHidden = true;
            } else if (option == "hard" && !isForm) {
                line.isHardOnly = true;
            } else if (!(isForm &&
                         (ReadBuild(option, words, line) || ReadCoat(option, words, line.form.coat, context))) &&
                       !ReadPlacing(option, words, line)) {
                words.Fail(fmt::format("\"{}\" is no option of this line", option));
            }
        }
        if (line.copies.size() > MOST_COPIES) words.Fail("it is repeated too often");
    }

    static bool ReadPlacing(const std::string& option, Words& words, Line& line) {
        if (option == "at") {
            line.Move(Moved(VectorIn(words.Numbers(3, 3, "at X Y Z"))));
        } else if (option == "turn") {
            // The anchor is moved to the origin, turned about and moved back. For a child that is
            // the point given after its name.
            line.Move(Moved(line.anchor) * ReadTurn(words) * Moved(-line.anchor));
        } else if (option == "size") {
            line.Move(ReadScale(words));
        } else if (option == "pair") {
            // Factor 1 for the first copy and -1 for the second, which mirrors it across the plane
            // x = 0.
            line.Repeat(2, [](float i) { return Scaled({1 - 2 * i, 1, 1}); });
        } else if (option == "repeat") {
            std::vector<float> n = words.Numbers(4, 6, "repeat COUNT DX DY DZ [DEGREES [SCALE]]");
            Matrix step = Moved(VectorIn(n, 1)) * Turned({0, n.size() > 4 ? n[4] : 0, 0}) *
                          Scaled(Vector3(n.size() > 5 ? n[5] : 1));
            Matrix place(1);
            // Repeat asks with the same `i` for each earlier copy, so `steps` remembers how many
            // steps `place` holds already. Steps build on each other: with DX 1 and SCALE 0.5 the
            // copies stand at 0, 1, 1.5 and 1.75.
            line.Repeat(n[0], [&, steps = 0.f](float i) mutable {
                for (; steps < i; ++steps) place *= step;
                return place;
            });
        } else if (option == "around") {
            std::vector<float> n = words.Numbers(1, 2, "around COUNT [DEGREES-APART]");
            // Without an angle the copies share the full circle, so 6 of them are 60 degrees
            // apart.
            line.Repeat(n[0], [&](float i) { return Turned({0, i * (n.size() > 1 ? n[1] : 360 / n[0]), 0}); });
        } else if (option == "allover") {
            std::vector<float> n = words.Numbers(1, 2, "allover COUNT [DEGREES-FROM-THE-TOP]");
            float lowest = std::cos(glm::radians(n.size() > 1 ? n[1] : 180));
            // Even steps in the cosine spread the copies evenly over the surface of a sphere, and
            // the half step keeps them off the very top. Two copies without a limit get cosines of
            // 0.5 and -0.5, so they tilt by 60 and 120 degrees. The golden angle keeps neighbours
            // from lining up.
            line.Repeat(n[0], [&](float i) {
                return Turned(
                    {glm::degrees(std::acos(std::lerp(1.f, lowest, (i + 0.5f) / n[0]))), i * GOLDEN_ANGLE, 0});
            });
        } else {
            return false;
        }
        return true;
    }

    static bool ReadBuild(const std::string& option, Words& words, Line& line) {
        Form& form = line.form;
        if (auto role = MemberNamed<Form::Role>(option)) {
            form.role = *role;
        } else if (auto kind = MemberNamed<Mover::Kind>(option)) {
            line.mover = {.kind = *kind, .amount = Optional(words, 1, "[AMOUNT]")};
        } else if (option == "turn") {
            line.place = Moved(line.anchor) * ReadTurn(words) * Moved(-line.anchor) * line.place;
        } else if (option == "squash") {
            Squash(words, line);
        } else if (option == "blend") {
            line.blend = words.Numbers(1, 1, "blend LENGTH")[0];
        } else if (option == "lumpy") {
            std::vector<float> n = words.Numbers(2, 2, "lumpy HEIGHT SIZE");
            if (n[1] <= 0) words.Fail("lumps need a size above 0");
            form.lumpHeight = n[0];
            form.lumpSize = n[1];
        } else if (option == "sides") {
            // A fraction is cut off before the clamp, so 6.9 gives 6 sides.
            form.sides = std::clamp(int(words.Numbers(1, 1, "sides COUNT")[0]), 3, 64);
        } else if (option == "straight") {
            form.isCurved = false;
        } else if (option == "cling") {
            form.clings = true;
        } else {
            return false;
        }
        return true;
    }

    // The points of a chain stay where they are; only its girth changes.
    static void Squash(Words& words, Line& line) {
        Vector3 factors = VectorIn(words.Numbers(3, 3, "squash X Y Z"));
        // Dividing here undoes the scale that `place` gets: with a factor of 0.5, a point at 2 is
        // stored as 4 and ends at 2 again. The girth in `w` isn't divided, so it alone is
        // squashed.
        for (Vector4& point : line.form.points) point = Vector4(Vector3(point) / factors, point.w);
        line.place *= Scaled(factors);
    }

    bool ReadCoat(const std::string& option, Words& words, Coat& coat, const Context& context) {
        using Kind = Coat::Pattern::Kind;
        if (auto kind = MemberNamed<Kind>(option)) {
            Color color = ReadColor(words, context);
            bool isPart = kind == Kind::Belly || kind == Kind::Tip;
            // Belly and Tip can do without numbers and then have a part of 0.33. Other patterns
            // must state their size. The second number is 0.45 if it is left out.
            std::vector<float> n = words.Numbers(isPart ? 0 : 1, 2, isPart ? "COLOUR [PART]" : "COLOUR SIZE [SHARE]");
            coat.patterns.push_back({*kind, color, n.empty() ? 0.33f : n[0], n.size() > 1 ? n[1] : 0.45f});
            if (coat.patterns.back().size <= 0) words.Fail("a pattern needs a size above 0");
        } else if (option == "glow") {
            coat.glow = Optional(words, 1, "glow [AMOUNT]");
        } else if (option == "gloss") {
            coat.gloss = Optional(words, 0.7f, "gloss [AMOUNT]");
        } else if (option == "glass") {
            // Kept below 1 because Skin tells glass by an opacity under 1; "glass 1" would
            // otherwise be solid.
            coat.opacity = std::min(Optional(words, 0.3f, "glass [OPACITY]"), 0.99f);
            // Raises the gloss but never lowers it; a "gloss" further right on the line still
            // replaces it.
            coat.gloss = std::max(coat.gloss, 0.7f);
        } else {
            return false;
        }
        return true;
    }

    void AddForm(Words& words, const Line& line, Context& context) {
        Form form = line.form;
        float scale = ScaleOf(context.place);
        if (form.isCurved) form.points = Curved(form.points);
        // Lengths kept as plain numbers have to be scaled by hand to fit the placed form.
        form.lumpHeight *= scale;
        form.lumpSize *= scale;
        form.SetPlace(context.place * line.place);
        // Written as a negation so that a thickness that is not a number fails too.
        if (!(form.Thickness() > 0) || !std::isfinite(form.Bounds().Diagonal())) return words.Fail("it has no size");
        if (form.kind == Form::Kind::Sheet && form.role == Form::Role::Hard)
            return words.Fail("a sheet can't be hard; a plate is");
        if (++formCount > MOST_COPIES) return words.Fail("the figure has too many parts");

        // A blend that was given is in the units of the line and needs the scale. Otherwise paint
        // has none, and the rest gets 0.6 of the thickness of the form, which is measured once it
        // is placed.
        form.blend = line.blend ? *line.blend * scale : form.role == Form::Role::Paint ? 0 : form.Thickness() * 0.6f;
        for (Coat::Pattern& pattern : form.coat.patterns) {
            using enum Coat::Pattern::Kind;
            // The sizes of these three kinds stay as they were written, however large the form
            // becomes.
            if (pattern.kind != Rays && pattern.kind != Belly && pattern.kind != Tip) pattern.size *= scale;
        }
        if (line.mover) {
            // The index is taken before the mover is added. As `context` is the caller's `inner`,
            // forms indented under this one move along with it.
            context.mover = int(blueprint.movers.size());
            blueprint.movers.push_back(MoverOf(*line.mover, form));
        }
        form.mover = context.mover;
        blueprint.pieces[context.piece].forms.push_back(std::move(form));
    }

    // A chain or a sheet hangs on its first point; a leg without points on its top, anything else on its inner end.
    static Mover MoverOf(Mover mover, const Form& form) {
        if (form.points.empty()) {
            Vector3 middle = form.Bounds().Center(), half = form.Bounds().Size() / 2.f;
            bool hangs = mover.kind == Mover::Kind::Leg || mover.kind == Mover::Kind::Arm;
            // Without points the box around the form decides. Limbs point down. A form clearly off
            // the middle points sideways: with its middle at x = 3 and half a width of 1, the root
            // is at 2 and the tip at 4. One near the middle points along z, to the side on which
            // it lies.
            Vector3 out = hangs                             ? Vector3(0, -1, 0)
                          : std::abs(middle.x) > half.x / 4 ? Vector3(glm::sign(middle.x), 0, 0)
                                                            : Vector3(0, 0, middle.z < 0 ? -1 : 1);
            mover.root = middle - out * half;
            mover.tip = middle + out * half;
            return mover;
        }
        mover.root = mover.tip = PointIn(form.Place(), form.points[0]);
        for (const Vector4& own : form.points) {
            Vector3 point = PointIn(form.Place(), own);
            // The tip is the point farthest from the root, which need not be the last one if the
            // chain curls back. A single point is both root and tip.
            if (glm::distance(point, mover.root) > glm::distance(mover.tip, mover.root)) mover.tip = point;
        }
        return mover;
    }

    // Copies of a child are "NAME", "NAME 2" and so on.
    size_t AddPiece(const Line& line, const Context& context) {
        // Counted for each parent piece, so equal names under different parents don't get numbers.
        int count = ++childCounts[{context.piece, line.name}];
        blueprint.pieces.push_back({.name = count == 1 ? line.name : fmt::format("{} {}", line.name, count),
                                    .parent = int(context.piece),
                                    .pivot = PointIn(context.place, line.anchor),
                                    .isHidden = line.isHidden});
        return blueprint.pieces.size() - 1;
    }

    void ReadShape(const DataNode& node, const Context& context) {
        std::vector<Warp> warps;
        for (const DataNode& step : node.Children()) {
            Words words(step);
            bool isPull = step.Key() == "pull";
            if (!isPull && step.Key() != "swell") words.Fail("a shape is made of \"pull\" and \"swell\"");
            std::vector<float> n = isPull ? words.Numbers(7, 7, "X Y Z REACH DX DY DZ")
                                          : words.Numbers(5, 7, "X Y Z REACH FACTOR, or three factors", 2);
            if (n[3] <= 0) words.Fail("it needs a reach above 0");
            Line line;
            // Read as the options of a line that is no form, so a step can be placed and repeated
            // like a group, and "hard" marks it as sparing the skin.
            ReadOptions(words, line, false, context);
            if (!Check(step, words)) continue;
            Vector3 amount = n.size() == 5 ? Vector3(n[4]) : VectorIn(n, 4);
            for (const Matrix& copy : line.copies) {
                // The place maps a unit sphere onto the reach around the point. A pull is
                // therefore divided by the reach: with a reach of 2, DX 1 becomes 0.5, which the
                // place makes 1 again.
                warps.push_back({.place = context.place * copy * Moved(VectorIn(n)) * Scaled(Vector3(n[3])),
                                 .move = isPull ? amount / n[3] : Vector3(0),
                                 .scale = isPull ? Vector3(1) : amount,
                                 .sparesSkin = line.isHardOnly});
            }
        }
        auto& shapes = blueprint.pieces[context.piece].shapes;
        auto known = std::ranges::find_if(shapes, [&](const auto& shape) { return shape.first == node.Word(1); });
        // Lines with the same shape name in one piece add to one shape, so each copy of a repeated
        // group can contribute its warps.
        if (known == shapes.end()) known = shapes.insert(known, {node.Word(1), {}});
        known->second.insert(known->second.end(), warps.begin(), warps.end());
    }

    static float Optional(Words& words, float usual, std::string_view wanted) {
        std::vector<float> numbers = words.Numbers(0, 1, wanted);
        return numbers.empty() ? usual : numbers[0];
    }

    static Matrix ReadTurn(Words& words) {
        std::vector<float> n = words.Numbers(1, 3, "turn Y, or turn X Y Z", 2);
        return Turned(n.size() == 1 ? Vector3(0, n[0], 0) : VectorIn(n));
    }

    static Matrix ReadScale(Words& words) {
        std::vector<float> n = words.Numbers(1, 3, "size FACTOR, or size X Y Z", 2);
        return Scaled(n.size() == 1 ? Vector3(n[0]) : VectorIn(n));
    }

    Color ReadColor(Words& words, const Context& context) {
        Color color = words.NextColor(recipes, *context.colors);
        fingerprint.Add(color.Packed());   // the palette may have changed
        return color;
    }

    const DataNode* FindRecipe(Words& words, const Context& context) const {
        const std::string& path = words.Next();
        const DataNode* row = recipes.Find(path);
        if (!row) words.Fail(fmt::format("there is no recipe \"{}\"", path));
        // Indented lines deepen the count as well as recipes do.
        if (context.depth > DEEPEST) words.Fail(fmt::format("\"{}\" is made of itself", path));
        // Any fault so far stops further recipes. Without this, a recipe that names itself twice
        // would double the work at each level before the walk came to its end.
        return words.Fault().empty() && faulty.empty() ? row : nullptr;
    }

    static Context Below(Context context) { return ++context.depth, context; }

    // A line that is repeated tells its fault once.
    bool Check(const DataNode& line, const Words& words) {
        // The result tells whether there is a fault, even if this line was reported before.
        if (!words.Fault().empty() && faulty.insert(&line).second) line.Report(words.Fault());
        return words.Fault().empty();
    }

    const Recipes& recipes;
    Blueprint blueprint, ignored;
    cache::Fingerprint fingerprint;
    std::set<const DataNode*> faulty;
    std::map<std::pair<size_t, std::string>, int> childCounts;
    size_t formCount = 0;
};

}   // namespace

Blueprint ResolveRecipe(const Recipes& recipes, const DataNode& row) { return Resolver(recipes).Resolve(row); }

}   // namespace figures
