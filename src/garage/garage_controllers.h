#pragma once

#include "core/app/singleton.h"
#include "engine/graphics/camera.h"

class GarageCamera;
class GarageFocusManager;
class GarageTankSelectControllerList;
class SupplyBoxCamera;
class UpgradeCamera;

// The garage's cameras and its chosen slot. The controllers that live with the garage are
// components of this object, and `App::Get` finds them (see app/managers.h). The look-ups here are
// templates so that only their callers need the header of the class.
class GarageControllers final : public Framework::Singleton<GarageControllers> {
 public:
  explicit GarageControllers(Camera& mainCamera) : _mainCamera(&mainCamera) {}

  Camera& MainCamera() const { return *_mainCamera; }
  // The cameras of the views that draw a model of their own.
  Ref<Camera> PiggyBankCamera, StoreChestCamera, BattlePackCamera, OpenChestCamera;
  Ref<SceneObject> OpenChestTransform;

#define ON_MAIN_CAMERA(Name)                        \
  template <class T = ::Name>                       \
  T* Name() const {                                 \
    return _mainCamera->template GetComponent<T>(); \
  }
  ON_MAIN_CAMERA(UpgradeCamera)
  ON_MAIN_CAMERA(SupplyBoxCamera)
  ON_MAIN_CAMERA(GarageCamera)
  ON_MAIN_CAMERA(GarageFocusManager)
#undef ON_MAIN_CAMERA

  // The troop's slot whose tank is being chosen, and its selector.
  int SelectIndex = 0;
  template <class List = GarageTankSelectControllerList>
  auto* GarageTankSelectController() const {
    return GetComponent<List>()->GetGarageTankSelectControllerForIndex(SelectIndex);
  }

 private:
  Ref<Camera> _mainCamera;
};
