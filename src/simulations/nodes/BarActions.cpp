#include "simulations/nodes/BarActions.h"

#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/NewLife.h"
#include "economy/Calculator.h"
#include "items/Achievement.h"
#include "items/ItemLiterals.h"
#include "items/ItemUnlocks.h"
#include "presentation/audio/AudioController.h"
#include "save/SaveSystem.h"
#include "simulations/rules/Bars.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/gardens/life/GameStateManager.h"
#include "tree/gardens/reveal/UINewLifeController.h"
#include "tree/nodes/GameNodeMappingManager.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/navigation/GamepadNavExperiment.h"

using namespace engine;

namespace game::BarActions {

static AudioController& Audio() { return AudioController::getSingleton(); }

bool Start(ItemInfo& bar) {
    if (!Bars::Start(bar)) return false;
    Audio().PlaySfx("btnProgressBar"_sound);
    return true;
}

bool Buy(ItemInfo& bar, int count, bool isLoud) {
    if (!Calculator::BuyItem({.item = &bar, .count = count, .sound = isLoud})) return false;
    Calculator::CalScience(bar);
    if (bar.lifeTile) bar.lifeTile->OnBuySuccess();
    return true;
}

void CollectAward(ItemInfo& bar, Vector2 screenPoint) {
    Cry paid = GiveScincePayout(bar);
    Audio().PlaySfx("collectMutagen"_sound);
    ui().Popups->ShowCurrencyMessage(MakeReadableCry(paid), screenPoint,
                                     paid.f > 0 ? CurrencyType::DINO : CurrencyType::SCI);
}

void RankUp(ItemInfo& bar, int most) {
    if (Bars::IsNextRankNew(bar)) OnRankUpCutsceneWanted.Raise(bar);
    else if (Bars::TakeMinorRankUps(bar, most)) Audio().PlaySfx("planet_rankUpMinor"_sound);
}

static void Present(ItemInfo& trophy) {
    UINewLifeController& card = UINewLifeController::Create("ui/UINewLifeNoGarden");
    card.Init(trophy.DisplayName(), LocalizedUiText::Get("s_trophy"));
    card.SetInfo(trophy);
    card.SetImage(trophy.icon());
    card.EnableInputAfterTime(2);
}

bool BuyTrophy(ItemInfo& trophy, bool isLoud) {
    bool isNew = GameScene::IsBeyond() && !trophy.didShowCutscene;
    if (trophy.OwnsAnyAmountOf() || !Calculator::BuyItem({.item = &trophy, .sound = isLoud})) return false;
    if (isNew) trophy.didShowCutscene = true;
    // A story tells of the end of the Beyond, so no note does.
    if (isNew && trophy.type == "s_limit_of_knowledge"_id) Achievement::DisableAutoCheck("ab_end");
    SaveSystem::SaveGame();

    if (trophy.lifeTile) trophy.lifeTile->OnBuySuccess();
    if (newLifeInProgress) return true;   // the garden shows the trophy by itself
    if (isNew) Present(trophy);
    GameStateManager::TriggerGSMRefresh();   // gardens don't notice each purchase of a trophy
    return true;
}

void Focus(ItemInfo& item, bool bGamepadSource) {
    using Mappings = Tarn::Quill::GameNodeMappingManager;
    bool isInGarden = GameController::currentViewID != GameViewID::TREE;
    SceneObject* home =
        isInGarden ? Mappings::LookupGameObject(item.type, Mappings::NodeCat::Garden1, nullptr, true) : nullptr;
    auto* manager = home ? home->Get<GameStateManager>() : nullptr;
    if (manager && manager->ShowsFirst()) return manager->SelectFirst(true);

    if (GameViewTechTree::CurrentInfo() != &item) PlayVoice(item);
    if (!bGamepadSource || !Tarn::Quill::Gamepad::GamepadNavExperiment::TrySelectPan(item))
        GameController::CenterMapOnItem(&item, true);
}

void PlayVoice(const ItemInfo& item) {
    if (Audio().HasSfx(item.type)) Audio().PlaySfx(item.type, 0.5f);
}

}   // namespace game::BarActions
