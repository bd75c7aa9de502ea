#include "engine/net/JsonText.h"

namespace engine {

std::string ToIndentedString(const Json& value) {
    const std::string compact = value.ToString();
    std::string text;
    size_t depth = 0;
    auto breakLine = [&] { text.append(1, '\n').append(2 * depth, ' '); };
    bool isInText = false;
    for (size_t i = 0; i < compact.size(); ++i) {
        char sign = compact[i];
        if (!isInText && (sign == '}' || sign == ']')) --depth, breakLine();
        text += sign;
        if (sign == '"') isInText = !isInText;
        else if (sign == '\\') text += compact[++i];
        else if (isInText) continue;
        else if (sign == ':') text += ' ';
        else if (sign == ',') breakLine();
        else if (sign != '{' && sign != '[') continue;
        else if (compact[i + 1] == '}' || compact[i + 1] == ']') text += compact[++i];
        else ++depth, breakLine();
    }
    return text + '\n';
}

}   // namespace engine
