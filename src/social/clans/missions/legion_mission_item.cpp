/*
 * Draws one field of the board, which shows either a mission with its progress or a reward with
 * its state. The window hands in fresh items at each update, and the cell compares a mission with
 * what it shows already to decide whether to flash. A tap on the reward claims it or opens its
 * tips; both ask the window first whether the player has contributed enough.
 */
#include "social/clans/missions/legion_mission_item.h"

#include "app/session.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/missions/missions_manager.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/clans/missions/legion_mission_window.h"
#include "ui/kit/progress_track.h"
#include "ui/kit/reward_tile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LegionMissionItem);

namespace {

constexpr double kPauseAfterClaim = 1;  // Seconds.

}  // namespace

void LegionMissionItem::Wire(Wiring& w) {
  w.StartsHidden(_flushLight, _finishBg, claimEffect, _redObj);
  w.Click(_reward->AsButton(), [this] {
    // The second of two quick taps must not open the tips over what the first has won.
    if (!currentReward || Time::Real() - _claimedAt < kPauseAfterClaim) return;
    // Locked and claimed rewards both lead to the tips.
    currentReward->State == RewardState::CanCollet ? ClaimRewardOnClick() : ShowRewardTips();
  });
}

void LegionMissionItem::Hide() {
  _missionItem->SetActive(false);
  _rewardItem->SetActive(false);
}

UniqueId LegionMissionItem::CurrentRewardId() const {
  return currentReward ? IdOf(currentReward->Data()) : UniqueId();
}

void LegionMissionItem::ShowProgress() {
  // Progress beyond the target is cut off: 12 of 10 is shown as 10 of 10. The finished background
  // set below also serves SetUpMission as the memory that the completion has been shown.
  _progress->Show(std::min(currentItem->Current, currentItem->Target), currentItem->Target);
  _finishBg->SetActive(currentItem->Current >= currentItem->Target);
  _flushLight->SetActive(false);
}

bool LegionMissionItem::SetUpMission(const std::shared_ptr<Clan9PalaceMissionItem>& item,
                                     float aniDelay) {
  isMission = true;
  _missionItem->SetActive(true);
  _rewardItem->SetActive(false);
  // Must be read before the new item replaces the old one, or no cell would count as new.
  const bool isFirst = !currentItem;
  currentItem = item;
  _missionTitle->SetText(item->Description());
  _taskIcon->SetSprite(item->Data()->Sprite());
  // Only a visible cell that has shown a mission before, and not yet as finished, flashes. A cell
  // filled for the first time with a finished mission shows the final state at once.
  const bool completes =
      !isFirst && ActiveInHierarchy() && item->Current >= item->Target && !_finishBg->ActiveSelf();
  if (!completes) {
    ShowProgress();
    return false;
  }
  _flushLight->SetActive(true);
  // Until the delay is over the old progress stays on the cell. The callback reads currentItem
  // when it runs, so it draws the latest item, not necessarily the one that started the flash.
  Invoke("Finish", aniDelay, [this] { ShowProgress(); });
  return true;
}

void LegionMissionItem::SetUpReward(const std::shared_ptr<Clan9PalaceRewardItem>& item) {
  isMission = false;
  _missionItem->SetActive(false);
  _rewardItem->SetActive(true);
  currentReward = item;
  SetRewardState(item->State);
}

void LegionMissionItem::SetRewardState(RewardState state) {
  if (!currentReward) return;
  if (currentReward->State == RewardState::CanCollet && state == RewardState::HasCollet)
    _claimedAt = Time::Real();
  currentReward->State = state;
  const auto entries = Rewards::EntriesOf(currentReward->Data()->Reward());
  // A reward without entries hides the tile; otherwise the first entry alone stands for the whole
  // reward.
  _reward->SetActive(!entries.empty());
  if (!entries.empty())
    _reward->Show(Rewards::LookOf(entries.front(),
                                  state == RewardState::HasCollet   ? ui::RewardState::Claimed
                                  : state == RewardState::CanCollet ? ui::RewardState::Ready
                                                                    : ui::RewardState::Locked));
  const bool ready = state == RewardState::CanCollet;
  _redObj->SetActive(ready && !LegionMissionWindow::ContributesTooLittle());
  // The effect is kept for a reward that needs the whole round: with nine missions, one with three
  // targets does not get it, one with nine does.
  const auto missions = App::MissionsManager().GetCurrentClanMissions();
  claimEffect->SetActive(ready &&
                         currentReward->Data()->TargetMissions().size() >= missions.size());
}

// The manager ignores a second claim, and books the reward.
void LegionMissionItem::ClaimRewardOnClick() {
  // The reward is tested first, so that a cell without one does not prompt the player about his
  // contribution.
  if (currentReward && LegionMissionWindow::CheckContribution())
    App::MissionsManager().GetClan9PalaceMissionReward(CurrentRewardId(), {});
}

void LegionMissionItem::ShowRewardTips() {
  if (!currentReward || !LegionMissionWindow::CheckContribution()) return;
  const auto entries = Rewards::EntriesOf(currentReward->Data()->Reward());
  if (!entries.empty())
    RewardItemTipsPopup::Get()->ShowItem(Rewards::ItemOf(entries.front()), &RectOf(*_reward));
}
