#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/widgets/scrolling/scroll_rect_ex.h"

// A tank that the player owns, in the picker of a slot's tank. Its button tells what a tap does to
// that slot.
class TankEquipItem final : public ScrollRectItemEx {
 public:
  using TankPtr = std::shared_ptr<TankItem>;

  // `currentSlot` tells the slot that is being filled, below 0 for none.
  void AddListener(std::function<int()> currentSlot, std::function<void(const TankPtr&)> onClick);
  void Setup(TankPtr tank);

 private:
  void Wire(Wiring& w) override;

  std::function<int()> _onGetCurrentSlotIndex;
  std::function<void(const TankPtr&)> _onClick;
  TankPtr _tank;

  Ref<Image> _tumbnail, _background, _tierBackground, _topBackground;
  Ref<Text> _tankName, _tankTier, _powerValue;
  Ref<SceneObject> _premiumContent, _inBattleContent;
  Ref<Button> _removeButton, _replaceButton, _exchangeButton;
  FIELDS_AND(ScrollRectItemEx, _tumbnail, _background, _tierBackground, _topBackground, _tankName,
             _tankTier, _powerValue, _premiumContent, _inBattleContent, _removeButton,
             _replaceButton, _exchangeButton)
};
