/*
 * Keeps a label above the active life tiles with the time that the item's cost takes at the
 * present income. Labels are made when first needed, kept by item id and refreshed twice a second;
 * switching the option off destroys them at the next fixed step.
 */
#include "debug/tools/CompletionTimers.h"

#include "core/BigTimeSpan.h"
#include "economy/Calculator.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemInfo.h"
#include "tree/nodes/LifeTile.h"
#include "tree/nodes/TileState.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

static SceneObject& AddLabelAbove(SceneObject& tile) {
    SceneObject& label = tile.AddChild("Time_Left (Debug)");
    label.SetPosition({0, 1.8f, 0});
    label.Add<TextRenderer>([](TextRenderer& text) {
        text.order = 10;
        text.SetStyle({.size = 0.3f,
                       .color = Look::HIGHLIGHT,
                       .glow = BLACK,
                       .glowWidth = 0.08f,
                       .bold = true,
                       .align = TextAlign::Center,
                       .anchor = TextAnchor::Middle,
                       .wraps = false});
    });
    return label;
}

std::string CompletionTimers::TimeLeft(const Cry& cost, const Cry& incomePerSecond) {
    constexpr double LONGEST = Duration::Ticks(std::numeric_limits<int64_t>::max()).Seconds();
    // Price and income have to be of the same kind: `a` if the cost has any, else `b`. A price of
    // 600 at an income of 2 gives 300 seconds.
    auto [price, income] = cost.a > 0 ? std::pair(cost.a, incomePerSecond.a) : std::pair(cost.b, incomePerSecond.b);
    if (!(price > 0 && income > 0)) return "";
    // Times beyond what a Duration's 64-bit ticks can hold are given as a word instead.
    return price / income < LONGEST ? BigDoubleUtil::FormatSecondsDHMS(price / income) : "Forever";
}

void CompletionTimers::OnFixedStep() {
    if (!debugShowCompletionTimers) {
        // A label may have gone already, together with its tile.
        for (auto& [id, label] : labels) label ? label->Destroy() : void();
        return labels.clear();
    }
    if ((untilNext -= Clocks::FIXED_STEP) > 0) return;
    untilNext = 0.5;
    Cry income = Calculator::IncomePerSecond();
    for (auto& [id, item] : ItemInfo::items()) {
        NodeBase* tile = item->lifeTile.Get();
        if (!tile || !tile->IsActive() || !tile->Get<LifeTile>()) continue;
        Ref<SceneObject>& label = labels[id];
        // Also makes a new label when the old one was destroyed.
        if (!label) label = AddLabelAbove(tile->object());
        // An unknown or full item gets an empty text and keeps its label for later.
        label->Get<TextRenderer>()->SetText(tile->IsKnown() && CanHaveMore(*item) ? TimeLeft(item->cost(), income)
                                                                                  : "");
    }
}

}   // namespace game
