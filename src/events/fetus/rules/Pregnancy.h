#pragma once

// How far the child of the event about the nine months has come. Months count from 0, and -1 is none.
namespace game::Pregnancy {

// A month's part of the one clip in which the child grows.
struct UnlockStage {
    std::string_view itemId;
    float startFrame, stopFrame;
};
constexpr UnlockStage MONTHS[] = {
    {"lte_fetus_g_month_1", 0, 0},     {"lte_fetus_g_month_2", 0, 35},    {"lte_fetus_g_month_3", 35, 54},
    {"lte_fetus_g_month_4", 54, 70},   {"lte_fetus_g_month_5", 70, 118},  {"lte_fetus_g_month_6", 118, 160},
    {"lte_fetus_g_month_7", 160, 208}, {"lte_fetus_g_month_8", 208, 285}, {"lte_fetus_g_month_9", 285, 374},
};
constexpr int LAST_MONTH = 8;
constexpr std::string_view BIRTH = "lte_fetus_r_birth";

int MonthOf(std::string_view itemId);
int MonthReached();   // the latest month that is owned, even if earlier ones are missing
bool IsBorn();

}   // namespace game::Pregnancy
