#include "stores/artifacts/ArtifactTile.h"

#include "economy/Calculator.h"
#include "engine/render/Material.h"
#include "items/ItemDefs.h"
#include "stores/artifacts/ArtifactStore.h"
#include "stores/rules/Artifacts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/kit/Look.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

UIDurireTile& UIDurireTile::Add(SceneObject& parent, BaseStore* store, ItemInfo& item) {
    SceneObject& object = AddRect(parent, item.type).object();
    object.Add<LayoutElement>().SetMin(SIZE).SetPreferred(SIZE);
    auto& tile = object.Add<UIDurireTile>();
    tile.frame = &object.Add<Image>();
    Image& glow = AddRect(object, "glow").object().Add<Image>();
    glow.SetStyle({.top = CLEAR,
                   .bottom = CLEAR,
                   .radius = Look::BUTTON_RADIUS,
                   .glow = Look::HIGHLIGHT.WithAlpha(0.6f),
                   .glowWidth = 8});
    glow.takesPointer = false;
    tile.selectedGlow = &glow.object();
    tile.selectedGlow->SetActive(false);
    float picture =
        store ? 56.0f : 84.0f;   // the confirmation has the name in its heading, and room for a larger picture
    tile.icon = &Look::AddIcon(object, nullptr, picture);
    tile.icon->rect().PlaceAt(TOP, {0, -12}, Vector2(picture));

    tile.textDisplayName =
        &AddRect(object, "name").Fill({.left = 6, .right = 6, .top = 70, .bottom = 28}).object().Add<Label>();
    tile.textDisplayName->SetStyle({.size = 13,
                                    .align = TextAlign::Center,
                                    .anchor = TextAnchor::Middle,
                                    .overflow = TextOverflow::Ellipsis,
                                    .smallestSize = Look::SMALLEST_SIZE,
                                    .largestSize = 13});
    tile.textDisplayName->object().SetActive(store != nullptr);
    tile.textCost = &Look::AddPlain(object, Look::NOTE_SIZE, Look::TEXT, true);
    tile.textCost->rect().PlaceAt(BOTTOM, {0, 7}, {SIZE.x - 12, 20});
    Look::Align(*tile.textCost, TextAlign::Center);

    Image& check = Look::AddIcon(object, FindSprite("ui/icons/check"), 16, Look::AFFORDABLE);
    tile.activeCheck = &check.rect().PlaceAt(TOP_RIGHT, {-8, -8}, {16, 16}).object();
    Image& more = Look::AddIcon(object, FindSprite("ui/icons/info"), 14, Look::HIGHLIGHT);
    tile.moreInfo = &more.rect().PlaceAt(TOP_RIGHT, {-9, -30}, {14, 14}).object();
    Label& news = Look::AddPlain(object, 12, Look::HIGHLIGHT, true);
    Look::SetTerm(news, "w_store_new");
    news.object().Add<SizeFitter>().SetFits(true, false);   // in a wider box, Arabic would end up on the picture
    tile.newSlab = &news.rect().PlaceAt(TOP_LEFT, {9, -5}, {0, 16}).object();

    if (store) {
        Look::MakePressable(object, [&tile] { tile.ClickDurire(); });
        tile.Init(store, item);
    } else {
        Calculator::OnUpdate.Connect(&tile, [&tile] { tile.UpdateView(); });   // a store refreshes its own tiles
    }
    tile.itemInfo = item;
    tile.UpdateView();
    return tile;
}

// A lock, with the level or the rank that opens it.
static std::string LockText(const ItemInfo& item) {
    std::optional<Artifacts::Level> level = Artifacts::LevelOf(item);
    if (!level) return "<sprite=104>";
    bool isLevel = level->simulation == SimulationOrigin::MainSimulation;
    return "<sprite=104> " + LocalizedUiText::Format(isLevel ? "tile_level" : "w_store_rank", level->required);
}

void UIDurireTile::UpdateView() {
    if (!itemInfo) return;
    const ItemInfo& item = *itemInfo;
    bool isOwned = item.OwnsAnyAmountOf(), showsLock = Artifacts::ShowsLock(item),
         isHidden = Artifacts::IsNameHidden(item);
    canAfford = !isOwned && !Artifacts::IsLocked(item) && Artifacts::CanAfford(item);

    ImageStyle style = Look::RowGlass();
    if (isOwned) style.border = Look::LIFE.WithAlpha(0.45f);
    if (canAfford) {
        style.border = Look::AFFORDABLE;
        style.top = Mix(style.top, Look::AFFORDABLE, 0.12f);
    }
    bool isSelected = store && static_cast<DurireStore&>(*store).Current() == &item;
    if (isSelected) {
        style.border = Look::HIGHLIGHT;
        style.borderWidth = 2;
    }
    frame->SetStyle(style);
    moreInfo->SetActive(isSelected);
    if (selectedGlow->IsActive() != isSelected) {
        selectedGlow->SetActive(isSelected);
        breathing.Cancel();
        if (isSelected) breathing = Breathe(selectedGlow->GetOrAdd<CanvasGroup>(), 1, 0.3f, 2_s);
    }

    icon->SetSprite(item.icon());
    icon->SetMaterial(isHidden ? Material::Find("blurred sprite") : nullptr);
    icon->SetColor(showsLock ? Look::NOTE.WithAlpha(0.45f) : WHITE);
    textDisplayName->SetText(isHidden ? HiddenNameText : item.DisplayName());
    textDisplayName->SetColor(showsLock ? Look::NOTE : Look::TEXT);
    textCost->SetText(isOwned     ? LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_bought"))
                      : showsLock ? LockText(item)
                                  : Artifacts::PriceText(item));
    textCost->SetColor(canAfford ? Look::AFFORDABLE : isOwned ? Look::LIFE : Look::NOTE);
    activeCheck->SetActive(Artifacts::IsWorn(item));
    newSlab->SetActive(!isOwned && ItemDefs::newStoreItems().contains(item.type));
}

void UIDurireTile::UpdateCanAfford() {
    if (!itemInfo || itemInfo->OwnsAnyAmountOf()) return;
    if (canAfford != (Artifacts::CanAfford(*itemInfo) && !Artifacts::IsLocked(*itemInfo))) UpdateView();
}

void UIDurireTile::ClickDurire() {
    if (!store || !itemInfo) return;
    auto& owner = static_cast<DurireStore&>(*store);
    if (Artifacts::IsNameHidden(*itemInfo)) {
        GameViewTechTree::SetCurrentInfo(nullptr);
        return owner.Select(nullptr);
    }
    owner.Current() == itemInfo.Get() ? owner.OnPressButton() : owner.Select(itemInfo.Get());
}

bool UIDurireTile::TryTriggerItem(int verb, bool) {
    if (verb == Trigger::PRIMARY) ClickDurire();
    return verb == Trigger::PRIMARY;
}

}   // namespace game
