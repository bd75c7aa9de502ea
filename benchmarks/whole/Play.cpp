#include "Play.h"

#include "core/Constants.h"
#include "core/GameController.h"
#include "core/GameScene.h"
#include "core/Room.h"
#include "economy/Calculator.h"
#include "engine/base/EnumNames.h"
#include "engine/input/Input.h"
#include "engine/render/Gpu.h"
#include "engine/scene/Scene.h"
#include "engine/system/Application.h"
#include "engine/system/Devices.h"
#include "engine/system/Loop.h"
#include "events/rules/EventSchedule.h"
#include "game/Preloader.h"
#include "game/TransitionUI.h"
#include "items/ItemInfo.h"
#include "online/rules/home/HomeLink.h"
#include "save/SaveSystem.h"
#include "tree/gardens/loading/GardenLoader.h"
#include "ui/panels/UIBasePanel.h"
#include "ui/panels/UnaskedPanels.h"

using namespace engine;

namespace game {

Play::Play(const std::filesystem::path& folder, Screen screen) {
    application().dataFolder = folder;
    std::string fault = application().Start();
    if (!fault.empty()) throw std::runtime_error(fault);
    opensUnaskedPanels = false;   // nobody would close them
    LteServer::openedfromDebug = true;
    LteServer::ForceEvent(LteServer::EventId::money);
    HomeLink::UseThread();
    Rooms::Open();
    window = Window::Open({.isHidden = screen == Screen::Hidden});
    if (!window) throw std::runtime_error("there is nothing to draw with");
    OpenSoundDevice();
}

Play::~Play() {
    application().End();
    Rooms::Close();
    window.reset();
}

void Play::Follow(Routine routine) {
    ScopedConnection input = loop().OnInput.Connect([this] {
        engine::input().BeginFrame();
        window->TakeEvents();
    });
    ScopedConnection draw = loop().OnDraw.Connect([this] {
        window->DrawFrame();
        glFinish();   // a display would make the game wait, too; without it, pictures pile up
    });
    RoutineHandle followed = StartRoutine(std::move(routine));
    ScopedConnection end = loop().OnLayout.Connect([followed] {
        if (!followed.IsRunning()) application().Quit();
    });
    application().Run();
}

void Play::Pass(double seconds, double frame) {
    for (long left = std::lround(seconds / frame); left > 0; --left) loop().RunFrame(frame);
}

bool Play::IsLoading() {
    GardenLoader* gardens = FindLoaded<GardenLoader>();
    return TransitionUI::IsUnderWay() || !Preloader::bLoadComplete || (gardens && gardens->IsBusy());
}

void Play::GoTo(const std::string& scene) {
    bool isOnItsWay = GameController::instance() ? TransitionUI::Load(scene) : world().Load(scene);
    if (!isOnItsWay) throw std::runtime_error("there is no way to " + scene);
    do Pass(1);
    while (IsLoading());
    UIBasePanel::CloseAllPanels();   // a panel welcomes the player back
    Pass(1);
}

void Play::VisitEachView(const std::function<void()>& visit) {
    for (int id = 0; id <= int(GameViewID::GARDEN_MOON); ++id) {
        if (!GameController::GetView(GameViewID(id))) continue;
        GameController::LoadView(GameViewID(id));
        Pass(3);
        visit();
    }
}

std::string Play::Place() {
    return fmt::format("{}: {}", world().Active().Name(), NameOf(GameViewID(GameController::currentViewID)));
}

void Play::OwnEverything() {
    for (auto& [id, item] : ItemInfo::items()) {
        if (item->IsErrorItem() || !item->IsSoldInTree() || item->origin != GameScene::Simulation()) continue;
        bool isCard = item->nodeType == NodeType::MANAGER;
        item->SetOwned(Max(item->BigOwned(), isCard ? Constants::MAX_CARD_RANK : item->IsGenerator() ? 100 : 1));
        item->didShowCutscene = true;
    }
    Calculator::InvalidateGameplayCaches();
    SaveSystem::SaveGameAndWait();
}

}   // namespace game
