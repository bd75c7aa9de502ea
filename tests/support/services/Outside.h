#pragma once

#include <gmock/gmock.h>

#include "core/GameController.h"
#include "economy/Calculator.h"
#include "engine/canvas/Label.h"
#include "engine/system/Browser.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemInfo.h"
#include "online/rules/live/GlobalVars.h"
#include "support/services/Online.h"
#include "tree/camera/CameraHandler.h"

namespace game {

// The whole game with a browser and a mail program that only take notes.
class Outside : public Online {
protected:
    // Opens the game, and waits in the tree for the login and the global variables.
    void Arrive() {
        *engine::browserStandIn = [this](const std::string& url) { return opened.push_back(url), browserWorks; };
        Open();
        OpenTree();
        PassUntil([] { return BackendLogin::IsLoggedIn() && !Server::GlobalVars::vars->empty(); });
        Pass(1.5, 0.1);
    }
    void ReachDryLand() {
        // Owning the lizard leads to the achievement, but only in a later frame, hence the wait.
        ItemInfo::FindItem("item_lizard").SetOwned(1);
        PassUntil([] { return ItemInfo::FindItem("achievement_on_dry_land").OwnsAnyAmountOf(); });
    }
    void SetVariables(const Server::GlobalVars::Map& changed) {
        // merge() adds only missing keys, so the changed values win: {a: 2} over {a: 1, b: 3}
        // gives {a: 2, b: 3}. It also takes entries out of its source, which is why it gets a
        // copy.
        Server::GlobalVars::Map all = changed;
        all.merge(Server::GlobalVars::Map(*Server::GlobalVars::vars));
        Server::GlobalVars::OnGotGlobalVars(all);
        Pass(0.1);
    }
    void OpenTab(const std::string& tab) {
        ASSERT_TRUE(Tap("Settings"));
        ASSERT_TRUE(Tap("tab " + tab));
    }

    // The pointers hold only as long as their objects, so search again after frames have passed.
    template <class T>
    static std::vector<T*> Every() {
        std::vector<T*> all;
        for (const auto& scene : engine::world().Scenes()) {
            for (const auto& root : scene->Objects())
                std::ranges::copy(root->GetAllInChildren<T>(), std::back_inserter(all));
        }
        return all;
    }
    static int CountNamed(std::string_view name) {
        // Counts an object by its first component, or one with three components would count three
        // times. The others stand for an empty name, so the name asked for mustn't be empty.
        return int(std::ranges::count(Every<engine::Component>(), name, [](auto* part) {
            return part == part->object().Components()[0].get() ? std::string_view(part->object().name) : "";
        }));
    }
    // All that can be read on panels and in the world, a line each.
    static std::string Words() {
        std::string words;
        for (auto* label : Every<engine::Label>()) words += label->Text() + '\n';
        for (auto* text : Every<engine::TextRenderer>()) words += text->Text() + '\n';
        return words;
    }
    void LookAt(engine::Vector2 place) {
        // The frames afterwards let the game follow the camera to its new place.
        GameController::camHandler->PlaceAt({place, 0});
        Pass(0.5, 0.1);
    }
    static double Varadodiz() { return Calculator::bank().c; }

    std::vector<std::string> opened;
    bool browserWorks = true;
};

}   // namespace game
