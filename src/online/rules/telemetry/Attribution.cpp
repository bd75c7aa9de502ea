/*
 * Links the attribution service of the telemetry sink with the player's id and with analytics.
 * OnStart() begins a routine that waits for the backend login, then hands over the id and starts
 * the service. The service later answers through OnConversionData(), which turns its answer into
 * user properties. Without a sink or a service, SendEvent() and OnStart() do nothing.
 */
#include "online/rules/telemetry/Attribution.h"

#include "core/CrashReporter.h"
#include "core/Settings.h"
#include "core/Telemetry.h"
#include "engine/base/EnumNames.h"
#include "online/rules/backend/BackendLogin.h"
#include "online/rules/telemetry/Analytics.h"

namespace game {

using namespace engine;

namespace {

constexpr int LOGIN_CHECKS = 6;

AttributionService* Reporter() { return Telemetry::Sink() ? Telemetry::Sink()->Attribution() : nullptr; }

}   // namespace

void AttributionController::SendEvent(Events event, Parameters parameter, std::string_view value) {
    if (Reporter()) Reporter()->SendEvent(NameOf(event), {{std::string(NameOf(parameter)), std::string(value)}});
}

void AttributionController::OnStart() {
    if (Reporter()) StartRoutine(GetCustomerID());
}

Routine AttributionController::GetCustomerID() {
    co_await 2.5_s;
    // The login is checked at 2.5 s, 12.5 s and so on up to 52.5 s; a later login leaves the
    // service unstarted for this run.
    for (int check = 0; check < LOGIN_CHECKS; ++check) {
        if (BackendLogin::IsLoggedIn()) {
            Reporter()->SetCustomerUserId(BackendLogin::playerId());
            Initialize(*Reporter());
            co_return;
        }
        co_await 10_s;
    }
}

void AttributionController::Initialize(AttributionService& service) {
    using enum AttributionService::ConsentStatus;
    AttributionService::ConsentStatus status = service.GetConsentStatus();
    service.Init(Setting("attribution_key"), OnConversionData);
    service.SetConsent({.isUnderPrivacyLaw = status == Required || status == Obtained, .isGiven = status == Obtained});
    service.Start();
    // The service already runs at this point, so a failure to attach the id costs only the id.
    try {
        service.SetAdditionalData({{"app_instance_id", Telemetry::Sink()->InstanceId()}});
        service.Start();
    } catch (const std::exception& fault) {
        CrashReporter::NonFatal("AttributionController.AttachInstanceId", fault);
    }
}

void AttributionController::OnConversionData(const std::optional<AttributionService::Data>& data) {
    if (!data) return CrashReporter::NonFatal("AttributionController.OnConversionData", "unreadable conversion data");
    bool hasSource = false;
    for (const auto& [key, value] : *data) {
        hasSource |= key == "media_source";
        if (key == "media_source") Analytics::SetCustomUserSource(value);
        // "spring=12" becomes "spring"; without '=' find() gives npos and the whole value stays.
        if (key == "campaign") Analytics::SetCustomUserCampaign(value.substr(0, value.find('=')));
        if (key == "af_ad") Analytics::SetCustomAdInfo(value);
    }
    if (hasSource) return;
    // This also replaces a campaign set in the loop above.
    Analytics::SetCustomUserCampaign("organic");
    Analytics::SetCustomUserSource("organic");
}

}   // namespace game
