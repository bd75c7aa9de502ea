#pragma once

#include "core/Constants.h"

// What the setting "mode" opens. From the least finished to the most, the modes are DEBUG, ALPHA, BETA and PRODUCTION.
namespace game::Constants {

inline bool Feature_ProdOnly() { return IsProduction(); }
inline bool Feature_NotProd() { return !IsProduction(); }
inline bool Feature_DebugOnly() { return mode() == APPLICATION_MODE::DEBUG; }
inline bool Feature_AlphaOnly() { return mode() == APPLICATION_MODE::ALPHA; }
inline bool Feature_BetaOnly() { return mode() == APPLICATION_MODE::BETA; }
inline bool Feature_AlphaOrLess() { return Feature_DebugOnly() || Feature_AlphaOnly(); }
inline bool Feature_BetaOrLess() { return Feature_AlphaOrLess() || Feature_BetaOnly(); }
inline bool Feature_BetaOrDebug() { return Feature_BetaOnly() || Feature_DebugOnly(); }

}   // namespace game::Constants
