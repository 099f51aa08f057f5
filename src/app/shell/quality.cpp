/*
 * Turns a level number into concrete settings for sound, effects, frame rate and shaders. Setters
 * only change the number in the QualityLevel service. OnFrame notices the difference, takes the
 * number over into _level, applies it and then raises LevelChanged. So CurrentLevel can lag behind
 * a setter until the next OnFrame.
 */
#include "app/shell/quality.h"

#include <algorithm>

#include "core/behaviours/render_switches.h"
#include "engine/device/device.h"
#include "engine/device/graphics_device.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/shader_globals.h"
#include "engine/storage/settings.h"

LIVES_WITH_APPLICATION(Quality);

namespace {

// The position in this list is the level number, so the order must stay. Fields left out take the
// defaults of Level: Medium, for instance, runs at 60 frames with fog.
const Quality::Level kQualityLevels[] = {
    {.name = "Low",
     .audioDsp = false,
     .audioAmbient = false,
     .levelFog = false,
     .unloadAssetsFirstOnLoading = true,
     .disableRenderEffects = true,
     .targetFrameRate = 30,
     .globalShaderLod = 100},
    {.name = "Medium", .audioDsp = false, .globalShaderLod = ShaderGlobals::kLodOfShadows},
    {.name = "High", .globalShaderLod = ShaderGlobals::kLodOfFineLight},
    {.name = "Ultra", .globalShaderLod = 400, .postProcessingProfile = {.bloomIntensity = 0.5f}}};

int ListedLevel(int level) { return std::clamp<int>(level, 0, std::ssize(kQualityLevels) - 1); }

// Where it is not known, the system's memory decides alone, up to the level High.
int GraphicsMegabytes() { return Service<Settings>().GetInt(Quality::GraphicsMemoryKey, 2048); }

}  // namespace

// Both memory sizes must reach a tier: 4096 megabytes of graphics memory with 6000 of system
// memory give High, not VeryHigh. An Intel GPU or at most four processors give Low whatever the
// memory.
Quality::DevicePerformanceLevel Quality::GetDevicePerformanceLevel() {
  using enum DevicePerformanceLevel;
  const Device& device = Service<Device>();
  const int graphics = GraphicsMegabytes(), memory = device.memoryMegabytes;
  if (Service<GraphicsDevice>().vendorId == GraphicsDevice::kIntel || device.processorCount <= 4)
    return Low;
  if (graphics >= 3000 && memory >= 8000) return VeryHigh;
  if (graphics >= 2048 && memory >= 6000) return High;
  return graphics >= 1024 && memory >= 4000 ? Mid : Low;
}

void Quality::OnCreated() {
  // HasKey tells a stored level 0 from no choice at all.
  if (const Settings& settings = Service<Settings>(); settings.HasKey(QualityOptionsStr))
    SetQuality(settings.GetInt(QualityOptionsStr));
  else
    ModifySettingsBasedOnPerformance(0, 1, 2, 3);
  // Taking the number over here keeps the first OnFrame from seeing this level as a change and
  // raising LevelChanged.
  _level = ListedLevel(Service<QualityLevel>().CurrentLevelNumber());
  Apply();
}

void Quality::OnFrame() {
  const int level = ListedLevel(Service<QualityLevel>().CurrentLevelNumber());
  if (std::exchange(_level, level) == level) return;
  Apply();
  LevelChanged.Raise();
}

void Quality::Apply() {
  const Level& level = CurrentLevel();
  AudioDsp = level.audioDsp;
  AudioAmbient = level.audioAmbient;
  LevelFog = level.levelFog;
  UnloadAssetsFirstOnLoading = level.unloadAssetsFirstOnLoading;
  // This one model goes without render effects at every level.
  DisableRenderEffects =
      level.disableRenderEffects || Service<Device>().model == "samsung GT-I9500";
  SetTargetFrameRate(level.targetFrameRate);
  Service<ShaderGlobals>().maximumLod = level.globalShaderLod;
  Log::Info("Quality applied: {}", level.name);
}

const Quality::Level& Quality::LevelOf(int number) { return kQualityLevels[ListedLevel(number)]; }

void Quality::SetTargetFrameRate(int rate) {
  // A rate set from outside lasts until the next Apply, which puts the level's own rate back.
  Service<Screen>().targetFrameRate = _targetFrameRate = rate;
}

void Quality::SetQuality(int level) { Service<QualityLevel>().SetLevelNumber(ListedLevel(level)); }

void Quality::SetPersistentQuality(int level) {
  // The number is stored as given; SetQuality brings it into the list, now and when it is read at
  // the next start.
  Service<Settings>().SetInt(QualityOptionsStr, level);
  Service<Settings>().Save();
  if (level != _level) SetQuality(level);
}

void Quality::ModifySettingsBasedOnPerformance(int low, int mid, int high, int veryHigh) {
  // The order must match DevicePerformanceLevel, whose value is the index.
  const int levels[] = {low, mid, high, veryHigh};
  SetQuality(levels[std::to_underlying(GetDevicePerformanceLevel())]);
}
