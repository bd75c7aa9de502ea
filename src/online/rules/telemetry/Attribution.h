#pragma once

#include "engine/scene/Component.h"

namespace game {

// A service that tells which advertisement brought a player. There is none on Linux.
class AttributionService {
public:
    enum class ConsentStatus { Unknown, NotRequired, Required, Obtained };
    struct Consent {
        bool isUnderPrivacyLaw = false;
        bool isGiven = false;   // the player allows the use of data, and personalised ads with it
    };
    using Data = std::vector<std::pair<std::string, std::string>>;

    virtual ~AttributionService() = default;

    virtual ConsentStatus GetConsentStatus() = 0;
    virtual void SetCustomerUserId(std::string_view id) = 0;
    // `onConversionData` is called on the main thread, with none when the service's answer can't be read.
    virtual void Init(std::string_view devKey, std::function<void(std::optional<Data>)> onConversionData) = 0;
    virtual void SetConsent(Consent consent) = 0;
    virtual void SetAdditionalData(const Data& data) = 0;
    virtual void Start() = 0;
    virtual void SendEvent(std::string_view name, const Data& parameters) = 0;
};

// Starts the attribution service once the player's id is known, and tells it of milestones.
class AttributionController : public engine::Component {
public:
    // Events and parameters are sent by these names.
    enum class Events {
        ad_watched,
        dino_first_entry,
        beyond_first_entry,
        mainsim_first_rank,
        dino_first_rank,
        beyond_first_rank,
        mainsim_rank,
        dino_rank,
        beyond_rank,
        achievement_leave_ocean_floor,
        achievement_on_dry_land,
        event_entry,
        eukaryotic_first_unlock,
        rb_save_conversion,
    };
    enum class Parameters { af_quantity, rank, current_simulation };

    static void SendEvent(Events event, Parameters parameter = Parameters::af_quantity, std::string_view value = "1");

    void OnStart() override;

private:
    engine::Routine GetCustomerID();
    static void Initialize(AttributionService& service);
    static void OnConversionData(const std::optional<AttributionService::Data>& data);
};

}   // namespace game
