#pragma once

namespace game::LocalizedBeyondText {

std::string SeriesEnhancement(bool seriesTwo);
std::string RareUpgrade(const std::string& highlightedType, bool interstellar);

}   // namespace game::LocalizedBeyondText
