/*
 * Turns the real entries of a group into a full, ranked field. MakeField first merges computed
 * dummies into the sorted entries, then puts in-betweens into the places still missing, and
 * numbers the result last. Each step relies on the descending order that the one before has left.
 */
#include "social/rules/boards/EventField.h"

#include "social/rules/boards/SegLeaderboardValues.h"

namespace game {

using namespace SegLeaderboardValues;

namespace {

using Places = std::vector<SegLeaderboardPlayerInfo>;

// Index 0 gets the start score and the last index the benchmark. From 100 to 500, the third of
// five dummies gets 300. A single dummy gets the start score, which also avoids a division by
// zero.
int DummyScore(int index, int count, int benchmark) {
    float t = count > 1 ? float(index) / float(count - 1) : 0;
    return int(t * float(benchmark) + (1 - t) * dummyPlayerStartScore);
}

Places WithDummies(std::span<const SegLeaderboardPlayerInfo> entries, int benchmark) {
    std::vector<const SegLeaderboardPlayerInfo*> real;
    for (const SegLeaderboardPlayerInfo& entry : entries) real.push_back(&entry);
    std::ranges::sort(
        real, [](auto* a, auto* b) { return std::tie(b->score, a->raw_rank) < std::tie(a->score, b->raw_rank); });

    // Real players have precedence: dummies only take free places, and a full group gets none.
    int count = std::clamp(max_group_size - int(entries.size()), 0, numDummyPlayers);
    Places places;
    places.reserve(entries.size() + size_t(count));
    auto next = real.begin();
    // Goes from the strongest dummy down, and before each one places the real players who are at
    // least as good.
    for (int i = count - 1; i >= 0; --i) {
        int score = DummyScore(i, count, benchmark);
        while (next != real.end() && (*next)->score >= score) places.push_back(**next++);
        places.push_back({.id = "dummy", .raw_rank = i, .score = score, .is_dummy = true});
    }
    while (next != real.end()) places.push_back(**next++);
    return places;
}

// Needs more than interpolatedScoresStartRank places, and at least one before that point, as each
// score lies between two neighbours.
Places WithInBetweens(Places places) {
    int missing = max_group_size - int(places.size());
    if (missing < 1) return places;
    Places field;
    field.reserve(max_group_size);
    auto next = places.begin() + interpolatedScoresStartRank;
    std::move(places.begin(), next, std::back_inserter(field));
    // The share of a real place due after each in-between. With 300 places left and 600 missing it
    // is 0.5, so two in-betweens precede each place. Between 100 and 60 they get 80 and 70.
    float step = float(places.end() - next) / float(missing), passed = 0;
    for (int i = 0; i < missing; ++i) {
        int score = int(0.5f * float(field.back().score) + 0.5f * float(next->score));
        field.push_back({.id = "interpolated", .raw_rank = int(field.size()), .score = score, .is_interpolated = true});
        // The last place is held back, so that `next` stays valid for the scores still to be
        // computed.
        for (passed += step; passed >= 1 && next + 1 != places.end(); --passed) field.push_back(std::move(*next++));
    }
    std::move(next, places.end(), std::back_inserter(field));
    return field;
}

}   // namespace

Places MakeField(std::span<const SegLeaderboardPlayerInfo> entries, int maxBenchmarkScore) {
    Places field = WithInBetweens(WithDummies(entries, maxBenchmarkScore));
    int rank = 0;
    // A group with more entries than max_group_size isn't cut. Its surplus places share the last
    // rank.
    for (SegLeaderboardPlayerInfo& place : field) place.sorted_rank = std::min(++rank, max_group_size);
    return field;
}

}   // namespace game
