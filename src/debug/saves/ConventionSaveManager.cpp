/*
 * Offers canned saves in a menu and starts the one that is picked. The folder is read once, when
 * the manager is created, into a sorted list; a name from the menu is turned into a slot of that
 * list, its file is installed as the save, and the file's name decides which scene comes next.
 * Loading by name needs the open panel, while loading by slot and AutoSetSave() don't.
 */
#include "debug/saves/ConventionSaveManager.h"

#include "core/Settings.h"
#include "debug/rules/CannedSaves.h"
#include "engine/system/Files.h"
#include "game/TransitionUI.h"
#include "save/DeleteSave.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

namespace {

const RegisterTemplate menu(
    ConventionSaveManager::CONVENTION_SAVE_MENU_RESOURCE_PATH, [](SceneObject& layer) -> SceneObject& {
        // Each name is looked up with ".gd" added, so it has to match a file in the folder
        // exactly, in upper and lower case too.
        auto offer = [](const char* text, const char* saveName) {
            return UIDecisionPanelButtonParams{.color = Look::MAIN, .text = text, .onButtonDown = [saveName] {
                                                   if (ConventionSaveManager::i)
                                                       ConventionSaveManager::i->LoadSave(saveName);
                                               }};
        };
        return MakeDecisionPanel(
                   layer, {.headerText = "save_pick_title",
                           .bodyText = "save_pick_body",
                           .buttonParams = {offer("save_pick_beginning", "newplayer"), offer("w_mesozoic", "meso"),
                                            offer("w_beyond", "beyond"), offer("save_pick_late", "lategame")},
                           .showCloseButton = true})
            .object();
    });

}   // namespace

bool ConventionSaveManager::IsWanted() { return Setting("convention_mode") == "on"; }

std::filesystem::path ConventionSaveManager::ConventionSavesFolder() {
    const std::string& name = Setting("convention_folder");
    // "Convention" is also the folder into which CannedSaveMaker writes its files for fairs.
    return CannedSaves::Folder() / (IsPlainFileName(name) ? name : "Convention");
}

void ConventionSaveManager::OnCreate() {
    i = this;
    std::error_code ignored;
    // With the error code a folder that can't be opened gives an empty range instead of an
    // exception, and the list of slots stays empty.
    for (const auto& file : std::filesystem::directory_iterator(ConventionSavesFolder(), ignored)) {
        if (file.path().extension() == ".gd") saveSlots.push_back(file.path().filename().string());
    }
    // A directory is read in no fixed order. Sorting settles which file is slot 0, the one
    // AutoSetSave() takes: of the menu's four files it is beyond.gd.
    std::ranges::sort(saveSlots);
}

// The settings lead out of the menu: they stay closed while it is there.
struct KeepsSettingsClosed : Component {
    // Held as a member, so the lock lasts as long as this component, which sits on the panel.
    Lock::Hold hold = UIManager::noOptions.Take();
};

void ConventionSaveManager::OpenConventionSaveManager() {
    if (panel) return;
    panel = ui().ShowPanel(CONVENTION_SAVE_MENU_RESOURCE_PATH).Get<UIDecisionPanel>();
    panel->object().Add<KeepsSettingsClosed>();
    // A new game begins in the dark, which lies over all other panels.
    panel->object().Add<Canvas>([](Canvas& canvas) { canvas.SetOrder(ui().Canvas().Order() + 1); });
}

// Closes both ways out, the button and a touch on the background. It acts on the open panel only,
// so it has to be called again after the menu is opened anew.
void ConventionSaveManager::HideCloseButton() {
    if (!panel) return;
    panel->closeButton->object().SetActive(false);
    panel->dismissOnBackgroundTouch = false;
}

bool ConventionSaveManager::LoadSave(std::string_view saveName) {
    if (!panel) return false;
    auto found = std::ranges::find(saveSlots, fmt::format("{}.gd", saveName));
    if (found != saveSlots.end()) return LoadSave(int(found - saveSlots.begin()));
    LogError("{} was not found in the Convention Saves folder!", saveName);
    return false;
}

bool ConventionSaveManager::Install(int saveSlot, const std::string& scene) {
    auto fail = [](const std::string& why) { return LogError("{}", why), false; };
    if (saveSlot < 0 || saveSlot >= std::ssize(saveSlots))
        return fail(fmt::format("Save slot {} is out of range!", saveSlot));
    std::filesystem::path file = ConventionSavesFolder() / saveSlots[size_t(saveSlot)];
    std::error_code ignored;
    // The list dates from OnCreate(), and the file may have gone since.
    if (!exists(file, ignored)) return fail(fmt::format("Selected Save {} does not exist!", file.string()));
    return CannedSaves::Install(file, "convention", scene);
}

bool ConventionSaveManager::LoadSave(int saveSlot) {
    // The transition is tested first, so that a second press during it doesn't install another
    // save.
    if (TransitionUI::IsUnderWay() || !Install(saveSlot, "")) return false;   // the first choice holds
    // Looks for a word anywhere in the lower-case file name; the first match below wins. "Meso.gd"
    // leads to "lte_template", while "lategame.gd" matches none of the words and goes through
    // "Loader".
    auto says = [name = ToLower(saveSlots[size_t(saveSlot)])](const char* word) {
        return name.find(word) != name.npos;
    };
    if (says("newplayer")) return DeleteSave::DeleteWithCubes();
    if (says("meso")) return TransitionUI::Load("lte_template");
    if (says("beyond")) return TransitionUI::Load("lte_beyond");
    return world().Load("Loader");
}

// Without files, slot 0 is out of range: the error is logged and the result is false.
bool ConventionSaveManager::AutoSetSave() { return Install(0, ""); }

void ShowInConventionMode::OnEnable() {
    if (allowInCannedSaveMode) return object().SetActive(false);
    // Needs a UIButtonBase on the same object. The manager is looked up at the press, so the
    // button does nothing while there is none.
    Get<UIButtonBase>()->onButtonDown = [] {
        if (ConventionSaveManager::i) ConventionSaveManager::i->OpenConventionSaveManager();
    };
}

}   // namespace game
