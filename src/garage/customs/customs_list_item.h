#pragma once

#include "engine/canvas/scrolling/list_view.h"
#include "garage/customs/custom_standing.h"
#include "ui/kit/marks.h"
#include "ui/widget.h"

// A custom's card in the lists of the decorate page, for all kinds of customs.
class CustomsListItem final : public ui::Cell {
 public:
  Event<CustomsListItem&> EventItemSelected;
  // Raised when the owned piece runs out while the card is shown.
  Event<> ExpireAction;

  const CustomPtr& Item() const { return _item; }
  const CustomStanding& Standing() const { return _standing; }
  // `slot` is the troop's slot that is being decorated.
  void Setup(CustomPtr item, int slot);
  void SetSelected(bool selected);
  // What a tap does.
  void OnSelected();

 private:
  void Wire(Wiring& w) override;
  void ShowTime();
  void ShowPrice();

  CustomPtr _item;
  CustomStanding _standing;

  Ref<Image> _face, _thumbnail, _equippedImage, _currencyLabel, _skillIcon;
  Ref<Text> _customName, _attributeLabel, _remainingTime, _priceLabel, _sourceLabel;
  Ref<SceneObject> _selectObj, _lockedObj, _timeObj, _priceObj, _premium;
  Ref<SceneObject> _limitedTimeOfferPanel;
  Ref<Text> _remainingTimeLabel;
  Ref<ui::RedDot> _alert;
  Ref<ui::DiscountRibbon> _ribbon;
  Color _currentColor, _otherColor;
  float _selcetScale = 1.01f;
  FIELDS_AND(ui::Cell, _face, _thumbnail, _equippedImage, _currencyLabel, _skillIcon, _customName,
             _attributeLabel, _remainingTime, _priceLabel, _sourceLabel, _selectObj, _lockedObj,
             _timeObj, _priceObj, _premium, _limitedTimeOfferPanel, _remainingTimeLabel, _alert,
             _ribbon, _currentColor, _otherColor, _selcetScale)
};
