/*
 * Shows a tank or a drone in a separate room below the garage, drawn by a camera of its own that
 * can render into a texture. The room is built on first use and afterwards only switched on and
 * off. A selection starts a load on the stand, and once the model is there it is dressed and moved
 * to the preview's layer. Selecting does not set up the view: `InitTankView` and `InitDroneView`
 * do that, and each of them undoes the other's motion.
 */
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
constexpr Vector3 kTankEye{0, 2.2f, 9.5f};
// The pivot of the drone's view is tilted backwards. So high up, the eye looks down on the drone.
constexpr Vector3 kDroneEye{0, 1.55f, 1.9f};
// The direction in which the sun shines. A drone has it on the side that it shows.
constexpr Vector2 kTankSun{48, 160}, kDroneSun{40, 300};

// Setting the layer on the parent does not reach its children, so the whole tree is walked.
void SetLayer(SceneObject& object) {
  object.layer = kModelLayer;
  for (SceneObject* child : object.Children()) SetLayer(*child);
}

}  // namespace

SceneObject& UIModelController::Root() {
  // Later calls return here, so the room, its camera and the change to the main camera's mask are
  // made once.
  if (_root) return *_root;
  GarageControllers& garage = *GarageControllers::Instance();
  _root = &garage.Object().AddChild("ModelRoom", false);
  _root->SetLocalPosition({0, kRoomDepth, 0});
  _stand = &_root->AddChild("ModelStand").AddComponent<StageModel>();
  _pivot = &_root->AddChild("CameraRotator");
  _pivot->SetLocalPosition({0, 1, 0});
  _pivot->AddComponent<SimpleRotator>().SetRotationSpeed(kTurnSpeed);
  SceneObject& eye = _pivot->AddChild("DroneCamera");
  _droneCamera = &eye.AddComponent<Camera>();
  _droneCamera->fieldOfView = 32;
  _droneCamera->cullingMask = 1 << kModelLayer;
  _droneCamera->backgroundColor = {0, 0, 0, 0};
  _droneCamera->clear = Camera::Clear::Color;
  _droneCamera->SetEnabled(false);
  eye.AddComponent<Lighting>().shadowStrength = 0;
  // `LookFrom` uses the members directly, so it has to come after the pivot, the camera and its
  // `Lighting` have been made.
  LookFrom(kTankEye, kTankSun);
  // Clears this one bit and keeps the main camera's other layers. Otherwise the garage's view
  // could draw the preview's model too.
  garage.MainCamera().cullingMask &= ~(1 << kModelLayer);
  return *_root;
}

// The comma operator builds the room before the pointer is read, which is still null until then.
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
  // The empty second argument means no customs, so `Dress` is skipped for drones.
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
  // `ClearTank` may have switched the room off after the previous model.
  Root().SetActive(true);
  _stand->Load(std::move(request), [this, customs = std::move(customs)](SceneObject* model) {
    if (!model) return;
    if (customs) Dress(*customs);
    // Comes after dressing, so that objects added to the model by then get the layer as well.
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
  // Ids that the catalogue does not know are skipped one by one. The plain UI shader is applied
  // only if none of the three is found.
  if (!decal && !pattern && !trail) return look->ApplyUIShader();
  if (decal) look->ApplyDecal(decal->CreateDecalItem());
  if (pattern) look->ApplyPattern(pattern->CreatePatternItem());
  if (!trail) return;
  look->ApplyTrail(trail->CreateItem());
  // The points where the trails start are looked up by tank. A tank without an entry in
  // `TrailPosSets` gets the trail with its positions left as they are.
  const auto points = std::ranges::find(TrailPosSets, wear.tank, &TrailPos::tankItem);
  if (points != TrailPosSets.end()) look->SetTrailPos(points->leftPos, points->rightPos);
  StageModel::ShowTrails(*TankInstance());
}

void UIModelController::ClearTank() {
  // Without a room there is nothing to clear, and calling `Root()` here would build one just to
  // hide it.
  if (!_root) return;
  // The drone's sway is not resumed by a later selection; `InitDroneView` has to start it again.
  _hover.Stop();
  _stand->Clear();
  _root->SetActive(false);
}

void UIModelController::ApplyClanDec() {
  auto* look =
      TankInstance() ? TankInstance()->GetComponentInChildren<TankVisualCustoms>() : nullptr;
  // Works only on a model that has already loaded. A call before that has no effect and is not
  // remembered for the model that follows.
  if (!look) return;
  look->ApplyClanDecorate(nullptr);
  look->ApplyClanFlag(nullptr);
}

void UIModelController::SetCameraRenderTexture(int width, int height, bool active) {
  // The size matters only when switching on. Switching off drops the texture and disables the
  // camera.
  _temporary = active ? Texture::CreateRenderTarget(width, height) : nullptr;
  DroneCamera().targetTexture = _temporary;
  DroneCamera().SetEnabled(active);
}

void UIModelController::StartAutoRotation() { Rotator().SetEnabled(true); }
void UIModelController::StopAutoRotation() { Rotator().SetEnabled(false); }

void UIModelController::LookFrom(Vector3 eye, Vector2 sunAngles) {
  // The eye's position is relative to the pivot, so the camera circles the model when the pivot
  // turns. Callers must have built the room, which both view setups do through `Rotator()`.
  _droneCamera->Object().SetLocalPosition(eye);
  _droneCamera->Object().LookAt(_pivot->Position());
  _droneCamera->GetComponent<Lighting>()->sunAngles = sunAngles;
}

void UIModelController::InitTankView(Quaternion rotation) {
  // The sway rewrites the stand's position and rotation every frame, so it has to stop before they
  // are reset below.
  _hover.Stop();
  Rotator().SetEnabled(true);
  Rotator().InitTankView(rotation);
  _pivot->SetLocalPosition({0, 1, 0});
  _stand->Object().SetLocalPosition(Vector3(0));
  _stand->Object().SetLocalRotation({});
  LookFrom(kTankEye, kTankSun);
}

void UIModelController::InitDroneView() {
  Rotator().SetEnabled(false);
  Rotator().InitDroneView();
  LookFrom(kDroneEye, kDroneSun);
  // Stops an earlier sway first, so that repeated calls do not leave two routines moving the same
  // stand.
  _hover.Stop();
  _hover = Start(Hover());
}

// Keeps the drone at the camera's pivot, where it sways in the air.
Routine UIModelController::Hover() {
  SceneObject& drone = _stand->Object();
  for (float time = 0;; time += Time::DeltaTime()) {
    // The stand and the pivot are both children of the room, so their local positions can be
    // mixed. The drone rises and sinks by 0.04 about every 3.1 seconds, since 2π / 2 ≈ 3.14.
    drone.SetLocalPosition(_pivot->LocalPosition() + kUp * 0.04f * std::sin(2 * time));
    // The heading swings between 152 and 208 degrees in about 9 seconds, and the tilt of up to 4
    // degrees runs twice as fast. The loop has no end of its own and runs until `_hover` is
    // stopped.
    drone.SetLocalRotation(Euler({0, 180 + 28 * std::sin(0.7f * time), 4 * std::sin(1.4f * time)}));
    co_await NextFrame{};
  }
}

void UIModelController::SetMainTouchDrag(bool on) {
  if (auto* drag = GarageControllers::Instance()->MainCamera().GetComponent<TouchDrag>())
    drag->SetEnabled(on);
}

void UIModelController::SetTrialSpriteBackgroundActive(bool active) {
  // Hiding a background that was never shown must not create it.
  if (!_trialSpriteBg && !active) return;
  if (!_trialSpriteBg) {
    _trialSpriteBg = &Root().AddChild("TrialBackground");
    _trialSpriteBg->AddComponent<MeshRenderer>().SetMesh("chests/stage/pedestal");
    // `Select` sets the layer only on the loaded model, so the background needs it separately to
    // be seen by the preview's camera.
    SetLayer(*_trialSpriteBg);
  }
  _trialSpriteBg->SetActive(active);
}

void UIModelController::Close() {
  // This call goes through `DroneCamera()` and so builds the room if there is none yet.
  // `ClearTank` comes later and switches off even a room made just here.
  SetCameraRenderTexture(0, 0, false);
  SetTrialSpriteBackgroundActive(false);
  ClearTank();
  EnableMainTouchDrag();
}
