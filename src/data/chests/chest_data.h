/*
 * Describes chests in two layers. `ChestData` holds what is the same for all chests of a kind:
 * looks, store information, reward ranges and chances. `ChestItem` points to one such definition,
 * answers for title and store information through it, and adds the content that the server
 * reports. The chest rules and the slots read the definition through its getters, while the
 * setters replace single values through `Override`, so a reader should ask the definition again
 * rather than keep a copy.
 */
#pragma once

#include "core/types/ranges.h"
#include "data/item.h"
#include "data/overridable.h"
#include "metagame/records/game_data/chests.h"
#include "platform/localization/localization_key.h"

class ChestItem;
class CrateData;

// The order carries meaning: `UserChestSlots` compares types with `>`, so a later entry counts as
// the better chest and Diamond beats Legendary. A slot record's rarity text is also parsed into
// this enum, so a new entry needs both the right name and the right place.
enum class ChestType {
  Common,
  Rare,
  Legendary,
  Platinum,
  Diamond,
  VipChest,
  TreasureChest,
  RoundCheckInChest
};

// Describes what a chest may contain. The server decides on the real content when the chest is
// opened.
class ChestData final : public IdentifiedDefinition,
                        public IThumbnail,
                        public ITitled,
                        public IOverridable {
 public:
  using Item = ChestItem;
  using Type = ::ChestType;
  using RewardChance = HandlerResponses::Metagame::ChestRewardChance;

  std::shared_ptr<ChestItem> CreateItem();

  // Tests the key first, so a chest without a title gives an empty text instead of a lookup.
  std::string Title() const override { return _title ? _title.GetLocalized() : ""; }
  std::string GetTitleLevel(std::string_view title) const { return _title.GetLocalized(title); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<Sprite>& Background() const { return _background; }
  const Asset<Sprite>& BackgroundGlow() const { return _backgroundGlow; }
  // The `::` is needed: inside this class the plain name `CrateData` means this getter, not the
  // class. The getter below returns the alias `Type` for the same reason.
  const Def<::CrateData>& CrateData() const { return _crateData; }
  bool Tutorial() const { return _tutorial; }

  Type ChestType() const { return _type; }
  void SetChestType(Type value) { _type.Override(value); }
  // Its delivery time is the unlock duration unless the tunables list one for the player's tank
  // tier.
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo value) { _storeInfo.Override(std::move(value)); }
  Utils::Range SoftReward() const { return _softReward; }
  void SetSoftReward(Utils::Range value) { _softReward.Override(value); }
  Utils::Range HardReward() const { return _hardReward; }
  void SetHardReward(Utils::Range value) { _hardReward.Override(value); }
  Utils::Range TankShred() const { return _tankShred; }
  void SetTankShred(Utils::Range value) { _tankShred.Override(value); }
  int NCards() const { return _nCards; }
  void SetNCards(int value) { _nCards.Override(value); }
  int MinRareCards() const { return _minRareCards; }
  void SetMinRareCards(int value) { _minRareCards.Override(value); }
  // `ServiceMedalsIn` depends on this too: 1 card gives no medals, 2 cards give 6.
  int MinLegendaryCards() const { return _minLegendaryCards; }
  void SetMinLegendaryCards(int value) { _minLegendaryCards.Override(value); }
  int MinGoldenLegendCards() const { return _minGoldenLegendCards; }
  void SetMinGoldenLegendCards(int value) { _minGoldenLegendCards.Override(value); }

  // One chance above 0 is enough. The fixed lists below do not count, so a chest with nothing but
  // `FixedAmmos` answers false.
  bool HasChanceToGetSpecialPrize() const {
    return ChanceCustoms() > 0 || ChanceEnergy() > 0 || ChanceAmmo() > 0;
  }
  double ChanceCustoms() const { return _chanceCustoms; }
  void SetChanceCustoms(double value) { _chanceCustoms.Override(value); }
  double ChanceEnergy() const { return _chanceEnergy; }
  void SetChanceEnergy(double value) { _chanceEnergy.Override(value); }
  double ChanceAmmo() const { return _chanceAmmo; }
  void SetChanceAmmo(double value) { _chanceAmmo.Override(value); }
  // `ShellsFor` copies this list before it drops locked shells, so the definition keeps them for
  // players of a higher level.
  const std::vector<RewardChance>& FixedAmmos() const { return _fixedAmmos; }
  // No value and an empty list are different arguments: the second is a list without entries.
  void SetFixedAmmos(std::optional<std::vector<RewardChance>> value) {
    _fixedAmmos.Override(std::move(value));
  }
  const std::vector<RewardChance>& FixedUnlimitedEnergys() const { return _fixedUnlimitedEnergys; }
  void SetFixedUnlimitedEnergys(std::optional<std::vector<RewardChance>> value) {
    _fixedUnlimitedEnergys.Override(std::move(value));
  }
  const std::vector<RewardChance>& FixedPatternDecals() const { return _fixedPatternDecals; }
  void SetFixedPatternDecals(std::optional<std::vector<RewardChance>> value) {
    _fixedPatternDecals.Override(std::move(value));
  }

  void Check(ContentCheck& check) const override;

 private:
  // The members that are not `Overridable` have no setter.
  LocalizationKey _title;
  Asset<Sprite> _thumbnail, _background, _backgroundGlow;
  Def<::CrateData> _crateData;
  bool _tutorial = false;
  Overridable<Type> _type;
  Overridable<BuyableInfo> _storeInfo;
  Overridable<Utils::Range> _softReward, _hardReward, _tankShred;
  Overridable<int> _nCards, _minRareCards, _minLegendaryCards, _minGoldenLegendCards;
  Overridable<double> _chanceCustoms, _chanceEnergy, _chanceAmmo;
  Overridable<std::vector<RewardChance>> _fixedAmmos, _fixedUnlimitedEnergys, _fixedPatternDecals;
  FIELDS_AND(IdentifiedDefinition, _title, _thumbnail, _background, _backgroundGlow, _crateData,
             _tutorial, _type, _storeInfo, _softReward, _hardReward, _tankShred, _nCards,
             _minRareCards, _minLegendaryCards, _minGoldenLegendCards, _chanceCustoms,
             _chanceEnergy, _chanceAmmo, _fixedAmmos, _fixedUnlimitedEnergys, _fixedPatternDecals)
};

// The content belongs to the item, not to the definition: two items of the same chest can hold
// different claimables.
class ChestItem final : public InventoryItem, public IBuyable, public ITitled {
 public:
  explicit ChestItem(Def<ChestData> data) : InventoryItem(std::move(data)) {}

  Def<ChestData> Data() const { return DataAs<ChestData>(); }
  std::string Title() const override { return Data()->Title(); }
  int Limit() const override { return 1; }
  BuyableInfo BaseStoreInfo() const override { return Data()->BaseStoreInfo(); }

  // Empty until the server has told what is inside.
  ClaimableList Claimables() override { return _claimables; }
  // Replaces the whole list and adds nothing to the old one.
  void SetClaimables(ClaimableList claimables) { _claimables = std::move(claimables); }

 private:
  ClaimableList _claimables;
};
