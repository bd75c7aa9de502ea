#pragma once

#include "engine/base/Ref.h"

namespace engine {

// Whom an answer is for. One that comes after its owner has gone is dropped; an answer to nobody always comes.
class Owner {
public:
    Owner(const Mortal* owner = nullptr) : owner(owner), isSomebody(owner) {}
    bool IsGone() const { return isSomebody && !owner; }

private:
    Ref<const Mortal> owner;
    bool isSomebody;
};

inline constexpr const Mortal* NOBODY = nullptr;

}   // namespace engine
