#pragma once

#include "battle/fwd.h"
#include "match/hud/hud_panel.h"

// How the match stands, around the clock: the teams' scores, the flags, or the tanks that are left.
class ModeStatusPanel final : public HudPanel {
 public:
  enum class FlagPlace { Home, Carried, Dropped };

  void ShowRules(const TankNetwork::GameRulesInfo& rules);
  void ShowScores(int allies, int enemies);
  void ShowFlag(bool own, FlagPlace place);
  // The tip disappears by itself if this is not called again for a moment.
  void RecoverFlagTipState(bool show);

 private:
  void Defaults() override { _teamAliveText.resize(2); }
  void OnFrame() override;
  void CountAlive();

  Ref<SceneObject> _teamScorePanel, _teamMatchScorePanel;
  Ref<Text> _teamAScore, _teamBScore, _teamMatchAScore, _teamMatchBScore;
  std::vector<Ref<Text>> _teamAliveText;
  Ref<SceneObject> _alivePanel;
  Ref<Text> _aliveText;
  Ref<SceneObject> _flagsPanel, _recoverFlagTip;
  // In this order: the two flags at their bases, the enemy's flag while the player's team has it,
  // and the own flag while the enemy has it.
  Ref<Image> _localTeamFlag, _enemyTeamFlag, _localTeamEnemyFlag, _enemyTeamLocalFlag;
  float _recoverTipTimer = 0;
  FIELDS(_teamScorePanel, _teamMatchScorePanel, _teamAScore, _teamBScore, _teamMatchAScore,
         _teamMatchBScore, _teamAliveText, _alivePanel, _aliveText, _flagsPanel, _recoverFlagTip,
         _localTeamFlag, _enemyTeamFlag, _localTeamEnemyFlag, _enemyTeamLocalFlag)
};
