#pragma once

#include "battle/fwd.h"
#include "engine/math/color.h"
#include "engine/netplay/network_object.h"

namespace engine {
class Renderer;
}

// One team's flag; its object is where the flag is. A server decides who takes, loses and returns
// it. Clients get only the state, and tell from its changes what has happened. Offline it stands
// still.
class FlagController final : public NetworkObject {
 public:
  enum class FlagState : int32_t { InSpawn, Stolen, Dropped };

  // `spawn` is the flag's own base, and `objective` the other team's.
  void SetUp(GameTeam team, SceneObject& spawn, SceneObject& objective);
  // Puts it back on its base, on a server.
  void FlagCaptured();

  GameTeam Team() const { return _team; }
  FlagState State() const { return _record.flagState; }
  bool InSpawn() const { return _record.inSpawn; }
  // The tank that carries the flag while it is stolen.
  const Ref<TankController>& CapturedBy() const { return _capturedBy; }
  const Ref<SceneObject>& Spawn() const { return _spawn; }
  // Where the carrier must bring it.
  const Ref<SceneObject>& Objective() const { return _objective; }

  // Raised on a server.
  Event<> EventStateChanged;
  // Raised on both sides, in every step in which the carrier is at the objective.
  Event<FlagController&> EventFlagInObjective;
  // Raised on a client.
  Event<TankController&> EventStolen, EventRecovered;
  Event<FlagController&, TankController&> EventCaptured;
  Event<FlagController&> EventFlagDropped;

  // Each side creates both flags itself, so they survive a rejoin.
  std::string_view SceneName() const override { return _team == GameTeam::A ? "FlagA" : "FlagB"; }
  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool initial) override;
  void Deserialize(NetworkReader& reader, bool initial) override;

 private:
  static constexpr int16_t kNobody = -1;

  struct Record {
    int16_t capturedById = kNobody, recoveredById = kNobody;
    bool inSpawn = true;
    FlagState flagState = FlagState::InSpawn;
    FIELDS(capturedById, recoveredById, inSpawn, flagState)
  };

  void OnPhysics() override;
  void OnLateFrame() override;

  TankController* FirstTankInReach() const;
  void CollidedWith(TankController& tank);
  void Carry();
  void Change(const Record& record, TankController* carrier = nullptr);

  void ShowChange();
  void ShowStolen(const Record& before);
  void ShowReturn(const Record& before);
  void ShowTo(const TankController& viewer);

  bool IsCarried() const;
  float DistanceToObjective() const;
  void PlaceOnGround(Vector3 position);
  void PlaceOnCarrier();

  std::vector<Ref<Renderer>> _renderers;
  // The colours of the flag of the viewer's team, and of the other.
  Color _teamAColor, _teamBColor;
  Ref<SceneObject> _model, _beacon;
  float _radius = 5;

  GameTeam _team = GameTeam::None;
  Ref<SceneObject> _spawn, _objective;
  // On a client, `_loser` is the tank that has dropped the flag, until the place where it was
  // destroyed is known.
  Ref<TankController> _capturedBy, _loser;
  bool _painted = false;
  float _rest = 0;  // On a server: seconds until the flag can be taken again.
  // The newest state, and the last one whose events a client has raised.
  Record _record, _shown;
  FIELDS(_renderers, _teamAColor, _teamBColor, _model, _beacon, _radius)
};
