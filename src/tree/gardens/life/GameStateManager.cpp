/*
 * Keeps the objects of one item in step with what the player owns. Init registers the item's node,
 * sets the first state and connects the events; Cleanup undoes the registration and the
 * connections. A refresh goes through UpdateUnlockedItems, which sets the state without a show. A
 * purchase goes through OnItemBought, which picks the instructions that have just come true and
 * sends them to Reveal or straight to SpawnLife, where the object appears and linked managers are
 * refreshed.
 */
#include "tree/gardens/life/GameStateManager.h"

#include "beyond/sky/labels/BeyondLabelOverride.h"
#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "economy/Calculator.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "items/ItemInfo.h"
#include "presentation/effects/materials/Dissolve.h"
#include "tree/camera/CameraHandler.h"
#include "tree/camera/CameraHandlerTarget.h"
#include "tree/gardens/life/GardenObject.h"
#include "tree/gardens/reveal/Reveal.h"
#include "tree/gardens/reveal/TRexSequence.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

using Mapping = Tarn::Quill::GameNodeMappingManager;

static void SetDissolves(const SceneObject& object, float value) {
    for (DissolveController* dissolve : object.GetAllInChildren<DissolveController>(Inactive::Include))
        dissolve->SetValue(value);
}

bool GameStateManager::Instructions::MeetsRequirement() const {
    return std::ranges::all_of(required, [this](const Req& requirement) { return !locked && requirement.IsMet(); });
}

void GameStateManager::Init() {
    if (!Mapping::IsDontRecord(mapAsCategory)) Mapping::RegisterNode(itemID, mapAsCategory, object());
    // At the start, objects already owned appear fully formed, without dissolving in.
    UpdateUnlockedItems(true);
    // Dropping the old connections first keeps a second Init from handling each purchase twice.
    listeners.clear();
    listeners.push_back(Calculator::OnPurchase.Connect([this](const Purchase& purchase) { OnItemBought(purchase); }));
    // Wrapped as a purchase, the item takes the same path as one that was bought.
    listeners.push_back(
        OnBeyondUnlockExceptionFound.Connect([this](ItemInfo& item) { OnItemBought({.item = &item}); }));
    listeners.push_back(OnGameStateManagerRefresh.Connect([this] { ForceRefresh(); }));
}

void GameStateManager::Cleanup() {
    listeners.clear();
    // A manager of the next scene may have taken the place of this one already.
    bool isMapped = !Mapping::IsDontRecord(mapAsCategory) &&
                    Mapping::LookupGameObject(itemID, mapAsCategory, nullptr, true) == &object();
    if (isMapped) Mapping::UnregisterNode(itemID, mapAsCategory);
}

// Gifts and reboots change what the player owns without a purchase.
void GameStateManager::OnEnable() {
    // Without listeners, Init hasn't run yet or Cleanup has, and there is nothing to refresh.
    if (!listeners.empty()) UpdateUnlockedItems();
}

void GameStateManager::UpdateUnlockedItems(bool showImmediate) {
    for (const Instructions& instruction : instructions) {
        if (!instruction.gameObject) {
            LogWarning("GameObject missing for {}", object().name);
            continue;
        }
        // Equal sides mean shown: ACTIVE with its requirements met, or DISABLE with them unmet.
        // The two mixed cases hide the object.
        bool isShown = instruction.MeetsRequirement() == (instruction.intent == Instructions::Intent::ACTIVE);
        instruction.gameObject->SetActive(isShown);
        if (instruction.disabledGO) instruction.disabledGO->SetActive(!isShown);
        if (isShown && showImmediate) SetDissolves(*instruction.gameObject, DissolveController::MaxVal);
    }
}

bool GameStateManager::IsUnlocked(int index) const {
    return index >= 0 && index < std::ssize(instructions) && instructions[size_t(index)].MeetsRequirement();
}

bool GameStateManager::ShowsFirst() const {
    return !instructions.empty() && instructions[0].gameObject && instructions[0].gameObject->IsActive();
}

void GameStateManager::SelectFirst(bool includeInactive) {
    // The object itself must be active in either case; includeInactive just widens the search for
    // a figure below it.
    if (!ShowsFirst()) return;
    Inactive search = includeInactive ? Inactive::Include : Inactive::Skip;
    auto* first = instructions[0].gameObject->GetInChildren<GardenObject>(search);
    if (!first) return;
    first->Select();
    first->CamHandlerTarget().ApplyCamSettings();
}

void GameStateManager::SetLocked(bool isLocked) {
    for (Instructions& instruction : instructions) instruction.locked = isLocked;
}

void GameStateManager::UpdateCamBgColor(const Color& color) {
    GameController::camHandler->cam().backgroundColor = color;
}

void GameStateManager::SpawnLife(const Instructions& instruction) {
    if (SceneObject* life = instruction.gameObject.Get()) {
        // Must come before DissolveIn, which does nothing on an inactive object. The dissolves are
        // set to 0 first so that the object doesn't flash up whole.
        life->SetActive(true);
        if (instruction.disabledGO) instruction.disabledGO->SetActive(false);
        SetDissolves(*life, 0);
        if (auto* figure = life->GetInChildren<GardenObject>()) figure->DissolveIn();
    }
    for (const Ref<GameStateManager>& linked : linkedManagers) {
        if (linked) linked->UpdateUnlockedItems();
    }
}

// -- Purchases

// Each simulation has kinds of items that never show in a garden.
bool GameStateManager::CountsAsBought(const ItemInfo& item) const {
    // True for progress bars, items without tags and trophies. The dinosaur simulation accepts
    // nothing else, the Beyond adds dispatches and the ignored items, and elsewhere everything but
    // research counts.
    bool isBarOrTrophy =
        item.nodeType == NodeType::PROGRESS_BAR || item.tags.empty() || item.ContainsMetaTag(MetaTag::LTE_TROPHY);
    if (GameScene::IsDinosaurSim()) return isBarOrTrophy;
    if (!GameScene::IsBeyond()) return item.category != CategoryType::RESEARCH;
    return isBarOrTrophy || item.category == CategoryType::DISPATCH || std::ranges::count(ignoredInfos, item.type) > 0;
}

bool GameStateManager::IsCandidate(const Instructions& instruction) const {
    if (!instruction.gameObject || instruction.intent == Instructions::Intent::DISABLE) return false;
    // An object that is already visible has been handled before, so it is passed over unless
    // AlwaysShowAllCutscenes asks for a repeat.
    bool isWaiting = !instruction.gameObject->IsActive() && !instruction.locked;
    return (isWaiting || Constants::AlwaysShowAllCutscenes) && instruction.MeetsRequirement();
}

void GameStateManager::OnItemBought(const Purchase& purchase, bool bHackMode) {
    ItemInfo& item = *purchase.item;
    if (debugMode) LogInfo("{}", item.type);
    // The debug call skips the test for the item and its kind, but not the rule for events below.
    if (!bHackMode && (item.type != itemID || !CountsAsBought(item))) return;
    // In an event, only new life is shown here. All other changes come with the next refresh.
    bool isEvent = GameScene::IsEventScene();
    if (isEvent && (!IsNewLife(purchase) || Constants::SkipCutscenes)) return;
    for (const Instructions& instruction : instructions) {
        if (!IsCandidate(instruction)) continue;
        // The first reveal ends the loop, so one purchase starts at most one. Instructions before
        // it that need no reveal have spawned their objects by then.
        if ((instruction.showCutscene || isEvent) && DeservesReveal(purchase)) return Reveal(purchase, instruction);
        if (GameScene::IsBeyond()) item.didShowCutscene = true;
        SpawnLife(instruction);
    }
}

void GameStateManager::Reveal(const Purchase& purchase, const Instructions& instruction) {
    ItemInfo& item = *purchase.item;
    item.didShowCutscene = true;   // this also counts where the item was opened without a purchase
    const auto* view = object().GetInParents<GameView>(Inactive::Include);
    // Without a view around it there is no place for a reveal, so the object just appears.
    if (!view) return SpawnLife(instruction);
    auto* life = instruction.gameObject->GetInChildren<GardenObject>(Inactive::Include);
    // The reveal needs a GardenObject to show. One added for this purpose can't be selected by a
    // tap.
    if (!life)
        life = &instruction.gameObject->Add<GardenObject>([](GardenObject& added) { added.allowSelect = false; });
    // The reveal may call this later, when the manager or the object is gone. The references then
    // yield null, and the instruction is a copy, so it doesn't depend on the manager's list.
    auto spawnLife = [self = Ref(this), instruction, life = Ref(life)] {
        if (self) self->SpawnLife(instruction);
        return life.Get();
    };
    auto* ending = view->Get<TRexSequence>();
    if (ending && item.type == TRexSequence::ITEM) return ending->Start(item, spawnLife);
    // Where there is no item, the card shows the label of the body.
    auto* label = item.IsErrorItem() ? Get<BeyondLabelOverride>() : nullptr;
    StartReveal(item, view->viewID, REVEAL_IN_PLACE, spawnLife,
                {.life = life, .overrideName = label ? label->GetText() : "", .isPatient = purchase.inBackground});
}

void GameStateManager::DebugTriggerNewLife(GameStateManager* target) {
    if (!target) return LogError("no gsmTarget!");
    ItemInfo& item = ItemInfo::FindItem(target->itemID);
    if (item.IsErrorItem()) LogError("No such item info!: '{}'", target->itemID);
    else LogInfo("GOT itemInfo for: '{}'", target->itemID);
    // The destructor restores the setting on every way out. While it is true, IsCandidate also
    // accepts an object that is already visible, which lets the reveal be repeated.
    struct ShowAll {
        bool before = std::exchange(*Constants::AlwaysShowAllCutscenes, true);
        ~ShowAll() { Constants::AlwaysShowAllCutscenes = before; }
    } showAll;
    target->OnItemBought({.item = &item}, true);
}

}   // namespace game
