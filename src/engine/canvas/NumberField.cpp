#include "engine/canvas/NumberField.h"

#include <charconv>

namespace engine {

NumberField& NumberField::AddTo(TextField& field, bool isWhole) {
    NumberField& number = field.object().Add<NumberField>();
    number.isWhole = isWhole;
    field.maxLength = isWhole ? 9 : 24;
    field.accepts = [signs = std::u32string_view(isWhole ? U"-" : U"-+.eE")](char32_t typed) {
        return (typed >= '0' && typed <= '9') || signs.find(typed) != signs.npos;
    };
    field.OnChanged.Connect(&number, [&number](const std::string& text) { number.Read(text); });
    field.OnEndEdit.Connect(&number, [&number] { number.Write(); });
    number.Write();
    return number;
}

void NumberField::SetValueSilently(double newValue) {
    if (std::exchange(value, newValue) != newValue) Write();
}

void NumberField::Read(std::string_view text) {
    double read = 0;
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), read);
    bool isNumber = fault == std::errc() && end == text.data() + text.size() && std::isfinite(read);
    if (!text.empty() && !isNumber) return;
    if (isWhole) read = std::clamp(std::trunc(read), -1e9, 1e9);
    if (std::exchange(value, read) != read) OnChanged.Raise(value);
}

void NumberField::Write() { Get<TextField>()->SetTextSilently(fmt::format("{}", value)); }

}   // namespace engine
