// The look of a tank's model, in battle and in the menus. It owns the model's materials: a private
// copy for each part and, made at their first use, one more for each mode.
//
// A request only sets a flag. Each frame then picks the mode: the outline unless the tank is
// cloaked, else the x-ray, else the cloak, else the base.
#pragma once

#include <array>
#include <map>

#include "battle/tank/tank_visual.h"
#include "battle/visual/tank_look_settings.h"
#include "core/types/unique_id.h"
#include "engine/graphics/renderer.h"

namespace engine {
class ParticleSystem;
}

class TankVisualCustoms final : public Component {
 public:
  using VisualMode = TankVisualMode;
  // Tracks are the renderers with "track" in their name; those tagged "IgnorePattern" ignore it.
  enum class VisualPart { Body, Track, Ignorer, Count };

  // How one pattern is tuned for this tank.
  struct ShaderModifiers {
    Vector2 _tiling{1}, _offset{0};
    Color _emissionA = Color::Black(), _emissionB = Color::Black(), _emissionC = Color::Black();
    Asset<Texture> _effectMask;
    Vector2 _EFTiling{1}, _EFOffset{0};
    int _effectType = 0;  // None, or 1 to 3 for the types A to C.
    float _fade = 1;
    Color _particleColor;
    FIELDS(_tiling, _offset, _emissionA, _emissionB, _emissionC, _effectMask, _EFTiling, _EFOffset,
           _effectType, _fade, _particleColor)
  };
  struct Pattern {
    UniqueId PatternDataId() const { return _patternDataId; }
    const ShaderModifiers& Modifiers() const { return _modifiers; }

    UniqueId _patternDataId;
    ShaderModifiers _modifiers;
    Asset<ObjectTemplate> _effectLight;
    FIELDS(_patternDataId, _modifiers, _effectLight)
  };

  // The customs of the model that a visual draws; null if it draws nothing.
  static TankVisualCustoms* Of(const ITankVisual& visual);

  // ---- What it wears (tank_visual_wear.cpp). None takes the piece off.
  void ApplyPattern(const std::shared_ptr<TankPatternItem>& pattern);
  void ApplyPatternTransition(const std::shared_ptr<TankPatternItem>& pattern, float seconds);
  void ApplyDecal(const std::shared_ptr<TankDecalItem>& decal);
  void ApplyTrail(const std::shared_ptr<TankTrailItem>& trail);
  void SetTrailPos(Vector3 left, Vector3 right);
  void SetTrailScale(Vector3 left, Vector3 right);
  void ApplyClanFlag(const Def<SocialCardItemData>& card);
  void ApplyClanDecorate(const Asset<ObjectTemplate>& decoration);
  void HideAllClanCard();
  void HidePatterEffectLight() { ReShowPatterEffectLight(false); }
  void ReShowPatterEffectLight(bool show);
  const std::vector<Pattern>& Patterns() const { return _patterns; }

  // ---- Its modes (tank_visual_customs.cpp).
  VisualMode Mode() const { return _mode; }
  void ApplyOutline(bool isEnemy);
  void RemoveOutline();
  void ApplyXRay(bool isEnemy);
  void RemoveXRay() { _isXRayed = false; }
  void ApplyCloak(bool isEnemy);
  void RemoveCloak();
  // From now on, this look replaces the base look.
  void ApplyUIShader();
  // Null for a model that cannot be cloaked.
  TankCloakSettings* CloakSettings() { return _cloakSettings ? &*_cloakSettings : nullptr; }

  void BurnOutMaterial();
  void ResetMaterial();
  void PlayTankHitEffect(Vector3 position);

  // In all three, despite their names, true *shows* the parts.
  void HideCloakedObjects(bool visible);
  void HideBodyRenderMesh(bool show);
  void HideAllAddEffect(bool show);

  const std::shared_ptr<Material>& GetMaterial(VisualPart part) const {
    return _currentMaterials.at(std::to_underlying(part));
  }
  const std::shared_ptr<Material>& BaseBodyMaterial() const { return _base[0]; }
  const Ref<MeshRenderer>& BodyRenderMesh() const { return _bodyRenderMesh; }
  void EmitFromBody(ParticleSystem& particles) const;
  // The parent for the effects of cards and skills. It is hidden under the cloak.
  const Ref<SceneObject>& EffectParent() const { return _effectlightRecovery; }

  // Raised when the model is switched off, since its tank is dead or gone.
  Event<> DisenableAciton;

 private:
  using MaterialSet = std::array<std::shared_ptr<Material>, 3>;
  struct TrailPiece {
    Ref<Renderer> renderer;
    std::shared_ptr<Material> base, cloak;
  };

  void OnCreated() override;
  void OnDisabled() override;
  void OnFrame() override;

  bool TryToChangeMaterial();
  void ApplyMaterials(const MaterialSet& set);
  void CopyBase(MaterialSet& set, const std::string& shader);
  void Adopt(MaterialSet& set, size_t part, std::shared_ptr<Material> copy);
  void StepOutline();
  void StepCloak();
  void CloakTrails();
  void ShowEffects();
  void StepHitFlash();

  const Pattern* FindPattern(const TankPatternItem& pattern) const;
  void ShowEffectLight(const Pattern& entry);
  Routine FadePatternIn(float fade, float seconds);

  Ref<MeshRenderer> _bodyRenderMesh;
  Ref<SceneObject> _effectlightRecovery, _leftTrailPoint, _rightTrailPoint, _clanFlagPoint,
      _clanDecoratePoint;
  std::vector<Ref<Renderer>> _renderers;
  std::vector<Pattern> _patterns;
  Asset<ObjectTemplate> _clanFlagTemplate, _clanDecorateTemplate;
  std::vector<Asset<Material>> _baseMaterials;
  std::optional<TankOutlineSettings> _outlineSettings;
  std::optional<TankXRaySettings> _xRaySettings;
  std::optional<TankUIShaderSettings> _xUIShaderSettings;
  std::optional<TankCloakSettings> _cloakSettings;
  std::vector<Ref<SceneObject>> _objectsToDisableWhenCloaked;

  MaterialSet _base, _currentMaterials, _outlineMaterials, _xRayMaterials, _xUIShaderMaterials,
      _cloakMaterials;
  std::array<std::vector<Ref<Renderer>>, 3> _parts;
  std::vector<TrailPiece> _trails;
  std::map<UniqueId, Ref<SceneObject>> _effectlights;
  const Pattern* _currentPattern = nullptr;
  // The base body material and its copies, which all wear the same.
  std::vector<Material*> _bodyMaterials;
  RoutineHandle _patternFade;
  std::optional<float> _hitFlashElapsed;
  VisualMode _mode = VisualMode::Base;
  std::optional<Vector2> _originalRim;  // Intensity and hardness before it burnt out.
  float _defaultFov = 60, _currentOutlineThickness = 0;
  GameTime _timeBeganCloakTransition;
  bool _isOutlined = false, _isXRayed = false, _isCloaked = false, _wantsToUncloak = false;
  bool _effectsCloaked = false, _effectsInTheWay = false;

  FIELDS(_bodyRenderMesh, _effectlightRecovery, _leftTrailPoint, _rightTrailPoint, _clanFlagPoint,
         _clanDecoratePoint, _renderers, _patterns, _clanFlagTemplate, _clanDecorateTemplate,
         _baseMaterials, _outlineSettings, _xRaySettings, _xUIShaderSettings, _cloakSettings,
         _objectsToDisableWhenCloaked)
};
