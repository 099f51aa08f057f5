/*
 * Decides which tiers, commanders and activity customs bots get. Tiers and commanders depend on
 * the player's rank, which is matched against bands of ranks, while the customs depend only on the
 * mode. The random draws happen in the band that was found, and the checks at the end test the
 * tables that these draws rely on.
 */
#include "data/bots/bot_tier_data.h"

#include "core/definitions/definition_class.h"
#include "data/bots/weighted_draw.h"
#include "data/progress/rank_data.h"
#include "data/tokens/commander_data.h"

REGISTER_DEFINITION(BotTierData);

using HandlerResponses::Metagame::CommanderRoleResult;
using HandlerResponses::Metagame::TierData;
using BotCommander = BotTierData::RankAreaCommanderData::CommanderItem;

namespace {

// Without a rank there is no band. Where bands overlap, the first in the list wins.
template <class Band>
const Band* BandOf(const std::vector<Band>& bands, const Def<RankData>& rank) {
  return rank ? BotTables::FirstWhere(bands, [&](const Band& band) { return band.Covers(*rank); })
              : nullptr;
}

}  // namespace

bool BotTierData::RankBand::Covers(const RankData& rank) const {
  // Both ends belong to the band. A band that lacks either end covers no rank.
  return _minRankData && _maxRankData && *_minRankData <= rank && rank <= *_maxRankData;
}

int BotTierData::RankAreaData::allWeight() const {
  return BotTables::AllWeight(_botTierDatas, &TierData::weight);
}

BotTierData::RankAreaData::RandomTierResult BotTierData::RankAreaData::Draw(Random& random) const {
  RandomTierResult result;
  // Each draw uses the full list again, so a tier can come up more than once: three entries for 5,
  // 6 and 7 may give 5, 5, 7. If the weights add up to 0, every draw is null and Tiers stays
  // empty.
  for (size_t draws = _botTierDatas.size(); draws > 0; --draws) {
    const TierData* entry = BotTables::Draw(_botTierDatas, &TierData::weight, random);
    if (!entry) continue;
    result.Tiers.push_back(entry->tier);
    result.Minf = entry->minf;
    result.Maxf = entry->maxf;
  }
  return result;
}

CommanderRoleResult BotCommander::GetRoleResult(Random& random) const {
  // Needs _data to be set. The 1 added to _maxLevel makes that level itself possible, as the upper
  // bound is exclusive.
  CommanderRoleResult result{
      .roleId = _data->UniqueId(), .star = 1, .level = random.Range(_minLevel, _maxLevel + 1)};
  for (const CommanderQualityData& star : _data->StarList()) {
    // The total is used up star by star. With spans of 5, 5 and 10, a total of 8 becomes star 2,
    // level 3. A total of 5 remains star 1, level 5, because a full span does not yet move on to
    // the next star.
    if (result.level <= star.Span()) return result;
    ++result.star;
    result.level -= star.Span();
  }
  // Reached only if the total exceeds all spans together. Check expects _maxLevel to stay within
  // that sum.
  result.level = 0;
  return result;
}

std::optional<BotTierData::RankAreaData::RandomTierResult> BotTierData::GetTierBatas(
    const Def<RankData>& rank, Random& random) const {
  const RankAreaData* band = BandOf(RankAreaDatas(), rank);
  return band ? std::optional(band->Draw(random)) : std::nullopt;
}

std::optional<std::vector<BotCommander>> BotTierData::GetCommanderBatas(const Def<RankData>& rank,
                                                                        Random& random) const {
  const RankAreaCommanderData* band = BandOf(_rankAreaCommanders, rank);
  if (!band) return std::nullopt;
  std::vector<BotCommander> taken;
  for (const BotCommander& commander : band->_botCommanderList) {
    // Each commander has its own chance, so the result may hold none or all of them. The test
    // against 0 keeps a commander without a chance out even when the random value is 0.
    if (random.Value() <= commander._chance && commander._chance > 0) taken.push_back(commander);
  }
  return taken;
}

std::vector<UniqueId> BotTierData::IdsUnlessExcluded(const auto& customs, UniqueId modeId) const {
  std::vector<UniqueId> ids;
  // One match among the excluded modes is enough to return an empty list.
  if (std::ranges::any_of(_excludeModes,
                          [&](const Def<ModeData>& mode) { return IdOf(mode) == modeId; }))
    return ids;
  for (const auto& custom : customs) ids.push_back(IdOf(custom));
  return ids;
}

std::vector<UniqueId> BotTierData::GetActivityItemPatternIds(UniqueId modeId) const {
  return IdsUnlessExcluded(_activityItemPatterns, modeId);
}

std::vector<UniqueId> BotTierData::GetActivityItemDecalIds(UniqueId modeId) const {
  return IdsUnlessExcluded(_activityItemDecals, modeId);
}

void BotTierData::RankBand::Check(ContentCheck& check) const {
  // Covers holds for the lower end only if the upper end is set and not below it, so this one test
  // checks both ends and their order.
  check.Expect(_minRankData && Covers(*_minRankData), "_maxRankData",
               "must be a rank from _minRankData upwards");
}

void BotTierData::RankAreaData::Check(ContentCheck& check) const {
  RankBand::Check(check);
  BotTables::CheckWeights(check, "_botTierDatas", _botTierDatas, &TierData::weight);
}

void BotCommander::Check(ContentCheck& check) const {
  check.Required("_data", _data);
  check.Within("_chance", _chance, 0, 1);
  if (!_data) return;
  // The highest total level is the sum of the spans of all stars, 20 for spans of 5, 5 and 10.
  int levels = 0;
  for (const CommanderQualityData& star : _data->StarList()) levels += star.Span();
  check.Within("_maxLevel", _maxLevel, _minLevel, levels);
}

void BotTierData::RankAreaCommanderData::Check(ContentCheck& check) const {
  RankBand::Check(check);
  check.Records("_botCommanderList", _botCommanderList);
}

void BotTierData::Check(ContentCheck& check) const {
  check.Records("_rankAreaDatas", RankAreaDatas());
  check.Records("_rankAreaCommanders", _rankAreaCommanders);
}
