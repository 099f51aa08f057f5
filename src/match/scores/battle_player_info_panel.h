#pragma once

#include <vector>

#include "match/scores/status_board.h"

class BattlePlayerInfo;
class ColumnHeader;
class LootLine;
class ScoresWindow;
struct ScorePlayerData;

// The compact scoreboard: for the score button, the wait for a respawn, and spectators. The
// scoreboard fills its rows. The player's own place shows all the time.
class BattlePlayerInfoPanel final : public StatusBoard {
 public:
  static constexpr int NUM_PLAYERS = 8, BOUNTY_WAR_NUM_PLAYERS = 12;

  // Raised when the player wants to watch, so that the controls of his tank can be hidden.
  Event<> WatchWanted;

  const std::vector<Ref<BattlePlayerInfo>>& DielistItem() const { return _dielistItem; }

  // Makes the rows, once the session has rules.
  void init();
  void SetRankShow(bool rank, bool trophy);
  // Shows or hides the panel without opening it as a board, so it doesn't close by itself.
  void ShowPanel(bool active);
  void Open() override;
  void FinishedClosing() override;
  // For a player who is out: it opens once, and from now on has a button that clears the view.
  void WatchTheWar();

  void DieUpdateRank(size_t index, int rank, const ScorePlayerData& data,
                     const ScorePlayerData& localData, bool isTimeOut);
  void HideSlot(size_t index);
  void SetLootValues(int soft, int hard, int score, int gas);
  // While the player waits to respawn, the list of a points war is narrower, and that of a bounty
  // war is smaller and has a background of its own.
  void SetScoreBig(bool isBigger);

 private:
  void Wire(Wiring& w) override;
  void ShowWinningDisplay(bool show);

  std::vector<Ref<BattlePlayerInfo>> _dielistItem;

  Template<BattlePlayerInfo> _rowTemplate;
  Ref<ColumnHeader> _header;
  Ref<SceneObject> _board, _rowContainer, _empty, rankGo, _trophyObj;
  Ref<SceneObject> _bountyWarInDeadthScorePanelBg;
  Ref<LootLine> _PlayerLootCollected;
  Ref<Text> isPlayerRankText;
  Ref<Button> _watchButton;
  Link<ScoresWindow> _scoresWindow;
  FIELDS_AND(StatusBoard, _rowTemplate, _header, _board, _rowContainer, _empty, rankGo, _trophyObj,
             _bountyWarInDeadthScorePanelBg, _PlayerLootCollected, isPlayerRankText, _watchButton,
             _scoresWindow)
};
