#pragma once

#include "engine/render/Mesh.h"

namespace engine {

// Living and built things from a few figures, for worlds without model files. They stand on the ground at the origin
// and look along the z axis, each in its own colours; the same seed gives the same thing.

struct CreatureForm {
    float length = 1;      // of the body, without neck and tail
    float girth = 0.35f;   // its largest height
    float legs = 0.5f;     // their length; 0 for what swims or crawls
    int legPairs = 2;
    float neck = 0.3f, neckRise = 0.5f;   // length, and how steeply it goes up (0 to 1)
    float head = 0.22f, snout = 0.15f;
    float tail = 0.6f;
    float fins = 0;   // size of fins on back, tail and sides
    Color skin = Color::Hex(0x8fa67a), belly = Color::Hex(0xd8cfa8);
    uint32_t seed = 1;
};
std::shared_ptr<Mesh> MakeCreature(const CreatureForm& form);

struct PlantForm {
    float height = 1;
    float trunk = 0.05f;   // its radius at the ground
    int branches = 5;
    float crown = 0.3f;   // size of the balls of leaves; 0 for bare branches
    Color bark = Color::Hex(0x6b4f3a), leaves = Color::Hex(0x5d9b57);
    uint32_t seed = 1;
};
std::shared_ptr<Mesh> MakePlant(const PlantForm& form);

struct BuildingForm {
    Vector3 size{1, 2, 1};
    int floors = 8;
    int steps = 1;    // how often it gets narrower on its way up
    float roof = 0;   // height of a pointed roof
    Color walls = Color::Hex(0x4a5a6a), windows = Color::Hex(0xffd98a);
    float lit = 0.6f;   // the part of the windows with light behind them
    uint32_t seed = 1;
};
// The windows are its second part: give it a material that shines.
std::shared_ptr<Mesh> MakeBuilding(const BuildingForm& form);

// A stone, or a hill seen from far away.
std::shared_ptr<Mesh> MakeRock(float size, const Color& color, uint32_t seed = 1);

}   // namespace engine
