/*
 * Adds the section through which the player takes back what was put into the engine, for a price
 * or for nothing. The refund button opens Confirm, whose first answer runs Respec, which leaves
 * the reset to RealityEngineRespec and then refreshes the tiles concerned. Twice a second the
 * section reads again whether it is locked, what it costs and whether the player can pay.
 */
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/RealityEngineRespec.h"
#include "prestige/stats/StatSections.h"
#include "prestige/stats/UIRealitySectionExpander.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "tree/nodes/NodeBase.h"
#include "ui/UIManager.h"
#include "ui/kit/Refresher.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;

namespace {

// Texts about the respec name what comes back, each currency in its colour.
std::string Worded(const char* term) {
    return Format(term, Look::METABITS.Name(), metaText, EngineLook::KNOWLEDGE.Name(), ideaBitText,
                  EngineLook::CHIPS.Name(), levelPointText);
}

// A price of 5 adds a second line with the sprite and "× 5" under the translated text. At a price
// of zero the bare term is returned, still to be translated by whatever shows it.
std::string WithPrice(const char* term) {
    double price = RealityEngineRespec::Price().c;
    return price > 0 ? fmt::format("{}\n<sprite=4> × {}", Format(term), price) : term;
}

void Respec() {
    // A refused reset ends here, without a sound or a refresh.
    if (!RealityEngineRespec::ResetAscension()) return;
    AudioController::getSingleton().PlaySfx("moneyTransfer"_sound, 1, 0.8f);
    for (auto& [id, item] : ItemInfo::items())
        if (item->category == CategoryType::ASCENSION && item->lifeTile) item->lifeTile->Refresh();
}

void Confirm() {
    Color color = RealityEngineRespec::Price().IsZero() ? Look::BAD : Look::PREMIUM;
    ui().ShowDecisionPanel(
        {.headerText = "w_respec_title",
         .bodyText = Worded("w_respec_popup"),
         .spriteURL = "sprites/ui/warning",
         .spriteHeight = 70,
         .buttonParams = {AnswerButton(color, WithPrice("w_yes"), Respec),
                          {.color = Look::DISMISS, .text = "w_close", .placeInRow = true, .pushInButton = true}},
         .OKOptionIndex = 1,   // nobody resets the engine with a key pressed in passing
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

}   // namespace

void AddRespecSection(SceneObject& list) {
    UIRealitySectionExpander& section = UIRealitySectionExpander::AddTo(list, "w_respec_title");
    Label& desc = Look::AddText(section.Body(), "");
    UIButtonBase& refundBtn = Look::AddButton(section.Body(), "w_refund", Look::MAIN, Confirm);
    // The captured references lead to objects in the scene, so they remain good after this
    // function has returned.
    RefreshEvery(section.object(), 0.5_s, [&] {
        // The lock is set first because the heading's text below depends on it.
        section.SetLocked(!RealityEngineRespec::IsOpen());
        section.Value().SetText(section.IsLocked() ? Format("w_reach_research_lvl_x", RealityEngineRespec::simLvlReq)
                                                   : "");
        desc.SetText(Worded("w_respec_desc"));
        Look::SetTerm(*refundBtn.object().GetInChildren<Label>(Inactive::Include), WithPrice("w_refund"));
        refundBtn.Button()->SetInteractable(Calculator::CanPlayerAffordPrice(RealityEngineRespec::Price()));
    });
}

}   // namespace game
