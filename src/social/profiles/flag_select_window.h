/*
 * Declares the flag chooser and the cell it lists. The cell raises an event with its own flag and
 * knows nothing of the window, which holds the choice and passes it on through FlagSelected after
 * confirmation.
 */
#pragma once

#include "data/progress/flag_data.h"
#include "ui/tabs/tab_controller.h"
#include "ui/widgets/scrolling/bound_list.h"
#include "ui/window.h"

// One flag of the list.
class FlagDataItem final : public ui::Cell {
 public:
  Event<const Def<FlagData>&> Tapped;

  void Setup(const Def<FlagData>& flag, bool chosen);

 private:
  void Wire(Wiring& w) override;

  // The flag of the latest Setup(), kept so that a tap can report it.
  Def<FlagData> _flagData;

  Ref<Text> _flagName;
  Ref<Image> _flagImage;
  Ref<SceneObject> _selection, _tick;
  FIELDS_AND(ListCell, _flagName, _flagImage, _selection, _tick)
};

// The flags of all countries, with a tab for each continent.
class FlagSelectWindow final : public GameScreen::Window {
 public:
  // The choice has been confirmed.
  Event<Def<FlagData>> FlagSelected;

  void Show() override;
  // Just stores the flag. The tab and the scroll position follow in Show().
  void SetFlagData(Def<FlagData> flag) { _flagData = std::move(flag); }
  void SelectFlag(const Def<FlagData>& flag);
  void ConfirmFlag();

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void OnCreated() override;
  void ListFlags(FlagData::Continent continent);

  // May be null until Show() picks a default, and ConfirmFlag() does nothing while it is.
  Def<FlagData> _flagData;
  ui::BoundList<Def<FlagData>> flags;

  Ref<TabController> _continents;
  Ref<ListView> _flagListView;
  Template<FlagDataItem> _flagDataItem;
  Ref<Button> _confirmButton;
  FIELDS_AND(GameScreen::Window, _continents, _flagListView, _flagDataItem, _confirmButton)
};
