// What a tank wears: pattern, decal, trails and its clan's signs.
#include "battle/effects/effects.h"
#include "battle/visual/tank_visual_customs.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "engine/graphics/particle_system.h"

namespace {

// The position is the effect type, 0 for none and 1 to 3 for A to C, so the order must not change.
constexpr std::array kEffectKeywords{"_EFFECTMODE_NONE", "_EFFECTMODE_TYPEA", "_EFFECTMODE_TYPEB",
                                     "_EFFECTMODE_TYPEC"};

// Writes 1 to the keyword of this type and 0 to the others. A type outside the table switches all
// of them off.
void EnableOnly(Material& body, int effectType) {
  for (int type = 0; const char* keyword : kEffectKeywords)
    body.SetFloat(keyword, type++ == effectType);
}

void ClearPattern(Material& body) {
  body.SetFloat("_PatternLerp", 0);
  body.SetTexture("_PatternMap", nullptr);
  body.SetTexture("_EffectMap", nullptr);
  for (const char* name : {"_EmissionA", "_EmissionB", "_EmissionC"})
    body.SetColor(name, Color::Black());
  EnableOnly(body, 0);
}

// Each type sets only what it uses. Type 0 stops after the pattern's placement, strength and mode,
// type 1 adds the emissions A and B, and types 2 and 3 also add C and the effect map.
void Tune(Material& body, const TankVisualCustoms::ShaderModifiers& tuning) {
  const int type = tuning._effectType;
  body.SetTextureOffset("_PatternMap", tuning._offset);
  body.SetTextureScale("_PatternMap", tuning._tiling);
  body.SetFloat("_PatternLerp", tuning._fade);
  EnableOnly(body, type);
  // EnableOnly has already switched every keyword off for such a type, and the mode keeps its
  // former value.
  if (type < 0 || type >= std::ssize(kEffectKeywords)) return;
  body.SetFloat("_EffectMode", type);
  if (type < 1) return;
  body.SetColor("_EmissionA", tuning._emissionA);
  body.SetColor("_EmissionB", tuning._emissionB);
  if (type < 2) return;
  body.SetColor("_EmissionC", tuning._emissionC);
  body.SetTexture("_EffectMap", tuning._effectMask);
  body.SetTextureOffset("_EffectMap", tuning._EFOffset);
  body.SetTextureScale("_EffectMap", tuning._EFTiling);
}

// Replaces what is attached at `point`. Null if there is no point or no template. Children that
// were switched off stay.
SceneObject* Replace(const Ref<SceneObject>& point, const Asset<ObjectTemplate>& piece) {
  if (!point) return nullptr;
  for (SceneObject* old : point->Children()) {
    if (old->ActiveSelf()) old->Destroy();
  }
  return Effects::Attach(piece, *point);
}

}  // namespace

// The result points into _patterns, so that list must not change while _currentPattern is kept.
// Null means that this tank has no tuning for the pattern.
const TankVisualCustoms::Pattern* TankVisualCustoms::FindPattern(
    const TankPatternItem& pattern) const {
  const auto found =
      std::ranges::find(_patterns, pattern.Data()->UniqueId(), &Pattern::PatternDataId);
  return found == _patterns.end() ? nullptr : &*found;
}

void TankVisualCustoms::ApplyPattern(const std::shared_ptr<TankPatternItem>& pattern) {
  // A fade still running would go on writing the old pattern's strength over the new one. The old
  // light must also be hidden before _currentPattern changes, because it is looked up through it.
  _patternFade.Stop();
  HidePatterEffectLight();
  _currentPattern = pattern ? FindPattern(*pattern) : nullptr;
  // The texture is worn even without an entry for this tank; tuning and light need one.
  for (Material* body : _bodyMaterials) {
    pattern ? body->SetTexture("_PatternMap", pattern->Texture()) : ClearPattern(*body);
    if (_currentPattern) Tune(*body, _currentPattern->Modifiers());
  }
  if (_currentPattern && _effectlightRecovery) ShowEffectLight(*_currentPattern);
}

void TankVisualCustoms::ShowEffectLight(const Pattern& entry) {
  // Lights are kept by pattern and used again. A first look-up makes an empty slot, which is
  // filled by attaching the template.
  Ref<SceneObject>& light = _effectlights[entry.PatternDataId()];
  if (!light) light = Effects::Attach(entry._effectLight, *_effectlightRecovery);
  if (!light) return;
  if (auto* particles = light->GetComponent<ParticleSystem>()) {
    // The pattern's one colour serves both as the particles' own and as the light that they emit.
    for (const char* name : {"_Emission", "_Color"})
      particles->OwnMaterial().SetColor(name, entry.Modifiers()._particleColor);
    EmitFromBody(*particles);
  }
  light->SetActive(true);
}

// The particles start from the mesh of the body, so they follow the shape of this tank.
void TankVisualCustoms::EmitFromBody(ParticleSystem& particles) const {
  particles.shape.kind = EmissionShape::Kind::Mesh;
  particles.shape.mesh = _bodyRenderMesh;
}

void TankVisualCustoms::ReShowPatterEffectLight(bool show) {
  if (!_currentPattern) return;
  // A pattern that never had a light gets an empty slot here, hence the test before use.
  if (const Ref<SceneObject>& light = _effectlights[_currentPattern->PatternDataId()])
    light->SetActive(show);
}

// ApplyPattern sets everything at full strength first. If the tank has no entry for the pattern or
// the model is inactive, it stays that way without a fade.
void TankVisualCustoms::ApplyPatternTransition(const std::shared_ptr<TankPatternItem>& pattern,
                                               float seconds) {
  ApplyPattern(pattern);
  if (_currentPattern && ActiveInHierarchy())
    _patternFade = Start(FadePatternIn(_currentPattern->Modifiers()._fade, seconds));
}

Routine TankVisualCustoms::FadePatternIn(float fade, float seconds) {
  for (float elapsed = 0;; elapsed += Time::DeltaTime()) {
    // With a fade of 0.8 over 2 s, 0.5 s gives a share of 0.25 and a strength of 0.2. A duration
    // of zero or less gives 1 at once, without a division. The last step writes exactly `fade`.
    const float share = elapsed < seconds ? elapsed / seconds : 1;
    // The list is read anew each frame, so a body copy made during the fade takes part in it.
    for (Material* body : _bodyMaterials) body->SetFloat("_PatternLerp", share * fade);
    if (share == 1) break;
    co_await NextFrame{};
  }
}

void TankVisualCustoms::ApplyDecal(const std::shared_ptr<TankDecalItem>& decal) {
  for (Material* body : _bodyMaterials)
    body->SetTexture("_DecalMap", decal ? decal->Texture() : nullptr);
}

void TankVisualCustoms::ApplyTrail(const std::shared_ptr<TankTrailItem>& trail) {
  // The old pieces refer to renderers that Replace is about to destroy.
  _trails.clear();
  for (const Ref<SceneObject>& point : {_leftTrailPoint, _rightTrailPoint}) {
    const SceneObject* shown = Replace(point, trail ? trail->Template() : nullptr);
    if (!shown) continue;
    for (ParticleSystem* particles : shown->GetComponentsInChildren<ParticleSystem>())
      _trails.push_back({particles, particles->SharedMaterial()});
  }
  // New pieces have no cloak copy yet, and StepCloak uses it without a check.
  if (_isCloaked) CloakTrails();
}

void TankVisualCustoms::SetTrailPos(Vector3 left, Vector3 right) {
  if (_leftTrailPoint) _leftTrailPoint->SetLocalPosition(left);
  if (_rightTrailPoint) _rightTrailPoint->SetLocalPosition(right);
}

void TankVisualCustoms::SetTrailScale(Vector3 left, Vector3 right) {
  if (_leftTrailPoint) _leftTrailPoint->SetLocalScale(left);
  if (_rightTrailPoint) _rightTrailPoint->SetLocalScale(right);
}

// A card without a template gets the tank's default flag, which can still wear the card's
// material. That material needs a mesh renderer on the flag's root object.
void TankVisualCustoms::ApplyClanFlag(const Def<SocialCardItemData>& card) {
  const SceneObject* flag =
      Replace(_clanFlagPoint, card && card->Template() ? card->Template() : _clanFlagTemplate);
  auto* cloth = flag ? flag->GetComponent<MeshRenderer>() : nullptr;
  if (cloth && card && card->OtherMaterial()) cloth->SetMaterial(card->OtherMaterial());
}

void TankVisualCustoms::ApplyClanDecorate(const Asset<ObjectTemplate>& decoration) {
  Replace(_clanDecoratePoint, decoration ? decoration : _clanDecorateTemplate);
}

void TankVisualCustoms::HideAllClanCard() {
  for (const Ref<SceneObject>& point : {_clanFlagPoint, _clanDecoratePoint}) {
    if (!point) continue;
    // Signs switched off here outlast the next Replace, which destroys only active children.
    for (SceneObject* sign : point->Children()) sign->SetActive(false);
  }
}
