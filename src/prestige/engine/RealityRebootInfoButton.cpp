#include "prestige/engine/RealityRebootInfoButton.h"

#include "ui/UIManager.h"
#include "ui/kit/Look.h"

namespace game {

void RealityRebootInfoButton::ShowPage(int page) {
    constexpr int LAST = 5;
    bool isFirst = page == 0, isLast = page == LAST;
    ui().ShowDecisionPanel({.headerText = isFirst ? "rr_welcome_title" : fmt::format("rr_welcome_info{}_title", page),
                            .bodyText = isFirst ? "w_reboot_re_intro" : fmt::format("rr_welcome_info{}", page),
                            .spriteURL = fmt::format("ui/welcomeBackSheet/page_{}", page),
                            .spriteHeight = 220,
                            .buttonParams = {{.color = Look::MAIN,
                                              .text = isLast ? "w_close" : "w_next",
                                              .onButtonDown =
                                                  [=] {
                                                      if (!isLast) ShowPage(page + 1);
                                                  },
                                              .closePanelOnButtonDown = true,
                                              .pushInButton = true}},
                            .pause = false,
                            .showCloseButton = true,
                            .startPoint = isFirst ? ScreenEdge::Bottom : ScreenEdge::Right,
                            .endPoint = isLast ? ScreenEdge::Bottom : ScreenEdge::Left});
}

}   // namespace game
