/*
 * Stages a match for pictures: tanks in set poses, models without a simulation, and a camera of
 * its own. `Begin` has to run first, since `Own` and `Opponent` take their tanks from the running
 * match.
 */
#include "support/battle/looks_test.h"

#include "battle/bots/ai_controller.h"
#include "engine/graphics/screen.h"

namespace {

void Put(TankController& tank, Vector3 position, float yaw) {
  tank.Object().SetPosition(position);
  tank.Object().SetEulerAngles({0, yaw, 0});
  tank.InitState();
  tank.TankVisual().InstantSync();
}

}  // namespace

void LooksTest::Begin(std::string_view play) {
  Service<TankModels>().wanted = true;
  Service<Screen>().SetSize(960, 540);
  StartOffline(play);
  Steps(5);
  for (AIController* bot : world.FindAll<AIController>()) bot->DestroyNow();
  for (TankController* tank : Tanks()) tank->MoveDirection(Vector2(0));
  // Gives up after 600 steps without an error.
  for (int steps = 0; steps < 600 && session.StopRegisteringInputs(); ++steps) Steps();
  Put(Own(), {0, 0, -9}, 0);
  // From 12 behind the tank and 6 up, at a point 4 ahead of it.
  Look({0, 6, -21}, {0, 2.5f, -5});
}

TankController& LooksTest::Opponent(Vector3 ahead, float yaw) {
  // The first tank that isn't the player's; `at` throws if he is alone.
  TankController& other = *Tanks().at(Tanks()[0] == &Own() ? 1 : 0);
  Put(other, Own().Position() + ahead, yaw);
  return other;
}

TankBody& LooksTest::Model(std::string_view name, Vector3 position) {
  const Asset<ObjectTemplate> stored(*Get<TankData>(name)->TemplateVisual().Guid());
  TankBody& body = *Ref(InstantiateAs<TankBody>(stored.Get()));
  body.Object().SetPosition(position);
  return body;
}

void LooksTest::Fire(TankController& tank) {
  tank.FireButtonState(true);
  Frames(2);
  tank.FireButtonState(false);
}

void LooksTest::Look(Vector3 from, Vector3 at, float fieldOfView) {
  camera.depth = 100;  // Over the battle's own.
  camera.fieldOfView = fieldOfView;
  camera.Object().SetPosition(from);
  camera.Object().LookAt(at);
}
