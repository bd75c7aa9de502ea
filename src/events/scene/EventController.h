#pragma once

#include "engine/scene/StickyEvent.h"
#include "simulations/SideController.h"

namespace engine {
struct Sprite;
}

namespace game {

class UINewLifeController;

// The controller of the scene "EventGame". What counts in an event is in rules/EventRun.h; the controller opens on the
// event's tree, plays its reveals one after the other, and leads the player home when the event is over.
class EventController final : public SideController {
public:
    EventController() : SideController(SimulationOrigin::Event) {}
    inline static engine::Ref<EventController> instance;

    enum class EventState { NOT_LOADED, RUNNING };
    EventState state = EventState::NOT_LOADED;
    inline static engine::StickyEvent<> OnReady;

    void KickOutOfEventWithMessage();
    static void KickUserOut();

    // -- Reveals (EventControllerReveals.cpp). Nothing that counts happens in them.

    // The camera turns to `yRot` in the garden, `onShown` lets the new thing appear, and a card names it. Forced, the
    // card comes without the garden. False, and nothing is called, while a badge is shown.
    bool StartGenCR(ItemInfo& info, std::function<void()> onShown, float yRot, bool forceCutscene);
    void StartExtinctionCR(ItemInfo& info, std::function<void()> onShown, float yRot);
    void StartNewKnowledgeTree(ItemInfo& info);
    void StartNewKnowledgePopup(const std::string& localizationKeyTop, const std::string& localizationKeyBottom,
                                const engine::Sprite* sprite);
    void StartBadgeCR(ItemInfo& info);
    void ShowEndingCutscene(const ItemInfo& info);   // does nothing unless this badge ends the story
    // The badge that ended the story brings its card again, and after that the ending. False for any other badge.
    bool TellEndingAgain(ItemInfo& badge);
    bool badgeCutsceneInProgress() const { return badgesToShow > 0; }

    // For gardens that do more at a reveal, or show cards of their own.
    engine::Event<ItemInfo&> OnRevealing;
    std::function<UINewLifeController&(ItemInfo&)> makeCard;

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override;

    // --- Called by nobody today

    static void NewServerEvent();   // tells that the schedule has gone on, and opens the panel of its event

private:
    std::string EventName() const override;
    void ShowStartView() override;
    void HandleTapKeys() override;
    void AnswerPurchases();
    engine::Routine TellOfEnd();

    struct NewLife {
        engine::Ref<ItemInfo> item;
        std::function<void()> onShown{};
        float yRot = 0;
        double waitTime = 1;
        bool isForced = false, showsGarden = true;
    };
    engine::Routine GenNewLife(NewLife life);
    engine::Routine NewKnowledgeTree(std::string top, std::string bottom, const engine::Sprite* sprite);
    engine::Routine BadgeNewLife(engine::Ref<ItemInfo> badge);

    void Show(engine::Routine reveal);   // once its turn has come

    int badgesToShow = 0;
};

}   // namespace game
