#pragma once

#include "engine/base/Vector.h"

namespace engine {
class Camera;
class Texture;
}   // namespace engine

namespace game {

// Small square pictures that cameras draw, all in one texture: a screen full of them takes one call to the graphics
// card.
class PictureSheet {
public:
    // Room for one picture. It is free again once nobody holds it.
    class Place {
    public:
        Place(size_t page, size_t index) : page(page), index(index) {}
        ~Place();
        Place(const Place&) = delete;

        int Pixels() const;                          // its width and height
        engine::Rect Uv() const;                     // its part of the texture, from the upper left corner
        void GiveTo(engine::Camera& camera) const;   // the camera draws here from now on

    private:
        size_t page, index;
    };

    // Room for a picture of at least so many pixels; less if that is more than MOST, null if the sheet is full.
    static std::shared_ptr<const Place> Take(float pixels);
    inline static engine::Event<> OnFull;   // raised before that: the time to give up what nobody sees
    static constexpr int LEAST = 32, MOST = 256;

    static const std::shared_ptr<engine::Texture>& Picture();
};

}   // namespace game
