#pragma once

#include "engine/figures/FigureData.h"
#include "figures/Form.h"

namespace figures {

// A limb that moves by itself, with all that hangs on it.
struct Mover {
    enum class Kind { Leg, Arm, Tail, Wing, Fin, Neck, Feeler };
    Kind kind;
    Vector3 root, tip;
    float amount = 1;   // a factor on the usual swing
};

// How the whole body moves.
struct Gait {
    enum class Kind { Swim, Dive, Slither, Pulse, Wobble, Sway, Hover };
    Kind kind;
    float amount = 1;
};

// One line of a blend shape: what lies around a place is moved, and scaled about it.
struct Warp {
    Matrix place{1};   // maps a ball of radius 1 around the origin to the places that the line reaches
    Vector3 move{0}, scale{1};
    bool sparesSkin = false;
};

// A recipe with all its repeats, kin and colours resolved: every form in its place in the figure.
struct Blueprint {
    struct Piece {
        std::string name;
        int parent = -1;
        Vector3 pivot{0};
        bool isHidden = false;
        std::vector<Form> forms;
        std::vector<std::pair<std::string, std::vector<Warp>>> shapes;
    };
    std::vector<Piece> pieces{1};
    std::vector<Mover> movers;
    std::vector<Gait> gaits;
    float tempo = 1, detail = 1;
    std::optional<float> pace;
    engine::Portrait portrait;
    uint64_t fingerprint = 0;   // the fingerprint of all lines that were read for the figure
};

}   // namespace figures
