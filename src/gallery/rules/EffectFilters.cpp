/*
 * Builds predicates over effects, compares two tallies of effects, and multiplies table factors
 * chosen by owned amounts. The creators for a single id or type wrap it in a list and go through
 * the versions for several, so each kind of match is decided in one place. CreateAnd joins
 * finished predicates into one. Both products take their factors from the same lookup.
 */
#include "gallery/rules/EffectFilters.h"

#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"

namespace game {

namespace ItemEffectMatcherUtil {

Filter CreateEffectFilterByAnyTypeId(std::vector<std::string> forAnyTypeId) {
    // The list moves into the lambda, so the filter owns it and can outlive the call. An empty
    // list matches nothing.
    return [ids = std::move(forAnyTypeId)](const ItemInfo&, const Effect& effect) {
        return std::ranges::count(ids, effect.id) > 0;
    };
}
Filter CreateEffectFilterByTypeId(std::string forTypeId) {
    return CreateEffectFilterByAnyTypeId({std::move(forTypeId)});
}
Filter CreateEffectFilterByItemInfo(const ItemInfo& info) { return CreateEffectFilterByTypeId(info.type); }

Filter CreateEffectFilterAnyMetaType(std::vector<EffectMetaType> matchAnyEffectType) {
    return [types = std::move(matchAnyEffectType)](const ItemInfo&, const Effect& effect) {
        return std::ranges::count(types, effect.type) > 0;
    };
}
Filter CreateEffectFilterMetaType(EffectMetaType matchEffectType) {
    return CreateEffectFilterAnyMetaType({matchEffectType});
}

bool MatchEffectNone(const ItemInfo&, const Effect&) { return false; }

Filter CreateAnd(std::vector<Filter> terms) {
    // The terms run in order and stop at the first that refuses, so cheap ones are best put first.
    return [terms = std::move(terms)](const ItemInfo& item, const Effect& effect) {
        return std::ranges::all_of(terms, [&](const Filter& term) { return term(item, effect); });
    };
}

void CheckForMissing(std::string_view id, const EffectCounts& seen, const EffectCounts& seen2) {
    // An absent effect gives nullopt, not 0. An effect counted 0 times in one tally and missing
    // from the other is therefore a mismatch, though it adds nothing to errorSum.
    auto countIn = [](const EffectCounts& counts, const Effect* effect) {
        auto found = counts.find(effect);
        return found == counts.end() ? std::nullopt : std::optional(found->second);
    };
    int errors = 0, errorSum = 0;
    std::string lines;
    auto compare = [&](const Effect* effect) {
        std::optional<int> one = countIn(seen, effect), two = countIn(seen2, effect);
        if (one == two) return;
        ++errors;
        // Counts of 3 and 1 add 1 to errors and 2 to errorSum.
        errorSum += std::abs(one.value_or(0) - two.value_or(0));
        lines += fmt::format("\t{}: {}, {}\n", effect->id, engine::NameOf(effect->type), effect->production);
    };
    for (const auto& [effect, count] : seen) compare(effect);
    // Effects in both tallies were compared in the first pass, so skipping them here keeps them
    // from being reported twice.
    for (const auto& [effect, count] : seen2)
        if (!seen.contains(effect)) compare(effect);
    if (errors > 0) engine::LogError("{}: mismatches! errors={}, errorSum={}: \n{}", id, errors, errorSum, lines);
}

}   // namespace ItemEffectMatcherUtil

// The owned amount is the index itself: owning 3 reads coeff[3]. Negative and non-finite amounts
// read coeff[0]. The table must have an entry for each amount that can occur, since the index
// isn't limited to its size.
static float ForOwned(const ItemInfo& item, std::span<const float> coeff) {
    return coeff[size_t(item.BigOwned().IsFinite() ? std::max(item.OwnedInt(), 0) : 0)];
}

float CalcMultOwned(const ItemInfoMatcher& matcher, std::span<const float> coeff) {
    // Starting from 1 makes the result neutral when nothing matches.
    float product = 1;
    for (const ItemInfo* item : matcher) product *= ForOwned(*item, coeff);
    return product;
}

float CalcMultOwned(const ItemEffectMatcher& matcher, std::span<const float> coeff) {
    float product = 1;
    for (const ItemEffect& match : matcher) product *= ForOwned(*match.item, coeff);
    return product;
}

}   // namespace game
