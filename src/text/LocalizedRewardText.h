#pragma once

namespace game {

class Cry;

// The icon in front of a number of copies of a card.
const char* CopiesSign();

// Texts for the income of the time away, and for the possible contents of loot boxes. Cards of series 0 belong to no
// series.
namespace LocalizedRewardText {

std::string OfflineSummary(double seconds, int boostedPercent, const std::string& icon);
std::string OfflineDouble(const Cry& amount, std::string_view key,
                          const std::string& color);   // names twice the amount

const char* SeriesIcon(int series);
std::string SeriesCards(int series, int count);
std::string Guaranteed(bool epic, int count, int series);
std::string EpicChance(const std::string& percentage, int series);
std::string RareChance(const std::string& percentage, int series);
std::string Percent(float chance);   // "12.5%"

}   // namespace LocalizedRewardText

}   // namespace game
