/*
 * Adds drones, skills and cards to a battle that is already running, and reports what is at work
 * in it. All three parts go through the session's valid clients at the moment of the call, so
 * tanks have to be in the match before they are equipped.
 */
#include "battle/equipment.h"

#include "battle/bots/bot_tanks.h"
#include "battle/drones/drone_controller.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/catalogue.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"

void EquipAllTanks() {
  const auto& drones = Catalogue::Current().dronePowerUps.Items();
  for (size_t next = 0; const auto& client : Session().ValidClients()) {
    for (const auto& item : client->UserProfile->Profile().EquippedTanks()) {
      if (!item) continue;
      // The counter runs on across tanks and clients, so drones are dealt in turn: with three
      // kinds, the fourth tank gets the first again.
      item->SetEquippedDrone(drones[next++ % drones.size()]->CreateItem());
      BotTanks::DrawTechSkill(*item, 1);
    }
    TankController& tank = *client->TankController;
    tank.AddSkill(tank.GetAllSkillDatas());
    tank.TrySpawnCurrentDrone(false);
  }
}

void CardPlayer::Step() {
  constexpr double kSecondsBetween = 2;
  if (Time::Now().seconds < _due || Session().StopRegisteringInputs()) return;
  _due = Time::Now().seconds + kSecondsBetween;
  auto clients = Session().ValidClients();
  // One counter picks both tank and card. With 8 clients and 10 cards, play 11 is card 1 for tank
  // 3.
  const auto turn = static_cast<int>(_played % std::ranges::distance(clients));
  TankController& tank = *(*std::ranges::next(clients.begin(), turn))->TankController;
  const auto& cards = Catalogue::Current().powerUpCards.Items();
  const Def<PowerUpCardData>& card = cards[_played++ % cards.size()];
  // The turn is already spent, so a dead tank's card is skipped and not kept for later.
  if (tank.IsDead()) return;

  const bool aimed = card->RequiresPosition() || card->RequiresSpawnPosition();
  const Vector3 place = tank.Position() + tank.Object().Forward() * (aimed ? 10.f : 0.f);
  if (Session().OfflineMode())
    Session().UseOfflinePowerUp(card, tank, place);
  else
    Session().UsePowerUp(card, tank, place);
}

void CountEquipment(benchmark::State& state) {
  double drones = 0, skilled = 0;
  for (const auto& client : Session().ValidClients()) {
    drones += static_cast<bool>(client->TankController->DroneController);
    skilled += client->UserProfile->EquippedTechSkill() != nullptr;
  }
  state.counters["drones"] = drones;
  state.counters["tech skills"] = skilled;
  state.counters["cards"] =
      static_cast<double>(World::Current().FindAll<PowerUpControllerBase>().size());
}
