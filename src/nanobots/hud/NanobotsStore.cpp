#include "nanobots/hud/NanobotsStore.h"

#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "nanobots/bodies/NanobotSkinCatalog.h"
#include "nanobots/rules/AutomationManager.h"
#include "stores/rules/Artifacts.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

namespace {

SceneObject& AddUnitRow(SceneObject& parent, std::string name) {
    SceneObject& row = Look::AddRow(parent, std::move(name), 5);
    row.Add<Image>().SetStyle(Look::RowGlass());
    row.Get<HorizontalLayout>()->SetPadding({.left = 12, .right = 6, .top = 5, .bottom = 5});
    return row;
}

Label& AddHeading(SceneObject& row, const std::string& text) {
    Label& heading = Look::AddName(row, text);
    heading.object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    return heading;
}

void MakeSmall(UIButtonBase& button, float width) {
    button.object().Get<LayoutElement>()->SetMin({width, 34}).SetPreferred({width, 34});
    Label& label = *button.object().GetInChildren<Label>(Inactive::Include);
    label.object().Parent()->Get<LayoutGroup>()->SetPadding(Margins::All(4));
    Look::KeepToOneLine(label);
}

void AddSkin(SceneObject& list, ItemInfo& skin) {
    Look::StoreRow row = Look::AddStoreRow(list, skin.DisplayName(), skin.Description(), skin.icon());
    UIButtonBase& button = Look::AddPushInButton(row.object, "", Look::DISMISS, nullptr);
    button.object().name = "wear " + skin.type;
    MakeSmall(button, 80);
    auto show = [&button, item = Ref(skin)] {
        bool isWorn = Artifacts::IsWorn(*item);
        button.SetTint(isWorn ? Look::MAIN : Look::DISMISS);
        Look::SetTerm(*button.object().GetInChildren<Label>(Inactive::Include),
                      isWorn ? "nanobots_worn" : "nanobots_wear");
    };
    button.onButtonDown = [show, item = Ref(skin)] {
        Artifacts::ToggleWorn(*item);
        show();
    };
    show();
}

bool HasSkins() { return std::ranges::any_of(NanobotSkinCatalog::CreateVariantItemList(), &ItemInfo::OwnsAnyAmountOf); }

SceneObject& MakeSkinList(SceneObject& parent) {
    SceneObject &holder = Look::AddColumn(parent, "skins"), &list = Look::AddPanelList(holder, "owned skins");
    for (ItemInfo* skin : NanobotSkinCatalog::CreateVariantItemList())
        if (skin->OwnsAnyAmountOf()) AddSkin(list, *skin);
    Look::Align(Look::AddNote(holder, list.Children().empty() ? "nanobots_no_skins" : "nanobots_skins_note"),
                TextAlign::Center);
    return holder;
}

}   // namespace

bool NanobotsStore::UnlockReqMet() { return AutomationManager::CanNanobotsBuyNodes() || HasSkins(); }

void NanobotsStore::Show() {
    Template fleet("fleet", [](SceneObject& parent) -> SceneObject& {
        return Look::AddColumn(parent, "fleet", 6).Add<NanobotsStore>().object();
    });
    std::vector<UIDecisionPanelButtonParams> buttons;
    if (HasSkins())
        buttons = {{.color = Look::DISMISS, .text = "nanobots_choose_skin", .onButtonDown = ShowSkinPicker}};
    ui().ShowDecisionPanel({.headerText = "nanobots_fleet",
                            .buttonParams = buttons,
                            .objParams = {{.made = fleet}},
                            .OKOptionIndex = -1,
                            .pause = false,
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

void NanobotsStore::ShowSkinPicker() {
    ui().ShowDecisionPanel({.headerText = "nanobots_choose_skin",
                            .objParams = {{.made = Template("skins", MakeSkinList)}},
                            .showCloseButton = true,
                            .dismissOnBackgroundTouch = true});
}

NanobotsStore::ModeButtons::ModeButtons(SceneObject& row, const std::string& name,
                                        const std::function<void(bool)>& setBuying) {
    auto add = [&](const char* term, const char* verb, bool isBuying) {
        UIButtonBase& button = Look::AddPushInButton(row, term, Look::DISMISS, [=] {
            if (AutomationManager::I) setBuying(isBuying);
        });
        button.object().name = fmt::format("{} {}", verb, name);
        MakeSmall(button, 66);
        return &button;
    };
    tap = add("nanobots_tap", "tap", false);
    buy = add("nanobots_buy", "buy", true);
}

void NanobotsStore::ModeButtons::Show(bool doAllTap, bool doAllBuy) const {
    buy->object().SetActive(AutomationManager::CanNanobotsBuyNodes());
    for (auto [button, holds] : {std::pair{tap, doAllTap}, {buy, doAllBuy}}) {
        button->isDisabled = holds;
        button->SetTint(holds ? Look::MAIN : Look::DISMISS);
        button->object().GetInChildren<Label>(Inactive::Include)->SetAlpha(holds ? 1 : 0.6f);
    }
}

void NanobotsStore::OnCreate() {
    AddMasterToggle();
    SceneObject& grid = Look::AddColumn(object(), "units", 6);
    for (int index = 0; index < AutomationManager::MaxNanobotSlots; index += 2) {
        SceneObject& pair = Look::AddRow(grid, "pair", 6);
        AddUnit(pair, index);
        AddUnit(pair, index + 1);
    }
    Calculator::OnItemBought.Connect(this, [this](ItemInfo&) { RefreshAllUnits(); });
    AutomationManager::OnNanobotAssignmentChanged.Connect(this, [this] { RefreshAllUnits(); });
    RefreshAllUnits();
}

void NanobotsStore::AddMasterToggle() {
    SceneObject& row = AddUnitRow(object(), "all nanobots");
    auto setAll = [](bool isBuying) { AutomationManager::I->SetAllNanobotsBuying(isBuying); };
    masterToggle = {&AddHeading(row, ""), ModeButtons(row, "all", setAll)};
}

void NanobotsStore::OnButton_ChangeMasterToggle() {
    if (!AutomationManager::I || !AutomationManager::CanNanobotsBuyNodes() || AutomationManager::GetTotalNanobots() < 1)
        return;
    bool doAllBuy = AutomationManager::GetNanobotAssignmentState() == NanobotAssignmentState::AllBuy;
    AutomationManager::I->SetAllNanobotsBuying(!doAllBuy);
}

void NanobotsStore::AddUnit(SceneObject& pair, int index) {
    std::string number = std::to_string(index + 1);
    SceneObject& row = AddUnitRow(pair, "nanobot " + number);
    row.Add<LayoutElement>().SetPreferredWidth(183).SetFlexible({0, -1});
    AddHeading(row, number);
    auto set = [index](bool isBuying) { AutomationManager::I->SetNanobotBuying(index, isBuying); };
    units.push_back({&row, ModeButtons(row, number, set)});
}

void NanobotsStore::RefreshAllUnits() {
    for (int index = 0; index < int(units.size()); ++index) {
        const ItemInfo* slot = AutomationManager::GetNanobotItem(index);
        bool isOwned = slot && slot->OwnsAnyAmountOf(), isBuying = AutomationManager::IsNanobotAssignedToBuying(index);
        const UI_NanobotUnit& unit = units[size_t(index)];
        unit.row->SetActive(isOwned);
        if (index % 2 == 0) unit.row->Parent()->SetActive(isOwned);
        unit.buttons.Show(!isBuying, isBuying);
    }
    using enum NanobotAssignmentState;
    NanobotAssignmentState state = AutomationManager::GetNanobotAssignmentState();
    masterToggle->buttons.Show(state == AllTap, state == AllBuy);
    Look::SetTerm(*masterToggle->statusText, state == AllTap   ? "nanobots_all_tap"
                                             : state == AllBuy ? "nanobots_all_buy"
                                                               : "nanobots_mixed");
}

}   // namespace game
