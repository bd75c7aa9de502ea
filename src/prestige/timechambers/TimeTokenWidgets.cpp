#include "prestige/timechambers/TimeTokenWidgets.h"

#include "economy/TimeChambers.h"
#include "economy/TimeTokens.h"
#include "engine/motion/Turns.h"
#include "prestige/engine/EngineLook.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

constexpr int TOKEN_SIGN = 106;

std::string Tokens(BigNumber amount) { return fmt::format("<sprite={}> {}", TOKEN_SIGN, Readable(amount)); }

// The balance of tokens. It counts up when some arrive, and drops at once when some are spent.
class ChronosTickCurrencyHolder final : public Component {
public:
    void OnEnable() override { SetBalance(target = Floor(TickController::Balance())); }

    void OnFixedStep() override {
        BigNumber balance = Floor(TickController::Balance()), before = std::exchange(target, balance);
        if (balance == before) return;
        counting = Drive(*this, 0.5_s, [=, this](float t) {
            SetBalance(Floor(before + (balance - before) * t));
            object().SetScale(1.15f - 0.15f * t);
        });
        if (balance < before) counting.Finish();
    }

private:
    void SetBalance(BigNumber balance) { Get<Label>()->SetText(Tokens(balance)); }

    BigNumber target;
    Tween counting;
};

// The tokens of this run, and a dial that goes round once for each tick. When a tick earns tokens, their sign flashes
// over the dial, and a mark rises from the count.
class ChronosTickClockContainer final : public Component {
public:
    void OnCreate() override {
        SceneObject& lens = Look::AddLens(object(), "drive", nullptr, Look::NOTE, 40).object();
        tickHand = AddRect(lens, "hand").PlaceAt(CENTER, {0, 0}, {3, 15}).SetPivot(BOTTOM).object();
        tickHand->Add<Image>().SetColor(Look::TEXT);
        tickIcon = Look::AddIcon(lens, FindInlineSprite(TOKEN_SIGN), 26);
        ticksCompleted = Stretched(Look::AddName(object(), ""));
        increaseTick = Look::AddNote(ticksCompleted->object(), "+");
        Label& tickDuration = Look::AddNote(object(), "");
        Look::RunAsRead(object());
        RefreshEvery(object(), 0.5_s, [this, &tickDuration] {
            ticksCompleted->SetText(Tokens(TickController::ticks()));
            tickDuration.SetText(Format("token_rate", Tokens(TickController::TicksPerInterval()),
                                        Readable(TimeChamberClock::IntervalSeconds())));
        });
        TickController::onTick.Connect(this, [this] {
            if (IsActive() && TickController::IsGenerationUnlocked()) PlayTick();
        });
    }

    void OnEnable() override { PlayTick().Finish(); }
    void OnFrame() override { tickHand->SetRotation(Euler({0, 0, -360 * TimeChamberClock::IntervalProgress()})); }

    Tween& PlayTick() {
        return flashing = Drive(*this, 0.5_s, [this](float t) {
                   float alpha = std::min(t / 0.15f, 1.f) * std::min((1 - t) / 0.6f, 1.f);
                   tickIcon->SetColor(WHITE.WithAlpha(alpha));
                   increaseTick->SetAlpha(alpha);
                   increaseTick->rect().PlaceAt(TOP_LEFT, {0, 15 * t}, {20, 18});
               });
    }

private:
    Ref<SceneObject> tickHand;
    Ref<Image> tickIcon;
    Ref<Label> ticksCompleted, increaseTick;
    Tween flashing;
};

void AddUpgradeButton(SceneObject& column, ChronosUpgradeType type) {
    Look::StoreRow row = Look::AddStoreRow(column, "", "", FindInlineSprite(TOKEN_SIGN));
    UIButtonBase& purchase =
        Look::AddButton(row.object, "token upgrade", Look::DISMISS, [type] { ChronosUpgradeSystem::Purchase(type); });
    RefreshEvery(row.object, 1_s, [=, &purchase] {
        int level = ChronosUpgradeSystem::GetLevel(type);
        bool isPreload = type == ChronosUpgradeType::Preload;
        row.name.SetText(ChronosUpgradeSystem::GetTitle(type));
        row.note.SetText(isPreload ? Format("token_hours", level) : Format("token_factor", level, std::exp2(level)));
        purchase.SetText(Tokens(ChronosUpgradeSystem::GetCost(type, level)));
        purchase.Button()->SetInteractable(ChronosUpgradeSystem::IsUnlocked());
    });
}

}   // namespace

SceneObject& AddTimeTokenWidgets(SceneObject& column) {
    using enum ChronosUpgradeType;
    SceneObject& widgets = Look::AddColumn(column, "time tokens", 6);
    Look::AddRow(AddCard(widgets, "ticks"), "readout", 12).Add<ChronosTickClockContainer>();
    SceneObject& head = Look::AddRow(widgets, "balance");
    Stretched(Look::AddName(head, "")).object().Add<ChronosTickCurrencyHolder>();
    Label &rate = Look::AddNote(head, ""), &warning = Look::AddNote(widgets, "");
    Look::RunAsRead(head);
    RefreshEvery(widgets, 0.5_s, [&] {
        std::string earned =
            MakeReadableNumber(TickController::TicksPerInterval(), {.compact = true, .showDecimalTens = true});
        rate.SetText(fmt::format("{} / {}s", earned, Readable(TimeChamberClock::IntervalSeconds())));
        warning.SetText(Readable(Floor(TickController::Balance())) + " --> 0");
    });
    ShowWhile(warning.object(), TickController::IsGenerationUnlocked);
    for (auto type :
         {Preload, CrystalYield, EntropyChamberPower, MetabitChamberPower, IdeaChamberPower, KnowledgeChamberPower})
        AddUpgradeButton(widgets, type);
    return widgets;
}

}   // namespace game
