// The player's past battles: a row for each, and the scoreboard of one.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "match/scores/battle_status_player_history.h"
#include "metagame/records/competition/battle_history.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

struct UserBattleInfo {
  HandlerResponses::PastMatchResult MatchResult;
  Def<::PlayData> PlayData;
  DateTime MatchEndDate;
};

// The newest first. A battle on a map that this client does not know is left out.
std::vector<UserBattleInfo> BattlesIn(const HandlerResponses::UserBattleHistory& history);

// The lines of a scoreboard: the owner's team first, then by place, and filled up with empty ones.
// There are none if the owner is not among the players.
std::vector<BattleStatusPlayerHistory::ResultInfo> OrderPlayers(const UserBattleInfo& info,
                                                                UniqueId playerId, int maxPlayers);

// A past battle as it went for the player himself.
class UserBattleHistorySummary final : public ui::Cell {
 public:
  using UserBattleInfo = ::UserBattleInfo;

  Event<const UserBattleInfo&> EventItemClicked;

  void Setup(const UserBattleInfo& info);
  void ItemClicked() { EventItemClicked.Raise(_info); }
  const UserBattleInfo& Info() const { return _info; }

 private:
  enum class Outcome { Win, Lose, Draw };

  void Wire(Wiring& w) override;
  void ShowOutcome(Outcome outcome);

  UserBattleInfo _info;

  Ref<Image> _mapSprite, _positionImage, _outcomeBar;
  Ref<Text> _matchEndDateText, _playerScoreText, _mapModeText, _playerSkillText, _playerDeathText,
      _teamBattleFinalResult, _position;
  Ref<SceneObject> _mvpGo;
  LocalizationKey _winLocalizationKey = "battles.won", _loseLocalizationKey = "battles.lost",
                  _drawLocalizationKey = "battles.draw";
  FIELDS_AND(ListCell, _mapSprite, _positionImage, _outcomeBar, _matchEndDateText, _playerScoreText,
             _mapModeText, _playerSkillText, _playerDeathText, _teamBattleFinalResult, _position,
             _mvpGo, _winLocalizationKey, _loseLocalizationKey, _drawLocalizationKey)
};

// All players of a past battle. A tap on one opens his profile.
class UserBattleHistoryScoreboard final : public GameScreen::Window {
 public:
  static constexpr int kPlayers = 8, kBountyWarPlayers = 12;

  void Setup(const UserBattleInfo& info);
  void OpenProfileWindow(UniqueId publicId);

 private:
  void Defaults() override { _playersInfo.resize(kBountyWarPlayers); }
  void Wire(Wiring& w) override;

  std::vector<Ref<BattleStatusPlayerHistory>> _playersInfo;
  Ref<Text> _modeNameText, _teamAScoreText, _teamBScoreText, _scoreGo, _integralWarScore;
  Ref<SceneObject> _columns, _teamScores, _teamModeDivision, _loadingPanel;
  FIELDS_AND(GameScreen::Window, _playersInfo, _modeNameText, _teamAScoreText, _teamBScoreText,
             _scoreGo, _integralWarScore, _columns, _teamScores, _teamModeDivision, _loadingPanel)
};
