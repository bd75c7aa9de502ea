#include "stores/artifacts/ArtifactStore.h"

#include "core/BySimulation.h"
#include "core/GameScene.h"
#include "core/PlayerPrefsUtil.h"
#include "economy/Calculator.h"
#include "items/ItemLiterals.h"
#include "online/rules/telemetry/Analytics.h"
#include "presentation/audio/AudioController.h"
#include "stores/artifacts/ArtifactConfirmation.h"
#include "stores/artifacts/ArtifactTile.h"
#include "stores/lists/ToolboxStore.h"
#include "stores/shop/StoreWindow.h"
#include "stores/shop/VaradodizShop.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/TextCache.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

namespace {

namespace Texts = LocalizedUiText;
using enum Artifacts::Section;

Ref<DurireStore> logitStore;

std::string LogitsText() {
    return fmt::format(
        "{} {}", logitCurrencyText,
        MakeReadableNumber(Artifacts::GetDurireItemInfo().BigOwned(), {.compact = true, .allowDecimal = false}));
}

const char* TermOf(Artifacts::Section section) {
    constexpr std::array TERMS = {"w_store_main", "w_mesozoic",     "w_beyond",       "w_store_looks",
                                  "w_nanobots",   "w_store_sounds", "w_store_profile"};
    return TERMS[size_t(section)];
}

std::string FormatPrimaryBoost(const char* term, double multiplier, const char* format) {
    std::string factor = "<color=#94FF94>" + TimesText(FormatNumber(multiplier, format)) + "</color>";
    return Texts::Format("fact_line", Texts::Get(term), factor);
}

// What a section's items give together, at the end of its heading. A speed has a sign of its own.
Label& AddSummary(SceneObject& heading, bool isSpeed) {
    SceneObject& summary = Look::AddRow(heading, "summary", 5);
    if (isSpeed)
        Look::AddIcon(summary, FindSprite("sprites/atlases/RealityEngine/a_ideaspeed_doubler_0"), 14, Look::NOTE);
    return Look::AddPlain(summary, 13, Look::NOTE);
}

const RegisterTemplate logitWindow("ui/DurireStore", [](SceneObject& layer) -> SceneObject& {
    StoreWindow& window = StoreWindow::Add(layer, "Logit store", "w_logit_store", 520);
    window.DockRight();
    window.balanceText = [] {
        return fmt::format("{} {}", logitCurrencyText, FormatNumber(Artifacts::GetDurireItemInfo().owned(), "N0"));
    };
    window.balance->SetColor(Look::IDEAS);
    UIToggleButton& info = Look::AddTab(*window.header, "about logits", FindSprite("ui/icons/info"),
                                        DurireStore::ShowDurireStoreInfoPopup);
    info.Get<LayoutElement>()->SetPreferred({32, 32});
    logitStore = DurireStore::Add(window, false);
    return window.object();
});

class DurireStoreBtn final : public Component {
public:
    Ref<Label> counter;

    static void OpenStore() {
        static Lasting<double> nextLogTime = 0;
        LogInfo("OpenStore");
        DurireStore::OpenLogitStore().CheckForTutorial();
        if (clocks().RealTime() < nextLogTime) return;
        nextLogTime = clocks().RealTime() + 60;
        Analytics::LogStoreOpen("logit");
    }

    void OnCreate() override {
        UIPopupManager::SetTarget(UIPopupManager::OverrideType::LOGIT, counter->rect());
        UIPopupManager::SetTarget(CurrencyType::LOGIT, counter->rect());
    }
    void OnFrame() override { text.UpdateText(*counter, Artifacts::GetDurireItemInfo().BigOwned()); }

private:
    BigDoubleCacher text{[](const BigNumber&) { return LogitsText(); }};
};

const RegisterTool tool({.order = 20,
                         .name = "w_logit_store",
                         .note = "w_logit_store_note",
                         .icon = "ui/icons/logits",
                         .open = DurireStoreBtn::OpenStore,
                         .isShown = Artifacts::AreLogitsUnlocked,
                         .hasButton = true});

}   // namespace

void AddDurireStoreBtn(SceneObject& row) {
    SceneObject& button = Look::AddRowButton(row, "Logits", DurireStoreBtn::OpenStore).object();
    button.Add<LayoutElement>().SetPreferredHeight(50);
    Label& counter = Look::AddPlain(button.Child(0), 17, Look::IDEAS, true);
    AddHoverName(button, "w_logit_store");
    ShowWhile(button, Artifacts::AreLogitsUnlocked);
    button.Add<DurireStoreBtn>([&](DurireStoreBtn& made) { made.counter = counter; });
}

// -- Building the store

DurireStore& DurireStore::Add(StoreWindow& window, bool isCubeStore) {
    return window.object().Add<DurireStore>([&](DurireStore& store) {
        store.window = window;
        store.isCubeStore = isCubeStore;
        store.firstPage = window.pager->PageCount();
        std::vector<ItemInfo*> listed = Artifacts::Listed(isCubeStore);

        // The artifacts of the running simulation come first.
        std::vector sections = {Primary, Dinosaurs, Beyond};
        static constexpr BySimulation<Artifacts::Section> OWN{
            .main = Primary, .dinosaurs = Dinosaurs, .beyond = Beyond};
        std::ranges::stable_partition(sections, [](Artifacts::Section section) { return section == *OWN; });
        SceneObject& artifacts = window.pager->AddPage("artifacts", "w_store_artifacts");
        for (Artifacts::Section section : sections) store.AddSection(artifacts, section, listed);
        if (!std::ranges::all_of(listed, [](const ItemInfo* item) { return Artifacts::IsArtifact(*item); })) {
            SceneObject& others = window.pager->AddPage("customisations", "w_store_customisations");
            for (Artifacts::Section section : {Cosmetic, Sound, NanobotSkin, Profile})
                store.AddSection(others, section, listed);
        }
        store.AddToolTip(*window.footer);
    });
}

void DurireStore::AddSection(SceneObject& page, Artifacts::Section section, const std::vector<ItemInfo*>& listed) {
    std::vector<ItemInfo*> items = listed;
    std::erase_if(items, [&](const ItemInfo* item) { return Artifacts::SectionOf(*item) != section; });
    bool isOpen = Artifacts::IsSectionOpen(section);
    if (items.empty() || (!isOpen && section != NanobotSkin)) return;

    SceneObject& heading = Look::AddRow(page, "heading");
    heading.Get<HorizontalLayout>()->SetPadding({.left = 4, .top = 4});
    Look::AddName(heading, TermOf(section)).object().Add<LayoutElement>().SetFlexible({1, -1});
    if (section == Primary && (isCubeStore || GameScene::IsMainSim()))
        primaryCombinedEffect = &AddSummary(heading, !isCubeStore);
    if (section == Cosmetic) cosmeticSimulationSpeed = &AddSummary(heading, true);
    Look::RunAsRead(heading);
    if (!isOpen) {
        Look::AddNote(page, "w_store_nanobots_locked");
        return;
    }
    SceneObject& grid = *grids.emplace_back(AddRect(page, "tiles").object());
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize(UIDurireTile::SIZE);
    layout.SetSpacing(8);
    layout.SetAlignment(TOP);
    for (ItemInfo* item : items) allItems.push_back(UIDurireTile::Add(grid, this, *item));
}

void DurireStore::AddToolTip(SceneObject& footer) {
    toolTip = &Look::AddRow(footer, "selected", 12);
    toolTip->Add<Image>().SetStyle(Look::RowGlass());
    toolTip->Add<LayoutElement>().SetPreferredHeight(104);
    toolTip->Get<HorizontalLayout>()->SetPadding({.left = 14, .right = 12, .top = 8, .bottom = 8});
    icon = &Look::AddIcon(*toolTip, nullptr, 48);
    SceneObject& words = Look::AddColumn(*toolTip, "words", 3);
    words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    txtTitle = &Look::AddName(words, "");
    txtDescription = &Look::AddNote(words, "");
    txtDescription->SetStyle(
        {.size = 13, .color = Look::NOTE, .overflow = TextOverflow::Ellipsis, .smallestSize = 12, .largestSize = 13});
    button = BuyButton::Add(*toolTip, "store button", [this] { OnPressButton(); });
    button.button->Get<LayoutElement>()->SetMin({100, 52}).SetPreferred({100, 52});
}

void DurireStore::OnCreate() {
    Calculator::OnUpdate.Connect(this, [this] { Refresh(); });
    Artifacts::OnCosmeticChange.Connect(this, [this](ItemInfo&) { Refresh(); });
    localization().OnLanguageChanged.Connect(this, [this] { Refresh(); });
    window->pager->OnSnap.Connect(this, [this, last = window->pager->CurrentPage()](int page) mutable {
        if (std::exchange(last, page) == page) return;
        current = nullptr;
        Refresh();
    });
    Refresh();
}

// -- Showing the selected item

void DurireStore::Refresh() {
    BaseStore::Refresh();
    SetToolTip();
    RefreshBoostSummaries();
}

void DurireStore::SetToolTip() {
    window->footer->SetActive(window->pager->CurrentPage() >= firstPage);
    const ItemInfo* item = current.Get();
    icon->SetSprite(item ? item->icon() : FindSprite(isCubeStore ? "ui/icons/shop" : "ui/icons/logits"));
    Look::SetTerm(*txtTitle, item ? item->DisplayName() : "w_augment_console");
    Look::SetTerm(*txtDescription, item ? item->Description() : "w_augment_console_desc");
    icon->SetColor(item && Artifacts::ShowsLock(*item) ? Look::NOTE : WHITE);
    button.button->object().SetActive(item != nullptr);
    if (!item) return;

    bool isOwned = item->OwnsAnyAmountOf();
    button.button->isDisabled = isOwned && !Artifacts::IsArtifact(*item) && !Artifacts::CanBeWorn(*item);
    if (isOwned && Artifacts::CanBeWorn(*item)) {
        bool isWorn = Artifacts::IsWorn(*item);
        button.SetTexts("", isWorn ? "<sprite=11> " + Texts::Get("w_enabled") : Texts::Get("w_disabled"));
        button.Show(true, Look::DISMISS);
    } else if (isOwned || Artifacts::ShowsLock(*item)) {
        bool isNothingLeft = button.button->isDisabled;
        button.SetTexts("",
                        isNothingLeft ? LocalizedCase::ToUpperLocalized(Texts::Get("w_bought")) : Texts::Get("w_view"));
        button.Show(!button.button->isDisabled, Look::DISMISS);
    } else {
        button.SetTexts(Texts::Get("w_unlock"), Artifacts::PriceText(*item));
        button.Show(Artifacts::CanAfford(*item) && !Artifacts::IsLocked(*item),
                    isCubeStore ? Look::PREMIUM : Look::MAIN);
    }
}

void DurireStore::RefreshBoostSummaries() {
    if (primaryCombinedEffect) {
        Artifacts::Boosts boosts = Artifacts::CombinedBoosts(isCubeStore);
        std::string text = isCubeStore ? entropyText + (" " + FormatPrimaryBoost("w_entropy", boosts.entropy, "0.0"))
                                       : FormatPrimaryBoost("effect_game_speed", boosts.speed, "0.0#");
        auto isBought = [](const ItemInCode& item) { return item.OrNull() && item->OwnsAnyAmountOf(); };
        bool knowsIdeas =
            Calculator::HasUnlockedIdeasBefore() || isBought("stat_first_idea"_item) || isBought("item_brain_50"_item);
        if (isCubeStore && knowsIdeas)
            text += fmt::format("   {} {}", ideaText, FormatPrimaryBoost("w_idea", boosts.ideas, "0.0"));
        primaryCombinedEffect->SetText(text);
    }
    if (cosmeticSimulationSpeed) {
        double speed = Artifacts::GetCosmeticSimulationSpeed();
        cosmeticSimulationSpeed->SetText(FormatPrimaryBoost("effect_game_speed", speed, "0.0#"));
        cosmeticSimulationSpeed->object().Parent()->SetActive(speed > 1);
    }
}

// A controller steps through one grid for each section, with as many columns as the screen shows.
void DurireStore::SyncData() {
    model = std::make_unique<Tarn::Quill::CustomNavModel>(Tarn::Quill::CustomNavModel::USE_Y_AXIS);
    for (const auto& grid : grids) {
        if (int(grid->Parent()->Parent()->SiblingIndex()) != window->pager->CurrentPage()) continue;
        int columns = int((RectOf(*grid).Width() + 8) / (UIDurireTile::SIZE.x + 8));
        model->AddGridGroup(columns, Tarn::Quill::NavigationUtil::WrapItems(grid->GetAllInChildren<UIItem>()));
    }
    if (current) model->TrySelect(GetItem(current->type));
}

// -- Opening and buying

DurireStore* DurireStore::logitPopupInstance() {
    return logitStore && !logitStore->window->IsClosing() ? logitStore.Get() : nullptr;
}

DurireStore& DurireStore::OpenLogitStore() {
    if (!logitPopupInstance()) ui().ShowPanel("ui/DurireStore");
    return *logitStore;
}

void DurireStore::OpenDurireStore(ItemInfo& item) {
    if (Artifacts::CostsVaradodiz(item)) return ui().ShowStorePopup(VaradodizShop::ARTIFACTS, &item);
    OpenLogitStore().ScrollToNew(item, true);
}

void DurireStore::CloseStore() {
    DurireStore* store = logitPopupInstance();
    if (store) store->window->ClosePanel();   // the window has a sound of its own, the same
    else AudioController::getSingleton().PlaySfx("buyLogit"_sound, 0.32f, 0.8f);
    if (StoreWindow* shop = VaradodizShop::Window()) shop->ClosePanel();
}

void DurireStore::Select(ItemInfo* item) {
    current = item;
    if (item) AudioController::getSingleton().PlaySfx("selectNode"_sound);
    Refresh();
}

void DurireStore::OnPressButton() {
    if (!current) return;
    bool isAsked = !current->OwnsAnyAmountOf() || Artifacts::IsArtifact(*current);
    isAsked ? ShowConfirmationMenu(*current) : Artifacts::ToggleWorn(*current);
    AudioController::getSingleton().PlaySfx("selectNode"_sound, 0.8f, 0.7f);
}

UIDurireTile* DurireStore::GetCurrentDurireTile() const {
    return current ? static_cast<UIDurireTile*>(GetItem(current->type)) : nullptr;
}

void DurireStore::ScrollToNew(ItemInfo& item, bool clickTile) { Show(item, 0.5f, clickTile); }
void DurireStore::ScrollTo(ItemInfo& item, bool clickTile) { Show(item, 0, clickTile); }

void DurireStore::Show(ItemInfo& item, float place, bool clickTile) {
    auto* tile = static_cast<UIDurireTile*>(GetItem(item.type));
    if (!tile) return;
    auto& page = *tile->object().GetInParents<ChildVScrollRect>(Inactive::Include);
    window->pager->SetIdxImmediate(int(page.object().SiblingIndex()));
    page.SetOffset(page.OffsetOf(RectOf(tile->object())) + (UIDurireTile::SIZE.y - page.View().Height()) * place);
    if (clickTile) tile->ClickDurire();
}

// -- Explaining the store

void DurireStore::CheckForTutorial() {
    if (!isCubeStore && PlayerPrefsUtil::GetInt("LogitTutorialShown") < 1) StartRoutine(TutorialCR());
}

Routine DurireStore::TutorialCR() {
    co_await 0.2_s;
    window->pager->SnapToIdx(1);
    co_await 0.6_s;
    if (window->IsClosing() || PlayerPrefsUtil::GetInt("LogitTutorialShown") > 0) co_return;
    PlayerPrefsUtil::SetInt("LogitTutorialShown", 1);
    ui().ShowDecisionPanel({.headerText = "tut_logitprize_popup_title",
                            .bodyText = "tut_logitprize_popup_desc",
                            .spriteURL = "sprites/ui/logit_tutorial_banner",
                            .spriteHeight = 110,
                            .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}}});
}

void DurireStore::ShowDurireStoreInfoPopup() {
    std::vector<std::string> paragraphs;
    for (const char* term : {"w_logit_store_info_desc_1", "w_logit_store_info_desc_2", "w_logit_store_info_desc_3"})
        paragraphs.push_back(Texts::Format(term, Texts::Get("w_logits")));
    ui().ShowDecisionPanel({.headerText = "w_logit_store",
                            .bodyText = fmt::format("{}", fmt::join(paragraphs, "\n\n")),
                            .buttonParams = {{.color = Look::MAIN, .text = "w_ok"}},
                            .pause = false,
                            .dismissOnBackgroundTouch = true});
}

}   // namespace game
