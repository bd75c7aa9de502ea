#pragma once

#include "engine/base/Profiler.h"

namespace game {

// Measures how long each phase and each item takes while a tree is built and a view opens. Nothing is recorded without
// `--profile`. The phases are lines of that option's report, and the slowest items follow the report.
//
//     TreeLoadingProfile::Scope scope(TreeLoadingProfile::Icon, item.type);
class TreeLoadingProfile {
public:
    enum Phase : int {
        Node,
        PrefabLoad,
        NodeInstantiate,
        TileInit,
        Connections,
        Visuals,
        Icon,
        ModelLoad,
        ModelInstantiate,
        PurchasedAppearance,
        InitialUpdate,
        Localization,
        TileEnable,
        WordWrap,
        OpenView,
        ActivateView,
        PositionCamera,
        ViewChangeListeners,
        Cull,
        Count,
    };

    static bool Enabled() { return engine::ProfileLabel::isOn; }

    // Measures a phase while it lives. The text of `item` must live as long.
    class Scope {
    public:
        explicit Scope(Phase phase, std::string_view item = {}) : phase(phase), item(item) {
            if (Enabled()) Begin();
        }
        ~Scope() {
            if (started) End();
        }
        Scope(const Scope&) = delete;

    private:
        void Begin();
        void End();

        Phase phase;
        std::string_view item;
        std::optional<double> started;
    };
    // Measures one step, and answers its result.
    static decltype(auto) Measure(Phase phase, std::string_view item, auto&& step) {
        Scope scope(phase, item);
        return step();
    }

    struct Timing {
        int calls = 0;
        double totalMs = 0, maxMs = 0;
        std::string slowestItem;
    };
    struct SlowNode {
        std::string item;
        double ms = 0;
    };
    struct Capture {
        static constexpr size_t MOST_SLOW_NODES = 20;

        std::string label;
        double buildElapsedMs = 0;
        std::array<Timing, Count> timings{};
        std::vector<SlowNode> slowNodes{};   // the slowest first

        void Add(Phase phase, std::string_view item, double ms);
        std::string Report() const;
    };

    static void Reset(std::string label);   // begins another capture
    static void BeginBuild();
    static void EndBuild();
    static const Capture* Snapshot();   // null while nothing was recorded
};

}   // namespace game
