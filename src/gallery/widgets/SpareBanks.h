#pragma once

#include "beyond/rules/Constellations.h"
#include "tree/hud/BankGroupUI.h"
#include "ui/kit/Look.h"

namespace game {

// Shows the fragments of constellations as if they were a currency. In the game their number stands at the button that
// leads to the constellations.
class BankGroupConstellation final : public engine::Component {
public:
    engine::Ref<UIBankView> constellationUI;

    static BankGroupConstellation& AddTo(engine::SceneObject& parent) {
        engine::BuildScope building;
        engine::SceneObject& group = Look::AddColumn(parent, "constellation bank", 2);
        UIBankView& view = Look::AddColumn(group, "fragments", 2).Add<UIBankView>([](UIBankView& made) {
            made.textBankAmount = Look::AddTitle(made.object(), "amount");
            made.textIncomePerSecond = Look::AddNote(made.object(), "rate");
            Look::Align(*made.textIncomePerSecond, engine::TextAlign::Center);
        });
        return group.Add<BankGroupConstellation>(
            [&view](BankGroupConstellation& made) { made.constellationUI = view; });
    }

    void OnFrame() override {
        if (constellationUI) constellationUI->UpdateDisplay(Constellations::Fragments(), 0);
    }
};

}   // namespace game
