/*
 * Offers the rows of the Money page: the speed of the game, grants of currencies, and the menus
 * for logits and Varadodiz. Speed and Give turn a label and a number into a button, and the other
 * rows mostly pass on to the rules of each currency. The typed amounts are static, so they outlive
 * the making of the rows, and the buttons read them at the moment of the press.
 */
#include "core/Constants.h"
#include "debug/rows/Rows.h"
#include "debug/rules/CurrencyMenus.h"
#include "economy/Calculator.h"
#include "engine/render/Screen.h"
#include "items/ItemLiterals.h"
#include "presentation/audio/AudioController.h"
#include "rewards/rules/Grants.h"
#include "stores/artifacts/ArtifactStore.h"
#include "ui/UIManager.h"
#include "ui/hud/UIPopupManager.h"

using namespace engine;

namespace game::DebugTables {

namespace {

// The factor is game seconds per real second, so 60 makes a minute pass in each. The rate cache is
// set only after the new factor is in place.
Row Speed(const char* label, double factor) {
    return Row::Button(label, [factor] {
        *Constants::DEBUG_TIME_SCALE = factor;
        Calculator::SetRateCache();
    });
}

// Without words of its own the button reports the amount paid, not the balance. The words go in as
// an argument to "{}", so braces in them would not be read as a format.
Row Give(const char* label, Cry amount, std::string says = "") {
    return Row::Button(label, [amount, says] {
        Calculator::GivePayment(amount);
        DebugAnswer::Say("{}", says.empty() ? "The bank got " + amount.ToString() : says);
    });
}

void GiveOneCube() {
    Calculator::GivePayment(Cry::MakeC(1));
    AudioController::getSingleton().PlaySfx("VaradodizPurchase"_sound);
    ui().Popups->CryExplosion(Cry::MakeC(1), screen().Center(), 2, true, {.arcStrength = 200});
}

const DebugGroup speed(DebugPage::Money, "Game speed", []() -> Rows {
    return {Speed("x1", 1),
            Speed("A minute a second", 60),
            Speed("Ten minutes", 600),
            Speed("An hour", 3600),
            Speed("A day", 86400),
            Row::Button("x6e10",
                        [] {
                            // Borrows the action of a speed button that is never shown, hence the
                            // empty label. 6e10 seconds are about 1900 years, which pass in each
                            // real second.
                            Speed("", 6e10).action();
                            DebugAnswer::Say("Mind the millennia");
                        }),
            Row::Line([] { return "SPEED: " + Constants::DEBUG_TIME_SCALE->ToString(); })};
});

const DebugGroup grants(DebugPage::Money, "Grants", []() -> Rows {
    // Eight ones times 1e30 give 1e30 of each currency, without writing the number eight times.
    return {Give("Plenty of money", Cry(1e100, 1e100, 100, 1e12, 1, 1e28, 0, 0)),
            Give("1e100 metabits and knowledge", Cry::MakeD(1e100) + Cry::MakeG(1e100), "Money printer goes brrrrr"),
            Give("1e30 of everything", Cry(1, 1, 1, 1, 1, 1, 1, 1) * 1e30,
                 "Giving 1e30 ALL currencies. this will probably break some sims/missions. esp meso."),
            Give("1000 Varadodiz", Cry::MakeC(1000), "You are rich in CUBES!"),
            Row::Button("One Varadodiz", GiveOneCube),
            Cheat("Logits to 500", [] { "stat_durire"_item->SetOwned(500); }),
            Row::Button("1000 dark matter", [] { Grants::GiveDarkmatter(1000); }),
            Row::Button("1000 mutagen", [] { Grants::GiveScience(1000); })};
});

const DebugGroup logits(DebugPage::Money, "Logits", []() -> Rows {
    using Menu = DurireAndLogitsDebugMenuController;
    static Lasting<std::string> amount = "100";
    // Add and Set differ only in the last argument: false adds the typed amount, true puts it in
    // place of what is owned.
    return {Row::Field("Logits amount", amount),
            Row::Button("Add logits", [] { Menu::ModifyLogitsHelper(*amount, false); }),
            Row::Button("Set logits", [] { Menu::ModifyLogitsHelper(*amount, true); }),
            Cheat("Reset artifacts", Menu::DoResetDurires),
            Row::Button("Log artifacts", Menu::OnPrintDurires),
            Row::Button("Open logit store", DurireStore::OpenLogitStore).Closing(),
            Row::Line(Menu::Label)};
});

const DebugGroup varadodiz(DebugPage::Money, "Varadodiz", []() -> Rows {
    using Menu = VaradodizDebugMenuController;
    using Synthesizer = CubeSynthesizerDebugMenuController;
    static Lasting<std::string> amount = "100";
    // The synthesizer can be skipped ahead several times in a row, as that button leaves the menu
    // open, unlike emptying and filling.
    return {Row::Field("Varadodiz amount", amount),
            Row::Button("Add Varadodiz", [] { Menu::ModifyVaradodizHelper(*amount, false); }),
            Row::Button("Set Varadodiz", [] { Menu::ModifyVaradodizHelper(*amount, true); }),
            Row::Button("Empty synthesizer", Synthesizer::DepleteCubeTimer).Closing(),
            Row::Button("Fill synthesizer", Synthesizer::FillCubeTimer).Closing(),
            Row::Button("Synthesizer +2 h", Synthesizer::Skip2Hours),
            Row::Line(Menu::Label)};
});

}   // namespace

}   // namespace game::DebugTables
