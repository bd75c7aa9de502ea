#include "authoring/AtWorkbench.h"
#include "core/Settings.h"
#include "engine/net/Http.h"
#include "support/services/LoopbackService.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace game::AITreeGen {
namespace {

using Reply = LoopbackService::Reply;
using Request = LoopbackService::Request;

Reply Saying(const std::string& text) {
    return {.body = Json(Json::Object{{"choices", Json::Array{Json::Object{{"text", text}}}}}).ToString()};
}

class TreeGeneration : public AtWorkbench {
protected:
    TreeGeneration() {
        OverrideSetting("tree_service", service.Url() + "/make");
        for (std::string kind : {"generators", "research", "description", "image"})
            OverrideSetting("tree_service_" + kind, "id of " + kind);
        service.On("GET", "/it.png", {.body = Png(77)});
        service.On("POST", "/make", [url = service.Url()](const Request& request) -> Reply {
            std::string id = (*Json::Parse(request.body))["k"].Text();
            if (id == "id of generators") return Saying("**Steam Engine**: hot\n--\n\n../Loom\nMill");
            if (id == "id of research") return Saying("Valve, Piston, Gauge");
            if (id == "id of description") return Saying("  It works.\n");
            return {.body = fmt::format(R"({{"data": [{{"url": "{}/it.png"}}]}})", url)};
        });
    }
    ~TreeGeneration() override { LastingBase::ResetAll(); }

    void Work(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.25) Pass(0.25), WaitForNetwork();
    }
    std::vector<std::string> Bodies() const {
        std::vector<std::string> bodies;
        for (const Request& request : service.Requests()) bodies.push_back(request.body);
        return bodies;
    }

    LoopbackService service;
};

TEST_F(TreeGeneration, FillsTheCanvasWithNodesTextsAndPictures) {
    bench.generate.StartGenerating({"industry", 2, true, -2, "parts", true, true, "ink"}, {});
    Work(12);
    ASSERT_EQ(editor.Nodes().size(), 6u);
    EXPECT_EQ(bench.tasks.TasksCount(), 0u);
    for (const auto& node : editor.Nodes()) {
        EXPECT_EQ(node->description, "It works.");
        EXPECT_TRUE(node->picture && !node->isLoading());
    }
    EXPECT_EQ(std::tuple(Named("Steam Engine").key, Named("Steam Engine").toPos.y), std::tuple("steamEngine", 900));
    EXPECT_EQ(std::tuple(Named("../Loom").key, Named("../Loom").toPos.y), std::tuple("loom", 600));
    ASSERT_TRUE(Requires("Valve", "Steam Engine"));
    Vector2 way = Named("Valve").toPos - Named("Steam Engine").position;
    EXPECT_NEAR(way.x, way.y, 0.01);
    EXPECT_LT(way.y, 0);
    EXPECT_THAT(Bodies(), testing::IsSupersetOf({
                              R"({"m":"2","k":"id of generators","i":["2","industry"]})",
                              R"({"m":"2","k":"id of research","i":["2","parts","Steam Engine"]})",
                              R"({"m":"2","k":"id of description","i":["Valve, Steam Engine, industry"]})",
                              R"({"m":"0","k":"id of image","i":["Steam Engine, industry, ink","1"]})",
                              R"({"m":"0","k":"id of image","i":["Valve, Steam Engine, ink","1"]})",
                          }));
}

TEST_F(TreeGeneration, AsksForNoMoreThanItMayAndRunsFourAtATime) {
    std::vector<std::string> counts;
    std::vector<int> running;
    bench.tasks.onAdd.Connect([&](const WebRequestTask& task) { counts.push_back(task.inputs[0]); });
    bench.tasks.onRun.Connect([&](int id) { running.push_back(id); });
    for (int count : {40, 0, -1, -7, std::numeric_limits<int>::min()})
        bench.generate.StartGenerating({"topic", count}, {});
    bench.generate.StartGenerating({.doResearchNodes = true, .researchNodesCount = 12}, std::array{&Add("a")});
    EXPECT_THAT(counts, ElementsAre("32", "1", "1", "7", "32", "8"));
    EXPECT_THAT(running, ElementsAre(0, 1, 2, 3));
    Work(1.5);
    EXPECT_THAT(running, ElementsAre(0, 1, 2, 3, 4, 5));
    bench.tasks.CancelAll();
    bench.generate.StartGenerating({"topic"}, {});
    EXPECT_EQ(running.back(), 6);
}

TEST_F(TreeGeneration, NothingLandsAfterACancelOrOnADeletedNode) {
    // At the first time the request still waits; at the second, the second title is still to be placed.
    for (double seconds : {0.25, 1.25}) {
        bench.generate.StartGenerating({.topic = "industry", .generatorNodesCount = 3, .doDescriptions = true}, {});
        Work(seconds);
        EXPECT_EQ(editor.Nodes().size(), seconds > 1 ? 1u : 0u);
        ASSERT_TRUE(bench.projects.CreateProject(fmt::format("after {}", seconds)));
        Work(3);
        EXPECT_TRUE(editor.Nodes().empty());
    }
    Node &kept = Add("kept"), &deleted = Add("deleted");
    bench.generate.StartGenerating({.doResearchNodes = true, .doDescriptions = true, .doImages = true},
                                   std::array{&deleted});
    editor.DeleteNodes({&deleted});
    Work(3);
    EXPECT_EQ(editor.Nodes().size(), 1u);
    bench.generate.StartGenerating({.doDescriptions = true}, std::array{&kept});
    EXPECT_TRUE(kept.isLoading());
    bench.tasks.CancelAll();
    Work(2);
    EXPECT_FALSE(kept.isLoading());
    EXPECT_EQ(kept.description, "");
}

TEST_F(TreeGeneration, AFailureIsToldAndFreesItsNode) {
    Node& node = Add("a");
    auto fails = [&](const char* message) {
        bench.generate.StartGenerating({.doImages = true}, std::array{&node});
        Work(1.5);
        EXPECT_THAT(bench.journal.LastWarning(), HasSubstr(message));
        EXPECT_FALSE(node.isLoading() || node.picture || bench.tasks.TasksCount());
    };
    service.On("GET", "/it.png", {.body = "no picture"});
    fails("The picture can't be read");
    for (auto [reply, message] : {std::pair{Reply{500, "busy"}, "ProtocolError, busy"},
                                  {{200, "{}"}, "no \"data\""},
                                  {{200, "<html>"}, "no valid JSON"}}) {
        service.On("POST", "/make", reply);
        fails(message);
    }
    OverrideSetting("tree_service", LoopbackService::RefusingUrl());
    fails("Connection Error with url");
    EXPECT_EQ(log.Count("id of image"), 0);
}

TEST(TreeTitles, AreCutOutOfAReply) {
    EXPECT_THAT(Generate::CleanerList("Ant, Bee, Cat", 3), ElementsAre("Ant", "Bee", "Cat"));
    EXPECT_THAT(Generate::CleanerList("Ant, Bee, Cat", 1), ElementsAre("Ant, Bee, Cat"));
    EXPECT_THAT(Generate::CleanerList("1. **Ant**: small\n**\n- Bee,\nCat", 2), ElementsAre("1. **Ant", "Bee"));
}

TEST(TreeLines, OfTheSheetAreNormalUnlessTheySayOtherwise) {
    for (auto [word, type] : {std::pair{"None", "0"}, {"THICK", "2"}, {"wavy", "1"}})
        EXPECT_STREQ(TuningSheetService::ConnectionTypeFromString(word), type);
}

class TreeSheet : public TreeGeneration {
protected:
    TreeSheet() {
        OverrideSetting("tuning_sheet", service.Url() + "/sheet");
        OverrideSetting("tuning_sheet_code", "open sesame");
        bench.settings = {"a&b", "id=1", "abc"};
    }
    TuningSheetService::Outcome Ask(const std::string& method, Reply reply) {
        service.On(method, "/sheet", reply);
        std::optional<TuningSheetService::Outcome> outcome;
        auto take = [&](const auto& told) { outcome = told; };
        method == "GET" ? bench.sheet.StartPullRequest(take) : bench.sheet.StartPushRequest(take);
        WaitForNetwork([&] { return outcome.has_value(); });
        EXPECT_FALSE(bench.sheet.IsSyncing());
        return *outcome;
    }
};

TEST_F(TreeSheet, APullTunesTheNodesThatItNames) {
    Node &fire = Add("fire"), &other = Add("other");
    NodeRecord untouched = other;
    EXPECT_TRUE(Ask("GET", {.body = R"({"data": {"nodes": [{"key": "abc_g_nobody"},
        {"key": "abc_g_fire", "title": "Not taken", "tooltip": "Hot", "cost": {"a": 5}, "production": {"f": 2}}]}})"})
                    .isGood);
    EXPECT_EQ(std::tuple(fire.title, fire.description, fire.cost.a, fire.production.f),
              std::tuple("fire", "Hot", 5, 2));
    EXPECT_EQ(other.ShallowCopy(), untouched);
    EXPECT_EQ(service.Requests().at(0).query, "pass=open%20sesame&tool=true&sheetId=id%3D1&eventName=a%26b");
}

TEST_F(TreeSheet, AFaultChangesNothingAndIsToldWithoutTheCode) {
    NodeRecord before = Add("fire");
    const std::string row = R"({"key": "abc_g_fire", "tooltip": "Hot"})";
    for (auto [reply, message] : std::initializer_list<std::pair<Reply, const char*>>{
             {{200, R"({"data": {"nodes": [)" + row + "," + row + "]}}"}, "abc_g_fire twice"},
             {{200, R"({"data": {"nodes": [)" + row + R"(, {"cost": 3}]}})"}, "not an object"},
             {{200, R"({"data": {"error": "open sesame is wrong", "nodes": [)" + row + "]}}"},
              "Sheet Id (id=1): ... is wrong"},
             {{200, "{}"}, "data is null"},
             {{200, R"({"data": {}})"}, "data.data.nodes is null"},
             {{403, "open sesame"}, "403"}}) {
        TuningSheetService::Outcome outcome = Ask("GET", reply);
        EXPECT_FALSE(outcome.isGood);
        EXPECT_THAT(outcome.message, HasSubstr(message));
        EXPECT_EQ(Named("fire").ShallowCopy(), before);
    }
    EXPECT_EQ(log.Count("sesame"), 0);
}

TEST_F(TreeSheet, APushOnlyCallsASheetThatIsNamed) {
    Add("fire");
    EXPECT_EQ(Ask("POST", {.body = R"({"data": {}})"}).message, "The sheet was called.");
    EXPECT_FALSE(Ask("POST", {.body = R"({"data": {"error": "locked"}})"}).isGood);
    bench.settings.sheetId = "";
    EXPECT_EQ(Ask("POST", {}).message, "No Sheet Id set in project's setting");
    EXPECT_THAT(Bodies(), ElementsAre("{}", "{}"));
}

}   // namespace
}   // namespace game::AITreeGen
