#pragma once

#include "ui/panels/UIDecisionPanelParams.h"

namespace game {

// The words and colours of a question, apart from what its buttons do. A placeholder takes the place of an empty term.
struct DecisionPanelContentSO {
    struct Words {
        std::string term{}, placeholder{};
        const std::string& Text() const { return term.empty() ? placeholder : term; }
    };
    struct Button {
        Words text;
        engine::Color buttonColor = engine::CLEAR;
        bool placeInRow = false;

        const std::string& GetButtonText() const { return text.Text(); }
    };

    Words header, body;
    bool showCancelButton = false;
    std::vector<Button> decisionPanelButtons{};

    const std::string& GetHeaderText() const { return header.Text(); }
    const std::string& GetBodyText() const { return body.Text(); }

    // The actions go to the buttons in their order, and leave the panel open.
    UIDecisionPanelParams ToParams(std::span<const std::function<void()>> actions = {}) const {
        UIDecisionPanelParams params{
            .headerText = GetHeaderText(), .bodyText = GetBodyText(), .showCloseButton = showCancelButton};
        for (const Button& button : decisionPanelButtons) {
            size_t index = params.buttonParams.size();
            params.buttonParams.push_back({.color = button.buttonColor,
                                           .text = button.GetButtonText(),
                                           .onButtonDown = index < actions.size() ? actions[index] : nullptr,
                                           .placeInRow = button.placeInRow});
        }
        return params;
    }
};

}   // namespace game
