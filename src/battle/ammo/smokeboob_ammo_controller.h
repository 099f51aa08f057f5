#pragma once

#include "battle/ammo/special_ammo_controller.h"
#include "platform/localization/localization_key.h"

// A smoke shell: it blinds its target on every side but the server.
class SmokeboobAmmoController final : public SpecialAmmoController {
 public:
  std::string EffectString() const { return _effectTextKey.GetLocalized(); }
  float Duration() const override;

 private:
  void AttachTarget(TankController& target) override;
  bool SendsTime() const override { return false; }

  Def<SkillData> _blindSkill;
  ZRV::Modules::LocalizationKey _effectTextKey;
  FIELDS(_blindSkill, _effectTextKey)
};
