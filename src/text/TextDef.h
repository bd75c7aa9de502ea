#pragma once

// Texts that many screens share. The functions answer in the current language.
namespace game::TextDef {

inline constexpr const char* boostOff = " <sprite=6>";   // the icon of the plain boost, in spite of the name
inline constexpr const char* boostMainOverDrive = " <sprite=5>";
inline constexpr const char* boostOn = " <sprite=12>";   // the boost with the dinosaurs
inline constexpr const char* boostDinoOverDrive = " <sprite=13>";
inline constexpr const char* nanobotTapOn = " <sprite=107 tint=1>";

std::string INTRO_MESSAGE();
std::string ZEZ_TAP();
std::string IDEA_TAP();
std::string W_OKAY();
std::string W_GOTIT();
std::string PRESTIGE_1();
std::string PRESTIGE_1_MSG2();
std::string PRESTIGE_1_MSG3();
std::string PRESTIGE_1_MSG4();

// The icon beside incomes that are boosted; "" for incomes that aren't. Beside a bank, the icon of tapping nanobots is
// shown instead.
std::string getBoostStatus(bool bankView = false);

}   // namespace game::TextDef
