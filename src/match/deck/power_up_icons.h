// The small icons of everything that affects a tank at the moment.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/math/color.h"
#include "match/hud/hud_panel.h"
#include "metagame/records/fwd.h"

class StarListItem;
enum class UIAttrType;

// A boost from the map, with the time that is left of it.
class PowerUpIconItem final : public HudPanel {
 public:
  void Init(Def<::PowerUpData> data, float time);
  const Def<::PowerUpData>& PowerUpData() const { return _powerUpData; }

 private:
  void OnPhysics() override;

  Ref<Image> _damagePower, _fireRatePower, _overlayImage;
  Ref<Text> _powerUpPercentage;
  Def<::PowerUpData> _powerUpData;
  float _timer = 0, _maxTimer = 0;
  FIELDS(_damagePower, _fireRatePower, _overlayImage, _powerUpPercentage)
};

class CommanderIconItem final : public HudPanel {
 public:
  void Setup(const Def<CommanderData>& commander,
             const HandlerResponses::Metagame::CommanderRoleResult* role);
  bool HasSkill() const { return !_skills.empty(); }

  // Raised when the icon is tapped.
  Event<const std::vector<Def<SkillData>>&> ShowSkills;

 private:
  void Wire(Wiring& w) override;

  Ref<StarListItem> _starListItem;
  Ref<Image> _icon;
  std::vector<Def<SkillData>> _skills;
  FIELDS(_starListItem, _icon)
};

// What a drone's skill adds to one attribute.
class DroneSkillIconItem final : public HudPanel {
 public:
  void Setup(UIAttrType type, float percentage);

 private:
  Ref<Image> _armorPower, _firecrackerPower, _hurtPower, _wheelPower, _extraArmor;
  Ref<Text> _percentage;
  FIELDS(_armorPower, _firecrackerPower, _hurtPower, _wheelPower, _extraArmor, _percentage)
};

// A running card, for as long as its object lives.
class PowerUpCardEnergyBarIcon final : public HudPanel {
 public:
  void Activate(SceneObject& powerUpItem, Def<PowerUpCardData> data);
  const Ref<SceneObject>& PowerUpItem() const { return _powerUpItem; }
  const Def<PowerUpCardData>& Data() const { return _data; }

 private:
  void OnFrame() override;

  Ref<Image> _thum, _bg;
  Color _bgAttack, _bgSupport, _bgDefense;
  Ref<SceneObject> _powerUpItem;
  Def<PowerUpCardData> _data;
  FIELDS(_thum, _bg, _bgAttack, _bgSupport, _bgDefense)
};
