// A week's war between two clans.
#pragma once

#include "metagame/records/common/badges.h"
#include "metagame/records/common/chest_rewards.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct ClanWarDate {
  bool isWarBattleDay = false, isWarDefinitionDay = false;
  std::optional<DateTime> nextClanWarStartingDate;
  FIELDS(isWarBattleDay, isWarDefinitionDay, nextClanWarStartingDate)
};

namespace Clans {

struct SyncBattleJoinState {
  UniqueId clanId;
  bool ready = false;
  FIELDS(clanId, ready)
};

struct SyncBattleLobbyMember {
  UniqueId publicId, clanId;
  FIELDS(publicId, clanId)
};

struct SyncBattleLobby {
  std::vector<SyncBattleLobbyMember> players;
  FIELDS(players)
};

struct ClanWarSyncBattleState {
  // A list rather than a field for each side, so find a clan's state by `clanId`, not by its
  // place.
  std::vector<SyncBattleJoinState> joinStates;
  std::optional<SyncBattleLobby> lobby;
  std::string results;
  FIELDS(joinStates, lobby, results)
};

// Seen from one clan: the `clan` members are its own and the `opponent` members the other side's.
// To show the war from the other side, swap every such pair, and use the matching bonus and score
// methods.
struct ClanWarResult {
  UniqueId id, clanId, opponentId, clanBadgeShape;
  // Each badge is spread over three pairs of id and colour for each side, not held as the
  // `ClanBadgeInfo` used in clan metadata.
  std::string clanBadgeShapeColor;
  UniqueId clanBadgeOverlay;
  std::string clanBadgeOverlayColor;
  UniqueId clanBadgeSymbol;
  std::string clanBadgeSymbolColor;
  UniqueId opponentBadgeShape;
  std::string opponentBadgeShapeColor;
  UniqueId opponentBadgeOverlay;
  std::string opponentBadgeOverlayColor;
  UniqueId opponentBadgeSymbol;
  std::string opponentBadgeSymbolColor;
  // Raw scores, before the bonus; the modified ones are worked out on call and not stored here.
  int clanScore = 0, opponentScore = 0;
  int64_t clanMedals = 0;
  int clanDeltaMedals = 0;
  int64_t opponentMedals = 0;
  int opponentDeltaMedals = 0;
  std::optional<DateTime> startDate, endDate;
  DateTime createdAt, updatedAt;
  std::string clanName, opponentName;
  bool valid = false;
  int64_t clanSyncBattleWins = 0, opponentSyncBattleWins = 0;
  std::optional<ClanWarSyncBattleState> syncBattle;
  std::optional<UniqueId> chatId;

  // Adds the wins of both sides, 3 and 2 giving 5, so a battle that neither won is not counted.
  int64_t ClanBattleCount() const;
  // `winBonus` is the percentage that each synchronised win adds, from the clan war's rules.
  float ClanSyncWarBonus(int winBonus) const;
  // A `clanScore` of 1000 with 4 wins at 5 percent is multiplied by 1.2 and gives 1200; without
  // wins it stays 1000.
  int64_t ClanModifiedScore(int winBonus) const;
  float OpponentSyncWarBonus(int winBonus) const;
  int64_t OpponentModifiedScore(int winBonus) const;

  // A new member has to be added here too, or the mapping passes over it.
  FIELDS(id, clanId, opponentId, clanBadgeShape, clanBadgeShapeColor, clanBadgeOverlay,
         clanBadgeOverlayColor, clanBadgeSymbol, clanBadgeSymbolColor, opponentBadgeShape,
         opponentBadgeShapeColor, opponentBadgeOverlay, opponentBadgeOverlayColor,
         opponentBadgeSymbol, opponentBadgeSymbolColor, clanScore, opponentScore, clanMedals,
         clanDeltaMedals, opponentMedals, opponentDeltaMedals, startDate, endDate, createdAt,
         updatedAt, clanName, opponentName, valid, clanSyncBattleWins, opponentSyncBattleWins,
         syncBattle, chatId)
};

struct ClanWarResults {
  std::vector<ClanWarResult> clanWarBattles;
  FIELDS(clanWarBattles)
};

struct ClanWarContribution {
  UniqueId publicId;
  int64_t contribution = 0;
  std::string name;
  // Optional here, while `ClanMemberCard` has it as a plain member, so test it before use.
  std::optional<UniqueId> countryFlagId;
  UniqueId rankId;
  bool timeout = false;
  VipInfo vipInfo;
  FIELDS(publicId, contribution, name, countryFlagId, rankId, timeout, vipInfo)
};

struct ClanWarContributions {
  std::vector<ClanWarContribution> contributions;
  FIELDS(contributions)
};

struct ClanWarRewardsSummary {
  bool enoughContribution = false;
  std::vector<UniqueId> chests;
  FIELDS(enoughContribution, chests)
};

struct ClanWarRewards {
  std::vector<ChestRewards> rewards;
  FIELDS(rewards)
};

struct SetClanWarParticipation {
  bool participating = false;
  FIELDS(participating)
};

}  // namespace Clans

}  // namespace HandlerResponses
