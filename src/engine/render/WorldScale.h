#pragma once

namespace engine {

// How large the cameras draw the world, as a part of the screen's width and height. Without a graphics card, a full
// garden takes half of its time for its pixels. So while pictures take too long, they have fewer.
class WorldScale {
public:
    static constexpr float SMALL = 0.7f;
    static constexpr double LONGEST = 0.033;   // seconds that a picture may take

    float Value() const { return isSmall ? SMALL : 1; }
    void Learn(double seconds);   // takes how long the last picture took

private:
    bool isSmall = false;
    int dissent = 0;   // so many pictures in a row spoke for the other size
};

}   // namespace engine
