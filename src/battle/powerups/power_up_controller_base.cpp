/*
 * Runs a card from its start to its end on each side. The deciding side enters through `Activate`
 * and steps in `OnPhysics` until `IsOver` or `Finish`. A client is filled by `Deserialize` and
 * retries `Bind` until the tanks it needs are known. Both paths set `_applied` before `Apply`, so
 * that `OnDestroyed` calls `End` only for what was applied.
 */
#include "battle/powerups/power_up_controller_base.h"

#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(PowerUpControllerBase);

void PowerUpControllerBase::Activate(const PowerUp& powerUp, int16_t id) {
  _hasAuthority = true;
  _card = powerUp.CardData;
  _cardId = IdOf(_card);
  _caster = powerUp.Caster;
  _casterId = _caster->UserId();
  _time = powerUp.Time;
  _id = id;
  _found.reserve(Session().MaxCount());
  Begin(powerUp);
  // `Begin` may already have called `Finish`. Then `_applied` stays false, and `End` has nothing
  // to undo.
  if (_finished) return;
  _applied = true;
  Apply();
  // A trial write: if `WireUpdate` lists nothing, the buffer stays empty, and `OnPhysics` then
  // doesn't mark the object for sending.
  Serialize(_lastUpdate, false);
  if (!Session().IsServerActive()) Bind();
}

void PowerUpControllerBase::Mirror(const Def<PowerUpCardData>& card) {
  _card = card;
  _cardDataId = IdOf(card);
}

void PowerUpControllerBase::Finish() {
  _finished = true;
  Object().Destroy();
}

void PowerUpControllerBase::OnPhysics() {
  if (_finished) return;
  // Clients count too, so their clock runs on between two states; the next state overwrites it.
  _timer += Clock::kPhysicsStep;
  if (!_hasAuthority) return;
  Step();
  if (IsOver()) Finish();
  if (_lastUpdate.Size() > 0) MarkDirty();
}

void PowerUpControllerBase::OnFrame() {
  // When a state moves the timer ahead, the drawing catches up to one step behind it. With a step
  // of 0.02, a shown time of 2.00, a frame of 0.01 and a timer of 3.00, the result is max(2.01,
  // 2.98) = 2.98.
  _shownTime = std::max(_shownTime + Time::DeltaTime(), _timer - Clock::kPhysicsStep);
  // Some cards get no second state, and their caster may be spawned after them. So a client looks
  // for the caster again here.
  if (IsClient() && !_shown) Bind();
  if (_shown) Animate();
}

void PowerUpControllerBase::OnDestroyed() {
  if (Object().GetWorld().IsQuitting()) return;
  // `OthersOfCaster` tests `_ended`, not `_finished`. If two cards finish in the same frame, the
  // first to be destroyed still counts the other, and the second finds none.
  _finished = _ended = true;
  if (_applied) End();
  for (Ref<SceneObject>& effect : _worn) TakeOff(effect);
  if (!AnnouncesEnd()) return;
  EventDestroyed.Raise();
  EventControllerDestroyed.Raise(_cardDataId);
}

void PowerUpControllerBase::Serialize(NetworkWriter& writer, bool initial) {
  StateWire wire(writer);
  if (initial) WireInitial(wire);
  WireUpdate(wire);
}

void PowerUpControllerBase::Deserialize(NetworkReader& reader, bool initial) {
  // Reading writes straight into the fields, so the present values are saved first and read back
  // if the state fails. The initial values are not saved, which is why a failed first state ends
  // the card.
  _lastUpdate.Clear();
  Serialize(_lastUpdate, false);
  StateWire wire(reader);
  if (initial) WireInitial(wire);
  WireUpdate(wire);
  if (reader.Failed()) {
    NetworkReader before(_lastUpdate.Bytes());
    StateWire restore(before);
    WireUpdate(restore);
    if (initial) Finish();
    return;
  }
  // The caster may still be unknown after this, so `Receive` can run on a card that is not shown
  // yet.
  if (!_shown) Bind();
  Receive(initial);
}

void PowerUpControllerBase::Bind() {
  if (_finished) return;
  _localTank = Session().LocalController();
  if (!_hasAuthority) {
    // A player who joins or rejoins is told which tank is his only after he has got the running
    // cards. A spectator has no tank.
    if (!_localTank && (NeedsLocalTank() || !Session().SpectatorMode)) return;
    // On a client this is repeated with each state and frame until the caster is found.
    _caster = Session().TankControllerFromId(_casterId);
    if (!_caster) return;
    _applied = true;
    Apply();
  }
  _shown = true;
  if (_look) _look->SetActive(true);
  _castEffect.PlayAt(_caster->Position());
  Show();
  if (LinksButtonAtOnce()) LinkButton();
}

bool PowerUpControllerBase::CasterIsDead() const { return _caster && _caster->IsDead(); }

PowerUpControllerBase::TankSpan PowerUpControllerBase::Tanks() {
  _found.clear();
  if (_hasAuthority) {
    for (const auto& client : Session().ValidClients())
      _found.push_back(client->TankController.Get());
  } else {
    for (const Ref<TankController>& tank : Session().SpawnedOnClient()) {
      if (tank && tank->UserProfile()) _found.push_back(tank.Get());
    }
  }
  return _found;
}

PowerUpControllerBase::TankSpan PowerUpControllerBase::Allies() {
  Tanks();
  std::erase_if(_found, [&](auto* tank) { return !_caster || !_caster->IsAllyOf(*tank); });
  return _found;
}

PowerUpControllerBase::TankSpan PowerUpControllerBase::Enemies() {
  Tanks();
  std::erase_if(_found, [&](auto* tank) { return !_caster || _caster->IsAllyOf(*tank); });
  return _found;
}

PowerUpControllerBase::TankSpan PowerUpControllerBase::EnemiesWithin(Vector3 center, float radius) {
  Enemies();
  std::erase_if(_found, [&](const TankController* tank) {
    // A tank at exactly `radius` stays in the answer.
    return tank->IsDead() || glm::distance(center, tank->Position()) > radius;
  });
  return _found;
}

std::vector<PowerUpControllerBase*> PowerUpControllerBase::OthersOfCaster() const {
  auto others = Object().GetWorld().FindAll<PowerUpControllerBase>();
  std::erase_if(others, [&](const PowerUpControllerBase* other) {
    return other == this || other->_ended || other->_caster != _caster;
  });
  return others;
}

void PowerUpControllerBase::Strike(TankController& target, float damageMultiplier) {
  Session().PowerUpHit(_caster.Get(), &target, damageMultiplier, _id, false);
}

int PowerUpControllerBase::ShareOfEnergy(const TankController& tank, float share) {
  // A share of 0.25 of 1010 is 252.5, which gives 253.
  return CeilToInt(share * static_cast<float>(tank.MaxEnergy()));
}

// A dead tank is not repaired: clients take any tank that has energy for a living one.
void PowerUpControllerBase::Heal(TankController& tank, float share) {
  if (tank.IsDead()) return;
  tank.SetEnergy(tank.Energy() + ShareOfEnergy(tank, std::min(share, 1.f)));
}
