#pragma once

#include <memory>
#include <optional>

#include "app/managers.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/graphics/camera.h"
#include "garage/display/stage_model.h"

class SimpleRotator;

// Shows one tank or drone inside a window. The model stands in a room of its own below the hall,
// and the room's camera draws it into a picture:
//   auto& preview = App::Get<UIModelController>();
//   preview.SetCameraRenderTexture(640, 360, true);
//   preview.SelectTank(tank);
//   _picture->SetTexture(preview.CurrentRenderTexture());
//   ... and when the window closes:
//   preview.Close();
class UIModelController final : public Component {
 public:
  // Null clears the room. The tank wears these customs; empty ids stand for none, and without any
  // the model has the look of the menus.
  void SelectTank(std::shared_ptr<TankItem> tank, UniqueId decal = {}, UniqueId pattern = {},
                  UniqueId trail = {});
  void SelectDrone(std::shared_ptr<DroneItem> drone);
  void ClearTank();
  // Where the trail of a tank begins, if its own points lie out of the camera's view.
  struct TrailPos {
    UniqueId tankItem;
    Vector3 leftPos, rightPos;
  };
  std::vector<TrailPos> TrailPosSets;
  // Takes the clan's decoration and flag off the model.
  void ApplyClanDec();
  SceneObject* TankInstance() const { return _stand ? _stand->Model() : nullptr; }

  // Without `active` the camera draws nowhere, and the picture is gone.
  void SetCameraRenderTexture(int width, int height, bool active);
  const std::shared_ptr<Texture>& CurrentRenderTexture() const { return _temporary; }
  Camera& DroneCamera();
  const Camera* DroneCameraIfBuilt() const { return _droneCamera.Get(); }

  // The pivot that carries the camera around the model. A window turns it while the player drags.
  SceneObject& CameraRotator();
  void StartAutoRotation();
  void StopAutoRotation();
  void InitTankView(Quaternion rotation);
  void InitDroneView();
  // While a window shows the model, a drag must not turn the hall.
  void DisabelMainTouchDrag() { SetMainTouchDrag(false); }
  void EnableMainTouchDrag() { SetMainTouchDrag(true); }
  // The backdrop of a tank that is on trial.
  void SetTrialSpriteBackgroundActive(bool active);

  // Everything that a window undoes when it closes.
  void Close();

 private:
  struct Wear {
    UniqueId tank, decal, pattern, trail;
  };
  using Customs = std::optional<Wear>;

  SceneObject& Root();
  SimpleRotator& Rotator();
  void Select(StageModel::Request request, Customs customs);
  void Dress(const Wear& wear);
  // Places the eye and the sun, as seen from the pivot.
  void LookFrom(Vector3 eye, Vector2 sunAngles);
  Routine Hover();
  void SetMainTouchDrag(bool on);

  Ref<SceneObject> _root, _pivot, _trialSpriteBg;
  Ref<StageModel> _stand;
  Ref<Camera> _droneCamera;
  std::shared_ptr<Texture> _temporary;
  RoutineHandle _hover;
};
