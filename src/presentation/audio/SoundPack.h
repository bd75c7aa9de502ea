#pragma once

namespace game {

// The player can buy other sounds for the interface. Their ids begin with the name of their pack: a caller who plays
// "tap" gets "cartoon/tap" while that pack is in use.
class Sound_Pack_Manager {
public:
    static Sound_Pack_Manager& instance();

    // "" for the usual sounds
    const std::string& loadedSoundPack() const { return loaded; }
    // Reads from the store's items which pack is in use now.
    void GetCurrentSoundPack();

private:
    Sound_Pack_Manager() { GetCurrentSoundPack(); }
    std::string loaded;
};

}   // namespace game
