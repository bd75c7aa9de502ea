#pragma once

#include "authoring/rules/tree/Node.h"

namespace game::AITreeGen {

class Workbench;

// Writes a tree as the game reads it (playing/GeneratedEvent.h): "json.json", and in "icons" the pictures.
namespace Exporter {

constexpr const char *FILE_NAME = "json.json", *ICONS_FOLDER = "icons";

// False, with the reason in the journal, for a tree that can't be played; the folder is untouched then. Clearing takes
// away the icons of earlier exports, and nothing else.
bool ExportProjectToFolder(Workbench& bench, const std::filesystem::path& folder, bool doClearFolder);

// Ten units of the canvas are one of the world, where y goes upwards from the canvas's `offsetY`.
engine::Vector3 NodeToWorldSpacePoint(const NodeRecord& node, float offsetY);
engine::Vector2 WorldSpaceToNodePoint(const engine::Vector3& point);

}   // namespace Exporter

}   // namespace game::AITreeGen
