// The modes of a tank's look.
#include "battle/visual/tank_visual_customs.h"

#include "engine/base/strings.h"
#include "engine/graphics/camera.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TankVisualCustoms);

namespace {

using VisualPart = TankVisualCustoms::VisualPart;

// The field of view stands in when there is no main camera; the charge caps how visible a trail
// gets under the cloak.
constexpr float kUsualFov = 60, kMostTrailCharge = 0.4f;

float CurrentFov() {
  const Camera* camera = Camera::Main();
  return camera ? camera->fieldOfView : kUsualFov;
}

// The order decides: a renderer named as a track stays a track even if it is tagged or has a
// pattern map. One that passes no test gets no part, so ApplyMaterials leaves its material alone.
std::optional<VisualPart> PartOf(const Renderer& renderer) {
  if (ToLower(renderer.Object().name).contains("track")) return VisualPart::Track;
  if (renderer.Object().tag == "IgnorePattern") return VisualPart::Ignorer;
  if (renderer.SharedMaterial()->HasProperty("_PatternMap")) return VisualPart::Body;
  return std::nullopt;
}

void Put(Renderer& renderer, const std::shared_ptr<Material>& material) {
  if (material && renderer.SharedMaterial() != material) renderer.SetMaterial(material);
}

}  // namespace

// Textures and values that the cloak does not override stay as `base` has them at the time of the
// copy.
std::shared_ptr<Material> CloakCopy(const Material& base, const Material& cloak) {
  auto copy = std::make_shared<Material>(base);
  copy->SetShader(cloak.Shader());
  copy->SetTexture("_CloakTex", cloak.GetTexture("_CloakTex"));
  copy->SetColor(cloak.GetColor());
  for (const char* name : {"_Retract", "_Base", "_Charge", "_MoveSpeed"})
    copy->SetFloat(name, cloak.GetFloat(name));
  return copy;
}

TankVisualCustoms* TankVisualCustoms::Of(const ITankVisual& visual) {
  const SceneObject* body = visual.Body();
  return body ? body->GetComponent<TankVisualCustoms>() : nullptr;
}

// Copying the materials keeps later changes off the shared assets. Parts beyond the shorter of the
// two lists, or without an asset, stay null and are skipped everywhere.
void TankVisualCustoms::OnCreated() {
  _defaultFov = Clamp(CurrentFov(), 50, 90);
  for (size_t i = 0; i < std::min(_baseMaterials.size(), _base.size()); ++i) {
    if (const auto shared = _baseMaterials[i].Get())
      Adopt(_base, i, std::make_shared<Material>(*shared));
  }
  for (const Ref<Renderer>& renderer : _renderers) {
    if (const auto part = renderer ? PartOf(*renderer) : std::nullopt)
      _parts[std::to_underlying(*part)].push_back(renderer);
  }
  // The renderers must be sorted by now: ApplyMaterials remembers what each part wears and would
  // skip the same set later.
  ApplyMaterials(_base);
}

void TankVisualCustoms::OnDisabled() { DisenableAciton.Raise(); }

void TankVisualCustoms::OnFrame() {
  const bool wasCloak = _mode == VisualMode::Cloak;
  if (TryToChangeMaterial()) {
    // ApplyCloak hides the objects at once, but the x-ray can cover the cloak. This hides them
    // again when the x-ray ends, and shows them whenever the mode leaves the cloak.
    if (_mode == VisualMode::Cloak && _cloakSettings->LockCharge() == 0)
      HideCloakedObjects(false);
    else if (wasCloak)
      HideCloakedObjects(true);
  }
  if (_mode == VisualMode::Outline) StepOutline();
  // The cloak's clock is read only in its own mode. If the x-ray covers a fade, the fade catches
  // up by elapsed time once the cloak is drawn again.
  if (_mode == VisualMode::Cloak) StepCloak();
  // This asks whether a flash is running, not whether time has passed: an elapsed time of 0 counts
  // as running.
  if (_hitFlashElapsed) StepHitFlash();
}

bool TankVisualCustoms::TryToChangeMaterial() {
  using enum VisualMode;
  // For example, outline with x-ray gives the outline, outline with cloak gives the cloak, and all
  // three together give the x-ray.
  const VisualMode mode = _isOutlined && !_isCloaked ? Outline
                          : _isXRayed                ? XRay
                          : _isCloaked               ? Cloak
                                                     : Base;
  // A null part in the chosen set keeps the material that it wears now. The UI set stands in for
  // the base as soon as its body copy exists.
  ApplyMaterials(mode == Outline          ? _outlineMaterials
                 : mode == XRay           ? _xRayMaterials
                 : mode == Cloak          ? _cloakMaterials
                 : _xUIShaderMaterials[0] ? _xUIShaderMaterials
                                          : _base);
  for (const TrailPiece& piece : _trails) {
    if (piece.renderer) Put(*piece.renderer, mode == Cloak ? piece.cloak : piece.base);
  }
  // True only in the frame in which the mode differs from the last one.
  return std::exchange(_mode, mode) != mode;
}

void TankVisualCustoms::ApplyMaterials(const MaterialSet& set) {
  for (size_t part = 0; part < set.size(); ++part) {
    // The exchange stores the new material and returns the old one, so calling this every frame
    // touches the renderers only on a change.
    if (!set[part] || std::exchange(_currentMaterials[part], set[part]) == set[part]) continue;
    for (const Ref<Renderer>& renderer : _parts[part]) {
      if (renderer) renderer->SetMaterial(set[part]);
    }
  }
}

// Fills only the empty slots, so each copy is made once. It takes over what the base wears at that
// moment; later patterns, decals and flashes reach the body's copy through _bodyMaterials.
void TankVisualCustoms::CopyBase(MaterialSet& set, const std::string& shader) {
  for (size_t part = 0; part < set.size(); ++part) {
    if (!_base[part] || set[part]) continue;
    Adopt(set, part, std::make_shared<Material>(*_base[part]));
    set[part]->SetShader(shader);
  }
}

// _bodyMaterials holds raw pointers that the sets keep alive. A body slot must therefore be filled
// once and never replaced, which is why the callers that run repeatedly check for an empty slot
// first.
void TankVisualCustoms::Adopt(MaterialSet& set, size_t part, std::shared_ptr<Material> copy) {
  if (part == std::to_underlying(VisualPart::Body)) _bodyMaterials.push_back(copy.get());
  set[part] = std::move(copy);
}

// Without settings the flag stays false, so StepOutline can rely on them. Each call starts the
// fade again from thickness 0.
void TankVisualCustoms::ApplyOutline(bool isEnemy) {
  if (!_outlineSettings) return;
  const TankOutlineSettings& settings = *_outlineSettings;
  _isOutlined = true;
  _currentOutlineThickness = 0;
  CopyBase(_outlineMaterials, settings.Shader());
  for (const auto& material : _outlineMaterials) {
    if (!material) continue;
    material->SetFloat("_OutlineMaxThick", settings.ThicknessLimit());
    material->SetFloat("_OutlineDistStrength", settings.DistanceStrength());
    material->SetFloat("_CameraDefaultFov", _defaultFov);
    material->SetFloat("_CameraCurrentFov", CurrentFov());
    material->SetFloat("_OutlineThick", 0);
    material->SetColor("_OutlineColor", isEnemy ? settings.EnemyColor() : settings.FriendlyColor());
  }
}

void TankVisualCustoms::RemoveOutline() {
  _isOutlined = false;
  _currentOutlineThickness = 0;
}

void TankVisualCustoms::StepOutline() {
  // With the default settings the speed is 0.1 / 0.25 = 0.4 per second, so a frame of 0.02 s adds
  // 0.008 until 0.1 is reached.
  _currentOutlineThickness =
      MoveTowards(_currentOutlineThickness, _outlineSettings->TargetThickness(),
                  _outlineSettings->FadeInSpeed() * Time::DeltaTime());
  for (const auto& material : _outlineMaterials) {
    if (!material) continue;
    material->SetFloat("_OutlineThick", _currentOutlineThickness);
    material->SetFloat("_CameraCurrentFov", CurrentFov());
  }
}

void TankVisualCustoms::ApplyXRay(bool) {
  if (!_xRaySettings) return;
  _isXRayed = true;
  CopyBase(_xRayMaterials, _xRaySettings->Shader());
}

void TankVisualCustoms::ApplyUIShader() {
  if (!_xUIShaderSettings) return;
  CopyBase(_xUIShaderMaterials, _xUIShaderSettings->Shader());
  // This shows the look without waiting for the next frame. If another mode is on, that frame puts
  // the mode's materials back.
  ApplyMaterials(_xUIShaderMaterials);
}

void TankVisualCustoms::ApplyCloak(bool) {
  const auto cloak = _cloakSettings ? _cloakSettings->Material().Get() : nullptr;
  if (!cloak) return;
  // For example, with a transition of 1 s, a tank that began to reappear 0.3 s ago has charge 0.3.
  // The start is set 0.7 s into the past, so the fade out also begins at 1 - 0.7 = 0.3.
  const double whole = _cloakSettings->TransitionTime();
  // If the tank was just becoming visible again, it fades out from its present transparency.
  if (std::exchange(_wantsToUncloak, false))
    _timeBeganCloakTransition =
        Time::Now() - std::max(whole - (Time::Now() - _timeBeganCloakTransition), 0.0);
  // A repeated call while the tank is cloaked keeps the start time, so the fade does not begin
  // again.
  if (!std::exchange(_isCloaked, true)) _timeBeganCloakTransition = Time::Now();
  HideCloakedObjects(_cloakSettings->LockCharge() != 0);
  for (size_t part = 0; part < _base.size(); ++part) {
    if (_base[part] && !_cloakMaterials[part])
      Adopt(_cloakMaterials, part, CloakCopy(*_base[part], *cloak));
  }
  CloakTrails();
}

// Needs the cloak's settings and material. Both callers ensure this, since _isCloaked is set only
// after ApplyCloak has found them.
void TankVisualCustoms::CloakTrails() {
  for (TrailPiece& piece : _trails) {
    if (!piece.cloak) piece.cloak = CloakCopy(*piece.base, *_cloakSettings->Material().Get());
  }
}

void TankVisualCustoms::RemoveCloak() {
  if (!_isCloaked) return;
  // _isCloaked stays set until StepCloak has finished the fade; clearing it here would drop the
  // cloak materials at once.
  _wantsToUncloak = true;
  _timeBeganCloakTransition = Time::Now();
}

void TankVisualCustoms::StepCloak() {
  const float done = InverseLerp(0, _cloakSettings->TransitionTime(),
                                 static_cast<float>(Time::Now() - _timeBeganCloakTransition));
  // A transition time of zero or less counts as over at once, whatever the interpolation gives for
  // an empty range.
  const bool over = done == 1 || _cloakSettings->TransitionTime() <= 0;
  const float charge = _wantsToUncloak ? done : over ? 0 : 1 - done;
  for (const auto& material : _cloakMaterials) {
    if (material) material->SetFloat("_Charge", std::max(_cloakSettings->LockCharge(), charge));
  }
  // Each piece has its cloak copy here, because ApplyCloak and, under the cloak, ApplyTrail both
  // call CloakTrails.
  for (const TrailPiece& piece : _trails)
    piece.cloak->SetFloat("_Charge", std::min(kMostTrailCharge, charge));
  // The mode for this frame is already chosen, so the next frame is the first without the cloak.
  if (over && _wantsToUncloak) _isCloaked = _wantsToUncloak = false;
}

void TankVisualCustoms::HideCloakedObjects(bool visible) {
  for (const Ref<SceneObject>& object : _objectsToDisableWhenCloaked) {
    if (object) object->SetActive(visible);
  }
  for (const Ref<SceneObject>& point : {_clanFlagPoint, _clanDecoratePoint}) {
    if (point) point->SetActive(visible);
  }
  _effectsCloaked = !visible;
  ShowEffects();
}

void TankVisualCustoms::HideBodyRenderMesh(bool show) {
  if (_bodyRenderMesh) _bodyRenderMesh->SetActive(show);
}

void TankVisualCustoms::HideAllAddEffect(bool show) {
  _effectsInTheWay = !show;
  ShowEffects();
}

// The effects depend on the cloak and the scope, and either may end while the other is on.
void TankVisualCustoms::ShowEffects() {
  if (_effectlightRecovery) _effectlightRecovery->SetActive(!_effectsCloaked && !_effectsInTheWay);
}

void TankVisualCustoms::BurnOutMaterial() {
  RemoveOutline();
  RemoveXRay();
  RemoveCloak();
  Material* body = _base[0].get();
  if (!body || !body->HasProperty("_RimIntensity") || !body->HasProperty("_RimHardness")) return;
  // Only the first burn-out saves the values; a second one would otherwise save the burnt ones as
  // the original.
  if (!_originalRim)
    _originalRim = Vector2(body->GetFloat("_RimIntensity"), body->GetFloat("_RimHardness"));
  body->SetFloat("_RimIntensity", -0.6f);
  body->SetFloat("_RimHardness", 0.2f);
}

void TankVisualCustoms::ResetMaterial() {
  if (const auto rim = std::exchange(_originalRim, std::nullopt)) {
    // Copies made from the burnt base carry its rim too, so every body material gets the original
    // values back.
    for (Material* body : _bodyMaterials) {
      body->SetFloat("_RimIntensity", rim->x);
      body->SetFloat("_RimHardness", rim->y);
    }
  }
  HideCloakedObjects(true);
}

void TankVisualCustoms::PlayTankHitEffect(Vector3 position) {
  if (!ActiveInHierarchy()) return;
  // A hit during a running flash starts it again.
  _hitFlashElapsed = 0;
  for (Material* body : _bodyMaterials) body->SetVector("_HitPosition", {position, 1});
}

// At its smallest size the flash is invisible.
void TankVisualCustoms::StepHitFlash() {
  constexpr float kSeconds = 0.5f, kSmallest = -1, kLargest = 1.5f;
  // For example, after 0.25 s the share is 0.5 and the size is 0.25. At the end the smallest size
  // is written before the timer is cleared, so no flash remains on the materials.
  const float share = (*_hitFlashElapsed += Time::DeltaTime()) / kSeconds;
  for (Material* body : _bodyMaterials)
    body->SetFloat("_HitSize", share < 1 ? Lerp(kSmallest, kLargest, share) : kSmallest);
  if (share >= 1) _hitFlashElapsed.reset();
}
