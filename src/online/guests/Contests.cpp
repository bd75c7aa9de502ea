/*
 * Shows contests in the scene from what the global variables say: a trophy beside an item's tile,
 * a stand with the contestants of a match, and a crown on the champion's figure. Trophy and stand
 * each try once at their start and again whenever the variables arrive, so either order works. The
 * stand is torn down and rebuilt each time, while the trophy is kept once it is there. The picture
 * on the stand's board comes from the web site and is cached outside the stand, so rebuilding
 * doesn't need another download.
 */
#include "online/guests/Contests.h"

#include "core/Settings.h"
#include "engine/figures/Figure.h"
#include "engine/render/Mesh.h"
#include "engine/render/Png.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/text/TextRenderer.h"
#include "items/ItemDefs.h"
#include "items/ItemInfo.h"
#include "online/guests/TreeGuests.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/web/ServerMono.h"
#include "presentation/figures/ItemModels.h"
#include "social/community/UIShowLinkPopup.h"
#include "text/LocalizedCase.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "tree/nodes/NodeBase.h"
#include "tree/views/GameViewTechTree.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"
#include "ui/panels/VisitPage.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using Server::GlobalVars;

namespace {

// Gives null if the variable names no known item. The callers check for that and then show
// nothing, or treat the match as undecided.
ItemInfo* ItemOf(std::string_view variable) { return ItemInfo::FindItemOrNull(GlobalVars::Get(variable)); }

// -- The trophy

void ViewContestDetails(const ItemInfo& item, const std::string& url) {
    std::string text =
        Format("w_contest_msg", LocalizedUiText::Get("w_game_title"), Utility::Highlighted(item.DisplayName()));
    ui().ShowDecisionPanel(Invitation(
        {.headerText = "w_contest", .bodyText = text, .sprite = item.icon(), .dismissOnBackgroundTouch = true},
        "w_later", "w_learn_more", [url] { VisitPage(url); }));
}

// A controller steps from item to item, so the trophy gets one that stands for it.
SceneObject& AddContestStar(SceneObject& tree, Ref<ItemInfo> item, const std::string& url) {
    SceneObject& star = tree.AddChild("Contest trophy");
    Present(AddFigure(star, "model/contests/trophy"), 2, 15);
    Ref<ItemInfo> navInfo = ItemInfo::MakeSynthetic(ItemDefs::CreateUniqueifiedId("ContestStar"));
    navInfo->triggerable_tree = &MakeTappable(star, 1.2f, [=](const PointerEvent* pointer) {
        if (!pointer) GameViewTechTree::SetCurrentInfo(navInfo.Get());
        if (item) ViewContestDetails(*item, url);
    });
    return star;
}

// -- The stand

// Shows the picture of all matches from the web site. Until it is loaded, there is no board.
class GetManiaTexture final : public Component {
public:
    void OnStart() override {
        // Hidden until there is a texture, so a failed request, an unreadable picture or an empty
        // "web_site" all leave the stand without a board.
        Get<MeshRenderer>()->SetEnabled(false);
        if (*cachedTexture) ApplyTexture();
        else if (!Setting("web_site").empty()) CallLater(*this, 1_s, [this] { GetTexture(); });
    }

private:
    void GetTexture() {
        // The reply is limited to 16 << 20 = 16,777,216 bytes.
        HttpRequest request{.url = Setting("web_site") + "/live/mania/maniaboard.png", .maxReplyBytes = 16 << 20};
        ServerMono::Send(request, this, [this](const HttpResponse& response) {
            if (response.result != RequestResult::Success)
                return LogWarning("[Contest] The board can't be had: {}", response.error);
            // Another board may have filled the cache while this request was under way; its
            // texture is then used and the reply isn't decoded.
            if (!*cachedTexture) cachedTexture = ReadPng(response.body, "The contest's board");
            if (*cachedTexture) ApplyTexture();
        });
    }
    void ApplyTexture() {
        Get<MeshRenderer>()->overrides.Set("_MainTex", std::shared_ptr<const Texture>(*cachedTexture));
        Get<MeshRenderer>()->SetEnabled(true);
    }

    inline static Lasting<std::shared_ptr<Texture>> cachedTexture;
};

void ViewManiaDetails() {
    UIDecisionPanelParams panel{
        .headerText = "lo_contest_title",
        .subheaderText = LocalizedCase::ToUpperLocalized(LocalizedUiText::Get("w_contest_title")),
        .bodyText = "lo_contest_msg",
        .spriteURL = "ui/community/crown",
        .dismissOnBackgroundTouch = true};
    std::string url = GlobalVars::Get("mania_url");
    // Without an address there is nothing to visit, so the panel has no button that would lead
    // there.
    ui().ShowDecisionPanel(url.empty() ? Notice(panel)
                                       : Invitation(panel, "w_close", "w_learn_more", [url] { VisitPage(url); }));
}

class ContestManiaDisplay final : public Component {
public:
    void OnStart() override {
        // Connected before the first try, because the variables may already be there or may still
        // come. If they are missing, Done finds no items and leaves the place empty.
        GlobalVars::onGotGlobalVars.Connect(this, [this] { Done(); });
        Done();
    }

private:
    void Done() {
        // The old stand goes first, whatever the new state is, so a match that has ended in the
        // variables also disappears from the scene.
        if (stand) stand->Destroy();
        std::string state = GlobalVars::Get("mania_state");
        ItemInfo *first = ItemOf("mania_cont1"), *second = ItemOf("mania_cont2");
        ItemInfo* winner = state == "winner" ? ItemOf("mania_winner") : nullptr;
        // Both contestants must be known. In the state "winner" the winner must be, too: if its
        // name matches no item, winner is null, the state isn't "contest" either, and no stand is
        // built.
        if (first && second && (winner || state == "contest")) SetupView(*first, *second, winner);
    }

    void SetupView(ItemInfo& first, ItemInfo& second, ItemInfo* winner) {
        BuildScope building;
        stand = object().AddChild("Contest");
        MakeTappable(*stand, 3.5f, [](const PointerEvent*) { ViewManiaDetails(); });
        // A winner who isn't one of the two stands between them.
        bool isThird = winner && winner != &first && winner != &second;
        // Two contestants stand 2 × 2.2 = 4.4 apart. With a third in the middle, each neighbour is
        // 3.2 away.
        float apart = isThird ? 3.2f : 2.2f;
        AddContestant(first, -apart, winner == &first);
        AddContestant(second, apart, winner == &second);
        if (isThird) AddContestant(*winner, 0, true);
        std::string call = winner ? Format("lo_results", Utility::Highlighted(winner->DisplayName()))
                                  : LocalizedUiText::Get("w_info2");
        AddCaption(*stand, {0, -2.9f}, 0.42f, Look::TEXT).SetText(call);
        SceneObject& board = AddAt(*stand, "board", {0, 4.6f});
        board.Add<MeshRenderer>([](MeshRenderer& look) {
            look.mesh = MakeQuad({6.4f, 3.6f});
            look.materials = {Material::Find("flat")};
        });
        // Added after the MeshRenderer, which its OnStart looks up on the same object.
        board.Add<GetManiaTexture>();
    }

    void AddContestant(ItemInfo& item, float x, bool hasWon) {
        SceneObject& spot = AddAt(*stand, item.type, {x, 0});
        SceneObject& place = AddAt(spot, "model", {0, 0.3f});
        SceneObject& animal = Present(ItemModel(item).Make(place), 2.4f, x < 0 ? -25 : 25);
        if (Figure* figure = animal.Get<Figure>()) {   // low animals stand on their plinth, too
            constexpr float FLOOR = -1.1f;
            // Lifts the model by half its scaled height above the floor, replacing the 0.3 given
            // before. A figure 2 high at scale 0.6 is 1.2 in the scene, so it is placed at -1.1 +
            // 0.6 = -0.5.
            place.SetPosition({0, FLOOR + figure->Bounds().Size().y * animal.Scale().y / 2, 0});
        }
        // The crown depends on "mania_champ", not on hasWon, so a contestant who holds the title
        // can wear it while the match is still open.
        AddDinoCrown(animal, item.type);
        Present(AddFigure(AddAt(spot, "plinth", {0, -1.3f}),
                          hasWon ? "model/contests/plinth_won" : "model/contests/plinth"),
                3);
        AddCaption(spot, {0, -2.2f}, 0.36f, hasWon ? Look::HIGHLIGHT : Look::LIFE).SetText(item.DisplayName());
        if (hasWon) AddCaption(spot, {0, 2.3f}, 0.42f, Look::HIGHLIGHT).SetText(LocalizedUiText::Get("lo_winner"));
    }

    Ref<SceneObject> stand;
};

// The highest point of a dinosaur's foremost part: plates, sails and wings may be higher, but they lie further back.
Vector3 TopOfHead(Figure& figure) {
    const BoundingBox& bounds = figure.Bounds();
    // The head is taken to be the front 16% of the length, with z pointing forward. A figure from
    // -3 to 2 is 5 long, so the part begins at 2 - 0.8 = 1.2.
    float neck = bounds.max.z - bounds.Size().z * 0.16f;
    // Starts at the lowest height, so that the first higher point in front replaces it. x stays at
    // the centre throughout, which keeps the crown in the middle even if the highest point is at
    // one side.
    Vector3 top(bounds.Center().x, bounds.min.y, neck);
    for (const MeshRenderer* part : figure.object().GetAllInChildren<MeshRenderer>(Inactive::Include)) {
        // The points are compared with the figure's bounds as they are, without a transform of the
        // part, so the meshes have to share the figure's space.
        for (const Vertex& vertex : part->mesh->vertices) {
            const Vector3& point = vertex.position;
            if (point.z >= neck && point.y > top.y) top = {top.x, point.y, point.z};
        }
    }
    return top;
}

}   // namespace

bool ContestController::bContestActive() { return GlobalVars::IsOn("contest_active"); }

void ContestController::OnStart() {
    GlobalVars::onGotGlobalVars.Connect(this, [this] { SpawnContestTrophy(); });
    SpawnContestTrophy();
}

void ContestController::SpawnContestTrophy() {
    constexpr Vector3 BESIDE_THE_TILE(3.5f, 2, -8);
    std::string url = GlobalVars::Get("contest_url");
    ItemInfo* item = ItemOf("contest_item");
    // An existing trophy ends the attempt, so repeated arrivals of the variables don't add a
    // second one. An item without a tile has no place to put it beside.
    if (trophy || !bContestActive() || url.empty() || !item || !item->lifeTile) return;
    trophy = AddContestStar(object(), item, url);
    // Set in world space, since the tile and the trophy may have different parents.
    trophy->SetWorldPosition(item->lifeTile->object().WorldPosition() + BESIDE_THE_TILE);
}

void AddContestStand(SceneObject& place) { place.Add<ContestManiaDisplay>(); }

void AddDinoCrown(SceneObject& dinosaur, std::string_view itemId) {
    Figure* figure = dinosaur.Get<Figure>();
    if (!figure || GlobalVars::Get("mania_champ") != itemId) return;
    // Measured before the crown is added: the search covers all renderers below the dinosaur and
    // would otherwise count the crown.
    Vector3 head = TopOfHead(*figure);
    SceneObject& crown = AddFigure(dinosaur, "model/contests/crown");
    crown.name = "crown";
    // The size follows the body's length: 13% of a length of 5 is 0.65.
    crown.Get<Figure>()->FitInto(figure->Bounds().Size().z * 0.13f);
    crown.SetPosition(head);
}

}   // namespace game
