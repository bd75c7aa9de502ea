/*
 * Makes a template from an avatar's url. The template builds a holder with the scaled model and
 * two hidden spark effects, which it hands to IconEffect. A url without a model gives an empty
 * template, by which the profile card knows to show the picture instead.
 */
#include "social/profile/AvatarFigure.h"

#include "engine/figures/Figure.h"
#include "presentation/figures/IconEffect.h"
#include "rewards/boxes/PrizeCutsceneBase.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "ui/kit/Look.h"

namespace game {

using namespace engine;

namespace {

// A model with a diagonal of 4 is scaled by 0.25. If its centre lies at (0, 2, 0) and it isn't
// rotated, it moves to (0, -0.5, 0), which brings the centre to the origin. Empty bounds return
// early, since there is no size to divide by.
void FitIntoBall(SceneObject& model) {
    const Figure* figure = model.Get<Figure>();
    if (!figure || figure->Bounds().IsEmpty()) return;
    float factor = 1 / figure->Bounds().Diagonal();
    model.SetScale(factor);
    model.SetPosition(model.Rotation() * figure->Bounds().Center() * -factor);
}

// The sparks are hidden until the effect is asked for.
SceneObject& AddSparks(SceneObject& parent, const char* name, const Color& color) {
    ParticleStyle style;
    style.rate = 7;
    style.source = ParticleStyle::Source::Shell;
    style.extent.x = 0.36f;
    style.speed = 0.08f;
    style.lifetime = {1, 1.8f};
    style.size = {0.06f, 0.11f};
    style.startColor = {{0, color}, {1, Mix(color, WHITE, 0.5f)}};
    style.color = {{0, WHITE.WithAlpha(0)}, {0.2f, WHITE}, {1, WHITE.WithAlpha(0)}};
    style.isInWorld = false;
    style.usesRealTime = true;
    SceneObject& sparks = AddParticles(parent, name, style).object();
    sparks.SetActive(false);
    return sparks;
}

}   // namespace

Template AvatarFigure(std::string_view url) {
    std::string path = ProfileIconManager::ModelOf(url);
    if (path.empty()) return {};
    auto make = [model = FindModel(path, ProfileIconManager::GetIcon(url))](SceneObject& parent) -> SceneObject& {
        // The scale goes to the model below this holder, so the sparks, which are its siblings,
        // keep their own size.
        SceneObject& avatar = parent.AddChild("figure");
        FitIntoBall(model.Make(avatar));
        IconEffect& effect = avatar.Add<IconEffect>();
        effect.activeEffectHolder = AddSparks(avatar, "while playing", Look::AFFORDABLE);
        effect.profileEffectHolder = AddSparks(avatar, "on the card", Look::HIGHLIGHT);
        return avatar;
    };
    return {path, make};
}

}   // namespace game
