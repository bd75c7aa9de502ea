/*
 * Plays the scene in which a body gains ranks. The ranks are applied first, and the record of that
 * change then feeds both the panel and the prizes. Build sets up the solid body, a wireframe copy
 * on the same turntable and the panel; Perform moves them in step, with waits in real time between
 * two taps. The surface goes through the dissolve, while transparent parts are scaled instead,
 * from sizes noted in Build.
 */
#include "beyond/story/RankUpCutscene.h"

#include "beyond/sky/garden/SkyStages.h"
#include "beyond/sky/looks/SkyLooks.h"
#include "core/Constants.h"
#include "engine/figures/Figure.h"
#include "engine/render/Mesh.h"
#include "items/ItemInfo.h"
#include "presentation/audio/AudioController.h"
#include "presentation/effects/materials/Dissolve.h"
#include "presentation/effects/materials/Wireframes.h"
#include "presentation/effects/motion/Rotators.h"
#include "rewards/boxes/RewardReveal.h"
#include "text/LocalizedUiText.h"
#include "text/ReadableNumbers.h"
#include "ui/UIManager.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

// -- The panel

static SceneObject& AddRank(SceneObject& parent, const char* name, int rank, double payout, const Color& color) {
    SceneObject& lines = Look::AddColumn(parent, name, 2);
    // Both ranks are placed at the same spot, so one has to be faded out before the other appears.
    RectOf(lines).PlaceAt(BOTTOM, {0, 80}, {420, 64});
    lines.Add<CanvasGroup>();
    Look::AddTitle(lines, LocalizedUiText::Format("rank_number", rank)).SetColor(color);
    std::string factor = MakeReadableNumber(payout, {.compact = true, .omitsZeros = true});
    std::string text = fmt::format("×{} {}", factor, LocalizedUiText::Get("d_payout"));
    Look::Align(Look::AddName(lines, text), TextAlign::Center);
    return lines;
}

// Shows only the first and the last rank of the rise: from 3 with a count of 2, the panel goes
// from 3 to 5 and leaves out 4.
RankUpGeneratorUI& RankUpGeneratorUI::Add(SceneObject& parent, const ItemInfo& body, const Beyond::BodyRankUp& rise) {
    SceneObject& panel = AddRect(parent, "ranks").object();
    RankUpGeneratorUI& made = panel.Add<RankUpGeneratorUI>();
    Label& title = Look::AddTitle(panel, body.DisplayName());
    TextStyle style = title.Style();
    style.size = 36;
    title.SetStyle(style);
    made.nameLabel = &title.rect().PlaceAt(TOP, {0, -60}, {600, 48}).object();
    // HideNextRank fades the name together with the new rank, and needs this group on it.
    made.nameLabel->Add<CanvasGroup>();
    made.curRankContainer = &AddRank(panel, "now", rise.from, rise.payoutBefore, Look::TEXT);
    made.nextRankContainer = &AddRank(panel, "next", rise.from + rise.count, rise.payoutAfter, Look::HIGHLIGHT);
    made.nextRankContainer->Get<CanvasGroup>()->SetAlpha(0);
    return made;
}

void RankUpGeneratorUI::HideCurRank(Duration duration) {
    constexpr float RISE = 50;
    CanvasRect& rect = RectOf(*curRankContainer);
    FadeTo(*curRankContainer->Get<CanvasGroup>(), 0, duration);
    // The target is relative to the present position, so the column leaves upwards by 50 from
    // wherever it is.
    MoveAnchoredTo(rect, rect.AnchoredPosition() + Vector2(0, RISE), duration).Ease(OutQuad);
}

void RankUpGeneratorUI::ShowNextRank(Duration duration) {
    nextRankContainer->SetScale(0.5f);
    // OutBack overshoots full size a little before it settles there.
    ScaleTo(*nextRankContainer, 1, duration).Ease(OutBack);
    FadeTo(*nextRankContainer->Get<CanvasGroup>(), 1, duration);
}

void RankUpGeneratorUI::HideNextRank(Duration duration) {
    for (SceneObject* part : {nameLabel, nextRankContainer}) {
        FadeTo(*part->Get<CanvasGroup>(), 0, duration);
        ScaleTo(*part, 2, duration);
    }
}

// -- The cutscene

constexpr float MODEL_SIZE = 2.5f;

static SceneObject& AddBody(SceneObject& parent, std::string_view body, float scale = 1) {
    SceneObject& made = SkyLooks::MakeModel(body, parent);
    auto* resize = made.GetInChildren<Rankup_Cutscene_Resize>();
    // Sets the scale outright instead of multiplying the model's own. With a newSize of 2 and a
    // scale of 2.475, the body gets 4.95; without the component it gets 2.475.
    made.SetScale(resize ? resize->newSize * scale : Vector3(scale));
    return made;
}

// Gas and light have no surface that could burn away, and no edges.
static bool HasSurface(MeshRenderer& part) {
    // The queue tells transparent parts from solid ones, but a part inside a Figure counts as
    // solid whatever its queue.
    return part.Queue() < Material::TRANSPARENT || part.object().GetInParents<Figure>();
}

static void AddWireframe(SceneObject& parent, std::string_view body) {
    // The solid body gets its 2.5 from its parent, while this copy carries 2.475 itself, as its
    // parent only grows to 1. So the edges lie just inside the surface.
    SceneObject& copy = AddBody(parent, body, 0.99f * MODEL_SIZE);
    auto* marked = copy.GetInChildren<RankUpObject>();
    for (MeshRenderer* part : copy.GetAllInChildren<MeshRenderer>()) {
        // Parts without edges are switched off but stay in the copy.
        bool hasEdges = HasSurface(*part) &&
                        !(marked && std::ranges::count(marked->nonWireframeMeshes, part, &Ref<MeshRenderer>::Get));
        part->SetEnabled(hasEdges);
        if (!hasEdges) continue;
        // The edges of a smooth ball would melt into one glare.
        if (!part->object().GetInParents<Figure>()) part->mesh = MakeSphere(0.5f, 10);
        Wireframer::Wireframeize(*part);
    }
}

Routine RankUpCutscene::Play(Ref<ItemInfo> bar) {
    // With no rank waiting, it ends without raising OnCutsceneCompleted; a listener hears of it
    // only when ranks were applied.
    if (int(bar->UnplayedRankUps()) < 1) co_return;
    if (Constants::SkipCutscenes) {
        co_await SkipRankUpCutscene(bar);
    } else {
        // Applied before the screen exists, so the ranks don't depend on the scene being played to
        // its end. The body has its new rank from here on, and the old values are left only in the
        // record.
        Beyond::BodyRankUp rise = Beyond::ApplyRankUps(*bar);
        instance = MakeScreen().Add<RankUpCutscene>();
        // Build reads both the body and the rise, so they have to be set before Begin.
        instance->info = bar;
        instance->rise = rise;
        co_await instance->Begin();
    }
    OnCutsceneCompleted.Raise();
}

Routine RankUpCutscene::SkipRankUpCutscene(Ref<ItemInfo> bar) {
    Beyond::BodyRankUp rise = Beyond::ApplyRankUps(*bar);
    // Can be called directly, without the check in Play, so an empty rise is caught here.
    if (rise.count > 0) co_await CollectAllRewards(rise.won, rise.count);
}

void RankUpCutscene::Build(SceneObject& contents) {
    constexpr float SPIN = 8;   // degrees a second
    cam->sky = Material::Find("night of space");
    cam->effects.bloom.strength = 0;
    light = &contents.AddChild("lamp").Add<Light>();
    light->object().SetRotation(Euler({25, 35, 0}));

    SceneObject& turntable = contents.AddChild("turntable");
    turntable.SetPosition({0, 0.15f, 0});
    // The solid body and the wireframe turn together, so their shapes stay aligned when one gives
    // way to the other.
    turntable.Add<RotationAxis>().speed = SPIN;
    model = &turntable.AddChild("model");
    model->SetScale(MODEL_SIZE);
    AddBody(*model, info->type);
    for (auto* flip : model->GetAllInChildren<BeyondRankupFlipRotateDirection>()) flip->ApplyLogic();
    // Notes the scales before anything shrinks; Impact needs them to bring these parts back to
    // their own size.
    for (MeshRenderer* part : model->GetAllInChildren<MeshRenderer>())
        if (!HasSurface(*part)) glows.emplace_back(&part->object(), part->object().Scale());
    model->Add<DissolveController>([](DissolveController& dissolve) {
        dissolve.multiMaterialRenderer = true;
        dissolve.transitionSpeed = 1.7f;
        dissolve.Value = DissolveController::MaxVal;
    });

    // The wireframe shows while the body is apart.
    wireframe = &turntable.AddChild("wireframe");
    AddWireframe(*wireframe, info->type);
    // A thousandth of the size is too small to see, yet avoids a scale of zero, which has no
    // inverse.
    wireframe->SetScale(0.001f);

    rankUpUI = &RankUpGeneratorUI::Add(*prizeContainer, *info, rise);
}

Routine RankUpCutscene::Perform() {
    AudioController& audio = AudioController::getSingleton();
    co_await Tap("s_tap_to_rank_up");
    audio.PlaySfx("planet_rankUp"_sound);
    audio.PlayBeyondGeneratorSong(info->type, false);
    rankUpUI->HideCurRank(0.5_s);
    ShowModel(false);
    // Outlasts the fade of 0.5 seconds, so the old rank is gone before the new one takes the same
    // spot.
    co_await RealTime{0.6_s};

    rankUpUI->ShowNextRank(0.5_s);
    ShowModel(true);
    co_await RealTime{0.1_s};
    Impact();
    // As long as the swelling and the flash of the impact, which are over before the second tap is
    // asked for.
    co_await RealTime{0.5_s};

    co_await Tap();
    // Not waited for: the panel fades while the prizes begin.
    rankUpUI->HideNextRank(0.25_s);
    co_await RevealRewards(rise.won, rise.count, this);
}

// The body's surface burns away and comes back. Its gas and light shrink, and return with the impact.
void RankUpCutscene::ShowModel(bool isShown) {
    model->Get<DissolveController>()->show = isShown;
    ScaleTo(*wireframe, isShown ? 0.001f : 1, 0.2_s);
    // On the way back the glowing parts are left to Impact, which comes a moment later.
    if (isShown) return;
    // Scales from the noted size, not from the present one, so repeated calls don't shrink a part
    // further: a size of 2 goes to 0.002 and later back to 2.
    for (auto [part, size] : glows) ScaleTo(*part, size * 0.001f, 0.5_s);
}

// The light and the particles belong to the stage, and end with it.
void RankUpCutscene::Impact() {
    light->intensity = 1.25f;
    // Jumps to 2 and swells to 2.75, past the 2.5 of the start, so the body stays a tenth larger
    // than before.
    model->SetScale(0.8f * MODEL_SIZE);
    ScaleTo(*model, 1.1f * MODEL_SIZE, 0.5_s).Ease(OutBack);
    for (auto [part, size] : glows) ScaleTo(*part, size, 0.5_s).Ease(OutBack);
    ScreenEffects& effects = cam->effects;
    // A white flash that fades out: its alpha starts at 0.4 and is 0.2 at t = 0.5. It is driven on
    // the camera, whose effects the callback holds by reference.
    DriveValue(*cam, 0, 1, 0.5_s, [&effects](float t) { effects.fade = Mix(WHITE.WithAlpha(0.4f), CLEAR, t); });
    CamEffects();
}

}   // namespace game
