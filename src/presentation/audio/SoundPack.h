#pragma once

#include "presentation/audio/AudioController.h"

namespace game {

// The ids of the sounds that the interface makes all the time. The player can buy others in the store.
struct Sound_Pack {
    std::string info;                    // the item that brings the pack; none for the one that everybody has
    std::string buy, upgrade;            // the first of a thing, and more of it
    std::string quantum;                 // the reward of a flying object
    std::string selectHUD, selectNode;   // toggles; tiles of the tree
    std::string swipeIn, swipeOut;       // panels
    std::string tap, buttonTap;          // the background; buttons
    std::string menuSwipeOpen, menuSwipeClose;
    std::string tooltipExpand, toolTipCollapse;
    std::string pause, unpause;
    std::string buyLogit;   // the doober store
};

class Sound_Pack_Manager {
public:
    static Sound_Pack_Manager& instance();

    const Sound_Pack& loadedSoundPack() const { return loaded; }
    // The player may have chosen another one.
    void GetCurrentSoundPack();

private:
    Sound_Pack_Manager() { GetCurrentSoundPack(); }
    Sound_Pack loaded;
};

// PlayPackSfx(&Sound_Pack::buttonTap)
SfxHandle PlayPackSfx(std::string Sound_Pack::* slot, float volume = 1, float pitch = 1);

}   // namespace game
