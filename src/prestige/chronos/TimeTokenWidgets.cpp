#include "prestige/chronos/TimeTokenWidgets.h"

#include "economy/ChronosTicks.h"
#include "economy/TimeChambers.h"
#include "prestige/engine/EngineLook.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"

using namespace engine;

namespace game {

using namespace EngineLook;
using LocalizedUiText::Format;

namespace {

// The balance. It counts up when tokens arrive, and drops at once.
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
    void SetBalance(BigNumber balance) { Get<Label>()->SetText("<sprite=106> " + Readable(balance)); }

    BigNumber target;
    Tween counting;
};

void AddUpgradeButton(SceneObject& column, ChronosUpgradeType type) {
    Look::StoreRow row = Look::AddStoreRow(column, "", "", FindInlineSprite(106));
    UIButtonBase& purchase = Look::AddButton(row.object, "token upgrade", Look::DISMISS, {});
    RefreshEvery(row.object, 1_s, [=, &purchase] {
        int level = ChronosUpgradeSystem::GetLevel(type);
        bool isPreload = type == ChronosUpgradeType::Preload;
        row.name.SetText(ChronosUpgradeSystem::GetTitle(type));
        row.note.SetText(isPreload ? Format("token_hours", level) : Format("token_factor", level, std::exp2(level)));
        purchase.SetText("<sprite=106> " + Readable(ChronosUpgradeSystem::GetCost(type, level)));
        purchase.Button()->SetInteractable(ChronosUpgradeSystem::IsUnlocked());
    });
}

}   // namespace

SceneObject& AddTimeTokenWidgets(SceneObject& column) {
    using enum ChronosUpgradeType;
    SceneObject& widgets = Look::AddColumn(column, "time tokens", 6);
    SceneObject& head = Look::AddRow(widgets, "balance");
    Stretched(Look::AddName(head, "")).object().Add<ChronosTickCurrencyHolder>();
    Label &rate = Look::AddNote(head, ""), &warning = Look::AddNote(widgets, "");
    RefreshEvery(widgets, 0.5_s, [&] {
        rate.SetText(fmt::format("{} / {}s", Readable(TickController::TicksPerInterval()),
                                 Readable(TimeChamberClock::IntervalSeconds())));
        warning.SetText(Readable(Floor(TickController::Balance())) + " --> 0");
    });
    ShowWhile(warning.object(), TickController::IsGenerationUnlocked);
    for (auto type :
         {Preload, CrystalYield, EntropyChamberPower, MetabitChamberPower, IdeaChamberPower, KnowledgeChamberPower})
        AddUpgradeButton(widgets, type);
    return widgets;
}

}   // namespace game
