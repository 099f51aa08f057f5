#pragma once

#include <functional>
#include <memory>

#include "data/customs/customs_showcase.h"
#include "data/fwd.h"
#include "data/store/order.h"
#include "garage/action_panel/buy_region.h"
#include "ui/kit/price_button.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class AccessoryWeaponInfoWindow;
class AttributesInfoWindow;
class ClanHelpButtons;
class HardTankShareBuyItem;
class DiscountTag;
class FlashFeedback;
class VipDurations;
enum class AccessoryWeapon;
enum class TankPartName;
namespace ui {
class TimerChip;
}

// The action panel: what the selected item does to the tank, and what can be done with it at what
// price. `ui::Get<BuyButtonWindow>()` is the garage's, for tanks and part upgrades, and
// `Windows::BuyDecorateWindow` that of the decoration. A page lists its panel among its screen's
// windows, and the garage's tank selectors fill it. See docs/upgrades.md.
class BuyButtonWindow final : public GameScreen::Window {
 public:
  using BuyRegionVeding = ::BuyRegionVeding;
  using BuyRegionStates = ::BuyRegionStates;
  using BuyablePtr = std::shared_ptr<IBuyable>;

  // `SuccessOnBuying` is raised after a successful purchase or claim, and `PressedBuyButton` at
  // each tap that starts a purchase.
  Event<const OrderPtr&> SuccessOnBuying;
  Event<BuyRegionVeding> PressedBuyButton;

  // Offers `selected`, beside the item of its kind that the tank wears. Either may be null.
  void Setup(BuyablePtr selected, BuyablePtr equipped, BuyRegionVeding vending);
  void SetupClanCardAttribute(std::shared_ptr<SocialCardItem> selected);

  BuyRegionVeding Vending() const { return _currentVending; }
  // The last state that stands for an action. A lock that only covers the action doesn't change it.
  BuyRegionStates State() const { return _currentState; }
  // The rank that unlocks the item, unless it is unlocked.
  const Def<RankData>& LockedRank() const { return _currentLockedRank; }
  // The item's order while it is being bought, delivered or waits for its claim.
  const OrderPtr& Order() const { return _order; }
  DateTime ExpirationDate() const { return _expires.withVip; }
  // Copies the five values above from another panel.
  void CopyState(const BuyButtonWindow& other);

  AttributesInfoWindow& Attributes() const;
  AccessoryWeaponInfoWindow& WeaponAttributes() const;

  void Show() override;
  void Dismiss() override;
  // Hides the panel while the decoration page gives a free view of the tank.
  void DecorateShowBuyView(bool isDecorateView, bool isShow);
  void ContentActive(bool state);
  void SetGotoPremiumStoreActive(bool state);

  // The title and the accessory weapon's skill (panel_skills.cpp).
  void SetTitle();
  void SetTitle(AccessoryWeapon type);
  void SetAttributeTitle();
  void SetSpecialEffect(const TankData& tank);
  void ShowSpecialEffect(bool show);
  // The tank's tech skill, and a drone's skill. The latter hides for null.
  void TankSkillData(std::shared_ptr<TankItem> tank);
  // Shows the drone's skill. The text is hidden for null and for a drone without a skill.
  void ShowDroneSkillPop(const DronePowerUpData* drone);
  bool ShowsDroneSkillPop() const;
  void UpdateClanCardExpiredTime(DateTime expireTime);
  void UpdateClanCardExpiredTime(TimeSpan span);

  // What the buttons do (panel_actions.cpp).
  void BuyItem();
  void BuyItemWithoutConfirmation();
  void EquipItem();
  void Replace();
  void UnequipClick();
  void ClaimOrder();
  void ClaimOrder(const OrderPtr& order, std::function<void(bool claimed)> callback);
  void ClaimOrderWithoutConfirmation(const OrderPtr& order,
                                     std::function<void(bool claimed)> callback);
  void RequestHelpForClan();
  void OpenPartItemPop();
  void OpenTechTree();
  void OpenGarage();
  void OpenVipStore();
  void GotoVipStore();
  void ShowPremiumStore();
  void ShowPremiumPopup();
  void ShowUnlocking();
  void ActityCustomsGoto();
  void GotoJoinClan();

  static void PlayBuySound(Currency currency);
  // Called when a purchase that started here has been paid, or an order has been claimed.
  void Success(const OrderPtr& order);
  void RefreshLists();
  // The message that follows an action.
  void StateTipFunction(BuyRegionStates state);

 private:
  struct Expiry {
    bool IsSet() const { return withVip.IsSet() || withoutVip.IsSet(); }
    DateTime withVip, withoutVip;
    // How long the item lasts without VIP, or zero if becoming a VIP would not prolong it.
    TimeSpan life;
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;

  void Reset(BuyablePtr selected, BuyRegionVeding vending);
  void SetState(BuyRegionStates state);
  void ShowPrice();
  void ShowStateTexts(BuyRegionStates state);
  void ShowDurations();
  void ShowTankTier();
  void ShowWeaponUnlocking();
  void ShowTechSkill();

  // The delivery (delivery_view.cpp).
  void ShowWhetherUpgradesWait();
  void StepDelivery();
  ui::PriceLook FinishPrice() const;

  // Activities that give the item away (activity_goods.cpp).
  ActityCustomsType GetActivityCustomsType() const;
  void SetActivityCustomsTipButtonText();

  bool NeedsConfirmation() const;
  void ReplaceNow();
  int Unequip();
  void ReplaceOtherSlot(int index) const;
  void Claim(OrderPtr order, bool skipConfirmation, std::function<void(bool)> callback);

  BuyRegionVeding _currentVending = BuyRegionVeding::None;
  BuyRegionStates _currentState = BuyRegionStates::Buy, _shownState = BuyRegionStates::None;
  Def<RankData> _currentLockedRank;
  OrderPtr _order;
  BuyablePtr _tankUnlockingInfo;
  std::shared_ptr<SocialCardItem> _clanCard;
  Expiry _expires;
  std::shared_ptr<TankItem> _tankData;
  // Only the last of several messages is shown.
  bool canTip = true;
  RealTime _lastUpgradePartsTime{-1}, _lastBuyCustomsTime{-1}, _lastAnswer{-1};
  int _shownSeconds = -1;

  Ref<SceneObject> _content, _details, _actions;
  Ref<Text> _titltText, _customsTitleText;
  Ref<AttributesInfoWindow> _attributes;
  Ref<AccessoryWeaponInfoWindow> _weaponAttributes;
  Ref<SceneObject> _accessoryWeaponSkillInfoGo;
  Ref<Text> _accessoryWeaponSkillText;
  Ref<Button> _techSkillButton;
  Ref<Image> _skillIcon;
  Ref<Text> _skillNameTitle;
  Ref<SceneObject> _droneSkillPop;
  Ref<Text> _droneSkillPopTitle, _droneSkillPopContent;

  // One object for each state.
  Ref<SceneObject> _buyState, _equipState, _equippedState, _claimForHCState, _claimState,
      _maxedUpgrade, _lockedState, _buyReplaceState, _replaceState, _removeState,
      _activityLockedState, _vipLockedState, _functionLocked, _accessoryWeaponUnlockInfoGo,
      _clanCardUnlockPanel, _equipTankTierState;

  Ref<HardTankShareBuyItem> _shredPrice;
  Ref<ui::PriceButton> _buyButton, _claimForHC;
  Ref<DiscountTag> _discountTag, _discountClaimTag;
  Ref<VipDurations> _premiumComparison;
  Ref<SceneObject> _vipExclusiveContent;
  Ref<Text> _equipText, _equippedText, _lockedText, _lockedButtonText, _functionLockedText,
      _equipTankTierText, _activityCutomsText;
  Ref<Button> _equipButton, _claimButton, _lockedButton, _replaceButton, _buyReplaceButton,
      _removeButton, _activityButton, _vipButton, _tierButton, _clanButton, _gotoPremiumButton;
  Ref<Text> _accessoryWeaponUnlockConditionText, _accessoryWeaponUnlockSliderText;
  Ref<Image> _accessoryWeaponUnlockSlider;
  Ref<SceneObject> _clanCardPremiunPanel;
  Ref<Text> _clanCardDurationText, _clanCardLimitPeopleText;

  Ref<SceneObject> _deliveryTimeNoVip, _deliveryTimeVip;
  Ref<Text> _deliveryTimeLabel, _deliveryTimeLabelVip;
  Ref<Button> partItemButtonGo;
  Ref<Text> partItemTextForUpgarde, partItemTextForSpeedup;
  Ref<ClanHelpButtons> _clanHelp;
  Ref<FlashFeedback> _flashFeedback;

  FIELDS_AND(GameScreen::Window, _content, _details, _actions, _titltText, _customsTitleText,
             _attributes, _weaponAttributes, _accessoryWeaponSkillInfoGo, _accessoryWeaponSkillText,
             _techSkillButton, _skillIcon, _skillNameTitle, _droneSkillPop, _droneSkillPopTitle,
             _droneSkillPopContent, _buyState, _equipState, _equippedState, _claimForHCState,
             _claimState, _maxedUpgrade, _lockedState, _buyReplaceState, _replaceState,
             _removeState, _activityLockedState, _vipLockedState, _functionLocked,
             _accessoryWeaponUnlockInfoGo, _clanCardUnlockPanel, _equipTankTierState, _shredPrice,
             _buyButton, _claimForHC, _discountTag, _discountClaimTag, _premiumComparison,
             _vipExclusiveContent, _equipText, _equippedText, _lockedText, _lockedButtonText,
             _functionLockedText, _equipTankTierText, _activityCutomsText, _equipButton,
             _claimButton, _lockedButton, _replaceButton, _buyReplaceButton, _removeButton,
             _activityButton, _vipButton, _tierButton, _clanButton, _gotoPremiumButton,
             _accessoryWeaponUnlockConditionText, _accessoryWeaponUnlockSliderText,
             _accessoryWeaponUnlockSlider, _clanCardPremiunPanel, _clanCardDurationText,
             _clanCardLimitPeopleText, _deliveryTimeNoVip, _deliveryTimeVip, _deliveryTimeLabel,
             _deliveryTimeLabelVip, partItemButtonGo, partItemTextForUpgarde,
             partItemTextForSpeedup, _clanHelp, _flashFeedback)
};

namespace Windows {
inline const ui::Key<BuyButtonWindow> BuyDecorateWindow{"BuyDecorateWindow"};
}
