// The slots of the deck and of the ammunition, as the level selection shows them.
#pragma once

#include <memory>

#include "ui/kit/reward_tile.h"

class ChampionshipData;

class LoadoutSlot : public ui::Widget {
 public:
  // Shows what the slot holds now.
  virtual void Refresh() = 0;
  void ApplyChampionshipRestrictions(bool state);
  // With a bounty war, the slot edits that war's equipment in place of the player's own.
  void SetupBountyWarChampionship(std::shared_ptr<ChampionshipData> championship);
  bool IsBountyWar() const { return bountyWarChampionship != nullptr; }

  int slot = 0;
  std::shared_ptr<ChampionshipData> bountyWarChampionship;

 protected:
  void Wire(Wiring& w) override;
  virtual void OnPressed() = 0;
  // A look without a picture shows the empty slot.
  void Show(const ui::RewardLook& look, std::string title);

  Ref<Button> _button;
  Ref<ui::RewardTile> _tile;
  Ref<SceneObject> _empty;
  Ref<Text> _title;
  FIELDS(_button, _tile, _empty, _title)
};

class EquipCardItem final : public LoadoutSlot {
 public:
  Event<EquipCardItem&> EventCardSelected;

  void Refresh() override;
  // The tip shows only on an empty slot of the player's own deck.
  void SetNoPowerUpsTip(bool show);
  void ShowHighlight(bool show) { _highlight->SetActive(show); }

 private:
  void Wire(Wiring& w) override;
  void OnPressed() override { EventCardSelected.Raise(*this); }

  Ref<SceneObject> _noPowerUpsTip, _highlight;
  FIELDS_AND(LoadoutSlot, _noPowerUpsTip, _highlight)
};

class EquipAmmoCardItem final : public LoadoutSlot {
 public:
  Event<EquipAmmoCardItem&> EventAmmoSelected;

  void Refresh() override;

 private:
  void OnPressed() override { EventAmmoSelected.Raise(*this); }
};
