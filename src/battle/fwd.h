// The battle's classes by name.
#pragma once

#include "core/types/game_mode.h"
#include "core/types/game_team.h"
#include "data/fwd.h"

namespace TankNetwork {
using ::GameTeam;

// Declarations alone let a header use pointers and references to these types without including
// their definitions, which keeps includes few. Code that reads a member, derives from a type or
// needs its size must include the full definition.
class BattleProfile;
class GameRulesInfo;
struct BattleStats;
struct KillEvent;
struct MatchEndBattleHistoryInfo;
struct MatchInfo;
struct PlayerScore;
struct PowerUpEvent;
struct UserInput;
struct UserState;
struct WorldEvent;
}  // namespace TankNetwork

using TankNetwork::GameMode;

class BattleHost;
class BattleHud;
class ChampionshipEntryData;
class GameStatus;
class ITankVisual;
class ItemsSpawner;
class LootSpawner;
class PlayerStatsController;
class TankController;
class TankNetworkManager;
class TankSpawnPoint;
struct BattleParticipant;
class Hit;
struct Shot;
