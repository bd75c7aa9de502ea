/*
 * Decides whether the debug tools are open, and switches the objects that belong to them.
 * CheckDebug turns a passed check into the override, so that later checks succeed without reading
 * the device list, unless TurnOffDebug has blocked that.
 */
#include "debug/rules/DebugController.h"

#include "core/Constants.h"
#include "core/Settings.h"
#include "online/rules/backend/BackendLogin.h"
#include "save/SaveSystem.h"

using namespace engine;

namespace game {

bool DebugController::CheckDebugMode() {
    if (Constants::mode() == APPLICATION_MODE::DEBUG || Constants::ZUR_DEBUG_OVERRIDE) return true;
    return std::ranges::any_of(Split(Setting("debug_devices"), ','), [](const std::string& entry) {
        std::string_view listed = Trim(entry);
        // GetUniqueIdentifier gives an empty account, so an empty entry, as in "a,,b", would match
        // it on every device.
        if (listed.empty()) return false;
        auto [device, account] = GetUniqueIdentifier();
        return listed == device || listed == account;
    });
}

std::pair<std::string, std::string> DebugController::GetUniqueIdentifier() { return {BackendLogin::DeviceId(), ""}; }

void DebugController::CheckDebug() {
    if (CheckDebugMode()) EnableZurDebugOverride();
}

void DebugController::EnableZurDebugOverride() {
    if (!Constants::OVERRIDE_ZUR_DEBUG_OVERRIDE) Constants::ZUR_DEBUG_OVERRIDE = true;
}

void DebugController::TurnOffDebug() {
    // Set before the reload, so that a CheckDebug during it can't switch the override on.
    Constants::OVERRIDE_ZUR_DEBUG_OVERRIDE = true;
    SaveSystem::SaveAndLoad("Loader");
}

void DebugController::ShowDebugObjects(bool shown) {
    debugActive = shown;
    // A copy, because what is shown may register more.
    for (const Ref<SceneObject>& object : std::vector(*debugObjects)) {
        if (object) object->SetActive(shown);
    }
}

}   // namespace game
