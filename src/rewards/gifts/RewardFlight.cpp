#include "rewards/gifts/RewardFlight.h"

#include "ui/UIManager.h"

namespace game {

void LetFly(Reward::Kind kind, int count, engine::Vector2 from, UIPopupManager::Icons icons) {
    using Icon = UIPopupManager::OverrideType;
    const Reward& reward = Reward::Of(kind);
    // A prize with a goal of its own would fly there, even if it is to leave the screen.
    if (!reward.GoesIntoBank() && !icons.forceOffscreen) {
        icons.overrideType = kind == Reward::Kind::Logits       ? Icon::LOGIT
                             : kind == Reward::Kind::Mutagen    ? Icon::MUTA
                             : kind == Reward::Kind::DarkMatter ? Icon::DARK
                                                                : Icon::NONE;
    }
    ui().Popups->CurrencyExplosion(*reward.currency, count, from, icons);
}

}   // namespace game
