/*
 * Builds the picture of the breach in code, from flat meshes, lines and particle systems. Build
 * hangs the pieces under two objects and returns a figure that refers to them, through which other
 * code, such as BreachTapFeedback, moves and colours them. The helpers at the top turn lists of
 * corners into meshes, outlines and sparks; the functions after them put together cells, layers,
 * skin, particles and light. MissingPiece checks a figure before it is played.
 */
#include "chamber/breach/FutureBreachFigure.h"

#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Particles.h"
#include "online/guests/TreeGuests.h"

using namespace engine;

namespace game {

namespace {

// Cells stand at whole multiples of this, so diagonal neighbours share a side: those at (0, 0) and
// (1, 1) both have corners at (0.72, 0) and (0, 0.72).
constexpr float FACET = 0.72f;        // from the middle of a cell to its corners
constexpr Vector2 SKIN(3.9f, 6.4f);   // from the middle of the figure to the ends of the red skin
constexpr Color RED = Color::Hex(0xff4a5a), EMBER = Color::Hex(0xffb08a), FUTURE = Color::Hex(0x8fdcff);
constexpr Color STONE = Color::Hex(0x4a4560);

// The order of drawing, from the back to the front. The tree's lines have 1, its tiles 2.
enum Order { LIGHT = -1, SKINS = 0, LAYERS = 4, BACKS = 7, HALVES, LINES, SPARKS };

struct Corner {
    Vector2 place;
    Color color;
    float order = 0;   // when it dissolves, from 0 to 1
};

// Adds a triangle for the first corner and each two neighbours among the others.
void AddFan(Mesh& mesh, std::initializer_list<Corner> corners) {
    // Indices start after the vertices already there, so one mesh can take several fans. For the
    // second fan in AddHalf this is 3, and its triangle is 3, 4, 5.
    uint32_t first = uint32_t(mesh.vertices.size());
    for (const Corner& corner : corners)
        mesh.Add({.position = {corner.place, 0}, .uv = {corner.order, 0}, .color = corner.color.Packed()});
    // The last corner isn't joined to the first outer one. A closed shape must repeat that corner,
    // as Diamond does: its six corners give four triangles.
    for (uint32_t i = first + 2; i < mesh.vertices.size(); ++i) mesh.AddTriangle(first, i - 1, i);
    mesh.MarkChanged();
}

std::shared_ptr<Mesh> Fan(std::initializer_list<Corner> corners) {
    auto mesh = std::make_shared<Mesh>();
    AddFan(*mesh, corners);
    return mesh;
}

// The edge has order 0 and the middle 1, so a diamond dissolves from its rim inwards.
std::shared_ptr<Mesh> Diamond(float size, const Color& middle, const Color& edge) {
    return Fan({{{0, 0}, middle, 1},
                {{0, size}, edge},
                {{size, 0}, edge},
                {{0, -size}, edge},
                {{-size, 0}, edge},
                {{0, size}, edge}});
}

MeshRenderer& AddFlat(SceneObject& parent, std::string name, std::shared_ptr<Mesh> mesh, int order,
                      const char* material = "flat") {
    return parent.AddChild(std::move(name)).Add<MeshRenderer>([&](MeshRenderer& renderer) {
        renderer.mesh = std::move(mesh);
        renderer.materials = {Material::Find(material)};
        renderer.order = order;
    });
}

MeshRenderer& AddHalo(SceneObject& parent, std::string name, Vector2 size, const Color& color) {
    MeshRenderer& halo = AddFlat(parent, std::move(name), MakeQuad(size), LIGHT, "halo");
    // Set on the renderer and not on the material, which is looked up by name and may serve other
    // renderers.
    halo.overrides.Set("_Color", color);
    return halo;
}

FutureBreachLine& AddSegment(SceneObject& parent, Vector2 from, Vector2 to, const Color& color, float width) {
    return parent.AddChild("line").Add<FutureBreachLine>([&](FutureBreachLine& line) {
        line.from = from;
        line.to = to;
        line.ownColor = color;
        line.ownWidth = width;
        line.order = LINES;
    });
}

std::array<Vector2, 4> Corners(float size) { return {{{0, size}, {size, 0}, {0, -size}, {-size, 0}}}; }

FutureBreachLineGroup& AddOutline(SceneObject& parent, std::string name, float size, const Color& color, float width) {
    auto& group = parent.AddChild(std::move(name)).Add<FutureBreachLineGroup>();
    std::array<Vector2, 4> corners = Corners(size);
    // The remainder closes the outline: the fourth line runs from the left corner back to the top.
    for (size_t i = 0; i < corners.size(); ++i)
        AddSegment(group.object(), corners[i], corners[(i + 1) % 4], color, width);
    return group;
}

template <class Style>
ParticleSystem& AddSparks(SceneObject& parent, std::string name, const Color& color, Style style) {
    return parent.AddChild(std::move(name)).Add<ParticleSystem>([&](ParticleSystem& sparks) {
        sparks.order = SPARKS;
        // Without a rate nothing is emitted steadily. `style` runs last and can replace this and
        // the other values set here.
        sparks.rate = 0;
        sparks.usesRealTime = true;
        sparks.isInWorld = false;
        sparks.startColor = color;
        // A spark fades in during the first tenth of its life and out over the rest: one that
        // lives 4 seconds is brightest after 0.4.
        sparks.color = {{0, WHITE.WithAlpha(0)}, {0.1f, WHITE}, {1, WHITE.WithAlpha(0)}};
        sparks.size = {0.1f, 0.22f};
        style(sparks);
    });
}

// Two faces of a low pyramid, lit from the upper left. `side` is -1 for the left half.
FutureBreachCell::Half AddHalf(SceneObject& cell, float side) {
    // Slightly smaller than the cell's back, which therefore shows as a thin dark rim.
    constexpr float SIZE = FACET * 0.96f;
    auto mesh = std::make_shared<Mesh>();
    for (float up : {1.f, -1.f}) {
        // The upper left face gets 0.72 + 0.17 + 0.11 = 1, the lower left 0.66, the upper right
        // 0.78 and the lower right 0.44. The light is in the vertices and the stone's colour in an
        // override, so either can change alone.
        Color shade = Color::Hex(0xdff3ff).Times(0.72f + 0.17f * up - 0.11f * side);
        AddFan(*mesh, {{{0, 0}, shade}, {{0, up * SIZE}, shade.Times(0.85f)}, {{side * SIZE, 0}, shade.Times(0.85f)}});
    }
    SceneObject& root = cell.AddChild(side < 0 ? "left" : "right");
    MeshRenderer& model = AddFlat(root, "model", mesh, HALVES);
    model.overrides.Set("_Color", STONE);
    // Markers draw nothing: their place and scale describe a stage of the half's opening. They are
    // siblings of the model, so their values can be applied to it directly. For the left half
    // "open" lies at x = -0.3, at half size.
    auto mark = [&](const char* name, float aside, float size) -> SceneObject& {
        SceneObject& marker = AddAt(root, name, {side * aside, 0});
        marker.SetScale(size);
        return marker;
    };
    return {root, model.object(), mark("ajar", 0.1f, 0.72f), mark("open", 0.3f, 0.5f), mark("aligned", 0.03f, 0.9f)};
}

FutureBreachCell& AddCell(SceneObject& parent, Vector2 place) {
    SceneObject& object = AddAt(parent, "cell", place * FACET);
    return object.Add<FutureBreachCell>([&](FutureBreachCell& cell) {
        cell.CanSpin = place != Vector2(0);
        cell.bgDiamond =
            AddFlat(object, "back", Diamond(FACET, Color::Hex(0x120c1c), Color::Hex(0x120c1c)), BACKS).object();
        cell.halves = {AddHalf(object, -1), AddHalf(object, 1)};
        cell.outerLines = AddOutline(object, "outer", FACET, EMBER, 0.035f);
        cell.innerLines = AddOutline(object, "inner", FACET * 0.5f, RED, 0.028f);
        cell.innerLines->settings.sequenceType = FutureBreachLineGroupSettings::SequenceType::Parallel;
        cell.splitLines = object.AddChild("split").Add<FutureBreachLineGroup>();
        // Copied after the sequence type is set, so that both groups run in parallel; the outer
        // lines keep their default.
        cell.splitLines->settings = cell.innerLines->settings;
        AddSegment(cell.splitLines->object(), {0, 0}, {0, FACET}, FUTURE, 0.03f);
        // Both segments touch the middle of the cell, but this one ends there while the upper one
        // starts there, hence `reverse`.
        AddSegment(cell.splitLines->object(), {0, -FACET}, {0, 0}, FUTURE, 0.03f).reverse = true;
        cell.splitDiamond = AddFlat(object, "heart", Diamond(0.13f, WHITE, FUTURE), SPARKS).object();
        // Stays last, when all parts of the cell are in place.
        cell.Capture();
    });
}

FutureBreachLayer& AddLayer(SceneObject& parent, int depth) {
    // The nine cells reach 3 * 0.72 = 2.16 from the middle. The deepest layer adds 0.3 to that,
    // and each one before it another 0.3, so every layer shows around the cells.
    float size = 3 * FACET + 0.3f * float(FutureBreachFigure::DEPTHS - depth);
    Color light = Mix(RED, FUTURE, float(depth) / 2), skin = Color::Hex(0x5c1020).Times(1 + 0.3f * float(depth));
    SceneObject& object = parent.AddChild("layer");
    return object.Add<FutureBreachLayer>([&](FutureBreachLayer& layer) {
        layer.drawLines = AddOutline(object, "outline", size, RED, 0.05f);
        // Deeper layers are smaller and drawn later, so they lie on top of the larger ones. The
        // orders from 4 to 6 leave room for three; a fourth would share the order of the cells'
        // backs.
        layer.redBG = AddFlat(object, "skin", Diamond(size, skin, skin), LAYERS + depth, "breach");
        for (Vector2 corner : Corners(size)) layer.echo.push_back({{corner, 0}, 0.06f, light.Times(0.5f)});
        layer.tapParticles = AddSparks(object, "sparks", light, [&](ParticleSystem& sparks) {
            sparks.loops = sparks.playsAtOnce = false;
            sparks.duration = 0.1f;
            sparks.bursts = {{0, 14}};
            sparks.source = ParticleStyle::Source::Circle;
            // The sides of a diamond are about 0.71 of its size from the middle, so the sparks
            // start just inside them.
            sparks.extent.x = size * 0.7f;
            sparks.speed = {2, 5};
            sparks.drag = 2;
            sparks.lifetime = {0.4f, 0.8f};
        });
    });
}

void AddSkin(FutureBreachFigure& figure, SceneObject& holder) {
    auto addSide = [&](float side, Ref<MeshRenderer>& skin, Ref<FutureBreachLine>& edge, Ref<ParticleSystem>& drift) {
        constexpr Color DEEP = Color::Hex(0x7a1428, 0.85f), THIN = Color::Hex(0x7a1428, 0);
        // The orders rise from 0 in the middle over 0.2 at the tips to 1 outside, so each half of
        // the skin dissolves from the breach outwards. The outer colours are nearly or fully
        // transparent, which hides the shape's rim.
        auto mesh = Fan({{{0, 0}, DEEP},
                         {{0, SKIN.y}, THIN, 0.2f},
                         {{side * SKIN.x * 0.75f, SKIN.y * 0.45f}, THIN, 1},
                         {{side * SKIN.x, 0}, THIN.WithAlpha(0.25f), 1},
                         {{side * SKIN.x * 0.75f, -SKIN.y * 0.45f}, THIN, 1},
                         {{0, -SKIN.y}, THIN, 0.2f}});
        skin = AddFlat(holder, "skin", mesh, SKINS, "breach");
        // `side` also turns the direction: the right edge runs downwards and the left one upwards.
        edge = AddSegment(holder, {side * 0.09f, side * SKIN.y}, {side * 0.09f, -side * SKIN.y}, RED.WithAlpha(0.3f),
                          0.03f);
        // AddSegment puts lines above the cells; this one belongs behind them, with the skin.
        edge->order = SKINS;
        drift = AddSparks(holder, "drift", RED, [&](ParticleSystem& motes) {
            motes.order = SKINS;
            motes.rate = 7;
            motes.source = ParticleStyle::Source::Box;
            motes.extent = {0.35f, SKIN.y * 0.85f, 0};
            motes.speed = 0;
            // The motes start at rest, and this pulls them away from the breach, to the left or to
            // the right.
            motes.force = {side * 0.12f, 0, 0};
            motes.lifetime = {2, 4};
        });
    };
    addSide(-1, figure.redBG_L, figure.lMembrane, figure.membraneParticlesL);
    addSide(1, figure.redBG_R, figure.rMembrane, figure.membraneParticlesR);
    figure.redGlow = AddHalo(holder, "red glow", SKIN * 3.f, RED.WithAlpha(0.4f));
    figure.vBreachLine = AddSegment(holder, {0, SKIN.y}, {0, -SKIN.y}, Color::Hex(0xff8090), 0.16f);
}

void AddParticles(FutureBreachFigure& figure, SceneObject& holder) {
    figure.redBGParticles = AddSparks(holder, "embers", RED.WithAlpha(0.5f), [](ParticleSystem& embers) {
        embers.order = SKINS;
        embers.rate = 9;
        embers.source = ParticleStyle::Source::Disc;
        embers.extent.x = SKIN.x;
        embers.speed = {0.05f, 0.3f};
        embers.lifetime = {3, 5};
    });
    figure.spikeParticles = AddSparks(holder, "spikes", FUTURE, [](ParticleSystem& spikes) {
        spikes.order = BACKS;
        spikes.playsAtOnce = false;
        spikes.rate = 45;
        spikes.source = ParticleStyle::Source::Circle;
        spikes.extent.x = 1.2f;
        spikes.speed = {3, 6};
        spikes.lifetime = {0.4f, 0.7f};
        spikes.size = {0.06f, 0.12f};
        spikes.stretch = 2.5f;
    });
    // Shreds and tears keep the rate of 0 and come through Emit, as in EmitMembraneParticles.
    figure.membraneParticles = AddSparks(holder, "shreds", EMBER, [](ParticleSystem& shreds) {
        shreds.source = ParticleStyle::Source::Box;
        shreds.extent = {0.2f, SKIN.y * 0.8f, 0};
        shreds.speed = {0.5f, 2};
        shreds.wander = 1;
        shreds.lifetime = {0.5f, 1.1f};
    });
    figure.membraneParticlesLine = AddSparks(holder, "tears", FUTURE, [](ParticleSystem& tears) {
        tears.source = ParticleStyle::Source::Box;
        tears.extent = {0, SKIN.y * 0.8f, 0};
        tears.speed = 0;
        // More than eleven days in seconds: with no speed and a colour that doesn't fade, a tear
        // stays where it opened.
        tears.lifetime = 1e6f;
        tears.size = {0.4f, 0.6f};
        tears.color = WHITE;
    });
}

SceneObject& AddSparkle(SceneObject& holder) {
    constexpr float RAY = 5.5f, WAIST = 0.55f;
    constexpr Color TIP = FUTURE;
    // The corners at the waist, 0.55 from both axes, pull the outline in between the rays; without
    // them it would be a plain diamond. A fan still works, because the middle sees every corner.
    auto star = Fan({{{0, 0}, WHITE},
                     {{0, RAY}, TIP},
                     {{WAIST, WAIST}, WHITE},
                     {{RAY, 0}, TIP},
                     {{WAIST, -WAIST}, WHITE},
                     {{0, -RAY}, TIP},
                     {{-WAIST, -WAIST}, WHITE},
                     {{-RAY, 0}, TIP},
                     {{-WAIST, WAIST}, WHITE},
                     {{0, RAY}, TIP}});
    return AddFlat(holder, "sparkle", star, SPARKS).object();
}

// The light of the future falls through the breach to the right, where the roads of the future lie.
void AddFutureLight(FutureBreachFigure& figure, SceneObject& lasting) {
    // These lights go under `lasting`, apart from the rest of the figure, so they don't depend on
    // `holder`.
    figure.futureLine = AddHalo(lasting, "future line", {44, 0.5f}, Color::Hex(0x9f8cff, 0.8f));
    figure.futureGlow = AddHalo(lasting, "future glow", {20, 20}, Color::Hex(0x5a7cff, 0.35f));
    // Reaches 14 to the right but only 2.5 to the left, and fades to nothing at every outer
    // corner. All orders are equal, so no part dissolves before another.
    auto beam = Fan({{{0, 0}, FUTURE.WithAlpha(0.22f), 1},
                     {{0, 5}, FUTURE.WithAlpha(0), 1},
                     {{14, 8}, FUTURE.WithAlpha(0), 1},
                     {{14, -8}, FUTURE.WithAlpha(0), 1},
                     {{0, -5}, FUTURE.WithAlpha(0), 1},
                     {{-2.5f, 0}, FUTURE.WithAlpha(0), 1},
                     {{0, 5}, FUTURE.WithAlpha(0), 1}});
    figure.futureShimmer = AddFlat(lasting, "future shimmer", beam, LIGHT, "breach shimmer");
}

}   // namespace

FutureBreachFigure FutureBreachFigure::Build(SceneObject& holder, SceneObject& lasting) {
    // A cell's index here is its index in `cells`: 0 to 3 are the tips, clockwise from the top, 4
    // is the middle, and 5 to 8 lie between the tips, clockwise from the upper right. Changing the
    // order changes which cell each index means.
    constexpr Vector2 CELLS[PLACES] = {{0, 2}, {2, 0}, {0, -2}, {-2, 0}, {0, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    FutureBreachFigure figure;
    figure.spinContainer = holder.AddChild("spinContainer");
    for (int place = 0; place < PLACES; ++place) figure.cells[place] = AddCell(*figure.spinContainer, CELLS[place]);
    for (int depth = 0; depth < DEPTHS; ++depth) figure.layers[depth] = AddLayer(holder, depth);
    AddSkin(figure, holder);
    AddParticles(figure, holder);
    figure.sparkleDiamond = AddSparkle(holder);
    AddFutureLight(figure, lasting);
    return figure;
}

// Returns the message for the first group with a gap, or nothing if all the pieces tested are
// there. Cells and layers are not among them.
std::optional<std::string> FutureBreachFigure::MissingPiece() const {
    bool hasParticles = std::ranges::all_of(std::array{spikeParticles, redBGParticles, membraneParticles,
                                                       membraneParticlesLine, membraneParticlesL, membraneParticlesR},
                                            [](const auto& particles) { return bool(particles); });
    if (!spinContainer || !hasParticles) return "Assign the spin container and all particles on FutureBreachSequence.";
    if (!sparkleDiamond || !vBreachLine || !lMembrane || !rMembrane || !redBG_L || !redBG_R || !redGlow)
        return "Assign the sparkle diamond, vertical breach line, two membranes, and two red backgrounds in "
               "FutureBreachSequence > Finale.";
    if (!futureLine || !futureGlow || !futureShimmer)
        return "Assign Future Line, Future Shimmer, and Future Glow on FutureBreachSequence before playing the ending.";
    return {};
}

}   // namespace game
