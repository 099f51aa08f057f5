/*
 * Builds small rooms below the garage in which a model is filmed into a texture, so that the
 * interface can show it as a picture. A layer of their own keeps them apart from the hall: the
 * stand's camera draws nothing else, and the garage's main camera leaves it out. `Object` creates
 * the shared stand on first use and stores it in `GarageControllers`, which must exist by then.
 */
#include "garage/chests/opening/chest_stand.h"

#include "engine/graphics/lighting.h"
#include "engine/graphics/renderer.h"
#include "garage/garage_controllers.h"

namespace {

constexpr int kBoxLightLayer = 24, kPicturePixels = 1024;
constexpr float kFirstDepth = -60, kDepthOfEach = 40;
constexpr std::string_view kName = "ChestStand";

// The stands lie below one another, where no camera sees two of them.
float FreeDepth(const SceneObject& garage) {
  // Tries -60, -100, -140 and so on until no stand lies there, so the depth of a removed stand is
  // used again. The exact comparison works because these whole numbers have no rounding error.
  float depth = kFirstDepth;
  while (std::ranges::any_of(garage.Children(), [depth](const SceneObject* each) {
    return each->name == kName && each->LocalPosition().y == depth;
  }))
    depth -= kDepthOfEach;
  return depth;
}

void AddCamera(SceneObject& room, Vector2 pictureSize, ChestStand::Framing framing) {
  SceneObject& eye = room.AddChild("OpenChestCamera");
  eye.SetLocalPosition({2.9f, 3.6f, 8.4f});
  eye.LookAt(room.Position() + Vector3{0, framing.height, 0});
  Camera& camera = eye.AddComponent<Camera>();
  camera.fieldOfView = framing.fieldOfView;
  camera.cullingMask = 1 << kBoxLightLayer;
  camera.clear = Camera::Clear::Color;
  // The clear colour is fully transparent, so whatever lies behind the picture can show around the
  // model.
  camera.backgroundColor = {0, 0, 0, 0};
  camera.targetTexture =
      Texture::CreateRenderTarget(RoundToInt(pictureSize.x), RoundToInt(pictureSize.y));

  Lighting& light = eye.AddComponent<Lighting>();
  light.sunAngles = {48, 160};
  light.sunColor = {0.52f, 0.48f, 0.42f};
  light.ambientSky = {0.56f, 0.57f, 0.63f};
  light.ambientGround = {0.42f, 0.39f, 0.4f};
  light.shadowStrength = 0;
}

}  // namespace

SceneObject& ChestStand::Add(Vector2 pictureSize, Framing framing) {
  GarageControllers& garage = *GarageControllers::Instance();
  const float depth = FreeDepth(garage.Object());
  SceneObject& stand = garage.Object().AddChild(std::string(kName), false);
  stand.SetLocalPosition({0, depth, 0});
  if (framing.hasPedestal) stand.AddComponent<MeshRenderer>().SetMesh("chests/stage/pedestal");
  AddCamera(stand, pictureSize, framing);
  garage.MainCamera().cullingMask &= ~(1 << kBoxLightLayer);
  // This must follow the adding of the children, since it marks only those that exist. Whatever is
  // put on the stand later needs its own call, as the crate and its effects get.
  Light(stand);
  return stand;
}

Camera& ChestStand::CameraOf(SceneObject& stand) { return *stand.GetComponentInChildren<Camera>(); }

std::shared_ptr<Texture> ChestStand::PictureOf(SceneObject& stand) {
  return CameraOf(stand).targetTexture.Get();
}

SceneObject& ChestStand::Object() {
  GarageControllers& garage = *GarageControllers::Instance();
  if (!garage.OpenChestTransform) {
    garage.OpenChestTransform = &Add(Vector2(kPicturePixels), {1.15f, 31});
    garage.OpenChestCamera = garage.BattlePackCamera =
        garage.OpenChestTransform->GetComponentInChildren<Camera>();
  }
  return *garage.OpenChestTransform;
}

std::shared_ptr<Texture> ChestStand::Picture() { return PictureOf(Object()); }

void ChestStand::SetActive(bool active) {
  const GarageControllers* garage = GarageControllers::Instance();
  // Switching off does not build a stand just to hide it; switching on does build one if needed.
  if (garage && (active || garage->OpenChestTransform)) Object().SetActive(active);
}

void ChestStand::Light(SceneObject& object) {
  object.layer = kBoxLightLayer;
  for (SceneObject* child : object.Children()) Light(*child);
}
