#include "engine/figures/Figure.h"

#include "engine/base/Log.h"
#include "engine/figures/Lamplight.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/render/WorldDrawer.h"
#include "support/Stage.h"

using namespace engine;

class Figures : public Stage {
protected:
    SceneObject& table = scene.Add("table");
    Figure& Add(std::string_view path) { return *AddFigure(table, path).Get<Figure>(); }
};

TEST_F(Figures, APathLeadsToItsRecipeOrAnIconOrAQuestionMark) {
    LogWatch log;
    const Sprite* icon = FindSprite("ui/icons/tree");
    auto meshOf = [&](const Template& model) { return model.Make(table).Get<MeshRenderer>()->mesh; };
    EXPECT_EQ(meshOf(FindModel("MODEL/foxtree", icon)), Add("model/foxTree").Get<MeshRenderer>()->mesh);
    EXPECT_EQ(meshOf(FindModel("model/unicorn", icon)), AddFigure(table, *icon).Get<MeshRenderer>()->mesh);
    EXPECT_TRUE(log.Lines().empty());

    for (int i = 0; i < 2; ++i) EXPECT_FALSE(meshOf(FindModel("model/unicorn"))->indices.empty());
    EXPECT_EQ(log.Count("model/unicorn"), 1);
}

TEST_F(Figures, AnIconStandsOnTheGroundAndIsReadFromTheFront) {
    // Ink in the lower half of the left half. Like all sprites it lives as long as the program.
    static Texture texture(32, 32, PixelFormat::Gray);
    static const Sprite sprite{.name = "corner", .texture = &texture};
    texture.Write(0, 16, 16, 16, std::vector<uint8_t>(256, 255).data());
    BoundingBox bounds = AddFigure(table, sprite).Get<Figure>()->Bounds();
    EXPECT_LT(glm::distance(bounds.min, Vector3(0, 0, -0.06f)), 0.02f);
    EXPECT_LT(glm::distance(bounds.max, Vector3(0.5f, 0.5f, 0.06f)), 0.02f);
}

TEST_F(Figures, ABlendShapeChangesOneCopyAndGoesAgain) {
    Figure &smiling = Add("model/head"), &other = Add("model/head");
    Camera& camera = scene.Add("eye").Add<Camera>();
    FitCamera(camera, table);
    WorldDrawer drawer;
    EXPECT_FALSE(smiling.SetBlendShape("frown", 100));
    EXPECT_TRUE(smiling.SetBlendShape("smile", 100));
    EXPECT_EQ(drawer.Collect(camera), 2u);
    smiling.SetBlendShape("smile", 0);
    EXPECT_EQ(drawer.Collect(camera), 1u);

    const Mesh& mesh = *other.Get<MeshRenderer>()->mesh;
    const BlendShape::Move& move = mesh.blendShapes[0].moves.back();
    EXPECT_EQ(mesh.Blended(std::vector{50.f})->vertices[move.vertex].position,
              mesh.vertices[move.vertex].position + move.position / 2.f);
}

// A part that hangs on another part would otherwise stand beside the figure.
TEST_F(Figures, HaveTheirPartsWhereTheyWereMade) {
    int figures = 0;
    for (const std::string& path : FigurePaths()) {
        Figure& figure = Add(path);
        BoundingBox found;
        for (const MeshRenderer* part : figure.object().GetAllInChildren<MeshRenderer>()) {
            if (!part->IsActive()) continue;
            Vector3 place = part->object().WorldPosition();
            for (const Vertex& vertex : part->mesh->vertices) found.Include(vertex.position + place);
        }
        float away =
            std::max(glm::distance(found.min, figure.Bounds().min), glm::distance(found.max, figure.Bounds().max));
        EXPECT_LT(away, 0.05f * figure.Bounds().Diagonal()) << path << " has a part in another place";
        figure.object().Destroy();
        ++figures;
    }
    EXPECT_GT(figures, 0);
}

TEST_F(Figures, TheBeatGoesOnWhereItWasWhenThePaceChanges) {
    Figure& fox = Add("model/foxTree");
    const MeshRenderer::Life& life = fox.Get<MeshRenderer>()->life;
    auto beat = [&] { return life.phase + clocks().Time() * life.beats; };
    EXPECT_EQ(life.stride, 0);
    EXPECT_NE(life.phase, Add("model/foxTree").Get<MeshRenderer>()->life.phase);
    Pass(3);
    double before = beat();
    fox.SetPace(2);
    EXPECT_NEAR(beat(), before, 1e-6);
    EXPECT_EQ(life.stride, 1);
}

TEST_F(Figures, ACrowdTakesOneCallForEachKindAndSizeInSight) {
    Camera& camera = scene.Add("eye").Add<Camera>();
    Light& sun = AddKeyLight(table, 0);
    sun.shadowReach = 5;
    WorldDrawer drawer;
    auto addTen = [&](const char* path, float z) {
        for (int i = 0; i < 10; ++i) {
            Figure& figure = Add(path);
            figure.object().SetPosition({float(i) / 20, 0, z});
            figure.SetTint(WHITE.Times(float(i)));
        }
        return std::pair(int(drawer.Collect(camera)), int(drawer.CollectShadows(camera)));
    };
    EXPECT_EQ(addTen("model/foxTree", 3), std::pair(1, 1));
    EXPECT_EQ(addTen("model/fishTree", 3), std::pair(2, 2));
    EXPECT_EQ(addTen("model/foxTree", 7), std::pair(3, 3)) << "the middle size";
    EXPECT_EQ(addTen("model/foxTree", 90), std::pair(4, 3)) << "the smallest, and beyond the shadows";
    EXPECT_EQ(addTen("model/bird", -50), std::pair(4, 3)) << "behind the camera";
    sun.mostShadowCalls = 2;
    EXPECT_EQ(drawer.CollectShadows(camera), 2u);
    table.Child(1).Get<MeshRenderer>()->overrides.Set("_Color", BLACK);
    EXPECT_EQ(drawer.Collect(camera), 5u) << "one that has a look of its own";
}

TEST(ColouredPictures, AreSpritesThatKeepTheirColours) {
    const Sprite* glade = FindSprite("Gallery/Glade");
    ASSERT_TRUE(glade);
    EXPECT_EQ(glade->color, WHITE);
    ASSERT_EQ(glade->size, Vector2(640, 360));
    const uint8_t* grass = glade->texture->Pixel(320, 350);
    EXPECT_GT(grass[1], grass[2] + 20);
    EXPECT_EQ(grass[3], 255);
}

// On real clocks, which alone let another thread read.
TEST(FiguresReadAhead, AreThereWhetherOrNotTheCallerWaits) {
    static const ModelParts pair("test/pair", {"garden/knight", "garden/payload"});
    IsModelAtHand("test/pair");
    SceneObject& table = world().Active().Add("table");
    for (const char* path : {"garden/payload", "garden/knight"})
        EXPECT_GT(AddFigure(table, path).Get<Figure>()->Bounds().Size().y, 0) << path;
    EXPECT_TRUE(IsModelAtHand("test/pair"));
    table.Destroy();
}

TEST_F(Figures, FillTheirPictureAndNoMore) {
    Camera& camera = scene.Add("eye").Add<Camera>();
    for (const char* path : {"model/foxTree", "model/snakeTree", "model/giraffeTree"})
        for (const Framing& framing : {Framing{}, Framing{.isRound = true}, Framing{.isTurning = true}}) {
            Figure& figure = Add(path);
            FitCamera(camera, figure.object(), framing);
            float reach = 0;
            for (const MeshRenderer* part : figure.object().GetAllInChildren<MeshRenderer>())
                for (const Vertex& vertex : part->mesh->vertices) {
                    Vector3 place(part->object().WorldMatrix() * Vector4(vertex.position, 1));
                    Vector2 seen = glm::abs(Vector2(camera.WorldToScreen(place)) / camera.PictureSize() * 2.f - 1.f);
                    reach = std::max({reach, seen.x, seen.y});
                }
            EXPECT_LT(reach, 1.05f) << path << " is cut off";
            EXPECT_GT(reach, 0.4f) << path << " is tiny";
            figure.object().Destroy();
        }
}
