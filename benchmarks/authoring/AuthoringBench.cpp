/*
 * Times the node editor with a large project: frames at rest, frames in which all nodes move,
 * saving and opening. Each benchmark builds its own LargeProject, which keeps its files in a
 * temporary folder and clears away scene, preferences and folder when it ends.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "authoring/editor/Core.h"
#include "authoring/editor/NodeView.h"
#include "engine/system/Loop.h"
#include "engine/system/Preferences.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

// The editor with a project of 500 nodes and 1,000 lines, all in sight.
struct LargeProject {
    // The process id keeps runs that overlap out of each other's folder. The members below depend
    // on their order, as each is made from the one before it.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("deep-time-bench-{}", getpid());
    Canvas& canvas = AddCanvas(world().Create("editor"), "editor");
    Core& core = canvas.object().Add<Core>();
    NodeEditor& editor = core.bench.editor;

    LargeProject() {
        constexpr size_t NODES = 500;
        std::filesystem::create_directories(folder);
        // Set before the project is created, so that the project lands in the temporary folder.
        preferences().SetText(Preference::PROJECTS_FOLDER, folder);
        core.bench.projects.CreateProject("large");
        // Lays the nodes out in 20 rows of 25, 50 apart, with two types in turn. Node 27 is in
        // column 2 of row 1, at (840, 250).
        for (size_t i = 0; i < NODES; ++i)
            editor.NewNode(Node::Type(i % 2), Vector2(i % 25, i / 25) * 50.0f + Vector2(740, 200));
        // Tries two lines from each node, to the next one and to the one 25 further on, which is
        // the one below. With i = 7, node 3 is joined to node 28. The remainder leads the last row
        // back to the first: node 490 goes to 15.
        for (size_t i = 0; i < 2 * NODES; ++i)
            editor.TryToConnect(*editor.Nodes()[i / 2], *editor.Nodes()[(i / 2 + (i % 2 ? 25 : 1)) % NODES]);
        editor.view.scale = 0.5f;
        for (int i = 0; i < 5; ++i) Frame();
    }
    ~LargeProject() {
        world().UnloadAll();
        preferences().DeleteAll();
        std::filesystem::remove_all(folder);
    }

    // Runs a frame, with all that the processor does for its picture.
    void Frame() {
        loop().RunFrame(1.0 / 60);
        canvas.Paint();
    }
};

void AtRest(benchmark::State& state) {
    LargeProject project;
    for (auto _ : state) project.Frame();
}

void AllDragged(benchmark::State& state) {
    LargeProject project;
    // The area is far larger than the grid, so it takes in all nodes.
    project.editor.SelectWithin({Vector2(-1e6), Vector2(1e6)}, false);
    project.Frame();
    // The press must hit a node, as the drag starts from there.
    Vector2 grip = RectOf(project.canvas.object().GetAllInChildren<NodeView>()[260]->object()).AreaOnScreen().Center();
    pointers().Press(LEFT_BUTTON, grip);
    for (int step = 0; auto _ : state) {
        // The offset runs from 11 to 49, then 10, and starts over, so the nodes move in each
        // frame.
        pointers().Move(LEFT_BUTTON, grip + Vector2(10 + ++step % 40));
        project.Frame();
    }
    pointers().Release(LEFT_BUTTON, grip);
    // Had the press missed, the time would be that of a project at rest, so the benchmark fails if
    // the first node is still where it was created.
    if (project.editor.Nodes()[0]->position == Vector2(740, 200)) state.SkipWithError("Nothing was dragged");
}

void Saving(benchmark::State& state) {
    LargeProject project;
    for (auto _ : state) project.core.bench.files.SaveProject();
}

void Opening(benchmark::State& state) {
    LargeProject project;
    // Gives the loop a saved project to open. The time of opening includes the first frame after
    // it.
    project.core.bench.files.SaveProject();
    for (auto _ : state) {
        project.core.bench.projects.OpenProject("large", false);
        project.Frame();
    }
}

BENCHMARK(AtRest)->Name("authoring/frame with 500 nodes at rest")->Unit(benchmark::kMillisecond);
BENCHMARK(AllDragged)->Name("authoring/frame with 500 nodes dragged")->Unit(benchmark::kMillisecond);
BENCHMARK(Saving)->Name("authoring/saving 500 nodes")->Unit(benchmark::kMillisecond);
BENCHMARK(Opening)->Name("authoring/opening 500 nodes")->Unit(benchmark::kMillisecond);

}   // namespace

}   // namespace game::AITreeGen
