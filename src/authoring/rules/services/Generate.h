#pragma once

#include "authoring/rules/services/Errands.h"
#include "authoring/rules/tree/Node.h"

namespace game::AITreeGen {

class Workbench;

// Has the generation service fill the canvas: generators for a topic, research around each, and for every node a
// description and a picture. What comes for a node that has gone meanwhile is dropped.
class Generate {
public:
    static constexpr int MAX_GENERATOR_NODES = 32, MAX_RESEARCH_NODES = 8;

    struct Wishes {
        std::string topic;
        int generatorNodesCount = 1;
        bool doResearchNodes = false;
        int researchNodesCount = 1;
        std::string researchPrompt{};
        bool doDescriptions = false, doImages = false;
        std::string imagesPrompt{};
    };

    explicit Generate(Workbench& bench) : bench(bench) {}

    // Asks for what is wished for the selected nodes or, if there are none, for new generators.
    void StartGenerating(Wishes wishes, std::span<Node* const> selectedNodes);
    void Cancel();   // no further node is placed, and none shows that it is loading

    // The titles in a reply: one to a line or, in a single line, between commas. Lines without a title don't count.
    static std::vector<std::string> CleanerList(std::string_view message, int max);
    static std::string FormatTitleToKey(std::string_view title);   // "Steam Engine" gives "steamEngine"

private:
    using Titles = std::vector<std::string>;

    void GenerateGeneratorNodesList(const Wishes& wishes);
    void GenerateResearchNodes(Node& parent, const Wishes& wishes);
    void GenerateDescription(Node& node, std::initializer_list<std::string_view> context);
    void GenerateImage(Node& node, const std::string& imagesPrompt, const std::string& contextTitle);
    void SetLoading(const engine::Ref<Node>& node, bool Node::* flag, bool isLoading);

    engine::Routine StartCreateGeneratorNodes(Titles titles, Wishes wishes);
    engine::Routine StartCreateResearchNodes(engine::Ref<Node> parent, Titles titles, Wishes wishes);
    Node& Place(Node::Type type, const std::string& title, engine::Vector2 position, engine::Vector2 start);

    Workbench& bench;
    Errands placing;
};

}   // namespace game::AITreeGen
