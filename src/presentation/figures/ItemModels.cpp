#include "presentation/figures/ItemModels.h"

#include "engine/figures/Figure.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"

using namespace engine;

namespace game {

Template ItemModel(const ItemInfo& item) { return FindModel(ItemDefs::GetModelURL(item.type), item.icon()); }

}   // namespace game
