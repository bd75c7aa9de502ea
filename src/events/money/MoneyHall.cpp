#include "events/money/MoneyHall.h"

#include "engine/motion/Turns.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ManualPhysics.h"
#include "engine/render/Particles.h"
#include "engine/system/DataFile.h"
#include "events/garden/EventGarden.h"
#include "events/money/FallingMoney.h"
#include "events/money/MachineParts.h"
#include "events/money/MoneyMachine.h"
#include "events/money/MoneyPrize.h"
#include "tree/gardens/building/GardenLine.h"
#include "tree/gardens/pieces/SecretParts.h"
#include "tree/views/GameView.h"

using namespace engine;

namespace game {

using namespace GardenLine;

void MoneyGardenCustom::OnBeforeGardenInit(GameView& view) {
    if (instance && !instance->object().IsDestroyed()) return LogWarning("Already initialized! Aborting");
    instance = this;
    view.dragSensitivity = -0.02f;   // what the player looks at lies beyond the middle
    moneySpark = &AddSparks(object(), "sparks", Color::Hex(0xffe9a0), 0, 1.5f);
    refusal = &AddSparks(object(), "refusal", Color::Hex(0xff5040), 0, 1.5f);
    for (const auto& tapper : tappers) tapper->Init();
    prize->Init();
}

void MoneyGardenCustom::Spark(const Vector3& place) const {
    moneySpark->object().SetWorldPosition(place);
    moneySpark->Emit(5);
}

void MoneyGardenCustom::ShowRefusal(const Vector3& place, const Vector3& normal) const {
    refusal->object().SetWorldPosition(place + normal * 0.2f);
    refusal->Emit(10);
}

// -- Lines of the garden's file

namespace {

// "machine CURRENCY HEADING CABINET COIN COLOUR [round] [network]"
void ReadMachine(MoneyGardenCustom& room, const Terrain& terrain, float distance, const DataNode& line) {
    std::optional<size_t> currency = CurrencyAt(line, 1);
    if (currency != room.tappers.size()) return line.Report("the machines stand in the order of their currencies");
    if (!NamesModel(line, 3) || !NamesModel(line, 4)) return;
    auto& machine = room.object().AddChild("machine").Add<MoneyTapSpawner>();
    machine.typeIdx = *currency;
    machine.cabinetFigure = line.Word(3), machine.coinFigure = line.Word(4);
    machine.barColor = ColorAt(line, 5);
    for (size_t i = 6; i < line.Size(); ++i) {
        if (line.Word(i) == "round") machine.hasRoundCoins = true;
        else if (line.Word(i) == "network") machine.hasNetwork = true;
        else line.Report(fmt::format("a machine has no \"{}\"", line.Word(i)));
    }
    machine.Build(FloatAt(line, 2), distance);
    room.tappers.emplace_back(machine);
    room.prize->AddBar(*currency, machine.barColor);
    ReadGardenParts({machine.object(), terrain}, line);
}

void AddFloor(MoneyGardenCustom& room) {
    constexpr Vector3 SIZE(400, 20, 400);
    BoxCollider& floor = AddWall(room.object(), -Y_AXIS * SIZE.y / 2.f, SIZE);
    floor.isTrigger = true;
    auto& teleporter = floor.object().Add<MoneyTeleporter>();
    for (const auto& tapper : room.tappers) teleporter.spawnPoints.emplace_back(tapper->RainSpawnPoint());
}

// "money_room DISTANCE"
const RegisterGardenPart part("money_room", [](const GardenSite& site, const DataNode& line) {
    auto& room = site.object.AddChild("money room").Add<MoneyGardenCustom>();
    room.object().Add<ManualPhysics>().customGravity = {0, -16, 0};
    room.prize = MoneyGardenPrize::Add(room.object(), FloatAt(line, 1));
    for (const DataNode& machine : line.Children()) ReadMachine(room, site.terrain, FloatAt(line, 1), machine);
    if (room.tappers.size() != MoneyRoom::MACHINES) line.Report("the room lacks a machine");
    AddFloor(room);
    room.OnBeforeGardenInit(*site.object.GetInParents<GameView>(Inactive::Include));
});

}   // namespace

}   // namespace game
