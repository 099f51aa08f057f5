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

// Up to the league whose score has been reached. A week without a battle leads one league down.
Def<LeagueData> NextLeague(UniqueId league, int64_t score, bool played) {
  const auto& leagues = Catalogue::Current().leagues;
  const int now = std::max(leagues.IndexOf(leagues.Get(league, leagues[0])), 0);
  if (!played) return leagues[std::max(now - 1, 0)];
  int next = now;
  while (next + 1 < leagues.Count() && leagues[next + 1]->LevelScore() <= score) ++next;
  return leagues[next];
}

void EndWeek(Ledger& ledger, const Period& ended) {
  HandlerResponses::UserProfile& user = ledger.user;
  Transaction& transaction = ledger.transaction;
  const UniqueId league = user.leagueId;
  WeekResult& result = ledger.State<WeekResult>();
  const int score = WeekScoreOf(transaction, user.id, ended);
  result = {.week = ended.number,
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
  user.previousLeague = league;
  user.previousSubLeague = user.subLeague;
  user.leagueId = IdOf(NextLeague(league, ScoreIn(ledger), score > 0));
}

void SettleLeagueWeek(Ledger& ledger) {
  HandlerResponses::UserProfile& user = ledger.user;
  const auto& leagues = Catalogue::Current().leagues;
  if (leagues.Count() == 0) return;
  const Period week = LeagueWeek(ledger.now);
  const int64_t known = WeekOfSubLeague(user.subLeague);
  if (known != week.number) {
    if (known >= 0 && known < week.number) EndWeek(ledger, LeagueWeeks().Numbered(known));
    const int floor = leagues.Get(user.leagueId, leagues[0])->LevelScore();
    // A new player keeps what he has scored before his first week was noted.
    if (known >= 0 || ScoreIn(ledger) < floor) user.leagueScore = std::to_string(floor);
    user.subLeague = SubLeagueKey(user.leagueId, week);
  }
  user.nextLeagueReset = week.end;
}

void AddGlobalRank(Ledger& ledger, Json& answer) {
  const int place = PlaceIn(GlobalRanking(ledger.transaction), ledger.user.id);
  if (place > 0) answer.Member("user").Set("globalRank", place);
}

const OnSignIn kSettleLeagueWeek(SettleLeagueWeek);
const OnUserAnswer kAddGlobalRank(AddGlobalRank);

}  // namespace
}  // namespace LocalServer
