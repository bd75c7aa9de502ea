#include "chamber/semblance/SemblanceDialogues.h"
#include "core/GameController.h"
#include "engine/text/Font.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemLiterals.h"
#include "support/looks/Speaking.h"
#include "support/players/FollowingHints.h"
#include "support/worlds/Rebooting.h"
#include "text/LocalizedUiText.h"
#include "tree/camera/CameraHandler.h"
#include "tree/hud/Hud.h"
#include "tree/nodes/LifeTile.h"
#include "tree/nodes/TileFace.h"
#include "tree/views/GameView.h"
#include "ui/UIManager.h"
#include "ui/kit/TextEffects.h"

using namespace engine;

namespace game {
namespace {

class SemblancePlaces : public FollowingHints {
protected:
    void Arrive(bool inSecondRun) {
        OpenWithoutScene();
        for (const char* id : {"item_earth", "item_flat_worm", "item_brain_10"}) Item(id).SetOwned(1);
        if (inSecondRun) OwnTheEngine();
        Item("ftue_eventreturn_tut_started").SetOwned(1);
        SaveAndRestart();
        OpenTree();
    }
    static SceneObject& Place(std::string_view remark) {
        return *GameController::GetView(GameViewID::TREE)->object().FindDescendant(remark);
    }
    static SemblenceTreeDialogueManager& SpeakerOf(std::string_view remark) {
        return *Place(remark).GetInChildren<SemblenceTreeDialogueManager>(Inactive::Include);
    }
};

// Where the name of a tile stands, as TileFace lays it out.
Rect PlaceOfName(const NodeBase& tile) {
    const ItemInfo& item = *tile.itemInfo;
    float size = item.IsGenerator() ? TileFace::GENERATOR_NAME_SIZE : TileFace::NAME_SIZE;
    TextLayout name;
    name.SetText(item.DisplayName());
    TextStyle style{.font = Font::Find("Quicksand"), .size = size, .bold = true, .align = TextAlign::Center};
    Vector2 extent = TileFace::FitName(name, style, tile.nameRoom);
    return Rect::Of(Vector2(item.position) + Vector2(-extent.x / 2, TileRadius(item)), extent);
}

}   // namespace

TEST_F(SemblancePlaces, AreThereFromTheSecondRunOnAndAnswerAPress) {
    Arrive(false);
    for (const char* remark : {"semblance_at_memory", "semblance_at_flatworm"}) EXPECT_FALSE(Place(remark).IsActive());
    Kill();
    Arrive(true);
    SemblenceTreeDialogueManager& speaker = SpeakerOf("semblance_at_memory");
    ASSERT_TRUE(speaker.TryTriggerItem(Trigger::PRIMARY, true));
    PassUntil([&] { return speaker.typeWriter->IsFinished(); });
    EXPECT_EQ(speaker.treeText->Text(), LocalizedUiText::Get("semblance_at_memory"));
    GameController::LoadView(GameViewID::EARTH);
    GameController::LoadView(GameViewID::TREE);
    EXPECT_EQ(speaker.treeText->Text(), "") << "it doesn't wait for a player who has gone";

    ASSERT_TRUE(SpeakerOf("semblance_at_flatworm").TryTriggerItem(Trigger::PRIMARY, true));
    Pass(1);
    EXPECT_EQ(PanelText(), LocalizedUiText::Get("semblance_at_flatworm"));
}

TEST_F(SemblancePlaces, SpeakWhereTheHudLeavesRoom) {
    Arrive(true);
    SemblenceTreeDialogueManager& speaker = SpeakerOf("semblance_at_memory");
    Vector3 words = speaker.treeText->object().WorldPosition() + Vector3(speaker.treeText->Layout().Box().Center(), 0);
    CameraHandler& camera = *GameController::camHandler;
    auto& hud = dynamic_cast<Hud&>(*ui().hud);
    auto isCovered = [&] {
        Vector2 seen(camera.cam().WorldToScreen(words));
        return std::ranges::any_of(hud.CoveredPlaces(), [&](const Rect& part) { return part.Contains(seen); });
    };
    Vector3 behindBank = camera.cam().ScreenToWorld({hud.CoveredPlaces().front().Center(), camera.CamDistance()});
    camera.PlaceAt(camera.PanTarget() + words - behindBank);
    Pass(1);
    EXPECT_TRUE(isCovered());
    ASSERT_TRUE(speaker.TryTriggerItem(Trigger::PRIMARY, true));
    Pass(1);
    EXPECT_FALSE(isCovered());
}

TEST_F(SemblancePlaces, HideNoNameInAnyLanguage) {
    Arrive(true);
    for (const Localization::Language& language : Localization::TranslatedLanguages()) {
        SCOPED_TRACE(language.code);
        Speaking speaking(language.code);
        std::vector<Rect> taken;
        for (const char* remark : {"semblance_at_memory", "semblance_at_flatworm"}) {
            constexpr float CAGE = 0.7f;
            SemblenceTreeDialogueManager& speaker = SpeakerOf(remark);
            Vector2 place(Place(remark).WorldPosition());
            taken.push_back(Rect::Around(place, Vector2(2 * CAGE)));
            if (!speaker.treeText) continue;
            speaker.treeText->SetText(LocalizedUiText::Get(remark));
            std::span<const TextLine> lines = speaker.treeText->Layout().Lines();
            for (const TextLine& line : lines)
                taken.push_back(
                    {place + Vector2(line.left, line.bottom), place + Vector2(line.left + line.width, line.top)});
            EXPECT_GT(lines.back().bottom, CAGE) << "the words lie on the semblance";
        }
        for (const NodeBase* tile :
             GameController::GetView(GameViewID::TREE)->object().GetAllInChildren<NodeBase>(Inactive::Include)) {
            if (!tile->itemInfo) continue;
            for (const Rect& area : taken) EXPECT_FALSE(area.Overlaps(PlaceOfName(*tile))) << tile->itemInfo->type;
        }
    }
}

}   // namespace game
