/*
 * Builds one holder's section of the panel: a header, a lock to be claimed, and the unit cards
 * that take the lock's place. SetAvailability switches between lock and cards and decides which of
 * the buttons can be pressed. Colours come from ApplyPalette and TintLock, which run again when
 * the palette or the lock button's state changes. A successful press on the lock starts a
 * celebration of several tweens; they are kept in one list, so that a new celebration can first
 * bring the old one to its end.
 */
#include "research/panel/PredictionMatrixHolder.h"

#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "research/card/MatrixLook.h"
#include "research/card/PredictionMatrixUnit.h"
#include "research/rules/PredictionMatrixPalette.h"
#include "research/world/PredictionMatrixWorldObject.h"
#include "tree/views/GameViewAscension.h"

using namespace engine;

namespace game {

using enum PredictionMatrixHolderAvailability;
using Holder = PredictionMatrixHolder;

// The grid's spacing and the cell width in FitCards both use this, and they must agree for the
// columns to fill the width.
constexpr float GAP = 8;

static void Lean(SceneObject& object, float degrees) {
    object.SetRotation(glm::angleAxis(glm::radians(degrees), Vector3(0, 0, 1)));
}

// -- The shimmer

PredictionMatrixUnlockShimmer& PredictionMatrixUnlockShimmer::AddTo(SceneObject& parent) {
    SceneObject& window = AddRect(parent, "shimmer").object();
    // The window is a child of the card grid and would otherwise be given a cell like a card.
    window.Add<LayoutElement>().SetIgnored(true);
    window.Add<Clip>().SetRadius(Look::BUTTON_RADIUS);
    return window.Add<PredictionMatrixUnlockShimmer>([&](PredictionMatrixUnlockShimmer& shimmer) {
        shimmer.band = MatrixLook::AddPatch(window, "band", {60, 400}, 0);
        shimmer.band->SetEnabled(false);
        Lean(shimmer.band->object(), -14);
    });
}

void PredictionMatrixUnlockShimmer::Play(const Color& holderColor) {
    constexpr float PEAK_ALPHA = 0.28f, HOLDER_BLEND = 0.08f, PADDING = 20;
    // Half the way of the band, measured between centres. For a window 640 wide and a band of 60
    // it is 20 + 350 = 370, so the band starts and ends 20 beyond the edges, apart from its slant.
    // The width is read once, so a resize during the sweep is not followed.
    float reach = PADDING + (RectOf(object()).Width() + band->rect().Width()) / 2;
    // The sine makes the band fade in and out: alpha is 0 at both ends and 0.28 in the middle. At
    // t = 1 the band switches itself off, so a finished sweep leaves nothing behind.
    auto sweep = [=, this](float t) {
        band->SetEnabled(t < 1);
        band->rect().SetAnchoredPosition({std::lerp(-reach, reach, t), 0});
        band->SetColor(
            Mix(WHITE, holderColor, HOLDER_BLEND).WithAlpha(std::sin(t * std::numbers::pi_v<float>) * PEAK_ALPHA));
    };
    sweeping = Drive(*band, 0.75_s, sweep).Ease(InOutSine).InRealTime();
}

// -- A locked diamond

PredictionLockFutureObject& PredictionLockFutureObject::AddTo(SceneObject& parent, std::string_view sectionItemId) {
    // A square of 34 standing on its corner is 34 * 1.42 = 48.3 wide, which is the size of the
    // object around it.
    constexpr float SIDE = 34;
    SceneObject& object = AddRect(parent, "diamond").PlaceAt(LEFT, {0, 0}, Vector2(SIDE * 1.42f)).object();
    return object.Add<PredictionLockFutureObject>([&](PredictionLockFutureObject& lock) {
        lock.diamond = MatrixLook::AddPatch(object, "DiamondMask", Vector2(SIDE), 5);
        lock.futureIcon = Look::AddIcon(object, ItemInfo::FindItem(sectionItemId).icon(), SIDE * 0.68f);
        // Made after the icon, so that the wash lies over it. Only the two squares are turned; the
        // icon stays upright.
        lock.greyWash = MatrixLook::AddPatch(object, "GreyWash", Vector2(SIDE), 5);
        for (auto& square : {lock.diamond, lock.greyWash}) Lean(square->object(), 45);
    });
}

// AddTo gives the diamond no palette colours. They come from here, when Holder::ApplyPalette calls
// it.
void PredictionLockFutureObject::ApplyPalette() {
    const PredictionMatrixPalette& palette = matrixPalette();
    diamond->SetStyle({.top = palette.lockedColor,
                       .bottom = palette.lockedColor,
                       .radius = 5,
                       .border = palette.lockedFrame,
                       .glow = palette.lockedGlow,
                       .glowWidth = 8});
    futureIcon->SetColor(palette.lockedIcon);
    greyWash->SetColor(palette.lockedWash);
}

// -- Building a holder

Holder& Holder::AddTo(SceneObject& parent, const PredictionMatrixHolderDefinition& definition) {
    BuildScope building;
    SceneObject& column = Look::AddColumn(parent, "holder " + definition.SectionItemId, 6);
    return column.Add<Holder>([&](Holder& holder) {
        // Set first, because the header, the lock and the cards all read it. Only the address is
        // kept, so the definition must outlive the holder.
        holder.definition = &definition;
        holder.BuildHeader();
        holder.BuildLock();
        SceneObject& cards = *(holder.unlockedObject = AddRect(column, "units").object());
        cards.Add<GridLayout>().SetSpacing(GAP);
        // The grid asks for no width of its own. FitCards derives the cells from the holder's
        // width, and cells that asked for their width in turn could keep the column from
        // shrinking.
        cards.Add<LayoutElement>().SetMin({0, -1}).SetPreferredWidth(0);
        cards.Add<CanvasGroup>();
        for (size_t i = 0; i < holder.Units.size(); ++i)
            holder.Units[i] = PredictionMatrixUnit::AddTo(cards, definition.UnitTypes[i]);
        holder.unlockShimmer = PredictionMatrixUnlockShimmer::AddTo(cards);
        // The cards stay hidden until SetAvailability finds the holder unlocked.
        cards.SetActive(false);
    });
}

void Holder::BuildHeader() {
    SceneObject& header = Look::AddRow(object(), "about " + definition->SectionItemId);
    header.Add<TouchArea>();
    sectionButton = Look::MakePressable(header, [this] { OnSectionButtonPressed(); }, "buttonTap"_sound).Button();
    sectionIcon = Look::AddIcon(header, ItemInfo::FindItem(definition->SectionItemId).icon(), 24);
    sectionTitleText = Look::AddName(header, definition->SectionItemId);
}

void Holder::BuildLock() {
    constexpr float WORDS_FROM = 110;
    SceneObject& lock = AddRect(object(), "claim " + definition->SectionItemId).object();
    lock.Add<LayoutElement>().SetPreferredHeight(84);
    lockPanel = lock.Add<Image>();
    lockPanel->SetStyle(
        {.bottom = WHITE.Times(0.75f), .radius = Look::BUTTON_RADIUS, .border = Look::RowGlass().border});
    lockButton = Look::MakePressable(lock, [this] { OnLockObjectPressed(); }, "buttonTap"_sound).Button();
    // TintLock reads the button's state, so it has to run again whenever that state changes.
    lockButton->OnStateChanged.Connect(this, [this](Control::State) { TintLock(); });
    // The second diamond ends at 48 + 48.3 = 96.3, short of the words, which begin at 110.
    for (Vector2 place : {Vector2(10, 9), Vector2(48, -9)})
        RectOf(PredictionLockFutureObject::AddTo(lock, definition->SectionItemId).object()).SetAnchoredPosition(place);

    SceneObject& words = Look::AddColumn(lock, "words", 3);
    // The 34 on the right leave room for the lock icon, which is 18 wide and 12 in from the edge.
    RectOf(words).Fill({.left = WORDS_FROM, .right = 34});
    words.Get<VerticalLayout>()->SetAlignment(LEFT);
    lockedMessageText = Look::AddName(words, "");
    lockedHintText = Look::AddNote(words, "");
    lockedPanelIcon = Look::AddIcon(lock, FindSprite("ui/icons/locked"), 18);
    lockedPanelIcon->rect().PlaceAt(RIGHT, {-12, 0}, {18, 18});
}

void Holder::OnCreate() {
    PredictionMatrixPalette::OnChanged.Connect(this, [this] { ApplyPalette(); });
    RectOf(object()).OnResized.Connect(this, [this] { FitCards(); });
    // The event tells only of later changes, so the first colours are applied here.
    ApplyPalette();
}

// The cards stand side by side where there is room for that.
void Holder::FitCards() {
    constexpr float LEAST_WIDTH = 320;
    float width = RectOf(object()).Width();
    // Two columns need 2 * 320 + 8 = 648. At that width each cell gets (648 + 8) / 2 - 8 = 320,
    // and at 647 a single cell takes the whole 647.
    int columns = width >= 2 * LEAST_WIDTH + GAP ? 2 : 1;
    GridLayout& grid = *unlockedObject->Get<GridLayout>();
    grid.SetColumns(columns);
    grid.SetCellSize({(width + GAP) / float(columns) - GAP, PredictionMatrixUnit::HEIGHT});
}

// -- The holder's state

void Holder::SetAvailability(PredictionMatrixHolderAvailability value) {
    // Stored before anything else, since TintLock reads it at the end. Either the cards or the
    // lock are active, never both. Being ready changes only the lock's hint, colours and button.
    availability = value;
    unlockedObject->SetActive(value == Unlocked);
    lockPanel->object().SetActive(value != Unlocked);
    lockedMessageText->SetText(definition->LockedMessage());
    Look::SetTerm(*lockedHintText, value == ReadyToUnlock ? "matrix_holder_ready" : "matrix_holder_hint");
    lockButton->SetInteractable(value == ReadyToUnlock);
    sectionButton->SetInteractable(value == Unlocked);   // until then, the shard has its card in the tree
    TintLock();
}

void Holder::ApplyPalette() {
    sectionIcon->SetColor(Mix(definition->SectionColor(), WHITE, 0.3f));
    for (auto& card : Units) card->SetHolderPresentation(definition->SectionColor());
    // Hidden diamonds are included, so that a lock which is not showing also follows a change of
    // palette.
    for (auto* diamond : object().GetAllInChildren<PredictionLockFutureObject>(Inactive::Include))
        diamond->ApplyPalette();
    TintLock();
}

void Holder::TintLock() {
    constexpr float BELOW_WORDS = 0.63f;   // dark enough for white words, also while the pointer lights it up
    const PredictionMatrixPalette& palette = matrixPalette();
    bool isReady = availability == ReadyToUnlock;
    Color color = isReady ? definition->SectionColor().Times(BELOW_WORDS) : palette.lockedPanelColor;
    // For a full colour channel, the ready lock has 0.63, rises to about 0.70 under the pointer
    // and falls to about 0.50 while pressed.
    if (lockButton->GetState() == Control::State::Hovered) color = Mix(color, WHITE, 0.18f);
    if (lockButton->GetState() == Control::State::Pressed) color = Mix(color, BLACK, 0.2f);
    lockPanel->SetColor(color);
    lockedPanelIcon->SetColor(isReady ? palette.readyPanelIconColor : palette.lockedPanelIconColor);
    lockedHintText->SetColor(isReady ? WHITE : Look::NOTE);
}

// -- Presses

void Holder::OnLockObjectPressed() {
    // A refused claim ends here, without sound or celebration.
    if (!PredictionMatrix::TryUnlockHolder(definition->SectionItemId)) return;
    PlayUnlockCelebration();
    // The matrix in the world may not exist, and then only the panel celebrates.
    if (auto* matrix = PredictionMatrixWorldObject::Find()) matrix->CelebrateClaim(definition->Index());
}

void Holder::OnSectionButtonPressed() const {
    GameViewAscension::SetCurrentInfo(ItemInfo::FindItemOrNull(definition->SectionItemId));
}

void Holder::PlayUnlockCelebration() {
    constexpr Duration TIME = 0.32_s;
    // The old celebration has to end before the new one reads any colours. Flash takes a part's
    // present colour as the one to return to, and a tint from halfway through would remain for
    // good.
    EndCelebration();
    // The cards must already be showing, so the holder has to be set to Unlocked before this point
    // for anything to play.
    if (!unlockedObject->IsActiveInScene()) return;
    AudioController::getSingleton().PlaySfx("Reality_Simulation_Level_Node_Unlock_Appear"_sound, 0.8f, 1.05f);
    unlockShimmer->Play(definition->SectionColor());

    auto reveal = [&](SceneObject& part, float start, float overshoot, Duration delay = {}) {
        celebration.push_back(MatrixLook::Play(part, {start, overshoot, 0.72f, OutQuad}, TIME, delay));
    };
    auto flash = [&](Graphic& part, const Color& from) {
        celebration.push_back(MatrixLook::Flash(part, from, Color(part.GetColor()), TIME));
    };
    CanvasGroup& cards = *unlockedObject->Get<CanvasGroup>();
    cards.SetAlpha(0.55f);
    // The cards reach full alpha after 0.32 * 0.55 = 0.176 seconds, well before the other parts
    // come to rest.
    celebration.push_back(FadeTo(cards, 1, TIME * 0.55).Ease(OutQuad).InRealTime());
    reveal(*unlockedObject, 0.985f, 1.008f);
    reveal(sectionIcon->object(), 0.9f, 1.055f);
    flash(*sectionIcon, Mix(sectionIcon->GetColor(), WHITE, 0.25f));
    reveal(sectionTitleText->object(), 0.985f, 1.018f);
    flash(*sectionTitleText, Mix(definition->SectionColor(), WHITE, 0.15f));
    // The second card follows the first by 0.05 seconds. Both also move with unlockedObject, their
    // parent, which has a reveal of its own.
    reveal(Units[0]->object(), 0.94f, 1.018f, 0.04_s);
    reveal(Units[1]->object(), 0.94f, 1.018f, 0.09_s);
}

// A part of the celebration that is finished looks as it does at rest.
void Holder::EndCelebration() {
    unlockShimmer->StopAndReset();
    // Finish comes before clear, as a tween dropped halfway could leave the cards partly
    // transparent.
    for (Tween& part : celebration) part.Finish();
    celebration.clear();
}

}   // namespace game
