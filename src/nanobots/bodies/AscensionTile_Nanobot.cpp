#include "nanobots/bodies/AscensionTile_Nanobot.h"

#include "nanobots/bodies/AssistantBody.h"
#include "nanobots/bodies/NanobotSkinCatalog.h"
#include "tree/nodes/LifeTile.h"

using namespace engine;

namespace game {

bool AscensionTile_Nanobot::IsNanobotCountNode(std::string_view id) {
    constexpr std::string_view PREFIX = "a_nanobot_";
    return id.starts_with(PREFIX) && id.size() > PREFIX.size() &&
           id.find_first_not_of("0123456789", PREFIX.size()) == id.npos;
}

void AscensionTile_Nanobot::DressTiles() {
    for (const auto& [id, item] : ItemInfo::items()) {
        auto* tile = IsNanobotCountNode(id) ? dynamic_cast<LifeTile*>(item->lifeTile.Get()) : nullptr;
        if (tile) tile->object().Add<AscensionTile_Nanobot>([&](auto& added) { added.baseTile = tile; });
    }
}

void AscensionTile_Nanobot::OnCreate() {
    baseTile->OnTapped.Connect(this, [this] { StartWave(); });
}

// Shows only whether the nanobot is bought. The tile's own ring says whether it is selected, and whether it can be paid
// now or after a reboot.
void AscensionTile_Nanobot::OnFrame() {
    constexpr float OF_THE_LENS = 1.25f;
    TileFace& face = baseTile->Face();
    bool isShown = IsOpen(face.GetContent().state) && face.GetContent().detail != TileDetail::Dot;
    if (isShown && !body) body = AssistantBody::Make(face.object(), NanobotSkinCatalog::DEFAULT_BODY);
    if (!body) return;
    if (std::exchange(baseTile->hidesIcon, isShown) != isShown) baseTile->Refresh();
    body->object().SetActive(isShown);
    body->object().SetScale(face.GetContent().radius * OF_THE_LENS);
    body->object().SetPosition({0, 0, -0.6f});

    bool isUnlocked = IsOwned(face.GetContent().state);
    if (std::exchange(wasUnlocked, isUnlocked) != isUnlocked) isUnlocked ? body->SetAsEarner() : body->SetAsleep();
}

void AscensionTile_Nanobot::OnDisable() {
    pendingReaction.Cancel();
    if (body) body->ResetAction();
}

void AscensionTile_Nanobot::StartWave() {
    for (auto* tile : object().Parent()->GetAllInChildren<AscensionTile_Nanobot>())
        tile->React(std::abs(tile->object().Position().x - object().Position().x));
}

// Only nanobots that are in sight hop. Seen from afar, tiles are dots.
void AscensionTile_Nanobot::React(float distance) {
    constexpr float waveSpeed = 16;   // units of the tree a second
    pendingReaction.Cancel();
    if (!body || !body->IsActive()) return;
    if (distance == 0) return body->PlayAction();
    pendingReaction = CallLater(*this, Duration::Seconds(distance / waveSpeed), [this] {
        if (body->IsActive()) body->PlayAction();
    });
}

}   // namespace game
