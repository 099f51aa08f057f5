#pragma once

#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "ui/kit/reward_tile.h"

namespace ui {
class PriceButton;
}

// The reveal popup of a battle pass. Below the rewards it shows a player without the extra track
// what that would have brought him, and sells it.
class PassportObtainItemPopup final : public ObtainItemPopupView {
 public:
  // Shows a claim that has been booked. Its chests open when the popup has closed.
  void Setup(const HandlerResponses::MilitaryMeritResult& result);
  void PurchaseExtra();

 private:
  void Wire(Wiring& w) override;

  int _category = 0;

  Ref<SceneObject> _extraRewardsLockedTipPanel, _lockedItemParent;
  Template<ui::RewardTile> _extraRewardItem;
  std::vector<Ref<ui::RewardTile>> _lockedItems;
  Ref<Text> _extraRewardTipsText, _buyText;
  Ref<Button> _buyExtraPassButton;
  Ref<Image> _bgIcon;
  LocalizationKey _category0BuyKey = "pass.unlock", _category1BuyKey = "pass.unlock.honour",
                  _category2BuyKey = "pass.unlock.war", _category0RewardTipsKey = "pass.missed",
                  _category1RewardTipsKey = "pass.missed.honour",
                  _category2RewardTipsKey = "pass.missed.war";
  FIELDS_AND(ObtainItemPopupView, _bgIcon, _extraRewardsLockedTipPanel, _lockedItemParent,
             _extraRewardItem, _extraRewardTipsText, _buyText, _buyExtraPassButton,
             _category0BuyKey, _category1BuyKey, _category2BuyKey, _category0RewardTipsKey,
             _category1RewardTipsKey, _category2RewardTipsKey)
};
