#include "ui/navigation/rules/TreeGraph.h"

using namespace engine;

namespace Tarn::Quill::Gamepad {

void TreeGraph::AddLine(int first, int second) {
    if (first == second || std::ranges::count(nodes[size_t(first)].lines, second)) return;
    nodes[size_t(first)].lines.push_back(second);
    nodes[size_t(second)].lines.push_back(first);
}

float TreeGraph::Distance(int from, int to) const {
    return glm::distance(nodes[size_t(from)].position, nodes[size_t(to)].position);
}

Vector2 TreeGraph::Way(int from, int to) const {
    float distance = Distance(from, to);
    return distance > 1e-5f ? (nodes[size_t(to)].position - nodes[size_t(from)].position) / distance : Vector2(0);
}

std::vector<int> TreeGraph::Near(int from) const {
    std::vector<int> near;
    for (int other = 0; other < std::ssize(nodes); ++other) {
        if (other != from && Distance(from, other) <= NEAR) near.push_back(other);
    }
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

std::vector<int> TreeGraph::Neighbours(int from) const {
    constexpr float SAME_WAY = 0.9612617f;   // the cosine of 16 degrees
    auto isUnlocked = [&](int node) { return nodes[size_t(node)].isUnlocked; };
    std::vector<int> adjacent = nodes[size_t(from)].lines, open = adjacent;
    for (int other : Near(from)) {
        if (std::ranges::count(adjacent, other)) continue;
        auto hides = [&](int one) { return isUnlocked(one) && glm::dot(Way(from, one), Way(from, other)) >= SAME_WAY; };
        if (std::ranges::none_of(adjacent, hides)) open.push_back(other);
        adjacent.push_back(other);
    }
    // A node without a link to an unlocked node gets one, both ways, to the nearest of those. A locked node gets only
    // the way out: a panel can lead the player there.
    for (int node = 0; node < std::ssize(nodes); ++node) {
        if ((node != from && !isUnlocked(node)) || !IsLone(node)) continue;
        if (node == from) open.push_back(*Nearest(node));
        else if (Nearest(node) == from && !std::ranges::count(open, node)) open.push_back(node);
    }
    std::erase_if(open, std::not_fn(isUnlocked));
    return open;
}

std::optional<int> TreeGraph::Choose(int from, Vector2 stick) const {
    if (glm::length(stick) < MIN_STICK) return {};
    auto score = [&](int other) { return glm::dot(glm::normalize(stick), Way(from, other)); };
    std::vector<int> neighbours = Neighbours(from);
    auto best = std::ranges::max_element(neighbours, {}, score);
    return best != neighbours.end() && score(*best) >= maxDotError ? std::optional(*best) : std::nullopt;
}

float PanDuration(float distance) {
    return std::min(panDurationBase + panDurationExtraTimePerDistance * distance, maxAllowedPanDuration);
}

}   // namespace Tarn::Quill::Gamepad
