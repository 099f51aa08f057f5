#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/widget.h"

class DiscountTag;

// One tank in the lists of the garage: its picture, tier, power and price, and how it stands with
// the player.
class TankItemList final : public ui::Widget {
 public:
  Event<TankItemList&> EventItemSelected;  // The player has tapped it.

  void Setup(std::shared_ptr<TankItem> tank);
  void Refresh() { Setup(_tank); }
  // A selected cell is a little larger.
  void Selected(bool selected);
  void OnSelected();
  void SaveLockedLocalTankData();
  // Opens the tank's tech tree.
  void SetTechTree();
  void ShowHighlight();
  void HideHighlight();

  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  const Ref<SceneObject>& SwtichTankTutorialStepTwo() const { return _swtichTankTutorialStepTwo; }

 private:
  void Defaults() override { _highlightObjs.resize(1); }
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void Equipped();
  void ShowOwnPoints();
  void ShowDiscount();
  void NewTankTips();

  std::shared_ptr<TankItem> _tank;
  std::shared_ptr<TankItem> _own;  // The player's item of the tank; null if he lacks it.

  Ref<Text> _tankName, _tankTier, _powerValue;
  Optional<Text> _localPointsAmount, _badgeText;
  Ref<Image> _tankTumb, _lockImage;
  Optional<Image> _bgSelected, _premiumImage, _bottomBar, _premiumBG, _eightTierBg, _badge;
  Optional<DiscountTag> _discountTag;
  // The rank that unlocks the tank stands where an own one has its tech points.
  Optional<SceneObject> _notUnlocked, _ownPoints, _troop, _newTankTip, _swtichTankTutorialStepTwo;
  Ref<SceneObject> _selectGo;
  std::vector<Ref<SceneObject>> _highlightObjs;
  Vector2 _size{212, 108}, _selectedSize{216, 112};
  bool _onNameColor = false;
  FIELDS(_tankName, _tankTier, _powerValue, _localPointsAmount, _badgeText, _tankTumb, _lockImage,
         _bgSelected, _premiumImage, _bottomBar, _premiumBG, _eightTierBg, _badge, _discountTag,
         _notUnlocked, _ownPoints, _troop, _newTankTip, _swtichTankTutorialStepTwo, _selectGo,
         _highlightObjs, _size, _selectedSize, _onNameColor)
};
