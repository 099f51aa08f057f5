#pragma once

#include "core/fwd.h"
#include "engine/fields/mapping.h"

// A JSON object that is kept as it came, to be laid over a definition with fields of the same
// names.
class JsonOverride {
 public:
  JsonOverride() = default;
  explicit JsonOverride(Json content) : _content(std::move(content)) {}

  const Json& Content() const { return _content; }
  std::string ToString() const { return _content.ToString(); }

  // Changes the fields that it names, or, when one of them cannot be read, none.
  template <class T>
  Expected<> Overwrite(T& target) const {
    T changed = target;
    Expected<> read = engine::ReadJson(changed, _content);
    if (read) target = std::move(changed);
    return read;
  }

  void ReadJson(const Json& json, Reading& reading);
  Json ToJson() const { return _content; }

 private:
  Json _content = Json::Object{};
};
