// Decals and patterns, together called customs.
#pragma once

#include "core/types/time_records.h"
#include "data/customs/timed_gear.h"
#include "data/store/claimable_factory_data.h"

class TankCustomsData : public TimedGearData {
 public:
  using Item = TankCustomsItem;
  enum class ExclusiveActiveLabel { Null, Gashapon };

  virtual std::shared_ptr<TankCustomsItem> CreateItem() = 0;
  // Leaves out `AccessChannels` and `Id`.
  void CopyTo(TankCustomsData& target) const;

  const Asset<engine::Texture>& Texture() const { return _texturePath; }
  ExclusiveActiveLabel AccessChannels() const { return accessChannels; }
  // The server's id of the piece that a private copy stands for.
  ::UniqueId Id() const { return _id; }
  void SetId(::UniqueId id) { _id = id; }

  // The time in which it is for sale. The configuration writes these dates in place.
  const std::string& StartDateStr() const { return _limitedTimeOffer.StartDateStr(); }
  void SetStartDateStr(std::string date) { _limitedTimeOffer.SetStartDateStr(std::move(date)); }
  const std::string& EndDateStr() const { return _limitedTimeOffer.EndDateStr(); }
  void SetEndDateStr(std::string date) { _limitedTimeOffer.SetEndDateStr(std::move(date)); }
  bool IsLimitedTimeOffer() const { return _limitedTimeOffer.IsLimitedTimeOffer(); }
  TimeSpan RemainingTime() const;
  // Bought, or for sale now.
  bool IsValid() const;

 private:
  Asset<engine::Texture> _texturePath;
  Utils::LimitedTimeOffer _limitedTimeOffer;
  ExclusiveActiveLabel accessChannels = ExclusiveActiveLabel::Null;
  ::UniqueId _id;
  FIELDS_AND(TimedGearData, _texturePath, _limitedTimeOffer, accessChannels)
};

class TankDecalData final : public TankCustomsData {
 public:
  using Item = TankDecalItem;

  std::shared_ptr<TankCustomsItem> CreateItem() override;
  std::shared_ptr<TankDecalItem> CreateDecalItem();
};

class TankPatternData final : public TankCustomsData {
 public:
  using Item = TankPatternItem;

  std::shared_ptr<TankCustomsItem> CreateItem() override;
  std::shared_ptr<TankPatternItem> CreatePatternItem();
};

class TankCustomsItem : public TimedGearItem {
 public:
  Def<TankCustomsData> Data() const { return DataAs<TankCustomsData>(); }
  const Asset<engine::Texture>& Texture() const { return Data()->Texture(); }
  bool IsLimitedTimeOffer() const { return Data()->IsLimitedTimeOffer(); }
  TimeSpan RemainingTime() const { return Data()->RemainingTime(); }
  bool IsValid() const { return Data()->IsValid(); }

 protected:
  using TimedGearItem::TimedGearItem;
};

class TankDecalItem final : public TankCustomsItem {
 public:
  explicit TankDecalItem(Def<TankDecalData> data) : TankCustomsItem(data) {}
  Def<TankDecalData> Data() const { return DataAs<TankDecalData>(); }
};

class TankPatternItem final : public TankCustomsItem {
 public:
  explicit TankPatternItem(Def<TankPatternData> data) : TankCustomsItem(data) {}
  Def<TankPatternData> Data() const { return DataAs<TankPatternData>(); }
};

// Grants a custom.
class TankCustomsFactoryData final : public ClaimableFactoryData, public IOverridable {
 public:
  const Def<::TankCustomsData>& TankCustomsData() const { return _tankCustomsData; }
  void SetTankCustomsData(Def<::TankCustomsData> custom) {
    _tankCustomsData.Override(std::move(custom));
  }
  ClaimableList GetClaimables() const override;

  void Check(ContentCheck& check) const override;

 private:
  OverridableUnlessEmpty<Def<::TankCustomsData>> _tankCustomsData;
  FIELDS(_tankCustomsData)
};
