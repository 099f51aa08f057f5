// The bots of the modes that have aims of their own, and those of an offline battle.
#pragma once

#include "battle/bots/ai_controller.h"

class ConquestController;
class FlagController;

// Goes for the flags.
class AIControllerCTF final : public AIController {
  void Begin() override;
  void OnReceiveShot(TankController& attacker, TankArea area) override;
  bool IsBetterTarget(const TankController& candidate, float distance, const TankController* best,
                      float smallest) const override;
  bool StopsForTankTarget(float toEnemy, float toGoal) const override;
  bool IsOnErrand() const override { return CarriesFlag(); }
  Vector3 FindRandomTarget() const override;

  bool CarriesFlag() const;

  Ref<FlagController> _teamFlag, _enemyFlag;
};

// Fights for the area.
class AIControllerConquest final : public AIController {
  void Begin() override;
  void Process() override;
  void OnReceiveShot(TankController& attacker, TankArea area) override;
  bool StopsForTankTarget(float toEnemy, float toGoal) const override;
  Vector3 FindRandomTarget() const override;

  bool IsNeededThere() const;

  Ref<ConquestController> _area;
  bool _goesThere = true;
};

// The bot of an offline battle, in every mode. It works the tank's controls as a player does. It
// plays better after the player has killed somebody, and spares him again after he has died.
class AIControllerClient : public AIController {
 public:
  AIControllerClient() : AIController(DifficultyLevel::Dummy) {}

 protected:
  void Process() override;
  void ApplyInputs(const Wish& wish) override;
  void GetTankClients(std::vector<TankController*>& tanks) const override;

 private:
  void FollowPlayersLuck();

  PlayersLuck _luck;
};
