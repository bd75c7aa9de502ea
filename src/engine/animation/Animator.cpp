/*
 * Runs a state machine over clips and writes the resulting pose to the scene. Update lets Advance
 * move time, fire events and take transitions, then ShowPose samples the clips and hands the
 * values to the bindings. Each change of state goes through Enter, which raises the entry counter,
 * so that loops which call listeners can tell that the state changed under them. Bindings,
 * channels, tracks and leftPose share one index.
 */
#include "engine/animation/Animator.h"

#include "engine/base/Clocks.h"
#include "engine/base/Log.h"
#include "engine/motion/Turns.h"

namespace engine {

using Kind = ClipChannel::Kind;

// As infinity it loses each comparison with a real time, so a missing exit or event needs no case
// of its own.
static constexpr double NEVER = std::numeric_limits<double>::infinity();
static constexpr double MOMENT = 1e-6;   // a tolerance, since sums of times are never quite exact

Animator& AddAnimator(SceneObject& object, std::string_view clips) {
    return object.Add<Animator>([&](Animator& animator) { animator.SetClips(ClipSet::Find(clips)); });
}

void Animator::SetClips(std::shared_ptr<const ClipSet> clips) {
    // The old values go back to rest before the bindings are dropped, since new bindings take what
    // they then find as their place of rest.
    for (ChannelBinding& binding : bindings) binding.Show(binding.Rest());
    bindings.clear();
    set = std::move(clips);
    Restart();
}

void Animator::Restart() {
    parameters.clear();
    for (const ClipSet::Parameter& parameter : set->parameters) parameters.push_back(parameter.start);
    // Without a fade the clip left behind is stored but not shown, so stale values in it do no
    // harm.
    Enter(0, 0);
}

void Animator::OnFrame() { Update(usesRealTime ? clocks().RealDeltaTime() : clocks().DeltaTime()); }

void Animator::OnDisable() {
    if (!keepsStateWhileDisabled) Restart();
}

// -- States

std::optional<size_t> Animator::FindState(std::string_view state) const {
    std::optional<size_t> clip = set->FindClip(state);
    if (!clip) LogWarning("The clips \"{}\" of \"{}\" have no state \"{}\"", set->name, object().name, state);
    return clip;
}

void Animator::Play(std::string_view state, std::optional<float> fraction) {
    std::optional<size_t> clip = FindState(state);
    if (!clip || (*clip == playing.clip && !fraction)) return;
    Enter(*clip, 0);
    // An empty fraction compares as less than 0, so this is skipped without one. A fraction of 0.5
    // in a clip of 4 seconds skips 2 seconds.
    if (fraction > 0) Skip(double(*fraction) * State()->length);
}

void Animator::CrossFade(std::string_view state, Duration fade) {
    std::optional<size_t> clip = FindState(state);
    if (clip && *clip != playing.clip) Enter(*clip, float(fade.Seconds()));
}

void Animator::Pose(std::string_view state, float fraction) {
    Play(state, fraction);
    ShowPose();
}

// Only one leaving clip can be tracked. When a fade interrupts another, the mixed pose is
// therefore frozen in leftPose and the new fade starts from there without a jump. ShowPose has to
// run before playing is replaced: it brings the bindings up to date, and creates them and leftPose
// if there are none yet.
void Animator::Enter(size_t clip, float fade) {
    if (fade > 0 && IsFading()) {
        ShowPose();
        leaving.reset();
        for (size_t i = 0; i < bindings.size(); ++i) leftPose[i] = bindings[i].Shown();
    } else {
        leaving = playing;
    }
    fadeLength = fadeLeft = fade;
    playing = {clip};
    ++entries;
}

const AnimationClip* Animator::State() const { return set->clips.empty() ? nullptr : &set->clips[playing.clip]; }

bool Animator::IsIn(std::string_view state) const {
    std::optional<size_t> clip = set->FindClip(state);
    return clip && (playing.clip == *clip || (IsFading() && leaving && leaving->clip == *clip));
}

float Animator::Fraction() const { return State() ? float(playing.time / State()->length) : 0; }

// -- Parameters and transitions

void Animator::SetFloat(std::string_view name, float value) {
    if (std::optional<size_t> parameter = set->FindParameter(name)) parameters[*parameter] = value;
}

float Animator::GetFloat(std::string_view name) const {
    std::optional<size_t> parameter = set->FindParameter(name);
    return parameter ? parameters[*parameter] : 0;
}

bool Animator::IsOpen(const ClipTransition& transition) const {
    // A transition without a source leads out of any state but its own target, which it would
    // otherwise enter again and again.
    if (transition.from ? *transition.from != playing.clip : transition.to == playing.clip) return false;
    return std::ranges::all_of(transition.conditions, [this](const ClipTransition::Condition& condition) {
        float value = parameters[condition.parameter];
        switch (condition.test) {
            using enum ClipTransition::Condition::Test;
            case Above: return value > condition.value;
            case Below: return value < condition.value;
            case Equal: return value == condition.value;
            case Unequal: return value != condition.value;
        }
    });
}

// Finds the open transition that is due first. Of two due at the same time, the one earlier in the
// set wins.
std::optional<Animator::Exit> Animator::NextExit() const {
    const AnimationClip& clip = *State();
    std::optional<Exit> first;
    for (const ClipTransition& transition : set->transitions) {
        if (!IsOpen(transition)) continue;
        double time = double(transition.after.value_or(0)) * clip.length;
        // In a looping clip the exit comes round once in each pass. With a length of 2, an exit at
        // 1.5 and a time of 4.2, two more passes are added and the exit is at 5.5.
        if (clip.loops && transition.after && time < playing.time)
            time += std::ceil((playing.time - time) / clip.length) * clip.length;
        // An exit time already behind, as in a clip that doesn't loop, means now.
        time = std::max(time, playing.time);
        if (!first || time < first->time) first = Exit{&transition, time};
    }
    return first;
}

// Taking a transition uses up the triggers it asked for; other triggers stay set for later
// transitions.
void Animator::Take(const ClipTransition& transition) {
    for (const ClipTransition::Condition& condition : transition.conditions) {
        if (set->parameters[condition.parameter].isTrigger) parameters[condition.parameter] = 0;
    }
    Enter(transition.to, transition.fade);
}

// -- Time

double Animator::Rate(const Playing& of) const {
    const AnimationClip& clip = set->clips[of.clip];
    // A clip never runs backwards: a negative product holds it still.
    return std::max(0.f, clip.speed * (clip.speedParameter ? parameters[*clip.speedParameter] : 1));
}

void Animator::Update(double seconds) {
    if (!State()) return;
    // Even with 0 seconds, a transition that is due right now is taken.
    Advance(seconds * std::max(speed, 0.f));
    ShowPose();
}

// Goes from one transition to the next, so that the rest of a long frame belongs to the clip that follows.
void Animator::Advance(double seconds) {
    // Limits the transitions without any time between them, which could lead around in a circle.
    size_t instantExits = 0;
    while (State()) {
        // After as many steps without time as there are transitions, no exit is looked for, and
        // the current clip gets the rest of the frame.
        std::optional<Exit> exit = instantExits < set->transitions.size() ? NextExit() : std::nullopt;
        double rate = Rate(playing), way = exit ? exit->time - playing.time : NEVER;
        bool exits = way <= seconds * rate + MOMENT;
        // The way is in clip time, the step in seconds. At rate 2 with 0.5 seconds left, an exit
        // 0.6 ahead takes 0.3 and leaves 0.2 for the next clip. A rate of 0 mustn't divide, and
        // the tolerance mustn't make the step longer than the time left.
        double step = !exits ? seconds : rate > 0 ? std::min(way / rate, seconds) : 0;
        seconds -= step;
        instantExits = step > 0 ? 0 : instantExits + 1;

        playing.time += step * rate;
        // The leaving clip keeps moving at its own rate, but its events and transitions no longer
        // count.
        if (IsFading() && leaving) leaving->time += step * Rate(*leaving);
        fadeLeft -= step;
        uint32_t entry = entries;
        if (step > 0) PassEvents();
        // If a listener entered a state, the exit found above belongs to the old one, perhaps even
        // to a set that is gone, so it mustn't be taken.
        if (!exits || entries != entry) return;
        Take(*exit->transition);
    }
}

void Animator::Skip(double seconds) {
    if (!State()) return;
    // Events up to the new time, also one exactly there, are counted as passed so that PassEvents
    // doesn't fire them later.
    playing.time += seconds;
    while (EventTime(playing.nextEvent) <= playing.time + MOMENT) ++playing.nextEvent;
}

// -- Events

double Animator::EventTime(size_t number) const {
    const AnimationClip& clip = *State();
    size_t count = clip.events.size();
    if (count == 0 || (number >= count && !clip.loops)) return NEVER;
    // With events at 0.5 and 1.5 in a looping clip of 2 seconds, number 5 is the second event of
    // the third pass: 4 + 1.5 = 5.5. Events must be sorted by time, as callers stop at the first
    // one still ahead.
    return double(number / count) * clip.length + clip.events[number % count].time;
}

void Animator::PassEvents() {
    for (uint32_t entry = entries; entries == entry && EventTime(playing.nextEvent) <= playing.time + MOMENT;) {
        std::shared_ptr<const ClipSet> held = set;   // a listener may give the animator other clips
        const std::vector<ClipEvent>& events = State()->events;
        // The number goes up before the listeners run; if one enters another state, that state's
        // own count stays untouched.
        OnEvent.Raise(events[playing.nextEvent++ % events.size()]);
    }
}

Connection Animator::On(std::string operation, const Mortal* owner, std::function<void(const std::string&)> call) {
    return OnEvent.Connect(owner, [operation = std::move(operation), call = std::move(call)](const ClipEvent& event) {
        if (event.operation == operation) call(event.argument);
    });
}

// -- The pose

void Animator::Bind() {
    for (const ClipChannel& channel : set->channels) {
        // A channel that finds nothing keeps its binding, or the shared indexes would shift.
        if (!bindings.emplace_back(channel, object()).IsBound())
            LogWarning("The clips \"{}\" find nothing to move at \"{}\" in \"{}\"", set->name, channel.child,
                       object().name);
    }
    leftPose.resize(bindings.size());
}

float Animator::PoseTime(const Playing& of) const {
    const AnimationClip& clip = set->clips[of.clip];
    if (!clip.loops) return float(std::min(of.time + MOMENT, double(clip.length)));
    // Keeps only the part of a pass: time 5, length 2 and offset 0.25 make 2.75 passes, so the
    // pose is taken at 1.5.
    double passes = (of.time + MOMENT) / clip.length + (clip.offsetParameter ? parameters[*clip.offsetParameter] : 0);
    return float((passes - std::floor(passes)) * clip.length);
}

Vector4 Animator::Sample(const Playing& of, float time, size_t channel) const {
    const ClipTrack& track = set->clips[of.clip].tracks[channel];
    // A channel the clip doesn't move goes back to rest instead of staying where the last clip
    // left it.
    if (track.keys.empty()) return bindings[channel].Rest();
    Vector4 value = track.At(time);
    if (set->channels[channel].kind != Kind::Turn) return value;
    // Keys hold angles, which are turned into a quaternion only after sampling; Blend and the
    // binding expect it as x, y, z, w.
    Quaternion turn = Euler(Vector3(value));
    return {turn.x, turn.y, turn.z, turn.w};
}

static Vector4 Blend(Kind kind, const Vector4& from, const Vector4& to, float t) {
    if (kind != Kind::Turn) return glm::mix(from, to, t);
    // A quaternion and its negative are the same turn, so flipping one takes the shorter way
    // round. Mixing shortens the result, hence the normalizing.
    return glm::normalize(glm::mix(glm::dot(from, to) < 0 ? -from : from, to, t));
}

void Animator::ShowPose() {
    if (!State()) return;
    if (bindings.empty()) Bind();
    float time = PoseTime(playing), leftTime = IsFading() && leaving ? PoseTime(*leaving) : 0;
    for (size_t i = 0; i < bindings.size(); ++i) {
        Vector4 value = Sample(playing, time, i);
        if (IsFading()) {
            Vector4 left = leaving ? Sample(*leaving, leftTime, i) : leftPose[i];
            // With 0.1 left of a fade of 0.4, the new clip counts for 0.75. The length can't be 0
            // here, since fadeLeft starts from it and only falls.
            value = Blend(set->channels[i].kind, left, value, float(1 - fadeLeft / fadeLength));
        }
        bindings[i].Show(value);
    }
}

}   // namespace engine
