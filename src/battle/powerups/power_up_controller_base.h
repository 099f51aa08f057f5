// A card in use is a network object: its controller. The base keeps the clock, the caster, the
// card's button and the end, so that a card holds only what it does and what it shows:
//
//                         server   offline   client
//   `Begin`, `Step`         x         x                 decide; a step is a physics step
//   `Apply`                 x         x         x       once, when the caster is known
//   `Show`, `Animate`                 x         x       after `Apply`; every frame
//   `Receive`                                   x       after each whole state
//   `End`                   x         x         x       undoes what this side did
//
// It ends where it is decided, when `IsOver` says so or by `Finish`; clients follow. Its key in a
// tank's modifiers is `_id`, the number of its spawn: two uses never share one.
#pragma once

#include <span>

#include "battle/powerups/card_effect.h"
#include "battle/powerups/power_up.h"
#include "battle/powerups/state_wire.h"
#include "engine/netplay/network_object.h"

namespace engine {
class Renderer;
}

class PowerUpControllerBase : public NetworkObject {
 public:
  // For the spawner: `Activate` and `Setup` where it is decided, `Mirror` on a client.
  void Activate(const PowerUp& powerUp, int16_t id);
  void Mirror(const Def<PowerUpCardData>& card);
  void Setup(const PowerUp& powerUp) { _cardDataId = IdOf(powerUp.CardData); }

  // The seconds that it has run, for the card's button.
  virtual float Timer() const { return _timer; }
  // Empty until a client has found it, and after it has left the battle.
  const Ref<TankController>& Caster() const { return _caster; }
  int16_t CasterId() const { return _casterId; }
  int16_t Id() const { return _id; }
  // Ends the card: it gets no further step, and is destroyed by the end of the frame.
  void Finish();
  bool IsFinished() const { return _finished; }
  void NotifyDamage() { EventPowerUpDamage.Raise(); }

  int StateChannel() const override { return Channel::kUnreliable; }
  void Serialize(NetworkWriter& writer, bool initial) final;
  // A state that can't be read changes nothing.
  void Deserialize(NetworkReader& reader, bool initial) final;

  Event<> EventPowerUpDamage, EventDestroyed;
  Event<UniqueId> EventControllerDestroyed;
  // Raised only by a shield that is hit, with: the seconds that the cool-down loses, the shortest
  // cool-down, and the card.
  Event<float, float, UniqueId> EventPenalty;

 protected:
  using TankSpan = std::span<TankController* const>;

  virtual void Begin(const PowerUp& powerUp) {}
  virtual void Apply() {}
  virtual void Step() {}
  virtual bool IsOver() const { return TimeIsUp() || CasterIsDead(); }
  virtual void Show() {}
  virtual void Animate() {}
  virtual void Receive(bool initial) {}
  virtual void End() {}
  // `WireInitial` lists what is sent once, and `WireUpdate` what is sent in every state.
  virtual void WireInitial(StateWire& wire) { wire(_casterId, _cardId); }
  virtual void WireUpdate(StateWire& wire) { wire(_timer); }
  // Whether `Show` needs the player's own tank, to tell friend from foe.
  virtual bool NeedsLocalTank() const { return false; }
  // If false, an end before its time doesn't shorten the card's cool-down.
  virtual bool AnnouncesEnd() const { return true; }
  // If false, the card itself calls `LinkButton` when it is ready.
  virtual bool LinksButtonAtOnce() const { return true; }

  bool HasAuthority() const { return _hasAuthority; }
  bool IsShown() const { return _shown; }
  bool TimeIsUp() const { return _timer >= _time; }
  // False if the caster has left the battle.
  bool CasterIsDead() const;
  // The timer for drawing: it grows in every frame, and never jumps back.
  float ShownTime() const { return _shownTime; }
  // The card's definition, which every side knows.
  template <class T = PowerUpCardData>
  Def<T> Card() const {
    return PowerUp{.CardData = _card}.As<T>();
  }

  // The tanks that this side knows, in the order of their arrival. Each call replaces the answer
  // of the one before. Without a caster there are neither allies nor enemies.
  TankSpan Tanks();
  TankSpan Allies();
  TankSpan Enemies();
  // The living enemies up to this distance.
  TankSpan EnemiesWithin(Vector3 center, float radius);
  // The other cards of this class that run for the same caster.
  template <class T>
  std::vector<T*> Siblings() const {
    std::vector<T*> found;
    for (PowerUpControllerBase* other : OthersOfCaster()) {
      if (T* same = dynamic_cast<T*>(other)) found.push_back(same);
    }
    return found;
  }
  // Deals damage that counts as this card's: a multiple of the caster's base damage.
  void Strike(TankController& target, float damageMultiplier);
  // This share of the tank's full energy, rounded up.
  static int ShareOfEnergy(const TankController& tank, float share);
  static void Heal(TankController& tank, float share);

  // For the sides that show the card (power_up_looks.cpp).
  void LinkButton();
  void MarkOnMinimap(SceneObject& target);
  // Whether the player is on the caster's side; `Paint` and `ShowZone` take their colour from it.
  bool IsFriendly() const;
  void Paint(Renderer& badge) const;
  // These effects last until `TakeOff` is called or the card ends. Null without an effect.
  SceneObject* ShowZone(float radius);
  SceneObject* Wear(const CardEffect& effect, TankController& tank);
  SceneObject* Wear(const CardEffect& effect, SceneObject& parent);
  static void TakeOff(Ref<SceneObject>& effect);
  // For use in `End`. It is safe there, although `End` also runs on a server and while a scene
  // closes.
  void PlayAtEnd(const CardEffect& effect, Vector3 position) const;

  // `_time` is the duration. A client knows it only if the card sends it.
  float _timer = 0, _time = 0;
  Ref<TankController> _caster, _localTank;
  int16_t _casterId = -1, _id = 0;
  UniqueId _cardId, _cardDataId;

 private:
  void OnPhysics() final;
  void OnFrame() final;
  void OnDestroyed() final;
  void Bind();
  std::vector<PowerUpControllerBase*> OthersOfCaster() const;

  // The effect at the card's place. It is switched on with `Show`, so never on a server.
  Ref<SceneObject> _look;
  // Plays at the caster.
  CardEffect _castEffect;

  Def<PowerUpCardData> _card;
  bool _hasAuthority = false, _applied = false, _shown = false, _finished = false, _ended = false;
  float _shownTime = 0;
  std::vector<Ref<SceneObject>> _worn;
  std::vector<TankController*> _found;
  NetworkWriter _lastUpdate;  // Empty if the card sends no updates.
  FIELDS(_look, _castEffect)
};
