#pragma once

namespace game {

class ItemInfo;

// A popup that tells what a glitch or a gate of the future still waits for: a level, a rank, the chapter before its
// own. One popup is open at a time.
class UnlockGlitchDetail {
public:
    static void ShowUnglitchDetailPopup(const ItemInfo& glitch);
    static void ShowFutureGateDetailPopup(const ItemInfo& futureGate);
};

// Lists all that a tile needs when some of it is sold in a store, and leads to each entry.
class UnlockPreviewGlitch {
public:
    static void Show(const ItemInfo& info);
};

}   // namespace game
