#include "stores/rows/BuyButton.h"

#include "support/Stage.h"
#include "ui/kit/UIButtonBase.h"

using namespace engine;
using namespace game;

namespace {

using BuyButtons = Stage;

TEST_F(BuyButtons, ShowBothCurrenciesOfAPriceWhole) {
    SceneObject& row = AddRect(AddCanvas(scene, "canvas"), "row").object();
    BuyButton button = BuyButton::Add(row, "buy", [] {});
    RectOf(button.button->object()).PlaceAt(CENTER, {0, 0}, {104, 52});
    button.SetTexts("Unlock", "<sprite=0>100.00 M\n<sprite=1>71,000");
    Frame();
    EXPECT_EQ(button.price->Layout().Lines().size(), 2u);
    EXPECT_EQ(button.label->Layout().Lines().size(), 1u);
}

}   // namespace
