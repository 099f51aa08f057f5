#pragma once

#include <memory>
#include <vector>

#include "data/fwd.h"
#include "ui/widget.h"

class TankTechTreePopupInfo;

// The card of a tank in the collection: its power, its own tech points and its skills.
class ArmyPowerItem final : public ui::Widget {
 public:
  void Setup(std::shared_ptr<TankItem> tank);
  // Opens the preview of a locked tank, and the upgrades of any other.
  void OnClick();

  const std::shared_ptr<TankItem>& Tank() const { return _tank; }
  // Shown while the player lacks the tank; the owning cell switches it.
  const Ref<SceneObject>& LockedContent() const { return _lockedConentObject; }

 private:
  void Defaults() override { _premiumObjects.resize(1); }
  void Wire(Wiring& w) override;

  std::shared_ptr<TankItem> _tank;
  std::vector<Ref<TankTechTreePopupInfo>> techCellList;

  Ref<Text> _tankName, _tankTier, _powerValue, _localPointsAmount, _tankType;
  Ref<Image> _tankIcon, _tankTypeIcon, _topBg, _bg;
  std::vector<Ref<SceneObject>> _premiumObjects;
  Ref<SceneObject> _lockedConentObject, __techCellParent;
  Template<TankTechTreePopupInfo> _techCell;
  FIELDS(_tankName, _tankTier, _powerValue, _localPointsAmount, _tankType, _tankIcon, _tankTypeIcon,
         _topBg, _bg, _premiumObjects, _lockedConentObject, __techCellParent, _techCell)
};
