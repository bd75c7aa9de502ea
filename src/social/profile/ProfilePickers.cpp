#include "social/profile/ProfilePickers.h"

#include "engine/system/ContentFolder.h"
#include "engine/system/DataFile.h"
#include "items/ItemInfo.h"
#include "social/profile/ProfileLook.h"
#include "social/rules/profile/HighScore.h"
#include "social/rules/profile/OwnProfile.h"
#include "social/rules/profile/ProfileIconManager.h"
#include "text/LocalizedUiText.h"
#include "ui/UIManager.h"

namespace game {

using namespace engine;

namespace {

SceneObject& AddGrid(SceneObject& parent, Vector2 cell, float spacing, int columns) {
    SceneObject& grid = AddRect(parent, "grid").object();
    GridLayout& layout = grid.Add<GridLayout>();
    layout.SetCellSize(cell);
    layout.SetSpacing(spacing);
    layout.SetColumns(columns);
    layout.SetAlignment(TOP);
    return grid;
}

SceneObject& AddMiddleRow(SceneObject& parent) {
    SceneObject& row = Look::AddRow(parent, "chosen");
    row.Get<HorizontalLayout>()->SetAlignment(CENTER);
    return row;
}

Image& AddCell(SceneObject& grid, std::string name, std::function<void()> action) {
    Image& face = ProfileLook::AddPressableRow(grid, std::move(name), std::move(action));
    face.Get<HorizontalLayout>()->SetPadding({});
    face.Get<HorizontalLayout>()->SetAlignment(CENTER);
    return face;
}

}   // namespace

// -- The picture

void PlayerProfilePickPicture::Show(bool tutorial) {
    auto make = [](SceneObject& parent) -> SceneObject& {
        return Look::AddColumn(parent, "PlayerProfilePickPicture", 14).Add<PlayerProfilePickPicture>().object();
    };
    ui().ShowDecisionPanel({.headerText = LocalizedUiText::Get("a_your_profile") + "…",
                            .buttonParams = {AnswerButton(Look::MAIN, "w_ok", [] { OnPictureChanged.Raise(); })},
                            .objParams = {{.made = {"ui/PlayerProfilePickPicture", make}}},
                            .showCloseButton = !tutorial,
                            .dismissOnBackgroundTouch = !tutorial});
}

void PlayerProfilePickPicture::OnCreate() {
    currentImg = ProfileLook::AddAvatar(AddMiddleRow(object()), 84);
    SceneObject& grid = AddGrid(Look::AddPanelList(object(), "avatars"), {54, 54}, 8, 6);
    auto owns = [](const std::string& id) {
        const ItemInfo* item = ItemInfo::FindItemOrNull(id);
        return item && item->owned() > 0;
    };
    for (const std::string& url : ProfileIconManager::EnumerateAvailableAvatarValues(owns)) CreatePicker(grid, url);
    ShowCurrent();
    OwnProfile::OnAvatarAccepted.Connect(this, [this] { ShowCurrent(); });
}

void PlayerProfilePickPicture::CreatePicker(SceneObject& grid, const std::string& url) {
    SceneObject& face = AddCell(grid, "avatar " + url, [url] { OwnProfile::UpdatePlayerAvatarUrl(url); }).object();
    Look::AddIcon(face, ProfileIconManager::GetIcon(url), 38);
    if (ProfileIconManager::ModelOf(url).empty()) return;
    Image& premIcon = Look::AddIcon(face, FindSprite("ui/boards/figure"), 14);
    premIcon.Get<LayoutElement>()->SetIgnored(true);
    premIcon.rect().PlaceAt(TOP_RIGHT, {-3, -3}, {14, 14});
}

void PlayerProfilePickPicture::ShowCurrent() {
    currentImg->SetSprite(ProfileIconManager::GetIcon(HighScore::playerInfo().Profile.AvatarUrl));
}

// -- The colours

void PlayerProfilePickColor::Show(std::string stat) {
    auto make = [stat](SceneObject& parent) -> SceneObject& {
        SceneObject& column = Look::AddColumn(parent, "PlayerProfilePickColor", 14);
        return column.Add<PlayerProfilePickColor>([&](PlayerProfilePickColor& picker) { picker.stat = stat; }).object();
    };
    ui().ShowDecisionPanel(
        {.headerText = stat == OwnProfile::STAT_COLOR_MAIN ? "w_set_profile_color" : "w_set_outline_color",
         .buttonParams = {{.color = Look::MAIN, .text = "w_ok", .placeInRow = true}},
         .objParams = {{.made = {"ui/PlayerProfilePickColor", make}}},
         .pause = false,
         .showCloseButton = true,
         .dismissOnBackgroundTouch = true});
}

std::vector<std::string> PlayerProfilePickColor::Swatches(bool includeTransparent, bool includeLightColors) {
    std::vector<std::string> swatches;
    if (includeTransparent && includeLightColors) swatches.push_back(COLOR_TRANSP_KEY);
    for (const DataNode& palette : DataFile::Load(ContentFolder() / "tables/card_colours.txt")) {
        if (palette.Key() != (includeLightColors ? "light" : "dark")) continue;
        for (const DataNode& line : palette.Children()) {
            for (size_t i = 0; line.Has(i); ++i) swatches.push_back(line.Word(i));
        }
    }
    return swatches;
}

void PlayerProfilePickColor::OnCreate() {
    bool isOutline = stat == OwnProfile::STAT_COLOR_ALT;
    currentImg = AddRect(AddMiddleRow(object()), "current").object().Add<Image>();
    currentImg->SetStyle({.radius = Look::CHIP_RADIUS, .border = Look::NOTE});
    currentImg->object().Add<LayoutElement>().SetPreferred({120, 36});
    currentImg->SetColor(ProfileColor(
        OwnProfile::ColorValue(stat).value_or(isOutline ? COLOR_TRANSP_VALUE : ProfileLook::DEFAULT_CARD_COLOR)));
    SceneObject& grid = AddGrid(object(), {32, 26}, 4, 10);
    for (const std::string& hex : Swatches(isOutline, isOutline)) CreatePicker(grid, hex);
}

void PlayerProfilePickColor::CreatePicker(SceneObject& grid, const std::string& hex) {
    int value = hex == COLOR_TRANSP_KEY ? COLOR_TRANSP_VALUE : int(std::strtol(hex.c_str(), nullptr, 16));
    Image& face = AddCell(grid, "colour " + hex, [this, value] { Choose(value); });
    face.SetStyle(
        {.top = ProfileColor(value), .bottom = ProfileColor(value), .radius = 6, .border = WHITE.WithAlpha(0.12f)});
    if (value == COLOR_TRANSP_VALUE) Look::AddIcon(face.object(), FindSprite("ui/boards/none"), 18, Look::NOTE);
}

void PlayerProfilePickColor::Choose(int value) {
    currentImg->SetColor(ProfileColor(value));
    OwnProfile::ColorOwnCard(value, stat);
    OwnProfile::UpdatePlayerProfileColor(value, stat);
}

}   // namespace game
