// The scenes that the application builds itself.
#include "app/root/app_root.h"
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

SceneObject* AddCanvas(SceneObject& holder) {
  return &holder.AddChild("Canvas").AddComponent<Canvas>().Object();
}

void BuildMainScene(SceneObject& holder) { ui::Build<TitleScreen>(AddCanvas(holder)); }

void BuildConnectionScene(SceneObject& holder) {
  AddGarageHall(holder);
  holder.AddChild("TankStand").AddComponent<TankStand>();
  ui::Build<ConnectionRequiredWindow>(AddCanvas(holder));
}

}  // namespace

void App::RegisterScenes() {
  const AppRoot::SceneIds& ids = AppRoot::Get().scenes;
  Scenes& scenes = Service<Scenes>();
  scenes.Register(*ids.main.Guid(), BuildMainScene);
  scenes.Register(*ids.menus.Guid(), BuildMenusScene);
  scenes.Register(*ids.connection.Guid(), BuildConnectionScene);
  scenes.Register(std::string(BattleScene::kName), [](SceneObject&) {});
  if (scenes.Active().name.empty()) scenes.Load(*ids.main.Guid());
}
