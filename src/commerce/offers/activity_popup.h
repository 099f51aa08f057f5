#pragma once

#include "metagame/records/fwd.h"
#include "ui/fwd.h"
#include "ui/kit/marks.h"

// The top bar's banner of a running discount on upgrades or tanks.
class ActivityPopup final : public ui::Widget {
 public:
  // Shows the offer in the top bar while `page` is open. Does nothing if the page is already
  // closing, because the banner would then take the place of the next page's title.
  void ShowOver(const GameScreen::Window& page, const HandlerResponses::SpecialRemoteOffer& offer);
  // Fills the banner and hides it.
  void RefreshDiscount(const HandlerResponses::SpecialRemoteOffer& offer);
  // It also hides itself when the offer ends.
  void SetActiveWindow(bool active) { SetActive(active); }
  void ClearDiscountInfo() { SetActive(false); }

 private:
  Ref<Image> _outline, _icon;
  Ref<Text> _titleText, _typeText, _tierRangeText, _valueText;
  Ref<ui::TimerChip> _countDown;
  FIELDS(_outline, _icon, _titleText, _typeText, _tierRangeText, _valueText, _countDown)
};
