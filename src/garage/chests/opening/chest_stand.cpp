#include "garage/chests/opening/chest_stand.h"

#include "engine/graphics/lighting.h"
#include "engine/graphics/renderer.h"
#include "garage/garage_controllers.h"

namespace {

constexpr int kBoxLightLayer = 24, kPicturePixels = 1024;
constexpr float kStandDepth = -60;

Camera& AddStandCamera(SceneObject& room) {
  SceneObject& eye = room.AddChild("OpenChestCamera");
  eye.SetLocalPosition({2.9f, 3.6f, 8.4f});
  eye.LookAt(room.Position() + Vector3{0, 1.15f, 0});
  Camera& camera = eye.AddComponent<Camera>();
  camera.fieldOfView = 31;
  camera.cullingMask = 1 << kBoxLightLayer;
  camera.clear = Camera::Clear::Color;
  camera.backgroundColor = {0, 0, 0, 0};
  camera.targetTexture = Texture::CreateRenderTarget(kPicturePixels, kPicturePixels);

  Lighting& light = eye.AddComponent<Lighting>();
  light.sunAngles = {48, 160};
  light.sunColor = {0.52f, 0.48f, 0.42f};
  light.ambientSky = {0.56f, 0.57f, 0.63f};
  light.ambientGround = {0.42f, 0.39f, 0.4f};
  light.shadowStrength = 0;
  return camera;
}

}  // namespace

SceneObject& ChestStand::Object() {
  GarageControllers& garage = *GarageControllers::Instance();
  if (!garage.OpenChestTransform) {
    SceneObject& stand = garage.Object().AddChild("ChestStand", false);
    stand.SetLocalPosition({0, kStandDepth, 0});
    stand.AddComponent<MeshRenderer>().SetMesh("chests/stage/pedestal");
    garage.OpenChestTransform = &stand;
    garage.OpenChestCamera = garage.BattlePackCamera = &AddStandCamera(stand);
    garage.MainCamera().cullingMask &= ~(1 << kBoxLightLayer);
    Light(stand);
  }
  return *garage.OpenChestTransform;
}

std::shared_ptr<Texture> ChestStand::Picture() {
  Object();
  return GarageControllers::Instance()->OpenChestCamera->targetTexture.Get();
}

void ChestStand::SetActive(bool active) {
  const GarageControllers* garage = GarageControllers::Instance();
  if (garage && (active || garage->OpenChestTransform)) Object().SetActive(active);
}

void ChestStand::Light(SceneObject& object) {
  object.layer = kBoxLightLayer;
  for (SceneObject* child : object.Children()) Light(*child);
}
