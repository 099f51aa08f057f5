#pragma once

#include "core/types/currency.h"
#include "core/types/unique_id.h"
#include "ui/widget.h"

enum class CurrencyRewardedType {
  HC,
  SC,
  TechTreePoints,
  LocalTechTreePoints,
  ScorePoints,
  VipPointsPoints,
  Coupons,
  OneDayVIP,
  Energy
};

// A banner over the whole screen that announces one amount. The menus have one:
//   co_await ui::Get<CurrencyRewardedView>()->StartAnimation(CurrencyRewardedType::Energy, 5);
class CurrencyRewardedView final : public ui::Widget {
 public:
  // `couponsId` names the coupon of the kind `Coupons`. For an unknown coupon, the title and the
  // picture stay as they are.
  void Setup(CurrencyRewardedType currencyType, int currencyAmount, UniqueId couponsId = {});
  // Shows the banner for 1.4 s, calls `onFinish`, and with `deactivate` hides the banner again.
  Routine StartAnimation(CurrencyRewardedType currencyType, int currencyAmount,
                         bool deactivate = true, std::function<void()> onFinish = {},
                         UniqueId couponsId = {});

  // Switches on the garage's chest stand and its camera.
  void SetupScreen();
  // Hides the banner, and with `deactivateBackground` switches the stand off.
  void TearDownScreen(bool deactivateBackground);

 private:
  void Wire(Wiring& w) override;

  Ref<SceneObject> _banner;
  Ref<Image> _glow, _currencyImage;
  Ref<Text> _titleLabel, _amountReceivedLabel;
  FIELDS(_banner, _glow, _currencyImage, _titleLabel, _amountReceivedLabel)
};

// A small cell with an amount of gems or coins.
class CurrencyRewardItem final : public ui::Widget {
 public:
  // Every currency but `Hard` is shown as coins.
  void SetUp(Currency currency, int amount);

 private:
  Ref<Image> _thumb;
  Ref<Text> _currencyAmount;
  FIELDS(_thumb, _currencyAmount)
};
