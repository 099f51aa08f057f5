#pragma once

#include <span>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/rewards/reward_list.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class CommonRewardItem;
class RankReward;
class RankTankItem;

// The celebration of a new rank or level, with its rewards and what it unlocks. It pays nothing.
// Call `Setup` while it is hidden; the reveal starts when it is shown.
class RankUpPopupRewardsController final : public ui::Widget {
 public:
  // The player has pressed OK.
  Event<> OnPopupClose;

  // The promotion in the first battle is not celebrated. After this call, the next celebration also
  // shows the ranks from that battle.
  static void OweFirstRanks();
  static void ForgetFirstRanks();
  // Without a rank the popup stays transparent.
  void Setup(const Def<RankData>& rank);
  void Setup(const Def<PlayerLevelData>& level);
  void ContinuePressed();
  void ShowRewarderAnim();
  void ClearRewardItems();
  float PopupAlpha() const;
  void SetPopupAlpha(float alpha);
  // Whether the reward has more than two kinds of ammunition in equal amounts.
  static bool CheckIsShellGroup(std::span<const PassportUtil::RewardEntry> rewards);

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void Prepare(bool isRank);
  template <class T>
  T& InstantiateItem(const Template<T>& original, SceneObject& container);
  void AddReward(const PassportUtil::RewardEntry& reward, bool asShellGroup = false);
  Routine UnlockButton();
  Routine RewarderAnim();
  Routine ContainerScrollAnimation();

  std::vector<Ref<SceneObject>> _AnimList;
  bool _filled = false;

  Ref<CanvasGroup> _canvasGroup, _OkButton;
  Ref<Button> _oKButton;
  Ref<Text> _titleText, _badgeText, _levelText, _specialRewardText, _rewardText;
  Ref<Image> _badgeIcon;
  Ref<SceneObject> _rankIconPanel, _levelIconPanel, _specialRewardsPanel, _specialRewardsContainer,
      _rewardsContainer, _camerEff;
  Ref<ScrollView> _scrollRect;
  Template<CommonRewardItem> _rewardItem;
  Template<RankTankItem> _tank;
  Template<RankReward> _feature;
  LocalizationKey _rankUpTitleKey = "promotion.rank", _levelUpTitleKey = "promotion.level",
                  _tankUnlockKey = "promotion.tanks", _functionUnlockKey = "promotion.features",
                  _rankUpKey = "promotion.rankRewards", _levelUpKey = "promotion.levelRewards";
  FIELDS(_canvasGroup, _OkButton, _oKButton, _titleText, _badgeText, _levelText, _specialRewardText,
         _rewardText, _badgeIcon, _rankIconPanel, _levelIconPanel, _specialRewardsPanel,
         _specialRewardsContainer, _rewardsContainer, _camerEff, _scrollRect, _rewardItem, _tank,
         _feature, _rankUpTitleKey, _levelUpTitleKey, _tankUnlockKey, _functionUnlockKey,
         _rankUpKey, _levelUpKey)
};
