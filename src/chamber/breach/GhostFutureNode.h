#pragma once

#include "chamber/breach/FutureBreachAnimation.h"
#include "tree/nodes/Ghost.h"

namespace engine {
class ParticleSystem;
class ShapeRenderer;
class SpriteRenderer;
class TextRenderer;
}   // namespace engine

namespace game {

class ItemInfo;

// Holds the place of a node of the future: it can't be bought, and a tap tells what will be there.
class GhostFutureNode : public Ghost {
public:
    std::string itemID;
    bool comingSoon = false;

    // The ghost flashes from black to white and settles into its colours; its sparks wait until it has grown.
    void PlayBreachReveal();
    void CompleteBreachScaleIn();
    bool IsRevealing() const { return animations.IsAnimating(); }
    void ApplyRevealColor(float progress, bool fadingOut);

    static const engine::Sprite* ResolveShardTooltipIcon();

    void OnCreate() override;
    void OnDisable() override;

protected:
    void TileClick() override;

    engine::Ref<ItemInfo> info;   // a copy, which nobody can buy
    engine::Ref<engine::SpriteRenderer> predictionSprite, glow;
    engine::Ref<engine::ParticleSystem> predictionParticles;

private:
    bool IsShard() const;

    FutureBreachAnimation animations;
    bool waitingForBreachScale = false;
};

// The experiment at the end of the modern age. Its node shows how far the experiment is, and leads to the chamber.
class Future_Breach_1 final : public GhostFutureNode {
public:
    void UpdateView();
    static void ShopPopup();

    void OnCreate() override;
    void OnEnable() override { UpdateView(); }

private:
    void TileClick() override;

    engine::Ref<engine::TextRenderer> progressText;
    engine::Ref<engine::ShapeRenderer> ring;
    int shownPercent = -1;
};

}   // namespace game
