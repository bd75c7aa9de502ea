/*
 * Runs a wall of picture screens through endless rounds of covering, changing and uncovering.
 * OnFrame counts down and calls TransitionOut, which covers the screens in the order of a sequence
 * and schedules TransitionIn for the moment the last cover is done. TransitionIn picks the next
 * programme, uncovers the screens and starts a mode on each, which runs until the next round.
 * Pictures come from the catalogue through GetRandomSprite, with emptySprite where none is found.
 * The registration at the end builds the wall and fills in what the controller needs.
 */
#include "tree/gardens/pieces/ArtScreens.h"

#include "engine/animation/Animator.h"
#include "engine/base/Log.h"
#include "engine/base/RandomBetween.h"
#include "engine/motion/Turns.h"
#include "engine/pictures/Sprite.h"
#include "engine/render/Renderer.h"
#include "presentation/effects/FrameTime.h"
#include "tree/gardens/pieces/PieceParts.h"
#include "tree/gardens/pieces/SecretParts.h"

using namespace engine;

namespace game {

namespace {

Duration Seconds(float seconds) { return Duration::Seconds(seconds); }
template <class Enum>
Enum AnyOf() {
    return Enum(engine::random().Range(0, int(Enum::COUNT)));
}

Tween TintTo(SpriteRenderer& sprite, const Color& to, float seconds) {
    return Drive(sprite, Seconds(seconds), [&sprite, to, from = std::optional<Color>()](float t) mutable {
        // The starting colour is read in the first step, not when the tween is made, because a
        // delayed tween may find the colour changed by then.
        if (!from) from = sprite.GetColor();
        sprite.SetColor(Mix(*from, to, t));
    });
}

void CancelAll(std::vector<Tween>& tweens) {
    for (Tween& tween : tweens) tween.Cancel();
    tweens.clear();
}

}   // namespace

// Kept from before the first transition, since ScaleOutFadeIn shrinks the picture to 0 and
// RestoreOrigScale needs the way back.
void ArtScreen::OnCreate() { origScale = sr->object().Scale(); }

Tween ArtScreen::RestoreOrigScale(float delay, float dur) const {
    return ScaleTo(sr->object(), origScale, Seconds(dur)).Delay(Seconds(delay));
}

// -- The catalogue

int ArtScreenContentCatalog::PickContentID() const {
    if (curatedCollections.empty()) return BROAD_POOL_CONTENT_ID;
    int total = curatedSelectionWeight + broadSelectionWeight;
    // With weights of 3 and 1, a draw from 0 to 3 takes a curated collection for 0, 1 and 2, and
    // the broad pool for 3. If the weights add up to less than 1, no draw is made and the broad
    // pool is taken. Without broad groups, the choice falls on a curated collection whatever the
    // weights are.
    if (!broadContentGroups.empty() && (total < 1 || engine::random().Range(0, total) >= curatedSelectionWeight))
        return BROAD_POOL_CONTENT_ID;
    return engine::random().Range(0, int(curatedCollections.size()));
}

const std::vector<const Sprite*>& ArtScreenContentCatalog::BroadPool() {
    if (broadSprites) return *broadSprites;
    // Set before loading, so a pool that stays empty is neither loaded nor reported again.
    broadSprites.emplace();
    std::set<std::string> seen;
    for (const std::string& group : broadContentGroups) {
        if (group.empty() || !seen.insert(group).second) continue;
        std::string path = "sprites/atlases/" + group;
        if (const SpriteAtlas* atlas = SpriteAtlas::Load(path)) {
            for (const Sprite& sprite : atlas->Sprites()) broadSprites->push_back(&sprite);
        } else {
            LogError("[ArtScreenContentCatalog] could not load content atlas '{}'", path);
        }
    }
    if (broadSprites->empty()) LogError("[ArtScreenContentCatalog] broad content pool resolved no sprites");
    return *broadSprites;
}

const Sprite* ArtScreenContentCatalog::GetRandomSprite(int contentID) {
    if (contentID == BROAD_POOL_CONTENT_ID) return BroadPool().empty() ? nullptr : engine::random().Pick(BroadPool());
    if (contentID < 0 || contentID >= std::ssize(curatedCollections)) {
        LogError("[ArtScreenContentCatalog] invalid curated collection ID {}", contentID);
        return nullptr;
    }
    const std::vector<std::string>& paths = curatedCollections[size_t(contentID)].sprites;
    if (!paths.empty()) return FindSprite(engine::random().Pick(paths));
    LogError("[ArtScreenContentCatalog] curated collection {} has no sprites", contentID);
    return nullptr;
}

// -- The wall

const Sprite* ArtScreenController::GetRandomSprite(int collectionID) {
    // Screens ask for pictures again and again, so a missing catalogue is reported once.
    if (!contentCatalog && !std::exchange(missingCatalogReported, true))
        LogError("[ArtScreenController] content catalog is not assigned");
    const Sprite* sprite = contentCatalog ? contentCatalog->GetRandomSprite(collectionID) : nullptr;
    return sprite ? sprite : emptySprite;
}

std::vector<ArtScreen*> ArtScreenController::OrderScreens(TransitionSequence sequence) const {
    auto rankOf = [&](Vector3 place) -> float {
        using enum TransitionSequence;
        switch (sequence) {
            case Random: return float(engine::random().Range(0, 100));
            // The lowest rank goes first: of screens at heights 0.4 and 0.8, WaveUp starts with
            // 0.4 and WaveDown with 0.8, whose rank is -0.8.
            case WaveUp: return place.y;
            case WaveDown: return -place.y;
            case WaveLeft: return -place.z;
            case WaveIn: return -glm::distance(place, center->WorldPosition());
            case WaveOut: return glm::distance(place, center->WorldPosition());
            case WaveDiag: return glm::distance(place, corner->WorldPosition());
            case WaveDiag2: return -glm::distance(place, corner->WorldPosition());
            default: return 0;
        }
    };
    std::vector<ArtScreen*> screens = object().GetAllInChildren<ArtScreen>(Inactive::Include);
    std::map<const ArtScreen*, float> ranks;
    // Each rank is worked out once, before sorting. Random would otherwise give a new rank at each
    // comparison, and the sort needs ranks that hold still.
    for (const ArtScreen* screen : screens) ranks[screen] = rankOf(screen->object().WorldPosition());
    std::ranges::stable_sort(screens, {}, [&](const ArtScreen* screen) { return ranks[screen]; });
    return screens;
}

void ArtScreenController::OnFrame() {
    transitionTimer -= FrameTime::Scaled();
    if (transitionTimer >= 0) return;
    TransitionOut();
    transitionTimer = RandomBetween(6, 12);
}

// A wall that nobody sees rests, and begins anew when it is shown.
void ArtScreenController::OnDisable() {
    CancelAll(transitionTweens);
    // The modes' own tints and pulses are not in transitionTweens, so they are cancelled through
    // each picture.
    for (ArtScreen* screen : object().GetAllInChildren<ArtScreen>(Inactive::Include))
        CancelTweens(screen->sr->object());
    // The next OnFrame in which time passes takes the timer below 0 and so starts a round at once.
    transitionTimer = 0;
}

void ArtScreenController::TransitionOut() {
    CancelAll(transitionTweens);
    if (autoShuffle) {
        outSequence = AnyOf<TransitionSequence>();
        transition = AnyOf<Transition>();
    }
    // Starting one step below 0 gives the first screen no delay. With 12 screens, a step of 0.1
    // and a fade of 0.5, the last cover starts at 1.1 and TransitionIn follows at 1.6.
    float step = outSequence == TransitionSequence::Simultaneous ? 0 : outDelayFactor, delay = -step;
    for (ArtScreen* screen : OrderScreens(outSequence))
        transitionTweens.push_back(Cover(*screen, Seconds(delay += step)));
    transitionTweens.push_back(CallLater(*this, Seconds(delay + outTransDur), [this] { TransitionIn(); }));
}

Tween ArtScreenController::Cover(ArtScreen& screen, Duration delay) {
    constexpr Color BLUE = Color::Hex(0x3060ff);
    SpriteRenderer& cover = *screen.transSR;
    // The last round may have left the tape or fault picture on the cover.
    cover.SetSprite(emptySprite);
    switch (transition) {
        case Transition::WhiteFade: return TintTo(cover, WHITE, outTransDur).Delay(delay);
        case Transition::RainbowFade:
            return TintTo(cover, engine::random().Pick(rainbowColors), outTransDur).Delay(delay);
        case Transition::ScaleOutFadeIn: return ScaleTo(screen.sr->object(), 0, Seconds(outTransDur)).Delay(delay);
        case Transition::VHSCut:
        case Transition::BSOD:
            return CallLater(cover, delay, [=, this, &cover, isTape = transition == Transition::VHSCut] {
                cover.SetColor(isTape ? WHITE : BLUE);
                cover.SetSprite(isTape ? vhsSprite : bsodSprite);
            });
        default: return TintTo(cover, BLACK, outTransDur).Delay(delay);
    }
}

// The screens follow each other in the order of the last programme. The new sequence only says whether each waits for
// the one before.
void ArtScreenController::TransitionIn() {
    std::vector<ArtScreen*> screens = OrderScreens(inSequence);
    // The old mode's routines must end before StartMode starts new ones, or two would change the
    // same picture.
    StopRoutines();
    if (autoShuffle) {
        inSequence = AnyOf<TransitionSequence>();
        mode = AnyOf<Mode>();
        contentID = contentCatalog ? contentCatalog->PickContentID() : ArtScreenContentCatalog::BROAD_POOL_CONTENT_ID;
    }
    for (size_t index = 0; index < screens.size(); ++index) {
        ArtScreen& screen = *screens[index];
        // Ends a pulse, which has no end of its own, and a tint still under way, before colour and
        // scale are set anew.
        CancelTweens(screen.sr->object());
        if (screen.dodecAnim) screen.dodecAnim->SetEnabled(false);
        screen.sr->SetColor(WHITE);
        float delay = inSequence == TransitionSequence::Simultaneous ? 0 : inDelayFactor * float(index);
        transitionTweens.push_back(screen.RestoreOrigScale(delay, inTransDur));
        transitionTweens.push_back(TintTo(*screen.transSR, CLEAR, inTransDur).Delay(Seconds(delay)));
        // Starts without the delay, so the new picture is in place before the cover clears.
        StartMode(*screen.sr, index);
    }
}

void ArtScreenController::StartMode(SpriteRenderer& picture, size_t index) {
    auto anyColor = [this] { return engine::random().Pick(rainbowColors); };
    bool isPlain = mode == Mode::Rainbows || mode == Mode::Synthwave;
    picture.SetSprite(isPlain ? emptySprite : GetRandomSprite(contentID));
    // Each plain screen pulses 0.02 seconds behind the one before, so the twelfth is 0.22 seconds
    // late and the colour runs over the wall.
    float delay = isPlain ? 0.02f * float(index) : 0;
    switch (mode) {
        case Mode::ContentFast: StartRoutine(ChangeFast(picture)); break;
        case Mode::ContentBlackFades:
            StartRoutine(ChangeInTheDark(picture, RandomBetween(0, 1), RandomBetween(0.4, 0.6)));
            break;
        case Mode::ContentBlackFades2:
            StartRoutine(ChangeInTheDark(picture, RandomBetween(0, 0.2), RandomBetween(0.3, 0.5)));
            break;
        case Mode::Synthwave: Pulse(picture, {0, 1, 1, 1}, {1, 0, 1, 1}, delay); break;
        default: Pulse(picture, anyColor(), anyColor(), delay);
    }
}

Routine ArtScreenController::ChangeFast(Ref<SpriteRenderer> picture) {
    // Drawn once for each screen, so the screens change out of step with one another.
    Duration pause = Seconds(RandomBetween(0.4, 0.8));
    for (co_await pause; picture; co_await pause) picture->SetSprite(GetRandomSprite(contentID));
}

Routine ArtScreenController::ChangeInTheDark(Ref<SpriteRenderer> picture, float startDelay, float fadeTime) {
    constexpr float PERIOD = 4;
    // One cycle lasts PERIOD. With a startDelay of 0.5 and a fadeTime of 0.5, the fade to black
    // starts at 4 s, the picture changes at 5 s, and 3 more seconds lead to the next fade at 8 s.
    for (co_await Seconds(PERIOD); picture; co_await Seconds(PERIOD - startDelay - fadeTime)) {
        TintTo(*picture, BLACK, fadeTime);
        co_await Seconds(startDelay + fadeTime);
        if (!picture) break;
        picture->SetSprite(GetRandomSprite(contentID));
        TintTo(*picture, WHITE, fadeTime);
    }
}

void ArtScreenController::Pulse(SpriteRenderer& picture, Color from, Color to, float delay) {
    // TintTo takes its starting colour from the picture, so this colour has to be set first.
    picture.SetColor(from);
    TintTo(picture, to, 1).Delay(Seconds(delay)).PingPong();
}

// -- The piece

static void AddScreen(SceneObject& wall, Vector3 place, float size) {
    SceneObject& screen = wall.AddChild("screen");
    screen.SetPosition(place);
    screen.SetRotation(Euler({0, 180, 0}));
    auto addLayer = [&](const char* name, int order, const Color& color) -> SpriteRenderer& {
        SpriteRenderer& layer = screen.AddChild(name).Add<SpriteRenderer>();
        layer.order = order;
        layer.SetSize(Vector2(size));
        layer.SetColor(color);
        return layer;
    };
    // OnCreate reads sr, so the layers are handed over while the component is being added.
    screen.Add<ArtScreen>([&](ArtScreen& added) {
        added.sr = addLayer("picture", 1, CLEAR);
        added.transSR = addLayer("cover", 2, CLEAR);
    });
}

static ArtScreenContentCatalog OwnPictures() {
    auto collection = [](const char* name, std::initializer_list<const char*> icons) {
        ArtScreenContentCatalog::Collection made{name, {}};
        for (const char* icon : icons) made.sprites.push_back(fmt::format("ui/icons/{}", icon));
        return made;
    };
    ArtScreenContentCatalog catalog;
    catalog.curatedCollections = {collection("life", {"soup", "life", "ocean", "land", "tree", "ideas"}),
                                  collection("places", {"ancient", "modern", "earth", "moon_garden", "mars_garden"})};
    catalog.broadContentGroups = {"PrimarySimulation"};
    return catalog;
}

static const RegisterPiece screenWall("screen_wall", {"garden/screen_wall"}, [](SceneObject& wall) {
    constexpr int COLUMNS = 4, ROWS = 3;
    constexpr float STEP = 0.2f;
    AddSized(wall, "garden/screen_wall");
    // The columns stand at -0.3, -0.1, 0.1 and 0.3 and the rows at 0.4, 0.6 and 0.8. Screens of
    // 0.18 leave gaps of 0.02.
    for (int row = 0; row < ROWS; ++row) {
        for (int column = 0; column < COLUMNS; ++column)
            AddScreen(wall, {(float(column) - 1.5f) * STEP, 0.4f + float(row) * STEP, 0.045f}, STEP * 0.9f);
    }
    AddTouchBox(wall, {0.9f, 1, 0.3f});
    ArtScreenController& controller = wall.Add<ArtScreenController>();
    controller.contentCatalog = OwnPictures();
    controller.emptySprite = FindSprite("gardens/plain");
    controller.vhsSprite = FindSprite("gardens/tape");
    controller.bsodSprite = FindSprite("gardens/fault");
    controller.rainbowColors = {Color::Hex(0xff6a5a), Color::Hex(0xffc466), Color::Hex(0xb6f070),
                                Color::Hex(0x4ae1ff), Color::Hex(0x8a7fff), Color::Hex(0xff7ad8)};
    // The wave sequences dereference center and corner, so both must be there before the first
    // transition. The corner lies above and beside the grid, so the ranks measured from it grow
    // diagonally over the wall.
    controller.center = wall.AddChild("center");
    controller.center->SetPosition({0, 0.6f, 0});
    controller.corner = wall.AddChild("corner");
    controller.corner->SetPosition({0.5f, 1, 0});
    controller.autoShuffle = true;
});

}   // namespace game
