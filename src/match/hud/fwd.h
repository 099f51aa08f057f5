// The HUD's classes by name, and the small records that it is handed.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "ui/fwd.h"

class AmmoSelector;
class BattleAudio;
class BattleTips;
class ChampionshipData;
class ChatPanelWindow;
class EnergyBar;
class GameHud;
class GameTimePanel;
class GameplayBattleDeck;
class GunControls;
class HitMarker;
class IntegralPanel;
class LocalLifeBar;
class MinimapController;
class ModeStatusPanel;
class NetworkStatusPanel;
class PowerUpPanel;
class PowerUpPlacement;
class RevengeHUD;
class ScopeView;
class SelectTankWindow;
class SightAim;
class SkillPanel;
class TextFeed;
class WaitingPanel;
enum class BattleTip;
enum class InGameChatMessageType : int16_t;
struct LeaguePlayer;

namespace TankNetwork {
struct ChatMessage;
}

// Each commander once, with what the player has made of him.
using CommanderRoles = std::vector<
    std::pair<Def<CommanderData>, const HandlerResponses::Metagame::CommanderRoleResult*>>;
