#include "gallery/widgets/MobileResolution.h"

#include "engine/system/Preferences.h"
#include "support/Stage.h"

using namespace engine;
using namespace game;

namespace {

using Scaler = MobileResolutionScaleSystem;

struct Phone final : ScalableDisplay {
    Size native{1080, 2400}, drawn;

    Size NativeSize() const override { return native; }
    void SetResolution(Size size) override { drawn = size; }
};

using OnAPhone = Stage;

}   // namespace

TEST_F(OnAPhone, DrawsAPartOfThePixelsAndFollowsTheDisplay) {
    EXPECT_FALSE(Scaler::TrySetResolutionScalar(0.5f)) << "a desktop has no such display";
    Phone phone;
    Scaler::device = &phone;
    for (float scalar : {0.f, -1.f, 1.5f, std::nanf("")}) EXPECT_FALSE(Scaler::TrySetResolutionScalar(scalar));
    for (auto [scalar, size] : {std::pair(0.75f, Scaler::Size{810, 1800}), {0.01f, {32, 32}}, {1.f, {1080, 2400}}}) {
        EXPECT_TRUE(Scaler::TrySetResolutionScalar(scalar));
        EXPECT_EQ(phone.drawn, size) << scalar;
    }
    phone.native = {1800, 2000};
    Scaler::RefreshForDisplayChange();
    EXPECT_EQ(phone.drawn, phone.native);
}

TEST_F(OnAPhone, SavesPowerUntilThePlayerChoosesOtherwise) {
    Phone phone;
    Scaler::device = &phone;
    InitMobileResolution();
    EXPECT_EQ(phone.drawn, (Scaler::Size{810, 1800}));
    EXPECT_EQ(preferences().GetInt(PrefKey_MobileRes), 1);
    MobileResolution();
    EXPECT_EQ(phone.drawn, phone.native);
    InitMobileResolution();
    EXPECT_EQ(phone.drawn, phone.native);
}
