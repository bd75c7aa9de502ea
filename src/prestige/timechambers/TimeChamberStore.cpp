// The tab of the time chambers: the clock of the run, and for each currency its chambers and what they give together.

#include "economy/Calculator.h"
#include "economy/TimeTokens.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "prestige/engine/AscensionUI.h"
#include "prestige/engine/EngineLook.h"
#include "prestige/rules/TimeChamberSection.h"
#include "prestige/timechambers/TimeChamberSlider.h"
#include "prestige/timechambers/TimeTokenWidgets.h"
#include "text/LocalizedUiText.h"
#include "ui/kit/Refresher.h"
#include "ui/kit/ShowGate.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

using namespace EngineLook;

namespace {

void TimeChamberInfo() { Explain("w_time_chambers", "w_chamber_explain", "sprites/ui/timeChamber"); }

class ChronosStore final : public DashboardPanel, public Quill::Util::IInit {
public:
    void Build() {
        SceneObject& list = Look::AddList(object(), "chambers", 8);
        AddClock(list);
        for (const TimeChamberSection& section : TimeChamberSection::All()) AddSection(list, section);
        ShowWhile(AddTimeTokenWidgets(list), ChronosUpgradeSystem::IsUnlocked);
    }

    void Init() override {
        previouslyUnlocked = IsTabShown();
        TickController::onTick.Connect(this, [this] { ReceiveTick(); });
        Calculator::OnPurchase.Connect(this, [this](const Purchase& purchase) { OnPurchase(purchase); });
        Calculator::OnUpdate.Connect(this, [this] { TickUpdate(true); });
        localization().OnLanguageChanged.Connect(this, [this] { TickUpdate(false); });
    }
    void Cleanup() override {}

    bool IsTabShown() const override { return TimeChamberSection::IsAnyOwned(); }
    void OnEnable() override { TickUpdate(false); }
    void OnFrame() override {
        tickClock->SetFillAmount(flashing.IsRunning() ? 1 : TimeChamberClock::IntervalProgress());
    }

private:
    static constexpr Color RUNNING = Look::NOTE.WithAlpha(0.35f);   // pale, so that the sign below stays in sight

    struct Section {
        const TimeChamberSection* rule;
        Ref<SceneObject> object;
        Ref<MultiplierText> total;
        std::vector<Ref<TimeChamberSlider>> sliders;
    };

    void AddClock(SceneObject& list) {
        SceneObject& row = Look::AddRow(AddCard(list, "clock"), "row", 12);
        tickClock = AddRect(Look::AddLens(row, "dial", FindSprite("ui/icons/time"), Look::NOTE, 40), "hand")
                        .Fill(Margins::All(4))
                        .object()
                        .Add<Image>();
        tickClock->SetStyle({.radius = 40});
        tickClock->SetColor(RUNNING);
        tickClock->SetFill({.method = FillMethod::Radial360, .origin = 2});
        SceneObject& words = Look::AddColumn(row, "words", 2);
        words.Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
        Look::AddNote(words, "w_time_in_simulation");
        Label& time = Look::AddName(words, "");
        RefreshEvery(row, 0.25_s, [&time] {
            time.SetText(
                FormatTimeShortSpaced(TimeChamberClock::ElapsedSeconds() + ChronosUpgradeSystem::PreloadSeconds()));
        });
        AddInfoButton(row, "chamber info", TimeChamberInfo);
    }

    void AddSection(SceneObject& list, const TimeChamberSection& rule) {
        constexpr std::array TITLES = {"w_entropy_boost", "w_idea_boost", "w_metabit_boost", "w_knowledge_boost"};
        const char* title = TITLES[size_t(rule.kind)];
        SceneObject& column = Look::AddColumn(list, title, 6);
        SceneObject& head = Look::AddRow(column, "head");
        head.Get<HorizontalLayout>()->SetPadding({.left = 4, .right = 16, .top = 6});
        Stretched(Look::AddName(head, title));
        Section& section = sections.emplace_back(Section{
            &rule, column, Restyle(Look::AddName(head, ""), 19, Look::TEXT).object().Add<MultiplierText>(), {}});
        section.total->bump = 0.25f;
        Look::RunAsRead(head);
        for (const ItemInfo* chamber : rule.Chambers())
            section.sliders.push_back(TimeChamberSlider::AddTo(column, *chamber, int(section.sliders.size())));
    }

    void TickUpdate(bool animate, bool isPurchase = false) {
        if (!IsActive()) return;
        for (Section& section : sections) {
            bool hasChambers = false;
            for (auto& slider : section.sliders) hasChambers |= slider->TickUpdate(animate);
            section.object->SetActive(hasChambers);
            // A chamber that is full as it is bought adds its factor at once.
            bool isMaxed = section.rule->CheckAllChambersMaxed();
            section.total->Show(section.rule->CalculateTotalMultiplier(), isMaxed, animate && !(isMaxed && isPurchase));
        }
    }

    void ReceiveTick() {
        if (!IsActive()) return;
        TickUpdate(true);
        for (Section& section : sections)
            for (auto& slider : section.sliders) slider->ShineIfFull();
        AudioController::getSingleton().PlaySfx("Tick_Complete"_sound);
        Bump(*tickClock->object().Parent());
        tickClock->SetColor(Look::AFFORDABLE.WithAlpha(0.6f));
        flashing = ColorTo(*tickClock, RUNNING, 0.5_s);
    }

    // The first chamber that is bought brings the tab, and a panel explains it.
    void OnPurchase(const Purchase& purchase) {
        if (purchase.item->category != CategoryType::ASCENSION) return;
        TickUpdate(true, true);
        if (!IsTabShown() || std::exchange(previouslyUnlocked, true) || purchase.inBackground) return;
        AscensionUI::instance->OpenTab(AbstractDashboard::PanelState::Chronos);
        UnaskedPanels::Open(TimeChamberInfo);
    }

    std::vector<Section> sections;
    Ref<Image> tickClock;
    Tween flashing;
    bool previouslyUnlocked = false;
};

const RegisterTemplate chambers("ui/engine/TimeChambers", [](SceneObject& parent) -> SceneObject& {
    return AddRect(parent, "time chambers")
        .object()
        .Add<ChronosStore>([](ChronosStore& store) { store.Build(); })
        .object();
});

}   // namespace

}   // namespace game
