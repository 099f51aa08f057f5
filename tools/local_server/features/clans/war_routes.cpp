// What clients ask about the clan wars, and what they are told by themselves.
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_war_week.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/battle_end.h"
#include "local_server/features/clans/member_scores.h"
#include "local_server/features/clans/war.h"
#include "local_server/players/made_up_players.h"
#include "local_server/world/hooks.h"
#include "local_server/world/timers.h"
#include "metagame/records/competition/battle_history.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Clans;

}  // namespace

// Looks up the clan's war through LatestWarOf, so asking for news can also settle the last war or
// start the due one.
Json WarNews(Transaction& transaction, UniqueId player) {
  const ClanWarWeek week = ClanWarWeek::At(transaction.now);
  const bool signsUp = week.stage == ClanWarStage::Participation;
  // While clans sign up, the next war is the one of this week. After that it is the one that
  // follows the next sign-up.
  Json news = WriteJson(HandlerResponses::ClanWarDate{
      .isWarBattleDay = week.stage == ClanWarStage::InBattle,
      .isWarDefinitionDay = signsUp,
      .nextClanWarStartingDate =
          signsUp ? week.warStart : ClanWarWeek::At(week.nextParticipation).warStart});
  const UniqueId clan = IdIn(transaction.Peek(player)["clanId"]);
  const ClanWar* war =
      clan.IsEmpty() ? nullptr : LatestWarOf(transaction, ClanWith(transaction, clan));
  if (war && transaction.now < war->end) Greet(transaction, *war);
  // The key is set even without a war, with an empty value, so that a client can replace a war it
  // still shows.
  news.Set("clanWar", war ? WriteJson(Told(transaction, *war, clan)) : Json());
  return news;
}

namespace {

const OnUserAnswer kTellOfWar([](Ledger& ledger, Json& answer) {
  for (const auto& [key, value] : WarNews(ledger.transaction, ledger.user.id).Members())
    answer.Set(key, value);
});

// Tells players who are online when a new stage has begun.
struct ToldStage {
  // Start of the stage that was told last. A new record differs from the start of a real stage, so
  // the first run counts as news.
  DateTime since;
};

const Tick kFollowWars({.every = Hours(1)}, [](Transaction& transaction) {
  const ClanWarWeek week = ClanWarWeek::At(transaction.now);
  // Each stage is known by the time at which it began, which stays the same through all the hourly
  // runs within it.
  const DateTime since = week.stage == ClanWarStage::Participation ? week.start
                         : week.stage == ClanWarStage::InBattle    ? week.warStart
                                                                   : week.resultsStart;
  // Exchanged once before the loop, so every player in this run gets the same answer and the next
  // run stays quiet.
  const bool isNew = std::exchange(Service<ToldStage>().since, since) != since;
  for (const UniqueId player : transaction.RealPlayers()) {
    const UniqueId clan = IdIn(transaction.Peek(player)["clanId"]);
    if (clan.IsEmpty() || !transaction.host.isOnline(player)) continue;
    // Asked even when there is nothing to tell, because ParticipationOf brings the clan's war up
    // to date. Moving the check for news above this line would end the hourly sign-ups, starts and
    // settlements for the clans of players who are online.
    const bool takesPart = ParticipationOf(transaction, ClanWith(transaction, clan)).participating;
    if (!isNew) continue;
    transaction.Push(player, "clan.match", WarNews(transaction, player));
    transaction.Push(player, "clanwar.setParticipation",
                     Json::Object{{"participating", takesPart}});
  }
});

// The war that the player's clan is fighting now; null without one.
ClanWar* RunningWarOf(Ledger& ledger) {
  if (ledger.user.clanId.IsEmpty()) return nullptr;
  ClanWar* war = LatestWarOf(ledger.transaction, OwnClan(ledger));
  return war && ledger.now < war->end ? war : nullptr;
}

// Made-up members fight beside real ones, as bots. Each real player of the battle brings the same
// list, and the first one counts.
void CountMates(Transaction& transaction, ClanWar& war, const BattleEnd& battle) {
  const auto board = FromJson<HandlerResponses::PastMatchResult>(battle.scoreboard);
  // Without a readable scoreboard nothing is counted and the battle is not noted, so the list of
  // another player can still count.
  if (!board || std::ranges::count(war.battlesOfMates, battle.battleId) > 0) return;
  bool found = false;
  for (ClanWarSide& side : war.sides) {
    for (ClanWarSide::Fighter& fighter : side.fighters) {
      if (!IsMadeUp(fighter.player)) continue;
      const auto line =
          std::ranges::find(board->botsResults, transaction.PublicIdOf(fighter.player),
                            &HandlerResponses::PastPlayerResult::publicId);
      if (line == board->botsResults.end()) continue;
      // A negative number counts as 0, so a battle cannot lower a score.
      fighter.kills += std::max(line->result.kills, 0);
      found = true;
    }
  }
  // Noted only when a fighter was found. Going through a battle without any again adds nothing.
  if (found) war.battlesOfMates.push_back(battle.battleId);
}

const OnBattleEnd kCountKills([](Ledger& ledger, const BattleEnd& battle) {
  ClanWar* war = RunningWarOf(ledger);
  if (!war) return;
  // Comes before the check of the player's own kills, so that his made-up mates count even when he
  // has destroyed nothing himself.
  CountMates(ledger.transaction, *war, battle);
  if (battle.Count("kills") == 0) return;
  for (ClanWarSide& side : war->sides) {
    if (side.clan != ledger.user.clanId) continue;
    for (ClanWarSide::Fighter& fighter : side.fighters) {
      // Somebody who has joined since the war began is not among the fighters, so his kills count
      // neither for the war nor for the ranking.
      if (fighter.player != ledger.user.id) continue;
      fighter.kills += battle.Count("kills");
      // Noting the war here lets PrizesOf settle it later, even when the player has left the clan
      // by then. It is listed once, however many battles he fights in it.
      std::vector<UniqueId>& wars = ledger.State<ClanWarPrizes>().wars;
      if (std::ranges::count(wars, war->id) == 0) wars.push_back(war->id);
      CountForRanking(ledger, ClanRanking::Wars, battle.Count("kills"));
    }
  }
});

// Both clans see the new score at once. This runs when the battle has been counted in every way.
const OnBattleEnd kTellOfBattle(
    [](Ledger& ledger, const BattleEnd&) {
      const ClanWar* war = RunningWarOf(ledger);
      if (!war) return;
      // The news is made for each player anew, since Told puts the reader's own clan first.
      for (const UniqueId player : AudienceOf(ledger.transaction, *war)) {
        if (ledger.transaction.host.isOnline(player))
          ledger.transaction.Push(player, "clan.match", WarNews(ledger.transaction, player));
      }
    },
    1);

// Settle it at the sign-in, so that the player finds the letter with the chests of his former clan
// when he reads his mail.
const OnSignIn kSettleWars([](Ledger& ledger) { PrizesOf(ledger.transaction, ledger.user.id); });

// The ready-made veteran fights in his clan's running war from his first sign-in on. The clan's
// size at the start of the war, which `cameLater` protects, stays as it was.
const OnVeteran kLetVeteranFight(
    [](Ledger& ledger) {
      if (ledger.user.clanId.IsEmpty()) return;
      ClanWar* war = LatestWarOf(ledger.transaction, OwnClan(ledger));
      if (!war || ledger.now >= war->end) return;
      std::vector<ClanWarSide::Fighter>& fighters = war->SideOf(ledger.user.clanId).fighters;
      // Without this check he would be listed twice, and each of his kills would be counted for
      // both entries.
      if (std::ranges::count(fighters, ledger.user.id, &ClanWarSide::Fighter::player) == 0)
        fighters.push_back({.player = ledger.user.id, .cameLater = true});
    },
    1);

Json GetCurrentClanWar(Call& call) {
  Clan& clan = ClanWith(call, IdIn(call.body["clanId"]));
  // The clan comes from the request and may be another than the player's own.
  const ClanWar* war = LatestWarOf(call, clan);
  if (war && call.now < war->end) Greet(call, *war);
  return Json::Object{{"clanWar", war ? WriteJson(Told(call, *war, clan.id)) : Json()}};
}

// The members of both sides of the asker's war. Members who have joined later take part only in the
// next war.
Json GetClanWarContributions(Call& call) {
  Clan& clan = ClanWith(call, IdIn(call.body["clanId"]));
  // The asker's own war goes first, because his opponent may be fighting twice. That clan's own
  // newest war would then be a different one, without the asker's side.
  const UniqueId own = IdIn(call.Peek(call.PlayerId())["clanId"]);
  const ClanWar* war = own.IsEmpty() ? nullptr : LatestWarOf(call, ClanWith(call, own));
  // When the clan asked about is not in the asker's war, its own latest war is shown.
  if (!war || (war->sides[0].clan != clan.id && war->sides[1].clan != clan.id))
    war = LatestWarOf(call, clan);
  ClanWarContributions answer;
  const auto add = [&](UniqueId player, int kills, bool waits) {
    const Player card = CardOf(call, player);
    answer.contributions.push_back({.publicId = card.publicId,
                                    .contribution = kills,
                                    .name = card.name,
                                    .countryFlagId = card.metadata.countryFlagId,
                                    .rankId = card.metadata.rankId,
                                    .timeout = waits,
                                    .vipInfo = card.vipInfo});
  };
  if (!war) return WriteJson(answer);
  const ClanWarSide& side = war->SideOf(clan.id);
  // Fighters who have left the clan since are still listed, as their kills remain in the score.
  for (const ClanWarSide::Fighter& fighter : side.fighters)
    add(fighter.player, KillsIn(*war, side, fighter, call.now), false);
  // Present members without a place in the war follow with 0 kills and the timeout mark.
  for (const ClanMember& member : clan.members) {
    if (std::ranges::count(side.fighters, member.player, &ClanWarSide::Fighter::player) == 0)
      add(member.player, 0, true);
  }
  return WriteJson(answer);
}

Json GetClanWarReward(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  // PrizesOf has settled what is over and mailed the chests of a former clan, so the chests shown
  // here are those for the present one. Having any is what counts as enough contribution.
  const std::vector<UniqueId>& chests = PrizesOf(call, ledger.user.id).chests;
  return WriteJson(ClanWarRewardsSummary{.enoughContribution = !chests.empty(), .chests = chests});
}

Json ClaimClanWarReward(Ledger& ledger, const Json&) {
  // The list is emptied before the chests are opened, so a second claim is refused. This does not
  // settle wars, so it pays only the chests that an earlier settlement has put there.
  const std::vector<UniqueId> chests = std::exchange(ledger.State<ClanWarPrizes>().chests, {});
  if (chests.empty()) throw Refusal{"nothing to claim"};
  ClanWarRewards answer;
  for (const UniqueId id : chests) {
    // A chest that the catalogue no longer has is skipped, and its id is gone with the others.
    if (const Def<ChestData> chest = Catalogue::Current().chests.Get(id))
      answer.rewards.push_back(ledger.Open(*chest));
  }
  return WriteJson(answer);
}

Json GetLastClanWarBattles(Call& call) {
  ClanWarResults answer{WarHistoryOf(call, ClanWith(call, IdIn(call.body["clanId"])))};
  std::vector<ClanWarResult>& wars = answer.clanWarBattles;
  // An offset beyond the end gives an empty page. Of 10 wars, offset 8 and limit 5 leave the last
  // 2.
  const int offset = std::clamp<int>(call.body["offset"].AsInt(), 0, std::ssize(wars));
  wars.erase(wars.begin(), wars.begin() + offset);
  // Raised to 0 before it becomes unsigned, since a negative limit would turn into a huge one.
  const size_t limit = std::max(call.body["limit"].AsInt(), 0);
  if (wars.size() > limit) wars.resize(limit);
  return WriteJson(answer);
}

Json SetClanWarParticipation(Ledger& ledger, const Json& body) {
  Clan& clan = OwnClan(ledger);
  if (IdIn(body["clanId"]) != clan.id) throw Refusal{"another clan"};
  // Ranks compare as numbers, so the deputy's level and those above it may decide.
  if (OwnMembership(ledger).level < kDeputy) throw Refusal{"the member's rank is too low"};
  // SetParticipation does not look at the stage itself. Without this check, a clan could sign off
  // in the middle of a war, and a decision would be stored for a war that has already begun.
  if (ClanWarWeek::At(ledger.now).stage != ClanWarStage::Participation)
    throw Refusal{"nobody can sign up now"};
  const bool takesPart = body["participate"].AsBool();
  SetParticipation(ledger.transaction, clan, ledger.user.id, takesPart);
  return Json::Object{{"participating", takesPart}};
}

// Handlers that take the player's Ledger and the body are wrapped in Booked, while the others take
// the Call itself. A new route has to match one of these two forms.
const Routes kWarRoutes("metagame.userHandler",
                        {{"getCurrentClanWar", GetCurrentClanWar},
                         {"getClanWarContributions", GetClanWarContributions},
                         {"getClanWarReward", GetClanWarReward},
                         {"claimClanWarReward", Booked(ClaimClanWarReward)},
                         {"getLastClanWarBattles", GetLastClanWarBattles}});
const Routes kSignUpRoutes("metagame.clanHandler",
                           {{"setClanWarParticipation", Booked(SetClanWarParticipation)}});

}  // namespace
}  // namespace LocalServer
