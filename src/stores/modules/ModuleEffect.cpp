#include "stores/modules/ModuleEffect.h"

#include "items/ItemSprites.h"
#include "stores/rules/PermanentEffectText.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

UIRiduviPermanentUpgradeEffect& UIRiduviPermanentUpgradeEffect::Build(SceneObject& parent, const Effect& effect) {
    SceneObject& line = Look::AddRow(parent, "effect", 7);
    line.Get<HorizontalLayout>()->SetPadding({.left = 8, .right = 6, .top = 5, .bottom = 5});
    auto& row = line.Add<UIRiduviPermanentUpgradeEffect>();
    row.localizedEffect = effect;
    row.effectBG = line.Add<Image>();
    row.effectBG->SetStyle(Look::RowGlass());
    row.genericIcon = Look::AddIcon(line, nullptr, 20);
    row.emojiIcon = Look::AddPlain(line, 17);
    row.emojiIcon->object().Add<LayoutElement>().SetMin({20, 0}).SetPreferredWidth(20);
    row.effectAmtText = Look::AddPlain(line, Look::NOTE_SIZE, Look::TEXT, true);
    row.effectDescText = Look::AddNote(line, "");
    row.effectDescText->SetColor(Look::TEXT);
    row.effectDescText->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    row.RefreshLocalizedText();
    return row;
}

void UIRiduviPermanentUpgradeEffect::RefreshLocalizedText() {
    PermanentEffectText text = PermanentEffectText::Of(localizedEffect);
    genericIcon->SetSprite(GetLoadFolderSprite(text.spriteName));
    genericIcon->object().SetActive(genericIcon->GetSprite() != nullptr);
    emojiIcon->SetText(text.emoji);
    emojiIcon->object().SetActive(!text.emoji.empty());
    effectAmtText->SetText(text.amount);
    Look::SetTerm(*effectDescText, text.description);
}

}   // namespace game
