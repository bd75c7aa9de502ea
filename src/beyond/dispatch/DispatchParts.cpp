#include "beyond/dispatch/DispatchParts.h"

#include "beyond/rules/DispatchManager.h"
#include "core/Currencies.h"
#include "items/ItemCards.h"
#include "items/ItemInfo.h"
#include "rewards/rules/LootboxRolls.h"
#include "text/DurationTexts.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/kit/Look.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game::DispatchParts {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

static std::string Times(const auto& count, const std::string& what) { return Format("s_reward_times", count, what); }

static std::string TextOf(const ItemInfo& mission, const DispatchReward& reward) {
    if (const Currency* currency = DispatchManager::CurrencyOf(reward.rewardType))
        return currency->icon + Readable(DispatchManager::GetScaledAmt(mission, reward));
    if (const char* box = DispatchManager::BoxOf(reward.rewardType))
        return Times(1, Reward::Of(Reward::Kind::Lootbox).Name(box));
    switch (reward.rewardType) {
        using enum DispatchReward::RewardType;
        case CONSTELLATION: return Times("1-3", Get("s_constellation_frag"));
        case CARD:
        case RARECARD: return Get("s_reward_cards");
        case EPICCARD: {
            ItemInfo& card = GetAffectedItem(mission);
            return Times(GetDispatchCardReward(card).quantity, card.DisplayName());
        }
        case DISCOUNT:
            return Format("s_reward_discount", GetAffectedItem(mission).DisplayName(), mission.OwnedInt() + 2);
        default: return "";
    }
}

// Null for a currency, whose sign is in its text.
static const Sprite* SpriteOf(const ItemInfo& mission, const DispatchReward& reward) {
    if (const char* box = DispatchManager::BoxOf(reward.rewardType)) return Reward::Of(Reward::Kind::Lootbox).Icon(box);
    switch (reward.rewardType) {
        using enum DispatchReward::RewardType;
        case CONSTELLATION: return FindSprite("sprites/ui/icon_astralbaked");
        case CARD:
        case RARECARD: return FindSprite("ui/icons/cards");
        case EPICCARD:
        case DISCOUNT: return GetAffectedItem(mission).icon();
        default: return nullptr;
    }
}

// Epic cards come with stardust. Where both share a line, there is no room for the card's name beside its picture.
static std::string ShortTextOf(const ItemInfo& mission, const DispatchReward& reward) {
    if (reward.rewardType != DispatchReward::RewardType::EPICCARD) return TextOf(mission, reward);
    return Times(GetDispatchCardReward(GetAffectedItem(mission)).quantity, "");
}

static void AddReward(SceneObject& tile, const ItemInfo& mission, const DispatchReward& reward, float iconSize,
                      float fontSize, std::string (*textOf)(const ItemInfo&, const DispatchReward&) = TextOf) {
    if (const Sprite* sprite = SpriteOf(mission, reward)) Look::AddIcon(tile, sprite, iconSize);
    Label& text = Look::AddPlain(tile, fontSize);
    // Some rewards grow with the income.
    RefreshEvery(tile, 0.5_s, [=, &text, shown = Ref(mission)] {
        if (shown) text.SetText(textOf(*shown, reward));
    });
}

void AddRewardSlots(SceneObject& parent, const ItemInfo& mission) {
    SceneObject& row = Look::AddRow(parent, "rewards");
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    for (const DispatchReward& reward : GetDispatchRewards(mission)) {
        SceneObject& slot = Look::AddRow(row, "reward");
        slot.Get<HorizontalLayout>()->SetPadding(Margins::All(10));
        slot.Add<Image>().SetStyle(Look::RowGlass());
        slot.Add<LayoutElement>().SetMin({-1, 48});
        AddReward(slot, mission, reward, 28, Look::NOTE_SIZE);
    }
}

SceneObject& AddRewardLine(SceneObject& parent, const ItemInfo& mission) {
    SceneObject& line = Look::AddRow(parent, "rewards", 10);
    for (const DispatchReward& reward : GetDispatchRewards(mission))
        AddReward(Look::AddRow(line, "reward", 4), mission, reward, 15, 13, ShortTextOf);
    return line;
}

std::string RewardsText(const ItemInfo& mission) {
    std::vector<std::string> texts;
    for (const DispatchReward& reward : GetDispatchRewards(mission)) texts.push_back(TextOf(mission, reward));
    return fmt::to_string(fmt::join(texts, "   "));
}

std::string TimeLeftText(const ItemInfo& mission) {
    switch (DispatchManager::StateOf(mission)) {
        using enum DispatchManager::State;
        case Finished: return Get("s_missioncomplete");
        case Running: return Utility::FormatTimeSeconds(mission.progress);
        default: return Utility::FormatTimeSeconds(DispatchManager::DurationOf(mission));
    }
}

Color SpeedColor() {
    int factor = DispatchBoost::GetSpeedFactor();
    return factor >= 4 ? Look::HIGHLIGHT : factor > 1 ? Look::IDEAS : Look::BEYOND;
}

void ShowProgress(Image& bar, const ItemInfo& mission) {
    bool isBack = DispatchManager::StateOf(mission) == DispatchManager::State::Finished;
    bar.SetFillAmount(DispatchManager::ShareDone(mission));
    Look::SetBarColor(bar, isBack ? Look::AFFORDABLE : SpeedColor());
}

Face Face::AddTo(SceneObject& button) {
    SceneObject& row = button.Child(0);
    Face face;
    face.icon = Look::AddLens(row, "lens", nullptr, Look::BEYOND, 46).object().Child(0).Get<Image>();
    face.lines = &Look::AddColumn(row, "lines", 3);
    face.lines->Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    face.name = &Look::AddPlain(*face.lines, Look::NAME_SIZE, Look::TEXT, true);
    face.note = &Look::AddPlain(*face.lines, 13, Look::NOTE);
    Look::KeepToOneLine(*face.name, Look::SMALLEST_SIZE);
    Look::KeepToOneLine(*face.note, 9);   // a whole sentence in some languages
    for (Label* line : {face.name, face.note}) Look::Align(*line, TextAlign::Left);
    return face;
}

void Face::Show(const Sprite* sprite, const std::string& newName, const std::string& newNote) const {
    icon->SetSprite(sprite);
    name->SetText(newName);
    note->SetText(newNote);
}

}   // namespace game::DispatchParts
