/*
 * Turns one player's end-of-match figures into nested JSON: an outer object says who the player
 * is, and its "results" member holds the figures. The base type writes what bots and human players
 * share, then hands the half-built results to a virtual hook, through which each derived type adds
 * its own members.
 */
#include "battle/records/match_end_info.h"

#include "engine/json/json.h"

namespace TankNetwork {
namespace {

// Members go to the end of the object in the order given. Nothing here looks for a key that is
// already present, so callers must pass keys the object doesn't have yet.
void Append(Json& object, const Json::Object& members) {
  std::ranges::copy(members, std::back_inserter(object.MakeObject()));
}

}  // namespace

Json MatchEndBattleHistoryInfo::CreatePlayerJson() const {
  Json results = Json::Object{{"battlefieldRank", BattlefieldRank},
                              {"battleHistoryScore", BattleHistoryScore},
                              {"kills", Kills},
                              {"deaths", Deaths},
                              {"team", Team},
                              {"skillId", SkillId},
                              {"randomSeed", RandomSeed},
                              {"commanderId", CommanderId},
                              {"stageId", StageId}};
  // This has to run before the results are moved into the outer object below; whatever is added
  // later would not reach it.
  AddResults(results);
  return Json::Object{{"isBot", IsBot},
                      {"playerId", UserId},
                      {"playerPublicId", UserPublicId},
                      {"results", std::move(results)}};
}

// The server adds up these flags in its counters, so they are written as numbers.
void MatchEndUserInfo::AddResults(Json& results) const {
  // A true `FFABattlePlayed` is written as 1, whereas `Victory` and `HasFirstKill` are passed on
  // as booleans.
  Append(results, {{"score", KillsScore},
                   {"integral", Integral},
                   {"win", Victory},
                   {"shotsFired", ShotsFired},
                   {"shotsOnTarget", ShotsHit},
                   {"distanceDriven", DistanceDriven},
                   {"commonPowerupsUsed", CommonPowerupsUsed},
                   {"rarePowerupsUsed", RarePowerupsUsed},
                   {"epicPowerupsUsed", EpicPowerupsUsed},
                   {"ffaBattlePlayed", int{FFABattlePlayed}},
                   {"teamBattlePlayed", int{TeamBattlePlayed}},
                   {"conquestBattlePlayed", int{ConquestBattlePlayed}},
                   {"winChallengeBattle", int{WinTournamentBattle}},
                   {"maxComboMultiplier", MaxComboMultiplier},
                   {"hitsAtEnemyRear", HitsAtEnemyRear},
                   {"damageInflicted", DamageInflicted},
                   {"firstKill", HasFirstKill},
                   {"hardPacks", HardPacks},
                   {"softPacks", SoftPacks},
                   {"gasPacks", GasPacks},
                   {"scorePacks", ScorePacks},
                   {"dropsTotal", DropsTotal},
                   {"gainedChest", GainedChest}});
  // Outside a tournament the key is left out altogether, not written with an empty id.
  if (Tournament) results.Set("tournamentId", IdOf(Tournament));
  Append(results, {{"clanWarSyncBattle", ClanWarSyncBattle},
                   {"notifyBattleEnd", NotifyBattleEnd},
                   {"squadBattlePlayed", int{SquadBattlePlayed}},
                   {"tier", Tier},
                   {"rank", SquadRank}});
}

void MatchEndBotInfo::AddResults(Json& results) const {
  Append(results, {{"flagId", FlagId}, {"rankId", RankId}, {"nickname", Nickname}});
  // A bot without a clan gets no "clanName" key, while its flag, rank and nickname are written
  // even if they are empty.
  if (!ClanName.empty()) results.Set("clanName", ClanName);
}

}  // namespace TankNetwork
