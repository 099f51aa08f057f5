/*
 * Runs the window in which a badge is put together. The cells for the parts and colours are made
 * once, on creation; each showing then refreshes the locks and marks of the parts from the
 * preview, which holds the badge being edited. A click is applied to the part whose tab is active
 * and changes the preview alone, so listeners hear nothing until the badge is saved. SetBadge has
 * to come before Show, because Show reads both the preview and the clan's level.
 */
#include "social/clans/badges/edit_clan_badge.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "data/clans/clan_badge_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/badges/clan_badge_cells.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(EditClanBadge);

namespace {

// Exactly the cells with the selected id get the mark, so an id that no cell has leaves the row
// without one.
void ShowCells(const auto& cells, int clanLevel, UniqueId selected) {
  for (const auto& cell : cells) {
    cell->Refresh(clanLevel);
    cell->FigureId() == selected ? cell->Select() : cell->Deselect();
  }
}

}  // namespace

void EditClanBadge::Defaults() {
  for (const std::string_view color : ClanBadgeInfo::colors)
    _selectableColors.push_back(ClanBadge::ColorFromString(color));
}

void EditClanBadge::Wire(Wiring& w) {
  w.Click(_saveBtn, &EditClanBadge::SaveBadge);
  w.On(_tabs->OnTabChanged, [this](const std::string&, const std::string& tab) {
    ui::Sounds().PlayTabsAndJoinButtons();
    MarkColor(tab);
  });
}

void EditClanBadge::OnCreated() {
  Window::OnCreated();
  _tabs->RegisterCallbacks();
  _shapeCells = MakeCells(App::ClanBadgeShapes(), *_shapes);
  _overlayCells = MakeCells(App::ClanBadgeOverlays(), *_overlays);
  _symbolCells = MakeCells(App::ClanBadgeSymbols(), *_symbols);
  for (const Color color : _selectableColors) {
    ClanBadgeColorCell& cell = Instantiate(_colorCell, _colors.Get());
    cell.Setup(color);
    cell.Deselect();
    cell.OnClick.Bind(this, &EditClanBadge::ColorCellClick);
    _colorCells.push_back(&cell);
  }
}

EditClanBadge::FigureCells EditClanBadge::MakeCells(const auto& parts, SceneObject& container) {
  FigureCells cells;
  for (const Def<ClanBadgeData>& part : parts) {
    ClanBadgeFigureCell& cell = Instantiate(_figureCell, &container);
    // The level may still be the default 1 here, if no badge has been set yet. Show refreshes the
    // locks with the level that SetBadge has stored.
    cell.Setup(part, _clanLevel);
    cell.OnClick.Bind(this, &EditClanBadge::FigureCellClick);
    cells.push_back(&cell);
  }
  return cells;
}

void EditClanBadge::SetBadge(const ClanBadgeInfo& info, int clanLevel) {
  _preview->Setup(info);
  _clanLevel = clanLevel;
}

void EditClanBadge::Show() {
  Window::Show();
  _tabs->ActivateTab(std::string(ShapesKey));
  ShowCells(_shapeCells, _clanLevel, _preview->Info().Shape);
  ShowCells(_overlayCells, _clanLevel, _preview->Info().Overlay);
  ShowCells(_symbolCells, _clanLevel, _preview->Info().Symbol);
}

// A cell passes just its id, so the active tab has to tell which row to clear and which setter of
// the preview to call.
void EditClanBadge::FigureCellClick(UniqueId figureId) {
  ui::Sounds().PlayTabsAndJoinButtons();
  const std::string& tab = _tabs->ActiveTabKey();
  const auto pick = [&](const FigureCells& cells, void (ClanBadge::*set)(UniqueId)) {
    for (const auto& cell : cells) cell->Deselect();
    (_preview.Get()->*set)(figureId);
  };
  if (tab == ShapesKey) pick(_shapeCells, &ClanBadge::SetShape);
  if (tab == OverlaysKey) pick(_overlayCells, &ClanBadge::SetOverlay);
  if (tab == SymbolsKey) pick(_symbolCells, &ClanBadge::SetSymbol);
}

void EditClanBadge::ColorCellClick(Color color) {
  for (const auto& cell : _colorCells) cell->Deselect();
  ui::Sounds().PlayTabsAndJoinButtons();
  const std::string& tab = _tabs->ActiveTabKey();
  if (tab == ShapesKey) _preview->SetShapeColor(color);
  if (tab == OverlaysKey) _preview->SetOverlayColor(color);
  if (tab == SymbolsKey) _preview->SetSymbolColor(color);
}

void EditClanBadge::MarkColor(std::string_view tab) {
  const ClanBadgeInfo& badge = _preview->Info();
  // A key other than those of shapes and overlays falls through to the symbol's colour. A colour
  // that isn't among the selectable ones leaves no cell marked.
  const Color color = ClanBadge::ColorFromString(tab == ShapesKey     ? badge.ShapeColor
                                                 : tab == OverlaysKey ? badge.OverlayColor
                                                                      : badge.SymbolColor);
  for (const auto& cell : _colorCells) cell->Color() == color ? cell->Select() : cell->Deselect();
}

void EditClanBadge::SaveBadge() {
  App::ScreenManager()->Close(this);
  ui::Sounds().PlaySideBarButtons();
  // Listeners get a reference to a temporary copy, which is gone after this statement. One that
  // needs the badge later has to copy it.
  EventBadgeUpdated.Raise(ClanBadgeInfo(_preview->Info()));
}
