#pragma once

#include "core/FrameTrigger.h"

namespace Tarn::Util {

// Tells the cache of a text whether something that the text depends on has changed since the last question. A question
// costs a comparison or two; there are no listeners. A new notifier reports one change, so that a fresh cache builds
// its text once.
class ILightweightChangeNotifier {
public:
    virtual ~ILightweightChangeNotifier() = default;
    virtual bool PeekHasChanged() const = 0;
    virtual bool Update() = 0;   // answers the same, and marks all changes so far as seen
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

// Texts must be translated again: the language changed, or the text of a term.
class LightweightTranslationNotifier : public ILightweightChangeNotifier {
public:
    bool PeekHasChanged() const override { return seen != Current(); }
    bool Update() override {
        int64_t current = Current();
        return std::exchange(seen, current) != current;
    }
    bool ConsumeHasChanged() { return Update(); }

    // --- For tests and tools

    bool HasChanged() const { return PeekHasChanged(); }
    static void InvalidateTranslations() { ++invalidations; }

    // --- Called by nobody today

    static void InvalidateAll() { InvalidateTranslations(); }

private:
    static int64_t Current();

    inline static int64_t invalidations = 0;
    int64_t seen = -1;
};

// Watches the notation and the translations, or only one of the two.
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

// The notifier of a cache: its own, or one that it shares with others. Only the owner of a shared notifier marks a
// change as seen; until then, all caches that share the notifier go on seeing the change.
class Invalidator {
public:
    Invalidator() = default;
    explicit Invalidator(ILightweightChangeNotifier* shared) : shared(shared) {}

    bool Peek() const { return shared ? shared->PeekHasChanged() : own.PeekHasChanged(); }
    void TryConsume() {
        if (!shared) own.Update();
    }

    // --- For tests and tools

    bool Consume() { return shared ? Peek() : own.Update(); }   // answers whether there was a change

private:
    LightweightCacheInvalidator own;
    ILightweightChangeNotifier* shared = nullptr;
};

// Counts how often cached texts were built anew, to find texts that change too often.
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
