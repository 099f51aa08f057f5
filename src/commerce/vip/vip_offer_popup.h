#pragma once

#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "data/rewards/reward_list.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

// A reward of the VIP offer. Tanks and customs sparkle.
class VipOfferRewardItem final : public RewardItemBase {
 public:
  void Show(const PassportUtil::RewardEntry& entry);

 private:
  Ref<SceneObject> _effect;
  Ref<Text> _tierText;
  FIELDS_AND(RewardItemBase, _effect, _tierText)
};

// The server's offer of rewards for becoming a member.
class VipOfferPopup final : public GameScreen::Window {
 public:
  static constexpr size_t MaxCount = 8, UseBigRewardItemMaxCount = 4, UseSmallStartCount = 2;

  // The rewards that are shown, in their order.
  static std::vector<PassportUtil::RewardEntry> SortedRewards(const LocalAnnex& rewards);

  void Setup(SpecialRemoteOfferManager::OfferPtr shown);
  void ShowSubscriptions();
  void CliamReward();

 private:
  void Wire(Wiring& w) override;

  SpecialRemoteOfferManager::OfferPtr offer;
  std::vector<Ref<VipOfferRewardItem>> _rewardObjs;
  Template<VipOfferRewardItem> _bigItem, _smallItem;
  Ref<SceneObject> _bigContent, _smallContent;
  Ref<Text> _story;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Button> _buyVipButton, _claimButton;
  FIELDS_AND(GameScreen::Window, _bigItem, _smallItem, _bigContent, _smallContent, _story,
             _timeLeft, _buyVipButton, _claimButton)
};
