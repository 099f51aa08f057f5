#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "core/app/singleton.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"

// Pictures from the web, each fetched once in a run. At most ten downloads run at a time. Only web
// addresses are asked, and what is no picture counts as missing.
class WebPictures final : public Framework::AutoCreateManager<WebPictures> {
 public:
  static constexpr int MaxConnections = 10;

  // An empty asset if the picture could not be had. A known picture is answered at once; a missing
  // one is asked for again the next time.
  using Result = std::function<void(const Asset<Sprite>&)>;
  static void Load(const std::string& url, Result result);
  // Empty until it has been loaded.
  static Asset<Sprite> Find(const std::string& url);

 private:
  void OnFrame() override;
  void Finish(const std::string& url, const Asset<Sprite>& picture);

  std::map<std::string, Asset<Sprite>> _loaded;
  std::map<std::string, std::vector<Result>> _waiting;
  std::deque<std::string> _queue;
  int _numConnections = 0;
};
