/*
 * Adjusts a scene's drawing to the quality level, to passing effects such as blur and fog, and to
 * baked pictures projected from above. The quality choices are made once, when a component is
 * created or enabled, while blur and haze change over several frames. The two projecting
 * components share the helpers below: `Projector` prepares a camera, `ViewProjection` turns it
 * into a matrix, and `Withdraw` takes the picture back out of `ShaderGlobals` at the end.
 */
#include "battle/scenery/scene_rendering.h"

#include "core/behaviours/render_switches.h"
#include "engine/animation/tween.h"
#include "engine/graphics/shader_globals.h"
#include "engine/graphics/stage.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

REGISTER_COMPONENT(LodChooser);
REGISTER_COMPONENT(BlurController);
REGISTER_COMPONENT(CameraBlur);
REGISTER_COMPONENT(FOGControl)
    .Operation("EnableFOG", &FOGControl::EnableFOG)
    .Operation("DisableFOG", &FOGControl::DisableFOG);
REGISTER_COMPONENT(DirectionalShadowMap);
REGISTER_COMPONENT(PlanarProbe);

namespace {

// A camera that draws nothing: only its view matrix is used.
Camera& Projector(SceneObject& owner, Ref<Camera>& camera) {
  // The reference is to the component's own field, so a camera added here is found again by the
  // next call.
  if (!camera) camera = &owner.AddComponent<Camera>();
  camera->SetEnabled(false);
  camera->orthographic = true;
  camera->clear = Camera::Clear::Color;
  camera->backgroundColor = Color::White();
  return *camera;
}

// With a square picture, whatever shape the screen has.
Matrix4 ViewProjection(const Camera& camera) {
  Matrix4 projection = camera.ProjectionMatrix();
  // The horizontal scale normally includes the aspect ratio. For a half height of 10 and an aspect
  // of 2 it is 0.05; copying the vertical 0.1 makes both axes cover the same distance.
  projection[0][0] = projection[1][1];
  return projection * camera.ViewMatrix();
}

// The sun stays where it is, or the shadows would wander.
Atmosphere Blend(const Atmosphere& from, const Atmosphere& to, float share) {
  // Starting from a copy keeps the fields that are not blended below as they are in `from`.
  Atmosphere air = from;
  const auto blend = [&](auto... fields) {
    ((air.*fields = Lerp(from.*fields, to.*fields, share)), ...);
  };
  blend(&Atmosphere::sunColor, &Atmosphere::ambientSky, &Atmosphere::ambientGround,
        &Atmosphere::skyTop, &Atmosphere::skyHorizon);
  blend(&Atmosphere::fogStart, &Atmosphere::fogEnd, &Atmosphere::shadowStrength);
  return air;
}

// Tells whether the picture was still the published one; a newer scene may have replaced it.
bool Withdraw(const Component& owner, const std::string& name, const Asset<Texture>& picture) {
  World& world = owner.Object().GetWorld();
  // While the world is quitting the globals are left alone, and the caller is told that nothing
  // was removed.
  if (world.IsQuitting()) return false;
  return std::erase_if(world.Service<ShaderGlobals>().textures, [&](const auto& published) {
    return published.first == name && published.second.Get() == picture.Get();
  });
}

}  // namespace

void LodChooser::OnCreated() {
  const int count = static_cast<int>(_lodLevels.size());
  // Quality 5 with 3 levels keeps index 2. An empty list gives -1, which is not used because the
  // loop does not run.
  const int kept = std::min(Service<QualityLevel>().CurrentLevelNumber(), count - 1);
  for (int level = 0; level < count; ++level) {
    // Compares the objects and not the indices, so an object listed for several levels survives if
    // it is the kept one.
    if (_lodLevels[level] && _lodLevels[level] != _lodLevels[kept]) _lodLevels[level]->Destroy();
  }
}

void BlurController::OnEnabled() {
  const bool blurs = Service<QualityLevel>().CurrentLevelNumber() > 2;
  _blurPanel->SetActive(blurs);
  _shadePanel->SetActive(!blurs);
}

void CameraBlur::OnEnabled() {
  constexpr float kPasses = 2, kSeconds = 0.5f;
  const Camera* camera = Camera::Main();
  if (!camera) return;
  _blur = &camera->Object().GetOrAddComponent<BlurEffect>();
  _blur->iterations = 0;
  _blur->SetEnabled(true);
  TweenFloat(*_blur, 0, kPasses, kSeconds,
             [blur = _blur](float passes) { blur->iterations = passes; });
}

void CameraBlur::OnDisabled() {
  // Uses the effect remembered from `OnEnabled`, since the main camera may be another one by now.
  // The effect is only switched off, and can be reused later.
  if (_blur) _blur->SetEnabled(false);
}

void FOGControl::SetFog(bool on) {
  for (Lighting* lighting : Stage::Of(*this).lightings) {
    // Without a haze the flag switches at once. With one, lightings that sit on a camera's object
    // are left out of the fade.
    if (!_haze)
      lighting->fog = on;
    else if (!lighting->GetComponent<Camera>())
      Start("Fade", Fade(lighting, on ? 1 : 0));
  }
}

Routine FOGControl::Fade(Ref<Lighting> lighting, float wantedShare) {
  // Taken once, before the first change, so that later fades return to the original air and not to
  // a half-blended one.
  if (!_clear) _clear = *lighting;
  while (lighting && _share != wantedShare) {
    // `_share` outlives the routine, so a fade back starts from where the last one stopped: from
    // 0.5 with a `_fadeTime` of 2 it takes one second. The lower bound avoids dividing by zero.
    _share = MoveTowards(_share, wantedShare, Time::DeltaTime() / std::max(_fadeTime, 0.01f));
    // Assigns just the `Atmosphere` part; the rest of the `Lighting` is untouched.
    static_cast<Atmosphere&>(*lighting) = Blend(*_clear, *_haze, _share);
    co_await NextFrame{};
  }
}

void DirectionalShadowMap::OnStart() {
  ShaderGlobals& globals = Service<ShaderGlobals>();
  globals.textures["_directionalShadowMap"] = _shadowMap;
  globals.matrices["_shadowCamera"] = ViewProjection(Projector(Object(), _shadowCamera));
}

void DirectionalShadowMap::OnDestroyed() { Withdraw(*this, "_directionalShadowMap", _shadowMap); }

Camera& PlanarProbe::GetProbeCamera() { return Projector(Object(), _probeCam); }

void PlanarProbe::UploadPlanarMap() {
  if (!_planarMap) {
    const auto white = std::make_shared<Texture>(1, 1);
    white->SetPixel(0, 0, Color32());
    // Kept in the field, so that `OnDestroyed` can recognize this picture as its own.
    _planarMap = white;
  }
  ShaderGlobals& globals = Service<ShaderGlobals>();
  globals.textures["_planarGIMap"] = _planarMap;
  globals.matrices["_planarCamera"] = ViewProjection(GetProbeCamera());
  globals.colors["_planarModulation"] = _modulation;
}

void PlanarProbe::OnDestroyed() {
  // If another picture has been published since, the modulation may belong to it as well and has
  // to stay.
  if (Withdraw(*this, "_planarGIMap", _planarMap))
    Service<ShaderGlobals>().colors.erase("_planarModulation");
}
