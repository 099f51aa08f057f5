// What clients ask of championships, and how their battles are booked.
#include "core/random/random_picks.h"
#include "data/catalogue.h"
#include "data/competitions/championship_rules.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/modes/play_data.h"
#include "data/progress/player_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/wares.h"
#include "local_server/features/championships/bounty_war.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// Answers the client's championship calls and books finished battles into the players' seats. A
// seat joins a contestant to his group, and the group to its edition; results and claims are
// written through it. SignUp takes the fee and joins, GetRoomServer sends the entry, round and
// retry flag along with a battle as its stake, Book reads that stake when the battle ends or is
// left, and ClaimRewards pays by the place in the second round. The prizes shown and the prizes
// paid come from the same brackets, so both follow the pool of entry costs.
constexpr std::pair<int LocalAnnex::*, std::string_view> kRarities[] = {
    {&LocalAnnex::commonCards, "common"},
    {&LocalAnnex::rareCards, "rare"},
    {&LocalAnnex::legendaryCard, "legendary"}};

HandlerResponses::ChampionshipRewards BracketOf(const PrizeBracket& bracket, int pool) {
  const LocalAnnex& reward = bracket.reward;
  // The proportion is a percentage of the pool and comes on top of the fixed hard currency: a pool
  // of 250 with a proportion of 30 adds 75.
  const int share = RoundToInt(static_cast<float>(pool) * bracket.proportion / 100);
  HandlerResponses::ChampionshipRewards prize{.rank = bracket.rank,
                                              .soft = reward.softCurrency,
                                              .hard = reward.hardCurrency + share,
                                              .tankShredCurrency = reward.tankShredCurrency,
                                              .medal = IdOf(bracket.medal),
                                              .proportion = bracket.proportion};
  // Rarities with a count of 0 are left out. The names must be ones that `RarityFromString` knows,
  // since DrawCards turns them back into rarities.
  for (const auto& [count, rarity] : kRarities)
    if (reward.*count > 0) prize.cards[std::string(rarity)] = reward.*count;
  for (const auto& [ammo, amount] : reward.ammos) prize.ammo[IdOf(ammo)] = amount;
  for (const auto& pattern : reward.patterns) prize.patterns.push_back(IdOf(pattern));
  for (const auto& decal : reward.decals) prize.decals.push_back(IdOf(decal));
  for (const auto& energy : reward.unlimitedEnergies)
    prize.unlimitedEnergies.push_back(IdOf(energy));
  for (const auto& [token, amount] : reward.tokens)
    prize.tokens.push_back({.id = IdOf(token), .amount = amount});
  return prize;
}

std::vector<HandlerResponses::ChampionshipRewards> BracketsOf(const ChampionshipTier& tier,
                                                              int pool) {
  std::vector<HandlerResponses::ChampionshipRewards> brackets;
  for (const PrizeBracket& bracket : tier.prizes) brackets.push_back(BracketOf(bracket, pool));
  return brackets;
}

// One record for each tier of an edition. The removal date set here is the edition's own;
// AddEdition replaces it with the one that fits the player.
HandlerResponses::Championship RecordOf(Transaction& transaction, const Edition& edition,
                                        const ChampionshipTier& tier) {
  const ChampionshipSeries& series = edition.Series();
  const ChampionshipVariant& variant = edition.Variant();
  const UniqueId id = edition.ChampionshipOf(tier);
  // The pool is read once, so that the brackets and `costPool` in the same record agree.
  const int signedUp = SignedUp(transaction, edition, id), pool = PoolOf(transaction, edition, id);
  return {.eventId = variant.eventId,
          .id = id,
          .modeId = IdOf(variant.mode),
          .displayDate = edition.start,
          .removalDate = edition.Removal(),
          .maxClaimDate = edition.MaxClaim(),
          .title = variant.name,
          .name = variant.name,
          .tier = tier.tier,
          .entryCost = tier.entryCost,
          .entryDiscount = variant.entryDiscount,
          .costType = tier.costType,
          .burnCost = series.burnCost,
          .burnBaseMultiplier = series.burnBaseMultiplier,
          .burnCostMultiplier = series.burnCostMultiplier,
          .rewards = BracketsOf(tier, pool),
          .restrictedItems =
              ConvertAll(variant.restrictedItems, [](const auto& card) { return IdOf(card); }),
          .round1 = edition.Round(0),
          .round2 = edition.Round(1),
          .playerCount = signedUp,
          .rankScore = variant.rankScore,
          .signUpNumber = signedUp,
          .costPool = pool};
}

// The entry as its owner sees it: the scores of the whole group, but burnt matches only for
// himself.
HandlerResponses::ChampionshipEntry RecordOf(Transaction& transaction, const Seat& seat) {
  const Edition& edition = seat.group->edition;
  const int round = RoundOf(transaction, seat);
  // Whoever was knocked out hears in the end how the others have fought.
  const int shown = IsPast(transaction, seat) ? 1 : round;
  // Rounds count from 0 in here, so round 0 goes out as "round1". `qualified` depends on the clock
  // alone: it turns true once the first round's limit date has passed.
  HandlerResponses::ChampionshipEntry entry{
      .id = seat.contestant->entry,
      .championshipId = seat.group->championship,
      .round = round == 0 ? "round1" : "round2",
      .qualified = transaction.now > edition.Round(0).limitDate,
      .claimedRewards = seat.contestant->claimed,
      .rank = PlaceOf(transaction, seat, 0)};
  for (auto& [player, results] : Standings(transaction, *seat.group, shown)) {
    // The client gets public ids as keys, while the comparison with the contestant below needs the
    // internal id.
    const UniqueId id = transaction.PublicIdOf(player);
    entry.playerMatchesScores[id] = std::move(results.scores);
    entry.playerMatchesKills[id] = std::move(results.kills);
    entry.playerMatchesDeaths[id] = std::move(results.deaths);
    if (edition.IsBountyWar()) entry.playerMatchesDoubles[id] = std::move(results.doubles);
    if (player != seat.contestant->player) continue;
    entry.burntMatchesScores[id] = std::move(results.burntScores);
    entry.burntMatchesKills[id] = std::move(results.burntKills);
    entry.burntMatchesDeaths[id] = std::move(results.burntDeaths);
  }
  // Counted after the loop, because the number is that of the players in the standings shown, not
  // of everybody who signed up for the championship.
  entry.playerCount = static_cast<int>(entry.playerMatchesScores.size());
  return entry;
}

std::vector<HandlerResponses::ChampionshipEntry> EntriesOf(Transaction& transaction,
                                                           UniqueId player) {
  std::vector<HandlerResponses::ChampionshipEntry> entries;
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    if (const Seat seat = SeatOf(transaction, player, series.name))
      entries.push_back(RecordOf(transaction, seat));
  }
  return entries;
}

// Adds a record for every tier, also for those that the player has not joined. The caller gives
// the removal date, since an edition in which he holds a seat is shown until a time of its own.
void AddEdition(Transaction& transaction, UniqueId player, const Edition& edition, DateTime removal,
                std::vector<HandlerResponses::Championship>& championships) {
  for (const ChampionshipTier& tier : edition.Series().tiers) {
    championships.push_back(RecordOf(transaction, edition, tier));
    championships.back().removalDate = removal;
    if (edition.IsBountyWar()) AddBountyWar(transaction, player, edition, championships.back());
  }
}

Json GetActiveChampionships(Call& call) {
  NoteHearing(call, call.PlayerId());
  HandlerResponses::ActiveChampionships active;
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    // A player sees the edition that he takes part in, or else the one that he can join.
    const Seat seat = SeatOf(call, call.PlayerId(), series.name);
    // Without a seat the player gets the open edition only, with a seat still in play only his
    // own, and with a seat that is past both, so that he can look at the old one and already join
    // the next.
    const bool canJoin = !seat || IsPast(call, seat);
    if (seat)
      AddEdition(call, call.PlayerId(), Edition(seat.group->edition), ShownUntil(seat),
                 active.championships);
    if (!canJoin) continue;
    const Edition open = OpenEdition(call, series);
    AddEdition(call, call.PlayerId(), open, open.Removal(), active.championships);
  }
  active.playerEntrys = EntriesOf(call, call.PlayerId());
  return WriteJson(active);
}

Json GetActiveChampionshipEntry(Call& call) {
  NoteHearing(call, call.PlayerId());
  return Json::Object{{"playerEntrys", WriteJson(EntriesOf(call, call.PlayerId()))}};
}

// All checks come before the fee is taken, and the fee before the seat is given. The id is looked
// up among the tiers of each series' open edition; if none has it, the loop runs out and the last
// refusal answers.
Json SignUp(Ledger& ledger, const Json& body) {
  Transaction& transaction = ledger.transaction;
  const UniqueId championship = IdIn(body["championshipId"]);
  const Def<PlayerLevelData> level =
      Catalogue::Current().userProfileData->ChampionshipUnlockLevel();
  // Where the data names no unlock level, everybody may sign up.
  if (level && ledger.PlayerLevel() < level->Level()) throw Refusal{"the level is too low"};
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    const Edition edition = OpenEdition(transaction, series);
    const ChampionshipTier* tier = edition.TierOf(championship);
    if (!tier) continue;
    // One live seat per series, whatever its tier. A seat that is past does not stand in the way
    // of a new one.
    if (const Seat held = SeatOf(transaction, ledger.user.id, series.name);
        held && !IsPast(transaction, held))
      throw Refusal{"signed up already"};
    // Joining is possible until the first round ends, not just until it starts.
    if (transaction.now > edition.Round(0).endDate) throw Refusal{"the sign-up is over"};
    // Any cost type other than "hard" is paid in soft currency.
    Ledger::Take(tier->costType == "hard" ? ledger.user.hardCurrency : ledger.user.softCurrency,
                 ChampionshipRules::EntryCost(tier->entryCost, edition.Variant().entryDiscount));
    const Seat seat = Join(transaction, ledger.user.id, edition, championship);
    // Read after Join, so that everyone connected hears the numbers with the new contestant in
    // them.
    const Json news = Json::Object{{"championshipId", championship},
                                   {"costPool", PoolOf(transaction, edition, championship)},
                                   {"signUpNumber", SignedUp(transaction, edition, championship)}};
    transaction.PushToAll("championship.msg", Json::Object{{"action", news}});
    return WriteJson(RecordOf(transaction, seat));
  }
  throw Refusal{"nobody can sign up for this championship now"};
}

// Contestants of the same championship meet. The retry is paid with the seat.
Json GetRoomServer(Ledger& ledger, const Json& body) {
  Transaction& transaction = ledger.transaction;
  // What the body calls `championshipId` is looked up as the id of an entry here, unlike in SignUp
  // and ClaimRewards, where it is that of a championship.
  const Seat seat = SeatWithEntry(transaction, ledger.user.id, IdIn(body["championshipId"]));
  if (!seat) throw Refusal{"not signed up"};
  const Edition& edition = seat.group->edition;
  const int round = RoundOf(transaction, seat);
  const HandlerResponses::ChampionshipRound times = edition.Round(round);
  // New battles stop at the round's end date, whereas Book goes by its limit date. A battle begun
  // shortly before the end can therefore still count.
  if (transaction.now < times.startDate || transaction.now > times.endDate)
    throw Refusal{"the round is over"};

  const auto& banned = edition.Variant().restrictedItems;
  // Slots of the deck are optional, hence the wrapped id in the comparison. A player without a
  // battle deck skips this check.
  if (ledger.user.battleDeck && std::ranges::any_of(banned, [&](const auto& card) {
        return std::ranges::count(*ledger.user.battleDeck, std::optional(IdOf(card))) > 0;
      }))
    throw Refusal{"a card of the deck is banned"};

  Plays plays;
  for (const Def<PlayData>& play : Catalogue::Current().playDatas) {
    if (play->Mode() == edition.Variant().mode) plays.push_back(play);
  }
  if (plays.empty()) throw Refusal{"this championship has no maps"};
  const RoundResults& results = seat.contestant->rounds[round];
  const ChampionshipSeries& series = edition.Series();
  // With 3 matches in a round, the first three battles fill it, and a battle asked for with 3
  // scores booked is a retry. This is settled now and travels in the stake, so Book does not work
  // it out again.
  const bool isRetry = std::ssize(results.scores) >= times.numberOfMatches;
  // Book reads these keys back when the battle is over, so both places must use the same names.
  Seating seating{.privateRoom = seat.group->championship,
                  .stake = Json::Object{{std::string(kEntryStake), seat.contestant->entry},
                                        {"round", round},
                                        {"retry", isRetry}}};
  if (edition.IsBountyWar())
    LendTo(transaction, seat, seating);
  else
    seating.tankTier = seat.Tier().tier;
  // The price follows from how many matches were burnt in this round, so it starts from 0 burnt
  // ones. It is added, not set, so that whatever LendTo has put into the seating stays.
  if (isRetry)
    seating.hardCurrency += ChampionshipRules::BurnCost(
        series.burnCost, series.burnBaseMultiplier, series.burnCostMultiplier,
        static_cast<int>(results.burntScores.size()));
  return SendToBattle(ledger, plays, std::move(seating));
}

// Called for finished battles and for those left early. A battle without an entry in its stake has
// nothing to do with championships and is ignored.
void Book(Ledger& ledger, const Json& stake, int kills, int deaths, int place) {
  if (stake[kEntryStake].IsNull()) return;
  const Seat seat = SeatWithEntry(ledger.transaction, ledger.user.id, IdIn(stake[kEntryStake]));
  // The clamp keeps the index within the two rounds, whatever the stake holds.
  const int round = std::clamp(stake["round"].AsInt(), 0, 1);
  if (!seat || ledger.now > seat.group->edition.Round(round).limitDate) return;
  RoundResults& results = seat.contestant->rounds[round];
  const bool isDouble = stake["double"].AsBool();
  // Doubling comes before the score is worked out, so it raises the score only where kills are the
  // score: 4 kills then count as 8.
  if (isDouble) {
    kills *= 2;
    ++seat.contestant->loadout.doubleNum;
  }
  const std::vector<int>& byPlace = seat.group->edition.Variant().rankScore;
  const int last = static_cast<int>(byPlace.size()) - 1;
  // Without a table the kills are the score. With a table of 10, 6, 3, place 2 gives 6, place 5
  // gives the last value, 3, and a place below 1 gives 0.
  const int score = byPlace.empty() ? kills : place < 1 ? 0 : byPlace[std::min(place - 1, last)];
  // Until the round has all its matches, each result is appended. The lists run in parallel, so an
  // index means the same match in each of them.
  if (std::ssize(results.scores) < seat.group->edition.Series().matches) {
    results.scores.push_back(score);
    results.kills.push_back(kills);
    results.deaths.push_back(deaths);
    results.doubles.push_back(isDouble);
    return;
  }
  // From here on the round is full, and a new result can only replace the lowest one; among equal
  // scores it is the first.
  const auto worst = std::ranges::min_element(results.scores) - results.scores.begin();
  // A retry burns the worst match before the scores are compared, even if the new one turns out no
  // better. The list of burnt scores thus grows with every booked retry, and with it the count
  // that GetRoomServer prices the next one by.
  if (stake["retry"].AsBool()) {
    results.burntScores.push_back(results.scores[worst]);
    results.burntKills.push_back(results.kills[worst]);
    results.burntDeaths.push_back(results.deaths[worst]);
  }
  if (score == results.scores[worst] && seat.group->edition.IsBountyWar())
    results.deaths[worst] = std::min(results.deaths[worst], deaths);
  // Scores of 5, 3, 8 become 5, 6, 8 after a 6, and stay as they are after a 3.
  if (score <= results.scores[worst]) return;
  results.scores[worst] = score;
  results.kills[worst] = kills;
  results.deaths[worst] = deaths;
}

// The cards come in two kinds of each rarity.
void DrawCards(const TextMap<int>& rarities, HandlerResponses::ChestRewards& prize) {
  for (const auto& [rarity, amount] : rarities) {
    std::vector<UniqueId> cards;
    for (const Def<PowerUpCardData>& card : Catalogue::Current().powerUpCards) {
      if (card->CardRarity() == PowerUpCardData::RarityFromString(rarity))
        cards.push_back(IdOf(card));
    }
    Utils::RandomizeItems(cards);
    // After the shuffle only the first two cards are dealt, in turn: an amount of 5 gives three of
    // one and two of the other. A rarity with a single card gives that one each time, and one
    // without cards gives nothing.
    for (int card = 0; card < amount && !cards.empty(); ++card)
      ++prize.cards[cards[card % std::min<size_t>(cards.size(), 2)]];
  }
}

// Turns the bracket of this place into a chest. The cards are drawn at random, so two calls for
// the same place can differ.
HandlerResponses::ChestRewards PrizeFor(const ChampionshipTier& tier, int pool, int place) {
  const auto won = ChampionshipRules::PrizeOf(BracketsOf(tier, pool), place);
  HandlerResponses::ChestRewards prize{.softCurrency = won.soft,
                                       .hardCurrency = won.hard,
                                       .tankShredCurrency = won.tankShredCurrency};
  DrawCards(won.cards, prize);
  for (const auto& [ammo, amount] : won.ammo) prize.specialPrizes.ammo.push_back({ammo, amount});
  prize.specialPrizes.unlimitedEnergy = won.unlimitedEnergies;
  for (const auto& token : won.tokens)
    prize.specialPrizes.tokens.push_back({token.id, token.amount});
  // Patterns and decals share one list, each with its duration in hours. Ids for which no gear is
  // found are skipped.
  for (const auto* customs : {&won.patterns, &won.decals}) {
    for (const UniqueId id : *customs) {
      if (const Def<TimedGearData> gear = FindGear(id))
        prize.specialPrizes.patternDecal.push_back(
            {id, static_cast<int>(gear->Duration().TotalHours())});
    }
  }
  if (const auto medal = Catalogue::Current().championshipMedals.Get(won.medal))
    prize.championshipMedal = {won.medal, medal->Tier()};
  return prize;
}

// Pays a seat once. Claimed seats are passed over, so a second request ends in the refusal.
Json ClaimRewards(Ledger& ledger, const Json& body) {
  Transaction& transaction = ledger.transaction;
  const UniqueId championship = IdIn(body["championshipId"]);
  for (const ChampionshipSeries& series : ContentOf<ChampionshipContent>().series) {
    const Seat seat = SeatOf(transaction, ledger.user.id, series.name);
    if (!seat || seat.group->championship != championship || seat.contestant->claimed) continue;
    const int place = PlaceOf(transaction, seat, 1);
    // Place 0 means that there is no place in the second round to pay for. Book still accepts a
    // result at the very limit date, and a claim needs a later time, so no result is booked after
    // the prizes are open.
    if (place == 0 || transaction.now <= seat.group->edition.Round(1).limitDate) break;
    seat.contestant->claimed = true;
    seat.contestant->claimedAt = ledger.now;
    HandlerResponses::ChampionshipClaimResult result;
    result.chestRewards.push_back(
        PrizeFor(seat.Tier(), PoolOf(transaction, seat.group->edition, championship), place));
    // The same chest is granted and sent back; building it twice could show other cards than the
    // player received.
    ledger.Grant(result.chestRewards.front());
    return Json::Object{{"reward", WriteJson(result)}};
  }
  throw Refusal{"there is nothing to claim"};
}

// For testers. The durations are in seconds.
Handler Activate(std::string_view eventId) {
  // The handler keeps only a view of the event's id, so the text must live as long as the handler
  // does. The literals in the routes below do.
  return Booked([eventId](Ledger& ledger, const Json& body) {
    StartEdition(ledger.transaction, eventId, TimeSpan::FromSeconds(body["roundDuration"].AsInt()),
                 TimeSpan::FromSeconds(body["intervalDuration"].AsInt()));
    return Json();
  });
}

// Handlers that work on a ledger are wrapped in `Booked`; the two that only read take the call
// itself. Both room server names lead to the same function.
const Routes kChampionshipRoutes(
    "metagame.championshipHandler",
    {{"getActiveChampionships", GetActiveChampionships},
     {"getActiveChampionshipEntry", GetActiveChampionshipEntry},
     {"signUp", Booked(SignUp)},
     {"getRoomServer", Booked(GetRoomServer)},
     {"joinRoomServer", Booked(GetRoomServer)},
     {"claimRewards", Booked(ClaimRewards)},
     {"joinChampionship", NothingToDo},
     {"leaveChampionship", NothingToDo},
     {"activateQAChampionshipBattleRoyale", Activate("championship_battle_royale")},
     {"activateQAChampionshipFreeForAll", Activate("championship_ffa")},
     {"activateQAChampionshipBountyWar", Activate("bounty_war")}});
const OnBattleEnd kBookMatch([](Ledger& ledger, const BattleEnd& battle) {
  Book(ledger, battle.seating.stake, battle.Count("kills"), battle.Count("deaths"), battle.Place());
});
const OnDisconnect kForgetHearing(ForgetHearing);
// If he comes back at once, the server may not have noticed that he had gone.
const OnSignIn kForgetHearingOnReturn([](Ledger& ledger) {
  ForgetHearing(ledger.transaction, ledger.user.id);
});
// A player who leaves a match has played it.
const OnBattleLeft kBookLeaver([](Ledger& ledger, const Seating& seating) {
  // With no kills and no place the score is 0, but the match still takes up a slot of the round,
  // or burns the worst match if it was a retry.
  Book(ledger, seating.stake, 0, 0, 0);
});

}  // namespace
}  // namespace LocalServer
