#pragma once

#include "engine/scene/Component.h"

namespace game {

class UIDecisionPanel;

// For a machine at a fair, with the setting "convention_mode on": a visitor picks one of four games to begin with.
class ConventionSaveManager final : public engine::Component {
public:
    static constexpr const char* CONVENTION_SAVE_MENU_RESOURCE_PATH = "ui/ConventionSaveMenu";

    inline static engine::Ref<ConventionSaveManager> i;   // none while the mode is off
    static bool IsWanted();
    static std::filesystem::path ConventionSavesFolder();   // the setting "convention_folder" names it

    std::vector<std::string> saveSlots;   // the files in that folder

    void OpenConventionSaveManager();
    void HideCloseButton();   // the visitor has to pick a game
    static bool IsPanelActive() { return i && i->panel; }

    // The file's name says where the game goes on: "newplayer" begins anew, "meso" and "beyond" lead there.
    bool LoadSave(std::string_view saveName);   // without ".gd"; only while the menu is open
    bool LoadSave(int saveSlot);
    bool AutoSetSave();   // restores the first of the files, for the next scene

    void OnCreate() override;

private:
    bool Install(int saveSlot, const std::string& scene);

    engine::Ref<UIDecisionPanel> panel;
};

// A button that opens the menu of a ConventionSaveManager. It only shows with `allowInCannedSaveMode` off.
class ShowInConventionMode final : public engine::Component {
public:
    bool allowInCannedSaveMode = true;

    void OnEnable() override;
};

}   // namespace game
