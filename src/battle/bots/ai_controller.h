// The driver of a bot. It thinks once in each physics step, so the frame rate changes nothing:
//   1. wander: follow the path to some loot or a spawn point, and choose anew at its end, after a
//      collision or a respawn, and when it has taken too long
//   2. fight: stop for the nearest enemy ahead that a shot would hit, aim, and fire when aimed
//   3. loot that lies very near comes before a fight
//   4. play the cards
//   5. hand the wishes to the tank, with the guns held back by the bot's level
#pragma once

#include "battle/bots/bot_cards.h"
#include "battle/bots/bot_chat.h"
#include "battle/bots/bot_route.h"
#include "battle/input/controller.h"
#include "battle/tank/hit.h"

// As it stands it drives a server's bot; the variants are in ai_variants.h.
class AIController : public Controller {
 public:
  using DifficultyLevel = BotDifficulty;
  using GameplayParams = BotGameplayParams;

  explicit AIController(DifficultyLevel difficulty = DifficultyLevel::Medium)
      : _difficulty(difficulty) {}

  DifficultyLevel Difficulty() const { return _playsAs.value_or(_difficulty); }
  void SetDifficulty(DifficultyLevel difficulty);
  // Overrides the bot's own level, until this is called with no value.
  void PlayAs(std::optional<DifficultyLevel> level);
  const GameplayParams& Params() const { return GameplayParams::Of(Difficulty()); }
  const BotChatHandlerPtr& BotChatHandler() const { return _botChatHandler; }
  void SetBotChatHandler(BotChatHandlerPtr handler) { _botChatHandler = std::move(handler); }
  void OnChatMessageReceived(const TankNetwork::ChatMessage& message, PostMessage post) override;

  // Names the player whom the bot doesn't kill if its level says `DontKill`; null for nobody. Only
  // a server needs to call this: offline there is only one player.
  void Spare(TankController* player) { _spared = player; }

  void MoveToTarget(Vector3 point);
  void FollowPath(std::span<const Vector3> corners) { _route.Follow(corners); }
  const BotRoute& Route() const { return _route; }
  // The enemy that the bot aimed at in the last step, if any.
  const Ref<TankController>& Engaged() const { return _engaged; }

 protected:
  struct Wish {
    Vector2 direction{0};      // Relative to the turret.
    float turretRotation = 0;  // In world space.
    float speed = 1;
    bool fire = false;
  };

  // Called when the tank has got its profile.
  virtual void Begin();
  void Process() override;
  // In every step; a bot whose input is off wishes nothing.
  virtual void ApplyInputs(const Wish& wish);
  virtual void OnReceiveShot(TankController& attacker, TankArea area);
  // The bot aims at this enemy, wherever he is, as long as a shot would hit him and nobody else is a
  // better target. It stays on its way.
  void AimAt(TankController& enemy);
  virtual void GetTankClients(std::vector<TankController*>& tanks) const;
  // `best` is null, and `smallest` infinite, until one was found.
  virtual bool IsBetterTarget(const TankController& candidate, float distance,
                              const TankController* best, float smallest) const;
  // Both parameters are distances: to the enemy that the bot has seen, and to its destination.
  virtual bool StopsForTankTarget(float toEnemy, float toGoal) const;
  // While this is true, neither loot nor an enemy distracts the bot from its target.
  virtual bool IsOnErrand() const { return false; }
  virtual Vector3 FindRandomTarget() const;

  TankController& Tank() const;
  Vector3 SpawnPointOf(GameTeam team) const;
  void NewWanderTarget();
  // Call each once a step; true when the gun is to fire now.
  bool PaceMainGun(bool wish);
  bool PaceSubWeapon(bool wish);

 private:
  struct FirePace {
    // Counts a step, and tells whether the delay since the last shot is over.
    bool Step() { return (timer += Clock::kPhysicsStep) > delay; }
    float timer = 0, delay = 0;
  };
  struct ShunnedLoot {
    int instanceId = 0;
    GameTime until;
  };

  void OnPhysics() final;
  void OnFrame() final {}

  // ai_controller.cpp
  void OnRespawn();
  void Wander();
  void SeekNearLoot();
  bool IsShunned(const SceneObject& loot) const;
  bool HeadFor(const SceneObject& loot);
  float WanderTime() const;

  // ai_fighting.cpp
  void OnCollided();
  void FightWhomItPushes();
  TankController* FindBestTarget();
  bool IsEnemy(const TankController& other) const;
  bool CanHit(const TankController& other) const;
  void React(TankController& target);
  const Def<AmmoData>& AmmoFor(TankController& target);

  DifficultyLevel _difficulty;
  std::optional<DifficultyLevel> _playsAs;
  BotChatHandlerPtr _botChatHandler = NullBotChatHandler::Instance();
  Ref<TankController> _tank;
  Wish _wish;
  int _tick = 0;

  BotRoute _route;
  float _elapsedTarget = 0;
  bool _wandersToLoot = false, _hasNearLoot = false, _mayPush = false;
  std::array<ShunnedLoot, 4> _shunned;  // Loot to which the bot has found no path.

  std::vector<TankController*> _candidates;
  Ref<TankController> _trackingTank, _engaged, _previousTarget, _spared;
  Def<AmmoData> _previousBestAmmo;
  float _seeAngle = 0.5f;  // How many metres ahead of the hull an enemy must be.
  FirePace _mainGun, _subWeapon;
  BotCards _cards;
};
