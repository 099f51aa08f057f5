#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "core/fwd.h"
#include "engine/json/json.h"

namespace Analytics {

using Text = std::string_view;

// The parameters of one event, in the order of adding. A value is none, a flag, a number, a text or
// a list of texts; ids, dates and enumerators become texts at once.
class Params {
 public:
  Params() = default;
  Params(std::initializer_list<JsonMember> entries) : _entries(entries) {}

  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }
  bool Contains(Text key) const;

  // A key that is there already keeps its place and takes the new value.
  void Set(Text key, Json value);
  void Add(Params others);
  // Blanks out the private user id wherever a text holds it, as the text of an error may.
  void HidePrivateId();

  // Each value as its text, without the empty ones.
  Params FilledTexts() const;
  Json ToJson() const { return _entries; }

 private:
  Json::Object _entries;
};

// The same on every device: "True", "0.5", a list joined by commas, and nothing for none.
std::string TextOf(const Json& value);
std::string WithoutPrivateId(Text text);

}  // namespace Analytics
