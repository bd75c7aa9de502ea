#pragma once

#include "engine/canvas/Image.h"

namespace game {

// The avatars that the player may choose, each pressed by "avatar " and its value. Above them stands the one that the
// backend has accepted.
class PlayerProfilePickPicture final : public engine::Component {
public:
    // During the introduction, the panel's button is the only way out.
    static void Show(bool tutorial);
    inline static engine::Event<> OnPictureChanged;   // the picker was left by its button

    engine::Ref<engine::Image> currentImg;

    void OnCreate() override;

private:
    void CreatePicker(engine::SceneObject& grid, const std::string& url);
    void ShowCurrent();
};

// Swatches for the background or the outline of the player's card, each pressed by "colour " and its digits.
class PlayerProfilePickColor final : public engine::Component {
public:
    static constexpr const char* COLOR_TRANSP_KEY = "none";
    static constexpr int COLOR_TRANSP_VALUE = -1;

    static void Show(std::string stat);   // OwnProfile::STAT_COLOR_MAIN or STAT_COLOR_ALT
    static std::vector<std::string> Swatches(bool includeTransparent, bool includeLightColors);

    std::string stat;
    engine::Ref<engine::Image> currentImg;

    void OnCreate() override;

private:
    void CreatePicker(engine::SceneObject& grid, const std::string& hex);
    void Choose(int value);
};

}   // namespace game
