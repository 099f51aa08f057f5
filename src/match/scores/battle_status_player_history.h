#pragma once

#include "core/types/unique_id.h"
#include "match/scores/battle_status_player_info.h"
#include "metagame/records/competition/battle_history.h"

// A row of a past battle's scoreboard. A tap asks for its player.
class BattleStatusPlayerHistory final : public BattleStatusPlayerInfo {
 public:
  struct ResultInfo : HandlerResponses::UserBattleHistory::Result {
    bool isHistoryOwner = false, isAlly = false, isEmptyResult = false;
  };

  Event<UniqueId> _playerSelected;

  // The room between the parts of a row, and between the titles above them.
  static float Spacing(bool isTeamForNew) { return isTeamForNew ? 50 : 8; }
  // `isTeamForNew` leaves the score out.
  void Setup(const ResultInfo& result, bool isTeams, int scoreboardIndex, bool isTeamForNew);
  void SetEmpty() override;
  void OnClick();

 private:
  void Wire(Wiring& w) override;

  UniqueId _publicId;
  Color ownColor = Color::Rgb(0x47BBFF);
  FIELDS_AND(BattleStatusPlayerInfo, ownColor)
};
