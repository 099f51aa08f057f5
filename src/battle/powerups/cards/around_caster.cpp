// Cards that work on the ground about the caster.
#include "battle/battle_random.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/scene/item.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"

// Once a second, this takes a share of their full energy from all enemies nearby.
class CutterArmorPowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override {
    // The card ends early when the caster's tank is destroyed.
    _caster->TankBodyDestroyAction.Bind(this, &PowerUpControllerBase::Finish);
  }
  void Step() override {
    _recoverTimer += Clock::kPhysicsStep;
    // The timer is reset below, after this test, so the first cut comes after a full second. The
    // circle is measured from where the caster is at that moment and thus moves along with him.
    if (_recoverTimer < 1 || !_caster) return;
    _recoverTimer = 0;
    const auto card = Card<AttackCardData>();
    for (TankController* enemy : EnemiesWithin(_caster->Position(), card->AreaRadius()))
      enemy->InflictDamage(ShareOfEnergy(*enemy, card->DamageMultiplier()), *_caster);
  }
  void Show() override { _blades = Wear(_cutterArmorAnimatorController, *_caster); }
  void Animate() override {
    // The angle comes from the time shown, not from a sum over frames, so the frame rate does not
    // change the speed: after half a second it is 200 degrees.
    if (_blades) _blades->SetRotation(Yaw(_spin * ShownTime()));
  }

  CardEffect _cutterArmorAnimatorController;
  float _spin = 400;  // Degrees per second.

  Ref<SceneObject> _blades;
  float _recoverTimer = 0;
  FIELDS_AND(PowerUpControllerBase, _cutterArmorAnimatorController, _spin)
};

// The caster collects the loot that lies near.
class StrongMagnetPowerUpController final : public PowerUpControllerBase {
  void Step() override {
    if (!_caster || _caster->IsDead()) return;
    const Vector3 center = _caster->Position();
    const float radius = Card<SupportCardData>()->AreaRadius();
    // This finds colliders that merely touch the sphere, so the distance to the item itself is
    // tested again below. `_near` is a member so that its storage can be reused from step to step.
    Service<Physics>().OverlapSphere(center, radius, Layers::Mask(Layers::Trigger), _near,
                                     Physics::Triggers::Include);
    for (const Collider* collider : _near) {
      Item* item = collider->Object().GetComponentInParent<Item>();
      // Passes over triggers that are no items, items already collided with, and conquest points,
      // which must not be collected as loot.
      if (!item || item->Collided() || item->Object().tag == Tags::ConquestController) continue;
      if (glm::distance(center, item->Object().Position()) <= radius)
        _caster->AddCollectItem(*item);
    }
  }
  void Show() override { Wear(_effect, *_caster); }
  bool AnnouncesEnd() const override { return false; }

  CardEffect _effect;
  std::vector<Collider*> _near;
  FIELDS_AND(PowerUpControllerBase, _effect)
};

// Drops a random item by parachute where the caster stands.
class RandomDropPowerUpController final : public PowerUpControllerBase {
  static constexpr float kSeconds = 3;

  void Begin(const PowerUp&) override {
    // Nothing can be drawn from an empty list: the index below would lie outside it.
    if (_possibleDrops.empty())
      return Log::Error("The card {} has nothing to drop", Card()->Name());
    // The result is used as an index, so the upper bound has to be exclusive: three possible drops
    // give 0, 1 or 2.
    const int drawn = BattleRandom::Current().Range(0, static_cast<int>(_possibleDrops.size()));
    if (Item* item = Item::Of(_possibleDrops[drawn])) {
      item->Drop(Item::SpawnType::ParachuteDrop, _caster->Position() + item->Offset(),
                 _caster->Object().Rotation());
    }
  }
  // The item has been dropped in Begin(); nothing changes after that, which is why updates send
  // nothing, and the object merely waits out its time.
  bool IsOver() const override { return _timer >= kSeconds; }
  void WireUpdate(StateWire&) override {}

  std::vector<Asset<ObjectTemplate>> _possibleDrops;
  FIELDS_AND(PowerUpControllerBase, _possibleDrops)
};

REGISTER_COMPONENT(CutterArmorPowerUpController);
REGISTER_COMPONENT(StrongMagnetPowerUpController);
REGISTER_COMPONENT(RandomDropPowerUpController);
