#pragma once

// What is wrong with the things that a player has typed. The panels ask while the player types, and UserAccount asks
// again before it sends anything.
namespace game::AccountChecks {

using Fault = std::optional<std::string>;   // the text that the player reads; none without a fault
using Text = const std::string&;

inline constexpr size_t SHORTEST_PASSWORD = 8;

bool IsValidEmail(std::string_view email);

Fault Filled(std::initializer_list<std::string_view> fields);
Fault Email(Text email);
Fault Password(Text password);
// Both check a password and its repetition. FirstPassword first looks whether they differ, NewPassword whether the
// password is too short.
Fault FirstPassword(Text password, Text password2);
Fault NewPassword(Text password, Text password2);

Fault SignIn(Text email, Text password);
Fault SignUp(Text email, Text password, Text password2);
Fault ConfirmForgotPassword(Text email, Text password, Text password2, Text code);
Fault ChangePassword(Text email, Text newPassword, Text newPassword2);

// The first fault in the list, if there is any.
Fault FirstOf(std::initializer_list<Fault> faults);

}   // namespace game::AccountChecks
