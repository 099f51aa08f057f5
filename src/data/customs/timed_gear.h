// What decals, patterns, trails and drones share: they are owned for a time, and change the
// attributes of the tank that wears them. Each owned piece has a private copy of the definition,
// which carries its own duration.
#pragma once

#include "data/item.h"
#include "data/overridable.h"
#include "data/tanks/tank_attributes.h"

class TimedGearData : public IdentifiedDefinition,
                      public ITitled,
                      public IThumbnail,
                      public IRankUnlockable,
                      public IOverridable {
 public:
  std::string Title() const override { return _title.GetLocalized(); }
  virtual std::string TitleCn() const { return _title.GetLocalizedCn(); }
  Asset<Sprite> Thumbnail() const override { return _thumbnailPath; }
  // Whether the inventory holds an item of this very object; a private copy does not count.
  bool Bought() const;

  const TankAttributesChange& AttributesChange() const { return _attributesChange; }
  void SetAttributesChange(const TankAttributesChange& change) {
    _attributesChange.Override(change);
  }
  Def<RankData> UnlockedRank() const override { return _unlockedRank; }
  void SetUnlockedRank(Def<RankData> rank) { _unlockedRank.Override(std::move(rank)); }
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo info) { _storeInfo.Override(std::move(info)); }
  TimeSpan Duration() const { return _duration; }
  void SetDuration(TimeSpan duration) { _duration.Override(duration); }
  bool AvailableInChests() const { return _availableInChests; }
  void SetAvailableInChests(bool available) { _availableInChests.Override(available); }
  bool AffectedByVIP() const { return _affectedByVIP; }
  void SetAffectedByVIP(bool affected) { _affectedByVIP.Override(affected); }
  const std::string& Rarity() const { return _rarity; }
  void SetRarity(std::string rarity) { _rarity.Override(std::move(rarity)); }
  bool IsNew() const { return _isNew; }
  void SetIsNew(bool isNew) { _isNew.Override(isNew); }

  void Check(ContentCheck& check) const override;

 protected:
  const LocalizationKey& TitleKey() const { return _title; }
  // Stores the present values in the target as overrides, so later changes of this definition don't
  // affect it.
  void CopyGearTo(TimedGearData& target) const;

 private:
  LocalizationKey _title;
  Asset<Sprite> _thumbnailPath;
  Overridable<TankAttributesChange> _attributesChange;
  Overridable<Def<RankData>> _unlockedRank;
  Overridable<BuyableInfo> _storeInfo;
  Overridable<TimeSpan> _duration;
  OverridableUnlessEmpty<bool> _availableInChests, _affectedByVIP, _isNew;
  OverridableUnlessEmpty<std::string> _rarity;
  FIELDS_AND(IdentifiedDefinition, _title, _thumbnailPath, _attributesChange, _unlockedRank,
             _storeInfo, _duration, _availableInChests, _affectedByVIP, _isNew, _rarity)
};

// The private copy for one owned piece.
template <std::derived_from<TimedGearData> T>
Def<T> PrivateCopyOf(const Def<T>& original) {
  Def<T> copy = MakeDefinition<T>();
  original->CopyTo(*copy);
  return copy;
}

class TimedGearItem : public InventoryItem,
                      public IBuyable,
                      public ITitled,
                      public IRankUnlockable,
                      public IExpirable {
 public:
  Def<TimedGearData> Data() const { return DataAs<TimedGearData>(); }
  int Limit() const override { return 1; }
  std::string Title() const override { return Data()->Title(); }
  std::string TitleCn() const { return Data()->TitleCn(); }
  Asset<Sprite> Thumb() const { return Data()->Thumbnail(); }
  const TankAttributesChange& AttributesChange() const { return Data()->AttributesChange(); }
  // The rank that is needed to buy the piece and to wear it, also if it was a prize.
  Def<RankData> UnlockedRank() const override { return Data()->UnlockedRank(); }
  BuyableInfo BaseStoreInfo() const override { return Data()->BaseStoreInfo(); }
  TimeSpan Duration() const override { return Data()->Duration(); }
  bool AvailableInChests() const { return Data()->AvailableInChests(); }
  bool AffectedByVIP() const { return Data()->AffectedByVIP(); }
  bool Bought() const { return Data()->Bought(); }

  // The server's id of this one piece; empty for an item that only stands for its definition.
  ::UniqueId Id() const { return _id; }
  void SetId(::UniqueId id) { _id = id; }
  DateTime ExpireTime() const override { return _expireTime; }
  void SetExpireTime(DateTime time) override { _expireTime = time; }
  DateTime ExpireTimeNoVip() const { return _expireTimeNoVip; }
  void SetExpireTimeNoVip(DateTime time) { _expireTimeNoVip = time; }
  DateTime BoughtTime() const { return _boughtTime; }
  void SetBoughtTime(DateTime time) { _boughtTime = time; }
  int RequiredTier() const { return _requiredTier; }
  void SetRequiredTier(int tier) { _requiredTier = tier; }

  std::string ToString() const override;

 protected:
  using InventoryItem::InventoryItem;

 private:
  ::UniqueId _id;
  DateTime _expireTime, _expireTimeNoVip, _boughtTime;
  int _requiredTier = 0;
};
