#pragma once

#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Layout.h"
#include "ui/kit/StatefulBehavior.h"

// Widgets that change what the player can see and press. A property that a state leaves unset doesn't change.
namespace Quill::UI::Stateful {

class StatefulButtonBase : public StatefulBehavior {
public:
    struct StateMapping : StateMappingBase {
        std::optional<bool> buttonCanInteract{};
        std::optional<engine::Color> setImageColor{};
        std::optional<engine::Color> shadowColor{};   // clear for no shadow
    };

    engine::Ref<engine::Button> button;
    engine::Ref<engine::Image> image;
    std::vector<StateMapping> states;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;
};

class StatefulImageTinter : public StatefulBehavior {
public:
    struct StateMapping : StateMappingBase {
        engine::Color setColor{};
    };

    std::vector<engine::Ref<engine::Image>> targets;
    std::vector<StateMapping> states;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;
};

class StatefulLayoutElement : public StatefulBehavior {
public:
    struct Size {
        std::optional<float> width{}, height{};
    };
    struct StateMapping : StateMappingBase {
        std::optional<int> aliasedState{};   // the state behaves like this one
        std::optional<bool> ignoreLayout{};
        Size min{}, preferred{}, flexible{};
    };

    engine::Ref<engine::LayoutElement> layoutElement;
    std::vector<StateMapping> states;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;
};

class StatefulRectTransforms : public StatefulBehavior {
public:
    struct StateChild {
        engine::Ref<engine::CanvasRect> targetTransform{};
        std::optional<engine::Vector2> setPosition{};
        bool modifyTopLeft = false;           // moves the rectangle's left and upper edge there instead
        engine::Vector2 positionMask{1, 1};   // how much of the way the rectangle goes on each axis, from 0 to 1
        std::optional<bool> setGameObjectActive{};
    };
    struct StateMapping : StateMappingBase {
        std::vector<StateChild> effects{};
    };

    std::vector<StateMapping> states;

protected:
    void Init() override;
    bool HandleStateChange(int, int newState, const std::string&, bool) override;
};

}   // namespace Quill::UI::Stateful
