#pragma once

#include "text/Localization.h"

// Chinese players read numbers and durations in a way of their own.
namespace game::LangUtil {

inline bool IsTraditionalChinese() { return localization().Code() == "zh-TW"; }
inline bool IsChinese() { return localization().Code() == "zh-CN" || IsTraditionalChinese(); }

}   // namespace game::LangUtil
