// Does the game keep its word? What a card asks for opens its item, and what its button costs is what is paid.

#include <regex>

#include "achievements/moments/ThankYouNote.h"
#include "beyond/dispatch/DispatchParts.h"
#include "beyond/rules/DispatchManager.h"
#include "core/ConstantColors.h"
#include "core/Constants.h"
#include "core/Currencies.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/SimulationTraits.h"
#include "economy/BoostTime.h"
#include "economy/Garden.h"
#include "economy/PurchaseOrder.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "engine/scene/Template.h"
#include "items/CardTexts.h"
#include "items/ItemCards.h"
#include "items/ItemKindTexts.h"
#include "items/ItemNeeds.h"
#include "items/ItemTiles.h"
#include "items/ItemUnlocks.h"
#include "missions/rules/PrimaryMissionController.h"
#include "prestige/rules/AscensionCanisters.h"
#include "prestige/rules/ResearchChips.h"
#include "rewards/calendar/DailyRewardUI.h"
#include "rewards/rules/DailyRewards.h"
#include "simulations/rows/UIProgbarItem.h"
#include "simulations/rules/Bars.h"
#include "stores/rules/BurstsAndWarps.h"
#include "stores/rules/StoreRules.h"
#include "support/AllWorlds.h"
#include "support/Goods.h"
#include "support/looks/WithoutMarkup.h"
#include "support/looks/Words.h"
#include "support/worlds/Rebooting.h"
#include "text/CurrencyTexts.h"
#include "text/Localization.h"
#include "text/LocalizedTime.h"
#include "text/ReadableNumbers.h"
#include "tree/cards/ItemCard.h"
#include "ui/UIManager.h"
#include "ui/hud/DashboardUI.h"
#include "ui/hud/HudBase.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using engine::Image, engine::Label, engine::Template;

namespace game {

namespace {

// Items, bank, purchase order and constants are shared by the whole program, so what a test leaves
// in them is still there for the next item it asks about. That is why the loops below put owned
// counts back to 0 or call ReachAll again before they go on.
class Promises : public AllWorlds {
protected:
    // Enters a world in which all levels are reached, and answers what can be had in its tree.
    std::vector<ItemInfo*> EnterTree(const World& world) {
        Enter(world);
        ReachAll();
        std::vector<ItemInfo*> tiles;
        for (auto& [id, item] : ItemInfo::items()) {
            // An item is left out if it has no node, is never placed or is replaced by another.
            // The next line also drops what is owned from the start and what belongs to another
            // simulation.
            bool isPlaced = item->nodeType != NodeType::NONE && !IsNeverPlaced(id) && !IsReplacedUpgrade(id);
            if (!isPlaced || item->startOwned > 0 || item->origin != world.simulation) continue;
            // This comes after ReachAll, so these items stand at zero whatever ReachAll has given
            // them.
            if (NeedsMissionUnlock(*item)) item->SetOwned(0);
            tiles.push_back(item);
        }
        return tiles;
    }
    // Asks in each world with cards, where the player has many of each bar.
    void AmongCards(const std::function<void()>& ask) {
        for (const World& world : Simulations()) {
            Enter(world);
            // The traits are those of the running simulation, so a world has to be entered before
            // it can be passed over.
            if (!RunningTraits().hasCards) continue;
            ReachAll();
            for (ItemInfo* bar : Bars::All()) bar->SetOwned(50);
            ask();
        }
    }
};

// "Needs Air ×5 first." asks for five; 0 if the text doesn't name the item.
double AmountIn(const std::string& needs, const std::string& name) {
    size_t at = needs.find(name);
    if (at == needs.npos) return 0;
    std::string_view rest = std::string_view(needs).substr(at + name.size());
    constexpr std::string_view TIMES = " ×";
    // The view reaches to the end of `needs`, so atof finds the string's closing zero at the
    // latest. It stops at the first character that belongs to no number: " ×5 first." gives 5. A
    // name without " ×" behind it asks for a single one.
    return rest.starts_with(TIMES) ? std::atof(rest.substr(TIMES.size()).data()) : 1;
}

// The name that stands out in a sentence; the whole sentence if there is none.
std::string NameIn(const std::string& text) {
    // The captured group runs from the colour tag to the next "<". The colour goes into the
    // pattern as it is, so it must hold no character that has a meaning in a regex.
    static const std::regex NAME(fmt::format("<color={}>([^<]*)", Constants::COLOR_HIGHLIGHT_HEX));
    std::smatch found;
    return std::regex_search(text, found, NAME) ? found[1].str() : text;
}

// "×2 > ×2.5" grows by 1.25; "+80% > +120%" by 2.2 / 1.8.
double GrowthIn(const std::string& text) {
    // Captures the sign, the number now and the next number, with at least one character between
    // them that is no digit. "×" takes several bytes in UTF-8, so it stands as an alternative and
    // not in a character class, which would match single bytes.
    static const std::regex CHANGE(R"((×|\+)([\d.]+)\D+([\d.]+))");
    std::smatch found;
    std::string plain = WithoutMarkup(text);
    // The cleaning comes before the search: without its comma "1,200" is read as 1200 and not as 1
    // and 200. A sprite tag carries a number of its own, which would be taken for one of the two,
    // so it becomes a mere separator.
    std::erase(plain, ',');
    plain = std::regex_replace(plain, std::regex("<sprite[^>]*>"), ">");
    if (!std::regex_search(plain, found, CHANGE)) return 0;
    double now = std::stod(found[2]), next = std::stod(found[3]);
    // Percentages are added to a base of 100, so from 80 to 120 the whole goes from 180 to 220 and
    // grows by 1.222, not by 1.5. Factors are divided directly.
    return found[1] == "+" ? (100 + next) / (100 + now) : next / now;
}

}   // namespace

// Reads the level from the card's gate and tries the item on both sides of it: with a gate at 12
// it must be shut at 11 and open at 12. Items whose card shows no gate aren't counted, and the
// final count makes sure that the loops have found enough to ask.
TEST_F(Promises, TheLevelOnACardOpensItsItem) {
    int asked = 0;
    for (const World& world : Simulations()) {
        for (ItemInfo* item : EnterTree(world)) {
            // With all other needs met, the level is the one thing left that can shut the item.
            MeetNeeds(*item);
            item->SetOwned(0);   // others may need it
            for (const char* id : {"stat_total_player_level", "stat_dino_rank", "stat_beyond_rank"}) {
                if (!std::ranges::count(item->required, id, &Req::id)) continue;
                auto isOpenAt = [&](int level) {
                    Item(id).SetOwned(level);
                    // The item keeps caches of its own, which have to be dropped after the level
                    // has changed and before it is asked again.
                    item->OnResetInstanceCaches();
                    return IsOnOffer(*item, true);
                };
                // Called for its effect only: at level 0 the card has a reason to show its gate.
                isOpenAt(0);
                auto card = DescribeItem(*item);
                if (card && card->gate) {
                    int level = card->gate->level;
                    EXPECT_FALSE(isOpenAt(level - 1)) << item->type << " opens before " << id << " " << level;
                    EXPECT_TRUE(isOpenAt(level)) << item->type << " is still shut at " << id << " " << level;
                    ++asked;
                }
                // The last question has left this level at the gate's. Without raising it again,
                // the next level or item would be tried in a world that is shut for another
                // reason.
                ReachAll();
            }
        }
    }
    EXPECT_GT(asked, 300);
}

// Gives the player exactly what the text asks for and nothing more of the items it should name. If
// the text leaves one out, AmountIn answers 0 for it and the item stays locked.
TEST_F(Promises, WhatACardNeedsOpensItsItem) {
    int asked = 0;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        for (ItemInfo* item : EnterTree(world)) {
            std::vector<ItemInfo*> named;
            for (const Req& req : item->required) {
                if (Item(req.id).IsErrorItem() || req.OpensLock()) continue;
                // Stores and the story have words of their own.
                if (IsDrawn(req.type)) named.push_back(&Item(req.id));
                else Item(req.id).SetOwned(req.need + 1);
            }
            // The text has to be read before the named items are handed out, since it speaks only
            // of what is still missing.
            std::string needs = GetMissingNeeds(*item);
            for (ItemInfo* one : named) one->SetOwned(AmountIn(needs, one->DisplayName()));
            item->OnResetInstanceCaches();
            EXPECT_FALSE(item->locked()) << item->type << " needs more than it says: " << needs;
            // Back to zero, or the next item that needs one of these would find it owned and not
            // mention it.
            for (ItemInfo* one : named) one->SetOwned(0);
            // Adds 1 only for an item with at least one drawn requirement; the others pass without
            // having tested any words.
            asked += !named.empty();
        }
    }
    EXPECT_GT(asked, 1000);
}

TEST_F(Promises, ACardWritesLargeNumbersInGroups) {
    // Five digits in a row mean that a number isn't grouped: "12345" is caught, "12,345" and
    // "1234" are not. Markup is removed first, because a colour code may hold such a row of
    // digits. An item without a card gives an empty text and passes.
    static const std::regex FIVE_DIGITS("[0-9]{5}");
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        for (const ItemInfo* item : EnterTree(world)) {
            auto card = DescribeItem(*item);
            std::string text = card ? WithoutMarkup(card->explanation + card->price) : "";
            EXPECT_FALSE(std::regex_search(text, FIVE_DIGITS)) << item->type << " says " << text;
        }
    }
}

TEST_F(Promises, AMissionSaysWhatItCounts) {
    OpenWithoutScene();
    std::map<std::string, std::string> said;
    for (const MissionsV2::Mission* mission : primaryMissions()->Unit().AllMissions()) {
        // The objective is copied, so uncovering it on the next line leaves the mission itself as
        // it was.
        for (MissionsV2::Objective goal : mission->objectives) {
            goal.hidden = false;
            if (goal.reqItemId == "stat_total_player_level") continue;   // it says the level
            // try_emplace keeps the first entry. The first objective with a caption is compared
            // with itself, and a later one with the same caption must count the same item.
            const std::string& wanted = said.try_emplace(goal.GetCaption(false), goal.reqItemId.Id()).first->second;
            EXPECT_EQ(goal.reqItemId.Id(), wanted) << mission->id << " says \"" << goal.GetCaption(false) << '"';
        }
    }
    EXPECT_GT(said.size(), 100u);
}

TEST_F(Promises, ACardNamesTheGardenOfItsItem) {
    Enter(Worlds().front());
    ReachAll();
    std::map<std::string, Garden> named;
    std::map<std::string, std::set<Garden>> gardens;   // by each word of their names
    for (const ItemInfo* generator : Earners()) {
        std::string name = WithoutMarkup(GetTagText(*generator));
        // If the text has no icon, find answers npos, and npos + 1 wraps round to 0, so nothing is
        // erased.
        name.erase(0, name.find('>') + 1);   // its icon
        if (auto garden = GardenOf(*generator))
            EXPECT_EQ(named.try_emplace(name, *garden).first->second, *garden)
                << generator->type << " is said to live in " << name;
    }
    // A garden that no generator names, or one that goes by two names, changes this count.
    EXPECT_EQ(named.size(), size_t(GARDENS));
    for (const auto& [name, garden] : named)
        for (const std::string& word : engine::Split(engine::ReplaceAll(engine::ToLower(name), "\u00a0", " "), ' '))
            gardens[word].insert(garden);
    // Looks up each word of the term for what a garden earns. A word that is in no garden's name
    // passes; one that is must belong to this garden, though others may share it.
    for (size_t i = 0; i < GARDENS; ++i)
        for (const std::string& word : engine::Split(engine::ToLower(localization().Get(TermOfTotal(Garden(i)))), ' '))
            EXPECT_TRUE(!gardens.contains(word) || gardens[word].contains(Garden(i)))
                << "what a garden earns is said to come from another: " << word;
}

TEST_F(Promises, EachNoteOfThanksHasWordsOfItsOwn) {
    Open();
    std::map<std::string, std::string> said;
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category != CategoryType::ACHIEVEMENT) continue;
        ThankYouNote::ShowFor(*item);
        auto* note = UIBasePanel::ActivePanel();
        // An achievement that opens no note is passed over, so the number of distinct lines is
        // checked at the end.
        if (!note) continue;
        for (Label* line : note->object().GetAllInChildren<Label>())
            if (line->Text().size() > 60)
                EXPECT_EQ(said.try_emplace(line->Text(), id).first->second, id) << "both say: " << line->Text();
        note->ClosePanel();
        // Gives the closed panel time to go before the next note asks for the active one.
        Pass(1, 0.1);
    }
    EXPECT_GE(said.size(), 5u);
}

TEST_F(Promises, ABurstPaysTheCurrencyOfItsRow) {
    OpenWithoutScene();
    for (const char* id : {"item_amino_acid", "tech_survival"}) Item(id).SetOwned(500);
    for (CurrencyType currency : {CurrencyType::ZEZ, CurrencyType::IDEA}) {
        // The bank holds the price and nothing else, so what lies in the currency's field after
        // the purchase is the burst's pay alone. The promise is read before buying, while the
        // state is still the one it was made for.
        Calculator::RestoreBank(Cry::MakeC(CurrencyBurst::PRICE));
        BigNumber said = CurrencyBurst::CurrentPayOut(currency);
        EXPECT_TRUE(CurrencyBurst::Buy(currency));
        EXPECT_EQ(Calculator::bank().GetField(SlotOf(currency)), said) << engine::NameOf(currency);
    }
}

// Claims three weeks of rewards, one a day, and compares all belongings before and after. It
// doesn't matter which of them has grown, as long as one did by the amount in the text.
TEST_F(Promises, ADayOfTheCalendarBringsWhatItSays) {
    OpenWithoutScene();
    Item("item_amino_acid").SetOwned(1);
    Calculator::SetRateCache();
    double warpedHours = 0;
    engine::ScopedConnection warps =
        TimeWarp::OnWarped.Connect([&](const TimeWarp::Result& result) { warpedHours += result.hours; });
    // All that the player has, in pieces or in hours.
    auto belongings = [&] {
        // What is in the bank is divided by the income of an hour. A reward of 2 hours' income
        // thus raises this entry by 2, just as a reward of two pieces raises the count of its
        // item.
        std::vector<double> all = {warpedHours, BoostTime::Current().MinutesLeft() / 60, Calculator::bank().c,
                                   (Calculator::bank().a / Calculator::CalculateAddedIncome(3600).a).ToDouble()};
        for (const auto& [id, item] : ItemInfo::items()) all.push_back(item->owned());
        return all;
    };
    DailyRewards& calendar = DailyRewards::instance();
    for (int day = 1; day <= 3 * DailyRewards::WEEK; ++day) {
        calendar.CheckRewards();
        std::string said = DailyRewardUI::TextOf(calendar.GetReward(calendar.AvailableReward()));
        std::vector<double> before = belongings();
        EXPECT_TRUE(calendar.ClaimPrize()) << "day " << day;
        std::vector<double> after = belongings();
        // The amount starts at the first digit other than zero, and atof reads on from there. A
        // text without such a digit promises one piece.
        size_t digit = said.find_first_of("123456789");
        double amount = digit == said.npos ? 1 : std::atof(said.c_str() + digit);
        bool isThere = false;
        for (size_t i = 0; i < before.size(); ++i) isThere |= std::abs(after[i] - before[i] - amount) < 0.01;
        EXPECT_TRUE(isThere) << "day " << day << " doesn't bring " << said;
        // A full day has to pass, or the next round would find no new reward to claim.
        clock.PassUtc(engine::Duration::Seconds(86400));
    }
}

TEST_F(Promises, AChipAndAFillBringWhatTheEngineSays) {
    Open();
    OwnTheEngine();
    for (const char* id : {"a_ideabit_compiler", "item_amino_acid", "tech_survival"}) Item(id).SetOwned(1);
    Item("stat_total_player_level").SetOwned(30);
    Item("stat_total_entropy_bit_fill_count").SetOwned(200);   // such a fill pays more than the first of ideas
    Calculator::CallOnUpdate();
    AscensionCanisters::UpdateBankTotals();
    GameController::LoadView(GameViewID::ASCENSION);
    Pass(1, 0.1);
    using State = AbstractDashboard::PanelState;
    using Canister = AscensionCanisters::Type;
    using Side = ResearchChips::Side;
    auto fill = [](Canister canister) {
        // One percent more than is missing, so that rounding can't leave the canister just short
        // of full.
        BigNumber missing = AscensionCanisters::FillRequirement(canister) * 1.01;
        Calculator::GivePayment(canister == Canister::Entropy ? Cry::MakeA(missing) : Cry::MakeB(missing));
        AscensionCanisters::Fill();
    };
    auto pay = [](Canister canister) { return AscensionCanisters::BitsOnReboot(canister).ToDouble(); };
    // One promise each: where it stands, how to read the value it speaks of, and how to bring it
    // about. All four go through the same steps below.
    struct Step {
        State tab;
        const char *place, *sign;   // on the one, the gain stands behind the other
        std::function<double()> value;
        std::function<void()> take;
    };
    for (const auto& [tab, place, sign, value, take] : std::vector<Step>{
             {State::ZezMetabit, "next fill", "> ", [=] { return pay(Canister::Entropy); },
              [=] { fill(Canister::Entropy); }},
             {State::IdeaMetabit, "next fill", "> ", [=] { return pay(Canister::Idea); },
              [=] { fill(Canister::Idea); }},
             {State::ResearchChips, "chip for entropy", "+", [] { return ResearchChips::Boost(Side::Entropy); },
              [] { ResearchChips::Allocate(Side::Entropy); }},
             {State::ResearchChips, "chip for ideas", "+", [] { return ResearchChips::Boost(Side::Ideas); },
              [] { ResearchChips::Allocate(Side::Ideas); }}}) {
        auto& dashboard = dynamic_cast<DashboardUI&>(*ui().hud->Dashboard);
        dashboard.SetPanelState(tab);
        Pass(1, 0.1);
        // The words are taken before the step, as taking it changes what the next one would bring.
        // If the text says "+0.05" and the value was 1.10, it must be 1.15 afterwards.
        std::string said = WordsOn(*dashboard.PanelOf(tab)->object().FindDescendant(place));
        double before = value();
        take();
        EXPECT_NEAR(value() - before, NumberAfter(sign, said), 0.001) << place << " says " << said;
    }
}

TEST_F(Promises, AButtonTakesThePriceOnItsCard) {
    int asked = 0;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        for (ItemInfo* item : EnterTree(world)) {
            MeetNeeds(*item);
            if (PreventFutureGateUnlock(*item)) continue;
            for (PurchaseOrder order : {PurchaseOrder::One, PurchaseOrder::Ten, PurchaseOrder::Next}) {
                // Far more than is needed, so that neither the card nor the count on it is held
                // back by what the player can afford. It is filled anew for each order, since the
                // purchase before has emptied it.
                Calculator::RestoreBank({BigNumber(1, 290), BigNumber(1, 290), 1e9, 1e50, 1e9, 1e50, 1e50, 0});
                ChoosePurchaseOrder(order);
                auto card = DescribeItem(*item);
                if (!card || card->action.empty() || card->cost.IsZero()) continue;
                // The count is asked for while the bank is still full, because an order may depend
                // on what is in it.
                int count = CountOnCard(*item);
                // With exactly the card's cost in the bank, a higher price makes the purchase fail
                // and a lower one leaves something over. The two checks together pin the price
                // from both sides.
                Calculator::RestoreBank(card->cost);
                EXPECT_TRUE(Calculator::BuyItem(*item, count)) << item->type << " costs more than its card says";
                Cry::Slot price = Cry::SelectSingle(card->cost);
                EXPECT_EQ(Calculator::bank().GetField(price.field), 0)
                    << item->type << " costs less than its card says";
                ++asked;
            }
        }
    }
    // The order is a setting outside this test and would otherwise stay at the last one chosen.
    ChoosePurchaseOrder(PurchaseOrder::One);
    EXPECT_GT(asked, 2000);
}

TEST_F(Promises, ACardsNextLevelBringsWhatItAnnounces) {
    int asked = 0;
    AmongCards([&] {
        for (auto& [id, card] : ItemInfo::items()) {
            // A prestige card tells what the last prestige has brought, and one for taps leaves out that it adds 100%.
            if (card->nodeType != NodeType::MANAGER || IsPrestigeMetatype(*card) || id == "s_ecliptic") continue;
            card->SetOwned(2);
            // Incomes and texts are both taken at level 2, so the text announces the very step to
            // level 3 that is measured next.
            std::vector<Figure> before = ReckonIncomes();
            std::string line = fmt::to_string(fmt::join(GetCardEffectStrings(*card, true), " ")),
                        sentence = GetCardEffectText(*card, true, true);
            card->SetOwned(3);
            std::vector<Figure> after = ReckonIncomes();
            // Both lists hold the same figures in the same order, so the first pair with unequal
            // values is the one the card has changed.
            auto changed = std::ranges::mismatch(before, after, {}, &Figure::value, &Figure::value);
            // The lines below read through these iterators, so the test can't go on at the end of
            // the list. ASSERT returns from the lambda only: the rest of this world is left out,
            // and the next one is still asked.
            ASSERT_NE(changed.in1, before.end()) << id << " changes nothing";
            double growth = (changed.in2->value / changed.in1->value).ToDouble();
            // A price falls where an income rises. From 100 to 80 the quotient is 0.8, and its
            // inverse, 1.25, is the growth that the text gives.
            if (changed.in1->kind == "price") growth = 1 / growth;
            for (const std::string& text : {line, sentence})
                EXPECT_NEAR(GrowthIn(text), growth, 0.001)
                    << id << " says \"" << text << "\" of the " << changed.in1->Name();
            card->SetOwned(0);
            ++asked;
        }
    });
    EXPECT_GT(asked, 150);
}

// A card speaks of a bar by its name, its kind or the sign of its kind.
TEST_F(Promises, ACardNamesWhatItHelps) {
    int asked = 0;
    AmongCards([&] {
        // Taken once for each world. It stays valid as a baseline because each card goes back to 0
        // before the next is tried.
        std::vector<Figure> before = ReckonIncomes();
        for (auto& [id, card] : ItemInfo::items()) {
            if (!IsCommonCardMetatype(*card) && !IsRareCardMetatype(*card)) continue;
            std::string text = GetCardEffectText(*card, false, true);
            std::string name = NameIn(text);
            // A card without a sign falls back to its name, so that the second search below merely
            // repeats the first.
            std::string sign = SignOf(*card) ? fmt::format("<sprite={}>", *SignOf(*card)) : name;
            card->SetOwned(2);
            std::vector<Figure> after = ReckonIncomes();
            card->SetOwned(0);
            for (size_t i = 0; i < after.size(); ++i) {
                const ItemInfo* bar = ItemInfo::FindItemOrNull(after[i].of);
                if (!bar || after[i].value == before[i].value) continue;
                // Omnivores eat plants as well as meat.
                std::string traits =
                    engine::ReplaceAll(bar->DisplayName() + GetTagText(*bar), "<sprite=19>", "<sprite=20><sprite=21>");
                EXPECT_TRUE(traits.find(name) != traits.npos || traits.find(sign) != traits.npos)
                    << id << " helps " << bar->type << ", " << traits << ", and says:\n"
                    << text;
                ++asked;
            }
        }
    });
    EXPECT_GT(asked, 300);
}

TEST_F(Promises, APanelTellsWhatTheCardsOfABarDoTogether) {
    auto ownCards = [](int level) {
        for (auto& [id, card] : ItemInfo::items())
            if (card->nodeType == NodeType::MANAGER) card->SetOwned(level);
    };
    AmongCards([&] {
        ownCards(0);
        std::vector<Figure> before = ReckonIncomes();
        ownCards(3);
        std::vector<Figure> after = ReckonIncomes();
        for (ItemInfo* bar : Bars::All()) {
            // Both kinds start at 1, the factor of a bar that no card helps. Speed and payout
            // multiply into one income: "×2" and "×3" make 6. A discount of "×4" divides the
            // price, which leaves 0.25 of it.
            std::map<std::string_view, double> said = {{INCOME, 1}, {"price", 1}};
            for (const CardEffectDisplay& line : GetProgBarDisplayInfo(*bar)) {
                using enum CardEffectDisplay::Type;
                if (line.type == Discount) said["price"] /= NumberAfter("×", line.text);
                if (line.type == Speed || line.type == Payout) said[INCOME] *= NumberAfter("×", line.text);
            }
            for (size_t i = 0; i < after.size(); ++i)
                if (after[i].of == bar->type && said.contains(after[i].kind))
                    EXPECT_NEAR((after[i].value / before[i].value).ToDouble() / said[after[i].kind], 1, 0.01)
                        << "The panel of " << bar->type << " tells another " << after[i].kind;
        }
    });
}

TEST_F(Promises, ARowTellsHowFarItsBarIsAndWhatItPays) {
    int asked = 0;
    bool hasLit = false;
    for (const World& world : Worlds()) {
        SCOPED_TRACE(world.Name());
        Enter(world);
        ReachAll();
        auto& row = *Template::Find("ui/UIStoreProgbarItem").Make(ui().GetPanelContainer()).Get<UIProgbarItem>();
        auto fills = [&row] {
            std::vector<float> amounts;
            for (const Image* part : row.object().GetAllInChildren<Image>())
                if (part->object().name == "fill") amounts.push_back(part->GetFill().amount);
            return amounts;
        };
        for (ItemInfo* bar : Bars::All()) {
            MeetNeeds(*bar);
            std::vector<float> before;
            // Owned count and progress rise together, with progress at 0.2, 0.4 and 0.6, so each
            // fill must grow from one round to the next. In the first round there is nothing to
            // compare with. Should a later round show fewer fills, at() throws.
            for (int owned : {1, 2, 3}) {
                bar->SetOwned(owned);
                bar->progress = 0.2 * owned;
                row.Init(nullptr, *bar);
                std::vector<float> now = fills();
                for (size_t i = 0; i < before.size(); ++i)
                    EXPECT_GT(now.at(i), before[i]) << bar->type << " fills the wrong way";
                before = now;
            }
            for (bool isRate : {false, true}) {
                Constants::AlwaysShowEarningsPerSec = isRate;
                row.UpdateView();
                bar->running = true;
                bar->progress = 0;
                double cycle = BarView::Of(*bar).cycle;
                // Slightly more than a cycle, so that rounding can't leave the bar just before its
                // end. With progress at 0 it then pays once. As a rate, 600 paid in a cycle of 3
                // seconds must read as 200 per second.
                Cry paid = Calculator::AdvanceProgressBarSystem(cycle * 1.001, BarTime::Absence);
                std::string pays = "+" + MakeReadableCry(isRate ? paid / cycle : paid, {.omitsZeros = true}) +
                                   (isRate ? LocalizedTime::PerSecond() : "");
                std::string said = WordsOn(row.object());
                // The line break belongs to what is sought: without it, "+1" would also be found
                // in "+12".
                EXPECT_NE(said.find(pays + "\n"), said.npos) << bar->type << " pays " << pays << ", and says:\n"
                                                             << said;
            }
            // The setting is global and would change how the next rows are drawn.
            Constants::AlwaysShowEarningsPerSec = false;
            // Without copies and then with plenty, so that the sign is seen in both states. The
            // row is set up again after each change to pick it up.
            for (int copies : {0, 1000}) {
                for (auto& [id, card] : ItemInfo::items())
                    if (card->nodeType == NodeType::MANAGER) card->progress = copies;
                row.Init(nullptr, *bar);
                const Image& sign = *row.object().FindDescendant("info " + bar->type)->GetInChildren<Image>();
                EXPECT_EQ(sign.GetColor() != Look::NOTE, Bars::HasCardToRaise(*bar))
                    << "the way to the cards of " << bar->type << " is lit at the wrong time";
                hasLit |= sign.GetColor() != Look::NOTE;
            }
            // The bar must not earn any more, or its income would be mixed into what the next bar
            // is paid.
            bar->SetOwned(0);
            ++asked;
        }
        row.object().Destroy();
    }
    EXPECT_GT(asked, 100);
    // Had the sign stayed dark throughout, along with the rule it is compared with, the check
    // above would have proved nothing.
    EXPECT_TRUE(hasLit);
}

TEST_F(Promises, AMissionToTheStarsBringsWhatItSays) {
    OpenWithoutScene(SimulationOrigin::Beyond);
    ReachAll();
    for (ItemInfo* bar : Bars::All()) {
        bar->SetOwned(50);
        Bars::Start(*bar);
    }
    int asked = 0;
    for (ItemInfo* mission : DispatchManager::All()) {
        MeetNeeds(*mission);
        if (!DispatchManager::StartMission(*mission, 0)) continue;
        // Emptied after the start and before the reward, so that what the bank holds in the end is
        // what the mission has paid.
        Calculator::RestoreBank({});
        // The promise is read while the mission is still under way, before it is skipped to its
        // end and the reward is given.
        std::string said = DispatchParts::RewardsText(*mission);
        DispatchManager::Skip(*mission, 1e9);
        auto won = DispatchManager::GiveDispatchReward(*mission);
        ASSERT_TRUE(won) << mission->type;
        for (const Currency& currency : CurrenciesOf(SimulationOrigin::Beyond)) {
            if (won->currencies.GetField(currency.slot) == 0) continue;   // a box pays by itself
            std::string paid = currency.icon + Readable(Calculator::bank().GetField(currency.slot));
            EXPECT_NE(said.find(paid), said.npos) << mission->type << " says " << said << " and brings " << paid;
            // Counts currencies paid, not missions, so a mission that pays two of them counts
            // twice.
            ++asked;
        }
    }
    EXPECT_GT(asked, 10);
}

}   // namespace game
