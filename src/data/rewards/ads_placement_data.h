#pragma once

#include "data/changes.h"
#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/common/local_annex.h"

namespace Ads {

// A place at which a video is offered; its name is the location that analytics are told.
class PlacementData : public IdentifiedDefinition, public IOverridable {
 public:
  TimeSpan CycleDuration() const { return _cycleDuration; }
  void SetCycleDuration(TimeSpan value) { _cycleDuration.Override(value); }
  // The views that one cycle allows.
  int CycleLimit() const { return _cycleLimit; }
  void SetCycleLimit(int value) { _cycleLimit.Override(value); }

  // Begins a new cycle if the last one is over. Both sides count the views by this rule.
  void RollOver(std::optional<DateTime>& cycleStart, int& views, DateTime now) const {
    if (cycleStart && now - *cycleStart <= CycleDuration()) return;
    cycleStart = now;
    views = 0;
  }

 private:
  Overridable<TimeSpan> _cycleDuration;
  Overridable<int> _cycleLimit;
  FIELDS_AND(IdentifiedDefinition, _cycleDuration, _cycleLimit)
};

}  // namespace Ads

class AdsPlacementData final : public Ads::PlacementData, public IRewards {
 public:
  const CurrencyChange& CurrencyReward() const { return _currencyReward; }
  void SetCurrencyReward(CurrencyChange value) { _currencyReward.Override(std::move(value)); }
  const EnergyChange& EnergyReward() const { return _energyReward; }
  void SetEnergyReward(EnergyChange value) { _energyReward.Override(std::move(value)); }
  // One of these is drawn for each view; it is not among the `Rewards`.
  const std::vector<HandlerResponses::Email::EmailAmmo>& Ammos() const { return _ammos; }
  void SetAmmos(std::optional<std::vector<HandlerResponses::Email::EmailAmmo>> value) {
    _ammos.Override(std::move(value));
  }
  ProfileChanges Rewards() const override;

 private:
  Overridable<CurrencyChange> _currencyReward;
  Overridable<EnergyChange> _energyReward;
  Overridable<std::vector<HandlerResponses::Email::EmailAmmo>> _ammos;
  FIELDS_AND(Ads::PlacementData, _currencyReward, _energyReward, _ammos)
};
