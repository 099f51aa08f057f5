#pragma once

#include "match/scores/player_row.h"

struct ScorePlayerData;

// A row of the compact scoreboard.
class BattlePlayerInfo final : public PlayerRow {
 public:
  // What the row shows. The results need a copy, since the tanks are gone by then.
  struct ThisPlayerInfo {
    bool isVip = false, localPlayer = false;
    int viplevel = 0;
    std::string playerName, clanName;
    Def<FlagData> flag;
    Def<RankData> rank;
    int score = 0, kill = 0, death = 0;
  };
  struct Standing {
    int rank = 0;
    bool isRevenge = false, isTeam = false, localTeam = false;
    // The player is out of the match.
    bool notRevenge = false;
    // The player holds the points war's booster.
    bool isIntegral = false;
  };

  // None for an empty row.
  const std::optional<ThisPlayerInfo>& PlayerInfo() const { return _thisPlayerInfo; }

  // Both names may contain tags.
  void SetPlayerInformation(const ScorePlayerData& data, std::string name, std::string clanName,
                            const Standing& standing);
  void ShowColumns(bool score, bool integral);
  // Only the place, the name, and what the player has destroyed and lost.
  void ShowCompact();
  void SetEmpty() override;
  void SetLeave() { ShowEliminated(true); }
  void HightlightOn(bool isAlly, bool isRevenge);
  void HightlightOff();

 private:
  void ShowEliminated(bool eliminated);

  std::optional<ThisPlayerInfo> _thisPlayerInfo;

  Ref<Text> _integral;
  Ref<Image> _notRevengeObj;
  Color _selfColor = Color::Rgb(0x3A7A54, 0.85f), _killerColor = Color::Rgb(0x8A3636, 0.85f);
  Color _panelColor = Color::Rgb(0x26323E, 0.7f), _eliminateColor = Color::Rgb(0x7C8793);
  Color _selfTeamColor = Color::Rgb(0x47BBFF), _enemyTeamColor = Color::Rgb(0xF44B4B);
  FIELDS_AND(PlayerRow, _integral, _notRevengeObj, _selfColor, _killerColor, _panelColor,
             _eliminateColor, _selfTeamColor, _enemyTeamColor)
};
