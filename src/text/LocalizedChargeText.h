#pragma once

// Texts for the panels of quantum charges.
namespace game::LocalizedChargeText {

std::string QuantumReward(const std::string& formattedReward);
std::string EventReward(const std::string& formattedReward);
std::string EventHeader(const std::string& eventSubject);
std::string Highlight(const std::string& value);

}   // namespace game::LocalizedChargeText
