#include "research/card/MatrixLook.h"

#include "core/ChangeNotifiers.h"
#include "ui/panels/UIDecisionPanel.h"

using namespace engine;

namespace game {

Image& MatrixLook::AddPatch(SceneObject& parent, std::string name, Vector2 size, float radius) {
    Image& patch = AddRect(parent, std::move(name)).PlaceAt(CENTER, {0, 0}, size).object().Add<Image>();
    patch.SetStyle({.radius = radius});
    patch.takesPointer = false;
    return patch;
}

Label& MatrixLook::AddLine(SceneObject& parent, float size, bool bold, Vector2 corner, Vector2 place, Vector2 room) {
    Label& label = Look::AddPlain(parent, size, Look::TEXT, bold);
    label.rect().PlaceAt(corner, place, room);
    Look::Align(label, corner.x == 0 ? TextAlign::Left : corner.x == 1 ? TextAlign::Right : TextAlign::Center);
    label.takesPointer = false;
    return label;
}

Tween MatrixLook::Play(SceneObject& object, const Swell& swell, Duration duration, Duration delay) {
    object.SetScale(swell.start);
    auto step = [&object, swell](float t) {
        object.SetScale(t < swell.peak ? std::lerp(swell.start, swell.overshoot, swell.rise(t / swell.peak))
                                       : std::lerp(swell.overshoot, 1.f, OutQuad((t - swell.peak) / (1 - swell.peak))));
    };
    return Drive(object, duration, step).Delay(delay).InRealTime();
}

Tween MatrixLook::Flash(Graphic& graphic, const Color& from, const Color& rest, Duration duration) {
    graphic.SetColor(from);
    return ColorTo(graphic, rest, duration).Ease(OutQuad).InRealTime();
}

void MatrixLook::BindPanel(UIDecisionPanelParams& parameters, std::function<void(UIDecisionPanelParams&)> translate,
                           std::function<bool()> needsRefresh) {
    translate(parameters);
    Tarn::Util::LightweightTranslationNotifier language;
    language.Update();
    parameters.updateTextCallback = [=, texts = parameters](SceneObject& object) mutable {
        if (!language.Update() && !(needsRefresh && needsRefresh())) return;
        translate(texts);
        UIDecisionPanel& panel = *object.Get<UIDecisionPanel>();
        auto show = [](Label* label, const std::optional<std::string>& text) {
            if (label && text) Look::SetTerm(*label, *text);
        };
        show(panel.headerText.Get(), texts.headerText);
        show(panel.bodyText.Get(), texts.bodyText);
        show(panel.footerText.Get(), texts.footerText);
        for (size_t i = 0; i < panel.buttons.size(); ++i)
            show(panel.buttons[i]->object().GetInChildren<Label>(Inactive::Include), texts.buttonParams[i].text);
    };
}

}   // namespace game
