#pragma once

#include "stores/modules/ModuleEffect.h"
#include "stores/modules/UnlockRevealCover.h"
#include "stores/rows/BuyButton.h"
#include "stores/rows/UIItem.h"
#include "stores/rules/StoreTable.h"

namespace engine {
class ParticleSystem;
}

namespace game {

class IridescentUI;
class UnlockRevealStore;

// What the cards of both pages of modules share: a cover while the module is locked or unseen, and a button, which is
// pressed by "buy " and the module's id.
class ModuleCard : public UIItem {
public:
    UnlockRevealCover& RevealCover() const { return *reglocked; }
    void RestoreRevealVisuals();

    void UpdateView() override;
    void UpdateCanAfford() override;
    void SyncButtonVisualState() override;

    bool TryTriggerItem(int verb, bool byGamepad) override;
    int GetTriggerMask() const override { return Trigger::TAPS; }

    void OnCreate() override;

    // --- Called by nobody today

    void CheckIfHiddenByPrimaryLockLevel();   // hides the card while its module waits for a lock level

protected:
    // The card's glass, and a column on it for what the derived card shows.
    void BuildFace(const ItemInfo& module);
    void BuildButtonAndCover(const ItemInfo& module);
    UnlockRevealStore* Store() const;

    virtual void UpdateContent() = 0;
    virtual void OnBuyPressed() = 0;   // the module is open, and not maxed
    bool buyItemImpl();                // buys; says so when the module is too dear
    void FlashButton(const engine::Color& color);
    bool IsCovered() const;   // locked, still to come, or unseen

    engine::SceneObject* reg = nullptr;
    BuyButton btnBuy;
    const char *promptTerm = "", *maxedTerm = "";

private:
    UnlockRevealCover* reglocked = nullptr;
};

// A module that is bought once, after a confirmation: a Greek letter, a colour of its own and a line for each effect.
class UIRiduviPermanentUpgrade final : public ModuleCard {
public:
    // Without a button the card is a picture, for the confirmation.
    static UIRiduviPermanentUpgrade& Add(engine::SceneObject& parent, const StoreTable::Module& module,
                                         bool hasButton = true);

    // --- Called by nobody today

    // The colour's hue with this saturation and brightness.
    static engine::Color SetSatValue(const engine::Color& c, float sat, float val);

private:
    void UpdateContent() override;
    void OnBuyPressed() override;
    void Confirm();
    void Celebrate();
    void BurstSparks();
    void FlashFrame();
    void FlashWord(const std::string& text);
    // The module's colour, more or less saturated and bright.
    engine::Color AdjustSatValue(float sat, float val) const;

    StoreTable::Module module;
    engine::ParticleSystem* cardParticles = nullptr;
    IridescentUI* iridescence = nullptr;
    std::vector<UIRiduviPermanentUpgradeEffect*> effectRows;
};

// An upgrade that is bought step by step, at a press.
class UIRiduviStackableUpgrade final : public ModuleCard {
public:
    static UIRiduviStackableUpgrade& Add(engine::SceneObject& parent, const ItemInfo& module);

    // --- Called by nobody today

    void SetGenericIcon(const std::string& spriteResource);   // shown in place of the sign of the module's effect

private:
    void UpdateContent() override;
    void OnBuyPressed() override;

    engine::Label *textDisplayName = nullptr, *textDesc = nullptr, *textEffect = nullptr, *textOwned = nullptr;
    engine::Image* progressionBar = nullptr;
    EffectSign sign;
};

}   // namespace game
