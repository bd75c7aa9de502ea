#pragma once

namespace game {

class ItemInfo;

// What automated play does to the screen. This base class has no screen, and does the rules' part of each step at once.
class AutoPlayStage {
public:
    static AutoPlayStage& WithoutScreen();
    virtual ~AutoPlayStage() = default;

    // Whether the main simulation stands and no sequence is under way.
    virtual bool IsReady() const;
    void Reboot(bool isFast);
    virtual void LeaveWorld(bool isFast);   // the world was reset before
    virtual void StartUniverse();

    virtual void ClosePanels() {}
    virtual void ShowTree() {}
    virtual void ShowNew(ItemInfo&) {}
};

}   // namespace game
