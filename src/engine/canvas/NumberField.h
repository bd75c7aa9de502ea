#pragma once

#include "engine/canvas/TextField.h"

namespace engine {

// Makes the text field of its object one for a number: "12", "-0.5" or "3e20", in every language. While the text is no
// number yet, the last number stays valid, and is written again when the player leaves the field. An empty text is 0.
class NumberField final : public Component {
public:
    static NumberField& AddTo(TextField& field, bool isWhole = false);   // whole numbers stay in an int's range

    double Value() const { return value; }
    void SetValueSilently(double value);   // without telling anybody
    Event<double> OnChanged;

private:
    void Read(std::string_view text);
    void Write();

    double value = 0;
    bool isWhole = false;
};

}   // namespace engine
