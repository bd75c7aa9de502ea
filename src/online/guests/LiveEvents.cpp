/*
 * Puts two shared events into the scene, a vote between two candidates and a rock that all players
 * tap together, each switched on by a global variable. A small controller component waits for the
 * variable and then adds the display once. The displays read the current numbers each frame from
 * ServerVoteEvent or Rock, and Counter keeps them from rewriting a caption whose number hasn't
 * changed. Taps go the other way, to the same two classes, and are answered at once with sparks
 * and a sound.
 */
#include "online/guests/LiveEvents.h"

#include "engine/figures/Figure.h"
#include "engine/motion/Turns.h"
#include "engine/render/Particles.h"
#include "engine/text/TextRenderer.h"
#include "engine/text/scripts/Clusters.h"
#include "items/ItemLiterals.h"
#include "online/guests/TreeGuests.h"
#include "online/rules/live/GlobalVars.h"
#include "online/rules/together/Rock.h"
#include "online/rules/together/ServerVoteEvent.h"
#include "presentation/audio/AudioController.h"
#include "text/LocalizedUiText.h"
#include "text/TextEdits.h"
#include "ui/kit/Look.h"

using namespace engine;

namespace game {

using LocalizedUiText::Format;
using Server::GlobalVars;
using Server::Rock;

namespace {

// Registered by name while the program starts, so that AnswerTap can find it. With a rate of 0 and
// no looping, the 14 particles of the one burst are all there is.
const RegisterTemplate sparks("particle/ClickVoteParticle", [](SceneObject& parent) -> SceneObject& {
    SceneObject& object = parent.AddChild("sparks");
    object.Add<ParticleSystem>([](ParticleSystem& particles) {
        particles.rate = 0;
        particles.bursts = {{0, 14}};
        particles.loops = false;
        particles.speed = {1.5f, 3.5f};
        particles.lifetime = {0.4f, 0.8f};
        particles.size = {0.15f, 0.3f};
        particles.drag = 0.9f;
        particles.color = {{0, Look::HIGHLIGHT}, {1, Look::HIGHLIGHT.WithAlpha(0)}};
    });
    return object;
});

void AnswerTap(SceneObject& surface, const PointerEvent* pointer) {
    // The sparks become a sibling of the tapped object, so they don't take on its own scale or
    // rotation. The surface must have a parent.
    SceneObject& effect = Template::Find("particle/ClickVoteParticle").Make(*surface.Parent());
    // A tap without a pointer has no position, so the sparks start at the object itself.
    effect.SetWorldPosition(pointer ? pointer->worldPosition : surface.WorldPosition());
    // A zero normal gives no direction to look in, so the effect then keeps its rotation.
    if (pointer && pointer->worldNormal != Vector3(0)) effect.SetWorldRotation(LookRotation(pointer->worldNormal));
    // The particles live 0.8 seconds at most, so they are gone well before the object is.
    effect.Destroy(3_s);
    AudioController::getSingleton().PlaySfx("selectNode"_sound);
}

// A caption that is written anew only when its number has changed.
struct Counter {
    Ref<TextRenderer> caption;
    // Empty until the first call, and an empty optional differs from every number, so even a first
    // 0 is written.
    std::optional<double> shown = {};

    template <class Write>
    void Show(double value, Write write) {
        // exchange stores the new value and returns the old one for the comparison: after 41,
        // another 41 writes nothing and 42 does.
        if (std::exchange(shown, value) != value) caption->SetText(write(value));
    }
};

// -- The vote

std::string Countdown(double seconds) {
    // The limit comes before the conversion, because a double too large for int64_t has no defined
    // result.
    auto left = int64_t(std::min(seconds, 1e12));
    // Days, hours, minutes and seconds: 93784 seconds are 86400 + 2 × 3600 + 3 × 60 + 4 and give
    // 01:02:03:04. The days aren't wrapped, so they may take more than two digits.
    return fmt::format("{:02}:{:02}:{:02}:{:02}", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60);
}

class ServerVoteUI final : public Component {
public:
    void OnCreate() override {
        // The vote must already be on this object; PlayVoteContest adds it first for that reason.
        vote = Get<ServerVoteEvent>();
        timer.caption = AddCaption(object(), {0, 2.3f}, 0.5f, Look::HIGHLIGHT);
        // Written past the Counter, which still counts as empty, so the first countdown is sure to
        // replace this text.
        timer.caption->SetText(
            LocalizedUiText::Get(ServerVoteEvent::IsSetUp() ? "w_vote_connecting" : "w_vote_no_service"));
        howTo = AddCaption(object(), {0, -2.8f}, 0.34f, Look::NOTE);
        for (size_t candidate : {0, 1}) AddCandidate(candidate);
        vote->onGotVoteSettings.Connect(this, [this] { OnGotVoteSettings(); });
        // An error is shown only while no match is known. Once there is one, the caption belongs
        // to the countdown.
        vote->onWebsocketError.Connect(this, [this](const std::string&) {
            if (!vote->Match()) timer.caption->SetText(LocalizedUiText::Get("w_vote_unreachable"));
        });
    }

    void OnFrame() override {
        if (!vote->Match()) return;
        for (size_t candidate : {0, 1})
            totals[candidate].Show(vote->Votes(candidate),
                                   [](double votes) { return FormatText("<sprite=13>{0:N0}", votes); });
        bool isActive = vote->IsMatchActive();
        howTo->object().SetActive(isActive);
        // Whole seconds make the caption change once a second rather than each frame. -1 stands
        // for a match that is over; as it stays the same, the closing text is written a single
        // time.
        timer.Show(isActive ? std::floor((vote->Match()->endDate - clocks().Utc()).Seconds()) : -1,
                   [](double left) { return left < 0 ? LocalizedUiText::Get("w_match_complete") : Countdown(left); });
    }

private:
    void AddCandidate(size_t candidate) {
        SceneObject& spot =
            AddAt(object(), fmt::format("Candidate {}", candidate + 1), {candidate == 0 ? -2 : 2, 0.3f});
        Present(AddFigure(spot, candidate == 0 ? "model/contests/ballot_box" : "model/contests/ballot_box_2"), 2.2f,
                candidate == 0 ? -20 : 20);
        names[candidate] = AddCaption(spot, {0, -1.7f}, 0.38f, Look::LIFE);
        totals[candidate].caption = AddCaption(spot, {0, -2.3f}, 0.42f, Look::TEXT);
        MakeTappable(spot, 1.3f, [this, &spot, candidate](const PointerEvent* pointer) {
            // Outside a running match a tap does nothing at all, so no sparks suggest that a vote
            // was counted.
            if (!vote->IsMatchActive()) return;
            vote->Vote(candidate);
            AnswerTap(spot, pointer);
        });
    }

    void OnGotVoteSettings() {
        howTo->SetText(LocalizedUiText::Get("w_vote_how_to"));
        // Cut after 20 clusters instead of bytes, so that a letter and its accents aren't torn
        // apart. Match must be set by the time this event is raised.
        for (size_t candidate : {0, 1})
            names[candidate]->SetText(Utility::Verbatim(FirstClusters(vote->Match()->candidates[candidate], 20)));
    }

    Ref<ServerVoteEvent> vote;
    std::array<Ref<TextRenderer>, 2> names;
    std::array<Counter, 2> totals;
    Counter timer;
    Ref<TextRenderer> howTo;
};

class PlayVoteContest final : public Component {
public:
    void OnStart() override {
        // Checked only at the start: a player who gets the item later sees the vote when this
        // component next starts.
        if (!"achievement_on_dry_land"_item->OwnsAnyAmountOf()) return;
        GlobalVars::onGotGlobalVars.Connect(this, [this] { Done(); });
        Done();
    }

private:
    void Done() {
        // The variables can arrive more than once; a child that is already there means the display
        // is built. The place must therefore have no other children.
        if (!GlobalVars::IsOn("play_vote") || !object().Children().empty()) return;
        SceneObject& display = object().AddChild("Vote display");
        display.Add<ServerVoteEvent>();
        display.Add<ServerVoteUI>();
    }
};

// -- The rock

class SharedRock final : public Component {
public:
    void OnCreate() override {
        Present(AddFigure(object(), "model/contests/rock"), 2.8f);
        MakeTappable(object(), 1.6f, [this](const PointerEvent* pointer) {
            Rock::Click();
            AnswerTap(object(), pointer);
        });
        AddCaption(object(), {0, 1.9f}, 0.38f, Look::LIFE).SetText(LocalizedUiText::Get("w_rock_how_to"));
        total.caption = AddCaption(object(), {0, -1.8f}, 0.42f, Look::TEXT);
    }
    void OnFrame() override {
        // The rock's shared state advances only while a rock in the scene calls this each frame.
        Rock::Update(clocks().DeltaTime());
        // The larger count is shown, so a player's own taps appear before the shared total
        // includes them: 12 here and 10 there show 12. The settings must be present for the goal,
        // and ShowRock is reached only once they are.
        total.Show(std::max(Rock::taps->localTotalClicks, Rock::taps->totalGlobalClicks),
                   [](double taps) { return Format("w_rock_total", taps, Rock::settings->value().clickGoal); });
    }

private:
    Counter total;
};

class MassClickController final : public Component {
public:
    void OnStart() override {
        GlobalVars::onGotGlobalVars.Connect(this, [this] { Done(); });
        Rock::gotRockSettingsCallbacks.Connect(this, [this] { ShowRock(); });
        Done();
    }

private:
    void Done() {
        if (!GlobalVars::IsOn("click_event")) return;
        connecting = CallLater(*this, 0.25_s, [this] {
            // Settings that are already there show the rock directly. Otherwise Connect is called,
            // and the callback connected in OnStart shows it when they come.
            if (*Rock::settings) ShowRock();
            else Rock::Connect();
        });
    }
    void ShowRock() {
        // Both the delayed call and the callback can end up here, so an existing rock is left
        // alone.
        if (!object().FindChild("Rock")) object().AddChild("Rock").Add<SharedRock>();
    }

    Tween connecting;
};

}   // namespace

void AddVoteDisplay(SceneObject& place) { place.Add<PlayVoteContest>(); }
void AddSharedRock(SceneObject& place) { place.Add<MassClickController>(); }

}   // namespace game
