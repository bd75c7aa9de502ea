#include "text/CurrencyTexts.h"

#include "core/GameScene.h"
#include "engine/base/Lasting.h"
#include "items/LTEData.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/Utility.h"

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;
using Utility::Highlighted;

namespace {

std::string Capitalized(std::string_view term) { return LocalizedCase::CapitalizeFirstLocalized(Get(term)); }

using SlotIcons = std::array<const char*, 8>;   // A to H

// Those of prizes, which events pay in the currencies of the main simulation.
SlotIcons PrizeIcons() {
    if (GameScene::IsBeyond()) {
        return {dustText, energyText, riduviText, metaText, matterText, sentText, ideaBitText, simCircuitText};
    }
    return {entropyText, ideaText, riduviText, metaText, mutaText, fossilText, ideaBitText, simCircuitText};
}

// Those of what the running simulation counts in.
SlotIcons Icons() {
    if (!GameScene::IsEventScene()) return PrizeIcons();
    const EventCurrencies& event = eventCurrencies();
    return {event.currencyIcon.c_str(),       event.secondCurrencyIcon.c_str(), riduviText,  metaText,
            event.fourthCurrencyIcon.c_str(), event.thirdCurrencyIcon.c_str(),  ideaBitText, simCircuitText};
}

// Every simulation has these; the others belong to the main one.
bool IsEverywhere(CurrencyType currency) {
    return SlotOf(currency) != Cry::FieldSelector::Invalid && currency != CurrencyType::ENTROPYBIT &&
           currency != CurrencyType::IDEABIT;
}

}   // namespace

EventCurrencies& eventCurrencies() {
    static engine::Lasting<EventCurrencies> currencies;
    return currencies;
}

std::string MakeReadableCry(const Cry& amount, AmountLook look) {
    bool showsDebts = !GameScene::IsEventScene() && !GameScene::IsBeyond();
    auto icons = Icons();
    if (showsDebts && look.useLogitIcon) icons[0] = logitCurrencyText;

    std::string text;
    auto add = [&](size_t slot, auto value) {
        if (!(value > 0 || (showsDebts && value != 0))) return;
        if (!text.empty() && !look.linebreaks) text += ' ';
        if (look.showIcons) text += icons[slot];
        text += MakeReadableNumber(value, {.compact = look.compact, .omitsZeros = look.omitsZeros});
        if (look.linebreaks) text += '\n';
    };
    add(0, amount.a);
    add(1, amount.b);
    add(2, amount.c);
    add(3, amount.d);
    bool isEvent = GameScene::IsEventScene();   // whose third currency lies in F, and whose fourth in E
    if (isEvent) add(5, amount.f);
    add(4, amount.e);
    if (!isEvent) add(5, amount.f);
    add(6, amount.g);
    add(7, amount.h);
    return text;
}

std::string MakeReadableCurrency(CurrencyType currency, BigNumber amount, bool compact) {
    return IsEverywhere(currency)
               ? PrizeIcons()[size_t(SlotOf(currency))] + MakeReadableNumber(amount, {.compact = compact})
               : "";
}

std::string GetCurrencyIconText(CurrencyType currency) {
    if (currency == CurrencyType::LOGIT) return logitCurrencyText;
    if (currency == CurrencyType::EVENT) return eventCurrencyText;
    if (!IsEverywhere(currency) && (GameScene::IsEventScene() || GameScene::IsBeyond())) return "";
    if (currency == CurrencyType::LEVELPOINT) return levelPointText;
    if (currency == CurrencyType::SINGULARITY_SHARD) return singularityShardText;
    return Icons()[size_t(SlotOf(currency))];
}

std::string GetCryIconText(const Cry& amount) {
    for (Cry::FieldSelector field : Cry::FIELDS) {
        if (amount.GetField(field) > 0) return PrizeIcons()[size_t(field)];
    }
    return "";
}

// The term for the running event's own currency that the amount holds.
static std::optional<std::string> EventCurrency(const Cry& amount) {
    const LTEData* event = LTEData::playing;
    for (int i = 0; event && i < event->currencyCount; ++i) {
        if (amount.GetField(SlotOf(LTEData::CURRENCIES[i])) > 0) return event->currencyKeys[i];
    }
    return {};
}

namespace {

// What a currency is called, and the sentence that tells what it buys.
struct Words {
    Cry::FieldSelector slot;
    const char *name, *description;
};

using enum Cry::FieldSelector;
// The first that an amount holds counts. Compilers' currencies come last: nothing else is paid with them.
constexpr Words WORDS[] = {{A, "d_entropy", "d_entDesc"},    {B, "d_ideas", "d_ideasDesc"},
                           {C, "w_reward_cube", "d_riduvi"}, {E, "d_muta", "d_mutaDesc"},
                           {F, "d_fossil", "d_fossilDesc"},  {D, "w_metabit", "d_engineDesc"},
                           {G, "d_ideabit", "d_engineDesc"}};
constexpr Words WORDS_OF_THE_BEYOND[] = {{A, "s_dust", "s_dustDesc"},           {B, "s_energy", "s_energy_upgrade"},
                                         {C, "w_reward_cube", "d_riduvi"},      {E, "s_dark", "s_darkmatter_upgrade"},
                                         {F, "s_sentience", "s_sentienceDesc"}, {D, "w_metabit", "d_engineDesc"},
                                         {G, "d_ideabit", "d_engineDesc"}};

const Words* WordsFor(const Cry& amount) {
    std::span<const Words> words = GameScene::IsBeyond() ? std::span(WORDS_OF_THE_BEYOND) : std::span(WORDS);
    auto found = std::ranges::find_if(words, [&](const Words& row) { return amount.GetField(row.slot) > 0; });
    return found == words.end() ? nullptr : &*found;
}

}   // namespace

std::string GetCryName(const Cry& amount) {
    if (auto term = EventCurrency(amount)) return Capitalized(*term);
    const Words* words = WordsFor(amount);
    return words ? Capitalized(words->name) : "";
}

std::string GetCryDescription(const Cry& amount) {
    if (auto term = EventCurrency(amount)) return Format("d_eventDesc", Highlighted(Get(*term)));
    const Words* words = WordsFor(amount);
    return words ? Format(words->description, Highlighted(Get(words->name))) : "";
}

std::string GetRewardTypeName(SegLeaderboardPrizeType type, std::string_view lootboxName) {
    switch (type) {
        case SegLeaderboardPrizeType::Cubes: return Capitalized("w_reward_cube");
        case SegLeaderboardPrizeType::Logits: return Capitalized("w_reward_doobers");
        case SegLeaderboardPrizeType::DarkMatter: return Capitalized("s_dark");
        case SegLeaderboardPrizeType::Mutagen: return Capitalized("d_muta");
        case SegLeaderboardPrizeType::Geode:
        case SegLeaderboardPrizeType::Star: return std::string(lootboxName);
    }
    return "MISSING";
}

std::string GetRewardTypeDesc(SegLeaderboardPrizeType type, std::string_view lootboxName) {
    auto claim = [](std::string_view term, std::string_view name) { return Format(term, Highlighted(name)); };
    switch (type) {
        case SegLeaderboardPrizeType::Cubes: return claim("d_riduvi", Get("w_reward_cube"));
        case SegLeaderboardPrizeType::Logits:
            return Format("seg_claim_logits", Highlighted(Get("w_logits")), Get("w_logit_store"));
        case SegLeaderboardPrizeType::DarkMatter: return claim("seg_claim_dark_matter", Get("d_darkmatter"));
        case SegLeaderboardPrizeType::Mutagen: return claim("seg_claim_mutagen", Get("d_muta"));
        case SegLeaderboardPrizeType::Geode: return claim("seg_claim_lootbox_mv", lootboxName);
        case SegLeaderboardPrizeType::Star: return claim("seg_claim_lootbox_beyond", lootboxName);
    }
    return "MISSING";
}

}   // namespace game
