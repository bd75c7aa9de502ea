#pragma once

#include "core/FrameTrigger.h"

namespace Tarn::Util {

// Tells a cached text whether something it depends on has changed since it last looked. Asking costs a comparison or
// two; nothing is announced to anybody. A new notifier reports one change, so that a fresh cache builds its text once.
class ILightweightChangeNotifier {
public:
    virtual ~ILightweightChangeNotifier() = default;
    virtual bool PeekHasChanged() const = 0;
    virtual bool Update() = 0;   // the same, and from now on everything up to here counts as seen
};

// The player switched between normal, scientific and custom notation of numbers.
class LightweightNotationChangeNotifier : public ILightweightChangeNotifier {
public:
    bool PeekHasChanged() const override { return seen != changes; }
    bool Update() override { return std::exchange(seen, changes) != changes; }

    static void InvalidateNotation() { ++changes; }

private:
    inline static int64_t changes = 0;
    int64_t seen = -1;
};

// Texts must be translated again: the language changed, or what a term says.
class LightweightTranslationNotifier : public ILightweightChangeNotifier {
public:
    bool PeekHasChanged() const override { return seen != Current(); }
    bool Update() override {
        int64_t current = Current();
        return std::exchange(seen, current) != current;
    }
    bool ConsumeHasChanged() { return Update(); }

    // --- For tests and tools

    static void InvalidateTranslations() { ++invalidations; }

private:
    static int64_t Current();

    inline static int64_t invalidations = 0;
    int64_t seen = -1;
};

// Watches the notation and the translations, or the one that was chosen.
class LightweightCacheInvalidator : public ILightweightChangeNotifier {
public:
    static constexpr int InvalidateOnAll = -1;
    static constexpr int InvalidateOnLanguageChange = 1;
    static constexpr int InvalidateOnNotationChange = 2;

    explicit LightweightCacheInvalidator(int invalidateFlags = InvalidateOnAll) : flags(invalidateFlags) {}

    bool PeekHasChanged() const override {
        return (flags & InvalidateOnLanguageChange && translation.PeekHasChanged()) ||
               (flags & InvalidateOnNotationChange && notation.PeekHasChanged());
    }
    bool Update() override {
        bool hasChanged = PeekHasChanged();
        translation.Update();
        notation.Update();
        return hasChanged;
    }

private:
    LightweightTranslationNotifier translation;
    LightweightNotationChangeNotifier notation;
    int flags;
};

// What a cache asks: a notifier of its own, or one that it shares. Only the owner of a shared notifier consumes a
// change; until then, everybody who shares it goes on seeing it.
class Invalidator {
public:
    Invalidator() = default;
    explicit Invalidator(ILightweightChangeNotifier* shared) : shared(shared) {}

    bool Peek() const { return shared ? shared->PeekHasChanged() : own.PeekHasChanged(); }
    void TryConsume() {
        if (!shared) own.Update();
    }

private:
    LightweightCacheInvalidator own;
    ILightweightChangeNotifier* shared = nullptr;
};

// Counts how often cached texts were built anew, for whoever looks for texts that change too often.
class CacherManager {
public:
    static void OnChange() {
        ++numChangesThisFrame;
        ++totalChanges;
    }

    // --- For tests and tools

    static int TotalChanges() { return totalChanges; }
    static void TryPrintStats();   // at most once in a frame

private:
    inline static int numChangesThisFrame = 0;
    inline static int totalChanges = 0;
};

}   // namespace Tarn::Util
