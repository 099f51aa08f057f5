/*
 * Downloads pictures and shares each result among all who asked for it. Load() answers known
 * pictures at once and otherwise notes the caller. OnFrame() starts queued downloads while
 * connections are free, and Finish() frees the connection, stores a good picture and calls those
 * who wait.
 */
#include "platform/network/web_pictures.h"

#include "engine/graphics/texture.h"
#include "engine/net/web_request.h"

namespace {

constexpr double kPictureTimeout = 30;

Asset<Sprite> PictureIn(const WebRequest& request) {
  if (!request.Succeeded()) return {};
  auto texture = Texture::Decode(request.Response().body, "picture.png");
  return texture ? Asset<Sprite>(std::make_shared<Sprite>(*texture)) : Asset<Sprite>();
}

}  // namespace

void WebPictures::Load(const std::string& url, Result result) {
  WebPictures* self = Instance();
  const auto known = self->_loaded.find(url);
  if (known != self->_loaded.end()) return result(known->second);
  if (!url.starts_with("https://") && !url.starts_with("http://")) return result({});
  auto& waiting = self->_waiting[url];
  // An address already waiting, queued or in flight, is not queued again; the caller only joins
  // the list.
  if (waiting.empty()) self->_queue.push_back(url);
  waiting.push_back(std::move(result));
}

Asset<Sprite> WebPictures::Find(const std::string& url) {
  const auto& loaded = Instance()->_loaded;
  const auto found = loaded.find(url);
  return found == loaded.end() ? Asset<Sprite>() : found->second;
}

void WebPictures::OnFrame() {
  while (!_queue.empty() && _numConnections < MaxConnections) {
    const std::string url = std::move(_queue.front());
    _queue.pop_front();
    ++_numConnections;
    WebRequest::Fetch({.url = url, .timeout = kPictureTimeout}, this,
                      [this, url](WebRequest& request) { Finish(url, PictureIn(request)); });
  }
}

void WebPictures::Finish(const std::string& url, const Asset<Sprite>& picture) {
  --_numConnections;
  if (picture) {
    _loaded[url] = picture;
  } else {
    Log::Warning("The picture {} could not be had", url);
  }
  // The list is taken out before the calls, so a callback that loads the same address again starts
  // a new list instead of growing this one.
  const auto waiting = _waiting.extract(url);
  for (const Result& result : waiting.mapped())
    Guarded("A downloaded picture", [&] { result(picture); });
}
