#include "stores/modules/ModuleEffect.h"

#include "items/ItemSprites.h"
#include "stores/rules/PermanentEffectText.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

EffectSign EffectSign::Add(SceneObject& row, float size) {
    EffectSign sign{Look::AddIcon(row, nullptr, size), Look::AddPlain(row, 0.85f * size)};
    sign.emojiIcon->object().Add<LayoutElement>().SetMin({size, 0}).SetPreferredWidth(size);
    return sign;
}

void EffectSign::Show(const Sprite* picture, const std::string& emoji) const {
    genericIcon->SetSprite(picture);
    genericIcon->object().SetActive(picture != nullptr);
    emojiIcon->SetText(emoji);
    emojiIcon->object().SetActive(!emoji.empty());
}

UIRiduviPermanentUpgradeEffect& UIRiduviPermanentUpgradeEffect::Build(SceneObject& parent, const Effect& effect) {
    SceneObject& line = Look::AddRow(parent, "effect", 7);
    line.Get<HorizontalLayout>()->SetPadding({.left = 8, .right = 6, .top = 5, .bottom = 5});
    auto& row = line.Add<UIRiduviPermanentUpgradeEffect>();
    row.localizedEffect = effect;
    row.effectBG = line.Add<Image>();
    row.effectBG->SetStyle(Look::RowGlass());
    row.sign = EffectSign::Add(line, 20);
    row.effectAmtText = Look::AddPlain(line, Look::NOTE_SIZE, Look::TEXT, true);
    row.effectDescText = Look::AddNote(line, "");
    row.effectDescText->SetColor(Look::TEXT);
    row.effectDescText->object().Add<LayoutElement>().SetPreferredWidth(0).SetFlexible({1, -1});
    row.RefreshLocalizedText();
    return row;
}

void UIRiduviPermanentUpgradeEffect::RefreshLocalizedText() {
    PermanentEffectText text = PermanentEffectText::Of(localizedEffect);
    sign.Show(GetLoadFolderSprite(text.spriteName), text.emoji);
    effectAmtText->SetText(text.amount);
    Look::SetTerm(*effectDescText, text.description);
}

}   // namespace game
