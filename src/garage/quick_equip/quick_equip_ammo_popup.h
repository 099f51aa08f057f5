#pragma once

#include "data/fwd.h"
#include "ui/window.h"

class EquipAmmoCardItem;
class AmmoOption;

// Chooses the special ammunition of one slot, right before a battle.
class QuickEquipAmmoPopup final : public GameScreen::Window {
 public:
  // Fills the popup for one slot of the ammunition.
  void Show(int slotClicked);
  void EquipAmmo(AmmoOption& item);

  void Show() override;

 private:
  void Defaults() override { _equipCards.resize(3); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Refresh();

  int _slotClicked = 0;
  std::vector<Ref<AmmoOption>> _items;

  std::vector<Ref<EquipAmmoCardItem>> _equipCards;
  Ref<SceneObject> _content;
  Ref<Button> _storeButton;
  Template<AmmoOption> _ammoItem;
  FIELDS_AND(GameScreen::Window, _equipCards, _content, _storeButton, _ammoItem)
};
