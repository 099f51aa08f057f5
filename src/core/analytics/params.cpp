/*
 * Keeps an event's parameters as a plain list that is searched from the front, and turns values
 * into texts for services that take nothing else. Both ways of hiding the private id ask for the
 * stored account id at each call.
 */
#include "core/analytics/params.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "core/analytics/player.h"
#include "engine/base/strings.h"

namespace Analytics {

bool Params::Contains(Text key) const {
  return std::ranges::find(_entries, key, &JsonMember::key) != _entries.end();
}

void Params::Set(Text key, Json value) {
  const auto found = std::ranges::find(_entries, key, &JsonMember::key);
  if (found != _entries.end())
    found->value = std::move(value);
  else
    _entries.push_back({std::string(key), std::move(value)});
}

void Params::Add(Params others) {
  _entries.reserve(_entries.size() + others._entries.size());
  for (auto& [key, value] : others._entries) Set(key, std::move(value));
}

void Params::HidePrivateId() {
  const std::string secret = AccountGuid();
  // An empty id is found in every text, so going on would rewrite each value, numbers included, as
  // its string form.
  if (secret.empty()) return;
  for (auto& [key, value] : _entries) {
    if (value.AsString().contains(secret)) value = WithoutPrivateId(value.AsString());
  }
}

Params Params::FilledTexts() const {
  Params texts;
  for (const auto& [key, value] : _entries) {
    std::string text = TextOf(value);
    // An entry with an empty key is dropped too, whatever its value.
    if (!key.empty() && !text.empty()) texts._entries.push_back({key, std::move(text)});
  }
  return texts;
}

std::string TextOf(const Json& value) {
  switch (value.GetKind()) {
    case Json::Kind::Null:
      return "";
    case Json::Kind::Bool:
      return value.AsBool() ? "True" : "False";
    case Json::Kind::Real:
      return fmt::to_string(value.AsDouble());
    case Json::Kind::String:
      return value.AsString();
    case Json::Kind::Array: {
      std::vector<std::string> items;
      // An empty item keeps its place: true, none and "a" give "True,,a". An empty list gives an
      // empty text, so FilledTexts leaves it out.
      for (const Json& item : value.Items()) items.push_back(TextOf(item));
      return fmt::to_string(fmt::join(items, ","));
    }
    default:
      return value.ToString();
  }
}

std::string WithoutPrivateId(Text text) {
  const std::string secret = AccountGuid();
  return secret.empty() ? std::string(text) : Replace(text, secret, "(private)");
}

}  // namespace Analytics
