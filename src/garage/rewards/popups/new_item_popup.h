#pragma once

#include "data/fwd.h"
#include "ui/window.h"

class RaffleTicketsData;

// Announces a new cash coupon or new tickets for the lucky wheel. Queue it with the priority
// `High`.
class NewItemPopup final : public GameScreen::Window {
 public:
  // The button then leads to the store.
  void Setup(const Def<PackCouponData>& coupon);
  // The caller gives the button its action.
  void Setup(const Def<RaffleTicketsData>& tickets);
  // Replaces the action of the button and of a tap on the picture.
  void SetButtonEvent(std::function<void()> action) { _action = std::move(action); }
  void SetTexts(std::string title, std::string button, std::string description);
  static void GoToStore();

  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void RunAction();

  Ref<Text> _titleText, _buttomText, _descriptionText, _couponValue;
  Ref<Button> _button, _useButton;
  Ref<SceneObject> _cashCouponPanel, _raffleTicketsPanel;
  Ref<Image> _cashCouponIcon, _raffleTicketsIcon;
  std::function<void()> _action;
  FIELDS_AND(GameScreen::Window, _titleText, _buttomText, _descriptionText, _couponValue, _button,
             _useButton, _cashCouponPanel, _raffleTicketsPanel, _cashCouponIcon, _raffleTicketsIcon)
};

// A tank's card, which leads on to the presentation of the new tank.
class NewTankWindow final : public GameScreen::Window {
 public:
  void Init(const Def<TankData>& tank);
  void ToTankScreen();

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _tankIcon, _tankBG;
  Ref<Text> _tankTitle;
  Def<TankData> _tank;
  FIELDS_AND(GameScreen::Window, _tankIcon, _tankBG, _tankTitle)
};
