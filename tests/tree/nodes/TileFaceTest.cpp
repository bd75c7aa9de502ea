#include "tree/nodes/TileFace.h"

#include "engine/base/EnumNames.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Shape.h"
#include "support/Stage.h"
#include "support/looks/ShapesOf.h"

using namespace engine;
using namespace game;

namespace {

class TileFaces : public Stage {
protected:
    // All colours from below to above.
    std::string LookOf(const TileFace::Content& content) {
        std::string look;
        for (const Shape& shape : ShapesOf(TileFace::AddTo(scene.Add("tile"), content)))
            for (Color32 color : {shape.color, shape.bottom, shape.border, shape.glow})
                look += fmt::format("{:08x} ", color.value);
        return look;
    }
};

}   // namespace

TEST_F(TileFaces, TellEachStateFromAllOthers) {
    using enum TileState;
    const Sprite icon;
    for (bool isGenerator : {false, true}) {
        std::map<std::string, std::string> looks;
        for (auto [state, canPay] : {std::pair(ToCome, false),
                                     {BehindLevel, false},
                                     {BehindLevel, true},
                                     {NotYet, false},
                                     {CanBeBought, true},
                                     {Owned, false},
                                     {Owned, true},
                                     {Complete, false}}) {
            std::string name = fmt::format("{}{}", NameOf(state), canPay ? ", to be paid" : "");
            std::string look =
                LookOf({.state = state, .canPay = canPay, .icon = &icon, .age = WHITE, .isGenerator = isGenerator});
            EXPECT_EQ(looks.try_emplace(look, name).first->second, name) << "look the same";
        }
    }
}
