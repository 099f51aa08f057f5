// Pack contents that change the profile. Their items read the factory at every access.
#pragma once

#include "data/changes.h"
#include "data/interfaces.h"
#include "data/overridable.h"
#include "data/store/claimable_factory_data.h"
#include "platform/localization/localization_key.h"

// What the items of these factories share.
class ChangeItem : public IClaimable, public INamed {
 public:
  // The asset name of the factory, not a localized title.
  std::string Name() const override { return _factory->AssetName(); }
  std::string ToString() const;

 protected:
  // The const is cast away because Def is built here from a pointer to non-const, while
  // GetClaimables is const and can hand over only a const factory. The items in this file just
  // read through it.
  explicit ChangeItem(const ClaimableFactoryData& factory)
      : _factory(const_cast<ClaimableFactoryData*>(&factory)) {}

  // The source of the item's values. Items of one factory share it, so changing the factory
  // changes what they all report.
  Def<ClaimableFactoryData> _factory;
};

// Joins the common part to the interface of one kind of change, so that a search by `Change` or by
// the concrete item type finds the same object.
template <class Factory, class Change>
class ChangeItemOf : public ChangeItem, public Change {
 public:
  explicit ChangeItemOf(const Factory& factory) : ChangeItem(factory) {}
  // The static_cast is valid because the constructor above takes nothing but a `Factory`. It needs
  // the complete class, so getters that call Data() must be compiled where the factory is defined.
  Def<Factory> Data() const { return static_cast<Factory*>(_factory.get()); }
};

// Grants one new `TItem` at a time.
template <class Self, class TItem, class Base = ClaimableFactoryData>
class ChangeFactory : public Base, public INamed {
 public:
  using Item = TItem;

  std::string Name() const override { return this->AssetName(); }
  // `Self` must be the class that derives from this template, as in `CurrencyFactoryData` passing
  // itself: the cast to it is not checked. This gives the item its concrete factory type without a
  // virtual call.
  std::shared_ptr<Item> CreateItem() const {
    return std::make_shared<Item>(static_cast<const Self&>(*this));
  }
  ClaimableList GetClaimables() const override { return {CreateItem()}; }
};

// The factories name their items as template arguments, so the items have to come first and can
// know the factories only by these declarations.
class CurrencyFactoryData;
class EnergyFactoryData;
class FreeEnergyFactoryData;
class NicknameFactoryData;
class PiggyBankFactoryData;
class TechPointsFactoryData;
class VipFactoryData;
class VipPointsFactoryData;

// Serves two sources of currency: amounts set in a definition and the injected load of the piggy
// bank. The two resulting item types are unrelated classes, so a search for CurrencyItem does not
// find a PiggyBankItem.
template <class Factory>
struct CurrencyItemOf final : ChangeItemOf<Factory, ICurrencyChange> {
  using ChangeItemOf<Factory, ICurrencyChange>::ChangeItemOf;
  // `this->` is needed because the base depends on `Factory`: without it the compiler would not
  // look for Data() there. As members of a template, these bodies can stand ahead of the factory
  // classes.
  int SoftCurrency() const override { return this->Data()->SoftCurrency(); }
  int HardCurrency() const override { return this->Data()->HardCurrency(); }
  int TankShredCurrency() const override { return this->Data()->TankShredCurrency(); }
  int PointCurrency() const override { return this->Data()->PointCurrency(); }
};
using CurrencyItem = CurrencyItemOf<CurrencyFactoryData>;
using PiggyBankItem = CurrencyItemOf<PiggyBankFactoryData>;

// Not a template, unlike the currency item, so its getters are only declared here and defined in
// the source file, where EnergyFactoryData is complete.
struct EnergyItem final : ChangeItemOf<EnergyFactoryData, IEnergyChange> {
  using ChangeItemOf::ChangeItemOf;
  bool MaxOut() const override;
  int Energy() const override;
};

struct FreeEnergyItem final : ChangeItemOf<FreeEnergyFactoryData, IFreeEnergyChange> {
  using ChangeItemOf::ChangeItemOf;
  TimeSpan Duration() const override;
};

struct TechPointsItem final : ChangeItemOf<TechPointsFactoryData, ITechPointsChange> {
  using ChangeItemOf::ChangeItemOf;
  int TechPoints() const override;
};

// Adds no getter of its own; the amount can be read from the factory through
// Data()->NicknameChange().
struct NicknameItem final : ChangeItemOf<NicknameFactoryData, INicknameChange> {
  using ChangeItemOf::ChangeItemOf;
};

struct VipPointsItem final : ChangeItemOf<VipPointsFactoryData, IVipPointsChange> {
  using ChangeItemOf::ChangeItemOf;
  int VipPoints() const override;
};

struct VipItem final : ChangeItemOf<VipFactoryData, IVipChange> {
  using ChangeItemOf::ChangeItemOf;
  TimeSpan Duration() const override;
};

class CurrencyFactoryData final : public ChangeFactory<CurrencyFactoryData, CurrencyItem>,
                                  public ITitled,
                                  public IOverridable {
 public:
  // Soft currency is the first argument of the text and hard currency the second: amounts of 500
  // and 20 are passed as (500, 20). Shreds and points are not passed, so the text cannot show
  // them.
  std::string Title() const override {
    return _title ? _title.GetLocalized(SoftCurrency(), HardCurrency()) : "";
  }
  int SoftCurrency() const { return _softCurrency; }
  void SetSoftCurrency(int value) { _softCurrency.Override(value); }
  int HardCurrency() const { return _hardCurrency; }
  void SetHardCurrency(int value) { _hardCurrency.Override(value); }
  int TankShredCurrency() const { return _tankShredCurrency; }
  void SetTankShredCurrency(int value) { _tankShredCurrency.Override(value); }
  int PointCurrency() const { return _pointCurrency; }
  void SetPointCurrency(int value) { _pointCurrency.Override(value); }
  std::string ToString() const override;

 private:
  LocalizationKey _title;
  Overridable<int> _softCurrency, _hardCurrency, _tankShredCurrency, _pointCurrency;
  FIELDS(_title, _softCurrency, _hardCurrency, _tankShredCurrency, _pointCurrency)
};

class EnergyFactoryData final : public ChangeFactory<EnergyFactoryData, EnergyItem>,
                                public IOverridable {
 public:
  // The method has the same name as the type and hides it inside the class, hence the leading `::`
  // wherever the type is meant.
  const ::EnergyChange& EnergyChange() const { return _energyChange; }
  void SetEnergyChange(::EnergyChange value) { _energyChange.Override(std::move(value)); }

 private:
  Overridable<::EnergyChange> _energyChange;
  FIELDS(_energyChange)
};

class FreeEnergyFactoryData final : public ChangeFactory<FreeEnergyFactoryData, FreeEnergyItem>,
                                    public ITitled,
                                    public IOverridable {
 public:
  // The text gets the duration in days as its one argument: 72 hours are passed as 3.
  std::string Title() const override {
    return _title ? _title.GetLocalized(FreeEnergyChange().Duration().Days()) : "";
  }
  const ::FreeEnergyChange& FreeEnergyChange() const { return _freeEnergyChange; }
  void SetFreeEnergyChange(::FreeEnergyChange value) {
    _freeEnergyChange.Override(std::move(value));
  }

 private:
  LocalizationKey _title;
  Overridable<::FreeEnergyChange> _freeEnergyChange;
  FIELDS(_title, _freeEnergyChange)
};

class TechPointsFactoryData final : public ChangeFactory<TechPointsFactoryData, TechPointsItem>,
                                    public IOverridable {
 public:
  // Unwraps the stored change to a plain number; the setter does the reverse and replaces the
  // whole change object.
  int TechPointsChange() const { return _techPointsChange.Get().TechPoints(); }
  void SetTechPointsChange(int points) { _techPointsChange.Override(::TechPointsChange(points)); }

 private:
  Overridable<::TechPointsChange> _techPointsChange;
  FIELDS(_techPointsChange)
};

class NicknameFactoryData final : public ChangeFactory<NicknameFactoryData, NicknameItem>,
                                  public ITitled,
                                  public IOverridable {
 public:
  std::string Title() const override { return _title ? _title.GetLocalized() : ""; }
  int NicknameChange() const { return _nicknameChange.Get().Amount(); }
  void SetNicknameChange(int amount) { _nicknameChange.Override(::NicknameChange(amount)); }

 private:
  LocalizationKey _title;
  Overridable<::NicknameChange> _nicknameChange;
  FIELDS(_title, _nicknameChange)
};

class VipPointsFactoryData final : public ChangeFactory<VipPointsFactoryData, VipPointsItem>,
                                   public IOverridable {
 public:
  int VipPointsChange() const { return _vipPointsChange.Get().VipPoints(); }
  void SetVipPointsChange(int points) { _vipPointsChange.Override(::VipPointsChange(points)); }

 private:
  Overridable<::VipPointsChange> _vipPointsChange;
  FIELDS(_vipPointsChange)
};

class VipFactoryData final : public ChangeFactory<VipFactoryData, VipItem>,
                             public ITitled,
                             public IOverridable {
 public:
  std::string Title() const override {
    return _title ? _title.GetLocalized(VipChange().Duration().Days()) : "";
  }
  const ::VipChange& VipChange() const { return _vipChange; }
  void SetVipChange(::VipChange value) { _vipChange.Override(std::move(value)); }

 private:
  LocalizationKey _title;
  Overridable<::VipChange> _vipChange;
  FIELDS(_title, _vipChange)
};

// Contents that are filled in at the moment of sale.
class ClaimableFactoryInjectableData : public ClaimableFactoryData {
 public:
  // PackDynamicItemData asks this of its changes in turn and injects the first one accepted. Two
  // factories that accept the same kind therefore receive the same change.
  virtual bool Accepts(const IProfileChange& change) const = 0;
  // Ignores a change that it does not accept.
  virtual void InjectData(const std::shared_ptr<IProfileChange>& change) = 0;
};

// Grants the load of the piggy bank, as it was last injected.
class PiggyBankFactoryData final
    : public ChangeFactory<PiggyBankFactoryData, PiggyBankItem, ClaimableFactoryInjectableData> {
 public:
  // The pointer form of dynamic_cast yields null for another type instead of throwing. It has to
  // test for the same interface as InjectData, or an accepted change would be ignored there.
  bool Accepts(const IProfileChange& change) const override {
    return dynamic_cast<const ICurrencyChange*>(&change);
  }
  void InjectData(const std::shared_ptr<IProfileChange>& change) override;

  // Read from the latest injected change, also for items made earlier: if an item is made at a
  // load of 100 and 250 is injected later, that item reports 250 too.
  int SoftCurrency() const { return _currencyChange->SoftCurrency(); }
  int HardCurrency() const { return _currencyChange->HardCurrency(); }
  int TankShredCurrency() const { return _currencyChange->TankShredCurrency(); }
  int PointCurrency() const { return _currencyChange->PointCurrency(); }

 private:
  // Starts with a default change so that the getters, which dereference it unchecked, work before
  // the first injection.
  std::shared_ptr<ICurrencyChange> _currencyChange = std::make_shared<CurrencyChange>();
};
