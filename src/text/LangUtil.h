#pragma once

#include "text/Localization.h"

// Chinese writes numbers and durations in its own way.
namespace game::LangUtil {

inline bool IsTraditionalChinese() { return localization().Code() == "zh-TW"; }
inline bool IsChinese() { return localization().Code() == "zh-CN" || IsTraditionalChinese(); }

}   // namespace game::LangUtil
