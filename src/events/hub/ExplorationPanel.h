#pragma once

#include "ui/panels/UIBasePanel.h"

namespace game {

struct ContentPromoAsset;
struct LTEData;
struct LteServerData;
class UIButtonBase;

// Tells what an event or a promotion is about, and when. A live event is entered from here, by "lte_enter".
class ExplorationPanel final : public UIBasePanel {
public:
    static ExplorationPanel& Init(const LteServerData& entry, const LTEData& event);
    static ExplorationPanel& InitPromo(const ContentPromoAsset& promo);

private:
    static ExplorationPanel& Open(const std::string& title, const std::string& subtitle, const std::string& banner,
                                  const std::string& logline);
    UIButtonBase& AddComingSoon();
    void EnterEvent();
    void Join();

    engine::TimePoint start{};   // of the event
};

// Opens a panel with the credits of the running event.
void ShowCreditsEvents();

}   // namespace game
