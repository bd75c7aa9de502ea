#pragma once

#include "save/SaveTexts.h"

namespace game {

// A value that a room keeps in the player's save, under a name that is part of the save format:
//
//     SavedValue<double> minBoost("minBoost");
//
// It is read with every load and written with every save, in all simulations. Where a save doesn't have it, it starts
// over. A SavedValue stands at file scope or is static, for as long as the program runs.
class SavedValueBase {
public:
    SavedValueBase(const SavedValueBase&) = delete;

    static void ReadAll(const engine::OrderedMap<std::string, std::string>& customVars);
    static void WriteAll(engine::OrderedMap<std::string, std::string>& customVars);

    const std::string& Key() const { return key; }

protected:
    explicit SavedValueBase(std::string key);
    virtual ~SavedValueBase();
    virtual void Read(const std::string* text) = 0;   // null when the save has none
    virtual std::string Write() const = 0;

    const std::string key;
};

template <class T>
class SavedValue : public SavedValueBase {
public:
    explicit SavedValue(std::string key, T start = T()) : SavedValueBase(std::move(key)), start(start), value(start) {}

    operator const T&() const { return value; }
    const T& operator*() const { return value; }
    SavedValue& operator=(T newValue) {
        value = std::move(newValue);
        return *this;
    }

private:
    void Read(const std::string* text) override {
        using namespace SaveFileParserUtil;
        if (!text) {
            value = start;
        } else if constexpr (std::is_same_v<T, std::string>) {
            value = *text;
        } else if constexpr (std::is_same_v<T, bool>) {
            value = ConvertSavePairToBool(*text);
        } else if constexpr (std::is_integral_v<T>) {
            value = T(ConvertSavePairToInt(key, *text));
        } else if constexpr (std::is_same_v<T, BigNumber>) {
            value = ConvertSavePairToBigDouble(key, *text);
        } else {
            value = T(ConvertSavePairToDouble(key, *text));
        }
    }
    std::string Write() const override {
        if constexpr (std::is_same_v<T, std::string>) {
            return value;
        } else {
            return SaveText(value);
        }
    }

    const T start;
    T value;
};

}   // namespace game
