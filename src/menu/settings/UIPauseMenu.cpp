#include "menu/settings/UIPauseMenu.h"

#include "core/GameController.h"
#include "core/PlayerPrefsUtil.h"
#include "core/Room.h"
#include "engine/scene/Template.h"
#include "game/MemoryPressure.h"
#include "game/ResolutionSystem.h"
#include "menu/saves/UISaveManager.h"
#include "menu/settings/ButtonToggleMenuCategory.h"
#include "menu/settings/Credits.h"
#include "menu/settings/VolumeSettings.h"
#include "presentation/UIQualitySettings.h"
#include "presentation/audio/AudioController.h"
#include "save/DeleteSave.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "text/StartupLanguage.h"
#include "text/TextSettings.h"
#include "tree/hud/Hud.h"
#include "ui/UIManager.h"
#include "ui/hud/HudDragHandles.h"
#include "ui/kit/Look.h"
#include "ui/kit/ScrollViews.h"
#include "ui/kit/SmallWidgets.h"

using namespace engine;

namespace game {

using LocalizedUiText::Get;
using QualityLevel = UIQualitySettings::QualityLevel;

namespace {

// A setting with a few answers. Its texts follow the language. The answer that it shows follows the window, which
// players also change by other means.
class Choice final : public Component {
public:
    std::function<std::vector<std::string>()> options;
    std::function<int()> current;
    std::function<void(int)> choose;

    void OnCreate() override {
        Get<DropDown>()->OnChanged.Connect(this, [this](int chosen) { choose(chosen); });
        localization().OnLanguageChanged.Connect(this, [this] { Refresh(); });
        ResolutionSystem::Listeners.Connect(this, [this] { Refresh(); });
        Refresh();
    }

private:
    void Refresh() {
        Get<DropDown>()->SetOptions(options());
        Get<DropDown>()->SetValueSilently(current());
    }
};

DropDown& AddChoice(SceneObject& list, const char* name, std::function<std::vector<std::string>()> options,
                    std::function<int()> current, std::function<void(int)> choose) {
    DropDown& dropDown = Look::AddDropDown(list, name);
    dropDown.object().Add<Choice>([&](Choice& choice) {
        choice.options = std::move(options);
        choice.current = std::move(current);
        choice.choose = std::move(choose);
    });
    return dropDown;
}

template <class List, class Value>
int IndexIn(const List& list, const Value& value) {
    auto found = std::ranges::find(list, value);
    return found == std::end(list) ? 0 : int(found - std::begin(list));
}

// --- Texts

void AddTexts(SceneObject& list) {
    DropDown& languages = AddChoice(
        list, "settings_language",
        [] {
            std::vector<std::string> names;
            for (const auto& language : Localization::TranslatedLanguages()) names.push_back(language.ownName);
            return names;
        },
        [] {
            auto offered = Localization::TranslatedLanguages();
            auto found = std::ranges::find(offered, localization().Code(), &Localization::Language::code);
            return found == offered.end() ? 0 : int(found - offered.begin());
        },
        [](int chosen) { ChooseLanguage(Localization::TranslatedLanguages()[size_t(chosen)]); });
    // The names of the languages bring in the fonts of all scripts, so a sweep follows when the list closes.
    languages.makeList = [makeList = languages.makeList](SceneObject& layer) -> SceneObject& {
        SceneObject& names = makeList(layer);
        names.name = "languages";
        names.Add<SweepOnDestroy>();
        return names;
    };
    AddChoice(
        list, "settings_numbers",
        [] {
            using enum NumberNotation;
            return std::vector{SampleOf(Normal), SampleOf(Scientific), SampleOf(Custom)};
        },
        [] { return int(CurrentNotation()); }, [](int chosen) { SetNotation(NumberNotation(chosen)); });
}

// --- Picture

constexpr std::array FRAME_CAPS = {0, 30, 60, 90, 120, 144, 240};

// The window may have a size that the list doesn't offer.
std::vector<ResolutionSystem::Size> WindowSizes() {
    auto sizes = ResolutionSystem::GetAvailableResolutions();
    auto now = ResolutionSystem::GetActiveResolution();
    if (std::ranges::find(sizes, now) == sizes.end()) sizes.insert(sizes.begin(), now);
    return sizes;
}

void AddPicture(SceneObject& list) {
    AddChoice(
        list, "settings_quality",
        [] {
            return std::vector{Get("settings_quality_high"), Get("settings_quality_mid"),
                               Get("settings_quality_power_save")};
        },
        [] { return int(UIQualitySettings::CurrentQualityLevel()); },
        [](int chosen) { UIQualitySettings::SetGraphicsQuality(QualityLevel(chosen)); });
    AddChoice(
        list, "settings_frames",
        [] {
            std::vector<std::string> caps;
            for (int cap : FRAME_CAPS) caps.push_back(cap == 0 ? Get("settings_frames_auto") : std::to_string(cap));
            return caps;
        },
        [] { return IndexIn(FRAME_CAPS, UIQualitySettings::FrameCap()); },
        [](int chosen) { UIQualitySettings::SetFrameCap(FRAME_CAPS[size_t(chosen)]); });
    AddChoice(
        list, "settings_window",
        [] {
            std::vector<std::string> names;
            for (ResolutionSystem::Size size : WindowSizes()) names.push_back(ResolutionSystem::FormatResolution(size));
            return names;
        },
        [] { return IndexIn(WindowSizes(), ResolutionSystem::GetActiveResolution()); },
        [](int chosen) {
            auto sizes = WindowSizes();   // fewer than the list shows, if a display has gone meanwhile
            if (size_t(chosen) >= sizes.size()) return LogError("Invalid Resolution index!: {}", chosen);
            ResolutionSystem::SetResolution(sizes[size_t(chosen)]);
        });
    Toggle& fullScreen = Look::AddToggle(list, "w_fullscreen");
    fullScreen.SetOnSilently(ResolutionSystem::GetIsFullscreen());
    fullScreen.OnChanged.Connect(&fullScreen, [](bool full) { ResolutionSystem::SetFullscreenMode(full); });
    ResolutionSystem::Listeners.Connect(
        &fullScreen, [&fullScreen] { fullScreen.SetOnSilently(ResolutionSystem::GetIsFullscreen()); });
}

// --- Buttons that lead elsewhere

SceneObject& AddButtonRow(SceneObject& list) {
    SceneObject& row = Look::AddRow(list, "buttons", 14);
    row.Get<HorizontalLayout>()->SetSizes(StackLayout::Sizes::Stretched, StackLayout::Sizes::Preferred);
    return row;
}

// Adds a button that takes half of its row.
void AddWay(SceneObject& row, const char* name, const Color& color, std::function<void()> action) {
    Look::AddButton(row, name, color, std::move(action)).object().Get<LayoutElement>()->SetPreferredWidth(0);
}

void AddOthers(SceneObject& list) {
    Look::AddButton(list, "w_credits", Look::DISMISS, [] { ui().ShowCredits(); });
    UISaveManager::AddTo(list);
}

// Puts the settings first and the buttons that lead elsewhere last, whatever room they come from.
void PutButtonsLast(SceneObject& list) {
    std::vector<SceneObject*> buttons;
    for (const auto& row : list.Children()) {
        if (row->Get<UIButtonBase>()) buttons.push_back(row.get());
    }
    for (SceneObject* button : buttons) button->MoveToFront();
}

const RegisterTemplate menu("ui/CanvasPause", [](SceneObject& layer) -> SceneObject& {
    constexpr float WIDTH = 430, EDGE = 16;
    auto& panel = AddPanel<UIPauseMenu>(layer, "Settings menu", WIDTH);
    SceneObject& body = *panel.panel;
    // The menu comes all the way from the right edge of the window, and stays there.
    RectOf(*body.Parent()).SetPivot(RIGHT).Fill(Margins::All(EDGE));
    RectOf(body).SetAnchors(RIGHT).SetPivot(RIGHT).SetAnchoredPosition({0, 0});
    panel.slideDistance = WIDTH + EDGE;
    body.Add<PauseSlidePanel>([&](PauseSlidePanel& drag) {
        drag.panel = RectOf(body);
        drag.close = [&panel] { panel.ClosePanel(); };
        drag.slideBack = [&panel] { panel.LoadAnim(); };
    });
    Look::AddTitle(body, "w_settings");
    Label& version = Look::AddNote(body, VersionLine());
    Look::Align(version, TextAlign::Center);
    localization().OnLanguageChanged.Connect(&version, [&version] { Look::SetTerm(version, VersionLine()); });
    SceneObject& list = ButtonToggleMenuCategory::AddTo(body);
    AddVolumeSettings(list);
    Look::AddLine(list);
    AddTexts(list);
    Look::AddLine(list);
    AddPicture(list);
    Look::AddLine(list);
    Rooms::Call(&Room::addToSettings, list);
    AddOthers(list);
    PutButtonsLast(list);
    SceneObject& waysOut = AddButtonRow(body);
    AddWay(waysOut, "w_exit", Look::DISMISS, [] { GameController::ShowExitGame(); });
    AddWay(waysOut, "w_close", Look::MAIN, [&panel] { panel.ClosePanel(); });
    return panel.object();
});

}   // namespace

void UIPauseMenu::OnCreate() {
    lastInstance = this;
    startPoint = endPoint = ScreenEdge::Right;
    loadEase = InOutExpo;
    unloadEase = OutExpo;
    extraDarkBG = true;
    enableButtonDelay = 0.5f;
    openSfx = "pause"_sound;
    closeSfx = "unpause"_sound;
    UIBasePanel::OnCreate();
}

void UIPauseMenu::LoadAnim() {
    if (IsClosing()) return;   // a key has closed the menu during the drag
    AudioController::getSingleton().PlaySfx(openSfx);
    MoveAnchoredXTo(RectOf(*panel), 0, SharedAnimations::DefaultAnimDuration).Ease(loadEase).InRealTime();
}

// A drag may have brought the menu part of its way out already.
void UIPauseMenu::ClosePanel() {
    constexpr float OUTSIDE = 350;
    slideDistance = OUTSIDE - RectOf(*panel).AnchoredPosition().x;
    UIBasePanel::ClosePanel();
    PlayerPrefsUtil::SaveSoon();   // what was set lasts, even if the game is killed a moment later
}

void UIPauseMenu::SetCommunityTabActve() {
    panel->Get<ButtonToggleMenuCategory>()->ButtonPress(ButtonToggleMenuCategoryType::Community);
}

void UIOptionsButton::OnCreate() {
    UIToggleButton& button =
        Look::AddPlaceButton(object(), "Settings", FindSprite("ui/icons/settings"), [] { ui().ShowOptions(); });
    AddHoverName(button.object(), "w_settings");
}

// Starting over empties the preferences, and the new game begins with the usual settings at once.
static void ForgetSettings() {
    AudioController::getSingleton().LoadPreferences();
    UIQualitySettings::Init();
    ScrollPreferencesSystem::SetCurrentScrollRate(ScrollPreferencesSystem::DefaultScrollRate);
    // English, unless the game speaks the computer's language.
    if (!PlayerPickedLanguage()) localization().SetLanguage("en");
    if (!StartupLanguage::ApplyDeviceLocale()) StartupLanguage::ApplySystemLanguage();
}

static const RegisterRoom settingsRoom(
    "settings", {.open = [](const Mortal& run) { DeleteSave::OnDeleted.Connect(&run, ForgetSettings); },
                 .addToHud = [](Hud& hud) { hud.views->Add<UIOptionsButton>(); }});

void UIPauseMenu::OnStart() {
    UIBasePanel::OnStart();
    if (!std::exchange(*scrollToBottomOnOpen, false)) return;
    if (auto* list = object().GetInChildren<ScrollView>()) list->SetNormalizedPosition({0, 0});
}

}   // namespace game
