#pragma once

#include "engine/scene/SceneObject.h"

namespace game {

struct ContentPromoAsset;
struct LTEData;
struct LteServerData;

// A card of the explorations' tab: key art, a title and a time. It is pressed by "banner " and the name of its run or
// promotion. The card of the live event also shows its rewards, the player's progress and the boost of their badges.
namespace ExplorationBanner {

engine::SceneObject& InitializeContainer(engine::SceneObject& column, const LteServerData& entry, const LTEData& event,
                                         bool isUpcoming);
engine::SceneObject& InitializePromo(engine::SceneObject& column, const ContentPromoAsset& promo);

}   // namespace ExplorationBanner

}   // namespace game
