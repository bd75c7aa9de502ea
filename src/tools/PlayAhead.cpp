// Lets somebody play the main simulation for a while before one looks at it:
//
//     deep-time --ahead 30 --shot after-half-an-hour.png

#include "tools/PlayAhead.h"

#include <charconv>

#include "economy/Calculator.h"
#include "economy/EconomyLoop.h"
#include "economy/PurchaseAdvice.h"
#include "economy/TapIncome.h"
#include "engine/system/Options.h"
#include "game/GameController.h"

using namespace engine;

namespace game {

void PlayAhead(double seconds) {
    constexpr double TAPS_PER_SECOND = 3;
    EconomyLoop& economy = EconomyLoop::instance();
    TreeAdvisor advisor;
    advisor.tapsPerSecond = TAPS_PER_SECOND;
    for (double played = 0; played < seconds; ++played) {
        economy.Advance(1);
        TapIncome::Pay(CurrencyType::ZEZ, TAPS_PER_SECOND);
        advisor.secondsPlayed = played;
        PassOpenGates();
        while (PotentialPurchase next = advisor.AffordableNow(economy.GeneratorsPerSecond())) {
            if (!Calculator::BuyItem({.item = next.target, .count = next.count, .inBackground = true})) break;
        }
    }
}

namespace {

const AddOption ahead("--ahead", "MINUTES", "let somebody play for so long first", [](const std::string& value) {
    double minutes = -1;
    std::from_chars(value.data(), value.data() + value.size(), minutes);
    if (!(minutes > 0 && minutes < 1e5)) return "not a number of minutes";
    static Connection first = GameController::OnViewChange.Connect([minutes](GameViewID) {
        first.Disconnect();
        PlayAhead(minutes * 60);
    });
    return "";
});

}   // namespace

}   // namespace game
