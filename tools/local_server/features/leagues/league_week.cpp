// The end of a league's week: it pays the places, moves the player between the leagues, and starts
// the next week. The player's next sign-in settles it, so he learns of it all from his record.
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/competitions/position_rewards.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "engine/base/strings.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/ledger.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/game_data/sections.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

// A break from battles costs one league, however long it lasts, and whether or not the player looks
// in meanwhile.
struct LastFight {
  static constexpr char kKey[] = "leagueLastFight";
  int64_t week = -1;
  bool hasCost = false;
  FIELDS(week, hasCost)
};

void NoteFight(Ledger& ledger) {
  ledger.State<LastFight>() = {.week = LeagueWeek(ledger.now).number};
}

// Whether the break costs a league in the week that begins now. It does so once.
bool TakesLeague(LastFight& last, int64_t week) {
  const bool wholeWeekAway = week - last.week > 1;
  return wholeWeekAway && !std::exchange(last.hasCost, true);
}

int64_t ScoreIn(const Ledger& ledger) {
  return ParseNumber<int64_t>(ledger.user.leagueScore).value_or(0);
}

void AddChests(LocalAnnex& letter, const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    if (const Def<ChestData> chest = Catalogue::Current().chests.Get(UniqueId::ParseOrEmpty(id)))
      letter.chests.push_back(chest);
  }
}

// The chests come by mail, so that the player opens them himself. All else is paid at once.
void PayLeaguePlace(Ledger& ledger, UniqueId league, int place, LocalAnnex& letter) {
  for (const Def<LeagueStepRewardData>& table : Catalogue::Current().leagueStepRewards) {
    if (IdOf(table->LeagueData()) != league) continue;
    const LeagueStepRewardData::Step* step = table->GetLeagueStepReward(place);
    if (!step) return;
    Ledger::Add(ledger.user.softCurrency, step->softCurrency);
    Ledger::Add(ledger.user.techTreePoints, step->techTreePoints);
    return AddChests(letter, step->chests);
  }
}

void PayWeeklyPlace(Ledger& ledger, int place, LocalAnnex& letter) {
  for (const Def<TournamentRewardData>& reward : Catalogue::Current().tournamentRewards) {
    if (place < reward->FromPosition() || place > reward->ToPosition()) continue;
    Ledger::Add(ledger.user.hardCurrency, reward->HCReward());
    Ledger::Add(ledger.user.softCurrency, reward->SCReward());
    if (reward->ScoreReward() > 0) GrantScore(ledger, reward->ScoreReward());
    return AddChests(letter, reward->Chests());
  }
}

// The medal of the place is worn for a week. One that is kept also comes with any better place.
void AwardMedals(Ledger& ledger, int place) {
  std::vector<UniqueId>& medals = ledger.user.medals;
  for (const Def<TournamentRewardData>& reward : Catalogue::Current().tournamentRewards) {
    const Def<MedalData>& medal = reward->Medal();
    if (!medal || place > reward->ToPosition()) continue;
    if (medal->ResetByLeague() && place < reward->FromPosition()) continue;
    if (!std::ranges::count(medals, medal->UniqueId())) medals.push_back(medal->UniqueId());
  }
}

// A week's medals are worn until the next week ends.
void ReturnMedals(Ledger& ledger) {
  std::erase_if(ledger.user.medals, [](UniqueId id) {
    const Def<MedalData> medal = Catalogue::Current().medals.Get(id);
    return medal && medal->ResetByLeague();
  });
}

// Up to the league whose score has been reached, and one down after a break.
Def<LeagueData> NextLeague(UniqueId league, int64_t score, bool hadBreak) {
  const auto& leagues = Catalogue::Current().leagues;
  int next = std::max(leagues.IndexOf(leagues.Get(league, leagues[0])), 0);
  while (next + 1 < leagues.Count() && leagues[next + 1]->LevelScore() <= score) ++next;
  return leagues[std::max(next - hadBreak, 0)];
}

// Ends the player's last week. `now` is the one that he has come back in.
void EndWeek(Ledger& ledger, const Period& ended, const Period& now) {
  HandlerResponses::UserProfile& user = ledger.user;
  Transaction& transaction = ledger.transaction;
  const UniqueId league = user.leagueId;
  const int score = WeekScoreOf(transaction, user.id, ended);
  const WeekResult result{
      .week = ended.number,
      .league = league,
      .score = score,
      .leagueScore = static_cast<int>(ScoreIn(ledger)),
      .place = PlaceIn(WeeklyRanking(transaction, ended), user.id),
      .leaguePlace = PlaceIn(LeagueRanking(transaction, league, ended), user.id)};

  ReturnMedals(ledger);
  LocalAnnex letter;
  if (result.leaguePlace > 0) PayLeaguePlace(ledger, league, result.leaguePlace, letter);
  if (result.place > 0) {
    PayWeeklyPlace(ledger, result.place, letter);
    AwardMedals(ledger, result.place);
  }
  if (!letter.chests.empty()) SendLetter(ledger, "weekChests", AnnexOf(letter));
  ledger.State<WeekResult>() = result;
  // A week without battles has nothing to tell beside others.
  std::vector<WeekResult>& unread = ledger.State<UnreadWeeks>().results;
  std::erase_if(unread, [](const WeekResult& week) { return week.score == 0; });
  if (score > 0 || unread.empty()) unread.push_back(result);
  // Records that are older than the note of the last fight only have the score.
  LastFight& fight = ledger.State<LastFight>();
  if (score > 0 && fight.week < ended.number) fight = {.week = ended.number};
  user.leagueId = IdOf(NextLeague(league, ScoreIn(ledger), TakesLeague(fight, now.number)));
}

void SettleLeagueWeek(Ledger& ledger) {
  HandlerResponses::UserProfile& user = ledger.user;
  const auto& leagues = Catalogue::Current().leagues;
  if (leagues.Count() == 0) return;
  const Period week = LeagueWeek(ledger.now);
  const int64_t known = WeekOfSubLeague(user.subLeague);
  if (known != week.number) {
    if (known >= 0 && known < week.number) EndWeek(ledger, LeagueWeeks().Numbered(known), week);
    const int floor = leagues.Get(user.leagueId, leagues[0])->LevelScore();
    // A new player keeps what he has scored before his first week was noted.
    if (known >= 0 || ScoreIn(ledger) < floor) user.leagueScore = std::to_string(floor);
    user.subLeague = SubLeagueKey(user.leagueId, week);
  }
  if (const auto& unread = ledger.State<UnreadWeeks>().results; !unread.empty()) {
    user.previousLeague = unread.front().league;
    user.previousSubLeague =
        SubLeagueKey(unread.front().league, LeagueWeeks().Numbered(unread.front().week));
  }
  user.nextLeagueReset = week.end;
}

void AddGlobalRank(Ledger& ledger, Json& answer) {
  const int place = PlaceIn(GlobalRanking(ledger.transaction), ledger.user.id);
  if (place > 0) answer.Member("user").Set("globalRank", place);
}

const OnSignIn kSettleLeagueWeek(SettleLeagueWeek);
// Some modes bring no score, but their battles count as well.
const OnBattleEnd kNoteFight([](Ledger& ledger, const BattleEnd&) { NoteFight(ledger); });
const OnBattleLeft kNoteLeftFight([](Ledger& ledger, const Seating&) { NoteFight(ledger); });
const OnUserAnswer kAddGlobalRank(AddGlobalRank);

}  // namespace
}  // namespace LocalServer
