#pragma once

#include "core/types/unique_id.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"
#include "metagame/records/parties/team_party.h"
#include "ui/widget.h"

class TeamMembersItem;
class TeamRankingsItemBase;
namespace ui {
class TimerChip;
}

// The level selection's panel of the player's team. When four members are ready, the leader's
// client counts down for all and starts the battle.
class TeamContent final : public ui::Widget {
 public:
  // Hides the buttons.
  void Reset();
  void Refresh();
  void UpdateTeamInfo();
  void TeamReady();
  void CancelTeamReady();
  // Asks first.
  void LeaveTeam();
  void OpenTeamEditPopup();
  void OpenRankingsPopup();

 private:
  static constexpr float StartAutoMatchDelayTime = 5;
  static constexpr double StartAutoMatchTime = 5;

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void ShowClock();
  void ShowTeam(const TeamBattleParty::Party& team);
  void ShowButtons(const TeamBattleParty::Party& team);
  void OnRefreshTeamWeekRanksAction();
  bool StartAutoMatch() const;
  void AnnounceStart();
  void OnRefreshAutoMatchAction(const TeamBattleParty::AutoMatch& match);
  void OnRefreshPrepareTipMessageAciton(const TeamBattleParty::PrepareTipMessage& tip);
  void OnStartMatch();
  void CloseAutoMatchPopup();
  std::string GetMemberNickname(UniqueId publicId) const;

  bool _teamLeaving = false;
  // The teams in which a countdown was stopped. Their battles only start with the button.
  std::vector<UniqueId> _closeAutoMatchTeams;

  std::vector<Ref<TeamMembersItem>> _teamMembersItems;
  Ref<Image> _tierBg;
  Ref<Text> _tierText, _titleText, _hardCostText, _rewardAmountText;
  Ref<ui::TimerChip> _timeText;
  Ref<Button> _teamEditButton, _leaveTeamButton, _teamBattleButton, _readyTeamButton,
      _cancelReadyTeamButton;
  Ref<SceneObject> _loadingPanel;
  std::vector<Ref<TeamRankingsItemBase>> _rankingCells;
  FIELDS(_teamMembersItems, _tierBg, _tierText, _titleText, _hardCostText, _rewardAmountText,
         _timeText, _teamEditButton, _leaveTeamButton, _teamBattleButton, _readyTeamButton,
         _cancelReadyTeamButton, _loadingPanel, _rankingCells)
};
