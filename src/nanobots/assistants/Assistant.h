#pragma once

#include "core/CurrencyType.h"
#include "engine/base/Vector.h"
#include "engine/scene/Component.h"
#include "nanobots/rules/AssistantGroup.h"

namespace game {

class AssistantBody;
class ItemInfo;

// One assistant. As an earner it hovers and taps; as a buyer it flies to the tile of what it wants, and buys it there.
class Assistant final : public engine::Component {
public:
    engine::Ref<ItemInfo> desireItem;
    size_t place = 0, ofSoMany = 1;   // its place in the group, whose members take turns at tapping

    ASSISTANT_MODE Mode() const { return mode; }
    void SetMode(ASSISTANT_MODE newMode);
    void SwapSkin(std::string_view skin);   // with a new body it begins as an earner
    void ViewSwitch();                      // puts its body into the view that is shown
    void Kill();

    void OnFrame() override;

    // --- For tests and tools

    std::string_view Skin() const { return botSkin; }

private:
    void NormalMove(float seconds);
    void TapMove(float seconds);
    bool TryBuy();
    engine::Routine CurrencySpawn(CurrencyType currency);

    ASSISTANT_MODE mode = ASSISTANT_MODE::EARNER;
    std::string_view botSkin;
    engine::Ref<AssistantBody> body;
    engine::Vector3 pntTap{0};   // where it hovers
    float tapTime = 0, hangTime = 0;
};

// A row with the two modes of one assistant. Its icon leads to where the assistant is at work.
engine::SceneObject& AddRowAssistant(engine::SceneObject& parent, Assistant& assistant);

}   // namespace game
