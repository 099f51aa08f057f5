// The clan's mission of the week: all members' kills, or their victories, add up until the weekend.
// Then each who has contributed may claim the reward of the level that was reached.
#include "local_server/features/clans/weekly_mission.h"

#include "data/catalogue.h"
#include "data/missions/clan_mission_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/features/clans/clans.h"
#include "local_server/features/mail/mailbox.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using HandlerResponses::ClanContribution;
using HandlerResponses::ClanMissions;
using HandlerResponses::ClanMissionState;
using HandlerResponses::FullClanMission;

// A made-up member brings this share of the first level's target each day.
constexpr double kShareOfMate = 0.09;

// Battles add to a count per player, kept for each clan together with the number of its week and
// the list of those who have claimed. Access to that state goes through WeeklyOf, which notices a
// new week, mails what was left unclaimed and starts again from nothing, so no timer is needed.
// Told turns the stored counts into the answer for one player, with the progress summed afresh
// each time. Made-up members have no stored count: theirs is worked out from the clock.
struct WeeklyMission {
  static constexpr char kKey[] = "clanWeeklyMission";
  int64_t edition = -1;
  IdMap<int> done;
  std::vector<UniqueId> claimed;
  FIELDS(edition, done, claimed)
};

// Null when the catalogue has no missions. CountForWeek tests the pointer, and WeeklyClanMission
// tests the list before it goes on to Told, which dereferences the mission.
Def<ClanMissionData> MissionOfWeek(const Period& week) {
  const auto& missions = Catalogue::Current().clanMissions;
  return missions.empty() ? nullptr : missions[week.Turn(missions.size())];
}

// The weekday counts from 1 and the week's first day is day 1, hence the minus one: weekday 6
// gives the moment five days after the start. Work ends and claiming begins at this same moment.
DateTime EndOfWork(const Period& week, const ClanMissionData& mission) {
  return week.start.AddDays(mission.BeginClaimIsoWeekday() - 1);
}

// What made-up members have done since they joined follows from the time.
int ContributionOf(const WeeklyMission& weekly, const ClanMember& member, DateTime now) {
  // For a real member only the stored count matters. The week's number is taken from the state,
  // not from the clock, so that a week that is over can still be worked out.
  if (!IsMadeUp(member.player)) return weekly.done.ValueOr(member.player);
  const Period week = kWeekly.Numbered(weekly.edition);
  const Def<ClanMissionData> mission = MissionOfWeek(week);
  // The time runs from the start of the week or from the joining, whichever is later, and stops
  // when the work ends. Afterwards the contribution no longer grows.
  const TimeSpan time =
      std::min(now, EndOfWork(week, *mission)) - std::max(week.start, member.joined);
  // Who joined after the end of work gets a negative time here, which must not lower the clan's
  // progress.
  const double days = std::max(time.TotalHours() / 24, 0.0);
  // The strength follows from the id, so it stays the same at every call. It goes from 0.4 to
  // about 1.64: a remainder of 50 gives 0.4 + 0.625 = 1.025. The cast to unsigned keeps the
  // remainder from being negative.
  const double strength =
      0.4 + static_cast<double>(static_cast<uint32_t>(member.player.GetHashCode()) % 100) / 80;
  // With a first target of 1000, strength 1.025 and three days, 1000 * 0.09 * 1.025 * 3 = 276.75,
  // cut to 276.
  return static_cast<int>(mission->CreateItem()->GetLevelTarget(0) * kShareOfMate * strength *
                          days);
}

// The week told of is that of the state, which may be over already: SendGemsLeft relies on this. A
// mission must exist for it.
ClanMissions Told(const Clan& clan, const WeeklyMission& weekly, UniqueId player, DateTime now) {
  const Period week = kWeekly.Numbered(weekly.edition);
  const Def<ClanMissionData> mission = MissionOfWeek(week);
  int progress = 0;
  // Only present members are summed. The count of one who has left stays in the state but no
  // longer adds to the progress.
  for (const ClanMember& member : clan.members) progress += ContributionOf(weekly, member, now);
  ClanMissions told{.mission = ClanMissionState{IdOf(mission), progress},
                    .claimed = std::ranges::count(weekly.claimed, player) > 0,
                    .ownContribution = weekly.done.ValueOr(player),
                    .lastUpdate = week.start};
  // This comes last because the mission item reads its level from the answer filled in above. The
  // clan must have reached a level, and the player must have done something himself.
  told.canClaim = !told.claimed && told.ownContribution > 0 && now >= EndOfWork(week, *mission) &&
                  mission->CreateItem(told)->Level() > 0;
  return told;
}

// Needs an answer with a mission in it, as Told gives. The item is built with the clan's progress,
// so the reward is that of the level reached.
int GemsFor(const ClanMissions& told) {
  return Catalogue::Current()
      .clanMissions.Get(told.mission->missionId)
      ->CreateItem(told)
      ->GetReward();
}

// The gems that a member could have claimed in a week that is over come by mail.
void SendGemsLeft(Transaction& transaction, const Clan& clan, const WeeklyMission& ended) {
  for (const ClanMember& member : clan.members) {
    // Made-up members get no letter, though Told still counts their work in the progress.
    if (IsMadeUp(member.player)) continue;
    const ClanMissions told = Told(clan, ended, member.player, transaction.now);
    // Drops those who have claimed in time, those who did nothing, and the whole clan if it
    // reached no level.
    if (!told.canClaim) continue;
    LocalAnnex gems;
    gems.hardCurrency = GemsFor(told);
    SendGiftsLeft(transaction.LedgerOf(member.player), {gems}, "clanWeeklyLeft", "clanWeek");
  }
}

// The reference leads into the stored state, so callers may write through it.
WeeklyMission& WeeklyOf(Transaction& transaction, const Clan& clan) {
  WeeklyMission& weekly = transaction.State<WeeklyMission>(clan.id);
  const int64_t week = kWeekly.Latest(transaction.now).number;
  if (weekly.edition == week) return weekly;
  // The letters must go out before the reset below, which wipes the counts and claims they are
  // worked out from. An edition of -1 marks a clan without any week yet, so there is nothing to
  // settle.
  if (weekly.edition >= 0) SendGemsLeft(transaction, clan, weekly);
  return weekly = {week};
}

ClanMissions WeekOf(Ledger& ledger, const Clan& clan) {
  return Told(clan, WeeklyOf(ledger.transaction, clan), ledger.user.id, ledger.now);
}

// Keyed by public ids, unlike the stored counts, which are keyed by the player's own id.
IdMap<int> ContributionsOf(Transaction& transaction, const Clan& clan) {
  IdMap<int> contributions;
  for (const ClanMember& member : clan.members)
    contributions[transaction.PublicIdOf(member.player)] =
        ContributionOf(WeeklyOf(transaction, clan), member, transaction.now);
  return contributions;
}

Json GetFullClanMission(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  FullClanMission answer;
  if (!ledger.user.clanId.IsEmpty()) {
    answer.clanMission = WeeklyClanMission(ledger);
    answer.contributions = ContributionsOf(call, OwnClan(ledger));
  }
  return WriteJson(answer);
}

Json GetClanMissionContributions(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  ClanContribution answer;
  if (!ledger.user.clanId.IsEmpty()) answer.contributions = ContributionsOf(call, OwnClan(ledger));
  return WriteJson(answer);
}

Json ClaimClanMissionReward(Ledger& ledger, const Json&) {
  const Clan& clan = OwnClan(ledger);
  // This may first turn the week over, so a claim that comes too late is measured against the new
  // week.
  const ClanMissions told = WeekOf(ledger, clan);
  if (!told.canClaim) throw Refusal{"nothing to claim"};
  Ledger::Add(ledger.user.hardCurrency, GemsFor(told));
  // Noted before the answer is worked out again, so that the client sees the reward as claimed.
  WeeklyOf(ledger.transaction, clan).claimed.push_back(ledger.user.id);
  return WriteJson(WeekOf(ledger, clan));
}

// After a change of clans, the player still helps the former one until a week has passed since the
// last battle for it.
bool HelpsFormerClan(const Ledger& ledger) {
  constexpr int kLastDayOfWait = 6;
  const HandlerResponses::UserProfile& user = ledger.user;
  const DateTime last = user.lastClanMissionContributionDate;
  // Whole dates are compared, not hours: after a last battle on the 1st, the player is still bound
  // on the 7th and free on the 8th. An empty id means he has not contributed yet, so he need not
  // wait.
  return !user.clanIdContributingTo.IsEmpty() && user.clanIdContributingTo != user.clanId &&
         (ledger.now.Date() - last.Date()).Days() <= kLastDayOfWait;
}

void HelpClan(Ledger& ledger, int done) {
  // A battle that brought nothing returns here, so it neither binds the player to the clan nor
  // renews the date the wait is counted from.
  if (done == 0 || HelpsFormerClan(ledger)) return;
  WeeklyOf(ledger.transaction, OwnClan(ledger)).done[ledger.user.id] += done;
  ledger.user.clanIdContributingTo = ledger.user.clanId;
  ledger.user.lastClanMissionContributionDate = ledger.now;
}

void CountForWeek(Ledger& ledger, const BattleEnd& battle) {
  if (ledger.user.clanId.IsEmpty()) return;
  const Period week = kWeekly.Latest(ledger.now);
  const Def<ClanMissionData> mission = MissionOfWeek(week);
  // From the end of work until the next week, battles add nothing, so the level cannot change
  // while rewards are claimed.
  if (!mission || ledger.now >= EndOfWork(week, *mission)) return;
  // A victory counts as 1 and a defeat as 0; for any other mission the kills are added.
  HelpClan(ledger, mission->AssetName() == "ClanWins" ? battle.Won() : battle.Count("kills"));
}

const Routes kWeeklyRoutes("metagame.metagameHandler",
                           {{"getFullClanMission", GetFullClanMission},
                            {"getClanMissionContributions", GetClanMissionContributions},
                            {"claimClanMissionReward", Booked(ClaimClanMissionReward)}});
const OnBattleEnd kCountForWeek(CountForWeek);
// Settle it at the sign-in, so that the player finds the letter with his gems when he reads his
// mail.
const OnSignIn kSettleWeek([](Ledger& ledger) { WeeklyClanMission(ledger); });
const OnVeteran kVeteransWeek(
    [](Ledger& ledger) {
      // Calls HelpClan directly, so the 14 count on any weekday, but the wait after a change of
      // clans still holds.
      if (!ledger.user.clanId.IsEmpty()) HelpClan(ledger, 14);
    },
    1);

}  // namespace

// Also none when the catalogue has no missions.
std::optional<ClanMissions> WeeklyClanMission(Ledger& ledger) {
  if (ledger.user.clanId.IsEmpty() || Catalogue::Current().clanMissions.empty()) return {};
  return WeekOf(ledger, OwnClan(ledger));
}

}  // namespace LocalServer
