/*
 * Shows a tank or a drone in a window through the texture that the shared UIModelController
 * renders. ShowTank and ShowDrone first call Open, which prepares that texture and picks the live
 * view or the flat picture, and then select the model and start its view. The _open flag guards
 * the drag handlers and the closing.
 */
#include "commerce/offers/popups/model_preview.h"

#include "app/managers.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/world/component_class.h"
#include "garage/customs/ui_model_controller.h"

REGISTER_COMPONENT(ModelPreview);

namespace {

constexpr int kViewWidth = 880, kViewHeight = 640;
constexpr float kStartAngle = 215, kDegreesPerPixel = 0.4f, kLargestStep = 30;

}  // namespace

void ModelPreview::Open(const Asset<Sprite>& picture) {
  auto& preview = App::Get<UIModelController>();
  preview.SetCameraRenderTexture(kViewWidth, kViewHeight, true);
  preview.DisabelMainTouchDrag();
  _view->SetTexture(preview.CurrentRenderTexture());
  _picture->SetSprite(picture);
  // With nothing handling the render phase the texture would stay undrawn, so the flat picture
  // takes its place.
  const bool isDrawn = Object().GetWorld().On(Phase::Render).HasHandlers();
  _view->SetActive(isDrawn);
  _picture->SetActive(!isDrawn);
  _open = true;
}

void ModelPreview::ShowTank(const std::shared_ptr<TankItem>& tank, UniqueId decal, UniqueId pattern,
                            UniqueId trail) {
  // A missing tank also closes a model shown before.
  if (!tank) return Hide();
  Open(tank->GarageTumbnail());
  auto& preview = App::Get<UIModelController>();
  preview.SetTrialSpriteBackgroundActive(!trail.IsEmpty());
  preview.SelectTank(tank, decal, pattern, trail);
  preview.InitTankView(AngleAxis(kStartAngle, {0, 1, 0}));
}

void ModelPreview::ShowDrone(const std::shared_ptr<DroneItem>& drone) {
  if (!drone) return Hide();
  Open(drone->Data()->Thumbnail());
  auto& preview = App::Get<UIModelController>();
  preview.SetTrialSpriteBackgroundActive(false);
  preview.SelectDrone(drone);
  preview.InitDroneView();
}

void ModelPreview::Hide() {
  // Hide can run twice, by hand and again from OnDisabled; the exchange makes the second call do
  // nothing.
  if (!std::exchange(_open, false)) return;
  if (auto* preview = App::Find<UIModelController>()) preview->Close();
}

void ModelPreview::OnBeginDrag(const PointerEvent&) {
  if (_open) App::Get<UIModelController>().StopAutoRotation();
}

void ModelPreview::OnDrag(const PointerEvent& event) {
  if (!_open) return;
  // A move of 50 pixels turns the pivot by 20 degrees; from 75 pixels in one event the step stays
  // at 30.
  const float step = std::clamp(event.delta.x * kDegreesPerPixel, -kLargestStep, kLargestStep);
  SceneObject& pivot = App::Get<UIModelController>().CameraRotator();
  pivot.SetRotation(AngleAxis(step, {0, 1, 0}) * pivot.Rotation());
}

void ModelPreview::OnEndDrag(const PointerEvent&) {
  if (_open) App::Get<UIModelController>().StartAutoRotation();
}
