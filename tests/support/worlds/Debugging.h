/*
 * Runs the whole game in debug mode and works its menu through the names of the objects on screen.
 * The mode and the folder of canned saves are set before a test opens its first scene, and again
 * at each restart. A page has to be open before its fields and lists can be found.
 */
#pragma once

#include "core/Settings.h"
#include "debug/menu/DebugMenu.h"
#include "debug/rules/CannedSaves.h"
#include "engine/canvas/DropDown.h"
#include "engine/canvas/TextField.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "items/ItemInfo.h"
#include "support/WholeGame.h"

namespace game {

// The whole game for a developer, whose canned saves lie in the test's folder.
class Debugging : public WholeGame {
protected:
    static ItemInfo& Item(std::string_view id) { return ItemInfo::FindItem(id); }

    void SetUp() override { Configure(); }
    void Configure() {
        OverrideSetting("mode", "DEBUG");
        CannedSaves::otherFolder = folder / "canned";
    }
    void Restart(std::string_view scene = "main") {
        Frame();
        Kill();
        // Comes between the kill and the opening, so that the new run already starts with these
        // settings.
        Configure();
        Open(scene);
    }

    void OpenPage(DebugPage page) {
        if (!DebugMenu::instance->IsOpen()) ASSERT_TRUE(Tap("debug"));
        ASSERT_TRUE(Tap(fmt::format("debug {}", NameOf(page))));
    }
    static void Type(std::string_view field, std::string_view text) {
        engine::FindLoadedObject(field)->Get<engine::TextField>()->SetText(text);
    }
    static engine::DropDown& List(std::string_view name) {
        return *engine::FindLoadedObject(name)->Get<engine::DropDown>();
    }
    static void Choose(std::string_view name, std::string_view option) {
        const std::vector<std::string>& options = List(name).Options();
        ASSERT_NE(std::ranges::find(options, option), options.end()) << option;
        // The list takes a position, not a text: its third option is chosen with 2.
        List(name).SetValue(int(std::ranges::find(options, option) - options.begin()));
    }

    // Passes time until a simulation stands again.
    void Settle() {
        // Lets a requested change begin first. Otherwise the condition could hold at once for the
        // simulation that is about to go.
        Pass(0.1);
        PassUntil([] {
            bool isCovered = TransitionUI::IsUnderWay() || engine::FindLoaded<Preloader>();
            return DebugMenu::instance && *Preloader::bLoadComplete && !isCovered;
        });
        Pass(0.2);
    }
};

}   // namespace game
