#pragma once

#include "ui/window.h"

class ModeItem;

// Asks which mode a clan's squad is to play, and then opens the level selection to form the squad.
class LegionModeSelectPopup final : public GameScreen::Window {
 public:
  // Null while there are no cells.
  ModeItem* CurrentSelected() const;
  void Select(ModeItem& modeItem);
  void CreateSquad();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;

  std::vector<Ref<ModeItem>> _items;
  Ref<Button> _confirmBtn;
  FIELDS_AND(GameScreen::Window, _items, _confirmBtn)
};
