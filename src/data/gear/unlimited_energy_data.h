/*
 * Describes a span of free play in two parts: a definition with the authored values, and an item
 * that stands for one piece of it. The item copies nothing and asks its definition on each call,
 * so a rank or duration that is overridden later shows at once in items made before.
 */
#pragma once

#include "data/item.h"
#include "data/overridable.h"

// Declared ahead because the definition names its item type, while the item's inline methods need
// the complete definition.
class UnlimitedEnergyItem;

// A time in which battles cost no energy.
class UnlimitedEnergyData final : public IdentifiedDefinition,
                                  public IRankUnlockable,
                                  public IOverridable {
 public:
  using Item = UnlimitedEnergyItem;

  std::shared_ptr<UnlimitedEnergyItem> CreateItem();
  std::string Title() const { return _title.GetLocalized(); }
  std::string TitleCn() const { return _title.GetLocalizedCn(); }
  Def<RankData> UnlockedRank() const override { return _unlockedRank; }
  void SetUnlockedRank(Def<RankData> rank) { _unlockedRank.Override(std::move(rank)); }
  TimeSpan Duration() const { return _duration; }
  void SetDuration(TimeSpan duration) { _duration.Override(duration); }

  void Check(ContentCheck& check) const override;

 private:
  // Has no override, unlike the two values below.
  LocalizationKey _title;
  Overridable<Def<RankData>> _unlockedRank;
  Overridable<TimeSpan> _duration;
  FIELDS_AND(IdentifiedDefinition, _title, _unlockedRank, _duration)
};

class UnlimitedEnergyItem final : public DataItem, public IRankUnlockable {
 public:
  explicit UnlimitedEnergyItem(Def<UnlimitedEnergyData> data) : DataItem(data) {}

  Def<UnlimitedEnergyData> Data() const { return DataAs<UnlimitedEnergyData>(); }
  std::string Title() const { return Data()->Title(); }
  Def<RankData> UnlockedRank() const override { return Data()->UnlockedRank(); }
  TimeSpan Duration() const { return Data()->Duration(); }
  std::string ToString() const override;
};
