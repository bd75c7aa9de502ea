#pragma once

#include "beyond/sky/rules/SkyTable.h"

namespace game {

class CameraHandlerTarget;

// The objects of one row of the table.
struct BuiltBody {
    engine::SceneObject& root;     // named after the item; always active
    engine::SceneObject& plane;    // stands at the body's place; active while the player has the body
    CameraHandlerTarget* target;   // null for scenery
};

// Builds a body below the garden's object. The body that it circles must be there already.
BuiltBody BuildBody(engine::SceneObject& garden, const SkyTable& table, const SkyTable::Body& row);

}   // namespace game
