/*
 * Saves a requested picture as a PNG once the frame has ended: Capture only sets a flag, and
 * OnFrameEnd clears it, writes the file and reports through CaptureFinished.
 */
#include "client/screenshots.h"

#include "core/timers/time_util.h"
#include "engine/storage/files.h"
#include "engine/world/world.h"

Screenshots::Screenshots(World& world, Display& display) : _display(&display) {
  world.On(Phase::End).Bind(this, &Screenshots::OnFrameEnd);
}

void Screenshots::OnFrameEnd() {
  // Several requests within one frame give one picture.
  if (!std::exchange(_wanted, false) || !_display) return;
  const std::filesystem::path file =
      Service<Folders>().data / "pictures" /
      fmt::format("brakmor-{}.png", TimeUtil::Now().Format("yyyyMMdd-HHmmss"));
  const auto written = WriteFile(file, _display->TakePicture().EncodePng());
  if (!written) Log::Error("The picture is not stored: {}", written.error());
  // An empty path tells the listeners that storing failed.
  CaptureFinished.Raise(written ? file.string() : "");
}
