#pragma once

#include "beyond/sky/rules/SkyTable.h"

namespace game {

class CameraHandlerTarget;

// The objects of one row of the table.
struct BuiltBody {
    engine::SceneObject& root;     // named after the item; always active
    engine::SceneObject& plane;    // is where the body is, while the player has it
    CameraHandlerTarget* target;   // scenery has none
};

// Below the garden's object, in which its parent must be already.
BuiltBody BuildBody(engine::SceneObject& garden, const SkyTable& table, const SkyTable::Body& row);

}   // namespace game
