/*
 * Reads sets of clips from data and works out the values of their tracks at a given time. The
 * first lookup by name reads the sets under "clips" into one map, and later lookups share what it
 * holds. A set reads its lines in three passes, and clips, parameters and channels are then known
 * by their index, so these lists may grow but must not be reordered. A track lies at the index of
 * its channel, and a clip that leaves a channel alone has a track without keys there.
 * ClipTrack::At needs at least one key, so such tracks must be told apart before it is called.
 */
#include "engine/animation/Clips.h"

#include <charconv>

#include "engine/base/Color.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Hermite.h"
#include "engine/system/Resources.h"

namespace engine {

using Kind = ClipChannel::Kind;
using Test = ClipTransition::Condition::Test;

// Finds the first key later than the time, so a moment exactly on a key belongs to the stretch
// that begins there. With keys at 0 and 0.5, the time 0.2 lies between them at t = 0.4.
Vector4 ClipTrack::At(float time) const {
    auto after = std::ranges::upper_bound(keys, time, {}, &Key::time);
    if (after == keys.begin()) return keys.front().value;
    if (after == keys.end()) return keys.back().value;
    const Key &from = after[-1], &to = *after;
    // The span is above 0 because ReadKeys takes only keys later than the one before.
    float span = to.time - from.time, t = (time - from.time) / span;
    if (to.easing) return from.value + (to.value - from.value) * to.easing(t);
    // Slopes are per second while t runs from 0 to 1 over the span, hence the factor.
    return Hermite(from.value, from.slope * span, to.value, to.slope * span, t);
}

namespace {

// Holds the value of the key before until the time of the next key, where At moves on to that key.
float Jump(float) { return 0; }

const std::map<std::string, Kind, std::less<>> KINDS = {
    {"place", Kind::Place}, {"turn", Kind::Turn},   {"size", Kind::Size},   {"shown", Kind::Shown},
    {"alpha", Kind::Alpha}, {"color", Kind::Color}, {"shape", Kind::Shape}, {"value", Kind::Value}};

const std::map<std::string, Test, std::less<>> TESTS = {
    {">", Test::Above}, {"<", Test::Below}, {"=", Test::Equal}, {"!=", Test::Unequal}};

const std::map<std::string, float (*)(float), std::less<>> EASINGS = {
    {"Jump", Jump},           {"Linear", Linear},   {"InQuad", InQuad},     {"OutQuad", OutQuad},
    {"InOutQuad", InOutQuad}, {"InCubic", InCubic}, {"OutCubic", OutCubic}, {"InOutCubic", InOutCubic},
    {"InExpo", InExpo},       {"OutExpo", OutExpo}, {"InSine", InSine},     {"OutSine", OutSine},
    {"InOutSine", InOutSine}, {"InBack", InBack},   {"OutBack", OutBack},   {"OutBounce", OutBounce}};

// The whole word must be a number: "0.5s" gives none. from_chars also reads "inf" and "nan", which
// must not get into a track.
std::optional<float> ToNumber(std::string_view word) {
    float number = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(number)) return {};
    return number;
}

// The words between the time of a key and its easing.
std::optional<Vector4> ToValue(Kind kind, std::span<const std::string> words) {
    if (kind == Kind::Color) {
        std::optional<Color> color = words.size() == 1 ? Color::Parse(words[0]) : std::nullopt;
        return color ? std::optional(Vector4(color->r, color->g, color->b, color->a)) : std::nullopt;
    }
    // A size may be one number for all axes or three: "2" becomes (2, 2, 2, 0), "1 2 1" becomes
    // (1, 2, 1, 0), and two numbers are refused. The kinds with a single number also repeat it in
    // the first three parts.
    bool isVector = kind == Kind::Place || kind == Kind::Turn || (kind == Kind::Size && words.size() > 1);
    if (words.size() != (isVector ? 3 : 1)) return {};
    Vector4 value(0);
    for (int i = 0; i < 3; ++i) {
        std::optional<float> number = ToNumber(words[isVector ? i : 0]);
        if (!number) return {};
        value[i] = *number;
    }
    return value;
}

// Reads keys such as "0: 1 0 0  0.5: 2 0 0 OutBack", from a word of the line to its end.
void ReadKeys(const DataNode& line, size_t word, Kind kind, ClipTrack& track) {
    while (line.Has(word)) {
        std::string_view start = line.Word(word++);
        std::vector<std::string> words;
        // A word that ends with ":" begins the next key. In "0: 1 0 0  0.5: 2 0 0 OutBack" the
        // first key gets three words and the second four, the last of which is taken off as its
        // easing.
        for (; line.Has(word) && !line.Word(word).ends_with(':'); ++word) words.push_back(line.Word(word));
        auto easing = words.empty() ? EASINGS.end() : EASINGS.find(words.back());
        if (easing != EASINGS.end()) words.pop_back();

        std::optional<float> time = start.ends_with(':') ? ToNumber(start.substr(0, start.size() - 1)) : std::nullopt;
        std::optional<Vector4> value = ToValue(kind, words);
        // Only the faulty key is left out; reading goes on at the next word with a colon.
        if (!time || !value) {
            line.Report(fmt::format("\"{} {}\" is no key of this track", start, fmt::join(words, " ")));
        } else if (!track.keys.empty() && *time <= track.keys.back().time) {
            line.Report(fmt::format("the key at {} isn't later than the one before it", *time));
        } else {
            // Times rise strictly within a track, also across its continuation lines. At relies on
            // this for its search and its division.
            track.keys.push_back({*time, *value, easing != EASINGS.end() ? easing->second : nullptr});
            // Something is either shown or not, so an easing written on such a key is overruled.
            if (kind == Kind::Shown) track.keys.back().easing = Jump;
        }
    }
}

// A key that the value passes on its way up or down gets a slope; at a turning point the value rests.
void FindSlopes(std::vector<ClipTrack::Key>& keys) {
    // The first and the last key keep a slope of 0, so a smooth track starts and ends gently.
    for (size_t i = 1; i + 1 < keys.size(); ++i) {
        Vector4 before = (keys[i].value - keys[i - 1].value) / (keys[i].time - keys[i - 1].time);
        Vector4 after = (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
        for (int axis = 0; axis < 4; ++axis) {
            float product = before[axis] * after[axis];
            // The harmonic mean of the two speeds: 1 and 3 per second give 2 * 3 / 4 = 1.5. It is
            // at most twice the smaller speed, which keeps the curve from overshooting a key.
            // Speeds of opposite sign, or a speed of 0, leave the slope at 0.
            if (product > 0) keys[i].slope[axis] = 2 * product / (before[axis] + after[axis]);
        }
    }
}

template <class Named>
std::optional<size_t> IndexOf(const std::vector<Named>& list, std::string_view name) {
    auto found = std::ranges::find(list, name, &Named::name);
    return found == list.end() ? std::nullopt : std::optional<size_t>(found - list.begin());
}

// Built once, at the first call, with names in lower case as keys. Of two sets with the same name
// the first stays, since emplace replaces nothing; the second is still read, so its faulty lines
// are reported too.
std::map<std::string, std::shared_ptr<const ClipSet>>& Sets() {
    static auto sets = [] {
        std::map<std::string, std::shared_ptr<const ClipSet>> read;
        for (const std::string& path : resources().List("clips")) {
            auto file = resources().Data(path);
            for (const DataNode& node : *file) {
                if (node.Key() != "clips") {
                    node.Report("a set of clips begins with \"clips\" and its name");
                } else if (!read.emplace(ToLower(node.Word(1)), std::make_shared<ClipSet>(node)).second) {
                    node.Report("there is a set of this name already");
                }
            }
        }
        return read;
    }();
    return sets;
}

}   // namespace

bool ClipSet::Has(std::string_view name) { return Sets().contains(ToLower(name)); }

// The result is not null even for an unknown name: each such call gets a new empty set, which
// isn't added to the map, so Has still answers false.
std::shared_ptr<const ClipSet> ClipSet::Find(std::string_view name) {
    if (Has(name)) return Sets().at(ToLower(name));
    static Lasting<std::set<std::string>> reported;
    if (reported->insert(ToLower(name)).second) LogError("There are no clips \"{}\"; nothing moves", name);
    return std::make_shared<ClipSet>();
}

std::optional<size_t> ClipSet::FindClip(std::string_view clip) const { return IndexOf(clips, clip); }

std::optional<size_t> ClipSet::FindParameter(std::string_view parameter) const {
    return IndexOf(parameters, parameter);
}

ClipSet::ClipSet(const DataNode& node) : name(node.Word(1)) {
    // Parameters are read first, then clips, then transitions, because the later ones name the earlier ones.
    for (const DataNode& line : node.Children()) {
        const std::string& key = line.Key();
        if (key == "bool" || key == "int" || key == "float" || key == "trigger") {
            // Values of all types are kept as floats; of the type only "trigger" is remembered.
            parameters.push_back({line.Word(1), float(line.Number(2)), key == "trigger"});
        } else if (key != "clip" && key != "go") {
            line.Report(fmt::format("\"{}\" is no parameter, clip or transition", key));
        }
    }
    for (const DataNode& line : node.Children()) {
        if (line.Key() == "clip") ReadClip(line);
    }
    for (const DataNode& line : node.Children()) {
        if (line.Key() == "go") ReadTransition(line);
    }
    // Channels are added while clips are read, so early clips may have too few tracks. If the
    // first clip moves two channels and the second adds a third, the first gets an empty third
    // track here.
    for (AnimationClip& clip : clips) clip.tracks.resize(channels.size());
}

void ClipSet::ReadClip(const DataNode& node) {
    AnimationClip clip{.name = node.Word(1), .length = float(node.Number(2)), .loops = node.Word(3) == "loop"};
    // Written with "!" so that a length that is not a number is refused too. Both checks come
    // before the tracks are read, so a refused clip adds no channels to the set.
    if (!(clip.length > 0)) return node.Report("a clip needs a length in seconds");
    if (FindClip(clip.name)) return node.Report("there is a clip of this name already");
    for (const DataNode& line : node.Children()) {
        if (auto kind = KINDS.find(line.Key()); kind != KINDS.end()) {
            ReadTrack(line, kind->second, clip);
        } else if (line.Key() == "event") {
            ClipEvent event{float(line.Number(1)), line.Word(2), line.Word(3)};
            if (event.time >= 0 && event.time <= clip.length) clip.events.push_back(event);
            else line.Report("the event lies outside its clip");
        } else if (line.Key() == "speed") {
            // A number is the speed itself; any other word must name a parameter. If it names
            // none, the fault is reported and the clip keeps its speed of 1.
            if (std::optional<float> speed = ToNumber(line.Word(1))) clip.speed = *speed;
            else clip.speedParameter = ReadParameter(line, 1);
        } else if (line.Key() == "offset") {
            clip.offsetParameter = ReadParameter(line, 1);
        } else {
            line.Report(fmt::format("a clip has no \"{}\"", line.Key()));
        }
    }
    // Stable, so that events at the same time stay in the order in which they were written.
    std::ranges::stable_sort(clip.events, {}, &ClipEvent::time);
    clips.push_back(std::move(clip));
}

void ClipSet::ReadTrack(const DataNode& line, Kind kind, AnimationClip& clip) {
    bool isNamed = kind == Kind::Shape || kind == Kind::Value;
    ClipTrack track;
    // Keys begin after the child, or after the child and the name: at word 3 for a shape or a
    // value, at word 2 for the rest.
    ReadKeys(line, isNamed ? 3 : 2, kind, track);
    for (const DataNode& more : line.Children()) ReadKeys(more, 0, kind, track);
    if (track.keys.empty()) return line.Report("the track has no keys");
    // Only now, because a slope needs the keys on both sides and these may stand on different
    // lines.
    FindSlopes(track.keys);

    ClipChannel channel{kind, line.Word(1), isNamed ? line.Word(2) : ""};
    // A channel that an earlier clip moves is found again; a new one gets the next index. The
    // tracks must grow to match before they are indexed.
    auto index = size_t(std::ranges::find(channels, channel) - channels.begin());
    if (index == channels.size()) channels.push_back(channel);
    clip.tracks.resize(channels.size());
    if (!clip.tracks[index].keys.empty()) return line.Report("the clip has this track already");
    clip.tracks[index] = std::move(track);
}

std::optional<size_t> ClipSet::ReadParameter(const DataNode& line, size_t word) const {
    std::optional<size_t> parameter = FindParameter(line.Word(word));
    if (!parameter) line.Report(fmt::format("there is no parameter \"{}\"", line.Word(word)));
    return parameter;
}

// Reads a line such as "go idle walk  when velocity > 0.1  unless tired  after 1  fade 0.2".
void ClipSet::ReadTransition(const DataNode& line) {
    // A clip that is itself called "any" comes before the meaning "from any other clip".
    std::optional<size_t> from = FindClip(line.Word(1)), to = FindClip(line.Word(2));
    if (!to || (!from && line.Word(1) != "any")) return line.Report("a transition names two clips of its set");
    ClipTransition transition{.from = from, .to = *to};
    // Words come in pairs, and a test takes two more. In "go idle walk when velocity > 0.1 unless
    // tired", "when" is word 3, its test fills words 5 and 6, and the next round starts at 7. Any
    // fault returns before the transition is added, so none is kept with half its rules.
    for (size_t word = 3; line.Has(word); word += 2) {
        const std::string& key = line.Word(word);
        if (key == "after") {
            transition.after = float(line.Number(word + 1));
            if (!(*transition.after > 0 && *transition.after <= 1)) return line.Report("\"after\" is above 0, up to 1");
        } else if (key == "fade") {
            transition.fade = float(line.Number(word + 1));
        } else if (key == "when" || key == "unless") {
            std::optional<size_t> parameter = ReadParameter(line, word + 1);
            if (!parameter) return;
            // Without a test, "when" asks for a value other than 0 and "unless" for 0. Only "when"
            // may have a test; after "unless NAME" a ">" would be read as the next keyword and
            // reported.
            ClipTransition::Condition condition{*parameter, key == "when" ? Test::Unequal : Test::Equal, 0};
            if (auto test = TESTS.find(line.Word(word + 2)); test != TESTS.end() && key == "when") {
                condition.test = test->second;
                condition.value = float(line.Number(word + 3));
                word += 2;
            }
            transition.conditions.push_back(condition);
        } else {
            return line.Report(fmt::format("a transition has no \"{}\"", key));
        }
    }
    // "go a b" alone names no moment, so it waits for the end of the clip.
    if (transition.conditions.empty() && !transition.after) transition.after = 1;
    transitions.push_back(std::move(transition));
}

}   // namespace engine
