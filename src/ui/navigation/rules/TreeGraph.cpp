/*
 * Finds where a stick leads from a node. AllNeighbours gathers the ends of the node's lines, then
 * nearby nodes, then links for nodes that would otherwise be cut off. Neighbours drops the locked
 * and hidden ones, and Choose takes the one closest to the stick's direction, if it is close
 * enough. Nothing is cached, so positions, locks and lines may change between calls.
 */
#include "ui/navigation/rules/TreeGraph.h"

using namespace engine;

namespace Tarn::Quill::Gamepad {

void TreeGraph::AddLine(int first, int second) {
    // Looking at one side is enough, since a line is entered at both of its ends.
    if (first == second || std::ranges::count(nodes[size_t(first)].lines, second)) return;
    nodes[size_t(first)].lines.push_back(second);
    nodes[size_t(second)].lines.push_back(first);
}

float TreeGraph::Distance(int from, int to) const {
    return glm::distance(nodes[size_t(from)].position, nodes[size_t(to)].position);
}

Vector2 TreeGraph::Way(int from, int to) const {
    float distance = Distance(from, to);
    // Two nodes on one spot have no direction; the zero vector scores 0, so Choose can't take it.
    return distance > 1e-5f ? (nodes[size_t(to)].position - nodes[size_t(from)].position) / distance : Vector2(0);
}

std::vector<int> TreeGraph::Near(int from) const {
    std::vector<int> near;
    for (int other = 0; other < std::ssize(nodes); ++other) {
        if (other != from && Distance(from, other) <= NEAR) near.push_back(other);
    }
    // Nearest first, so that AllNeighbours meets a possible hider before the nearby nodes behind
    // it.
    std::ranges::stable_sort(near, {}, [&](int other) { return Distance(from, other); });
    return near;
}

std::optional<int> TreeGraph::Nearest(int from) const {
    std::optional<int> nearest;
    for (int other = 0; other < std::ssize(nodes); ++other) {
        if (other == from || !nodes[size_t(other)].isUnlocked) continue;
        if (!nearest || Distance(from, other) < Distance(from, *nearest)) nearest = other;
    }
    return nearest;
}

bool TreeGraph::IsLone(int node) const {
    auto isUnlocked = [&](int other) { return nodes[size_t(other)].isUnlocked; };
    if (std::ranges::any_of(nodes[size_t(node)].lines, isUnlocked)) return false;
    std::optional<int> nearest = Nearest(node);
    return nearest && Distance(node, *nearest) > NEAR;
}

std::vector<TreeGraph::Neighbour> TreeGraph::AllNeighbours(int from) const {
    constexpr float SAME_WAY = 0.9612617f;   // the cosine of 16 degrees
    std::vector<Neighbour> found;
    for (int end : nodes[size_t(from)].lines) found.push_back({end});
    for (int other : Near(from)) {
        if (std::ranges::count(found, other, &Neighbour::node)) continue;
        // Line ends are never hidden but can hide others. With unlocked nodes 10 and 20 to the
        // right, the first hides the second; if the first were locked, it would hide nothing.
        auto hider = std::ranges::find_if(found, [&](const Neighbour& one) {
            return nodes[size_t(one.node)].isUnlocked && glm::dot(Way(from, one.node), Way(from, other)) >= SAME_WAY;
        });
        found.push_back({other, hider == found.end() ? std::nullopt : std::optional(hider->node)});
    }
    // A node without a link to an unlocked node gets one, both ways, to the nearest of those. A locked node gets only
    // the way out: a panel can lead the player there.
    for (int node = 0; node < std::ssize(nodes); ++node) {
        if ((node != from && !nodes[size_t(node)].isUnlocked) || !IsLone(node)) continue;
        // IsLone is true only if a nearest unlocked node exists, beyond NEAR and without a line to
        // this one, so it can't be in the list yet.
        if (node == from) found.push_back({*Nearest(node)});
        else if (Nearest(node) == from && !std::ranges::count(found, node, &Neighbour::node)) found.push_back({node});
    }
    return found;
}

std::vector<int> TreeGraph::Neighbours(int from) const {
    std::vector<int> open;
    for (auto [node, hiddenBy] : AllNeighbours(from))
        if (!hiddenBy && nodes[size_t(node)].isUnlocked) open.push_back(node);
    return open;
}

float TreeGraph::Score(int from, int to, Vector2 stick) const { return glm::dot(glm::normalize(stick), Way(from, to)); }

std::optional<int> TreeGraph::Choose(int from, Vector2 stick) const {
    // This also keeps a zero vector from the normalize in Score.
    if (glm::length(stick) < MIN_STICK) return {};
    auto score = [&](int other) { return Score(from, other, stick); };
    std::vector<int> neighbours = Neighbours(from);
    auto best = std::ranges::max_element(neighbours, {}, score);
    return best != neighbours.end() && score(*best) >= maxDotError ? std::optional(*best) : std::nullopt;
}

float PanDuration(float distance) {
    // Distance 2 takes 0.25 + 0.05 * 2 = 0.35 s; from distance 5 on, the limit of 0.5 s holds.
    return std::min(panDurationBase + panDurationExtraTimePerDistance * distance, maxAllowedPanDuration);
}

}   // namespace Tarn::Quill::Gamepad
