// Tanks on a bare range, without a match around them.
#pragma once

#include "battle/records/battle_profile.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/gear/ammo_data.h"
#include "data/modes/game_rules.h"
#include "data/tanks/tank_item.h"
#include "support/data/definitions_test.h"

// A minimal session: shots hit, hits can kill, and destroyed tanks come back at (50, 0, 50), facing
// right. It takes the current world's seat, and installs the definitions that `AddTank` needs:
//   "Scout"   1000 energy, 100 damage, 10 units a second, one shell in 2 s
//   "Drum"    the same with three shells, and a machine gun of 2.9 rounds
//   "Shell"   standard; "Heavy" half as much again, piercing 0.1; "Bullet" and "Tracer" for the gun
class TankRange : public Component, public TankSession {
 public:
  static TankRange& Open(std::vector<DefinitionFile> moreDefinitions = {});

  TankController& AddTank(Vector3 position = Vector3(0), float yaw = 0,
                          std::string_view model = "Scout");
  static SceneObject& AddWall(Vector3 center, Vector3 size, int layer = Layers::Wall);

  bool OfflineMode() const override { return offline; }
  const TankNetwork::GameRulesInfo* GameRules() const override { return &rules; }
  SceneObject* SelectSpawnPoint(GameTeam, bool) override { return &Object(); }
  TankController* TankControllerFromId(int16_t id) const override;

  bool offline = true;
  TankNetwork::GameRulesInfo rules;

 private:
  void OnFired(TankController& who, const Def<AmmoData>& ammo);
  void OnHit(TankController& target, Hit& hit);

  int16_t _nextId = 1;
};

class TankTest : public DefinitionsTest {
 public:
  explicit TankTest(std::vector<DefinitionFile> moreDefinitions = {})
      : range(TankRange::Open(std::move(moreDefinitions))) {}

  void Steps(int count = 1) {
    for (int i = 0; i < count; ++i) world.Step(Clock::kPhysicsStep);
  }
  // How many steps it took until `done`; gives up after 1000.
  int StepsUntil(const std::function<bool()>& done) {
    int steps = 0;
    for (; steps < 1000 && !done(); ++steps) Steps();
    return steps;
  }
  // Presses the button for one step.
  void Shoot(TankController& tank) {
    tank.FireButtonState(true);
    Steps();
    tank.FireButtonState(false);
  }

  TankRange& range;
};
