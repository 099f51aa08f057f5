// The scenes that the application builds itself.
#include "app/root/app_root.h"
#include "core/paths/fly_path.h"
#include "engine/canvas/canvas.h"
#include "engine/loading/scenes.h"
#include "engine/world/component_class.h"
#include "garage/garage_scene.h"
#include "garage/tank_stand.h"
#include "match/battle_scene.h"
#include "ui/build.h"
#include "ui/widget.h"
#include "ui/windows/connection_windows.h"

// The game's emblem and name. All of it stands in its layout file.
class TitleScreen final : public ui::Widget {};

REGISTER_COMPONENT(TitleScreen);

namespace {

// The canvas gets a child of its own, and the caller builds its widgets under the returned object.
SceneObject* AddCanvas(SceneObject& holder) {
  return &holder.AddChild("Canvas").AddComponent<Canvas>().Object();
}

void BuildMainScene(SceneObject& holder) { ui::Build<TitleScreen>(AddCanvas(holder)); }

// The camera circles the waiting tank, and then approaches it.
PathNode& FlyAroundTank(SceneObject& holder, SceneObject& camera) {
  // The point that all nodes look at, a little above the ground.
  constexpr Vector3 kTank{0, 1.2f, 0};
  auto& flight = camera.AddComponent<FlyPath>();
  PathNode* last = nullptr;
  // The order of the list is the order of the flight: from a height of 6 down to 2.2, then up
  // again to 3.5.
  for (const Vector3& place :
       {Vector3(-9, 6, -7), Vector3(-9, 3.5f, 5), Vector3(0, 2.2f, 9), Vector3(6, 3.5f, 8)}) {
    SceneObject& node = holder.AddChild("Node");
    node.SetLocalPosition(place);
    // Needs the position set above, because the direction depends on where the node stands.
    node.LookAt(kTank);
    last = &node.AddComponent<PathNode>();
    flight.AddNodeLast(*last);
  }
  flight.SetSpeed(9);
  // The list is not empty, so this is set: the node at (6, 3.5, 8), where the flight ends. The
  // connection window takes it as the end of its cutscene.
  return *last;
}

void BuildConnectionScene(SceneObject& holder) {
  SceneObject& camera = AddGarageHall(holder);
  holder.AddChild("TankStand").AddComponent<TankStand>();
  PathNode& arrival = FlyAroundTank(holder, camera);
  ui::Build<ConnectionRequiredWindow>(AddCanvas(holder)).SetCutscene({}, "", &arrival);
}

}  // namespace

void App::RegisterScenes() {
  const AppRoot::SceneIds& ids = AppRoot::Get().scenes;
  Scenes& scenes = Service<Scenes>();
  scenes.Register(*ids.main.Guid(), BuildMainScene);
  scenes.Register(*ids.menus.Guid(), BuildMenusScene);
  scenes.Register(*ids.connection.Guid(), BuildConnectionScene);
  // Registered by name with a builder that adds nothing.
  scenes.Register(std::string(BattleScene::kName), [](SceneObject&) {});
  // Comes after the registrations, so that the builder of the main scene is known when it loads. A
  // scene that is already active is kept.
  if (scenes.Active().name.empty()) scenes.Load(*ids.main.Guid());
}
