#include "authoring/AtWorkbench.h"
#include "authoring/aids/Captures.h"
#include "authoring/aids/EditorAids.h"
#include "authoring/aids/MeshBaker.h"
#include "authoring/aids/ObjExporterUtil.h"
#include "authoring/rules/exports/OutputToCSV.h"
#include "authoring/rules/exports/RankRuleDumps.h"
#include "engine/render/Camera.h"
#include "engine/render/Texture.h"
#include "engine/system/Devices.h"
#include "items/ItemInfo.h"
#include "missions/rules/MissionContent.h"
#include "support/WholeGame.h"
#include "text/Localization.h"
#include "tree/nodes/NodeBase.h"

using namespace engine;
using namespace Corvane::Tools;
using testing::HasSubstr;

namespace game {
namespace {

class Baking : public Stage {
protected:
    Baking() {
        root.Add<BakeMeshSubtree>();
        baker.object().SetPosition({100, 0, 0});
        material->name = "clay";
    }
    MeshRenderer& Add(SceneObject& parent, std::shared_ptr<const Mesh> mesh = MakeBox()) {
        return parent.AddChild("thing").Add<MeshRenderer>([&](MeshRenderer& renderer) {
            renderer.mesh = mesh;
            renderer.materials = {material};
        });
    }

    LogWatch log;
    std::shared_ptr<Material> material = std::make_shared<Material>();
    SceneObject& root = scene.Add("root");
    MeshBakerManager& baker = root.AddChild("baker").Add<MeshBakerManager>();
};

TEST_F(Baking, TwoCubesBecomeOneMeshAndComeBack) {
    auto red = MakeBox(), twoParts = MakeBox();
    red->Paint([](const Vertex&) { return Color{1, 0, 0}; });
    twoParts->partEnds = {6, twoParts->indices.size()};
    MeshRenderer &first = Add(root), &second = Add(root, red), &hidden = Add(root), &split = Add(root, twoParts);
    MeshRenderer& outside = Add(scene.Add("unmarked"));
    second.object().SetPosition({10, 0, 0});
    hidden.object().SetActive(false);

    baker.SetBaked(true);
    baker.SetBaked(true, true);
    Frame();
    ASSERT_EQ(baker.status.bakedResults.size(), 1u);
    MeshRenderer& merged =
        *baker.object().FindChild("All Baked Folders/All Meshes for clay/clay_mesh 1 of 1")->Get<MeshRenderer>();
    ASSERT_EQ(merged.mesh->vertices.size(), 48u);
    EXPECT_EQ(merged.mesh->indices.back(), red->indices.back() + 24);
    EXPECT_EQ(merged.mesh->vertices.back().color, red->vertices.back().color);
    EXPECT_EQ(merged.object().WorldPosition() + merged.mesh->vertices.back().position,
              red->vertices.back().position + Vector3(10, 0, 0));
    EXPECT_FALSE(first.IsEnabled() || second.IsEnabled());
    EXPECT_TRUE(hidden.IsEnabled() && split.IsEnabled() && outside.IsEnabled());

    baker.SetShowBaked(false);
    EXPECT_TRUE(first.IsEnabled() && !merged.IsEnabled());
    baker.SetShowBaked(true);
    baker.SetBaked(false);
    Frame();
    EXPECT_TRUE(first.IsEnabled() && second.IsEnabled() && baker.object().Children().empty());
    EXPECT_FALSE(scene.Find<Helper::BakedMarker>());
}

TEST_F(Baking, KeepsToItsLimitAndSparesWhatWasAddedSince) {
    auto large = std::make_shared<Mesh>();
    large->vertices.resize(20'000);
    for (int i = 0; i < 3; ++i) Add(root, large);
    baker.restrictMeshSize = baker.autoBakeAtRuntimeIfUnbaked = true;
    Frame();
    EXPECT_EQ(baker.status.bakedResults.size(), 3u);
    Ref<SceneObject> added = baker.status.bakedExtras.at(0)->AddChild("mine");
    baker.SetBaked(false);
    Frame();
    EXPECT_TRUE(added);
}

TEST(ObjFile, HasATrianglesCornersFromOneAndRefusesHalfOfOne) {
    using namespace Tarn::Util::Exporter::ObjExporterUtil;
    LogWatch log;
    TemporaryFolder folder;
    Mesh mesh;
    mesh.AddTriangle(mesh.Add({}), mesh.Add({.position = {1.5f, 0, 0}, .uv = {1, 0}}),
                     mesh.Add({.position = {0, 0, -0.1f}}));
    ASSERT_TRUE(ExportObjMeshFile(folder / "it.obj", mesh, "sail"));
    EXPECT_THAT(*ReadFile(folder / "it.obj"),
                testing::EndsWith(
                    "\n\no sail\n#VERTS x 3\nv 0 0 0\nv 1.5 0 0\nv 0 0 -0.1\n\n#UVS x3\nvt 0 0\nvt 1 0\nvt 0 0\n\n"
                    "#normals x3\nvn 0 1 0\nvn 0 1 0\nvn 0 1 0\n\n#tris x3/3 = 1\nf 1/1/1 2/2/2 3/3/3\n\n"));
    mesh.indices.push_back(0);
    EXPECT_FALSE(ExportObjMeshFile(folder / "half.obj", mesh, "sail") || exists(folder / "half.obj"));
}

using SmallTools = WholeGame;

TEST_F(SmallTools, APriceStepReadsAsAShareOrSaysWhyThereIsNone) {
    using enum CategoryType;
    struct Case {
        CategoryType child, parent;
        Cry childCost, parentCost;
        const char* step;
    };
    OpenWithoutScene();
    auto A = Cry::MakeA, B = Cry::MakeB;
    for (auto [child, parent, childCost, parentCost, step] :
         {Case{UPGRADE, RESEARCH, A(125), A(100), "+25%"},
          {RESEARCH_TECH, UPGRADE_TECH, B(90), B(100), "-10%"},
          {UPGRADE, UPGRADE, A(7), A(7), "(0)%"},
          {UPGRADE, UPGRADE, A(1005), A(1000), "+.5%"},
          {UPGRADE, UPGRADE, A(5), A(0), "-100%"},
          {UPGRADE_TECH, UPGRADE, B(5), A(5), "Currency Change."},
          {UPGRADE, ACHIEVEMENT, A(5), A(0), "Required Achievement."},
          {TROPHY, UPGRADE, A(5), A(5), "Invalid Node Category"}}) {
        EXPECT_EQ(OutputToCSV::PercentDiffBetween(ItemInfo({.category = child, .baseCost = childCost}),
                                                  ItemInfo({.category = parent, .baseCost = parentCost})),
                  step);
    }
}

TEST_F(SmallTools, TheItemsGoIntoTablesInTheDataFolder) {
    using namespace OutputToCSV;
    OpenWithoutScene();
    localization().SetLanguage("de");
    ItemInfo::RegisterMe({.type = "root",
                          .title = "Root",
                          .category = CategoryType::UPGRADE,
                          .baseCost = Cry::MakeA(4),
                          .baseIncomeRate = Cry::MakeA(0.5)});
    ItemInfo::RegisterMe({.type = "leaf",
                          .title = "A \"leaf\", green",
                          .category = CategoryType::RESEARCH,
                          .effects = {{"root", 1.5}},
                          .required = {{"root", 2, ConnectionType::THICK}},
                          .baseCost = Cry::MakeA(5)});
    ASSERT_TRUE(RequirementsExport() && NodeFullExport());
    EXPECT_THAT(*ReadFile(folder / "ExportedData/NodeRequirements.csv"),
                testing::EndsWith("\nRoot,root,2,4,\"A \"\"leaf\"\", green\",leaf,5,+25%\n"));
    EXPECT_THAT(*ReadFile(FileOf("NodeExport")), testing::AllOf(HasSubstr("\nroot,Root,UPGRADE,root,4,0,,0.5\n"),
                                                                testing::EndsWith(",RESEARCH,root,5,0,1.5,\n")));

    ASSERT_TRUE(ExportAll());
    std::vector<std::string> lines = Split(*ReadFile(FileOf("NodeExport")), '\n');
    std::vector<std::string> head = Split(lines[0], ','), leaf = Split(ReplaceAll(lines.end()[-2], ", green", ""), ',');
    ASSERT_EQ(head.size(), leaf.size());
    for (auto [column, value] :
         {std::pair{"COST_A", "5"}, {"EFF_1_STR", "1.5"}, {"REQ_1_LINE", "THICK"}, {"REQ_2_ID", ""}})
        EXPECT_EQ(leaf.at(size_t(std::ranges::find(head, column) - head.begin())), value) << column;
}

TEST_F(SmallTools, PositionsAreThoseOfTheTiles) {
    Open();
    ItemInfo::FindItem("item_sun").lifeTile->object().SetPosition({7.5f, -2, 0});
    ASSERT_TRUE(OutputToCSV::GetPositions(CapturePositions()));
    EXPECT_THAT(*ReadFile(OutputToCSV::FileOf("PositionData")),
                testing::AllOf(HasSubstr("\nitem_sun,7.5,-2,0\n"), Not(HasSubstr("\nstat_"))));
}

TEST_F(SmallTools, RanksComeBackFromTheirDump) {
    ASSERT_TRUE(Desu{MissionContent::Ranks(SimulationOrigin::Dinosaurs)}.Save());
    Desu read;
    ASSERT_TRUE(read.Load() && !read.myTree.ranks.empty() && Desu_RankRule{read.myTree}.Save());
    EXPECT_EQ(ReadFile(folder / "myRankRule.json"), ReadFile(folder / "myTree.json"));
}

TEST_F(SmallTools, SpaceTakesAScreenshotWhileTheToolIsOnAndReplacesNone) {
    *savePictureOfWindow = [](const std::filesystem::path& file) { return WriteFile(file, "new"); };
    std::filesystem::create_directory(folder / "Screenshots");
    WriteFile(folder / "Screenshots/screenshot_1_1.png", "old");
    TakeScreenShot& tool = world().Create("test").Add("tool").Add<TakeScreenShot>();
    Hit(Key::Space);
    tool.SetEnabled(false);
    Hit(Key::Space);
    EXPECT_THAT(AITreeGen::FilesIn(folder / "Screenshots"),
                testing::ElementsAre("screenshot_1_1.png", "screenshot_1_2.png"));
    EXPECT_EQ(ReadFile(folder / "Screenshots/screenshot_1_1.png"), "old");
}

TEST_F(SmallTools, APanoramaShowsEveryDirectionAndGivesTheCameraBack) {
    Scene& scene = world().Create("test");
    Camera& camera = scene.Add("camera").Add<Camera>();
    camera.background = Camera::Background::Sky;
    Quill::TheBeyond::EditorTools::VibeSphereCaptureHelper helper;
    helper.atPosition = scene.Add("place");
    helper.atPosition->SetPosition({0, 5, 0});
    helper.filename = "shots/sky";
    helper.vibeCounter = 2;
    helper.captureResolution = 128;
    // Each pixel's colour is its direction.
    helper.drawView = [](Camera& eye, int side) {
        EXPECT_EQ(std::tuple(eye.object().Position().y, eye.fieldOfView), std::tuple(5, 90));
        EXPECT_TRUE(eye.sky && eye.sky->Has("AROUND"));
        std::vector<uint8_t> pixels;
        for (int i = 0; i < side * side; ++i) {
            Vector2 at = (Vector2(i % side, i / side) + 0.5f) / float(side) * 2.f - 1.f;
            Vector3 color = eye.object().WorldRotation() * glm::normalize(Vector3(at.x, -at.y, 1)) * 127.f + 128.f;
            pixels.insert(pixels.end(), {uint8_t(color.x), uint8_t(color.y), uint8_t(color.z), 255});
        }
        return pixels;
    };
    ASSERT_TRUE(helper.CaptureVibeSphere());
    EXPECT_EQ(std::tuple(camera.object().Position().y, camera.fieldOfView), std::tuple(0, 60));
    EXPECT_FALSE(camera.sky);
    auto picture = ReadPng(*ReadFile(folder / "shots/sky.3.vibe.png"), "panorama");
    ASSERT_EQ(std::tuple(picture->Width(), picture->Height()), std::tuple(128, 64));
    for (auto [x, y, way] : {std::tuple{64, 32, Vector3(0, 0, 1)},
                             {96, 32, {1, 0, 0}},
                             {0, 32, {0, 0, -1}},
                             {32, 12, {-0.56, 0.83, 0}},
                             {80, 48, {0.5, -0.71, 0.5}}}) {
        const uint8_t* pixel = picture->Pixel(x, y);
        EXPECT_LT(glm::distance((Vector3(pixel[0], pixel[1], pixel[2]) - 128.f) / 127.f, way), 0.1f) << x << ", " << y;
    }
}

TEST_F(SmallTools, TheGameRunsNoChecksOfAnEditor) {
    SceneObject& object = world().Create("test").Add("moon");
    auto check = [] { ADD_FAILURE(); };
    BeyondIssueChecker::RegisterIssueChecker(object, check);
    KeplerTestHarness::RunTests();
    BeyondIssueChecker::UnRegisterIssueChecker(object, check);
    EXPECT_EQ(gameLog.Count("belong in editor-only code"), 1);
}

TEST_F(SmallTools, DotsInNamesBecomeUnderscoresAlsoWhereNobodySeesThem) {
    SceneObject &moon = world().Create("test").Add("moon.base.01"), &child = moon.AddChild("a.b");
    child.SetActive(false);
    moon.Add<SwapUnderscores>().SwapEm();
    EXPECT_EQ(std::tuple(moon.name, child.name), std::tuple("moon_base_01", "a_b"));
}

}   // namespace
}   // namespace game
