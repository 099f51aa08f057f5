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

// The entry to a battle that has ended without a result, for example with its server.
struct ReturnedEntry {
  UniqueId battleId;  // Empty if the player had not begun to drive.
  int energy = 0, hardCurrency = 0;
  FIELDS(battleId, energy, hardCurrency)
};

struct UserBattleHistory {
  using Battle = PastBattle;
  using MatchResult = PastMatchResult;
  using Result = PastPlayerResult;
  using PlayerBattleHistoryInfo = HandlerResponses::PlayerBattleHistoryInfo;

  std::vector<PastBattle> battleHistories;
  // Set if the player has got back what he paid for his last battle.
  std::optional<ReturnedEntry> returnedEntry;
  FIELDS(battleHistories, returnedEntry)
};

// Pushed when a single-life battle has ended.
struct ConnectingAfterBattle {
  UniqueId mapId;
  FIELDS(mapId)
};

}  // namespace HandlerResponses
