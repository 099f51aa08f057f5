// The two views of the popup that sells the membership.
#pragma once

#include "commerce/subscription/subscription_cards.h"

// One plan to choose.
class PremiumPlanButton final : public ui::Wired<Button> {
 public:
  void Show(PackItemData& plan, bool selected);

 private:
  Ref<SceneObject> _selection, _freeMark;
  Ref<Image> _face, _picture;
  Ref<Text> _name, _priceText;
  FIELDS_AND(ui::Wired<Button>, _selection, _freeMark, _face, _picture, _name, _priceText)
};

// The three plans, the benefits, and the button that buys the chosen plan.
class PremiumPopupController final : public ui::Widget {
 public:
  // A pack that is none of the plans changes nothing.
  void SelectPlan(const Def<PackItemData>& pack);
  void Refresh();

  Event<Def<PackItemData>> BuyTapped;

 private:
  void Defaults() override { _plans.resize(3); }
  void Wire(Wiring& w) override;
  void OnEnabled() override;

  std::vector<Def<PackItemData>> _packs;
  Def<PackItemData> _selectedPack;
  std::vector<Ref<PremiumPlanButton>> _plans;
  Ref<PremiumRewardsFill> _benefits;
  Ref<VipShortcuts> _shortcuts;
  Ref<Text> _headline, _tips, _buyText;
  Ref<Button> _buyButton;
  FIELDS(_plans, _benefits, _shortcuts, _headline, _tips, _buyText, _buyButton)
};

// The one welcome offer, with the drone that is free for members. The first time, it can be closed
// only after a countdown.
class SubscriptionOfferController final : public ui::Widget {
 public:
  static constexpr std::string_view CountDownRecordKey = "SubscriptionCountDonw_";

  void Refresh();
  bool IsCountingDown() const { return _countDownText->ActiveInHierarchy(); }

  Event<Def<PackItemData>> BuyTapped;
  Event<> Declined;

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  Routine ShowCloseWindowCountDown();

  Def<PackItemData> _subscriptionOffer;
  int CountDown = 5;
  Ref<PremiumRewardsFill> _benefits;
  Ref<Text> _droneTitle, _countDownText, _extras;
  Ref<Image> _droneIcon;
  Ref<Button> _declineButton;
  Ref<ui::PriceButton> _buyButton;
  FIELDS(CountDown, _benefits, _droneTitle, _countDownText, _extras, _droneIcon, _declineButton,
         _buyButton)
};
