#pragma once

#include "authoring/editor/Surface.h"
#include "authoring/editor/ToolKit.h"
#include "authoring/rules/files/SceneObjectTree.h"

namespace game::AITreeGen {

class AlertWindow;

// The editor's second view: one of the game's own tree files, whose items are moved and renamed in place. The left
// button drags an item, or else the view.
class TreeFilesView final : public engine::Component,
                            public engine::PointerDownHandler,
                            public engine::DragHandler,
                            public engine::ScrollHandler {
public:
    inline static engine::Lasting<std::filesystem::path> otherContent;   // for tests, in the place of the game's

    static TreeFilesView& AddTo(engine::SceneObject& parent, AlertWindow& alert, Kit::Action leave);
    void Show(bool shown) { object().Parent()->SetActive(shown); }

    // Goes on at once if all changes are in the file. Otherwise the author first commits them or gives them up.
    void SecureWork(Kit::Action goOn);

    void OnPointerDown(engine::PointerEvent& event) override;
    void OnDrag(engine::PointerEvent& event) override;
    void OnScroll(engine::PointerEvent& event) override;

private:
    using Item = LTE::Editor::SceneObjectNode;
    class Preview;

    void AddFileChoices(engine::SceneObject& page);
    void AddSelection(engine::SceneObject& page);
    void AddCommands(engine::SceneObject& page);
    std::filesystem::path FileAt(int option) const;   // the file of a choice in the list; empty if there is none
    void Open(std::optional<LTE_Tree> tree);
    void Run(const Kit::Action& command);
    void Select(Item* item);
    void ShowItems();
    void ShowLines();
    engine::Vector2 CanvasPointOf(engine::Vector2 screenPoint) const;

    LTE::Editor::SceneObjectTree hierarchy;
    std::vector<std::filesystem::path> files;
    std::filesystem::path secondFile;
    PanZoom view;
    engine::Ref<Item> selected, dragged;
    engine::Vector2 grabbed{0, 0};   // the pressed point, from the middle of the dragged item if there is one

    AlertWindow* alert = nullptr;
    int openOption = 0;   // the choice in the first list
    Surface* surface = nullptr;
    engine::SceneObject *linesLayer = nullptr, *itemsLayer = nullptr, *selection = nullptr;
    std::vector<Preview*> previews;
    std::vector<LineView*> lines;
    engine::TextField* nameField = nullptr;
    engine::Toggle* activeSwitch = nullptr;
    engine::Label* report = nullptr;
};

}   // namespace game::AITreeGen
