#pragma once

#include "engine/base/Color.h"
#include "engine/scene/Component.h"

// What the customisations of the store change in the world. Each component belongs to the object that it changes.
namespace game {

// Follows what the player wears, from its first frame on.
class CosmeticBase : public engine::Component {
public:
    void OnStart() override { Setup(); }

protected:
    virtual void Setup();
    virtual void SetCosmeticState() = 0;
    static bool IsEquipped(std::string_view itemID);
};

// Adds to a garden object the cosmetic of its item, if that has one.
void AddCosmeticOf(std::string_view itemID, engine::SceneObject& life);

class CosmeticFlatWorm final : public CosmeticBase {
    void SetCosmeticState() override;
};

class CosmeticTetrapod final : public CosmeticBase {
    void SetCosmeticState() override;
};

// A skin replaces the planet's ball and its air. Only Pangaea keeps both, and moves the continents back together. With
// the wireframe Earth comes a wireframe Moon.
class CosmeticEarth final : public CosmeticBase {
public:
    engine::Ref<engine::SceneObject> orbit;   // the Moon's orbit
    static bool WearsAnySkin();

private:
    void SetCosmeticState() override;
    void DressMoon(bool isWireframe);

    engine::Ref<engine::SceneObject> skin, wireFrameMoon;
    std::string_view worn;
};

// Objects that are there only while one item is worn.
class CosmeticProps : public CosmeticBase {
public:
    std::vector<engine::Ref<engine::SceneObject>> stuff;

protected:
    explicit CosmeticProps(const char* itemID) : itemID(itemID) {}
    void SetCosmeticState() override;

    const char* itemID;
};

// The hidden creature. The picture is blurred while the camera looks at it.
class CosmeticBigfoot final : public CosmeticProps {
public:
    CosmeticBigfoot();
    static bool IsInFocus();

    void OnFrame() override { Blur(IsInFocus()); }
    void OnDisable() override { Blur(false); }

private:
    void Blur(bool isOn);

    bool isBlurred = false;
};

// The fire of the active volcano.
struct CosmeticVolcano final : CosmeticProps {
    CosmeticVolcano();
};

struct Cosmetic_StarPack_1 final : CosmeticProps {
    Cosmetic_StarPack_1();
};

// The host of the dinosaurs' garden, in its own skin or dressed for the beach.
class CosmeticArchie final : public CosmeticBase {
public:
    engine::Ref<engine::SceneObject> normalSkin, hawaiiSkin;

private:
    void SetCosmeticState() override;
};

// Turns the dinosaurs' garden into night: another sky, a cool sun, and the Moon.
class Cosmetic_Meso_Night final : public CosmeticBase {
public:
    inline static engine::Ref<Cosmetic_Meso_Night> instance;

    std::string nightSky = "night of space";
    engine::Color nightColor = engine::Color::Hex(0x8fa8ff), nightFog = engine::Color::Hex(0x0c1430);
    engine::Ref<engine::SceneObject> moon, godRay;
    bool active = false;

    // To be called after a view has set its own light.
    static void ApplyIfActive();
    void ApplyNightLighting();

private:
    void Setup() override;
    void SetCosmeticState() override;

    std::optional<engine::Color> dayColor;
};

}   // namespace game
