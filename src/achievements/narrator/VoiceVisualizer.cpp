/*
 * Draws the spectrum of a sound as a row of bars. Each frame `OnFrame` reads the bound source or
 * handle and gives the result to `Follow`, which has the bars built if needed, finds a level for
 * each and eases its height. Heights are relative to a peak that fades, so quiet voices move the
 * bars too. `levels` and `bars` have the same length.
 */
#include "achievements/narrator/VoiceVisualizer.h"

#include <bit>

#include "engine/canvas/Image.h"
#include "engine/canvas/Layout.h"
#include "engine/sound/AudioSource.h"

using namespace engine;

namespace game {

VoiceVisualizer& VoiceVisualizer::FindOrCreate(SceneObject& root, float height) {
    if (auto* found = root.GetInChildren<VoiceVisualizer>(Inactive::Include)) return *found;
    SceneObject& object = AddRect(root, "Voice_Visualizer").object();
    object.Add<LayoutElement>().SetMin({0, height}).SetPreferredHeight(height).SetFlexible({1, 0});
    return object.Add<VoiceVisualizer>();
}

size_t VoiceVisualizer::SpectrumSize() const {
    auto size = size_t(std::clamp(fftSize, 64, 8192));
    size_t below = std::bit_floor(size), above = std::bit_ceil(size);
    // A size of 1000 lies 488 above 512 and 24 below 1024, so it becomes 1024. A tie such as 768
    // goes up.
    return size - below < above - size ? below : above;
}

void VoiceVisualizer::BuildBars() {
    Vector2 size = RectOf(object()).Size();
    auto count = size_t(std::max(barCount, 1));
    // Without a size there is nothing to lay out yet, so a later frame tries again. Only a new
    // size or bar count causes a rebuild; a new colour or spacing alone doesn't.
    if (size.x <= 0 || size.y <= 0 || (bars.size() == count && size == builtSize)) return;
    builtSize = size;
    for (auto& bar : std::exchange(bars, {})) bar->Destroy();
    // A width of 309 with 24 bars and gaps of 3 leaves 240, or 10 for each bar. In a very narrow
    // space the minimum of 1 lets the row run over.
    float width = std::max((size.x - barSpacing * float(count - 1)) / float(count), 1.f);
    for (size_t i = 0; i < count; ++i) {
        CanvasRect& bar = AddRect(*this, fmt::format("Bar_{}", i));
        bar.PlaceAt(mirrored ? LEFT : BOTTOM_LEFT, {(width + barSpacing) * float(i), 0}, {width, size.y});
        bar.object().SetScale({1, idleHeight, 1});
        Image& image = bar.object().Add<Image>();
        image.SetStyle({.top = barColor, .bottom = barColor, .radius = 3});
        image.takesPointer = false;
        bars.emplace_back(bar.object());
    }
    levels.resize(count);
}

// Each bar covers the same musical interval.
float VoiceVisualizer::LevelOf(size_t bar, std::span<const float> heard) const {
    constexpr float NYQUIST = AudioClip::RATE / 2.f;
    float low = std::clamp(minFrequency, 1.f, NYQUIST), high = std::max(std::min(maxFrequency, NYQUIST), low + 1);
    // Edges grow by a constant factor, about 1.17 with the default 24 bars from 85 to 4000, and
    // are then converted to a place in `heard`, which spans 0 to `NYQUIST`.
    auto edge = [&](size_t i) {
        return low * std::pow(high / low, float(i) / float(bars.size())) / NYQUIST * float(heard.size());
    };
    size_t start = std::min(size_t(edge(bar)), heard.size() - 1);
    // A low bar may be narrower than one bin, so it gets at least one. `heard` must not be empty
    // here; `Follow` sees to that.
    size_t end = std::clamp(size_t(std::ceil(edge(bar + 1))), start + 1, heard.size());
    float sum = 0;
    for (float bin : heard.subspan(start, end - start)) sum += bin;
    return std::sqrt(sum / float(end - start));
}

void VoiceVisualizer::Follow(std::span<const float> heard, float seconds) {
    BuildBars();
    // The power makes the fading independent of the frame rate: 0.35 remains after one second,
    // about 0.59 after half of one.
    peak *= std::pow(peakRelease, seconds);
    for (size_t i = 0; i < bars.size(); ++i) {
        levels[i] = heard.empty() ? 0 : LevelOf(i, heard);
        peak = std::max(peak, levels[i]);
    }
    // A second loop, because the peak must include all levels before any is divided by it; so no
    // loudness exceeds 1.
    for (size_t i = 0; i < bars.size(); ++i) {
        // The noise floor also avoids dividing by a peak of 0 in silence.
        float loudness = levels[i] > noiseFloor ? levels[i] / peak : 0;
        float target = std::lerp(idleHeight, 1.f, loudness), height = bars[i]->Scale().y;
        // The step depends on the time passed. In a sixtieth of a second a bar covers about 39% of
        // the way up, but only 11% of the way down.
        float way = 1 - std::exp(-(target > height ? attack : release) * seconds);
        bars[i]->SetScale({1, std::lerp(height, target, way), 1});
    }
}

void VoiceVisualizer::OnFrame() {
    spectrum.resize(SpectrumSize());
    constexpr auto WINDOW = SpectrumWindow::BlackmanHarris;
    bool isHeard =
        directSource ? directSource->ReadSpectrum(spectrum, WINDOW) : handle.GetSpectrumData(spectrum, WINDOW);
    // A failed read counts as silence, so the bars sink to their idle height instead of freezing.
    Follow(isHeard ? spectrum : std::span<const float>(), float(clocks().RealDeltaTime()));
}

}   // namespace game
