/*
 * Declares the window that offers the follow reward, with the state its steps share: the reusable
 * reward rows, the link and collect buttons that take turns, and the waiting sign between them.
 */
#pragma once

#include <vector>

#include "app/menus/first_visit.h"
#include "ui/window.h"

class RewardItemBase;
namespace ui {
class TimerChip;
}

// Offers a one-off reward for following the game's page on a social network.
class FollowFackbookPopup final : public GameScreen::Window,
                                  public App::FirstVisit<FollowFackbookPopup> {
 public:
  static constexpr char kSeenKey[] = "FollowFaceBookWindowNotNew";

  // The flag is only kept for callers. Neither Show nor CollectClick reads or changes it.
  void UpdateReward(bool hasReward) { _hasReward = hasReward; }
  bool HasFreeReward() const { return _hasReward; }

  void Show() override;
  void GoToFackBookClick();
  void CollectClick();
  // Can be called again at any time, since it updates the existing rows.
  void SetupRewards();

 private:
  void Wire(Wiring& w) override;
  void Close();

  bool _hasReward = false;
  // Row i shows reward i; the list never shrinks.
  std::vector<Ref<RewardItemBase>> _rows;

  Template<RewardItemBase> _rewardItem;
  Ref<SceneObject> _rewardItemParent, _waiting;
  Ref<Button> _goFackBookButton, _collectRewardButton;
  Ref<ui::TimerChip> _continuedTimeText;
  Ref<Image> _rewardIcon;
  Ref<Text> _rewardNumberText;
  LocalizationKey _collectTipKey = "follow.collected";
  FIELDS_AND(GameScreen::Window, _rewardItem, _rewardItemParent, _waiting, _goFackBookButton,
             _collectRewardButton, _continuedTimeText, _rewardIcon, _rewardNumberText,
             _collectTipKey)
};
