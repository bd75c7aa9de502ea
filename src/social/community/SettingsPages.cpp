// What stands on the tabs Community and Help of the settings.

#include "engine/render/Window.h"
#include "engine/scene/Template.h"
#include "menu/settings/ButtonToggleMenuCategory.h"
#include "online/accounts/LinkedRolesEntry.h"
#include "online/accounts/PlayerIdEntry.h"
#include "online/news/GameNewsButton.h"
#include "online/rules/news/GameNewsManager.h"
#include "online/rules/news/PatchNotesController.h"
#include "social/community/UIShowFeedbackForm.h"
#include "social/community/UIShowLinkPopup.h"
#include "social/rules/CommunityLinks.h"
#include "social/rules/Feedback.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/kit/MenuEntry.h"
#include "ui/kit/ShowGate.h"
#include "ui/kit/TabStrip.h"
#include "ui/navigation/rules/GamepadNavUtil.h"

using namespace engine;
using Tarn::Quill::Gamepad::GamepadNavUtil::IsGamepadActive;

namespace game {

namespace {

using Category = ButtonToggleMenuCategoryType;

SimpleTab& TabOf(SceneObject& list, Category category) {
    return list.GetInParents<ButtonToggleMenuCategory>(Inactive::Include)->Tab(category);
}

// Says how much the links below it still pay.
class SocialsRewardSummary final : public Component {
public:
    Ref<Label> awardHolder;

    void OnEnable() override { StartRoutine(Repeat()); }

private:
    Routine Repeat() {
        while (true) {
            int sum = CommunityLink::UnclaimedRewards();
            awardHolder->object().SetActive(sum > 0);
            awardHolder->SetText(LocalizedUiText::Format("link_rewards", fmt::format("+{}{}", sum, riduviText)));
            co_await RealTime{3_s};
        }
    }
};

// The keys, or the buttons of the controller while the player uses one.
void AddKeys(SceneObject& page) {
    auto name = [](Key key) { return LocalizedCase::CapitalizeFirstLocalized(Window::LetterOn(key)); };
    std::string moving = fmt::format("{} {} {} {}", name(Key::W), name(Key::A), name(Key::S), name(Key::D));
    const std::pair<const char*, std::string> KEYS[] = {{"keys_collect", "keys_space"},
                                                        {"keys_panel", "Tab"},
                                                        {"d_back", "Esc"},
                                                        {"keys_move", moving},
                                                        {"w_fullscreen", "F11"}};
    SceneObject& rows = Look::AddColumn(page, "keys", 4);
    for (auto [meaning, key] : KEYS) Look::AddFact(rows, meaning, key);
    ShowWhile(rows, Gates::Not(IsGamepadActive));
    ShowWhile(Template::Find("ui/settings/Controller").Make(page), IsGamepadActive);
}

const RegisterTemplate community("ui/settings/Community", [](SceneObject& list) -> SceneObject& {
    SceneObject& page = Look::AddColumn(list, "community", 10);
    AddNewsEntry(page);
    Label& summary = Look::AddNote(page, "");
    page.Add<SocialsRewardSummary>([&](SocialsRewardSummary& made) { made.awardHolder = summary; });
    bool hasLinks = AddLinks(page, "Community") > 0;
    AddLinkedRolesEntry(page);
    if (GameNewsManager* news = GameNewsManager::instance())
        TabOf(list, Category::Community).SetCount(news->GetUnreadCount());
    else if (!hasLinks) Look::Align(Look::AddNote(page, "news_elsewhere"), TextAlign::Center);
    return page;
});

const RegisterTemplate help("ui/settings/Help", [](SceneObject& list) -> SceneObject& {
    SceneObject& page = Look::AddColumn(list, "help", 10);
    SimpleTab& tab = TabOf(list, Category::Help);
    if (PatchNotesController::newVersion) tab.SetCount(1);
    UIButtonBase& notes = AddMenuEntry(page, "w_patch_notes", "ui/community/notes", [&tab] {
        ui().ShowPanel("ui/PatchNotes");
        tab.SetCount(0);
    });
    ShowWhile(*Look::AddChip(notes.object().Child(0), "w_patch_notes_new", Look::LEVEL).object().Parent(),
              [] { return bool(PatchNotesController::newVersion); });
    if (UIShowFeedbackForm::HasAnyWay())
        AddMenuEntry(page, "w_feedback", "ui/community/review", UIShowFeedbackForm::ShowFeedbackFrom);
    if (!Feedback::SupportAddress().empty())
        AddMenuEntry(page, "w_write_to_us", "ui/community/mail", [] { ui().ShowFeedbackForm(); });
    AddLinks(page, "Help");
    AddPlayerId(page);
    Look::AddNote(page, "w_help_text");
    Look::AddName(page, "purchase_quantity_hint");
    Look::AddFact(page, "purchase_quantity_round_hint", "purchase_quantity_round");
    AddKeys(page);
    return page;
});

}   // namespace

}   // namespace game
