#include "prestige/rules/AscensionBank.h"

#include "core/BigDoubleUtil.h"
#include "economy/Calculator.h"

namespace game {

const BigNumber& AscensionBank::Total() const {
    return type == AscensionCanisters::Type::Entropy ? Calculator::statTotal : Calculator::statTotalIdeas;
}

BigNumber AscensionBank::GetPrestigeEarnedThisRound() const {
    return Calculator::rank(Total(), true) - Calculator::prestige;
}

float AscensionBank::Progress() const {
    return float(std::clamp((Calculator::rank(Total(), false) - Calculator::rank(Total(), true)).ToDouble(), 0.0, 1.0));
}

BigNumber AscensionBank::Pay() {
    BigNumber earned = GetPrestigeEarnedThisRound();
    BigNumber gained = earned - std::exchange(prestigeAddedToBank, earned);
    if (gained <= 0) return 0;
    Cry payment;
    (type == AscensionCanisters::Type::Entropy ? payment.d : payment.g) = BigDoubleUtil::Downcast(gained);
    Calculator::GivePayment(payment);
    return gained;
}

}   // namespace game
