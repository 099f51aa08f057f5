#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

class GarageCamera;

// One skill of the new tank's tech tree.
class NewTankSkillCell final : public ui::Widget {
 public:
  Ref<Image> icon;
  Ref<Text> skillName;
  FIELDS(icon, skillName)
};

// Presents a tank that the player has just got: it stands in the hall, beside the figures that it
// reaches with all upgrades and the skills of its tech tree.
class GetNewTankWindow final : public GameScreen::Window {
 public:
  // With `isFirstPay`, the window waits in the popup queue until the player is at home.
  void Inter(const Def<TankData>& tank, bool isFirstPay);
  void SetTankData(const Def<TankData>& tank);
  // Leaves for the tank's upgrades.
  void BuyTank();

  void Show() override;
  void Dismiss() override;

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void SelectTank();
  void ShowAttributes();
  void ShowSkills();
  void TakeCamera();
  void SetCurrentShowTankInfo();
  void UpdateTankPrtternAndDecal();
  Routine SkillListAnim();

  Def<TankData> _tankData;
  std::shared_ptr<TankItem> _selected;
  std::vector<Ref<NewTankSkillCell>> _techCellList;
  Ref<GarageCamera> _camera;
  Vector3 _initialPosOffset{0};
  RoutineHandle _entrance;

  Ref<SceneObject> _content, _hasVip, _subWeaponPanel;
  Ref<ScrollView> _scrollRect;
  Template<NewTankSkillCell> _cell;
  Ref<Text> _armorTank, _damageTank, _rateOfFireTank, _speedTank, _title, _tier, _power, _tankType,
      _subWeaponNameText;
  Ref<Image> _armorSlider, _damageSlider, _rateOfFireSlider, _speedSlider, _subWeaponIcon;
  Ref<Button> _openCustomsButton;
  Vector3 _cameraPos{228, 10, 38};  // Yaw, pitch and field of view.
  Vector3 _getNewTankPosOffset{-1.3f, 0, 0};
  LocalizationKey _localizedTier = "newTank.tier";
  FIELDS_AND(GameScreen::Window, _content, _hasVip, _subWeaponPanel, _scrollRect, _cell, _armorTank,
             _damageTank, _rateOfFireTank, _speedTank, _title, _tier, _power, _tankType,
             _subWeaponNameText, _armorSlider, _damageSlider, _rateOfFireSlider, _speedSlider,
             _subWeaponIcon, _openCustomsButton, _cameraPos, _getNewTankPosOffset, _localizedTier)
};

namespace Screens {
inline const ui::ScreenKey GetNewTank{
    "GetNewTank", ui::Windows<GetNewTankWindow>(), {.title = "newTank.title"}};
}  // namespace Screens
