#include "garage/customs/ui_model_controller.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "battle/input/touch_drag.h"
#include "battle/visual/tank_visual_customs.h"
#include "core/behaviours/rotators.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/animation/animator.h"
#include "engine/graphics/lighting.h"
#include "engine/graphics/renderer.h"
#include "garage/garage_controllers.h"
#include "profile/local_profile.h"

LIVES_WITH_GARAGE(UIModelController);

namespace {

// The layer of the preview's model, which only the preview's camera draws.
constexpr int kModelLayer = 25;
constexpr float kRoomDepth = -90, kTurnSpeed = 18;
constexpr Vector3 kTankEye{0, 2.2f, 9.5f}, kDroneEye{0, 0.66f, 2.85f};  // In the same direction.

void SetLayer(SceneObject& object) {
  object.layer = kModelLayer;
  for (SceneObject* child : object.Children()) SetLayer(*child);
}

}  // namespace

SceneObject& UIModelController::Root() {
  if (_root) return *_root;
  GarageControllers& garage = *GarageControllers::Instance();
  _root = &garage.Object().AddChild("ModelRoom", false);
  _root->SetLocalPosition({0, kRoomDepth, 0});
  _stand = &_root->AddChild("ModelStand").AddComponent<StageModel>();
  _pivot = &_root->AddChild("CameraRotator");
  _pivot->SetLocalPosition({0, 1, 0});
  _pivot->AddComponent<SimpleRotator>().SetRotationSpeed(kTurnSpeed);
  SceneObject& eye = _pivot->AddChild("DroneCamera");
  eye.SetLocalPosition(kTankEye);
  eye.LookAt(_pivot->Position());
  _droneCamera = &eye.AddComponent<Camera>();
  _droneCamera->fieldOfView = 32;
  _droneCamera->cullingMask = 1 << kModelLayer;
  _droneCamera->backgroundColor = {0, 0, 0, 0};
  _droneCamera->clear = Camera::Clear::Color;
  _droneCamera->SetEnabled(false);
  Lighting& light = eye.AddComponent<Lighting>();
  light.sunAngles = {48, 160};
  light.shadowStrength = 0;
  garage.MainCamera().cullingMask &= ~(1 << kModelLayer);
  return *_root;
}

Camera& UIModelController::DroneCamera() { return Root(), *_droneCamera; }
SceneObject& UIModelController::CameraRotator() { return Root(), *_pivot; }
SimpleRotator& UIModelController::Rotator() {
  return *CameraRotator().GetComponent<SimpleRotator>();
}

void UIModelController::SelectTank(std::shared_ptr<TankItem> tank, UniqueId decal, UniqueId pattern,
                                   UniqueId trail) {
  if (!tank) return ClearTank();
  Select({.name = fmt::format("the tank {}", tank->Name()),
          .assets = {tank->Data()->GarageTemplate(), tank->Data()->TemplateVisual()},
          .model = tank->Data()->GarageTemplate(),
          .required = App::UserProfile().EquippedTankId() == tank->UniqueId()},
         Wear{tank->UniqueId(), decal, pattern, trail});
}

void UIModelController::SelectDrone(std::shared_ptr<DroneItem> drone) {
  if (!drone) return ClearTank();
  const std::shared_ptr<DroneItem> worn = App::UserProfile().EquippedDrone();
  Select({.name = fmt::format("the drone {}", drone->Name()),
          .assets = {drone->GarageTemplate()},
          .model = drone->GarageTemplate(),
          .type = DownloadWindow::DownloadType::Drone,
          .required = worn && worn->UniqueId() == drone->UniqueId()},
         {});
}

// Tanks and drones are loaded by the same stage model, so a new choice cancels a slower earlier
// load.
void UIModelController::Select(StageModel::Request request, Customs customs) {
  Root().SetActive(true);
  _stand->Load(std::move(request), [this, customs = std::move(customs)](SceneObject* model) {
    if (!model) return;
    if (customs) Dress(*customs);
    SetLayer(*model);
  });
}

void UIModelController::Dress(const Wear& wear) {
  for (Animator* animator : TankInstance()->GetComponentsInChildren<Animator>())
    animator->SetEnabled(false);
  auto* look = TankInstance()->GetComponentInChildren<TankVisualCustoms>();
  if (!look) return;
  const Catalogue& all = Catalogue::Current();
  const auto decal = all.tankDecals.Get(wear.decal);
  const auto pattern = all.tankPatterns.Get(wear.pattern);
  const auto trail = all.tankTrailDatas.Get(wear.trail);
  if (!decal && !pattern && !trail) return look->ApplyUIShader();
  if (decal) look->ApplyDecal(decal->CreateDecalItem());
  if (pattern) look->ApplyPattern(pattern->CreatePatternItem());
  if (!trail) return;
  look->ApplyTrail(trail->CreateItem());
  const auto points = std::ranges::find(TrailPosSets, wear.tank, &TrailPos::tankItem);
  if (points != TrailPosSets.end()) look->SetTrailPos(points->leftPos, points->rightPos);
  StageModel::ShowTrails(*TankInstance());
}

void UIModelController::ClearTank() {
  if (!_root) return;
  _stand->Clear();
  _root->SetActive(false);
}

void UIModelController::ApplyClanDec() {
  auto* look =
      TankInstance() ? TankInstance()->GetComponentInChildren<TankVisualCustoms>() : nullptr;
  if (!look) return;
  look->ApplyClanDecorate(nullptr);
  look->ApplyClanFlag(nullptr);
}

void UIModelController::SetCameraRenderTexture(int width, int height, bool active) {
  _temporary = active ? Texture::CreateRenderTarget(width, height) : nullptr;
  DroneCamera().targetTexture = _temporary;
  DroneCamera().SetEnabled(active);
}

void UIModelController::StartAutoRotation() { Rotator().SetEnabled(true); }
void UIModelController::StopAutoRotation() { Rotator().SetEnabled(false); }

void UIModelController::InitTankView(Quaternion rotation) {
  Rotator().SetEnabled(true);
  Rotator().InitTankView(rotation);
  _pivot->SetLocalPosition({0, 1, 0});
  _stand->Object().SetLocalPosition(Vector3(0));
  _droneCamera->Object().SetLocalPosition(kTankEye);
}

void UIModelController::InitDroneView() {
  Rotator().SetEnabled(false);
  Rotator().InitDroneView();
  // Moves the model to the drone's place, and the camera closer, because a drone is small.
  _stand->Object().SetLocalPosition(_pivot->LocalPosition());
  _droneCamera->Object().SetLocalPosition(kDroneEye);
}

void UIModelController::SetMainTouchDrag(bool on) {
  if (auto* drag = GarageControllers::Instance()->MainCamera().GetComponent<TouchDrag>())
    drag->SetEnabled(on);
}

void UIModelController::SetTrialSpriteBackgroundActive(bool active) {
  if (!_trialSpriteBg && !active) return;
  if (!_trialSpriteBg) {
    _trialSpriteBg = &Root().AddChild("TrialBackground");
    _trialSpriteBg->AddComponent<MeshRenderer>().SetMesh("chests/stage/pedestal");
    SetLayer(*_trialSpriteBg);
  }
  _trialSpriteBg->SetActive(active);
}

void UIModelController::Close() {
  SetCameraRenderTexture(0, 0, false);
  SetTrialSpriteBackgroundActive(false);
  ClearTank();
  EnableMainTouchDrag();
}
