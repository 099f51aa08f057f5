#pragma once

#include "core/types/clan_badge_info.h"
#include "engine/math/color.h"
#include "ui/tabs/tab_controller.h"
#include "ui/window.h"

class ClanBadge;
class ClanBadgeColorCell;
class ClanBadgeFigureCell;

// Puts a badge together out of its three parts and their colours. Set the badge before showing it,
// and take the result from `EventBadgeUpdated`. The clan's form opens it.
class EditClanBadge final : public GameScreen::Window {
 public:
  static constexpr std::string_view ShapesKey = "Shapes", OverlaysKey = "Overlays",
                                    SymbolsKey = "Symbols";

  Event<const ClanBadgeInfo&> EventBadgeUpdated;

  // Parts of higher levels than the clan's are locked.
  void SetBadge(const ClanBadgeInfo& info, int clanLevel);
  void Show() override;
  void FigureCellClick(UniqueId figureId);
  void ColorCellClick(Color color);
  void SaveBadge();

 private:
  using FigureCells = std::vector<Ref<ClanBadgeFigureCell>>;

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  FigureCells MakeCells(const auto& parts, SceneObject& container);
  void MarkColor(std::string_view tab);

  int _clanLevel = 1;
  FigureCells _shapeCells, _overlayCells, _symbolCells;
  std::vector<Ref<ClanBadgeColorCell>> _colorCells;

  Ref<TabController> _tabs;
  Ref<ClanBadge> _preview;
  Ref<SceneObject> _shapes, _overlays, _symbols, _colors;
  Template<ClanBadgeFigureCell> _figureCell;
  Template<ClanBadgeColorCell> _colorCell;
  Ref<Button> _saveBtn;
  std::vector<Color> _selectableColors;
  FIELDS_AND(GameScreen::Window, _tabs, _preview, _shapes, _overlays, _symbols, _colors,
             _figureCell, _colorCell, _saveBtn, _selectableColors)
};
