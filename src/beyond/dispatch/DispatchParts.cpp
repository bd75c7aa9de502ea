#include "beyond/dispatch/DispatchParts.h"

#include "beyond/rules/DispatchManager.h"
#include "items/ItemInfo.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/Utility.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game::DispatchParts {

using LocalizedUiText::Get;

static std::string TextOf(const ItemInfo& mission, const DispatchReward& reward) {
    auto amountOf = [&](const char* sign) {
        BigNumber amount = DispatchManager::GetScaledAmt(mission, reward);
        return sign + MakeReadableNumber(amount, {.compact = true, .omitsZeros = true});
    };
    switch (reward.rewardType) {
        using enum DispatchReward::RewardType;
        case STARDUST: return amountOf(dustText);
        case DARKMATTER: return amountOf(matterText);
        case SENTIENCE: return amountOf(sentText);
        case ENERGY: return amountOf(energyText);
        case STONE: return Get("s_lootbox_dwarf");
        case SILVER:
        case GOLD: return Get("s_reward_yellow_star");
        case DIAMOND: return Get("s_reward_blue_star");
        case WHITEDWARF: return Get("s_dwarf_white");
        case CONSTELLATION: return Get("s_constellation_frag");
        case CARD:
        case RARECARD: return Get("s_reward_cards");
        case EPICCARD: return Get("s_reward_epic_card");
        case DISCOUNT:
            return LocalizedUiText::Format("s_reward_discount",
                                           ItemInfo::FindItem(mission.effects[0].id).DisplayName());
        default: return "";
    }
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
    face.lines->Add<LayoutElement>().SetFlexible({1, -1});
    face.name = &Look::AddPlain(*face.lines, Look::NAME_SIZE, Look::TEXT, true);
    face.note = &Look::AddPlain(*face.lines, 13, Look::NOTE);
    for (Label* line : {face.name, face.note}) Look::Align(*line, TextAlign::Left);
    return face;
}

void Face::Show(const Sprite* sprite, const std::string& newName, const std::string& newNote) const {
    icon->SetSprite(sprite);
    name->SetText(newName);
    note->SetText(newNote);
}

}   // namespace game::DispatchParts
