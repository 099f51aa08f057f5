// A bundle of the bounty war's store, with what the player can do with it now.
#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "events/championship/championship_data.h"
#include "ui/kit/price_button.h"
#include "ui/kit/reward_tile.h"

class BountyWarStoreWindow;

namespace BountyWar {

// One kind of thing in a bundle.
struct Piece {
  HandlerResponses::BountyItemType type{};
  Def<IdentifiedDefinition> data;
  std::string title, effect;
  Asset<Sprite> picture;
  ui::Rarity rarity = ui::Rarity::Common;
  int amount = 0, hours = 0, limit = 0;
};
// How a piece of the store or of the stock is called, and what it does.
Piece Describe(HandlerResponses::BountyItemType type, UniqueId definition);

struct Suit {
  UniqueId id;
  int price = 0;
  Def<RankData> unlockedRank;
  bool unlocked = true, isSpecial = false;
  std::vector<Piece> pieces;
};
// The bundles of the current round that hold pieces of this type. Patterns and decals come
// together.
std::vector<Suit> SuitsOf(const ChampionshipData& war, HandlerResponses::BountyItemType type);

// How many pieces of this definition the player has.
int AmountHeld(const ChampionshipData& war, const Piece& piece);

}  // namespace BountyWar

class SuitItem final : public ui::Cell {
 public:
  using BountyItemType = HandlerResponses::BountyItemType;

  void Setup(const BountyWar::Suit& suit, BountyWarStoreWindow& store);
  // What the buttons offer for the chosen slot.
  void RefreshStateInfos();
  void Buy();

 private:
  enum class Action { None, Equip, Exchange, Unequip };

  void Wire(Wiring& w) override;
  void OnEquipClick();
  void OnUnequipClick();
  std::shared_ptr<ChampionshipData> War() const;
  // An item that the player owns and that is in no slot. A stack of cards can always be moved,
  // because cards are only counted.
  UniqueId Spare(const ChampionshipData& war, const BountyWar::Piece& piece) const;
  Action ActionFor(const ChampionshipData& war) const;

  BountyWar::Suit _data;
  Ref<BountyWarStoreWindow> _store;

  Ref<Image> _showcase;
  std::vector<Ref<ui::RewardTile>> _pictures;
  Ref<Text> _titleText, _tipsText, _durationText, _haveAmountText, _rankText;
  Ref<Image> _rankIcon;
  Ref<SceneObject> _rankLockedContent, _enableButtonGo, _exclusive;
  Ref<ui::PriceButton> _buyButton;
  Ref<Button> _equipButton, _exchangeButton, _unequipButton;
  FIELDS_AND(ListCell, _showcase, _pictures, _titleText, _tipsText, _durationText, _haveAmountText,
             _rankText, _rankIcon, _rankLockedContent, _enableButtonGo, _exclusive, _buyButton,
             _equipButton, _exchangeButton, _unequipButton)

  void Defaults() override { _pictures.resize(2); }
};
