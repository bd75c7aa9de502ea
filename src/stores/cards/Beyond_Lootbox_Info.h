#pragma once

// Tells which bodies the cards and stars of a series are for.
namespace game::Beyond_Lootbox_Info {

void ShowSeriesInfo(int series);   // 1 or 2

}
