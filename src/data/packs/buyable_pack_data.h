/*
 * Describes a pack for sale and the item through which it is shown and bought. The definition
 * holds the settings and the factories; the item's constructor calls NewClaimables once and keeps
 * the resulting objects. Price, rank, dates and titles are not copied: the item asks its
 * definition again at each call. A setter used after an item exists therefore changes what that
 * item reports about its sale, but not the list of what it grants.
 */
#pragma once

#include "data/item.h"
#include "data/overridable.h"
#include "data/store/claimable_factory_data.h"
#include "platform/localization/localization_key.h"

class BuyablePackItem;
class PackItemData;

// Something that is sold as a bundle: a price, and the factories of what it grants.
class BuyablePackData : public IdentifiedDefinition,
                        public IRankUnlockable,
                        public ITitled,
                        public IOverridable {
 public:
  using Item = BuyablePackItem;

  // Virtual so that a derived definition can supply its own kind of item: PackItemData answers
  // with what its CreatePackItem makes.
  virtual std::shared_ptr<BuyablePackItem> CreateItem();

  // The titles of the authored contents, one a line.
  std::string Title() const override;
  // The pack's own localized text, in contrast to Title(), which is put together from the
  // contents. Empty if no key is set.
  std::string OriginalTitle() const { return _title ? _title.GetLocalized() : ""; }
  std::string OriginalTitleCn() const { return _title ? _title.GetLocalizedCn() : ""; }
  // In upper case.
  std::string OriginalTitleWithParams(const std::vector<std::string>& parameters) const;

  const std::vector<Def<ClaimableFactoryData>>& ClaimablesFactories() const {
    return _claimablesFactories;
  }
  void SetClaimablesFactories(std::optional<std::vector<Def<ClaimableFactoryData>>> value) {
    _claimablesFactories.Override(std::move(value));
  }
  // New objects at every call, factory after factory.
  ClaimableList NewClaimables() const;
  // Searches the factories in order without creating any content. With a token, a VIP and a
  // currency factory, a search for CurrencyFactoryData skips two and returns the third; a second
  // currency factory behind it would not be reached.
  template <class Factory>
  Def<Factory> FirstFactory() const {
    for (const auto& factory : ClaimablesFactories()) {
      if (auto found = factory.As<Factory>()) return found;
    }
    return nullptr;
  }

  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo value) { _storeInfo.Override(std::move(value)); }
  Def<RankData> UnlockedRank() const override { return _unlockedRank.Get(); }
  void SetUnlockedRank(Def<RankData> rank) { _unlockedRank.Override(std::move(rank)); }
  // How long it stays on sale once it has been offered.
  TimeSpan ExpirationTime() const { return _expirationTime; }
  void SetExpirationTime(TimeSpan value) { _expirationTime.Override(value); }
  DateTime StartDate() const { return _startDate; }
  void SetStartDate(DateTime value) { _startDate.Override(value); }
  DateTime EndDate() const { return _endDate; }
  void SetEndDate(DateTime value) { _endDate.Override(value); }

  bool IsDoubleActivity() const { return _isDoubleActivity; }
  void SetIsDoubleActivity(bool value) { _isDoubleActivity.Override(value); }
  bool FullLevelTank() const { return _fullLevelTank; }
  void SetFullLevelTank(bool value) { _fullLevelTank.Override(value); }
  // With this set, PackItem reports the pack's tank shreds as 0 while the shred shop is not
  // running. Set on an original pack, it does the same to the packs that name it in
  // OriginalPack().
  bool TankShredHasActiveTime() const { return _tankShredHasActiveTime; }
  void SetTankShredHasActiveTime(bool value) { _tankShredHasActiveTime.Override(value); }
  ::UniqueId TankShredCurrencyOne() const { return _tankShredCurrencyOne; }
  void SetTankShredCurrencyOne(::UniqueId value) { _tankShredCurrencyOne.Override(value); }
  const Def<PackItemData>& Relation() const { return _relation; }
  void SetRelation(Def<PackItemData> value) { _relation.Override(std::move(value)); }
  // The pack of which this one is the cheaper form.
  const Def<PackItemData>& OriginalPack() const { return _originalPack; }
  // The link also affects rewards: a PackItem without tank shreds of its own reports those of its
  // original pack.
  void SetOriginalPack(Def<PackItemData> value) { _originalPack.Override(std::move(value)); }
  int PreferentialRate() const { return _preferentialRate; }
  // Assigned directly, not through Override as in the other setters here: the field is a plain int
  // that starts at 1.
  void SetPreferentialRate(int value) { _preferentialRate = value; }

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _title;
  Overridable<std::vector<Def<ClaimableFactoryData>>> _claimablesFactories;
  Overridable<BuyableInfo> _storeInfo;
  Overridable<Def<RankData>> _unlockedRank;
  Overridable<TimeSpan> _expirationTime;
  Overridable<DateTime> _startDate, _endDate;
  Overridable<bool> _isDoubleActivity, _fullLevelTank, _tankShredHasActiveTime;
  OverridableUnlessEmpty<::UniqueId> _tankShredCurrencyOne;
  OverridableUnlessEmpty<Def<PackItemData>> _relation, _originalPack;
  int _preferentialRate = 1;
  FIELDS_AND(IdentifiedDefinition, _title, _claimablesFactories, _storeInfo, _unlockedRank,
             _expirationTime, _startDate, _endDate, _isDoubleActivity, _fullLevelTank,
             _tankShredHasActiveTime, _tankShredCurrencyOne, _relation, _originalPack,
             _preferentialRate)
};

// A pack as it is shown and bought. Its contents are fixed when it is made.
class BuyablePackItem : public DataItem,
                        public IBuyable,
                        public IRankUnlockable,
                        public ITitled,
                        public std::enable_shared_from_this<BuyablePackItem> {
 public:
  // `data` must not be null, as its factories are run here. Derived constructors start from this
  // list: PackDiscountItem replaces it, PackDynamicItem adds to it.
  explicit BuyablePackItem(const Def<BuyablePackData>& data)
      : DataItem(data), _claimables(data->NewClaimables()) {}

  Def<BuyablePackData> Data() const { return DataAs<BuyablePackData>(); }
  // Returned by value: the caller may change its own list, but the objects in it are shared with
  // the pack.
  ClaimableList Claimables() override { return _claimables; }
  // Matches by dynamic type, so `T` may also be a base or an interface; the earliest content that
  // fits wins. Null if none fits.
  template <class T>
  std::shared_ptr<T> FirstClaimable() const {
    for (const auto& claimable : _claimables) {
      if (auto found = std::dynamic_pointer_cast<T>(claimable)) return found;
    }
    return nullptr;
  }

  BuyableInfo BaseStoreInfo() const override { return Data()->BaseStoreInfo(); }
  Def<RankData> UnlockedRank() const override { return Data()->UnlockedRank(); }
  TimeSpan ExpirationTime() const { return Data()->ExpirationTime(); }
  DateTime StartDate() const { return Data()->StartDate(); }
  DateTime EndDate() const { return Data()->EndDate(); }

  std::string Title() const override { return Data()->Title(); }
  std::string OriginalTitle() const { return Data()->OriginalTitle(); }
  std::string OriginalTitleCn() const { return Data()->OriginalTitleCn(); }
  std::string OriginalTitleWithParams(const std::vector<std::string>& parameters) const {
    return Data()->OriginalTitleWithParams(parameters);
  }
  std::string ToString() const override;

 protected:
  ClaimableList _claimables;
};

using BuyPackEvent = Event<Def<PackItemData>>;
