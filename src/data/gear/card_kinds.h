// The numbers of the four kinds of card. Times are in seconds.
#pragma once

#include "data/gear/power_up_card_data.h"

class AttackCardData final : public PowerUpCardData {
 public:
  Type CardType() const override { return Type::Attack; }
  // Includes the delay; 0 for a card without a duration.
  float GetTime(ScaleBias modifier) const override;

  // The time from playing the card until it strikes.
  float AnimDelay() const { return _animDelay; }
  float AreaRadius() const override { return _areaRadius; }
  float ActiveRadius() const { return _activeRadius; }
  float PartialDamageExtraRadius() const { return _partialDamageExtraRadius; }
  // Both relate to the base damage: the share that tanks in the area gain, and the multiple that a
  // strike does.
  float DamageIncrease() const { return _damageIncrease; }
  float DamageMultiplier() const { return _damageMultiplier; }

 private:
  float _animDelay = 3, _time = 0, _areaRadius = 0, _activeRadius = 0;
  float _partialDamageExtraRadius = 0, _damageIncrease = 0, _damageMultiplier = 0;
  FIELDS_AND(PowerUpCardData, _animDelay, _time, _areaRadius, _activeRadius,
             _partialDamageExtraRadius, _damageIncrease, _damageMultiplier)
};

class SupportCardData final : public PowerUpCardData {
 public:
  Type CardType() const override { return Type::Support; }
  float GetTime(ScaleBias modifier) const override { return _time * modifier; }

  bool ShowAllEnemiesOnRadar() const { return _showAllEnemiesOnRadar; }
  bool DisableEnemyRadar() const { return _disableEnemyRadar; }
  float AreaRadius() const override { return _areaRadius; }
  float MovementIncrease() const { return _movementIncrease; }
  float ReloadIncrease() const { return _reloadIncrease; }
  float DamageIncrease() const { return _damageIncrease; }
  int ShellIncrease() const { return _shellIncrease; }
  int AnimDelay() const { return _animDelay; }

 private:
  float _time = 0;
  bool _showAllEnemiesOnRadar = false, _disableEnemyRadar = false;
  float _areaRadius = 0, _movementIncrease = 0, _reloadIncrease = 0, _damageIncrease = 0;
  int _shellIncrease = 0, _animDelay = 0;
  FIELDS_AND(PowerUpCardData, _time, _showAllEnemiesOnRadar, _disableEnemyRadar, _areaRadius,
             _movementIncrease, _reloadIncrease, _damageIncrease, _shellIncrease, _animDelay)
};

// What defence and armour cards share.
class ProtectionCardData : public PowerUpCardData {
 public:
  struct ShieldProtection {
    // The share of a hit that the shield takes, before the shell's penetration is subtracted.
    float Armor() const { return _penetrable ? _percent : std::numeric_limits<float>::max(); }

    float _percent = 0;
    bool _penetrable = false;
    FIELDS(_percent, _penetrable)
  };

  float GetTime(ScaleBias modifier) const override { return _time * modifier; }

  const ShieldProtection& Shield() const { return _shield; }
  float AreaRadius() const override { return _areaRadius; }
  // A share of the full energy: in an area it is restored each second, otherwise once.
  float HealthRecoverFraction() const { return _healthRecoverFraction; }
  // By how much each hit shortens the shield's time.
  float HitTimePenalty() const { return _hitTimePenalty; }
  float MachineGunHitTimePenalty() const { return _machineGunHitTimePenalty; }
  bool HealsBurn() const { return _healsBurn; }

 private:
  ShieldProtection _shield;
  float _time = 0, _areaRadius = 0, _healthRecoverFraction = 0;
  float _hitTimePenalty = 0, _machineGunHitTimePenalty = 0;
  bool _healsBurn = false;
  FIELDS_AND(PowerUpCardData, _shield, _time, _areaRadius, _healthRecoverFraction, _hitTimePenalty,
             _machineGunHitTimePenalty, _healsBurn)
};

class DefenseCardData final : public ProtectionCardData {
 public:
  Type CardType() const override { return Type::Defense; }

  float MovementIncrease() const { return _movementIncrease; }
  // In percent.
  int DodgeProbability() const { return _dodgeProbability; }
  float AdditionalEnergyIncrease() const { return _additionalEnergyIncrease; }
  bool AdditionalEffects() const { return _additionalEffects; }

 private:
  float _movementIncrease = 0;
  int _dodgeProbability = 0;
  float _additionalEnergyIncrease = 0;
  bool _additionalEffects = false;
  FIELDS_AND(ProtectionCardData, _movementIncrease, _dodgeProbability, _additionalEnergyIncrease,
             _additionalEffects)
};

class ArmorCardData final : public ProtectionCardData {
 public:
  Type CardType() const override { return Type::Armor; }
};
