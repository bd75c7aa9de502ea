#include "chamber/semblance/SemblancePhaseSettings.h"

#include <variant>

#include "engine/base/EnumNames.h"
#include "engine/base/Lasting.h"
#include "engine/system/DataFile.h"
#include "engine/system/Resources.h"

using namespace engine;

namespace game {

namespace {

using Field = std::variant<float*, int*, Color*, Vector3*, std::string*, RuzizudedParticleEffect*>;
using Fields = std::map<std::string_view, Field>;

void Read(const DataNode& line, float& value) { value = float(line.Number(1)); }
void Read(const DataNode& line, int& value) { value = line.Int(1); }
void Read(const DataNode& line, std::string& value) { value = line.Word(1); }
void Read(const DataNode& line, Vector3& value) { value = {line.Number(1), line.Number(2), line.Number(3)}; }
void Read(const DataNode& line, Color& value) {
    if (auto color = Color::Parse(line.Word(1))) value = *color;
    else line.Report("this is no colour; the one before stays");
}
void Read(const DataNode& line, RuzizudedParticleEffect& value) {
    if (auto effect = MemberNamed<RuzizudedParticleEffect>(line.Word(1))) value = *effect;
    else line.Report("there are no such particles; those before stay");
}

void ReadFields(const DataNode& node, const Fields& fields) {
    for (const DataNode& line : node.Children()) {
        auto field = fields.find(line.Key());
        if (field == fields.end()) line.Report("there is no such setting; it is left out");
        else std::visit([&](auto* value) { Read(line, *value); }, field->second);
    }
}

void ReadPhase(const DataNode& node, RuzizudedPhaseSettings::Phase& phase) {
    ReadFields(node, {{"particles", &phase.particleEffect},
                      {"core_size", &phase.core.billboardScale},
                      {"core_glow", &phase.core.glowColor},
                      {"core_spin", &phase.core.wireRotation},
                      {"face", &phase.mainMesh.color},
                      {"rim", &phase.mainMesh.colorB},
                      {"emissive", &phase.mainMesh.emissive},
                      {"wave_speed", &phase.mainMesh.sineSpeed},
                      {"pulse_speed", &phase.mainMesh.pulsatingSpeed},
                      {"face_opacity", &phase.mainMesh.opacityInner},
                      {"rim_opacity", &phase.mainMesh.opacityOuter},
                      {"breath_most", &phase.idleMaximum},
                      {"breath_least", &phase.idleMinimum},
                      {"breath_seconds", &phase.idleCycleSeconds},
                      {"outline_delay", &phase.altBlendOffsetSeconds},
                      {"outline", &phase.altOutlineColor},
                      {"spin", &phase.rotationDegreesPerSecond},
                      {"tap_sound", &phase.onTapSfx},
                      {"taps", &phase.tapCount},
                      {"tap_buildup", &phase.tapBuildupMaximum},
                      {"tap_overshoot", &phase.tapBlendOvershoot},
                      {"tap_seconds", &phase.tapBlendSeconds},
                      {"settle_seconds", &phase.settleSeconds},
                      {"aberration_least", &phase.tapEffects.chromaticAberrationMin},
                      {"aberration_most", &phase.tapEffects.chromaticAberrationMax},
                      {"aberration_of_tap", &phase.tapEffects.chromaticAberrationAdd},
                      {"bloom_least", &phase.tapEffects.bloomIntensityMin},
                      {"bloom_most", &phase.tapEffects.bloomIntensityMax},
                      {"shake_speed", &phase.tapEffects.camShakeIntensity},
                      {"shake_range", &phase.tapEffects.camShakeMoveRange},
                      {"flash_vignette", &phase.tapEffects.vignetteColor},
                      {"flash", &phase.tapEffects.tapMatColor},
                      {"flash_seconds", &phase.tapEffects.tapDur},
                      {"tap_yaw", &phase.tapPhaseYRotation},
                      {"tap_lens", &phase.cameraAfterVoiceFieldOfView},
                      {"reveal_lens", &phase.cameraAfterTapsFieldOfView},
                      {"reveal_seconds", &phase.revealHoldSeconds},
                      {"burst_size", &phase.revealBurstScale},
                      {"burst_seconds", &phase.revealBurstLifetime},
                      {"vignette", &phase.vignette},
                      {"frame", &phase.phase2FrameTint},
                      {"panels", &phase.phase2PanelsTint},
                      {"beam", &phase.beamTintColor},
                      {"beam_width", &phase.beamWidth},
                      {"openings", &phase.beamOpeningColor},
                      {"sky", &phase.skyColor},
                      {"equator", &phase.equatorColor},
                      {"ground", &phase.groundColor}});
    phase.overrideVignette |= node.Find("vignette") != nullptr;
}

void ReadStaging(const DataNode& node, RuzizudedPhaseSettings::Staging& staging) {
    ReadFields(node, {{"lens", &staging.cameraFieldOfView},
                      {"look_aside", &staging.cameraFocusOffset},
                      {"zoom_seconds", &staging.cameraZoomSeconds},
                      {"recenter_seconds", &staging.cameraRecenterSeconds},
                      {"look_smoothing", &staging.cameraLookSmoothMultiplier},
                      {"isolate_seconds", &staging.isolateSeconds},
                      {"hardware_seconds", &staging.hardwareMoveSeconds},
                      {"top_hardware", &staging.topHardwareY},
                      {"bottom_hardware", &staging.bottomHardwareY}});
}

}   // namespace

RuzizudedPhaseSettings::RuzizudedPhaseSettings(const DataFile& file) {
    for (const DataNode& node : file) {
        std::optional<SingularityPhase> phase = MemberNamed<SingularityPhase>(node.Word(1));
        if (node.Key() == "sounds") {
            ReadFields(node, {{"taps_begin", &onTapStartSfx}, {"reveal", &onRevealSfx}});
        } else if (node.Key() == "staging") {
            ReadStaging(node, staging);
        } else if (node.Key() == "common") {
            for (Phase& each : phases) ReadPhase(node, each);
        } else if (node.Key() == "phase" && phase) {
            ReadPhase(node, Get(*phase));
        } else {
            node.Report("this is neither sounds, staging, common nor a phase; it is left out");
        }
    }
}

RuzizudedPhaseSettings& RuzizudedPhaseSettings::Load() {
    static Lasting<std::optional<RuzizudedPhaseSettings>> loaded;
    if (!*loaded) *loaded = RuzizudedPhaseSettings(*resources().Data(ResourcePath));
    return **loaded;
}

const RuzizudedPhaseSettings::Phase& RuzizudedPhaseSettings::Tuning(std::optional<SingularityPhase> phase) {
    static const Phase defaults;
    return phase ? Load().Get(*phase) : defaults;
}

}   // namespace game
