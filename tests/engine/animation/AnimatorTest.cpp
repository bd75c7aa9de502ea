#include "engine/animation/Animator.h"

#include "engine/canvas/Canvas.h"
#include "engine/motion/Turns.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/system/Resources.h"
#include "support/Stage.h"

using namespace engine;

namespace {

constexpr const char* ROCKET = R"(clips rocket
	trigger liftoff
	float velocity
	float offset
	clip parked 2 loop
		offset offset
		turn fin  0: 0 0 0  2: 0 360 0 Linear
		event 0 Beep
		event 1.5 Hiss long
	clip liftoff 1
		place ship  0: 0 0 0  0.5: 0 1 0
			1: 0 10 0
		size ship  0: 1  1: 2 Linear
		shown flame  0: 0  0.25: 1
		value ship _Heat  0: 0  1: 4 Linear
		event 1 Gone
	clip cruise 4 loop
		place ship  0: 0 10 0  4: 8 10 0 Linear
	go parked liftoff when liftoff
	go liftoff cruise fade 0.5
	go any parked when velocity < 0
)";

std::shared_ptr<ClipSet> Read(std::string_view text) {
    return std::make_shared<ClipSet>(DataFile::Parse(text, "test.txt").Nodes().at(0));
}

class Animators : public Stage {
protected:
    Animator& AddRocket() {
        SceneObject& rocket = scene.Add("rocket");
        SceneObject& ship = rocket.AddChild("ship");
        ship.SetPosition({5, 0, 0});
        ship.Add<MeshRenderer>();
        ship.AddChild("fin");
        ship.AddChild("flame").SetActive(false);
        Animator& animator = rocket.Add<Animator>();
        animator.SetClips(Read(ROCKET));
        animator.OnEvent.Connect([this](const ClipEvent& event) { ++heard[event.operation + event.argument]; });
        return animator;
    }
    static SceneObject& Ship(const Animator& animator) { return animator.object().Child(0); }

    std::map<std::string, int> heard;
};

}   // namespace

TEST_F(Animators, GiveTheSamePoseAtAnyFrameRateAlsoAcrossATransition) {
    std::vector<Vector3> places;
    for (int rate : {4, 20, 144}) {
        Animator& animator = AddRocket();
        animator.SetTrigger("liftoff");
        for (int frame = 0; frame < rate * 5 / 4; ++frame) animator.Update(1.0 / rate);
        EXPECT_TRUE(animator.IsIn("liftoff") && animator.IsIn("cruise"));
        EXPECT_NEAR(Ship(animator).Scale().x, 1.5f, 1e-4f);
        places.push_back(Ship(animator).Position());
    }
    for (const Vector3& place : places) EXPECT_LT(glm::distance(place, Vector3(5.25f, 10, 0)), 1e-4f);
    EXPECT_EQ(heard["Gone"], 3);
}

TEST_F(Animators, FireEachEventOnceInEachPassAtAnySpeed) {
    struct Case {
        float speed;
        double frame;
        int frames, beeps, hisses;
    };
    for (auto [speed, frame, frames, beeps, hisses] :
         {Case{1, 0.05, 78, 2, 2}, {1, 1.0 / 144, 480, 2, 1}, {2000, 0.0501, 1, 51, 50}, {0, 0.05, 100, 0, 0}}) {
        heard.clear();
        Animator& animator = AddRocket();
        animator.speed = speed;
        for (int i = 0; i < frames; ++i) animator.Update(frame);
        EXPECT_EQ(heard["Beep"], beeps) << speed;
        EXPECT_EQ(heard["Hisslong"], hisses) << speed;
    }
}

TEST_F(Animators, PoseAtAFractionAtOnceAndWithoutEvents) {
    Animator& animator = AddRocket();
    animator.Pose("liftoff", 0.5f);
    EXPECT_NEAR(Ship(animator).Position().y, 1, 1e-4f);
    EXPECT_TRUE(Ship(animator).Child(1).IsActive());
    EXPECT_NEAR(Ship(animator).Get<Renderer>()->overrides.Number("_Heat"), 2, 1e-4f);

    animator.Pose("liftoff", 1);
    Pass(1);
    EXPECT_TRUE(heard.empty());

    // What the clip doesn't move is back at rest.
    animator.SetFloat("offset", 0.25f);
    animator.Play("parked", 0);
    animator.Update(0);
    EXPECT_EQ(Ship(animator).Position(), Vector3(5, 0, 0));
    EXPECT_FALSE(Ship(animator).Child(1).IsActive());
    EXPECT_NEAR(EulerAngles(Ship(animator).Child(0).Rotation()).y, 90, 0.01f);
}

TEST_F(Animators, UseATriggerUpAndBeginAnewAfterTheyWereHidden) {
    Animator& animator = AddRocket();
    animator.SetTrigger("liftoff");
    Pass(2);
    EXPECT_EQ(animator.State()->name, "cruise");
    animator.SetFloat("velocity", -1);
    Pass(1);
    EXPECT_EQ(animator.State()->name, "parked");

    animator.SetFloat("velocity", 0);
    for (bool keeps : {true, false}) {
        animator.keepsStateWhileDisabled = keeps;
        animator.Play("cruise");
        animator.object().SetActive(false);
        animator.object().SetActive(true);
        EXPECT_EQ(animator.IsIn("cruise"), keeps);
    }
}

TEST_F(Animators, DontJumpWhenAFadeIsCutShortByAnother) {
    Animator& animator = AddRocket();
    animator.CrossFade("cruise", 1_s);
    animator.Update(0.5);
    Vector3 before = Ship(animator).Position();
    animator.CrossFade("parked", 1_s);
    animator.Update(0.001);
    EXPECT_LT(glm::distance(Ship(animator).Position(), before), 0.02f);
}

TEST_F(Animators, StopPassingEventsWhenAListenerPlaysSomethingElse) {
    Animator& animator = AddRocket();
    animator.On("Hiss", &animator, [&](const std::string&) { animator.Play("cruise"); });
    animator.Update(100);
    EXPECT_EQ(heard, (std::map<std::string, int>{{"Beep", 1}, {"Hisslong", 1}}));
}

TEST_F(Animators, GetOutOfTransitionsThatLeadInACircle) {
    Animator& animator = scene.Add("door").Add<Animator>();
    animator.SetClips(Read("clips door\n\tbool on 1\n\tclip a 1\n\tclip b 1\n\tgo a b when on\n\tgo b a when on\n"));
    animator.Update(0.5);
    EXPECT_FLOAT_EQ(animator.Fraction(), 0.5f);
}

TEST_F(Animators, MoveAndFadePanelsAndOutliveTheirChildren) {
    CanvasRect& holder = AddRect(AddCanvas(scene, "canvas"), "holder");
    CanvasRect& panel = AddRect(holder, "panel").PlaceAt(TOP_LEFT, {10, -10}, {100, 50});
    CanvasGroup& group = panel.object().Add<CanvasGroup>();
    holder.object().Add<Animator>().SetClips(Read(
        "clips offer\n\tclip in 1\n\t\tplace panel 0: 40 0 0 1: 0 0 0 Linear\n\t\talpha panel 0: 0 1: 1 Linear\n"));
    Pass(0.5);
    EXPECT_NEAR(panel.AnchoredPosition().x, 30, 1e-3f);
    EXPECT_NEAR(group.Alpha(), 0.5f, 1e-3f);
    panel.object().Destroy();
    Pass(0.5);
}

TEST_F(Animators, MoveBlendShapesAndTheNumbersOfComponents) {
    struct Lamp : Component, ClipValues {
        float brightness = 1;
        float* FindClipValue(std::string_view name) override { return name == "brightness" ? &brightness : nullptr; }
    };
    SceneObject& head = scene.Add("head");
    std::shared_ptr<Mesh> mesh = MakeBox();
    mesh->blendShapes = {{"Key 1", {}}};
    MeshRenderer& face = head.AddChild("face").Add<MeshRenderer>([&](MeshRenderer& added) { added.mesh = mesh; });
    Lamp& lamp = head.Add<Lamp>();
    Animator& animator = head.Add<Animator>();
    animator.SetClips(
        Read("clips head\n\tclip wake 2\n\t\tshape . \"Key 1\" 0: 0 2: 100\n\t\tvalue . brightness 0: 0 2: 8\n"));
    animator.Pose("wake", 0.5f);
    EXPECT_NEAR(lamp.brightness, 4, 1e-3f);
    EXPECT_NEAR(face.GetBlendShapeWeight(0), 50, 0.01f);
}

TEST(Clips, NameTheLineOfEachFault) {
    for (const char* line : {"\t\tplace a 0: 1 2", "\t\tsize a 1: 1 0.5: 2", "\t\tcolor a 0: green", "\t\tevent 3 Late",
                             "\t\tspeed unknown", "\t\twobble a", "\tgo a b", "\tgo a a when unknown", "\tclip b"}) {
        LogWatch log;
        Read(fmt::format("clips test\n\tclip a 1\n{}\n", line));
        EXPECT_GE(log.Count("test.txt:3"), 1) << line;
    }
}

TEST(Clips, OfTheContentHaveNoFaults) {
    LogWatch log;
    for (const std::string& path : resources().List("clips")) {
        auto file = resources().Data(path);
        for (const DataNode& node : *file) ClipSet{node};
    }
    EXPECT_EQ(log.Errors(), 0);
}

// What moves would be seen to jump, unless a fade hides it. Lights may flash.
TEST(Clips, OfTheContentEndWhereTheNextOneBegins) {
    constexpr float UNSEEN = 0.01f;   // also of a full turn
    int ends = 0;
    auto expectNoJump = [&](const ClipSet& set, const AnimationClip& clip, float end, const AnimationClip& next) {
        for (size_t i = 0; i < set.channels.size(); ++i) {
            const ClipChannel& channel = set.channels[i];
            const ClipTrack &track = clip.tracks[i], &following = next.tracks[i];
            if (channel.kind > ClipChannel::Kind::Size || track.keys.empty() || following.keys.empty()) continue;
            Vector4 jump = following.At(0) - track.At(end);
            if (channel.kind == ClipChannel::Kind::Turn) jump = jump / 360.f - glm::round(jump / 360.f);
            EXPECT_LT(glm::length(jump), UNSEEN) << set.name << ": " << channel.child << " jumps from the end of "
                                                 << clip.name << " to the beginning of " << next.name;
            ++ends;
        }
    };
    for (const std::string& path : resources().List("clips")) {
        auto file = resources().Data(path);
        for (const DataNode& node : *file) {
            ClipSet set(node);
            for (const AnimationClip& clip : set.clips)
                if (clip.loops) expectNoJump(set, clip, clip.length, clip);
            for (const ClipTransition& way : set.transitions) {
                if (!way.from || !way.conditions.empty() || way.fade > 0) continue;
                const AnimationClip& clip = set.clips[*way.from];
                expectNoJump(set, clip, clip.length * way.after.value_or(1), set.clips[way.to]);
            }
        }
    }
    EXPECT_GT(ends, 0);
}
