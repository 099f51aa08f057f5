/*
 * Finds the gain that a tank's part levels have reached and remembers which effects were shown for
 * it. Highest does the search, both for the step in force and for the one below a given step. The
 * shown effects are kept in the settings as a JSON list, under a key for each player and tank;
 * IsUnplayed reads that list and SavePlayEffect rewrites it.
 */
#include "data/tanks/attribute_gains.h"

#include "data/definition_host.h"
#include "engine/storage/settings.h"

namespace {

struct AnimData {
  bool& Flag(bool first) { return first ? FirstPlayed : Played; }

  // The step's position in the list, not its level. Reordering the list would assign stored
  // records to other steps.
  int Index = 0;
  bool FirstPlayed = false, Played = false;
  FIELDS(Index, FirstPlayed, Played)
};

std::string KeyOf(UniqueId tankId) {
  return fmt::format("{}_{}_{}", DefinitionHost::Current().PublicGUID(),
                     AttributeGains::PlayEffectKey, tankId);
}

// What is absent or damaged is an empty list.
std::vector<AnimData> LoadPlayed(UniqueId tankId) {
  const Json stored =
      Json::Parse(Service<Settings>().GetString(KeyOf(tankId), "{}")).value_or(Json());
  return FromJson<std::vector<AnimData>>(stored).value_or(std::vector<AnimData>());
}

}  // namespace

const AttributeGains::AttributeGain* AttributeGains::Highest(auto accepts) const {
  const AttributeGain* highest = nullptr;
  for (const AttributeGain& step : _attributeGainList) {
    // The list need not be sorted. Of steps with equal levels the first one wins.
    if (accepts(step) && (!highest || step.NeedLevel() > highest->NeedLevel())) highest = &step;
  }
  return highest;
}

TankAttributesChange AttributeGains::GetAttributesChange(const TankPartLevels& levels) const {
  const AttributeGain* reached =
      Highest([&](const AttributeGain& step) { return !IsLocked(levels, step); });
  return reached ? reached->AttributesChange() : TankAttributesChange::One;
}

TankAttributesChange AttributeGains::GetCurrentAttributesChange(const AttributeGain& step) const {
  const AttributeGain* below =
      Highest([&](const AttributeGain& other) { return other.NeedLevel() < step.NeedLevel(); });
  return below ? step.AttributesChange() + TankAttributesChange::One - below->AttributesChange()
               : step.AttributesChange();
}

// Part levels count from 0 and NeedLevel from 1, so a part at level 4 satisfies a step that needs
// 5.
int AttributeGains::GetCurrentProgres(const TankPartLevels& levels, const AttributeGain& step) {
  return std::ranges::count_if(
      kMainTankParts, [&](TankPartName name) { return levels[name] + 1 >= step.NeedLevel(); });
}

// Compares addresses, not values. A copy of a step yields -1, for which IsUnplayed returns false
// and SavePlayEffect stores nothing.
int AttributeGains::PositionOf(const AttributeGain& step) const {
  const auto found =
      std::ranges::find(_attributeGainList, &step, [](const AttributeGain& own) { return &own; });
  return found == _attributeGainList.end() ? -1 : found - _attributeGainList.begin();
}

bool AttributeGains::IsUnplayed(UniqueId tankId, const AttributeGain& step, bool first) const {
  const int position = PositionOf(step);
  return position >= 0 && std::ranges::none_of(LoadPlayed(tankId), [&](AnimData record) {
           return record.Index == position && record.Flag(first);
         });
}

void AttributeGains::SavePlayEffect(UniqueId tankId, const AttributeGain& step, bool first) const {
  const int position = PositionOf(step);
  if (position < 0) return;
  std::vector<AnimData> records = LoadPlayed(tankId);
  // Position 2 marks 2, 1 and 0, adding records where they are absent. The other flag of an
  // existing record is kept.
  for (int index = position; index >= 0; --index) {
    const auto found = std::ranges::find(records, index, &AnimData::Index);
    (found == records.end() ? records.emplace_back(AnimData{index}) : *found).Flag(first) = true;
  }
  Settings& settings = Service<Settings>();
  settings.SetString(KeyOf(tankId), WriteJson(records).ToString());
  settings.Save();
}
