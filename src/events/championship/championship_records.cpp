/*
 * Builds the client's championship, entry and reward objects from the server's answers, replacing
 * ids with catalogue definitions on the way. A championship is parsed first, together with its
 * rewards. An entry is parsed afterwards, because it takes its round from the championship and
 * holds a shared pointer to it. Parsing an entry therefore also changes that championship, by
 * setting its round type. Nothing is stored here; the caller owns the results.
 */
#include "events/championship/championship_records.h"

#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/tokens/token_kinds.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "metagame/records/competition/championship_entry.h"

namespace {

// Keeps the order of the ids and any duplicates among them, so the result can be shorter than
// `ids` but is never reordered.
template <class T>
std::vector<Def<T>> Known(const std::vector<UniqueId>& ids, const DefinitionList<T>& list) {
  std::vector<Def<T>> found;
  for (const UniqueId id : ids) {
    if (const Def<T> data = list.Get(id)) found.push_back(data);
  }
  return found;
}

// The values are matched to the fields by position, so their order must follow the declaration of
// ChampionshipRoundData. Swapping two fields of the same type there would mix up the values
// without an error.
ChampionshipRoundData RoundOf(const HandlerResponses::ChampionshipRound& record,
                              ChampionshipRoundType type) {
  return {record.startDate,
          record.endDate,
          record.limitDate,
          record.numberOfPlayers,
          record.numberOfMatches,
          record.numberOfQualified,
          type};
}

}  // namespace

ChampionshipRewardData ChampionshipRecords::ParseReward(
    const HandlerResponses::ChampionshipRewards& record) {
  const Catalogue& catalogue = Catalogue::Current();
  ChampionshipRewardData reward{
      .rank = record.rank,
      .soft = record.soft,
      .hard = record.hard,
      .tankShredCurrency = record.tankShredCurrency,
      .techTreePoints = record.techTreePoints,
      .score = record.score,
      .patterns = Known(record.patterns, catalogue.tankPatterns),
      .decals = Known(record.decals, catalogue.tankDecals),
      .chests = Known(record.chests, catalogue.chests),
      .unlimitedEnergies = Known(record.unlimitedEnergies, catalogue.unlimitedEnergyPacks),
      .medal = record.medal,
      .proportion = record.proportion};
  // Amounts are assigned, not added. If two names gave the same rarity, the later amount would
  // replace the earlier one.
  for (const auto& [rarity, amount] : record.cards)
    reward.cards[PowerUpCardData::RarityFromString(rarity)] = amount;
  for (const auto& [id, amount] : record.ammo) {
    if (const Def<AmmoData> ammo = catalogue.ammo.Get(id)) reward.ammo[ammo] = amount;
  }
  // Each token goes to the map of its own kind, and one that is neither a fragment nor a medal is
  // left out. A repeated id keeps its last amount: 3 and then 5 gives 5, not 8.
  for (const auto& token : record.tokens) {
    const Def<TokenData> data = catalogue.tankTokenDatas.Get(token.id);
    if (data.As<CommanderFragmentData>()) reward.commanderFragments[data] = token.amount;
    if (data.As<CommanderMedalData>()) reward.commanderMedal[data] = token.amount;
  }
  return reward;
}

std::shared_ptr<ChampionshipData> ChampionshipRecords::Parse(
    const HandlerResponses::Championship& record) {
  // The id is part of both text keys, so the texts of two championships do not overwrite each
  // other. An id written "abc" gives "abc_name" and "abc_title".
  const std::string key = record.id.ToString();
  auto data = std::make_shared<ChampionshipData>();
  data->id = record.id;
  data->eventId = record.eventId;
  data->name = LocalizationKey::Create(key + "_name", record.name);
  data->title = LocalizationKey::Create(key + "_title", record.title);
  data->mode = Catalogue::Current().modes.Get(record.modeId);
  data->tier = record.tier;
  data->modeDouble = record.modeDouble;
  data->displayDate = record.displayDate;
  data->removalDate = record.removalDate;
  data->maxClaimDate = record.maxClaimDate;
  data->round1 = RoundOf(record.round1, ChampionshipRoundType::Round1);
  data->round2 = RoundOf(record.round2, ChampionshipRoundType::Round2);
  data->restrictedItems = record.restrictedItems;
  data->entryCost = record.entryCost;
  data->entryDiscount = record.entryDiscount;
  data->costType = record.costType;
  data->burnCost = record.burnCost;
  data->burnBaseMultiplier = record.burnBaseMultiplier;
  data->burnCostMultiplier = record.burnCostMultiplier;
  data->playerCount = record.playerCount;
  data->signUpNumber = record.signUpNumber;
  data->costPool = record.costPool;
  data->rankScore = record.rankScore;
  // The same server list is kept twice: as it came in brackets, and converted in rewards.
  data->brackets = record.rewards;
  data->rewards = ConvertAll(record.rewards, ParseReward);
  data->historyRank = record.historyRank;
  data->battle = record.battle;
  // For any other championship the round extensions and the battle info are not filled in.
  if (!data->IsBountyWar()) return data;
  // Pairs each round's name in the record with the field it fills. A round that the record does
  // not name leaves its field as it was.
  for (const auto& [round, extend] :
       {std::pair("round1", &data->round1Extend), std::pair("round2", &data->round2Extend)}) {
    if (const auto found = record.extend.find(round); found != record.extend.end())
      *extend = std::make_shared<BountyWarExtendData>(found->second);
  }
  data->battleInfo = record.battleInfo;  // The loadout is applied with the player's entry.
  return data;
}

std::shared_ptr<ChampionshipEntryData> ChampionshipRecords::Parse(
    const HandlerResponses::ChampionshipEntry& record,
    std::shared_ptr<ChampionshipData> championship) {
  if (!championship) return nullptr;
  auto entry = std::make_shared<ChampionshipEntryData>();
  entry->Id = record.id;
  // Every name other than "round1" counts as the second round. This must come before the move
  // below, which leaves `championship` null.
  entry->round = record.round == "round1" ? championship->round1 : championship->round2;
  entry->championship = std::move(championship);
  entry->playerMatches = record.playerMatchesScores;
  entry->playerMatchesKills = record.playerMatchesKills;
  entry->playerMatchesDeaths = record.playerMatchesDeaths;
  entry->playerMatchesDoubles = record.playerMatchesDoubles;
  entry->burntMatches = record.burntMatchesScores;
  entry->burntMatchesKills = record.burntMatchesKills;
  entry->burntMatchesDeaths = record.burntMatchesDeaths;
  entry->qualified = record.qualified;
  entry->claimedRewards = record.claimedRewards;
  entry->playerCount = record.playerCount;
  entry->rank = record.rank;
  entry->ownRank = record.ownRank;
  entry->playersInfo =
      std::make_shared<const std::vector<HandlerResponses::UserProfile>>(record.playersInfo);
  // Comes after the match lists and playersInfo are filled, so that the ranking is built on a
  // complete entry.
  entry->BuildRanking();
  // The championship is shared, so everyone who holds the pointer sees this change. It is reached
  // through the entry because the parameter has been moved from.
  entry->championship->InitRoundType(entry->round.type);
  return entry;
}
