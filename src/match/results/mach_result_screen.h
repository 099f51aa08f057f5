#pragma once

#include <vector>

#include "battle/hud.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class BattleChestTrack;
class BattlePlayerInfoPanel;
class ColumnHeader;
class PlayerRow;
class ScoresWindow;
class SettlementPlayerItem;

// The end of a match: the outcome, the table, whose rows are copied from the scoreboards, and the
// track of chests. It comes in while the `ResultPanel` goes.
class MachResultScreen final : public ui::Widget {
 public:
  using ChestType = BattleHud::EarnedChest;
  enum class EndType { Win, Lose, Draw, Personal };

  // Raised when the player has pressed "continue" and the screen is closed.
  Event<> Continued;
  // The session sets both before `Show`.
  bool HasChest = false;
  ChestType CurrenChestType = ChestType::Null;

  EndType Outcome() const { return _endType; }
  // A victory, or one of the first three places.
  bool Celebrates() const { return _endType == EndType::Win || (_postion >= 1 && _postion <= 3); }
  const std::vector<Ref<PlayerRow>>& Players() const { return _players; }

  void SetModeTitle(std::string title);
  void Show(int allies, int enemies, bool isTeams, bool isBontyWar);
  void ShowChestAnim();
  void Continue();

 private:
  void Wire(Wiring& w) override;
  void OnDisabled() override;
  void CopyScoreboard(bool isBountyWar);
  void ListTeams(int allies, int enemies);
  void ShowOutcome(int allies, int enemies, bool isTeams);
  void OnExit() { Start(ExitTask()); }
  Routine PlayerAnim(float time);
  Routine ExitTask();

  std::vector<Ref<PlayerRow>> _players;
  EndType _endType = EndType::Personal;
  int _postion = -1;
  bool _shown = false, _exiting = false;

  Ref<Text> _modeTitle, _finalMessage, _loseMessage, _placeMessage, _alliesScore, _enemiesScore;
  Ref<SceneObject> _personalContent, _resultBoard, _teamFight, _weTransform, _personalTransform;
  Ref<SceneObject> _celebration;
  Ref<ColumnHeader> _personalTop, _alliesTop, _enemiesTop;
  Template<SettlementPlayerItem> _teamPlayItem;
  Ref<BattleChestTrack> _chestObj;
  Ref<Button> _continueButton;
  Link<ScoresWindow> _scoresBoard;
  Link<BattlePlayerInfoPanel> _battlePlayerInfoPanel;
  LocalizationKey _victoryString = "result.victory", _loseString = "result.defeat",
                  _drawString = "result.draw";
  FIELDS(_modeTitle, _finalMessage, _loseMessage, _placeMessage, _alliesScore, _enemiesScore,
         _personalContent, _resultBoard, _teamFight, _weTransform, _personalTransform, _celebration,
         _personalTop, _alliesTop, _enemiesTop, _teamPlayItem, _chestObj, _continueButton,
         _scoresBoard, _battlePlayerInfoPanel, _victoryString, _loseString, _drawString)
};
