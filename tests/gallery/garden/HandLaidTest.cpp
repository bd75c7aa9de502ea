// The small components for scenes that are laid out by hand.

#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "gallery/garden/TileCompanions.h"
#include "gallery/garden/TreePlanter.h"
#include "gallery/garden/ViewSwitches.h"
#include "presentation/effects/materials/MaterialCacher.h"
#include "support/Stage.h"
#include "tree/camera/CameraHandler.h"
#include "tree/gardens/GameViewGarden.h"
#include "tree/gardens/InGardens.h"
#include "tree/nodes/NodeBase.h"

using namespace engine;

namespace game {
namespace {

using enum GameViewID;

// Opens the game and then its tree before each test. AddPlace needs that, because it hangs new
// objects below the object of the running GameController.
class HandLaid : public InGardens {
protected:
    HandLaid() {
        Open();
        OpenTree();
    }
    static SceneObject& AddPlace(const char* name) { return GameController::instance()->object().AddChild(name); }
};

TEST_F(HandLaid, ObjectsComeAndGoWithTheView) {
    SceneObject &sign = AddPlace("sign"), &keeper = AddPlace("keeper");
    // The component sits on the keeper and not on the sign, so it stays active while the sign is
    // hidden.
    auto& onlyInTheSoup = keeper.Add<Hide_Object_Unless_Garden>();
    onlyInTheSoup.gardenID = GARDEN_MICRO;
    onlyInTheSoup.objs = {sign};
    // Held by a Ref because the object is destroyed during the test. The Ref then turns false,
    // where a plain reference would dangle.
    Ref<SceneObject> curtain = AddPlace("curtain");
    curtain->Add<DestroyOnGameView>().destroyInGameView = {EARTH};

    // This is the garden the sign belongs to, and the curtain lists only EARTH, so both remain.
    Visit(GARDEN_MICRO);
    EXPECT_TRUE(sign.IsActive());
    EXPECT_TRUE(curtain);
    Visit(EARTH);
    EXPECT_FALSE(sign.IsActive());
    EXPECT_FALSE(curtain);
}

TEST_F(HandLaid, TheLandComesApartInTwoStages) {
    // The cast throws if Visit returns another kind of garden, which fails the test at once.
    auto& land = dynamic_cast<GameViewLandGarden&>(Visit(GARDEN_LAND));
    const SceneObject& life = *land.object().FindChild("life");
    // The first stage changes only the camera's background and leaves life standing. The second
    // one takes life away.
    land.Glitch1();
    EXPECT_EQ(GameController::camHandler->cam().background, Camera::Background::Color) << "the sky goes out";
    EXPECT_TRUE(life.IsActive());
    land.Glitch2();
    EXPECT_FALSE(life.IsActive());
}

TEST_F(HandLaid, ATileSwapsItsPartsAtTheAmountAndKeepsWhatStandsInBothSets) {
    ItemInfo& item = *"item_earth"_item;
    SceneObject& tile = item.lifeTile->object();
    SceneObject &few = tile.AddChild("few"), &many = tile.AddChild("many"), &plinth = tile.AddChild("plinth");
    auto& swap = tile.Add<ToggleGameObjectsWhenTileOwnsAmount>([&](ToggleGameObjectsWhenTileOwnsAmount& added) {
        // The plinth is in both lists and has to stay visible at each amount, so being shown wins
        // over being hidden.
        added.showGameObjects = {many, plinth};
        added.hideGameObjects = {few, plinth};
        added.minOwned = 10;
    });
    // 9 is just below minOwned and 10 equals it, so the limit itself counts as enough. Going back
    // to 0 shows that the swap also works in reverse.
    for (auto [owned, isMany] : {std::pair(9, false), {10, true}, {0, false}}) {
        item.SetOwned(owned);
        swap.Sync();
        EXPECT_EQ(many.IsActive(), isMany) << owned;
        EXPECT_EQ(few.IsActive(), !isMany) << owned;
        EXPECT_TRUE(plinth.IsActive());
    }
}

TEST_F(HandLaid, APlaceThatIsNamedByAnItemGetsItsNode) {
    SceneObject& tree = *"item_earth"_item->lifeTile->object().Parent();
    // Spawn looks the item up by the name of the object it sits on. No item has this name, so it
    // returns null and makes no node.
    EXPECT_EQ(tree.AddChild("item_unicorn").Add<InstantiateTile>().Spawn(), nullptr);
    SceneObject& place = tree.AddChild("item_dna");
    place.SetPosition({3, 4, 0});
    const NodeBase* node = place.Add<InstantiateTile>().Spawn();
    ASSERT_TRUE(node);
    // Compares addresses: the node must hold the registered item itself, not an equal copy.
    EXPECT_EQ(node->itemInfo.Get(), &*"item_dna"_item);
    EXPECT_EQ(node->object().Position(), place.Position());
}

TEST_F(HandLaid, AStartNodeIsOwnedFromTheStart) {
    ItemInfo& item = *"item_dna"_item;
    // Cleared first, so that the 1 found later can only come from the StartNode, which does its
    // work by the next frame.
    item.SetOwned(0);
    AddPlace("start").Add<StartNode>([](StartNode& start) { start.itemID = "item_dna"_id; });
    Frame();
    EXPECT_EQ(item.OwnedInt(), 1);
}

TEST_F(HandLaid, StandInsGiveWayToMaterialsThatEqualsShare) {
    // The plus turns the lambda into a plain function pointer, so each request hands the cacher
    // the same function.
    auto tint = +[](Material& copy, const Color& color) { copy.properties.Set("_Color", color); };
    GeneralMaterialCacher cachers;
    // Asking twice for one color returns the same material, while white and black get one each.
    // The check on the statue's head relies on this, since it asks for white a second time.
    auto tinted = [&](Color color) {
        return cachers.GetMaterialCacher(Material::Find("painted"), tint).GetInstancedMaterial(color);
    };
    EXPECT_NE(tinted(WHITE), tinted(BLACK));

    SceneObject& statue = AddPlace("statue");
    // The head is a child of the statue, so the fix has to reach the renderers below its own
    // object.
    MeshRenderer& head = statue.AddChild("head").Add<MeshRenderer>();
    statue.Add<FixPlaceholderMaterials>([&](FixPlaceholderMaterials& fix) { fix.matActual = {tinted(WHITE)}; });
    EXPECT_EQ(head.materials, std::vector{tinted(WHITE)});
}

using HandPlanted = Stage;

TEST_F(HandPlanted, TreesSinkIntoTheGroundOrStandAtZeroBesideIt) {
    SceneObject& wood = scene.Add("wood");
    SceneObject& hill = scene.Add("hill");
    hill.SetPosition({0, 2, 0});
    // The box is 2 high around y = 2, so its top is at 3, and it reaches from -2 to 2 along x. The
    // tree at x = 1 lands on it and sinks by 0.1 to 2.9.
    hill.Add<BoxCollider>().size = {4, 2, 4};
    SceneObject &above = wood.AddChild("above"), &beside = wood.AddChild("beside");
    above.SetPosition({1, 20, 0});
    // At x = 9 there is no ground below the tree. It keeps its x and is set to height 0.
    beside.SetPosition({9, 20, 0});
    wood.Add<TreePlanter>().DropToGround();
    EXPECT_NEAR(above.Position().y, 2.9f, 1e-4f);
    EXPECT_EQ(beside.Position(), Vector3(9, 0, 0));
}

}   // namespace
}   // namespace game
