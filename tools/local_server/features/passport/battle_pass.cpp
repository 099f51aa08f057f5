// The three battle passes. Each has seasons that follow each other; that of the points war pauses
// between them, as the war does. A battle moves all passes that run, and the daily missions of the
// honour pass are counted here.
#include "data/activity/pass_price.h"
#include "data/modes/mode_data.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/rewards/annexes.h"
#include "data/rewards/owned_tanks.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/economy/ledger.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/economy/wares.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/features/orders/payments.h"
#include "local_server/features/passport/pass_score.h"
#include "local_server/game_data/game_data.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pauses.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/records/game_data/document.h"

namespace LocalServer {
namespace {

using HandlerResponses::MilitaryMerit;
using Mission = Metagame::DailyMilitaryMeritMission;
using MissionType = HandlerResponses::IntegralMissionType;

// The target is a total score counted from the start of the season, and it also identifies the
// level: the lists of received rewards hold targets. Targets must therefore differ within a
// season, and changing one in the content makes a level that was already claimed wait again.
struct PassLevel {
  int target = 0;
  LocalAnnex rewards, extraRewards;
  FIELDS(target, rewards, extraRewards)
};

// Either pack opens the extra row, and the luxury pack may add levels too. Levels must be in
// ascending order of target, because OpenExtraTrack uses the number of reached levels as an index.
struct PassSeason {
  UniqueId eventId;  // The season's theme has the same.
  Def<PackItemData> seniorPack, luxuryPack;
  std::vector<PassLevel> levels;
  FIELDS(eventId, seniorPack, luxuryPack, levels)
};

struct PassTrack {
  // In a pause it is the next season, so the last one is settled at once.
  Period SeasonAt(DateTime now) const { return WithPauses(schedule).RunningOrNext(now); }
  // The index depends on how many seasons the list holds, so adding one can change which season a
  // running period shows.
  const PassSeason& Of(const Period& period) const { return seasons[period.Turn(seasons.size())]; }

  // Links the track to the player's record and to requests. TrackOf takes the first match, so it
  // must be unique.
  int category = 0;
  std::string letter;  // Brings what was not claimed in time.
  Schedule schedule;
  Def<ModeData> mode;  // If it is set, only battles of this mode count.
  // The battle reward is capped per day by battleLimit. The kill reward here is only published to
  // the client: MovePass scores kills by the mission of that type.
  int rewardPerBattle = 0, rewardPerKill = 0, rewardPerTower = 0, battleLimit = 0;
  float convertRate = 0, discount = 0;
  TimeSpan discountLasts;  // The extra track is cheaper for so long before the end.
  // With 0 the luxury pack opens the extra row and adds no levels.
  int luxuryAddLevel = 0;
  std::vector<Mission> missions;
  std::vector<PassSeason> seasons;
  FIELDS(category, letter, schedule, mode, rewardPerBattle, rewardPerKill, rewardPerTower,
         battleLimit, convertRate, discount, discountLasts, luxuryAddLevel, missions, seasons)
};

struct PassContent {
  static constexpr char kFile[] = "battle_pass.json";
  std::vector<PassTrack> tracks;
  FIELDS(tracks)
};

// One for each track the player has touched. A new season replaces the record, while the other
// fields outlive it.
struct HeldPass {
  MilitaryMerit record;
  int daysAhead = 0;  // A tester may skip some days.
  // Set by GetMilitaryMerit alone. The initial -1 makes a purchase of levels fail until the client
  // has fetched the pass.
  int known = -1;     // The client was last told of it, and names prices by it.
  // What was reached in an ended season and not claimed. The next letter brings it.
  std::vector<HandlerResponses::Email::Annex> owed;
  FIELDS(record, daysAhead, known, owed)
};

struct Passes {
  static constexpr char kKey[] = "battlePasses";
  // PassOf returns references into this vector, and its first call for another track may insert
  // and move the elements. Finish with one pass before asking for the next.
  std::vector<HeldPass> held;
  FIELDS(held)
};

const PassTrack& TrackOf(int category) {
  const auto& tracks = ContentOf<PassContent>().tracks;
  const auto track = std::ranges::find(tracks, category, &PassTrack::category);
  if (track == tracks.end()) throw Refusal{"there is no such pass"};
  return *track;
}

const PassSeason& SeasonOf(const PassTrack& track, const MilitaryMerit& pass) {
  // Goes by the round in the record and not by the clock, so SettleSeason can still look up a
  // season that has ended.
  return track.Of(WithPauses(track.schedule).Numbered(pass.round));
}

// The levels whose reward waits, for one of the two rows.
std::vector<const PassLevel*> Waiting(const PassSeason& season, const MilitaryMerit& pass,
                                      bool extra) {
  std::vector<const PassLevel*> waiting;
  // Until the extra row is open, nothing waits in it, however high the score is.
  if (extra && !pass.hasExtraRewards) return waiting;
  const std::vector<int>& received = extra ? pass.receivedExtraRewards : pass.receivedRewards;
  // With targets 100, 200 and 300, a score of 250 and 100 already received, only the level of 200
  // waits. The pointers lead into the content, not into the player's state.
  for (const PassLevel& level : season.levels)
    if (level.target <= pass.totalScores && std::ranges::count(received, level.target) == 0)
      waiting.push_back(&level);
  return waiting;
}

auto IsOwnedBy(const Ledger& ledger) {
  // The returned test holds a reference to the ledger, so use it only while that ledger lives.
  return [&ledger](const Def<TankData>& tank) { return ledger.Tank(IdOf(tank)) != nullptr; };
}

void SettleSeason(Ledger& ledger, const PassTrack& track, HeldPass& pass) {
  // A record that was just inserted has no start date, and so no season to settle.
  if (!pass.record.startDate.IsSet()) return;
  const PassSeason& season = SeasonOf(track, pass.record);
  for (const bool extra : {false, true})
    for (const PassLevel* level : Waiting(season, pass.record, extra)) {
      // A copy, since the content serves all players and must not take on what one of them owns.
      // Ownership is judged at settling, not when the letter is opened.
      LocalAnnex rewards = extra ? level->extraRewards : level->rewards;
      Utils::PayForOwnedTanks(rewards, IsOwnedBy(ledger));
      pass.owed.push_back(AnnexOf(rewards));
    }
}

// Nothing is earned before the season begins.
void Advance(const Ledger& ledger, MilitaryMerit& pass, int score) {
  // The score is dropped, not kept for later.
  if (ledger.now < pass.startDate) return;
  Ledger::Add(pass.totalScores, score);
  Ledger::Add(pass.dailyScore, score);
}

// The player's record of the running season, or of the next one in a pause, and of the day.
HeldPass& PassOf(Ledger& ledger, const PassTrack& track) {
  auto& held = ledger.State<Passes>().held;
  auto pass = std::ranges::find(held, track.category,
                                [](const HeldPass& each) { return each.record.category; });
  // Only the category is set. The missing start date then makes the code below fill in the season
  // without settling an earlier one.
  if (pass == held.end()) pass = held.insert(held.end(), {{.category = track.category}});
  MilitaryMerit& record = pass->record;
  const TimeSpan ahead = Days(pass->daysAhead);
  // A tester's skipped days move the moment at which the season is looked up, not the clock of the
  // ledger.
  const Period period = track.SeasonAt(ledger.now + ahead);
  if (!record.startDate.IsSet() || record.round != period.number) {
    // Must come before the record is overwritten, because it reads the old round, score and
    // received lists.
    SettleSeason(ledger, track, *pass);
    // The fields not named here start afresh, among them the score, both received lists and the
    // extra row. The dates are moved back by the skipped days to fit the real clock: on day 10
    // with 5 days skipped, a season of days 14 to 44 is stored as 9 to 39.
    record = {.round = static_cast<int>(period.number),
              .category = track.category,
              .eventId = track.Of(period).eventId,
              .startDate = period.start - ahead,
              .endDate = period.end - ahead};
  }
  // A record untouched for several days is reset just once, since the new reset time is the end of
  // the current day.
  if (ledger.now >= record.dailyResetTime) {
    record.dailyResetTime = kDaily.Latest(ledger.now).end;
    record.dailyLimit = {};
    record.dailyScore = 0;
  }
  // Worked out anew at each call. If the discount lasts 3 days, a season ending in 2 days has it
  // and one ending in 5 days has 0.
  record.discount = record.endDate - ledger.now <= track.discountLasts ? track.discount : 0;
  return *pass;
}

// Adds as much as the day's limit allows.
void AddLimited(const Ledger& ledger, MilitaryMerit& pass, int& today, int score, int limit) {
  // With a limit of 100, 80 already earned and a score of 30, this adds 20. A negative score is
  // raised to 0 first, because std::clamp requires that its lower bound not exceed the upper one.
  const int added = std::clamp(limit - today, 0, std::max(score, 0));
  today += added;
  Advance(ledger, pass, added);
}

const Mission* MissionOf(const PassTrack& track, MissionType type) {
  const auto mission = std::ranges::find(track.missions, type, &Mission::Type);
  // Null means that this track has no such mission, and the callers then count nothing.
  return mission == track.missions.end() ? nullptr : &*mission;
}

// VIPs earn more on every pass.
int Raised(const Ledger& ledger, int score) {
  // Without VIP the factor is 1, and a multiplier below 1 is lifted to 1, so the score is not
  // lowered: 20 points at 1.25 become 25, and at 0.5 they stay 20.
  const float bonus = ledger.Vip() ? ledger.Vip()->PassportRewardsMultiplier() : 1;
  return RoundToInt(score * std::max(bonus, 1.0f));
}

// Moves a mission that counts up to its target, and pays when it gets there.
void CountTowards(Ledger& ledger, const PassTrack& track, MissionType type, int& today,
                  int amount) {
  const Mission* mission = MissionOf(track, type);
  // A counter at its target has been paid already, so the mission pays once a day. With a target
  // of 3, a count of 2 and an amount of 2, the count becomes 4 and pays, and the next call stops
  // here.
  if (!mission || amount <= 0 || today >= mission->targetVal) return;
  Ledger::Add(today, amount);
  // The counter lies in the record that PassOf returns here. The caller has already called PassOf
  // for this track, so the record is neither moved nor reset in between.
  if (today >= mission->targetVal)
    Advance(ledger, PassOf(ledger, track).record, Raised(ledger, mission->rewardScore));
}

void MovePass(Ledger& ledger, const PassTrack& track, const BattleEnd& battle) {
  // Modes are compared by address, so both must be the same object of the catalogue.
  if (track.mode && track.mode.get() != &battle.mode) return;
  // PassOf settles the season and resets the day first, so the counters below belong to today.
  MilitaryMerit& pass = PassOf(ledger, track).record;
  Metagame::DailyLimit& today = pass.dailyLimit;
  const auto raised = [&](int score) { return Raised(ledger, score); };
  // Paid for a lost battle too. The VIP factor is applied before the limit, so VIPs reach the same
  // limit sooner.
  AddLimited(ledger, pass, today.battle, raised(track.rewardPerBattle), track.battleLimit);
  if (const Mission* kills = MissionOf(track, MissionType::kills))
    AddLimited(ledger, pass, today.kills, raised(kills->rewardScore * battle.Count("kills")),
               kills->dailyLimit);
  if (const Mission* win = MissionOf(track, MissionType::win); win && battle.Won())
    AddLimited(ledger, pass, today.win, raised(win->rewardScore), win->dailyLimit);

  // A mission without listed modes accepts any mode. The result is passed on as an amount of 1 or
  // 0, and CountTowards ignores 0.
  const auto isMode = [&](MissionType type) {
    const Mission* mission = MissionOf(track, type);
    return mission && (mission->targetVals.empty() ||
                       std::ranges::count(mission->targetVals, battle.mode.UniqueId()) > 0);
  };
  CountTowards(ledger, track, MissionType::battleMode, today.battleMode,
               isMode(MissionType::battleMode));
  CountTowards(ledger, track, MissionType::battleModeWin, today.battleModeWin,
               isMode(MissionType::battleModeWin) && battle.Won());
  CountTowards(ledger, track, MissionType::powerupsUsed, today.powerupsUsedrecord,
               battle.Count("commonPowerupsUsed") + battle.Count("rarePowerupsUsed") +
                   battle.Count("epicPowerupsUsed"));
  CountTowards(ledger, track, MissionType::hitsAtEnemyRear, today.hitsAtEnemyRearrecord,
               battle.Count("hitsAtEnemyRear"));
  // A combo does not add up over battles.
  const Mission* combo = MissionOf(track, MissionType::maxComboMultiplier);
  // A battle that reaches the combo adds the whole target at once, and a lesser one adds nothing.
  // With a target of 5, combos of 3 and 4 leave the count at 0, and a combo of 5 completes the
  // mission.
  if (combo && battle.Count("maxComboMultiplier") >= combo->targetVal)
    CountTowards(ledger, track, MissionType::maxComboMultiplier, today.maxComboMultiplier,
                 combo->targetVal);
}

// What was reached in an ended season and not claimed comes by mail, where the player sees it all.
void SendEndedSeasons(Ledger& ledger) {
  for (const PassTrack& track : ContentOf<PassContent>().tracks) {
    // PassOf may itself settle a season that has just ended, so its rewards go into this letter.
    // The exchange empties the list, which keeps the same rewards out of the next letter.
    const auto owed = std::exchange(PassOf(ledger, track).owed, {});
    HandlerResponses::Email::Annex all;
    // All levels of a track go into one letter, even if they come from several seasons.
    for (const auto& annex : owed) Utils::EmailAnnexMerge(all, annex);
    if (!owed.empty()) SendLetter(ledger, track.letter, std::move(all), "passPaid");
  }
}

Json GetMilitaryMerit(Ledger& ledger, const Json& body) {
  SendEndedSeasons(ledger);
  const PassTrack& track = TrackOf(body["category"].AsInt());
  HeldPass& pass = PassOf(ledger, track);
  // Remembers the round that this answer shows. ConvertMilitaryMerit sells levels only while it is
  // still the current one.
  pass.known = pass.record.round;
  return Json::Object{{"militaryMerit", WriteJson(pass.record)}};
}

// Pays everything that waits. Single levels are not claimed.
Json ClaimMilitaryMerit(Ledger& ledger, const Json& body) {
  const PassTrack& track = TrackOf(body["category"].AsInt());
  MilitaryMerit& pass = PassOf(ledger, track).record;
  const PassSeason& season = SeasonOf(track, pass);
  HandlerResponses::MilitaryMeritResult result;
  for (const bool extra : {false, true}) {
    auto& claimed = extra ? result.currentreceivedExtraRewards : result.currentReceivedRewards;
    // Waiting returns a list of its own, so adding to the received targets inside the loop does
    // not disturb it.
    for (const PassLevel* level : Waiting(season, pass, extra)) {
      claimed.push_back(level->target);
      (extra ? pass.receivedExtraRewards : pass.receivedRewards).push_back(level->target);
      const LocalAnnex& rewards = extra ? level->extraRewards : level->rewards;
      // Must come before the grant, since a tank granted first would look like one that the player
      // had already.
      PayForOwnedTanks(ledger, rewards);
      ledger.Grant(rewards);
    }
  }
  if (result.currentReceivedRewards.empty() && result.currentreceivedExtraRewards.empty())
    throw Refusal{"nothing to claim"};
  // Copied after the loops, so the client sees the new received lists.
  result.militaryMerit = pass;
  result.chestRewards.chestRewards = ledger.receipt.chestRewards;
  return WriteJson(result);
}

Json ConvertMilitaryMerit(Ledger& ledger, const Json& body) {
  const PassTrack& track = TrackOf(body["category"].AsInt());
  HeldPass& held = PassOf(ledger, track);
  // PassOf may just have begun a new season, whose levels and prices the client has not seen.
  if (held.known != held.record.round) throw Refusal{"a new season has begun"};
  MilitaryMerit& pass = held.record;
  const int target = body["target"].AsInt();
  const PassSeason& season = SeasonOf(track, pass);
  // The target must be exactly that of a level and above the present score, so the price covers at
  // least one point.
  if (target <= pass.totalScores || !std::ranges::count(season.levels, target, &PassLevel::target))
    throw Refusal{"there is no such level to buy"};
  // Only the missing points are paid for: from 250 to a level of 400 that is 150 points. The price
  // needs the old score, so the score is set afterwards. Bought points do not enter dailyScore.
  Ledger::Take(ledger.user.hardCurrency,
               User::PriceOfPassScore(track.convertRate, target - pass.totalScores));
  pass.totalScores = target;
  return Json::Object{{"militaryMerit", WriteJson(pass)}};
}

// For testers: so many points more, or so many days later.
Json AddScore(Ledger& ledger, const Json& body) {
  MilitaryMerit& pass = PassOf(ledger, TrackOf(body["category"].AsInt())).record;
  Advance(ledger, pass, std::max(body["score"].AsInt(), 0));
  return Json::Object{{"militaryMerit", WriteJson(pass)}};
}

Json SkipDays(Ledger& ledger, const Json& body) {
  const PassTrack& track = TrackOf(body["category"].AsInt());
  HeldPass& pass = PassOf(ledger, track);
  // The bounds hold for one request. Repeated requests add up in daysAhead.
  const int days = std::clamp(body["days"].AsInt(), 0, 365);
  pass.daysAhead += days;
  // While the round stays the same, PassOf does not work out the dates again, so they are moved
  // here along with daysAhead. The last PassOf then changes the season if the skip passed its end,
  // and resets the day if the reset time has gone by.
  for (DateTime* date : {&pass.record.startDate, &pass.record.endDate, &pass.record.dailyResetTime})
    *date = *date - Days(days);
  return Json::Object{{"militaryMerit", WriteJson(PassOf(ledger, track).record)}};
}

bool OpensExtraTrack(const PassTrack& track, const PackItemData& pack) {
  // Looks through all seasons of the track and not just the running one, so a pack ordered in an
  // earlier season is still recognised.
  return std::ranges::any_of(track.seasons, [&](const PassSeason& season) {
    return season.luxuryPack.get() == &pack || season.seniorPack.get() == &pack;
  });
}

void RefuseOpenTrack(Ledger& ledger, const PackItemData& pack, bool& refused) {
  for (const PassTrack& track : ContentOf<PassContent>().tracks)
    refused |= OpensExtraTrack(track, pack) && PassOf(ledger, track).record.hasExtraRewards;
}

// A pack always opens the extra track of the season that runs, even if it was ordered in the last.
// In a pause it opens that of the next season.
void OpenExtraTrack(Ledger& ledger, const PackItemData& pack) {
  // The search ends at the first season that has the pack, so a pack shared by several seasons or
  // tracks is applied once.
  for (const PassTrack& track : ContentOf<PassContent>().tracks) {
    for (const PassSeason& season : track.seasons) {
      const bool luxury = season.luxuryPack.get() == &pack;
      if (!luxury && season.seniorPack.get() != &pack) continue;
      MilitaryMerit& pass = PassOf(ledger, track).record;
      pass.hasExtraRewards = true;
      if (!luxury || track.luxuryAddLevel == 0) return;
      const auto& levels = SeasonOf(track, pass).levels;
      // The count serves as an index below, which holds only for ascending targets.
      const int reached = static_cast<int>(std::ranges::count_if(
          levels, [&](const PassLevel& level) { return level.target <= pass.totalScores; }));
      // Levels past the last one are not added. If all are reached, last equals reached and the
      // score stays as it is.
      const int last = std::min<int>(reached + track.luxuryAddLevel, std::ssize(levels));
      // The points of the level that he is on stay his.
      const int from = reached > 0 ? levels[reached - 1].target : 0;
      // With targets 100, 200, 300 and 400, a score of 250 and 2 added levels, this adds 400 - 200
      // and gives 450, so the 50 points above level 2 remain. Advance is not used, so it also
      // works before the season begins.
      if (last > reached) pass.totalScores += levels[last - 1].target - from;
      return;
    }
  }
}

bool BringsTickets(const PassLevel& level) {
  const auto holds = [](const LocalAnnex& rewards) {
    return std::ranges::any_of(rewards.tokens, [](const TokenItemReward& reward) {
      return static_cast<bool>(reward.tankTokenData.As<RaffleTicketsData>());
    });
  };
  // A ticket in either row is enough, even if the player has not opened the extra one.
  return holds(level.rewards) || holds(level.extraRewards);
}

Metagame::MilitaryMerit SeasonDocument(const PassTrack& track, const Period& period) {
  const PassSeason& season = track.Of(period);
  return {.round = static_cast<int>(period.number),
          .category = track.category,
          .enabled = true,
          .eventId = season.eventId,
          .rewardPerBattle = track.rewardPerBattle,
          .rewardPerKill = track.rewardPerKill,
          .rewardPerTower = track.rewardPerTower,
          .convertRate = track.convertRate,
          .seniorPackId = IdOf(season.seniorPack),
          .luxuryPackId = IdOf(season.luxuryPack),
          .luxuryAddLevel = track.luxuryAddLevel,
          .hasRaffleTicket = std::ranges::any_of(season.levels, BringsTickets),
          .contents = ConvertAll(season.levels,
                                 [](const PassLevel& level) {
                                   return Metagame::MilitaryMeritContent{
                                       level.target, AnnexOf(level.rewards),
                                       AnnexOf(level.extraRewards)};
                                 }),
          .mission = track.missions};
}

// A client gets this at a connect, so it also learns the season that comes next.
void PublishSeasons(Metagame::Document& document, DateTime now) {
  auto& seasons = document.militaryMerit.emplace();
  for (const PassTrack& track : ContentOf<PassContent>().tracks) {
    const Schedule schedule = WithPauses(track.schedule);
    // Uses the time given for the document, without the days that a single tester has skipped.
    for (const Period& period : {schedule.Latest(now), schedule.Next(now)})
      seasons.push_back(SeasonDocument(track, period));
  }
}

// A ready-made player has played through a part of each running season, and has claimed the first
// levels.
void PlaySeason(Ledger& ledger, const PassTrack& track, int levels, int claimed) {
  MilitaryMerit& pass = PassOf(ledger, track).record;
  if (ledger.now < pass.startDate) return;
  const auto& all = SeasonOf(track, pass).levels;
  // at() throws if the season has fewer levels than asked for. Since the callers claim no more
  // than they play, the plain index below stays in range.
  pass.totalScores = all.at(levels - 1).target + 45;
  for (int level = 0; level < claimed; ++level) pass.receivedRewards.push_back(all[level].target);
  // The extra row is marked as claimed only if it is open already.
  if (pass.hasExtraRewards) pass.receivedExtraRewards = pass.receivedRewards;
}

const Routes kPassRoutes("metagame.metagameHandler",
                         {{"getMilitaryMerit", Booked(GetMilitaryMerit)},
                          {"claimMilitaryMerit", Booked(ClaimMilitaryMerit)},
                          {"convertMilitaryMerit", Booked(ConvertMilitaryMerit)},
                          {"upadteMilitaryMerit", ForTesters(Booked(AddScore))},
                          {"offsetMilitaryMerit", ForTesters(Booked(SkipDays))}});
const OnGameData kPublishSeasons(PublishSeasons);
const OnPaymentReported kOpenOnceForMoney(RefuseOpenTrack);
const OnPackWanted kOpenOnceForPoints(RefuseOpenTrack);
const OnPackSold kOpenExtraTrack(OpenExtraTrack);
const OnSignIn kSendEndedSeasons(SendEndedSeasons);
const OnBattleEnd kMovePasses([](Ledger& ledger, const BattleEnd& battle) {
  // A battle is offered to each track, and MovePass leaves out those tied to another mode.
  for (const PassTrack& track : ContentOf<PassContent>().tracks) MovePass(ledger, track, battle);
});
const OnCommanderTrained kMoveForCommander([](Ledger& ledger) {
  // PassOf runs while the arguments are made, so the counter is reset for a new day before it is
  // raised.
  for (const PassTrack& track : ContentOf<PassContent>().tracks)
    CountTowards(ledger, track, MissionType::commanderUpgrade,
                 PassOf(ledger, track).record.dailyLimit.commanderUpgraderecord, 1);
});
const OnVeteran kVeteranPasses([](Ledger& ledger) {
  // Set before PlaySeason, which fills the extra row's received list only if the row is open.
  PassOf(ledger, TrackOf(1)).record.hasExtraRewards = true;
  PlaySeason(ledger, TrackOf(0), 9, 6);
  PlaySeason(ledger, TrackOf(1), 7, 5);
  PlaySeason(ledger, TrackOf(2), 3, 3);
});

}  // namespace

void AddPassScore(Ledger& ledger, int score, int category) {
  MilitaryMerit& pass = PassOf(ledger, TrackOf(category)).record;
  // Counted for the day but not limited, and the VIP factor is not applied here. A caller who
  // wants either must see to it first.
  Ledger::Add(pass.dailyLimit.mission, score);
  Advance(ledger, pass, score);
}

void AddTowerScore(Ledger& ledger) {
  // Tracks without a tower reward are skipped, so their records are not even created here.
  for (const PassTrack& track : ContentOf<PassContent>().tracks)
    if (track.rewardPerTower > 0)
      Advance(ledger, PassOf(ledger, track).record, track.rewardPerTower);
}

}  // namespace LocalServer
