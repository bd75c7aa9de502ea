#include "presentation/audio/SfxHandle.h"

namespace game {

void SfxEntry::SetVolume(float to) {
    volume = to;
    if (src) src->SetVolume(to);
}

void SfxEntry::FadeOut(float overDuration) {
    fadeTween.Cancel();
    if (!src) return;
    fadeTween = engine::DriveValue(*src, volume, 0, engine::Duration::Seconds(overDuration),
                                   [this](float to) { SetVolume(to); });
    // A sound that doesn't loop plays on in silence and ends by itself.
    fadeTween.Then([this] {
        if (src->Loops()) Stop();
    });
}

void SfxEntry::Stop() {
    fadeTween.Cancel();
    if (src) {
        src->Stop();
        src->SetLoops(false);
        src->SetClip(nullptr);
    }
    bLocked = false;
    sfxId = IDLE;
}

SfxHandle::SfxHandle(SfxEntry& entry, float volumeMultiplier)
    : sfxId(entry.sfxId), entry(entry), handleCancelled(false), volumeMultiplier(volumeMultiplier) {}

SfxHandle SfxHandle::Combine(std::vector<SfxHandle> handles) {
    if (handles.empty()) return {};
    if (handles.size() == 1) return handles.front();
    SfxHandle all;
    all.handleCancelled = false;
    all.layers = std::move(handles);
    return all;
}

bool SfxHandle::IsValid() const {
    if (handleCancelled) return false;
    if (!layers.empty()) return std::ranges::any_of(layers, &SfxHandle::IsValid);
    return entry && entry->src && entry->sfxId == sfxId;
}

bool SfxHandle::IsActive() const {
    if (!layers.empty()) return std::ranges::any_of(layers, &SfxHandle::IsActive);
    return IsValid() && !entry->IsFree();
}

void SfxHandle::SetVolume(float volume) {
    for (SfxHandle& layer : layers) layer.SetVolume(volume);
    if (layers.empty() && IsValid()) entry->SetVolume(volumeMultiplier * volume);
}

void SfxHandle::FadeOut(float overDuration) {
    for (SfxHandle& layer : layers) layer.FadeOut(overDuration);
    if (layers.empty() && IsValid()) entry->FadeOut(overDuration);
}

void SfxHandle::Cancel() {
    for (SfxHandle& layer : layers) layer.Cancel();
    if (layers.empty() && IsValid()) entry->Stop();
    entry = nullptr;
    handleCancelled = true;
}

void SfxHandle::InvalidateHandle() {
    for (SfxHandle& layer : layers) layer.InvalidateHandle();
    entry = nullptr;
    sfxId = SfxEntry::IDLE;
}

bool SfxHandle::GetSpectrumData(std::span<float> samples, engine::SpectrumWindow window) const {
    if (!layers.empty())
        return std::ranges::any_of(layers, [&](auto& layer) { return layer.GetSpectrumData(samples, window); });
    return IsValid() && entry->src->ReadSpectrum(samples, window);
}

}   // namespace game
