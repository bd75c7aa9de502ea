/*
 * Builds the menu entries for community links and answers their presses. AddLinks gives each entry
 * a reward handler and ties its press to Follow, which opens a direct link at once and shows a
 * panel for the other kinds. A search pays its reward when its panel opens, the other panels when
 * the player accepts. Invitation and Notice give a panel its closing buttons.
 */
#include "social/community/UIShowLinkPopup.h"

#include <qrencode.h>

#include "social/community/UIRewardHandler.h"
#include "social/rules/CommunityLinks.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/MenuEntry.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

namespace {

// Dark squares on white, with the margin that cameras need.
SceneObject& AddQrCode(SceneObject& parent, const std::string& url) {
    constexpr float SIZE = 200, MARGIN = 3;
    SceneObject& holder = AddRect(parent, "QR code").object();
    holder.Add<LayoutElement>().SetPreferredHeight(SIZE);
    Image& paper = AddRect(holder, "paper").PlaceAt(CENTER, {0, 0}, {SIZE, SIZE}).object().Add<Image>();
    paper.SetStyle({.radius = Look::CHIP_RADIUS});
    // Zero lets the library choose the smallest code that holds the address. The deleter frees it
    // on every way out.
    std::unique_ptr<QRcode, void (*)(QRcode*)> code(QRcode_encodeString8bit(url.c_str(), 0, QR_ECLEVEL_M), QRcode_free);
    // An address that can't be encoded leaves the white paper empty.
    if (!code) return holder;
    int width = code->width;
    // The margin is counted in squares and lies on both sides: a code 21 squares wide gets 200 /
    // 27, about 7.4 units for each.
    float unit = SIZE / (float(width) + 2 * MARGIN);
    // Only the lowest bit of a byte tells dark from light. Testing x first ends a run at the edge
    // instead of reading on into the next row.
    auto isDark = [&](int x, int y) { return x < width && (code->data[y * width + x] & 1); };
    for (int y = 0; y < width; ++y) {
        for (int x = 0; x < width; ++x) {
            // Neighbouring dark squares become one rectangle, so squares 0 to 6 make a single run
            // 7 wide. The loop then steps over the light square that ended it.
            int first = x;
            while (isDark(x, y)) ++x;
            if (x == first) continue;
            // Each run is half a unit too high, so that no seam shows between rows.
            AddRect(paper, "run")
                .PlaceAt(TOP_LEFT, Vector2(float(first) + MARGIN, -float(y) - MARGIN) * unit,
                         {float(x - first) * unit, unit + 0.5f})
                .object()
                .Add<Image>()
                .SetColor(Look::NIGHT);
        }
    }
    return holder;
}

void Follow(const CommunityLink& link, Ref<UIRewardHandler> reward) {
    using enum CommunityLink::Kind;
    std::string address = link.Address();
    if (link.kind == Direct) return void(VisitPage(address));

    // Without an address the panel gets no buttons from here, so it must show its cross.
    UIDecisionPanelParams panel{.headerText = link.Term("title"),
                                .bodyText = link.Term("text"),
                                .spriteURL = link.icon,
                                .showCloseButton = link.hasCross || address.empty(),
                                .dismissOnBackgroundTouch = !link.insists};
    if (address.empty()) return void(ui().ShowDecisionPanel(panel));
    if (link.kind == Search) {
        panel.bodyText = LocalizedUiText::Format(link.Term("text"), Utility::Verbatim(address),
                                                 Utility::Highlighted(LocalizedUiText::Get("w_game_title")));
        // This panel has no button for accepting, so showing it earns the reward.
        reward->GiveReward();
        return void(ui().ShowDecisionPanel(panel));
    }
    if (link.kind == QrCode) {
        panel.spriteURL.clear();
        // The address is copied, because the panel may build its content after this call has
        // returned.
        panel.objParams = {{.made = {"QR code", [address](SceneObject& parent) -> SceneObject& {
                                         return AddQrCode(parent, address);
                                     }}}};
    }
    // Runs long after Follow has returned, hence the copies. The entry may be gone by then, so its
    // handler is checked.
    auto accept = [reward, address] {
        if (reward) reward->GiveReward();
        VisitPage(address);
    };
    if (UIDecisionPanel* view = ui().ShowDecisionPanel(Invitation(panel, link.refusal, link.confirmation, accept)))
        reward->SpawnRewardOnView(*view);
}

}   // namespace

int AddLinks(SceneObject& list, std::string_view tab) {
    int count = 0;
    for (const CommunityLink& link : CommunityLink::All()) {
        if (link.tab != tab || !link.IsShown()) continue;
        // The entry starts without an action, since the action needs the reward handler and that
        // needs the entry's object.
        UIButtonBase& entry = AddMenuEntry(list, link.Term("title"), link.icon, nullptr);
        Ref<UIRewardHandler> reward = UIRewardHandler::AddTo(entry.object(), link.name, link.reward);
        // The link is held by reference, so the list behind All() has to outlive the menu.
        entry.onButtonDown = [&link, reward] { Follow(link, reward); };
        ++count;
    }
    return count;
}

UIDecisionPanelParams Invitation(UIDecisionPanelParams panel, const std::string& refusal,
                                 const std::string& confirmation, std::function<void()> accept) {
    // Replaces any buttons the panel had. The order matters: OKOptionIndex and SpawnRewardOnView
    // both take index 1 for the confirmation.
    panel.buttonParams = {DismissButton(refusal), AnswerButton(Look::MAIN, confirmation, std::move(accept))};
    panel.OKOptionIndex = 1;
    return panel;
}

UIDecisionPanelParams Notice(UIDecisionPanelParams panel) {
    panel.buttonParams = {DismissButton("w_ok")};
    panel.dismissOnBackgroundTouch = true;
    return panel;
}

}   // namespace game
