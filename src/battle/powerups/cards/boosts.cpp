// Cards that make the caster faster, harder hitting, or harder to hit.
#include "battle/hud.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "data/tanks/tank_item.h"
#include "engine/audio/audio_source.h"
#include "engine/world/component_class.h"

// The nitro's sound. It belongs to the tank, so that its last clip can play after the card has
// ended.
class NitroAudio final : public Component {
 public:
  void DetachNitro() {
    if (_detachSource) _detachSource->Play();
    _detaching = true;
  }

 private:
  void OnFrame() override {
    if (_detaching && !(_detachSource && _detachSource->IsPlaying())) Object().Destroy();
  }

  Ref<AudioSource> _detachSource;
  bool _detaching = false;
  FIELDS(_detachSource)
};

class NitroPowerUpController final : public PowerUpControllerBase {
  // How long the server's object stays after its time, so that clients see the timer pass the end.
  static constexpr float kAfterglow = 1;

  void Begin(const PowerUp&) override {
    _movementIncrease = Card<SupportCardData>()->MovementIncrease();
  }
  void Apply() override { _caster->MovementModifier.Put(_id, _movementIncrease); }
  // Every side ends the speed by its own timer. If clients waited for the server, they would
  // predict the tank's movement wrongly.
  void Step() override {
    if (TimeIsUp()) End();
  }
  bool IsOver() const override {
    return _timer >= _time + (IsServer() ? kAfterglow : 0) || CasterIsDead();
  }

  void Show() override {
    _flames = Wear(_effect, *_caster);
    if (!_nitro) return;
    _nitro->Object().SetParent(&_caster->Object());
    _nitro->SetActive(true);
  }
  void Animate() override { Step(); }

  void End() override {
    if (_caster) _caster->MovementModifier.Remove(_id);
    TakeOff(_flames);
    if (IsShown() && _nitro) std::exchange(_nitro, nullptr)->DetachNitro();
  }

  void WireInitial(StateWire& wire) override {
    wire(_id, _casterId, _cardId, _movementIncrease, _time);
  }

  Ref<NitroAudio> _nitro;
  CardEffect _effect;

  Ref<SceneObject> _flames;
  float _movementIncrease = 0;
  FIELDS_AND(PowerUpControllerBase, _nitro, _effect)
};

class PenetrationPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override {
    TankAttributesChange change;
    change._baseDamage = ScaleBias(1 + Card<SupportCardData>()->DamageIncrease(), 0);
    _caster->PowerUpAttributeModifiers.Put(_id, change);
  }
  void Show() override { Wear(_penetration, *_caster); }
  void End() override {
    if (HasAuthority() && _caster) _caster->PowerUpAttributeModifiers.Remove(_id);
  }

  CardEffect _penetration;
  FIELDS_AND(PowerUpControllerBase, _penetration)
};

// A chance to dodge.
class MistCarClothesPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override { dodge = Card<DefenseCardData>()->DodgeProbability(); }
  void Apply() override { _caster->DodgeModifier.Put(_id, dodge); }
  void Show() override {
    _caster->EventMissedHitForItem.Bind(this, &MistCarClothesPowerUpController::Missed);
    if (SceneObject* mist = Wear(_effect, *_caster))
      mist->SetLocalPosition(_caster->Tank()->Data()->ShieldOffset());
  }
  void End() override {
    if (_caster) _caster->DodgeModifier.Remove(_id);
  }
  bool AnnouncesEnd() const override { return false; }
  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, _id, dodge); }

  void Missed(int16_t playerId) { Hud().DisplayMissed(playerId); }

  CardEffect _effect;
  int32_t dodge = 0;
  FIELDS_AND(PowerUpControllerBase, _effect)
};

REGISTER_COMPONENT(NitroAudio);
REGISTER_COMPONENT(NitroPowerUpController);
REGISTER_COMPONENT(PenetrationPowerUpController);
REGISTER_COMPONENT(MistCarClothesPowerUpController);
