/*
 * Copies a path as text, then gives the same text as the answer.
 */
#include "core/DebugAnswer.h"

#include "engine/input/Input.h"

namespace game {

void DebugAnswer::ShowPath(std::string_view what, const std::filesystem::path& path) {
    engine::SetClipboardText(path.string());
    Say("{}: {} (copied)", what, path.string());
}

}   // namespace game
