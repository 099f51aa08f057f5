#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "engine/math/rect.h"
#include "match/hud/world_to_screen_hud_item.h"
#include "platform/localization/localization_key.h"

class PowerUpCardEnergyBarIcon;
class SelfDestructCountDown;
class UserName;

// Tells its bar that the visual was switched off.
class EnergyBarVisual final : public Component {
 public:
  Event<> EventDisabled;

 private:
  void OnDisabled() override { EventDisabled.Raise(); }
};

// Floats over a tank: whose it is, its energy, and what has just happened to it.
class EnergyBar final : public WorldToScreenHudItem {
 public:
  // The first energy is also the maximum, until that is known. Without any the bar hides.
  void SetEnergy(int value, int armorValue, int16_t id);
  void SetMaxEnergy(int value);
  int MaxEnergy() const { return _maxEnergy; }
  float EnergyPercentage() const;
  int16_t PlayerId() const { return playerId; }
  Canvas& Layer() const;
  // Moves up until it covers none of these, which have their places already.
  void KeepClearOf(std::span<EnergyBar* const> nearer);

  // `A` is the player's side, `B` the other.
  void SetTeam(GameTeam team);
  void SetUserName(const std::string& name, bool prime);
  const std::string& GetUserNick() const;
  void SetVipInfo(bool isVip, int vipLevel);
  void SetUserFlag(const Def<FlagData>& flag);
  void SetUserSkill(const Def<SkillData>& skill);
  void SetUserClan(std::string_view clanName);
  void SetAttributeGain(const TankItem* tank);
  void SetPowerUpCard(UniqueId cardId, SceneObject* powerUp);

  void SetIntegral(int integral);
  void SetIntegralState(bool show);
  void SetIntegralIcon(bool show);
  void SetRevengeIcon(bool revenge);

  void PlayMissAttactor(std::string text);
  void SetMissedEffect() { PlayMissAttactor(_missKey.GetLocalized()); }
  void PlayCriticalAnim();
  void PlaySelfExplosionCountDown(float time);
  void StopAnimator();
  void StopCriticalAnimator();

  // Within the radio's reach, or for a while after its energy has changed.
  bool CanShow(float distance) override;

 private:
  void OnAssembled() override;
  void OnLateFrame() override;
  bool AlwaysVisible() const override;
  void RefreshSpecialVisible(bool visible) override;

  Rect PlaceWithoutShift() const;
  float ShareOf(int energy) const;
  void ShowNumber(std::string text, Color color);
  void StepEnergyEffect();

  // `_slider` shows the energy, `_sliderEffect` the trail behind it, and `_armorSlider` the second
  // energy.
  std::vector<Ref<PowerUpCardEnergyBarIcon>> _powerUps;
  Ref<Image> _slider, _sliderEffect, _armorSlider;
  Ref<UserName> _userName;
  Ref<Text> _userClan, _vipLevel, _integralText;
  Ref<Image> _flag, _skill, _attributeGainLevelItem;
  Ref<SceneObject> _vipContent, _integralPanel;
  // These are not children of the visual, so they are shown even when that is hidden.
  Ref<Image> _revengeIcon, _integralIcon;
  Ref<Text> _damageText, _criticalText;
  Ref<Animator> _damageAnimator, _criticalAnimator;
  Ref<SelfDestructCountDown> countDownTimeIcon;
  // Moves up to make room for the count-down.
  Ref<RectTransform> _upIconDrift;
  Ref<RectTransform> _tag;
  float _countTimeSize = 76;
  Color _nameColorTeamA, _nameColorTeamB;
  Color topColor = Color::Rgb(0xFF5848), bottomColor = Color::Rgb(0xF4502D);
  Color textColor = Color::Rgb(0xF45040);
  LocalizationKey _missKey = "hud.miss";

  Ref<Canvas> _layer;
  Ref<GradientEffect> _gradientEffect;
  Ref<Shadow> _shadow;
  Ref<TankController> _localTank;
  int16_t playerId = -1;
  int _maxEnergy = 0, _oldValue = 0, _oldArmor = 0;
  float _ignoreDistanceFor = 0;
  // The place on the screen that the bar covers, after it has made way for others.
  Rect _taken;
  // The trail moves from `_effectFrom` to the energy. `_effectTime` is its progress, from 0 to 1.
  float _effectFrom = 0, _effectTime = 1;
  FIELDS_AND(WorldToScreenHudItem, _powerUps, _slider, _sliderEffect, _armorSlider, _userName,
             _userClan, _vipLevel, _integralText, _flag, _skill, _attributeGainLevelItem,
             _vipContent, _integralPanel, _revengeIcon, _integralIcon, _damageText, _criticalText,
             _damageAnimator, _criticalAnimator, countDownTimeIcon, _upIconDrift, _tag,
             _countTimeSize, _nameColorTeamA, _nameColorTeamB, topColor, bottomColor, textColor,
             _missKey)
};
