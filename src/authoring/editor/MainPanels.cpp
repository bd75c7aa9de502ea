#include "authoring/editor/MainPanels.h"

#include "authoring/editor/AlertWindow.h"
#include "authoring/editor/CanvasOverlays.h"
#include "authoring/rules/tree/Exporter.h"
#include "core/PlayerPrefsUtil.h"
#include "text/DateDisplay.h"

using namespace engine;

namespace game::AITreeGen {

namespace {

constexpr size_t LONGEST_PATH = 1000;

// The scale changes only when the slider is let go, or the slider would move away from under the pointer.
void AddScale(SceneObject& page) {
    Slider& slider = Look::AddSlider(page, "Size");
    slider.object().name = "ui-scale";
    slider.SetRange(56, 120, true);
    int dpi = PlayerPrefsUtil::GetInt(Preference::UI_DPI);
    slider.SetValueSilently(float(dpi < 1 ? Core::REFERENCE_DPI : dpi));
    slider.OnStateChanged.Connect([&slider, wasPressed = false](Control::State state) mutable {
        if (std::exchange(wasPressed, state == Control::State::Pressed))
            PlayerPrefsUtil::SetInt(Preference::UI_DPI, int(slider.Value()));
    });
}

void AddPreference(SceneObject& page, const char* name, const char* text, const char* key) {
    Toggle& toggle = Kit::AddSwitch(page, name, text);
    toggle.SetOnSilently(PlayerPrefsUtil::GetInt(key));
    toggle.OnChanged.Connect([key](bool isOn) { PlayerPrefsUtil::SetInt(key, isOn); });
}

TextField& AddPathField(SceneObject& parent, const char* name, const char* caption, const char* key) {
    TextField& field = Kit::AddField(parent, name, caption);
    field.maxLength = LONGEST_PATH;
    field.SetTextSilently(PlayerPrefsUtil::GetString(key));
    return field;
}

}   // namespace

// -- Settings

void SettingsPanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Settings");
    AddFolder(page);
    Look::AddLine(page);
    AddScale(page);
    AddPreference(page, "auto-save-switch-projects", "Save when switching projects",
                  Preference::AUTO_SAVE_SWITCH_PROJECTS);
    AddPreference(page, "auto-save-on-play", "Save before playing", Preference::AUTO_SAVE_ON_PLAY);
    AddPreference(page, "auto-sync-on-play", "Call the sheet before playing", Preference::AUTO_SYNC_ON_PLAY);
}

void SettingsPanel::AddFolder(SceneObject& page) {
    TextField& field = AddPathField(page, "projects-folder-path-text", "The folder that holds your projects",
                                    Preference::PROJECTS_FOLDER);
    UIButtonBase& button = Kit::AddButton(page, "projects-folder-save-button", "Use this folder", nullptr, Look::MAIN);
    button.object().SetActive(false);
    button.onButtonDown = [&] {
        PlayerPrefsUtil::SetString(Preference::PROJECTS_FOLDER, field.Text());
        button.object().SetActive(false);
        if (!Projects::HasFolder()) core().alert->ShowAlert("Folder doesn't exist", field.Text(), "Close");
    };
    field.OnChanged.Connect([&button](const std::string& path) {
        button.object().SetActive(path != PlayerPrefsUtil::GetString(Preference::PROJECTS_FOLDER));
    });
}

// -- Projects

void ProjectsPanel::Build() {
    SceneObject& page = Kit::AddPage(object(), "Projects");
    SceneObject& row = Look::AddRow(page, "new project");
    newName = &Kit::AddField(row, "new-project-name-input", "");
    newName->maxLength = 60;
    Look::SetTerm(*newName->placeholder, "Name of a new project");
    newName->OnChanged.Connect(this, [this](const std::string&) { CheckNewName(); });
    newButton = &Kit::AddButton(
        row, "new-project-button", "Create",
        [this] {
            core().SwitchProject([this, name = newName->Text()] {
                newName->SetText("");
                return bench().projects.CreateProject(name);
            });
        },
        Look::MAIN);
    newButton->Get<LayoutElement>()->SetFlexible({0, -1});
    obstacle = &Kit::AddWords(page, "obstacle", "");
    AddExport(page);
    list = &Look::AddColumn(page, "projects-scrollview", 6);
    bench().projects.OnListed.Connect(this, [this] { ShowList(); });
}

void ProjectsPanel::AddExport(SceneObject& page) {
    Foldout& foldout = Look::AddFoldout(page, "export", "Export the open project");
    SceneObject& content = *foldout.content;
    TextField& path =
        AddPathField(content, "TEMP-export-path-input", "Into this folder", Preference::TEMP_EXPORT_FOLDER_PATH_KEY);
    Toggle& clears = Kit::AddSwitch(content, "TEMP-override-local-data", "Remove older icons there");
    Kit::AddButton(content, "TEMP-export", "Export", [this, &path, &clears] {
        std::error_code none;
        bool isThere = std::filesystem::is_directory(path.Text(), none) ||
                       bench().journal.Fail("Folder doesn't exist: {}", path.Text());
        if (isThere) PlayerPrefsUtil::SetString(Preference::TEMP_EXPORT_FOLDER_PATH_KEY, path.Text());
        if (isThere && Exporter::ExportProjectToFolder(bench(), path.Text(), clears.IsOn()))
            core().overlays->SnackBarNotice("Exported");
        else core().alert->ShowAlert("Not exported", bench().journal.LastWarning(), "Close");
    });
    foldout.SetOpen(false);
}

// Before anything is typed, only a missing folder is worth a word.
void ProjectsPanel::CheckNewName() {
    std::string why = Projects::ObstacleToNew(newName->Text());
    Kit::Enable(*newButton, why.empty());
    Kit::SetOrHide(*obstacle, newName->Text().empty() && Projects::HasFolder() ? "" : why);
}

void ProjectsPanel::ShowList() {
    Kit::Empty(*list);
    for (const Projects::Project& project : bench().projects.List()) AddItem(project);
}

void ProjectsPanel::AddItem(const Projects::Project& project) {
    auto open = [this, project] {
        core().SwitchProject([this, project] { return bench().projects.OpenProject(project.name, project.legacy); });
    };
    SceneObject& face = Look::AddRowButton(*list, "project", open).object().Child(0);
    face.name = project.name;
    ImageStyle style = Look::RowGlass();
    bool isOpened = project.name == bench().projects.CurrentName();
    if (isOpened) style.border = Look::HIGHLIGHT;
    face.Get<Image>()->SetStyle(style);

    SceneObject& words = Look::AddColumn(face, "words", 0);
    Kit::AddOneLine(words, "project-name", Look::NAME_SIZE, isOpened ? Look::HIGHLIGHT : Look::TEXT)
        .SetText(project.name);
    Kit::AddOneLine(words, "date-edited", 12, Look::NOTE)
        .SetText("Edited " + DateDisplay::DateAndTime(project.dateEdited, "en"));
    Kit::AddOneLine(words, "date-created", 12, Look::NOTE)
        .SetText("Created " + DateDisplay::DateAndTime(project.dateCreated, "en"));
    if (project.legacy) Kit::AddWords(face, "meta-legacy", "Legacy");
}

// -- The log

void Logger::Build() {
    SceneObject& page = Kit::AddPage(object(), "Log");
    clearButton = &Kit::AddButton(page, "clear", "Clear", [this] {
                       Kit::Empty(*list);
                       clearButton->SetActive(false);
                   }).object();
    clearButton->SetActive(false);
    list = &Look::AddColumn(page, "logs-scrollview", 8);
    bench().journal.OnLine.Connect(this, [this](const std::string& text) { Log(text); });
}

void Logger::Log(const std::string& text) {
    SceneObject& line = AddRect(*list, "log line").object();
    line.Add<PileLayout>();
    TextField& field = line.Add<TextField>([&](TextField& created) {
        created.label = Kit::AddWords(line, "text", "", Look::TEXT);
        created.hasLines = true;
        created.maxLength = text.size();
    });
    field.SetTextSilently(text);
    // The log can't be edited.
    field.OnChanged.Connect([&field, text](const std::string&) { field.SetTextSilently(text); });
    clearButton->SetActive(true);
}

}   // namespace game::AITreeGen
