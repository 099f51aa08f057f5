#pragma once

#include <array>
#include <functional>

#include "engine/json/json.h"

namespace engine {

// A value where the parser has left it. Records can be read straight from it: for a document of
// megabytes, building a `Json` first would take most of the time.
class JsonView {
 public:
  struct Member;

  // The views are good while `use` runs. Its answer is passed on.
  static Expected<> Parse(std::string_view text,
                          const std::function<Expected<>(JsonView root)>& use,
                          JsonLimits limits = {});

  bool IsNull() const { return _kind == Json::Kind::Null; }
  bool IsArray() const { return _kind == Json::Kind::Array; }
  bool IsObject() const { return _kind == Json::Kind::Object; }

  // As with `Json`, asking a value of another kind gives nothing.
  std::vector<JsonView> Items() const;
  std::vector<Member> Members() const;
  JsonView operator[](std::string_view key) const;
  Json ToJson() const;

 private:
  // The parser's own handle, whose type is known to one file only.
  template <class Element>
  static JsonView Of(Element element);

  std::array<uintptr_t, 2> _element{};
  Json::Kind _kind = Json::Kind::Null;
};

struct JsonView::Member {
  std::string_view key;
  JsonView value;
};

}  // namespace engine
