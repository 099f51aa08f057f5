#pragma once

#include "events/passport/passport_list_item.h"

class PassPortUIData;
namespace ui {
class DiscountRibbon;
class PriceButton;
}  // namespace ui

// Beside the track: the reward that the player has selected, or else what the extra track is worth.
class PassportRewardsArea final : public ui::Widget {
 public:
  using SelectData = PassportListItem::SelectData;

  // Shows the first reward of that side of a level. An empty annex changes nothing.
  void Setup(const LocalAnnex& annex, SelectData selectData);
  // Takes the selection back.
  void ShowIntroduction();
  // Call this when the pass has changed.
  void Refresh(const HandlerResponses::MilitaryMerit& pass);
  // Without a theme the area keeps its layout's pictures.
  void ShowTheme(const PassPortUIData& theme);
  // How many times more the extra track gives, told by the number of its last level's rewards.
  void ShowMultiple(int rewardCount);
  // How much cheaper the extra track is now; 0 for no discount.
  void ShowDiscount(int percent);

  const Ref<ui::PriceButton>& UnlockExtraButton() const { return _unlockExtraButton; }
  const std::optional<SelectData>& CurrSelectData() const { return _selectData; }

 private:
  void SetupRewardArea(const PassportUtil::RewardEntry& reward);
  void UpdateBottoms(const HandlerResponses::MilitaryMerit& pass);

  std::optional<SelectData> _selectData;

  Ref<SceneObject> _rewardItemPanel, _introducePanel, _notPurchasedPanel, _purchasedPanel;
  Ref<SceneObject> _canReceiveGo, _levelLockGo, _receivedGo;
  Ref<ui::RewardTile> _icon;
  Ref<Text> _titleText, _descriptionText, _bundleText, _multipleText, _multipleBuyText;
  Ref<Image> _mainRewardIcon;
  Ref<ui::PriceButton> _unlockExtraButton;
  Ref<ui::DiscountRibbon> _discount;
  FIELDS(_rewardItemPanel, _introducePanel, _notPurchasedPanel, _purchasedPanel, _canReceiveGo,
         _levelLockGo, _receivedGo, _icon, _titleText, _descriptionText, _bundleText, _multipleText,
         _multipleBuyText, _mainRewardIcon, _unlockExtraButton, _discount)
};
