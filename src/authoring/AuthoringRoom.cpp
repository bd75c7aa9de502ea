// The editor of event trees as a scene, the way back to it from a tree that is played, and the small tools as rows of
// the debug menu.

#include "authoring/aids/Captures.h"
#include "authoring/aids/EditorAids.h"
#include "authoring/aids/MeshBaker.h"
#include "authoring/aids/ObjExporterUtil.h"
#include "authoring/editor/Core.h"
#include "authoring/editor/ToolKit.h"
#include "authoring/rules/exports/OutputToCSV.h"
#include "authoring/rules/exports/RankRuleDumps.h"
#include "authoring/rules/files/TreeFile.h"
#include "authoring/rules/playing/TreeGenPlayer.h"
#include "authoring/rules/playing/TreeTerms.h"
#include "core/DebugRows.h"
#include "core/GameController.h"
#include "core/Room.h"
#include "debug/rules/DebugController.h"
#include "engine/pictures/OutsidePicture.h"
#include "engine/render/CloseUp.h"
#include "events/hud/EventHud.h"
#include "events/rules/EventRun.h"
#include "events/rules/ImportedTree.h"
#include "game/MemoryPressure.h"
#include "game/TransitionUI.h"
#include "missions/rules/MissionContent.h"
#include "save/SaveSystem.h"
#include "tree/hud/Hud.h"

using namespace engine;

namespace game {

namespace {

// -- The editor

const RegisterScene scene(TreeGenPlayer::EDITOR_SCENE, [](Scene& scene) {
    // The check sits in the scene itself, so it holds whichever way the scene is loaded. Where it
    // fails, the loader scene is loaded in its place.
    if (DebugController::CheckDebugMode()) return (void)AddCanvas(scene, "editor").object().Add<AITreeGen::Core>();
    LogWarning("[Authoring] The editor opens only where the debug menu does; the game starts instead");
    world().Load("loader");
});

void OpenEditor() {
    // Saves first, because loading the editor leaves the running scene. If a transition is already
    // under way the game is saved but the editor doesn't open.
    SaveSystem::SaveGame();
    if (!TransitionUI::IsUnderWay()) world().Load(TreeGenPlayer::EDITOR_SCENE);
}

// Adds a row to the left side of the HUD. Icon and name go into the button's first child, its
// face, and the same name serves for the row and the button.
void AddAuthorsButton(Hud& hud, const char* name, const char* icon, const char* term, std::function<void()> action) {
    SceneObject& row = Look::AddRow(*hud.left, name);
    SceneObject& face = Look::AddRowButton(row, name, std::move(action)).object().Child(0);
    Look::AddIcon(face, AITreeGen::Kit::Icon(icon), 22);
    Look::AddName(face, term);
}

// A tree that was changed goes on where it was left, unless its author begins anew.
void AddTreeGenEditBtn(Hud& hud) {
    // Both conditions are needed: a test can be active outside an event scene, and an event scene
    // can run without a test.
    if (!TreeGenPlayer::TestActive || !GameScene::IsEventScene()) return;
    AddAuthorsButton(hud, "edit-tree", "tab-node", "lte_import_edit", OpenEditor);
    AddAuthorsButton(hud, "reset-tree", "undo", "lte_reset", [] { RebootEvent::ShowResetOffer(false); });
}

// Reads the export anew at each call. Without one it returns no rows and leaves the event
// untouched.
ItemRows ItemsOfExport(LTEData& event) {
    std::optional<GeneratedEvent> tree = TreeGenPlayer::ReadExport();
    return tree ? JsonToTreeConverter::ImportDataFromJson(*tree, event) : ItemRows();
}

std::vector<EventIconLoader::Icon> IconsOfExport() {
    std::vector<EventIconLoader::Icon> icons;
    // The icons point to sprites inside the loaded pictures instead of copying them, so they are
    // valid only until ClearLoadedImages.
    for (const auto& picture : TreeGenPlayer::LoadedImages()) icons.push_back({picture->sprite.name, &picture->sprite});
    return icons;
}

void Open(const Mortal& run) {
    // Apart from the scene's name these are functions, so they answer from the test's state when
    // they are asked, not from its state when the room opened.
    importedTree = {.isTried = []() -> bool { return TreeGenPlayer::TestActive; },
                    .isThere = [] { return TreeGenPlayer::ReadExport().has_value(); },
                    .usesGrid = []() -> bool { return TreeGenPlayer::gridView; },
                    .items = ItemsOfExport,
                    .icons = IconsOfExport,
                    .authorsScene = TreeGenPlayer::EDITOR_SCENE};
    MemoryPressureResponder::OnRelease.Connect(&run, [] {
        // While an event is played its icons may still point into these pictures, so they are
        // released only when none is.
        if (!EventRun::Playing()) TreeGenPlayer::ClearLoadedImages();
    });
}

void Start(Simulation&) {
    // An event scene keeps the test going. Starting any other simulation ends it and goes back to
    // the scheduled event.
    if (GameScene::IsEventScene()) return;
    TreeGenPlayer::EndTest();
    TreeGenPlayer::ReturnToSchedule();
}

// A test doesn't end with its scene, which each challenge level loads anew.
void End() {
    // Clears only the terms of the tree, and only when the scene that ends is an event's.
    if (GameScene::IsEventScene()) TreeTerms::Clear();
}

const RegisterRoom room("authoring", {.open = Open, .start = Start, .end = End, .addToHud = AddTreeGenEditBtn});

// -- The small tools

using Corvane::Tools::MeshBakerManager;

// The tools below hang on the game controller's object and search its children. It dereferences
// the instance, so it may be called only while a GameController exists.
SceneObject& WorldOfGame() { return GameController::instance()->object(); }

void ToggleBake() {
    // The first use adds both components, and later ones find them again, so toggling doesn't pile
    // up copies.
    WorldOfGame().GetOrAdd<Corvane::Tools::BakeMeshSubtree>();
    MeshBakerManager& baker = WorldOfGame().GetOrAdd<MeshBakerManager>();
    baker.SetBaked(!baker.IsBaked());
}

// Only looks and adds nothing, so that showing the menu row doesn't change the scene. Without a
// baker the answer is no.
bool IsBaked() { return WorldOfGame().Get<MeshBakerManager>() && WorldOfGame().Get<MeshBakerManager>()->IsBaked(); }

void ExportLargestMesh() {
    std::vector<MeshRenderer*> shown = WorldOfGame().GetAllInChildren<MeshRenderer>();
    // Hidden renderers don't count. Those without a mesh must go too, since the comparison below
    // reads each mesh's vertices.
    std::erase_if(shown, [](const MeshRenderer* renderer) { return !renderer->IsActive() || !renderer->mesh; });
    // Has to come before the search, because std::ranges::max needs at least one element.
    if (shown.empty()) return LogWarning("[Authoring] No mesh is shown");
    // Largest means the most vertices, not the most space: of 300, 1200 and 800 the second wins,
    // and of equals the first. The count is that of the mesh in use, while the file gets what
    // FinestOf returns for it.
    const MeshRenderer& largest = *std::ranges::max(shown, {}, [](auto* each) { return each->mesh->vertices.size(); });
    int number = 0;
    Tarn::Util::Exporter::ObjExporterUtil::ExportObjMeshFile(NextFreeFile("ExportedData/mesh_", number, ".obj"),
                                                             *FinestOf(largest.mesh), largest.object().name);
}

void ToggleScreenshots() {
    // The component's presence is the switch's state, which the menu row reads back, so no
    // separate flag can get out of step.
    if (auto* tool = WorldOfGame().Get<TakeScreenShot>()) Destroy(*tool);
    else WorldOfGame().Add<TakeScreenShot>();
}

void DumpRanks() {
    const LTEData* event = EventRun::Playing();
    // A played event brings its own ranks; otherwise those of the running simulation are written.
    // Both files below come from the same rule.
    const RankRule& ranks = event ? *event->rankData : MissionContent::Ranks(GameScene::Simulation());
    Desu{ranks}.Save();
    Desu_RankRule{ranks}.Save();
}

const DebugGroup rows(DebugPage::Tools, "Authoring", []() -> DebugGroup::Rows {
    using Quill::TheBeyond::EditorTools::VibeSphereCaptureHelper;
    // The rows for positions and item info call CapturePositions inside their functions, so they
    // describe the tree at the moment of the press, not when the menu was built.
    return {
        DebugRow::Button("Event tree editor", OpenEditor).Closing(),
        DebugRow::Button("CSV: requirements", OutputToCSV::RequirementsExport),
        DebugRow::Button("CSV: nodes", OutputToCSV::NodeFullExport),
        DebugRow::Button("CSV: all items", OutputToCSV::ExportAll),
        DebugRow::Button("CSV: positions", [] { OutputToCSV::GetPositions(CapturePositions()); }),
        DebugRow::Button("Print item info", [] { LogInfo("{}", LTE_Tree("running", CapturePositions()).PrintInfo()); }),
        DebugRow::Button("Ranks as JSON", DumpRanks),
        DebugRow::Switch("Baked meshes", IsBaked, ToggleBake),
        DebugRow::Button("Largest mesh as OBJ", ExportLargestMesh),
        DebugRow::Switch(
            "Screenshot by space", [] { return bool(WorldOfGame().Get<TakeScreenShot>()); }, ToggleScreenshots),
        DebugRow::Button("Panorama", [] { VibeSphereCaptureHelper().CaptureVibeSphere(); })};
});

}   // namespace

}   // namespace game
