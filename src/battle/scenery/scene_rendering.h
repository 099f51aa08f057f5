// Components that fit a scene's drawing to the device, or to a moment.
#pragma once

#include "core/fwd.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/camera_effects.h"
#include "engine/graphics/lighting.h"

// Keeps the child for the device's quality level, or the last one if there is none for it, and
// destroys the others.
class LodChooser final : public Component {
  void OnCreated() override;

  std::vector<Ref<SceneObject>> _lodLevels;
  FIELDS(_lodLevels)
};

// Shows a blurred background on strong devices, and a plain shade on the others.
class BlurController final : public Component {
  void OnEnabled() override;

  Ref<SceneObject> _blurPanel, _shadePanel;
  FIELDS(_blurPanel, _shadePanel)
};

// Blurs what the main camera shows while it is switched on.
class CameraBlur final : public Component {
  void OnEnabled() override;
  void OnDisabled() override;

  Ref<BlurEffect> _blur;
};

// Switches the fog on and off. With a haze, the scene's light and air change gradually to that, and
// back to what they were.
class FOGControl final : public Component {
 public:
  void EnableFOG() { SetFog(true); }
  void DisableFOG() { SetFog(false); }

 private:
  void SetFog(bool on);
  Routine Fade(Ref<Lighting> lighting, float wantedShare);

  std::optional<Atmosphere> _haze;
  float _fadeTime = 1;

  std::optional<Atmosphere> _clear;
  float _share = 0;  // Of the haze in the present air.
  FIELDS(_haze, _fadeTime)
};

// The next two publish in `ShaderGlobals` a picture of the scene that was baked from above, and the
// view that projects it onto the world. They remove it when they are destroyed, or it would show in
// the next scene too.

class DirectionalShadowMap final : public Component {
  void OnStart() override;
  void OnDestroyed() override;

  Asset<Texture> _shadowMap;
  Ref<Camera> _shadowCamera;
  FIELDS(_shadowMap, _shadowCamera)
};

// For the light on a map's ground and water.
class PlanarProbe final : public Component {
 public:
  void UploadPlanarMap();
  Camera& GetProbeCamera();

 private:
  void OnStart() override { UploadPlanarMap(); }
  void OnDestroyed() override;

  Asset<Texture> _planarMap;
  Ref<Camera> _probeCam;
  Color _modulation;
  FIELDS(_planarMap, _probeCam, _modulation)
};
