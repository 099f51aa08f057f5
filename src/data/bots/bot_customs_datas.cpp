/*
 * Draws a bot's decal and pattern. A caller first gets the area for the mode, takes the entries of
 * a tier from it, and passes them to the draw, which creates the item or returns null. The entries
 * can be filtered in between, since the draw works on whatever list it receives.
 */
#include "data/bots/bot_customs_datas.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"

REGISTER_DEFINITION(BotDecalDatas);
REGISTER_DEFINITION(BotPatternDatas);

using namespace BotTables;

namespace {

// The three searches run from the most specific to the least, so the order of the areas matters
// only among equals. An area with _byModeId set is never matched by its _mode, but it can still
// serve as the default.
template <class Area>
const Area* AreaOf(const std::vector<Area>& areas, TankNetwork::GameMode mode, UniqueId modeId) {
  if (auto* own = FirstWhere(areas, [&](const Area& area) {
        return area._byModeId && area._modeId && IdOf(area._modeId) == modeId;
      }))
    return own;
  if (auto* ofKind = FirstWhere(
          areas, [&](const Area& area) { return !area._byModeId && area._mode == mode; }))
    return ofKind;
  return FirstWhere(areas, &Area::_isDefaultMode);
}

template <class Custom>
Def<Custom> AnyActivityItem(const DefinitionList<Custom>& customs, Random& random) {
  // The candidates are a separate vector, so the erasing leaves the catalogue's list as it is.
  std::vector<Def<Custom>> candidates = customs.Items();
  std::erase_if(candidates,
                [](const Def<Custom>& custom) { return custom->Rarity() != "ActivityItem"; });
  // The upper bound of Range is exclusive, so 3 candidates give an index from 0 to 2.
  return candidates.empty() ? nullptr
                            : candidates[random.Range(0, static_cast<int>(candidates.size()))];
}

}  // namespace

bool BotTables::MayWear(const TankCustomsData* custom, std::span<const UniqueId> activityItems,
                        std::span<const std::string> allowedIds) {
  // Being found in chests or being listed as an activity item is enough for the middle condition.
  // The others must all hold.
  return custom && custom->IsValid() && custom->AffectedByVIP() &&
         (custom->AvailableInChests() ||
          std::ranges::count(activityItems, custom->UniqueId()) > 0) &&
         std::ranges::count(allowedIds, custom->UniqueId().ToString()) > 0;
}

std::shared_ptr<TankDecalItem> BotDecalDatas::RandomDecalAreaDatas::GetRandomDecal(
    const std::vector<DecalWeight>& entries, Random& random) {
  const DecalWeight* entry = Draw(entries, &DecalWeight::_weight, random);
  if (!entry || entry->_isNoDecal) return nullptr;
  // With the activity flag set, the entry's own _decal is ignored. The result is null if the
  // catalogue has no such decal.
  const auto decal = entry->_isSelectActivityDecal
                         ? AnyActivityItem(Catalogue::Current().tankDecals, random)
                         : entry->_decal;
  return decal ? decal->CreateDecalItem() : nullptr;
}

const BotDecalDatas::RandomDecalAreaDatas* BotDecalDatas::GetRandomAreaDatas(
    TankNetwork::GameMode mode, UniqueId modeId) const {
  return AreaOf(_randomDecalAreaDatas, mode, modeId);
}

std::shared_ptr<TankPatternItem> BotPatternDatas::RandomPatternAreaDatas::GetRandomPattern(
    const std::vector<PatternWeight>& entries, Random& random) {
  const PatternWeight* entry = Draw(entries, &PatternWeight::_weight, random);
  if (!entry || entry->_isNoPattern) return nullptr;
  // As with decals, the flag takes precedence over the entry's own _pattern.
  const auto pattern = entry->_isSelectActivityPattern
                           ? AnyActivityItem(Catalogue::Current().tankPatterns, random)
                           : entry->_pattern;
  return pattern ? pattern->CreatePatternItem() : nullptr;
}

const BotPatternDatas::RandomPatternAreaDatas* BotPatternDatas::GetRandomAreaDatas(
    TankNetwork::GameMode mode, UniqueId modeId) const {
  return AreaOf(_randomPatternAreaDatas, mode, modeId);
}
