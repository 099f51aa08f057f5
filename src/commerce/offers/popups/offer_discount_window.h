#pragma once

#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "ui/kit/marks.h"
#include "ui/window.h"

// How a discount on upgrades, their waits or tanks is described.
struct DiscountTexts {
  std::string title1, title2;  // The two lines of its title.
  std::string type, value, description, tiers, button;
  Asset<Sprite> picture;

  std::string Title() const { return title2.empty() ? title1 : title1 + " " + title2; }
};
DiscountTexts TextsOf(const HandlerResponses::SpecialRemoteOffer& offer);

// Announces one discount, and leads to where it counts.
class OfferDiscountWindow final : public GameScreen::Window {
 public:
  void Setup(SpecialRemoteOfferManager::OfferPtr offer);
  void OnClick();

 private:
  void Wire(Wiring& w) override;

  SpecialRemoteOfferManager::OfferPtr _offer;

  Ref<Text> _title1Text, _title2Text, _discountText, _descriptionText, _tiersText, _buttonText;
  Ref<Image> _icon;
  Ref<ui::TimerChip> _countDown;
  Ref<Button> _goButton;
  FIELDS_AND(GameScreen::Window, _title1Text, _title2Text, _discountText, _descriptionText,
             _tiersText, _buttonText, _icon, _countDown, _goButton)
};
