/*
 * Sends its request during construction and turns the downloaded bytes into textures or sounds on
 * demand. The status is derived from how the task ended, not from the response. Progress is held
 * at 0 until the transport gives a meaningful reading.
 */
#include "core/loading/www_task.h"

#include "engine/audio/audio_clip.h"
#include "engine/base/strings.h"
#include "engine/bundles/bundle_cache.h"
#include "engine/graphics/texture.h"

namespace Framework {

// "404 Not Found" gives 404. A text without a blank, or whose first word is no number, such as
// "Timeout 408", gives 0.
int WWWException::ExtractCode(std::string_view text) {
  const size_t blank = text.find(' ');
  return blank == text.npos ? 0 : ParseNumber<int>(text.substr(0, blank)).value_or(0);
}

WWWTask::WWWTask(std::shared_ptr<WebRequest> request, bool isCached)
    : DownloadTask(std::move(request), isCached) {
  // The request may be done before the task begins; Begin checks for that.
  Request().Send();
}

std::shared_ptr<WWWTask> WWWTask::LoadFromCacheOrDownload(const std::string& url, Hash128 hash,
                                                          uint32_t crc) {
  return MakeTask<WWWTask>(MakeBundleRequest(url, hash, crc),
                           Service<BundleCache>().IsVersionCached(url, hash));
}

int64_t WWWTask::StatusCode() const {
  // Stands for an end without a fault, whichever success code the server sent.
  if (IsFinished() && !IsFaulted()) return 200;
  const auto* failure = Exception().As<WWWException>();
  return failure ? failure->StatusCode : -1;
}

std::shared_ptr<Texture> WWWTask::Texture() const { return Decoded<engine::Texture>(); }

void WWWTask::LoadImageIntoTexture(engine::Texture& texture) const {
  if (const Expected<> loaded = texture.LoadImage(Bytes()); !loaded)
    Log::Warning("Cannot load {}: {}", FileNameOfUrl(Url()), loaded.error());
}

std::shared_ptr<AudioClip> WWWTask::GetAudioClip(bool, bool, AudioType audioType) const {
  // Wav is decoded as ".wav" and the other known types as ".json"; a failed decoding gives null.
  // The two flags have no effect.
  if (audioType == AudioType::Unknown) return Decoded<engine::AudioClip>();
  return engine::AudioClip::Decode(Bytes(), audioType == AudioType::Wav ? ".wav" : ".json")
      .value_or(nullptr);
}

// A transport may report 0 and 0.5 before it knows anything.
float WWWTask::ReadProgress() {
  const float reading = Request().Progress();
  if (_progressTrusted) return reading;
  // The readings 0, 0.5, 0.2, 0.5 come out as 0, 0, 0, 0.5: the first telling one only sets the
  // flag, and from then on even 0.5 is believed.
  _progressTrusted = reading != 0 && reading != 0.5f;
  return 0;
}

}  // namespace Framework
