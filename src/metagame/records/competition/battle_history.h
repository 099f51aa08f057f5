#pragma once

#include "metagame/records/common/badges.h"
#include "metagame/records/record.h"

namespace HandlerResponses {

struct PlayerBattleHistoryInfo {
  int battlefieldRank = 0, battleHistoryScore = 0, kills = 0, deaths = 0, team = 0;
  bool isBot = false;
  UniqueId flagId, rankId, skillId;
  std::string nickname, clanName;
  bool isPrime = false;
  VipInfo vipInfo;
  FIELDS(battlefieldRank, battleHistoryScore, kills, deaths, team, isBot, flagId, rankId, skillId,
         nickname, clanName, isPrime, vipInfo)
};

struct PastPlayerResult {
  UniqueId publicId;
  PlayerBattleHistoryInfo result;
  FIELDS(publicId, result)
};

struct PastMatchResult {
  std::vector<PastPlayerResult> botsResults, playersResults;
  TextMap<int> teamsScores;
  FIELDS(botsResults, playersResults, teamsScores)
};

struct PastBattle {
  UniqueId battleId, modeId, mapId;
  PastMatchResult matchResults;
  DateTime matchEndDate;
  // What it has paid to the player who asks.
  int softCurrency = 0, hardCurrency = 0, techTreePoints = 0, score = 0;
  FIELDS(battleId, modeId, mapId, matchResults, matchEndDate, softCurrency, hardCurrency,
         techTreePoints, score)
};

struct UserBattleHistory {
  using Battle = PastBattle;
  using MatchResult = PastMatchResult;
  using Result = PastPlayerResult;
  using PlayerBattleHistoryInfo = HandlerResponses::PlayerBattleHistoryInfo;

  std::vector<PastBattle> battleHistories;
  FIELDS(battleHistories)
};

// Pushed when a single-life battle has ended.
struct ConnectingAfterBattle {
  UniqueId mapId;
  FIELDS(mapId)
};

}  // namespace HandlerResponses
