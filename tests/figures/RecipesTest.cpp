/*
 * Checks how recipe text becomes a figure: it is parsed, resolved to a Blueprint and meshed to a
 * FigureData, whose meshes link to coarser ones. Resolve stops at the Blueprint, for inheritance,
 * faults and fingerprints, while Make goes on to the mesh, for volume, legs and pivots. Two tests
 * also write a figure to a temporary folder and read it back. Shapes are judged by measured
 * volumes and places rather than by lists of vertices, so the mesher may lay its triangles
 * differently and still pass.
 */
#include "figures/Recipes.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Log.h"
#include "engine/render/CloseUp.h"
#include "engine/render/Mesh.h"
#include "figures/Mesher.h"
#include "support/files/TemporaryFolder.h"

using namespace engine;
using namespace figures;

namespace {

// The last figure of a file.
Blueprint Resolve(const std::string& text) {
    Recipes recipes;
    recipes.Add(DataFile::Parse(text, "toys.txt"));
    // Whatever a figure borrows must stand in the same text, and the figure under test must come
    // last.
    return recipes.Resolve(recipes.Figures().back());
}

// The first line gets its tab here; further lines must bring their own, one for the figure's level
// and one more for each level below.
FigureData Make(const std::string& lines) { return MeshFigure(Resolve("figure toy\n\tdetail .4\n\t" + lines)); }

// Negative if it is inside out; anything, if it has holes.
float VolumeOf(const Mesh& mesh) {
    // Adds up the signed tetrahedra between the triangles and one common point. On a closed mesh
    // the choice of that point doesn't matter. The shift by (3, 5, 7) moves it off the origin,
    // where the edge of a hole could lie in one plane with it and the missing triangles would go
    // unnoticed.
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        auto corner = [&](size_t k) { return mesh.vertices[mesh.indices[i + k]].position + Vector3(3, 5, 7); };
        volume += glm::dot(corner(0), glm::cross(corner(1), corner(2))) / 6;
    }
    return volume;
}

// Gives an index that also fits lists kept per vertex, such as stirs. The mesh must not be empty,
// or the 0 returned would name no vertex.
size_t NearestVertex(const Mesh& mesh, const Vector3& place) {
    auto distance = [&](const Vertex& vertex) { return glm::distance(vertex.position, place); };
    return size_t(std::ranges::min_element(mesh.vertices, {}, distance) - mesh.vertices.begin());
}

}   // namespace

TEST(Recipes, EveryFormIsClosedAndAsLargeAsItsLineSays) {
    constexpr float PI = 3.1416f;
    struct Case {
        const char* line;
        float volume;
    };
    // The limb is a cylinder of PI / 2 and two half balls of together PI / 6, halved by squash. A
    // box stands on its base, so the one at -2 with height 2 ends at 0 and takes the lower half of
    // the ball. The cylinder of 4 sides that ends in 0 is a pyramid on a 2 by 2 square: 4 * 2 / 3.
    // The last box has 3 * 2 copies, each 2 * 2 * 2 large: 48.
    for (auto [line, volume] : {
             Case{"ball #fff 0 1 0 1", 4 * PI / 3},
             {"ball #fff 0 1 0 .1 1 1 turn 20", 0.4f * PI / 3},   // thin ones once had holes
             {"limb #fff 0 0 0 .5  0 0 2 .5 squash .5 1 1", (PI / 2 + PI / 6) / 2},
             {"ball #fff 0 0 0 1\n\tbox #fff 0 -2 0 4 2 4 cut blend 0", 2 * PI / 3},
             {"box #fff 0 -2 0 4 2 4 cut\n\tball #fff 0 0 0 1", 4 * PI / 3},   // a cut spares what follows it
             {"box #fff 2 0 0 1 2 3 pair", 12},
             {"box #fff 0 0 0 1 2 3 soft", 6},
             {"roof #fff 0 0 0 2 1 3", 3},
             {"plate #fff 0 0 0 1  0 0  0 2  1 2  1 1  2 1  2 0", 3},
             {"cylinder #fff 0 0 0 1 2 0 sides 4", 8.f / 3},
             {"lathe #fff 0 0 0  1 0  2 0  2 1  1 1  1 0", 3 * PI},
             {"tube #fff 0 0 0 .5  0 2 0 .5", PI / 2 + PI / 6},
             {"box #fff 0 0 0 1 1 1 repeat 3 2 0 0 repeat 2 0 0 2 size 2", 48},
         }) {
        SCOPED_TRACE(line);
        EXPECT_NEAR(VolumeOf(*Make(line).pieces[0].solid), volume, volume * 0.05f);
    }
}

TEST(Recipes, ADomeAmongManyThingsStaysRoundInItsSmallestSize) {
    FigureData base =
        MeshFigure(Resolve("figure base\n\tdome #fff 0 0 0 .45 .4\n\tring #fff 0 .06 0 .45 .03\n\t"
                           "bead #fff 0 .24 .35 .06 .04 .03 around 6"));
    const Mesh* smallest = base.pieces[0].solid.get();
    while (smallest->coarser) smallest = smallest->coarser.get();
    float nearest = 1, furthest = 0;   // as far as it reaches to each side
    for (float angle = 0; angle < 6.28f; angle += 0.1f) {
        Vector3 side(std::cos(angle), 0, std::sin(angle));
        // The reach is the largest projection of a vertex on this side. For an even outline of n
        // corners the smallest reach is cos(PI / n) of the largest: 8 corners give 0.924 and fail,
        // 9 give 0.940 and pass.
        float reach = 0;
        for (const Vertex& vertex : smallest->vertices) reach = std::max(reach, glm::dot(vertex.position, side));
        nearest = std::min(nearest, reach), furthest = std::max(furthest, reach);
    }
    EXPECT_GT(nearest / furthest, 0.93f);   // with 0.91 one sees corners
}

TEST(Recipes, AFaultIsToldOnceWithFileAndLine) {
    struct Case {
        const char *line, *fault;
    };
    for (auto [line, fault] : {
             Case{"ball mauve 0 0 0 1", "\"mauve\" is no colour"},
             {"limb #fff 0 0 0 1  0 1 0", "7 numbers don't fit"},
             {"ball #fff 0 0 0 1 shiny", "\"shiny\" is no option"},
             {"ball #fff 0 0 0 0", "it has no size"},
             {"blob #fff 0 0 0 1", "\"blob\" is nothing"},
             {"use nobody", "there is no recipe \"nobody\""},
             {"use toy", "\"toy\" is made of itself"},
             {"ball #fff 0 0 0 1 around 99 around 99", "it is repeated too often"},
         }) {
        LogWatch log;
        Resolve(fmt::format("figure toy\n\tgroup pair\n\t\t{}\n", line));
        EXPECT_EQ(log.Count(fmt::format("toys.txt:3: figure toy: {}", fault)), 1) << line;
        EXPECT_EQ(log.Lines().size(), 1u) << line;
    }
}

TEST(Recipes, KinDifferOnlyInWhatTheySay) {
    Blueprint wolf = Resolve(
        "figure fox\n\tcolor fur #f80\n\ttempo 2\n\tball fur 0 1 0 1\n\tball fur 0 1 -2 1 named brush\n"
        "figure wolf\n\tlike fox\n\tcolor fur #888\n\twithout brush\n\tsize 2\n");
    ASSERT_EQ(wolf.pieces[0].forms.size(), 1u);
    EXPECT_EQ(wolf.pieces[0].forms[0].coat.color, Color::Parse("#888"));
    // The ball at height 1 with radius 1 reaches to (1, 2, 1), and size 2 doubles that. Had the
    // brush at z -2 stayed, there would be two forms.
    EXPECT_EQ(wolf.pieces[0].forms[0].Bounds().max, Vector3(2, 4, 2));
    EXPECT_EQ(wolf.tempo, 2);
}

TEST(Recipes, AFigureIsMeshedAnewExactlyWhenSomethingOfItChanges) {
    const std::string text =
        "color red #f00\ncolor blue #00f\nkit hat\n\tbead red 0 0 0 1\nkit shoe\n\tbead red 0 0 0 2\nfigure toy\n\tuse "
        "hat\n";
    auto changes = [&](const char* from, const char* to) {
        return Resolve(ReplaceAll(text, from, to)).fingerprint != Resolve(text).fingerprint;
    };
    // What the toy uses counts, even through a kit: red and the hat. The unused blue and shoe,
    // spaces and comments must leave the fingerprint alone.
    EXPECT_TRUE(changes("#f00", "#e00"));
    EXPECT_TRUE(changes("0 0 0 1", "0 0 0 3"));
    EXPECT_FALSE(changes("#00f", "#00e"));
    EXPECT_FALSE(changes("0 0 0 2", "0 0 0 3"));
    EXPECT_FALSE(changes("use hat", "use  hat   # a comment"));
}

TEST(Recipes, LegsTakeTurnsAndCarryWhatHangsOnThem) {
    FigureData figure = Make(
        "limb #fff 0 1 -1 .4  0 1 1 .4\n"
        "\tlimb #fff .3 1 1 .15  .3 .1 1 .1 leg pair repeat 2 0 0 -2\n"
        "\t\tbead #000 .3 0 1.3 .1");
    const Mesh& mesh = *figure.pieces[0].solid;
    auto swing = [&](const Vector3& place) { return mesh.stirs[NearestVertex(mesh, place)].beatSine.z; };
    // The feet are at x 0.3 and -0.3, z 1 and -1. Those diagonally opposite swing alike and the
    // other two against them, the bead goes with its leg, and the top of the body stays still.
    float front = swing({0.3f, 0, 1});
    EXPECT_GT(std::abs(front), 0.2f);
    EXPECT_NEAR(swing({-0.3f, 0, 1}), -front, 0.04f);
    EXPECT_NEAR(swing({0.3f, 0, -1}), -front, 0.04f);
    EXPECT_NEAR(swing({-0.3f, 0, -1}), front, 0.04f);
    EXPECT_NEAR(swing({0.3f, 0, 1.4f}), front, 0.04f);
    EXPECT_EQ(swing({0, 1.4f, 0}), 0);
    EXPECT_EQ(figure.pace, 0);
}

TEST(Recipes, ChildrenHaveTheirPivotsAndSurviveTheirFile) {
    std::string bytes = Make(
                            "box #fff 0 0 0 2 1 2\n\tchild lid 0 1 -1\n\t\tbox #fff 0 1 0 2 .2 2\n"
                            "\t\tchild gem .5 2 0 hidden pair\n\t\t\tbead #f00 .5 2 0 .2 glass")
                            .Write();
    TemporaryFolder folder;
    auto read = [&](std::string_view written) {
        std::ofstream(folder / "chest", std::ios::binary) << written;
        return FigureData::Read(folder / "chest");
    };
    std::optional<FigureData> chest = read(bytes);
    ASSERT_TRUE(chest);
    ASSERT_EQ(chest->pieces.size(), 4u);
    // The lid's box spans heights 1 to 1.2, so its centre is (0, 1.1, 0); less the pivot (0, 1,
    // -1) that is (0, 0.1, 1).
    EXPECT_LT(glm::distance(chest->pieces[1].solid->Center(), Vector3(0, 0.1f, 1)), 0.01f);
    const FigureData::Piece& gem = chest->pieces[3];
    // The pair makes a second gem with x mirrored. Its parent is the lid's index, yet its pivot is
    // told in the figure's space, not the lid's.
    EXPECT_EQ(std::tuple(gem.name, gem.parent, gem.pivot), std::tuple("gem 2", 1, Vector3(-0.5f, 2, 0)));
    EXPECT_TRUE(gem.isHidden && gem.glass && !gem.solid);
    // The lid's top; the hidden gem at height 2 doesn't count.
    EXPECT_NEAR(chest->bounds.max.y, 1.2f, 0.01f);
    EXPECT_FALSE(read(std::string_view(bytes).substr(0, bytes.size() - 9)));
}

TEST(Recipes, TheFinestSizeOfAFigureIsReadFromItsFileForACloseLook) {
    FigureData ball = Make("ball #fff 0 1 0 1");
    TemporaryFolder folder;
    std::ofstream(folder / "ball", std::ios::binary) << ball.Write();
    const Mesh& finest = *ball.pieces[0].solid;
    std::shared_ptr<const Mesh> near = FigureData::Read(folder / "ball")->pieces[0].solid;
    // Reading hands out the second finest mesh first, and the finest is fetched through its finer
    // link. The coarser mesh has no such link.
    EXPECT_EQ(near->indices.size(), finest.coarser->indices.size());
    ASSERT_TRUE(near->finer && near->finer->Find());
    EXPECT_EQ(near->finer->Find()->indices.size(), finest.indices.size());
    EXPECT_EQ(FinestOf(near)->indices.size(), finest.indices.size());
    EXPECT_FALSE(near->coarser->finer);
}
