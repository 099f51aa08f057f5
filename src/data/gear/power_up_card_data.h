#pragma once

#include <vector>

#include "core/types/scale_bias.h"
#include "data/item.h"
#include "data/overridable.h"

namespace User {

enum class ReduceCdType { AllCard, DefenseCard };

// A commander's rule for shorter cool-downs. It covers the cards of `IncludeList`; of the type
// `DefenseCard`, also all defence cards but those of `removeList`.
struct ReduceCdClass {
  ReduceCdType type = ReduceCdType::AllCard;
  std::vector<Def<PowerUpCardData>> IncludeList, removeList;
  ScaleBias value;
  FIELDS(type, IncludeList, removeList, value)
};

}  // namespace User

// A card that a player takes into battle and fires from the deck. The battle derives a class for
// each kind of effect.
class PowerUpCardData : public IdentifiedDefinition,
                        public ITitled,
                        public IThumbnail,
                        public IRankUnlockable,
                        public IOverridable {
 public:
  using Item = PowerUpCardItem;
  enum class Rarity { Common, Rare, Legendary, GoldenLegend };
  enum class Behaviour { Area, AreaAI, TankAttribute, Gameplay, Healing };
  enum class Type { Attack, Support, Defense, Armor };

  static constexpr int MaxEquipCountLimit = 99;
  // The server's names, which are in lower case; any other text is `Common`.
  static Rarity RarityFromString(std::string_view rarity);

  std::shared_ptr<PowerUpCardItem> CreateItem();

  std::string Title() const override { return _title.GetLocalized(); }
  std::string TitleCn() const { return _title.GetLocalizedCn(); }
  std::string Description() const { return _description.GetLocalized(); }
  std::string UseEffectDescription() const { return TextOrEmpty(_useEffectDescription); }
  const std::vector<LocalizationKey>& AcquisitionMethodKeys() const {
    return _acquisitionMethodKeys;
  }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }
  const Asset<Sprite>& MinimapIcon() const { return _minimapIcon; }

  Def<RankData> UnlockedRank() const override { return _unlockedRank; }
  void SetUnlockedRank(Def<RankData> rank) { _unlockedRank.Override(std::move(rank)); }
  Rarity CardRarity() const { return _rarity; }
  void SetCardRarity(Rarity rarity) { _rarity.Override(rarity); }
  int Tier() const { return _tier; }
  void SetTier(int tier) { _tier.Override(tier); }
  int Num() const { return _num; }
  void SetNum(int num) { _num.Override(num); }

  virtual Type CardType() const { return _type; }
  Behaviour CardBehaviour() const { return _behaviour; }
  const Asset<ObjectTemplate>& ToSpawn() const { return _toSpawn; }
  bool RequiresPosition() const { return _requiresPosition; }
  bool RequiresSpawnPosition() const { return _requiresSpawnPosition; }
  // In metres; 0 for a card that has none.
  virtual float AreaRadius() const { return 0; }

  // Both are in seconds: how long the effect lasts, and how long until the next use. The part of a
  // modifier above `One` shortens the cool-down: a scale of 1.2 turns 30 seconds into 24.
  virtual float GetTime(ScaleBias modifier) const { return 0; }
  float CoolingTime() const { return _coolingTime; }
  virtual float GetCoolingTime(ScaleBias modifier, const User::ReduceCdClass* specialCardCd) const;
  virtual float GetSpecialCoolingTime(float preCoolingTime,
                                      const User::ReduceCdClass* specialCardCd) const;

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title, _description, _useEffectDescription;
  std::vector<LocalizationKey> _acquisitionMethodKeys;
  Asset<Sprite> _thumbnail, _minimapIcon;
  Overridable<Def<RankData>> _unlockedRank;
  Overridable<Rarity> _rarity;
  Overridable<int> _tier, _num;
  Type _type = Type::Attack;
  Behaviour _behaviour = Behaviour::Area;
  Asset<ObjectTemplate> _toSpawn;
  bool _requiresPosition = false, _requiresSpawnPosition = false;
  float _coolingTime = 0;
  FIELDS_AND(IdentifiedDefinition, _title, _description, _useEffectDescription,
             _acquisitionMethodKeys, _thumbnail, _minimapIcon, _unlockedRank, _rarity, _tier, _num,
             _type, _behaviour, _toSpawn, _requiresPosition, _requiresSpawnPosition, _coolingTime)
};

class PowerUpCardItem final : public InventoryItem,
                              public IBuyable,
                              public ITitled,
                              public IRankUnlockable {
 public:
  explicit PowerUpCardItem(Def<PowerUpCardData> data) : InventoryItem(data) {}

  Def<PowerUpCardData> Data() const { return DataAs<PowerUpCardData>(); }
  int Limit() const override { return kUnlimited; }
  std::string Title() const override { return Data()->Title(); }
  std::string TitleCn() const { return Data()->TitleCn(); }
  Def<RankData> UnlockedRank() const override { return Data()->UnlockedRank(); }
  // What the power-up shop asks for it now.
  BuyableInfo BaseStoreInfo() const override;
};
