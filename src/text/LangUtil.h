#pragma once

#include "text/Localization.h"

// English has a name for every large number. Elsewhere a quintillion may be another number, or none.
// Chinese writes numbers and durations in its own way.
namespace game::LangUtil {

inline bool IsEnglish() { return localization().Code() == "en"; }
inline bool IsTraditionalChinese() { return localization().Code() == "zh-TW"; }
inline bool IsChinese() { return localization().Code() == "zh-CN" || IsTraditionalChinese(); }

}   // namespace game::LangUtil
