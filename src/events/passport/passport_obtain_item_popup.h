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
  Ref<Text> _extraRewardTipsText;
  Ref<Button> _buyExtraPassButton;
  Ref<Image> _bgIcon;
  FIELDS_AND(ObtainItemPopupView, _bgIcon, _extraRewardsLockedTipPanel, _lockedItemParent,
             _extraRewardItem, _extraRewardTipsText, _buyExtraPassButton)
};
