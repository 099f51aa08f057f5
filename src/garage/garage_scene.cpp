#include "garage/garage_scene.h"

#include "engine/audio/audio_source.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/garage_controllers.h"
#include "garage/garage_screens.h"
#include "garage/tank_stand.h"

REGISTER_COMPONENT(GarageScreens);

SceneObject& AddGarageHall(SceneObject& holder) {
  if (const auto hall = Service<Resources>().Load<ObjectTemplate>("scenes/garage_hall"))
    Instantiate(hall->Root(), &holder);
  SceneObject& camera = holder.AddChild("MainCamera");
  camera.tag = "MainCamera";
  camera.SetLocalPosition({6, 3.5f, 8});
  camera.LookAt({0, 1.2f, 0});
  camera.AddComponent<Camera>().fieldOfView = 38;
  camera.AddComponent<AudioListener>();
  return camera;
}

void BuildMenusScene(SceneObject& holder) {
  Camera& camera = *AddGarageHall(holder).GetComponent<Camera>();
  BlurEffect& blur = camera.Object().AddComponent<BlurEffect>();
  blur.SetEnabled(false);
  holder.AddChild("TankStand").AddComponent<TankStand>(camera);
  holder.AddChild("GarageControllers").AddComponent<GarageControllers>(camera);
  holder.AddChild("Screens").AddComponent<GarageScreens>().SetCameraBlur(&blur);
}
