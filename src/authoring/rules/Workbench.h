#pragma once

#include "authoring/rules/Journal.h"
#include "authoring/rules/services/Generate.h"
#include "authoring/rules/services/TasksQueue.h"
#include "authoring/rules/services/TuningSheetService.h"
#include "authoring/rules/tree/EditorEventLoader.h"
#include "authoring/rules/tree/NodeEditor.h"
#include "authoring/rules/tree/ProjectFileIO.h"
#include "authoring/rules/tree/Projects.h"

namespace game::AITreeGen {

// All of the editor that needs no screen. Its parts reach each other through it.
class Workbench final : public engine::Mortal {
public:
    Journal journal;
    ProjectSettings settings;
    NodeEditor editor;
    ProjectFileIO files{*this};
    Projects projects{*this};
    TasksQueue tasks{journal};
    Generate generate{*this};
    TuningSheetService sheet{*this};
    std::optional<EditorEventLoader> legacyLoader;

    Workbench() {
        files.OnSaved.Connect(this, [this] { projects.RefreshProjectsList(); });
        tasks.OnCanceled.Connect(this, [this] { generate.Cancel(); });
    }

    std::string FullKeyOf(const NodeRecord& node) const { return node.GetFullKey(settings.prependNodeKey); }
};

}   // namespace game::AITreeGen
