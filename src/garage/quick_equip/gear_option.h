// The choices in the pickers of cards and of ammunition.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/kit/marks.h"
#include "ui/kit/reward_tile.h"

// One thing that the player can take into battle: what it does, how many he holds, and a button to
// equip it, to take it off, or to get it.
class GearOption : public ui::Widget {
 public:
  enum class Action { None, Equip, Unequip, Buy, OpenVip };

 protected:
  struct Look {
    ui::RewardLook tile;
    std::string title, rarity, description, lockReason;
    // A number beside the one on the tile: all that the player owns, or the most that he can hold.
    std::string total;
    Action action = Action::None;
    bool vip = false, equipped = false, canBuy = true;
  };

  void Wire(Wiring& w) override;
  void Show(const Look& look);
  Action ShownAction() const { return _action; }
  // The player has tapped the button, or the card itself.
  virtual void Act() = 0;

 private:
  Action _action = Action::None;

  Ref<ui::RewardTile> _tile;
  Ref<Text> _title, _rarity, _description, _ownedText;
  Ref<SceneObject> _vipTag, _equipped;
  Ref<Button> _equipButton, _unequipButton, _buyButton, _openVIPButton;
  Ref<ui::LockCover> _lock;
  FIELDS(_tile, _title, _rarity, _description, _ownedText, _vipTag, _equipped, _equipButton,
         _unequipButton, _buyButton, _openVIPButton, _lock)
};

// A power-up card.
class PowerUpCardOption final : public GearOption {
 public:
  // The player wants to put the card into his deck, or to take it out.
  Event<PowerUpCardOption&> EventCardUse;

  // A card that the battle forbids can only be taken out.
  void Setup(const Def<PowerUpCardData>& data, bool isBanned);
  const Def<PowerUpCardData>& Data() const { return _data; }
  // How many the player holds, and how many of these are free while the card is in the deck.
  int CountTotal() const { return _countTotal; }
  int Count() const { return _count; }
  // Whether the player owns a tank of the card's tier or a higher one.
  bool HasTank() const { return _hasTank; }

 private:
  void Act() override;

  Def<PowerUpCardData> _data;
  int _countTotal = 0, _count = 0;
  bool _hasTank = false;
};

// A kind of special ammunition.
class AmmoOption final : public GearOption {
 public:
  Event<AmmoOption&> EventAmmoUse;

  void SetUp(const Def<AmmoData>& ammo);
  const Def<AmmoData>& Data() const { return _data; }

 private:
  void Act() override;

  Def<AmmoData> _data;
};
