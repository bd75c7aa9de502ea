#include "menu/settings/Credits.h"

#include "core/Constants.h"
#include "engine/base/Text.h"
#include "engine/canvas/Pointers.h"
#include "engine/input/Input.h"
#include "engine/scene/Template.h"
#include "engine/system/Resources.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using LocalizedUiText::Get;

std::vector<CreditedWork> ReadCredits() {
    std::vector<CreditedWork> works;
    for (const DataNode& row : *resources().Data("credits")) {
        CreditedWork& work = works.emplace_back(CreditedWork{.name = row.Word(1)});
        for (const DataNode& line : row.Children()) {
            if (line.Key() == "licence") {
                work.licence = line.Word(1);
                work.licenceUrl = line.Word(2);
            } else if (line.Key() == "source") {
                work.source = line.Word(1);
            } else if (line.Key() == "changes") {
                work.changes = line.Word(1);
            } else if (line.Key() == "by") {
                for (size_t i = 1; i < line.Size(); ++i) work.authors.push_back(line.Word(i));
            } else {
                line.Report("nobody knows what this tells about a work");
            }
        }
    }
    return works;
}

std::string VersionLine() {
    std::string version = Constants::ReadableVersion();
    if (Constants::PROMO_OVERRIDE) return "PROMO - " + version;
    switch (Constants::mode()) {
        case APPLICATION_MODE::BETA: return fmt::format("BETA - {} {}", version, Constants::CheckOperatingSystemRaw());
        case APPLICATION_MODE::ALPHA:
            return fmt::format("ALPHA - {} - SPEED X{}", version, Constants::DEBUG_TIME_SCALE->ToString());
        default: break;
    }
    // The text may go on with what is new; the version is in its first line.
    std::string wording(Trim(Split(Get("w_patch_notes_details"), '\n')[0]));
    return FormatText(wording.empty() ? "Version: {0}" : wording, version);
}

namespace {

// Leads to a page outside of the game.
class Openurl final : public Component, public PointerClickHandler {
public:
    std::string url;
    void OnPointerClick(PointerEvent&) override { VisitPage(url); }
};

void AddLink(SceneObject& parent, const std::string& text, const std::string& url) {
    Label& label = Look::AddNote(parent, text);
    TextStyle style = label.Style();
    style.underline = true;
    label.SetStyle(style);
    label.object().Add<Openurl>([&](Openurl& link) { link.url = url; });
}

void AddWork(SceneObject& list, const CreditedWork& work) {
    SceneObject& column = Look::AddColumn(list, work.name, 4);
    Look::AddName(column, work.name);
    Look::AddText(column, fmt::format("{}", fmt::join(work.authors, ", ")));
    if (!work.changes.empty()) Look::AddNote(column, Format("credits_changes", work.changes));
    if (!work.source.empty()) AddLink(column, work.source, work.source);
    AddLink(column, work.licence, work.licenceUrl);
}

SceneObject& AddCredits(SceneObject& layer, const char* title, const char* opening) {
    auto& panel = AddPanel<UIBasePanel>(layer, "Credits", 520);
    SceneObject& body = *panel.panel;
    Look::AddTitle(body, title);
    SceneObject& list = Look::AddPanelList(body, "works", 18);
    Look::Align(Look::AddText(list, opening), TextAlign::Center);
    for (const CreditedWork& work : ReadCredits()) AddWork(list, work);
    OnCreditsShown.Raise(list);
    Look::AddButton(body, "w_close", Look::MAIN, [&panel] { panel.ClosePanel(); });
    return panel.object();
}

const RegisterTemplate credits("ui/CanvasCredits", [](SceneObject& layer) -> SceneObject& {
    return AddCredits(layer, "w_credits", "credits_thanks");
});
const RegisterTemplate futureCredits("ui/CanvasCreditsFuture", [](SceneObject& layer) -> SceneObject& {
    return AddCredits(layer, "credits_future_title", "credits_future");
});
const RegisterTemplate oldCredits("ui/CanvasCreditsOld", [](SceneObject& layer) -> SceneObject& {
    return AddCredits(layer, "credits_old_title", "credits_thanks");
});

}   // namespace

}   // namespace game
