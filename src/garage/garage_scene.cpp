/*
 * Builds the scene of the menus in code, as children of one holder. BuildMenusScene first has
 * AddGarageHall make the hall and the camera, then adds the camera controllers to that same camera
 * object, and last the objects for the shared controllers, the screens and the managers. The
 * result of AddGarageHall must carry a Camera, which BuildMenusScene dereferences without a test.
 */
#include "garage/garage_scene.h"

#include "app/managers.h"
#include "battle/input/touch_drag.h"
#include "engine/audio/audio_source.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/storage/object_template.h"
#include "engine/world/instantiate.h"
#include "garage/cameras/garage_camera.h"
#include "garage/cameras/garage_focus_manager.h"
#include "garage/cameras/supply_box_camera.h"
#include "garage/cameras/unlock_camera.h"
#include "garage/cameras/upgrade_camera.h"
#include "garage/garage_controllers.h"
#include "garage/home/garage_home.h"
#include "ui/screen_manager.h"

namespace {

SceneObject& AddViewPoint(SceneObject& holder, std::string name, Vector3 place, Vector3 target) {
  SceneObject& point = holder.AddChild(std::move(name));
  // The place comes first, since the direction to the target depends on it.
  point.SetLocalPosition(place);
  point.LookAt(target);
  return point;
}

void AddCameras(SceneObject& holder, SceneObject& eye) {
  SceneObject& platform = holder.AddChild("TankStand");
  TouchDrag& touchDrag = eye.AddComponent<TouchDrag>();
  touchDrag.SetMultiTouch(true);
  touchDrag.SetDragFactor(14);
  eye.AddComponent<GarageCamera>(platform, touchDrag);
  eye.AddComponent<UpgradeCamera>();
  eye.AddComponent<SupplyBoxCamera>();
  // The two views mirror each other across z = 0, one towards z = -10 and the other towards z =
  // 10. This camera starts switched off.
  eye.AddComponent<UnlockCamera>(AddViewPoint(holder, "LeftTankView", {2, 3, -3}, {-7, 1, -10}),
                                 AddViewPoint(holder, "RightTankView", {2, 3, 3}, {-7, 1, 10}))
      .SetEnabled(false);
  eye.AddComponent<GarageFocusManager>().ChangeFocusToGarage();
}

// A scene is built while it is inactive, and the managers can find their holder only after that.
class GarageManagerStarter final : public Component {
  void OnCreated() override { App::AddManagers(App::Lifetime::Garage); }
};

}  // namespace

SceneObject& AddGarageHall(SceneObject& holder) {
  // If the template does not load, the camera is still made, so callers get one in either case.
  if (const auto hall = Service<Resources>().Load<ObjectTemplate>("scenes/garage_hall"))
    Instantiate(hall->Root(), &holder);
  SceneObject& camera = holder.AddChild("MainCamera");
  camera.tag = "MainCamera";
  camera.SetLocalPosition({6, 3.5f, 8});
  camera.LookAt({0, 1.2f, 0});
  // This angle holds for the hall on its own; the menus widen it to 46.
  camera.AddComponent<Camera>().fieldOfView = 38;
  camera.AddComponent<AudioListener>();
  return camera;
}

void BuildMenusScene(SceneObject& holder) {
  Camera& camera = *AddGarageHall(holder).GetComponent<Camera>();
  camera.fieldOfView = 46;  // Leaves room for the status over each tank, between the home's panels.
  BlurEffect& blur = camera.Object().AddComponent<BlurEffect>();
  blur.SetEnabled(false);
  AddCameras(holder, camera.Object());
  // GarageControllers looks up GarageCamera, UpgradeCamera and the others on the object of this
  // camera, which is why AddCameras puts them there.
  holder.AddChild("GarageControllers").AddComponent<GarageControllers>(camera);
  holder.AddChild("Screens")
      .AddComponent<GameScreen::ScreenManager>(Screens::GarageHome)
      .SetCameraBlur(&blur);
  holder.AddChild("Managers").AddComponent<GarageManagerStarter>();
}
