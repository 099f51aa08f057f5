/*
 * Walks a JSON text by recursive descent without building values, keeping just the offset reached
 * and the path of the value being read. The constructor does the whole walk. Afterwards `_at` and
 * `_path` stand where it stopped, which is the place of a flaw if there was one, and `_nearest` is
 * the start of the last value met on the way to the wanted path.
 */
#include "engine/json/json_locator.h"

#include <algorithm>

#include "engine/base/strings.h"
#include "engine/json/json.h"

namespace engine {
namespace {

constexpr int kDeepest = 256;

// True for the wanted path itself and for each value around it. The next character must begin a
// new step: "tanks" leads to "tanks[2].tier", but "tank" does not.
bool LeadsTo(std::string_view path, std::string_view wanted) {
  if (!wanted.starts_with(path)) return false;
  wanted.remove_prefix(path.size());
  return path.empty() || wanted.empty() || wanted.front() == '.' || wanted.front() == '[';
}

}  // namespace

JsonLocator::JsonLocator(std::string_view text, std::string_view wanted)
    : _text(text), _wanted(wanted) {
  const bool whole = Value(0);
  if (whole) SkipSpace();
  _flawed = !whole || _at < _text.size();
}

bool JsonLocator::Value(int depth) {
  SkipSpace();
  if (depth > kDeepest) return false;
  if (LeadsTo(_path, _wanted)) _nearest = _at;
  if (Accept('{')) return Entries('}', depth);
  if (Accept('[')) return Entries(']', depth);
  return Accept('"') ? String() : Word();
}

bool JsonLocator::Entries(char close, int depth) {
  if (Accept(close)) return true;
  const size_t outer = _path.size();
  int index = 0;
  do {
    if (close == ']') _path += fmt::format("[{}]", index++);
    if ((close == '}' && !Key()) || !Value(depth + 1)) return false;
    // Reached only after a good entry, so at a flaw the path still names the entry that holds it.
    _path.resize(outer);
  } while (Accept(','));
  return Accept(close);
}

bool JsonLocator::Key() {
  if (!Accept('"')) return false;
  const size_t start = _at;
  if (!String()) return false;
  if (!_path.empty()) _path += '.';
  _path += _text.substr(start, _at - 1 - start);
  return Accept(':');
}

bool JsonLocator::String() {
  while (_at < _text.size() && _text[_at] != '\n') {
    const char c = _text[_at++];
    if (c == '"') return true;
    // Steps over the escaped character, so that \" does not end the string.
    if (c == '\\' && _at < _text.size()) ++_at;
  }
  return false;
}

bool JsonLocator::Word() {
  const std::string_view word = _text.substr(_at, _text.find_first_of(",]} \t\r\n", _at) - _at);
  _at += word.size();
  return word == "true" || word == "false" || word == "null" || ParseNumber<double>(word);
}

bool JsonLocator::Accept(char c) {
  SkipSpace();
  if (_at == _text.size() || _text[_at] != c) return false;
  ++_at;
  return true;
}

void JsonLocator::SkipSpace() {
  _at = std::min(_text.find_first_not_of(" \t\r\n", _at), _text.size());
}

int JsonLocator::LineAt(size_t offset) const {
  return 1 + static_cast<int>(std::ranges::count(_text.substr(0, offset), '\n'));
}

int LineOfJsonPath(std::string_view text, std::string_view path) {
  return JsonLocator(text, path).LineOfWanted();
}

}  // namespace engine
