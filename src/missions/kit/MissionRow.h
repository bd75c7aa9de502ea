#pragma once

#include "core/ChangeNotifiers.h"
#include "core/SoundId.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "missions/rules/TreeType.h"

namespace Quill::UI {
class QuillFillBar;
}

namespace game {

engine::Color ColorOf(MissionsV2::TreeType track);
const char* NameOf(MissionsV2::TreeType track);   // the track's name in the names of buttons

// What every list of things to do is made of: a picture, what is asked for, how far the player is, and a bar.
class MissionRow final : public engine::Component {
public:
    static constexpr float HEIGHT = 56;
    // The narrow form breaks its caption into two lines and stands on the glass of its parent.
    enum class Form { Wide, Narrow };
    static MissionRow& AddTo(engine::SceneObject& parent, std::string name, Form form, const engine::Color& color,
                             std::function<void()> onPress);

    engine::Ref<engine::Image> icon, bar, record;   // the record lies behind the bar: the highest progress so far
    engine::Ref<engine::Label> caption, amount;

    // A hidden target shows only its shadow.
    void SetIcon(const engine::Sprite* sprite, bool isHidden = false, const engine::Color& color = engine::WHITE);
    void SetProgress(double value, double goal);   // "3 / 10"; the text is built when the numbers change
    void ShowProgress(bool isShown);               // for the wide form; without a bar the caption has all the height
    void SetDone(bool isDone);
    void SetPrize(const engine::Sprite* sprite, const std::string& amountText);   // shown on the right
    void SetDifficulty(int blips);
    void SetTint(const engine::Color& color);

    float WantedWidth() const;   // for the narrow form: the width at which nothing is cut

    void OnFrame() override;

private:
    float WidthOfVerb() const;

    Form form = Form::Wide;
    engine::Ref<engine::Image> glass, check, question;
    engine::Ref<engine::CanvasRect> body;
    engine::Ref<engine::SceneObject> prize;
    engine::Ref<engine::Label> difficulty;
    Tarn::Util::LightweightCacheInvalidator textsChanged;
    double shownValue = 0, shownGoal = 0;
    float widestAmount = 0;   // on the way to the goal, so that nothing moves while the amount grows
};

// The face of a mission that is done: it glows, names the prize, and is pressed to take it.
class ClaimButton final : public engine::Component {
public:
    static ClaimButton& AddTo(engine::SceneObject& parent, std::string name, const std::string& term,
                              const engine::Color& color, std::function<void()> onPress);

    void SetTitle(const std::string& term);
    void SetPrize(const engine::Sprite* sprite, const std::string& amountText,
                  const engine::Color& color = engine::WHITE);
    float WantedWidth() const;
    void OnEnable() override;

private:
    engine::Ref<engine::Image> face, icon;
    engine::Ref<engine::Label> title, amount;
    engine::Tween shining;
};

// A bar in as many pieces as there are missions: what is collected in full colour, what is complete in a paler one.
class DividedBar final : public engine::Component {
public:
    static DividedBar& AddTo(engine::SceneObject& parent, const engine::Color& color);
    void Show(int completed, int collected, int total);

private:
    engine::Ref<Quill::UI::QuillFillBar> pale, full;
};

// Plays sounds of missions, but none for what was already done when the scene began.
class QuietStart {
public:
    QuietStart();
    void Play(SoundId sound, float delay = 0) const;

private:
    double begin;
};

}   // namespace game
