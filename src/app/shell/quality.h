#pragma once

#include <string>
#include <vector>

#include "app/managers.h"

// Chooses the quality of the graphics: the level that the player has picked, or else the one that
// suits the device. The scenes read the level from the service `QualityLevel`, and this component
// follows that service in every frame.
class Quality final : public Component {
 public:
  enum class DevicePerformanceLevel { Low, Mid, High, VeryHigh };

  // How a scene that asks for a bloom gets it. An intensity of 0 is no bloom.
  struct PostProcessingProfile {
    float bloomThreshold = 0.75f, bloomIntensity = 0;
  };

  struct Level {
    std::string name;
    bool audioDsp = true, audioAmbient = true, levelFog = true;
    bool unloadAssetsFirstOnLoading = false, disableRenderEffects = false;
    int targetFrameRate = 60, globalShaderLod = 0;
    PostProcessingProfile postProcessingProfile;
  };

  static constexpr std::string_view QualityOptionsStr = "QualityOptions_1";
  // The name of the setting for the megabytes of graphics memory. The driver does not report these.
  static constexpr std::string_view GraphicsMemoryKey = "GraphicsMemoryMegabytes";

  // Raised in the frame after a change.
  Event<> LevelChanged;

  static DevicePerformanceLevel GetDevicePerformanceLevel();

  // A number outside the list gives the nearest level.
  static const Level& LevelOf(int number);
  const Level& CurrentLevel() const { return LevelOf(_level); }
  int CurrentLevelNumber() const { return _level; }
  int TargetFrameRate() const { return _targetFrameRate; }
  void SetTargetFrameRate(int rate);

  // A level outside the list counts as the nearest one. Only the second stores the choice.
  void SetQuality(int level);
  void SetPersistentQuality(int level);
  void ModifySettingsBasedOnPerformance(int low, int mid, int high, int veryHigh);

  // Each change of level copies these from the new level.
  bool AudioDsp = true, AudioAmbient = true, LevelFog = true;
  bool UnloadAssetsFirstOnLoading = false, DisableRenderEffects = false;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void Apply();

  int _level = 0, _targetFrameRate = 0;
};

namespace App {

inline ::Quality& Quality() { return Get<::Quality>(); }

}  // namespace App
