#include "ui/panels/VisitPage.h"

#include "engine/input/Input.h"
#include "ui/UIManager.h"

namespace game {

bool VisitPage(const std::string& url) {
    if (!url.empty() && engine::OpenUrl(url)) return true;
    ui().ShowDecisionPanel({.headerText = "link_failed_title",
                            .bodyText = "link_failed_text",
                            .buttonParams = {DismissButton("w_ok")},
                            .dismissOnBackgroundTouch = true});
    return false;
}

}   // namespace game
