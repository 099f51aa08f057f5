#pragma once

#include "core/loading/download_task.h"

namespace engine {
class AudioClip;
class Texture;
}  // namespace engine

namespace Framework {

struct WWWException : DownloadException {
  using DownloadException::DownloadException;
  explicit WWWException(const WebRequest& request)
      : DownloadException(ExtractCode(request.ErrorText()), request.ErrorText()) {}

  // The number before the first blank, else 0.
  static int ExtractCode(std::string_view text);
};

// The format of a downloaded sound. `Unknown` goes by the extension in the address.
enum class AudioType { Unknown, Wav, Recipe };

// A download that starts at once: `co_await MakeTask<WWWTask>(url)`.
class WWWTask final : public DownloadTask {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;

  explicit WWWTask(std::shared_ptr<WebRequest> request, bool isCached = false);
  explicit WWWTask(std::string url) : WWWTask(MakeRequest({.url = std::move(url)})) {}
  // These two post.
  WWWTask(std::string url, std::string bytes, HttpHeaders headers = {})
      : WWWTask(MakeRequest({std::move(url), "POST", std::move(headers), std::move(bytes)})) {}
  WWWTask(std::string url, const Form& form) : WWWTask(std::move(url), EncodeForm(form)) {}

  static std::shared_ptr<WWWTask> LoadFromCacheOrDownload(const std::string& url, Hash128 hash,
                                                          uint32_t crc = 0);
  static std::shared_ptr<WWWTask> LoadFromCacheOrDownload(const std::string& url, uint32_t version,
                                                          uint32_t crc = 0) {
    return LoadFromCacheOrDownload(url, Hash128{0, version}, crc);
  }

  float Progress() const { return _progressTrusted ? Request().Progress() : 0; }
  float UploadProgress() const { return Request().UploadProgress(); }
  // 200 after completion, the status of a failed download, else -1.
  int64_t StatusCode() const;

  const std::string& Url() const { return Request().Request().url; }
  const HttpHeaders& ResponseHeaders() const { return Request().Response().headers; }
  const std::string& Bytes() const { return Request().Response().body; }
  const std::string& Text() const { return Bytes(); }
  int BytesDownloaded() const { return static_cast<int>(DownloadedBytes()); }
  // The body as a picture, a sound or any other kind of resource; null if it is none.
  template <class T>
  std::shared_ptr<T> Decoded() const {
    return T::Decode(Bytes(), FileNameOfUrl(Url())).value_or(nullptr);
  }
  std::shared_ptr<engine::Texture> Texture() const;
  // Every texture keeps its pixels in memory, so this is the same as `Texture`.
  std::shared_ptr<engine::Texture> TextureNonReadable() const { return Texture(); }
  // Leaves the texture as it is when the body is no picture.
  void LoadImageIntoTexture(engine::Texture& texture) const;

  // Null when the body is no sound. The two flags change nothing: a clip is always decoded whole,
  // and the source that plays it decides whether it has a place in the world.
  std::shared_ptr<engine::AudioClip> GetAudioClip(bool threeD = true, bool stream = false,
                                                  AudioType audioType = AudioType::Unknown) const;
  std::shared_ptr<engine::AudioClip> GetAudioClipCompressed(
      bool threeD = true, AudioType audioType = AudioType::Unknown) const {
    return GetAudioClip(threeD, false, audioType);
  }
  std::shared_ptr<engine::AudioClip> AudioClip() const { return GetAudioClip(); }

 private:
  float ReadProgress() override;
  Fault RequestFault() const override { return WWWException(Request()); }
  Fault StatusFault(int status, std::string message) const override {
    return WWWException(status, std::move(message));
  }

  bool _progressTrusted = false;
};

}  // namespace Framework
