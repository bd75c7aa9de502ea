#include "events/captions/EventCaption.h"

#include "engine/base/EnumNames.h"
#include "engine/system/DataFile.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "events/rules/EventFolders.h"
#include "events/rules/EventRun.h"
#include "text/CurrencyTexts.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// The currency of the event that a word such as "2" numbers, counted from 0; none for any other word.
static std::optional<size_t> CurrencyNumbered(const std::string& word) {
    bool isOne = word.size() == 1 && word[0] >= '1' && word[0] - '1' < EventRun::GetEventCurrencyCount();
    return isOne ? std::optional<size_t>(word[0] - '1') : std::nullopt;
}

static std::string IconText(const std::string& icon) {
    if (std::optional<size_t> currency = CurrencyNumbered(icon))
        return GetCurrencyIconText(EventRun::Currencies()[*currency].type);
    return icon.empty() ? "" : fmt::format("<sprite name={}>", icon);
}

CaptionRow CaptionRow::Read(const DataNode& head) {
    CaptionRow row;
    for (const DataNode& line : head.Children()) {
        if (std::optional<Kind> kind = MemberNamed<Kind>(line.Key())) {
            row.kind = *kind;
            row.words = kind == Kind::Push ? Words{.icon = line.Word(1)} : Words{line.Word(1), line.Word(2)};
        } else if (line.Key() == "offset") {
            row.separatedOffset = {0, line.Number(1), 0};
            row.offsetMinimumLines = line.Int(2, 1);
        } else if (line.Key() == "switch") {
            if (!ItemInfo::FindItemOrNull(line.Word(1))) line.Report("the event has no such item");
            row.switches.push_back({line.Word(1), {line.Word(2), line.Word(3)}});
        } else if (line.Key() == "size") row.iconSize = line.Int(1);
        else if (line.Key() == "bold") row.bold = true;
        else line.Report("a caption has no such line");
    }
    return row;
}

std::optional<CaptionRow> CaptionRow::Named(const std::string& name) {
    const LTEData& event = *EventRun::Playing();
    if (auto path = MasterLtEDatabase::FolderOf(event.LTE_Name) / "captions.txt"; exists(path)) {
        for (const DataNode& head : DataFile::Load(path))
            if (head.Word(1) == name) return Read(head);
    }
    std::optional<size_t> currency = CurrencyNumbered(name);
    if (!currency) return {};
    return CaptionRow{.words = {event.currencyKeys[*currency], name}, .bold = true};
}

SceneObject& EventCaption::AddTo(SceneObject& parent, CaptionRow row, float height, Vector2 room) {
    constexpr float POINTS = 60;   // the sizes of icons count in these units, too
    SceneObject& object = parent.AddChild("caption");
    SceneObject& words = object.AddChild("words");
    words.SetScale(height / POINTS);
    TextRenderer& label = words.Add<TextRenderer>();
    label.SetStyle({.font = Font::Find("Quicksand"),
                    .size = POINTS,
                    .color = Look::TEXT,
                    .outline = Look::NIGHT,   // some gardens are as bright as the caption's words
                    .outlineWidth = POINTS * 0.02f,
                    .glow = Look::NIGHT.WithAlpha(0.8f),
                    .glowWidth = POINTS * 0.2f,
                    .bold = true,
                    .align = TextAlign::Center});
    label.SetBox({{-room.x / 2, -room.y}, {room.x / 2, 0}});
    object.Add<EventCaption>([&](EventCaption& caption) {
        caption.row = std::move(row);
        caption.label = &label;
    });
    return object;
}

void EventCaption::OnCreate() {
    localization().OnLanguageChanged.Connect(this, [this] { InitText(); });
    EventRun::OnCurrencyIconChanged.Connect(this, [this] { InitText(); });
    InitText();
}

void EventCaption::OnFixedStep() {
    if (row.switches.empty()) return SetEnabled(false);
    for (auto next = row.switches.begin(); next != row.switches.end();) {
        if (!next->item->OwnsAnyAmountOf()) {
            ++next;
            continue;
        }
        row.words = next->words;
        next = row.switches.erase(next);
        InitText();
    }
}

void EventCaption::InitText() {
    using namespace LocalizedEventTutorialText;
    using Kind = CaptionRow::Kind;
    std::string icon = IconText(row.words.icon);
    if (row.kind == Kind::Plain || row.kind == Kind::Yellow) {
        std::string text = LocalizedUiText::Get(row.words.key);
        if (row.kind == Kind::Yellow) text = Marked(text);
        return label->SetText(icon.empty() ? text : fmt::format("{} <size={}>{}</size>", text, row.iconSize, icon));
    }
    EventTutorialCaptionLayout& layout =
        row.kind == Kind::Earn ? SetEarn(*label, row.words.key, icon, row.iconSize, row.bold) : SetPush(*label, icon);
    layout.growsUpwards = row.growsUpwards;
    layout.SetSeparatedOffset(row.separatedOffset, row.offsetMinimumLines);
}

}   // namespace game
