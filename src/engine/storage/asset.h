#pragma once

#include <memory>
#include <string>

#include "engine/storage/resources.h"

namespace engine {

// What `Asset`s of all kinds share: the stored form, which is the path.
class AnyAsset {
 public:
  const std::string& Path() const { return _path; }
  // Whether it names or holds anything; `Get` may still find nothing.
  explicit operator bool() const { return _held || !_path.empty(); }
  bool operator==(const AnyAsset&) const = default;

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const;

 protected:
  std::string _path;
  std::shared_ptr<Resource> _held;
};

// A field that names a resource, or holds one made at run time. A name is looked up at each `Get`,
// so data that several worlds share can have such fields. T may be only declared until then.
template <class T>
class Asset : public AnyAsset {
 public:
  Asset() = default;
  Asset(std::nullptr_t) {}
  Asset(std::string path) { _path = std::move(path); }
  Asset(const char* path) { _path = path; }
  Asset(std::shared_ptr<T> resource) { _held = std::move(resource); }

  std::shared_ptr<T> Get() const {
    if (_held || _path.empty()) return std::static_pointer_cast<T>(_held);
    return Service<Resources>().Load<T>(_path);
  }
};

}  // namespace engine
