#pragma once

namespace MissionsV2 {

// The tracks on which chapters run side by side: life, civilisation and the future.
enum class TreeType : int { NONE, ZEZ, CIV, FUTURE };

inline constexpr std::array TRACKS = {TreeType::ZEZ, TreeType::CIV, TreeType::FUTURE};

// The track's place in TRACKS. NONE goes with the first track.
constexpr size_t IndexOf(TreeType track) { return track == TreeType::NONE ? 0 : size_t(track) - 1; }

}   // namespace MissionsV2
