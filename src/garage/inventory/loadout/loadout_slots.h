// The slots of the deck and of the ammunition: the level selection, the pickers and the inventory's
// popups show rows of them. A slot only shows what it holds and reports taps; its owner acts.
#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/kit/reward_tile.h"

class ChampionshipData;

// What a slot shows, of the player's own loadout or of a bounty war's.
struct SlotContent {
  Def<IdentifiedDefinition> item;  // Empty for an empty slot.
  int count = 0;
  bool exists = true;           // A bounty war may have fewer slots than the row.
  bool stockIsWaiting = false;  // The slot is empty, but the bounty war's stock could fill it.
  bool isSpecial = false;       // A card that only this bounty war sells.
};

class LoadoutSlot : public ui::Widget {
 public:
  // Reads the content of the slot again, and shows it.
  void Refresh();
  void RefreshItem() { Refresh(); }
  void ApplyChampionshipRestrictions(bool state);
  // Shows that bounty war's equipment in place of the player's own, until the slot is hidden.
  void SetupBountyWarChampionship(std::shared_ptr<ChampionshipData> championship);
  bool IsBountyWar() const { return bountyWarChampionship != nullptr; }
  int Slot() const { return slot; }

  // A picker calls this with true for the slot that it opens, whose content is then shown, and with
  // false for the other slots, which then only show their number. If the slot is open already, its
  // content is hidden, and `ReportReopened` is called.
  void HandleShowingState(bool state);
  void SetSelected(bool selected) { _selected->SetActive(selected); }
  // What a tap does.
  virtual void CardSelected(bool isTournament) = 0;

  int slot = 0;
  std::shared_ptr<ChampionshipData> bountyWarChampionship;

 protected:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  virtual SlotContent Content() const = 0;
  // Fills the slot's own marks; called at the end of each refresh.
  virtual void ShowMarks(const SlotContent& content) = 0;
  virtual ui::RewardLook LookOf(const SlotContent& content) const = 0;
  virtual bool Locked() const { return false; }
  // Called when the open slot is opened again. Raises the slot's event for that, or returns false
  // if this has no effect yet.
  virtual bool ReportReopened() = 0;
  bool IsShowing() const { return _showingState; }

  bool _applyChampionshipRestrictions = false;

 private:
  void Close();

  bool _showingState = true;
  Ref<Button> _button;
  Ref<ui::RewardTile> _tile;
  Ref<SceneObject> _empty, _closed, _selected, _content;
  Ref<Text> _title, _number;
  FIELDS(_button, _tile, _empty, _closed, _selected, _content, _title, _number)
};

// A slot of the deck.
class EquipCardItem final : public LoadoutSlot {
 public:
  Event<EquipCardItem&> EventCardSelected;
  Event<> EventSelectedActiveCard;

  // The fourth slot is open only while a commander opens it, and never in a bounty war.
  bool Locked() const override;
  void ShowLockedTip();
  // The tip shows only on an empty, open slot of the player's own deck. Refreshes keep it shown or
  // hidden.
  void SetNoPowerUpsTip(bool show);
  void ShowHighlight(bool show) { _highlight->SetActive(show); }
  void CardSelected(bool isTournament) override;
  // Marks a card that is too high for the player's team.
  void TeamIsUseCard();

 private:
  void Wire(Wiring& w) override;
  SlotContent Content() const override;
  void ShowMarks(const SlotContent& content) override;
  ui::RewardLook LookOf(const SlotContent& content) const override;
  bool ReportReopened() override;
  bool IsUnavailable(const PowerUpCardData& card) const;

  bool _pointsOutEmptiness = true;
  Ref<SceneObject> _noPowerUpsTip, _highlight, _forbidden, _unvalableContent, _unvalableTeam,
      _powerUpsAlert, _rarityBountyWarGo;
  Ref<SceneObject> _cardRarity;
  Ref<Text> _cardRarityText;
  Ref<Image> _bg;  // Has the colour of the card's type.
  Ref<Button> _lockedPanel;
  LocalizationKey _lockedTipKey = "loadout.fourthSlotLocked";
  FIELDS_AND(LoadoutSlot, _noPowerUpsTip, _highlight, _forbidden, _unvalableContent, _unvalableTeam,
             _powerUpsAlert, _rarityBountyWarGo, _cardRarity, _cardRarityText, _bg, _lockedPanel,
             _lockedTipKey)
};

// A slot of special ammunition.
class EquipAmmoCardItem final : public LoadoutSlot {
 public:
  Event<EquipAmmoCardItem&> EventAmmoSelected;
  Event<> EventSelectedActiveAmmoCard;

  void CardSelected(bool isTournament) override;

 private:
  SlotContent Content() const override;
  void ShowMarks(const SlotContent& content) override;
  ui::RewardLook LookOf(const SlotContent& content) const override;
  bool ReportReopened() override;

  Ref<SceneObject> _vipTag;
  Ref<Text> _amount;
  Ref<ui::LockCover> _lockedPanel;
  LocalizationKey lockedLevelKey = "ammoCard.locked";
  FIELDS_AND(LoadoutSlot, _vipTag, _amount, _lockedPanel, lockedLevelKey)
};
