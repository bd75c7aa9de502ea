/*
 * Counts the card copies a player holds, and brings a named part of the screen into view.
 */
#pragma once

#include "items/ItemMatchers.h"
#include "support/looks/Words.h"
#include "ui/UIManager.h"
#include "ui/kit/ScrollViews.h"
#include "ui/panels/UIBasePanel.h"

// For the tests of cards and boxes.
namespace game {

inline double AllCopies() {
    double copies = 0;
    for (const ItemInfo* card : ItemInfoCacher::SelectItemsOfNodeType(NodeType::MANAGER)) copies += card->progress;
    return copies;
}

inline void ScrollTo(std::string_view name) {
    // Both lookups are dereferenced, so the part must exist and lie within a ScrollRectDashboard.
    engine::SceneObject& part = *ui().object().FindDescendant(name);
    auto& list = *part.GetInParents<ScrollRectDashboard>();
    list.SetOffset(list.OffsetOf(engine::RectOf(part)));
}

}   // namespace game
