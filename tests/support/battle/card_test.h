// A battle for trying cards, in which nobody does anything by himself. Three tanks stand in the
// middle of the map, facing north: `ally` at x = -5, the `player` at 0, and `enemy` at 7.
#pragma once

#include "battle/powerups/power_up_controller_base.h"
#include "support/battle/shipped_match_test.h"

class CardTest : public ShippedMatchTest {
 public:
  // Keeps what cards tell it.
  struct Display : Component, BattleHud {
    void PowerUpCardEnergyBar(PlayerId, UniqueId, SceneObject* powerUp) override {
      button = powerUp->GetComponent<PowerUpControllerBase>();
    }
    void CreatePowerUpIcon(SceneObject&, const Asset<Sprite>& sprite, bool friendly) override {
      marks += sprite && friendly;
    }
    void CreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> found,
                                      const Asset<Sprite>&) override {
      mines += static_cast<int>(found.size());
    }
    void ResetCreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> found) override {
      mines -= static_cast<int>(found.size());
    }

    Ref<PowerUpControllerBase> button;
    int marks = 0, mines = 0;
  };
  // One side of the battle: the server's, the client's, or that of an offline match.
  struct Side {
    World* world = nullptr;
    Ref<TankController> player, ally, enemy;
    Ref<Display> display;
  };

  // Next to the enemy.
  static constexpr Vector3 kAim{4.5f, 0, 0};

  // Three ways to start: a server alone; a server with the player's client, which are connected;
  // and an offline match.
  void OpenServer();
  void OpenRoom();
  void OpenOffline();

  // Plays the card on the side that decides. If no place is given, it is `kAim` for a card that
  // needs one, else the caster's own place.
  PowerUpControllerBase& Play(std::string_view card, TankController* caster = nullptr,
                              std::optional<Vector3> place = {});
  void Run(float seconds);
  // How many seconds it took until `done`; more than `limit` if that never happened.
  float SecondsUntil(const std::function<bool()>& done, float limit = 40);
  // Hits the target's front with a shell, and returns the energy that it has lost.
  static int Shoot(TankController& shooter, TankController& target);

  // Offline the two are the same.
  Side decides, shows;

 private:
  void LineUp();
  void StartClient(std::unique_ptr<NetworkLink> link);

  std::unique_ptr<World> _clientWorld;
  std::optional<World::Scope> _onServer;
};
