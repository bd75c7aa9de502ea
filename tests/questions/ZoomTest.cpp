// Does the camera go where the player wants it, in every view and with everything that a player can hold? And does it
// show all that lies there?

#include "core/GameController.h"
#include "engine/base/EnumNames.h"
#include "engine/canvas/Pointers.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/WorldDrawer.h"
#include "presentation/effects/materials/RealityMarble.h"
#include "support/Goods.h"
#include "support/WholeGame.h"
#include "support/looks/Sight.h"
#include "support/players/WithController.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "tree/gardens/rules/GardenTable.h"
#include "tree/nodes/NodeBase.h"

using namespace engine;

namespace game {

namespace {

class AllViews : public HoldingController<WholeGame>, public testing::WithParamInterface<SimulationOrigin> {
protected:
    void VisitEach(const std::function<void()>& look) {
        Open(GetParam());
        if (auto* loader = GameController::instance()->Get<GardenLoader>())
            for (const GardenInfo& garden : GardenTable())
                if (garden.turn > 0) loader->LoadGardenNow(garden.view);
        for (int id = 0; NameOf(GameViewID(id)) != ""; ++id) {
            if (GameViewID(id) == GameViewID::INTRO || !GameController::GetView(GameViewID(id))) continue;
            GameController::LoadView(GameViewID(id));
            Pass(0.5);
            look();
        }
    }
    // Half the height of what the picture shows, once the camera has arrived.
    static double Shown() {
        const CameraHandler& camera = *GameController::camHandler;
        return camera.GetCameraZoomTarget() * std::tan(glm::radians(camera.ZoomTarget()) / 2);
    }
    void HoldKey(Key key) {
        input().Add({.kind = InputEvent::KeyDown, .key = key});
        Pass(0.2);
        input().Add({.kind = InputEvent::KeyUp, .key = key});
        Frame();
    }
    void HoldRightStick(float up) {
        SetStick({0, up}, false);
        Pass(0.2);
        SetStick({0, 0}, false);
    }
    // Goes away first: a view may begin as near as it gets.
    static void ExpectCloser(const char* control, const std::function<void(int)>& zoom) {
        zoom(-1);
        double before = Shown();
        zoom(1);
        EXPECT_LT(Shown(), before) << control << " in " << NameOf(*GameController::currentViewID);
    }
    // Whether the form has a point in the picture; one stands for all of a mesh. `place` leads there from the object's
    // space.
    static bool ReachesIntoPicture(const Renderer& renderer, const Matrix& place) {
        auto isSeen = [&](const Vector3& point) {
            Vector4 seen = place * Vector4(point, 1);
            return std::max({std::abs(seen.x), std::abs(seen.y), seen.z}) < seen.w;
        };
        if (auto* line = dynamic_cast<const LineRenderer*>(&renderer))
            return std::ranges::any_of(line->Points(), isSeen, &LinePoint::position);
        if (auto* solid = dynamic_cast<const MeshRenderer*>(&renderer))
            return solid->mesh && !solid->mesh->vertices.empty() && isSeen(solid->mesh->vertices[0].position);
        auto* sprite = dynamic_cast<const SpriteRenderer*>(&renderer);
        return sprite && sprite->GetSprite() && isSeen({0, 0, 0});
    }
    static void ExpectNothingLeftOut(const Camera& camera) {
        Matrix toPicture = camera.Projection() * camera.View();
        for (const Renderer* renderer : Renderer::All()) {
            if (renderer->WasSeen() || !camera.Sees(renderer->object())) continue;
            EXPECT_FALSE(ReachesIntoPicture(*renderer, toPicture * renderer->object().WorldMatrix()))
                << renderer->object().name << " is left out in " << NameOf(*GameController::currentViewID);
        }
    }
};

}   // namespace

TEST_P(AllViews, ComeCloserByWheelKeysAndController) {
    VisitEach([this] {
        ExpectCloser("the wheel", [](int notches) { pointers().Wheel(screen().Center(), {0, notches}); });
        ExpectCloser("the right stick", [this](int up) { HoldRightStick(float(up)); });
        if (GetParam() == SimulationOrigin::Beyond)
            ExpectCloser("a key", [this](int way) { HoldKey(way > 0 ? Key::Equals : Key::Minus); });
    });
}

// What is dragged to the right comes along, since the camera goes to the left and looks to the right. In the solar
// garden, where the world moves past the camera, only the look tells.
TEST_P(AllViews, FollowADrag) {
    VisitEach([this] {
        const SceneObject& eye = GameController::camHandler->cam().object();
        Pass(1.5, 0.1);
        Vector3 before = eye.WorldPosition(), right = eye.WorldRotation() * Vector3(1, 0, 0);
        Vector2 place = screen().Center();
        pointers().Press(LEFT_BUTTON, place);
        for (int step = 1; step <= 10; ++step) {
            pointers().Move(LEFT_BUTTON, place + Vector2(8 * step, 0));
            Frame();
        }
        Vector3 look = eye.WorldRotation() * Vector3(0, 0, 1);
        EXPECT_LT(glm::dot(eye.WorldPosition() - before - look, right), -0.01)
            << NameOf(*GameController::currentViewID);
        pointers().Release(LEFT_BUTTON, place + Vector2(80, 0));
    });
}

// The drawer leaves out what it takes to lie beside the picture. Looks at what lies around the view, too.
TEST_P(AllViews, ShowAllThatLiesInThePicture) {
    VisitEach([this] {
        OwnOneOfEach();
        Camera& camera = GameController::camHandler->cam();
        for (Vector2 aside : {Vector2(0, 0), {1, 0}, {-1, 0}}) {
            Pass(0.2, 0.1);
            Vector2 before = std::exchange(camera.lensShift, aside);
            WorldDrawer().Collect(camera);
            ExpectNothingLeftOut(camera);
            camera.lensShift = before;
        }
    });
}

TEST_P(AllViews, ShowEachTileOfTheTree) {
    VisitEach([this] {
        std::vector<const SceneObject*> tiles;
        OwnOneOfEach();
        Pass(2, 0.1);
        for (const auto& [id, item] : ItemInfo::items())
            if (const NodeBase* tile = item->lifeTile.Get();
                tile && tile->object().Parent()->IsActiveInScene() && tile->IsKnown())
                tiles.push_back(&tile->object());
        if (!tiles.empty()) Sight().ExpectToShowEach(tiles);
        for (const SceneObject* tile : tiles)
            if (auto* marble = tile->GetInChildren<RealityMarble_SpriteLoader>())
                EXPECT_TRUE(marble->targetSprite) << "nothing is in the marble of " << tile->name;
    });
}

// A view opens as it was left, and stands still until the player moves it. Nothing near its middle is cut away.
TEST_P(AllViews, AreFoundAsTheyWereLeft) {
    VisitEach([this] {
        GameViewID view = GameController::currentViewID;
        const CameraHandler& rig = *GameController::camHandler;
        const SceneObject& eye = rig.cam().object();
        Pass(3, 0.1);
        EXPECT_LT(rig.cam().near, rig.GetCameraZoomTarget() / 2) << NameOf(view) << " cuts away what is near";
        Vector3 place = eye.WorldPosition(), ahead = eye.WorldRotation() * Vector3(0, 0, 1);
        float fov = rig.Fov(), far = glm::distance(place, rig.GetRootPosition());
        GameViewID other = view == GameViewID::TREE ? GameViewID::EARTH : GameViewID::TREE;
        if (!GameController::GetView(other)) return;
        GameController::LoadView(other);
        Pass(0.5, 0.1);
        GameController::LoadView(view);
        Pass(3, 0.1);
        EXPECT_LT(glm::distance(eye.WorldPosition(), place), 0.02f * far) << NameOf(view) << " has moved";
        EXPECT_GT(glm::dot(eye.WorldRotation() * Vector3(0, 0, 1), ahead), 0.999f) << NameOf(view) << " has turned";
        EXPECT_NEAR(rig.Fov(), fov, 0.1) << NameOf(view) << " is seen from nearer or farther";
    });
}

INSTANTIATE_TEST_SUITE_P(Of, AllViews, testing::ValuesIn(SIMULATIONS),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

}   // namespace game
