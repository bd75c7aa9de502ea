/*
 * Keeps a fixed set of icons falling towards the middle of a rectangle, and reuses each one when
 * it arrives. OnCreate makes the icons from the public fields, and OnFrame moves, shrinks and
 * respawns them or hides them all.
 */
#include "prestige/engine/MakeItCry.h"

#include "economy/UpgradeStatsManager.h"
#include "engine/base/RandomBetween.h"
#include "engine/motion/Turns.h"
#include "presentation/effects/FrameTime.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

void MakeItCry::OnCreate() {
    constexpr float SIZE = 16;
    const Color& color = isIdeas ? Look::IDEAS : Look::ENTROPY;
    target = AddRect(object(), "drops").object();
    // Sprite, color and speed are read only here, so they must be set before OnCreate. At a speed2
    // of 3, icons get speeds from 3 to 3.9.
    for (int left = MaxIcons; left > 0; --left) {
        Image& icon = Look::AddIcon(*target, sprite, SIZE, color.Times(1 - RandomBetween(0, 0.3)));
        icon.rect().PlaceAt(CENTER, {0, 0}, Vector2(SIZE));
        // Icons start unseen in the middle, where the first active frame takes them for arrived
        // and respawns them above.
        icon.object().SetScale(0);
        drops.push_back({icon.object(), speed2 * RandomBetween(1, 1.3)});
    }
}

bool MakeItCry::HasGenerators() const {
    return upgradeStats().variables()[isIdeas ? Counter::ideaGenerators : Counter::entropyGenerators] > 0;
}

void MakeItCry::Hide() const { target->SetActive(false); }

void MakeItCry::OnFrame() {
    if (!AllowUpdate || !(ForceUpdate || HasGenerators())) return Hide();
    target->SetActive(true);
    for (const auto& [icon, speed] : drops) {
        Vector3 place = icon->Position();
        if (place.y >= 1) {
            // The step is never longer than the way that is left, so an icon can't shoot past the
            // middle.
            icon->SetPosition(place - DirectionOf(place) * std::min(speed * FrameTime::Scaled(), glm::length(place)));
            icon->SetScale(std::max(icon->Scale().x - scaleSpeed * FrameTime::Scaled(), 0.f));
        } else if (AllowRespawn) {
            icon->SetPosition(place + Vector3(RandomBetween(minX, maxX), RandomBetween(50, 70), 0));
            icon->SetScale(RandomBetween(minScale, maxScale));
        } else {
            icon->SetScale(0);
        }
    }
}

}   // namespace game
