/*
 * Changes the store currencies and the synthesizer's timer for a tester, and reports new amounts
 * through DebugAnswer. Typed amounts run through the shared Modify: it parses the text, checks the
 * sum, hands the amount to the currency's own function and then saves. The setters leave saving to
 * whoever calls them, while the reset and the timer functions save for themselves.
 */
#include "debug/rules/CurrencyMenus.h"

#include "core/DebugAnswer.h"
#include "economy/Calculator.h"
#include "items/ItemInfo.h"
#include "save/SaveSystem.h"
#include "stores/rules/Artifacts.h"
#include "stores/rules/Synthesizer.h"
#include "text/CurrencyTexts.h"
#include "text/NumberFormat.h"

using namespace engine;

namespace game {

namespace {

// `current` serves only for the check, because `modify` does the adding itself. With 10 owned and
// "5" typed, 15 is checked, but modify gets 5 and false.
bool Modify(std::string_view currency, std::string_view typed, bool bSet, double current,
            void (*modify)(double value, bool bSet)) {
    if (bSet && typed.empty()) LogInfo("No {} amount specified, using zero.", ToLower(currency));
    // Only a truly empty text stands for 0, and only when setting. Blanks, or an empty text when
    // adding, go to the parser like any other input.
    std::optional<BigNumber> amount = bSet && typed.empty() ? BigNumber(0) : BigNumber::Parse(Trim(typed));
    // NaN stands for a text that can't be parsed, and stays NaN when `current` is added. So the
    // one test below refuses bad text as well as a sum that overflows, such as 1e308 + 1e308.
    double value = amount ? amount->ToDouble() : std::nan("");
    if (!std::isfinite(bSet ? value : current + value))
        return DebugAnswer::Refuse("INVALID {}Amount: not an double: '{}'", currency, typed);
    modify(value, bSet);
    SaveSystem::SaveGame();
    return true;
}

// The loop walks the live table, so a visitor may change an item's amounts but should leave the
// table itself alone.
void ForEachStoreItem(const std::function<void(ItemInfo&)>& visit) {
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->category == CategoryType::STORE) visit(*item);
    }
}

}   // namespace

double VaradodizDebugMenuController::GetVaradodizCount() { return Calculator::bank().c; }

void VaradodizDebugMenuController::SetVaradodizCount(double count) {
    // The whole bank is read, changed in one field and put back, so that its other fields keep
    // their amounts.
    Cry bank = Calculator::bank();
    bank.c = std::ceil(count);
    Calculator::SetBank(bank);
    DebugAnswer::Say("SETTING VARADODIZ COUNT: {}", FormatInvariant(bank.c, "N3"));
}

void VaradodizDebugMenuController::ModifyVaradodizAmount(double value, bool bSet) {
    // The sum is what gets rounded up, not the amount added: 3 and 0.2 make 4.
    SetVaradodizCount(bSet ? value : GetVaradodizCount() + value);
}

bool VaradodizDebugMenuController::ModifyVaradodizHelper(std::string_view typed, bool bSet) {
    return Modify("Varadodiz", typed, bSet, GetVaradodizCount(), ModifyVaradodizAmount);
}

std::string VaradodizDebugMenuController::GetVaradodizIcon() { return riduviText; }

std::string VaradodizDebugMenuController::Label() {
    return fmt::format("Current Varadodiz: {}{}", GetVaradodizIcon(), GetVaradodizCount());
}

// Logits are no field of the bank but the owned count of this one item, so reading and setting
// both go through it.
ItemInfo& DurireAndLogitsDebugMenuController::GetLogitsItemInfo() { return Artifacts::GetDurireItemInfo(); }
double DurireAndLogitsDebugMenuController::GetLogitsCount() { return GetLogitsItemInfo().owned(); }

void DurireAndLogitsDebugMenuController::SetLogitsCount(double count) {
    // Passed on without the rounding up that Varadodiz get.
    GetLogitsItemInfo().SetOwned(count);
    DebugAnswer::Say("SETTING LOGITS COUNT: {}", FormatInvariant(count, "N3"));
}

void DurireAndLogitsDebugMenuController::ModifyLogits(double value, bool bSet) {
    SetLogitsCount(bSet ? value : GetLogitsCount() + value);
}

bool DurireAndLogitsDebugMenuController::ModifyLogitsHelper(std::string_view typed, bool bSet) {
    return Modify("Logits", typed, bSet, GetLogitsCount(), ModifyLogits);
}

std::string DurireAndLogitsDebugMenuController::GetLogitsIcon() { return logitCurrencyText; }

std::string DurireAndLogitsDebugMenuController::Label() {
    return fmt::format("Current Logits: {}{}", GetLogitsIcon(), GetLogitsCount());
}

void DurireAndLogitsDebugMenuController::DoResetDurires() {
    std::string lines;
    ForEachStoreItem([&](ItemInfo& item) {
        // Has to read the old amount before the next line clears it. Items that stand at 0 are
        // left out of the report.
        if (item.owned() != 0) lines += fmt::format("\t#owned of {}: {} => 0\n", item.type, item.owned());
        item.SetOwned(0);
    });
    DebugAnswer::Say("Resetting Durires:\n{}", lines);
    SaveSystem::SaveGame();
}

void DurireAndLogitsDebugMenuController::OnPrintDurires() {
    std::string lines;
    ForEachStoreItem([&](ItemInfo& item) { lines += fmt::format("\t#owned of {}: {}\n", item.type, item.owned()); });
    DebugAnswer::Say("Current Durires:\n{}", lines);
}

void CubeSynthesizerDebugMenuController::DepleteCubeTimer() {
    FreeRiduviInit::ResetTimer();
    SaveSystem::SaveGame();
}

void CubeSynthesizerDebugMenuController::FillCubeTimer() {
    FreeRiduviInit::DebugSkipTime(0, true);
    SaveSystem::SaveGame();
}

void CubeSynthesizerDebugMenuController::Skip2Hours() {
    FreeRiduviInit::DebugSkipTime(2, false);
    SaveSystem::SaveGame();
}

}   // namespace game
