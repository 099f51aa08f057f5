// Skills that give their tank second energy. Each soaked hit is announced, with whether the shield
// still stands.
#include "battle/skills/drone_modifier_skill_controller.h"
#include "battle/skills/energy_shield.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/skill_data.h"
#include "data/tanks/ui_attributes.h"
#include "engine/world/component_class.h"

template <class Base>
class ShieldSkill : public Base {
 protected:
  void OnReady() override {
    this->ListenActivation();
    this->Listen(this->Tank()->EventPostHitInterceptor, &ShieldSkill::InterceptHit);
    this->Listen(this->Tank()->EventRespawn, [this] {
      _shield = {};  // The respawn has reset the tank's totals.
      Reset();
    });
    Reset();
  }
  void OnDisposed() override {
    _shield.Drop(*this->Tank());
    Base::OnDisposed();
  }

  // Called for each new life.
  virtual void Reset() = 0;
  virtual void OnSoaked() {}
  void SetEnergy(const ModifierData& size) {
    _shield.Raise(*this->Tank(), EnergyShield::SizeFor(*this->Tank(), size.Attributes()));
  }

  EnergyShield _shield;

 private:
  void InterceptHit(Hit& hit) {
    const std::optional<bool> stands = _shield.Soak(*this->Tank(), hit);
    if (!stands) return;
    this->NotifyActivation(*stands);
    OnSoaked();
  }
};

class LifeShieldSkillController final : public ShieldSkill<SkillControllerBase> {
  void Reset() override { SetEnergy(Data()->Modifiers()); }
  // This reads the tank's state and does not wait for an activation, which a client that joins late
  // would miss.
  void OnPhysics() override { _updateEvent.Raise(Tank()->SecondEnergy > 0); }

  SwitchHook _updateEvent;
  FIELDS_AND(SkillControllerBase, _updateEvent)
};

// The shield of a drone. The owner sees how much is left of it beside the skill's icon.
class DroneShieldSkill : public ShieldSkill<DroneModifierSkillController> {
 protected:
  float ShareOf(int energy) const {
    return static_cast<float>(energy) / static_cast<float>(Tank()->MaxEnergy());
  }
  // False if the label has not changed.
  bool ShowArmor(int energy) {
    if (std::exchange(_shownEnergy, energy) == energy) return false;
    if (ShareOf(energy) > 0.01f)
      SetUISkillInfo(UIAttrType::ExtraArmor, ShareOf(energy) + 1);
    else
      ResetUISkillInfo(UIAttrType::ExtraArmor);
    return true;
  }

  std::optional<int> _shownEnergy;
};

// The shield turns into firepower as it is used up. That bonus stays after a respawn, until the
// next hit on the shield.
class NanoBarrierSkillController final : public DroneShieldSkill {
  static constexpr float kFullBonus = 1.5f;

  void Reset() override {
    _id = Key().ToString();
    _init = false;
  }
  void OnDisposed() override {
    Tank()->EverySecondEnergy.erase(_id);
    DroneShieldSkill::OnDisposed();
  }

  void OnPhysics() override {
    TankController& tank = *Tank();
    if (tank.IsDead()) return;
    if (!std::exchange(_init, true) && tank.IsServer()) {
      SetEnergy(Data()->Modifiers());
      Publish();
    }
    const auto entry = tank.EverySecondEnergy.find(_id);
    if (tank.IsOwnTank() && entry != tank.EverySecondEnergy.end()) UpdateArmor(entry->second.cur);
  }

  void OnSoaked() override {
    Publish();
    _firepower._attributes._baseDamage = ScaleBias::Scaled(kFullBonus - ShareOf(_shield.Energy()));
    Choose(&_firepower);
  }
  void Publish() const {
    Tank()->SetSecondEnergy(_id,
                            {Data()->HitInterceptorPriority(), _shield.Energy(), _shield.Size()});
  }
  void UpdateArmor(int energy) {
    if (!ShowArmor(energy)) return;
    if (ShareOf(energy) >= 0.49f)
      ResetUISkillInfo(UIAttrType::Attack);
    else
      SetUISkillInfo(UIAttrType::Attack, kFullBonus - ShareOf(energy));
  }

  std::string _id;
  ModifierData _firepower;
  bool _init = false;
};

// One bonus outside a range of energy and another inside it, where it also gives a shield, once a
// life.
class AdaptiveLoopDroneSkillController final : public DroneShieldSkill {
  enum Entry : size_t { kOutside, kInside, kShield };

  const ModifierData* Of(Entry entry) const {
    const auto& entries = Data()->RandomModifiers();
    return entry < entries.size() ? &entries[entry].ModifierData() : nullptr;
  }

  void Reset() override {
    _canUse = true;
    _active.reset();
    ClearInfo();
  }

  void OnPhysics() override {
    if (Tank()->IsDead()) return;
    const bool active = Data()->EnergyRange().Contains(Tank()->EnergyRatio());
    if (std::exchange(_active, active) != active) {
      Choose(Of(active ? kInside : kOutside));
      ShowLabels(4);
      _shownEnergy.reset();
    }
    if (active && Tank()->IsServer() && std::exchange(_canUse, false) && Of(kShield))
      SetEnergy(*Of(kShield));
    ShowArmor(Tank()->SecondEnergy);
  }

  std::optional<bool> _active;
  bool _canUse = true;
};

REGISTER_COMPONENT(LifeShieldSkillController);
REGISTER_COMPONENT(NanoBarrierSkillController);
REGISTER_COMPONENT(AdaptiveLoopDroneSkillController);
