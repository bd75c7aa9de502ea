#pragma once

#include "engine/base/Ref.h"

namespace engine {

// The object that an answer is for. An answer that comes after its owner has gone is dropped; without an owner it
// always arrives.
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
