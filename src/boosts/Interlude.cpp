/*
 * Supplies the game's own rewarded ads: a panel about one item of the tree, with a bar that fills
 * during the ad's length. Install() hands the provider to the ad controller, Create() makes the
 * ads, and Show() builds the panel and reports back through the ad's events. Reward and closing
 * are separate events, so a panel that is closed early brings no reward. The set of read items
 * steers the choice of the next subject.
 */
#include "boosts/Interlude.h"

#include "boosts/rules/ADController.h"
#include "core/GameScene.h"
#include "core/Settings.h"
#include "items/ItemInfo.h"
#include "presentation/figures/ItemModels.h"
#include "presentation/figures/UIModelPreview.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"

using namespace engine;

namespace game {

namespace {

Lasting<std::set<std::string>> readItems;   // what was read since the game was started

// Picks an item of this simulation's tree that the player has owned: one that wasn't read yet if there is any, and
// never the same twice running. For a player who has owned none, picks the first item of the tree.
const ItemInfo* PickSubject() {
    static Lasting<std::string> last;
    const ItemInfo* first = nullptr;
    std::vector<const ItemInfo*> met;
    for (const auto& [id, item] : ItemInfo::items()) {
        if (!item->IsSoldInTree() || item->origin != GameScene::Simulation() || id == *last) continue;
        bool isMet = item->OwnsAnyAmountOf() || item->didShowCutscene;
        // Once a fallback is found, further items that the player hasn't met are skipped. Items
        // without a description never qualify, so the result can be null, and the panel then shows
        // no subject.
        if ((!isMet && first) || item->Description().empty()) continue;
        if (isMet) met.push_back(item);
        else first = item;
    }
    auto known = std::ranges::partition(met, [](const ItemInfo* item) { return !readItems->contains(item->type); });
    // The partition puts unread items first. If two of five are unread, the three others are
    // dropped; if all five were read, all stay in the draw.
    if (known.begin() != met.begin()) met.erase(known.begin(), met.end());
    const ItemInfo* subject = met.empty() ? first : engine::random().Pick(met);
    if (subject) last = subject->type;
    InterludeProvider::NoteAsRead(subject);
    return subject;
}

void ShowSubject(SceneObject& body, const ItemInfo& subject) {
    AddModelPreview(body, {400, 260}, ItemModel(subject));
    Look::AddTitle(body, subject.DisplayName());
    Look::Align(Look::AddText(body, subject.Description()), TextAlign::Center);
}

class Interlude final : public Ad {
public:
    void Load() override {}
    bool IsReady() const override { return true; }

    void Show(const std::string&) override {
        auto& panel = AddPanel<UIBasePanel>(ui().GetPanelContainer(), "Interlude", 520);
        panel.dismissOnBackgroundTouch = false;
        panel.extraDarkBG = true;
        panel.enableButtonDelay = 0;
        SceneObject& body = *panel.panel;
        if (const ItemInfo* subject = PickSubject()) ShowSubject(body, *subject);
        Image& bar = Look::AddBar(body, Look::HIGHLIGHT);
        Look::Align(Look::AddNote(body, "interlude_note"), TextAlign::Center);
        Look::AddCloseButton(body, [&panel] { panel.ClosePanel(); });

        Drive(panel, InterludeProvider::LENGTH, [&bar](float way) { bar.SetFillAmount(way); })
            .InRealTime()
            .Then([self = Ref(this), &panel] {
                // The ad may be gone before its panel, and a panel that is already closing was
                // left early. Neither case raises the reward.
                if (self && !panel.IsClosing()) self->OnRewarded.Raise();
                panel.ClosePanel();
            });
        panel.onDismiss.Connect(this, [this] { OnClosed.Raise(); });
        // Reports the closing also when the panel is destroyed together with its scene, without
        // having been dismissed.
        panel.object().Add<ClosesWithScene>().interlude = this;
        OnDisplayed.Raise("interlude");
    }

private:
    struct ClosesWithScene final : Component {
        Ref<Interlude> interlude;
        void OnDestroy() override {
            if (interlude) interlude->OnClosed.Raise();
        }
    };
};

}   // namespace

std::unique_ptr<Ad> InterludeProvider::Create(Kind kind) {
    // Only rewarded ads exist here, so callers must expect null for any other kind.
    return kind == Kind::Rewarded ? std::make_unique<Interlude>() : nullptr;
}

void InterludeProvider::NoteAsRead(const ItemInfo* item) {
    if (item) readItems->insert(item->type);
}

void InterludeProvider::Install() {
    ADController& controller = ADController::instance();
    if (controller.Provider() || Setting("ads") == "none") return;
    controller.SetProvider(std::make_unique<InterludeProvider>());
}

}   // namespace game
