#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "ui/window.h"

class TankTechTreePopupInfo;
class TechTreeNode;

// The nodes of the tank's tech tree that have a skill, in the tree's order.
std::vector<const TechTreeNode*> SkillNodesOf(const TankItem& tank);

// All about one tank: its history, its figures with all upgrades, its skills, and its accessory
// weapon.
class TankInfoPopup final : public GameScreen::Window {
 public:
  // Before the popup is appended.
  void SetUp(const Def<TankData>& tank);
  void Show() override;

 private:
  void SetupSubWeapon();

  std::shared_ptr<TankItem> tankItem;
  std::vector<Ref<TankTechTreePopupInfo>> techCellList;

  Ref<Image> _thumbnail, _typeImage, _subWeaponIcon;
  Ref<Text> _modelText, _typeText, _countryText, _timeText, _briefIntroductionText, _armorMaxText,
      _attackMaxText, _shootingSpeedText, _moveSpeedText, _subWeaponTitleText,
      _subWeaponDescriptionText;
  Ref<SceneObject> _subWeaponPanel, __techCellParent;
  Template<TankTechTreePopupInfo> _techCell;
  LocalizationKey _oneShot = "tankInfo.perMinute", _kilometre = "tankInfo.speedUnit",
                  _machineGunDescriptionKey = "tankInfo.machineGun",
                  _rocketDescriptionKey = "tankInfo.rockets";
  FIELDS_AND(GameScreen::Window, _thumbnail, _typeImage, _subWeaponIcon, _modelText, _typeText,
             _countryText, _timeText, _briefIntroductionText, _armorMaxText, _attackMaxText,
             _shootingSpeedText, _moveSpeedText, _subWeaponTitleText, _subWeaponDescriptionText,
             _subWeaponPanel, __techCellParent, _techCell, _oneShot, _kilometre,
             _machineGunDescriptionKey, _rocketDescriptionKey)
};

// Four bars with a tank's present attributes.
class TankInfoWindow final : public GameScreen::Window {
 public:
  void Setup(const std::shared_ptr<TankItem>& tank, const std::shared_ptr<TankItem>& = nullptr);

 private:
  Ref<Slider> _attackSlider, _armorSlider, _fireSlider, _movementSlider;
  Ref<Text> _attack, _armor, _fire, _movement;
  FIELDS_AND(GameScreen::Window, _attackSlider, _armorSlider, _fireSlider, _movementSlider, _attack,
             _armor, _fire, _movement)
};
