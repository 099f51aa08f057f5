#pragma once

#include <map>
#include <optional>

#include "core/types/late_period.h"
#include "metagame/records/clans/clan_missions.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

class LegionMissionItem;
class LegionMissionRankItem;
namespace ui {
class ListStatus;
class Meter;
class RewardTile;
class TimerChip;
}  // namespace ui

// The clan's round of missions, a tab of the clan's page: a board of nine missions with a reward
// for each line, a reward for what all have done together, and the members by what they have done.
class LegionMissionWindow final : public GameScreen::Window {
 public:
  using ClanMissions = HandlerResponses::ClanMissions9Palace;

  // Whether the player has something to claim. Null takes what the missions' manager knows.
  static bool HasAlert(const ClanMissions* data = nullptr);
  static bool CanClaimShare(const ClanMissions& data);
  // Whether the player is known to have done too little for the clan to claim anything here. His
  // contribution is not known while the clan is loaded anew.
  static bool ContributesTooLittle();
  // Whether the player has done enough for the clan to claim anything here.
  static bool HasEnergySelfScroe();
  // Like `HasEnergySelfScroe`. If the result is false, the player is told how much is necessary.
  static bool CheckContribution();

  void Show() override;
  void ClaimShareRewardOnClick();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void ClanMissionsUpdated(const ClanMissions& data);
  void UpdateMissionView(const ClanMissions& data);
  void UpdateRewardView(const ClanMissions& data);
  void ShowShareRewardRed(const ClanMissions& data);
  Routine CountShare(int from, int to, int target);
  void UpdateTime();
  void LoadNextRound();

  // The ranking (mission_ranking.cpp).
  LegionMissionRankItem& GetOrCreateRankItem(UniqueId publicId);
  void UpdateRankView(const ClanMissions& data);
  Routine MoveRankItemTask(Ref<LegionMissionRankItem> own, int from, int to);
  void EndMove();

  std::map<UniqueId, Ref<LegionMissionRankItem>> allRankItems;
  RoutineHandle _moving, _counting;
  // Whether a mission is being shown as completed, and whether a number is counting up. The ranking
  // waits for both.
  bool UeItemDealy = false, UeProcessDealy = false;
  std::optional<int> lastAllScore;  // The value that the bar shows.
  LatePeriod _latePeriod;

  std::vector<Ref<LegionMissionItem>> _listMissions, _listRewards;
  Ref<Text> _countDownTitle, _rankRule, _shareRewardDescript;
  Ref<ui::TimerChip> _countDownTime;
  Ref<ui::RewardTile> _shareReward;
  Ref<ui::Meter> _proccessSlider;
  Ref<SceneObject> _side, _shareRedObj, _mask, _rankParent;
  Ref<ui::ListStatus> _status;
  Template<LegionMissionRankItem> _baseRankItem;
  float UeDealy1 = 1, UeDealy2 = 0.25f, UeDealy3 = 1 / 3.0f;
  LocalizationKey _finishMissionTimeTitle = "clanMissions.endsIn",
                  _refreshMissionTimeTitle = "clanMissions.nextIn",
                  _rankRuleKey = "clanMissions.rankRule", _shareKey = "clanMissions.share";
  FIELDS_AND(GameScreen::Window, _listMissions, _listRewards, _countDownTitle, _rankRule,
             _shareRewardDescript, _countDownTime, _shareReward, _proccessSlider, _shareRedObj,
             _mask, _rankParent, _side, _status, _baseRankItem, UeDealy1, UeDealy2, UeDealy3,
             _finishMissionTimeTitle, _refreshMissionTimeTitle, _rankRuleKey, _shareKey)
};
