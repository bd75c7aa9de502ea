#pragma once

#include "items/ItemTypes.h"

// A garden may hold a model that changes in phases as the player gets through the tree.
namespace game {

// Says which phase a garden's model should show.
class ILTEMLogic {
public:
    virtual ~ILTEMLogic() = default;
    virtual void OnLogicEnabled() {}
    virtual void OnLogicDisabled() {}
    virtual void OnLogicUpdate(float /*dt*/) {}
    virtual void OnLogicFixedUpdate(float /*dt*/) {}
    virtual float OnLogicSyncAnimation() = 0;   // answers the progress in phases: 1.5 is half way through the second
    virtual void OnLogicReset() {}
    virtual void OnLogicLoadState() {}
    virtual bool IsLogicReady() const { return true; }
    virtual std::string GetVisStatus() const = 0;   // a text for developers
    virtual double GetVisETA() const { return -1; }
};

// Goes by the share of the tree's items that the player owns. It counts anew after each purchase.
class LTEM_TreeProgress final : public ILTEMLogic, public engine::Mortal {
public:
    LTEM_TreeProgress(int numPhases, std::vector<CategoryType> includeTypes,
                      std::vector<std::string> excludeSpecificKeys = {"a_nano", "lte0_start"});

    void OnLogicEnabled() override { UpdateCount(); }
    void OnLogicLoadState() override { UpdateCount(); }
    float OnLogicSyncAnimation() override { return Share() * float(numPhases); }
    std::string GetVisStatus() const override;

private:
    void UpdateCount();
    float Share() const { return counted == 0 ? 0 : float(owned) / float(counted); }

    int numPhases;
    std::vector<CategoryType> includeTypes;
    std::vector<std::string> excludeSpecificKeys;
    int owned = 0, counted = 0;
};

// The phase that a model is in, and how much of it has come in.
struct GardenPhase {
    int shownPhase = 0;
    float shownPhaseU = 0;

    // Progress that is a whole number is the end of a phase, not the start of the next.
    static GardenPhase At(double progress);
    GardenPhase Sanitized(int maxPhases) const;
    // Moves by a part of a phase towards the target, and never through more than one border.
    void StepTowards(GardenPhase target, float step);
    bool operator==(const GardenPhase&) const = default;
};

// Keeps a GardenPhase in three statistics of the event, so that the garden comes back as it was left.
namespace LteModelSerialization {

constexpr int CURRENT_VERSION = 1;
std::optional<GardenPhase> LoadStateV2();   // none if one of the statistics is missing
bool SaveStateV2(GardenPhase state);        // false likewise

// For single statistics. One that is missing is logged.
bool SaveKey(std::string_view key, double value);
std::optional<double> LoadKey(std::string_view key);

}   // namespace LteModelSerialization

}   // namespace game
