#pragma once

#include "core/InitializationTracker.h"
#include "engine/base/Lasting.h"
#include "engine/base/Lock.h"
#include "engine/canvas/Canvas.h"
#include "ui/hud/HudState.h"
#include "ui/kit/GameOrientation.h"
#include "ui/panels/UIDecisionPanelParams.h"

namespace engine {
class Image;
class Label;
}   // namespace engine

namespace game {

class CameraReticule;
class HudBase;
class HudCanvasGroupController;
class ItemInfo;
class UIDecisionPanel;
class UIManager;
class UIPopupManager;
enum class CurrencyType : int;

// Blocks the player's input while a sequence runs. When the last hold ends, input is free again, unless somebody has
// blocked or freed it since that hold began.
class InputHold {
public:
    InputHold() = default;
    InputHold(InputHold&& other) = default;
    InputHold& operator=(InputHold other) noexcept {
        std::swap(root, other.root);
        return *this;
    }
    ~InputHold() { End(); }
    void End();

private:
    friend class UIManager;
    explicit InputHold(UIManager& root);
    engine::Ref<UIManager> root;
};

// Keeps the HUD away for a show. When the last hold ends, the HUD comes back as it was, unless somebody else has set it
// since.
class HudHold {
public:
    HudHold() = default;
    HudHold(HudHold&& other) = default;
    HudHold& operator=(HudHold other) noexcept {
        std::swap(hud, other.hud);
        std::swap(show, other.show);
        return *this;
    }
    ~HudHold() { End(); }
    void End();
    explicit operator bool() const { return bool(show); }

private:
    friend class UIManager;
    explicit HudHold(HudBase* hud);
    engine::Ref<HudBase> hud;
    engine::Lock::Hold show;
};

// The root of everything that stands on the screen of a scene: the HUD, the layer of panels, and what lies over both.
// All rooms ask it for panels, and for the player's attention.
class UIManager : public engine::Component, public Quill::Util::IInit {
public:
    // --- Parts. A part that the scene doesn't have is null.

    engine::Ref<HudBase> hud;
    engine::Ref<HudCanvasGroupController> hudCanvasGroup, panelCanvasGroup;
    engine::Ref<UIPopupManager> Popups;          // floats over the game
    engine::Ref<engine::SceneObject> belowHud;   // holds marks in the world
    engine::Ref<CameraReticule> reticule;        // one of the marks below the HUD
    // These lie over the whole screen, for whoever wants to darken or colour it. They are transparent until then.
    engine::Ref<engine::Image> vignette, fakeBloom, levelUpVignette, black;

    engine::Canvas& Canvas() const { return *Get<engine::Canvas>(); }
    // The parent of the panels, the newest on top.
    engine::SceneObject& GetPanelContainer() const;
    // Finds a part by its type, hidden or not; null if this scene has no such part.
    template <class T>
    T* Find() const {
        return object().GetInChildren<T>(engine::Inactive::Include);
    }

    void Init() override;
    void Cleanup() override;

    // --- Questions and announcements

    UIDecisionPanel* ShowDecisionPanel(const UIDecisionPanelParams& param);
    UIDecisionPanel* ShowFullScreenPanel(const UIDecisionPanelParams& param);
    // Shows a panel with one button. If the button has an action, the caller closes the panel.
    UIDecisionPanel* ShowDecisionPanel(const std::string& bodyText, const std::string& buttonText,
                                       const std::string& spriteURL = "", std::function<void()> onButtonDown = {});
    // Announces something that is worth a look. The achievements' room shows it, if there is a HUD and the item has a
    // tile, and tells by `onNotification` that it did.
    static void ShowNote(ItemInfo& item) { OnNoteWanted.Raise(item); }
    inline static engine::Event<ItemInfo&> OnNoteWanted, onNotification;
    // Opens a panel by its resource path, such as "ui/UIStatPanel".
    engine::SceneObject& ShowPanel(std::string_view path);
    void ShowOptions();
    inline static engine::Lock noOptions;   // held while something else has to be answered first
    void ShowCredits() { ShowPanel("ui/CanvasCredits"); }
    void ShowCreditsFuture() { ShowPanel("ui/CanvasCreditsFuture"); }
    void ShowCreditsOld() { ShowPanel("ui/CanvasCreditsOld"); }
    void ShowFeedbackForm() { ShowPanel("ui/UIFeedback"); }
    void ShowAchievements() { ShowPanel("ui/UIAchievement"); }
    void ShowAdTerms() { ShowPanel("ui/CanvasPublicPolicyOptions"); }

    // --- These lead the player to where something can be bought or found. Each function raises the event below it, and
    // the room that has the thing shows it.

    // Opens the Varadodiz shop on a page and, if one is given, at an artifact.
    void ShowStorePopup(int tab = 0, ItemInfo* info = nullptr) { OnShopWanted.Raise(tab, info); }
    inline static engine::Event<int, ItemInfo*> OnShopWanted;
    // Opens the shop's first page, where Varadodiz are earned. With `scrollToShop` the shop is open already.
    void GoToRiduviShop(bool scrollToShop = false) { OnSynthesizerWanted.Raise(scrollToShop); }
    inline static engine::Event<bool> OnSynthesizerWanted;
    void ShowNotEnoughVaradodizPopup(bool scrollToShop = false);
    void ShowNotEnoughSciencePopup();
    // Opens the dashboard's boosts for science, and the shop for any other currency.
    void ShowStoreBoostTab(CurrencyType currencyType);
    inline static engine::Event<> OnScienceWanted;
    // Scrolls the dashboard to a generator or a research, if the player has it open.
    void ShowGeneratorInDash(std::string_view itemID) { OnRowWanted.Raise(itemID); }
    inline static engine::Event<std::string_view> OnRowWanted;
    // Puts the camera on the tile that is suggested next.
    void ShowNextUnlock() { OnNextUnlockWanted.Raise(); }
    inline static engine::Event<> OnNextUnlockWanted;
    // Opens the page of statistics in the reality engine.
    void ShowStats() { OnStatsWanted.Raise(); }
    inline static engine::Event<> OnStatsWanted;

    // Pictures that a scene shows beside some of its items. Other items have none.
    std::map<std::string, const engine::Sprite*, std::less<>> relatedItemSprites;
    const engine::Sprite* GetRelatedItemSprite(const ItemInfo& info) const;

    // --- Input. The last call wins; sequences use a hold instead.

    [[nodiscard]] InputHold HoldInput();
    void DisableUIInput();
    // In real time; if input is blocked again meanwhile, it stays blocked.
    void DisableUIInput(engine::Duration duration);
    void EnableUIInput();
    int InputVersion() const { return inputVersion; }               // grows with every call that blocks or frees input
    inline static engine::Lasting<bool> IsInputEnabled = false;     // false until a scene has started
    inline static engine::Lasting<bool> bBackButtonActive = true;   // whether the back key does anything
    inline static engine::Event<bool> OnInputSet;   // raised when input is freed or blocked, also when it was so before

    [[nodiscard]] HudHold HideHud();

    // --- A blocker over everything, with a message at the bottom

    inline static engine::Event<> onModalClicked;
    void SetModal(bool value, const std::string& modalText = "", bool isPurchase = false);
    void ShowBottomMessage(const std::string& modalText);
    void HideBottomMessage();
    int ModalVersion() const { return modalVersion; }   // grows with every call of SetModal

    void LevelUpFlash(engine::Duration dur, const engine::Color& color);

    // --- The window's shape

    // The first is raised whenever a layout is applied, also the same one anew; the second after each change of the
    // window's size; the third with the room that layouts may count on.
    inline static engine::Event<GameOrientation> OnOrientationChanged, OnResolutionChanged;
    inline static engine::Event<engine::Vector2> OnReferenceResolutionChanged;
    static GameOrientation Orientation() { return orientation; }
    static bool Detect_IsLandscape();
    engine::Vector2 ReferenceResolution() const { return referenceResolution; }
    // The largest size of something that lies over the world, along the side with more room.
    float MaxOverlaySize() const;

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    // --- Other scenes. Each raises `OnDeparture`, and game/Departures.cpp changes the screen within the next seconds.

    struct Departure {
        std::string scene;
        // Whether the player leaves a game that goes on: the game is saved first, and remembers where its tree stood.
        bool savesFirst = true;
        bool blocksInput = false;        // the player's input is blocked until the other scene is there
        bool waitForComplete = false;    // the other scene stays covered until it is complete
        std::string heading{}, text{};   // the heading takes the place of the scene's own; the text stands below it
    };
    inline static engine::Event<const Departure&> OnDeparture;

    static void EnterLteScene();
    static void EnterBeyond();
    static void EnterExplore();
    static void EnterLoungeScene();
    static void ExitCurrentSceneAndLoadMain();
    static void ExitLoadingTesting();   // doesn't wait for the tree, to see how it loads
    static void RebootWorld();
    static void StartupWorld(const std::string& subTextStr);   // starts the main simulation after a reboot
    static void ShowLegacyProtocolTransition(const std::string& headerString, const std::string& subTextStr);
    static void LoadSceneGeneric(const std::string& sceneName);
    // Loads an event anew behind the screen that shows its next challenge level.
    static void LoadEnhanceSimulation(const std::string& sceneName) { OnEnhancement.Raise(sceneName); }
    inline static engine::Event<const std::string&> OnEnhancement;

private:
    void ShowSaveNotice();
    void SetInput(bool enabled);
    void RefreshScreenLayout(int width, int height, const engine::Rect& safeArea);
    void UpdateReferenceResolution(int width, int height);
    void ApplyLayout();

    inline static engine::Lasting<GameOrientation> orientation = GameOrientation::Unset;

    Quill::Util::InitializationTracker initTracker;
    int inputVersion = 0;
    friend class InputHold;
    int inputHolds = 0, versionOfLastHold = 0;
    int modalVersion = 0;
    engine::Tween disableInputTween, flashing;
    std::vector<engine::Ref<engine::Component>> blockedCameras;

    int lastScreenWidth = 0, lastScreenHeight = 0;
    engine::Rect lastSafeArea;
    engine::Vector2 referenceResolution{1000, 400};

    friend UIManager& BuildUI(engine::Scene&);
    engine::Ref<engine::SceneObject> modalBG, purchaseModal;
    engine::Ref<engine::Label> bottomMessageLabel;
};

// Puts a root into a scene, with all its layers and a HUD that is still empty: see BuildHud.
UIManager& BuildUI(engine::Scene& scene);

// The root of the running scene. A scene without a root gets one without a HUD: sequences run in any scene.
UIManager& ui();

}   // namespace game
