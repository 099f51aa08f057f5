#pragma once

#include "app/managers.h"
#include "data/rewards/reward_list.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "metagame/records/common/local_annex.h"
#include "ui/window.h"

// One thing of the gift. Gear also tells how long it lasts and what it improves.
class RegressionActivitiesRewardItem final : public CommonRewardItem {};

// A gift for a player who has come back after a break. However the popup is closed, the gift is
// collected.
class RegressionActivitiesRewardPopup final : public GameScreen::Window {
 public:
  using Offer = HandlerResponses::SpecialRemoteOffer;

  void Setup(std::shared_ptr<const Offer> offer);
  // Whether a gift waits to be shown, or is on display.
  bool HasValue() const { return localData != nullptr; }
  // A late answer of the server may still bring a gift that has been collected.
  bool HasCollected(const Offer& offer) const;

  void Show() override;
  void Dismiss() override;
  void CliamReward();

 private:
  void Wire(Wiring& w) override;
  void SpawnRewardItem();

  std::shared_ptr<const Offer> localData;
  UniqueId _collected;
  std::vector<Ref<RegressionActivitiesRewardItem>> RewardItemGoList;

  Template<RegressionActivitiesRewardItem> _rewardItem;
  Ref<SceneObject> _rewardParentGo;
  FIELDS_AND(GameScreen::Window, _rewardItem, _rewardParentGo)
};

// Queues the popup when the server has a gift.
class ReturnGiftController final : public Component {
  void OnCreated() override;
  void QueueGift();
};
