#pragma once

namespace game {

enum class MetaTag : int;

// Whether the tag is a kind of bodies in the Beyond.
bool isBeyondTag(MetaTag tag);
// Whether the tag is such a kind with a rare card of its own.
bool isBeyondRareTag(MetaTag tag);

}   // namespace game
