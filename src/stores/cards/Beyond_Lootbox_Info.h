#pragma once

// Tells which bodies the cards and stars of a series are for.
namespace game::Beyond_Lootbox_Info {

void ShowSeriesOneInfo();
void ShowSeriesTwoInfo();

}   // namespace game::Beyond_Lootbox_Info
