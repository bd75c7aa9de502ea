/*
 * Has the service make up nodes, descriptions and pictures, and places the results in the editor.
 * StartGenerating either asks for a list of new generators or works on the selected nodes. Replies
 * arrive later through callbacks: lists of titles start a placing routine, which adds nodes one by
 * one and asks for their details, so that one call can lead to generators, their research nodes
 * and the texts and pictures of both. Nodes may be deleted during such waits, and are therefore
 * held by Ref and tested before they are used again.
 */
#include "authoring/rules/services/Generate.h"

#include "authoring/rules/Workbench.h"
#include "engine/base/RandomBetween.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

using TaskType = WebRequestTask::Type;

// Widened to 64 bits because the lowest int has no positive counterpart. With a most of 5, -3
// gives 3, 0 gives 1 and 9 gives 5.
int Clamped(int count, int most) { return int(std::clamp<int64_t>(std::abs(int64_t(count)), 1, most)); }

std::string_view TitleIn(std::string_view line) {
    constexpr std::string_view MARKS = "*-,";
    constexpr size_t LONGEST = 200;
    line = line.substr(0, line.find(':'));
    // "- Solar Power: gives light" is cut at the colon, then loses its mark and its spaces and
    // leaves "Solar Power". A line of nothing but marks becomes empty, and CleanerList drops it.
    line.remove_prefix(std::min(line.find_first_not_of(MARKS), line.size()));
    return FirstCharacters(Trim(line.substr(0, line.find_last_not_of(MARKS) + 1)), LONGEST);
}

}   // namespace

std::vector<std::string> Generate::CleanerList(std::string_view message, int max) {
    std::vector<std::string> pieces = Split(message, '\n'), titles;
    // A reply on a single line is taken for a list with commas, unless just one title is wanted,
    // which may itself contain a comma. "Sun, Moon, Star" with a max of 2 gives "Sun" and "Moon";
    // with 1 it stays whole.
    if (max > 1 && pieces.size() == 1) pieces = Split(message, ',');
    for (const std::string& piece : pieces) {
        std::string_view title = TitleIn(piece);
        if (!title.empty() && std::ssize(titles) < max) titles.emplace_back(title);
    }
    return titles;
}

std::string Generate::FormatTitleToKey(std::string_view title) {
    std::string key = ToPlainKey(title);
    // An empty key is returned early because substr(1) would throw on it.
    return key.empty() ? key : ToLower(key.substr(0, 1)) + key.substr(1);
}

// -- Asking the service

void Generate::StartGenerating(Wishes wishes, std::span<Node* const> selectedNodes) {
    wishes.generatorNodesCount = Clamped(wishes.generatorNodesCount, MAX_GENERATOR_NODES);
    wishes.researchNodesCount = Clamped(wishes.researchNodesCount, MAX_RESEARCH_NODES);
    // The other wishes aren't lost here: they travel with the request and are met for each
    // generator once it is placed.
    if (selectedNodes.empty()) return GenerateGeneratorNodesList(wishes);
    for (Node* node : selectedNodes) {
        if (wishes.doDescriptions) GenerateDescription(*node, {wishes.topic});
        if (wishes.doImages) GenerateImage(*node, wishes.imagesPrompt, wishes.topic);
        if (wishes.doResearchNodes) GenerateResearchNodes(*node, wishes);
    }
}

void Generate::Cancel() {
    // The placing stops first, so that no routine adds nodes or asks for more after the loading
    // has been cancelled.
    placing.StopAll();
    bench.editor.CancelAllLoading();
}

void Generate::GenerateGeneratorNodesList(const Wishes& wishes) {
    auto place = [this, wishes](const std::string& reply) {
        placing.Start(StartCreateGeneratorNodes(CleanerList(reply, wishes.generatorNodesCount), wishes));
    };
    bench.tasks.Enqueue({.type = TaskType::Generator,
                         .inputs = {std::to_string(wishes.generatorNodesCount), wishes.topic},
                         .onComplete = place,
                         .onFail = [this] { bench.journal.Warn("Failed creating generator nodes"); }});
}

void Generate::GenerateResearchNodes(Node& parent, const Wishes& wishes) {
    auto place = [this, wishes, parent = Ref(parent)](const std::string& reply) {
        // The parent was deleted while the service was working, so its research nodes have nowhere
        // to go.
        if (!parent) return;
        Titles titles = CleanerList(reply, wishes.researchNodesCount);
        for (const std::string& title : titles) bench.journal.Log("{}", title);
        placing.Start(StartCreateResearchNodes(parent, titles, wishes));
    };
    // The title is copied, so that the warning can name the node even if it is gone by then.
    auto fail = [this, title = parent.title] {
        bench.journal.Warn("Failed creating research nodes for node: {}", title);
    };
    bench.tasks.Enqueue({.type = TaskType::Research,
                         .nodeTitle = parent.title,
                         .inputs = {std::to_string(wishes.researchNodesCount), wishes.researchPrompt, parent.title},
                         .onComplete = place,
                         .onFail = fail});
}

void Generate::GenerateDescription(Node& subject, std::initializer_list<std::string_view> context) {
    std::string input = subject.title;
    for (std::string_view part : context) {
        if (!part.empty()) input += fmt::format(", {}", part);
    }
    Ref<Node> node = subject;
    // Runs after success and failure alike, so that the node doesn't stay marked as loading.
    auto end = [this, node] { SetLoading(node, &Node::isLoadingDescription, false); };
    auto take = [this, node, end](const std::string& reply) {
        if (!node) return;
        node->description = Trim(reply);
        bench.journal.Log("{}", node->description);
        end();
    };
    SetLoading(node, &Node::isLoadingDescription, true);
    bench.tasks.Enqueue({.type = TaskType::Description,
                         .nodeTitle = node->title,
                         .inputs = {input},
                         .onComplete = take,
                         .onFail = end});
}

void Generate::GenerateImage(Node& subject, const std::string& imagesPrompt, const std::string& contextTitle) {
    // The title "Sun", the context "Space" and the prompt "flat icon" give "Sun, Space, flat
    // icon"; a blank context is left out with its comma.
    std::string input = subject.title + (Trim(contextTitle).empty() ? "" : ", " + contextTitle) + ", " + imagesPrompt;
    Ref<Node> node = subject;
    auto end = [this, node] { SetLoading(node, &Node::isLoadingImage, false); };
    auto take = [node, end](WebRequestTask::Picture picture) {
        if (node) node->picture = std::move(picture);
        end();
    };
    SetLoading(node, &Node::isLoadingImage, true);
    bench.tasks.Enqueue({.type = TaskType::Image,
                         .nodeTitle = node->title,
                         .inputs = {input, "1"},
                         .onCompleteImage = take,
                         .onFail = end});
}

void Generate::SetLoading(const Ref<Node>& node, bool Node::* flag, bool isLoading) {
    if (node) *node.*flag = isLoading;
    // The editor is told even if the node is gone.
    bench.editor.MarkChanged();
}

// -- Placing

Node& Generate::Place(Node::Type type, const std::string& title, Vector2 position, Vector2 start) {
    return bench.editor.AddNode({.type = type, .key = FormatTitleToKey(title), .title = title, .position = position},
                                start);
}

// Each generator is placed a step above the one before.
Routine Generate::StartCreateGeneratorNodes(Titles titles, Wishes wishes) {
    constexpr Vector2 START{600, 1200};
    constexpr float STEP = 300, SWAY = 150;
    Vector2 place = START;
    for (const std::string& title : titles) {
        bench.journal.Log("{}", title);
        // Up is towards smaller y: the first three generators stand at 900, 600 and 300. The sway
        // adds up, so the third may be as far as 450 to either side of the start.
        place += Vector2(RandomBetween(-SWAY, SWAY), -STEP);
        Ref<Node> node = Place(Node::Type::Generator, title, place, {place.x, START.y});
        co_await NextFrame();
        if (wishes.doDescriptions) co_await NextFrame();
        // Tested after each wait, since the node may have been deleted in between.
        if (wishes.doDescriptions && node) GenerateDescription(*node, {wishes.topic});
        if (wishes.doImages) co_await NextFrame();
        if (wishes.doImages && node) GenerateImage(*node, wishes.imagesPrompt, wishes.topic);
        if (wishes.doResearchNodes) co_await NextFrame();
        if (wishes.doResearchNodes && node) GenerateResearchNodes(*node, wishes);
        co_await RealTime{0.5_s};
    }
}

// The research nodes are spread over the half circle above their parent.
Routine Generate::StartCreateResearchNodes(Ref<Node> parent, Titles titles, Wishes wishes) {
    // Copied because the texts below still need it after waits in which the parent may disappear.
    std::string parentTitle = parent->title;
    for (size_t i = 0; i < titles.size() && parent; ++i) {
        // Each title gets the middle of an equal share of the half circle: three titles stand at
        // 30, 90 and 150 degrees. The minus sign below turns them upwards, from left to right; at
        // a distance of 150 the first lies about 130 to the left and 75 above.
        float angle = glm::radians(180 * (float(i) + 0.5f) / float(titles.size()));
        Vector2 offset = -RandomBetween(125, 200) * Vector2(std::cos(angle), std::sin(angle));
        Ref<Node> node = Place(Node::Type::Research, titles[i], parent->position + offset, parent->position);
        // No wait lies between the loop's test and this line, so both nodes still exist.
        bench.editor.ConnectNodes({.fromNodeUid = node->uid, .requiredNodeUid = parent->uid});
        if (wishes.doDescriptions) co_await NextFrame();
        if (wishes.doDescriptions && node) GenerateDescription(*node, {parentTitle, wishes.topic});
        if (wishes.doImages) co_await NextFrame();
        if (wishes.doImages && node) GenerateImage(*node, wishes.imagesPrompt, parentTitle);
    }
}

}   // namespace game::AITreeGen
