#include <cmath>

#include "engine/json/json.h"

namespace engine {
namespace {

class Writer {
 public:
  explicit Writer(bool pretty) : _pretty(pretty) {}

  std::string Write(const Json& json) && {
    Value(json);
    return std::move(_text);
  }

 private:
  void Value(const Json& json) {
    switch (json.GetKind()) {
      case Json::Kind::Null: _text += "null"; break;
      case Json::Kind::Bool: _text += json.AsBool() ? "true" : "false"; break;
      case Json::Kind::Integer: _text += fmt::format_int(json.AsInt64()).c_str(); break;
      case Json::Kind::Real: _text += std::isfinite(json.AsDouble()) ? fmt::to_string(json.AsDouble()) : "null"; break;
      case Json::Kind::String: String(json.AsString()); break;
      case Json::Kind::Array: Sequence('[', json.Items(), ']', _pretty && !json[0].IsNumber()); break;
      case Json::Kind::Object: Sequence('{', json.Members(), '}', _pretty); break;
    }
  }

  void Value(const JsonMember& member) {
    String(member.key);
    _text += _pretty ? ": " : ":";
    Value(member.value);
  }

  template <class Entry>
  void Sequence(char open, const std::vector<Entry>& entries, char close, bool lineEach) {
    _text += open;
    ++_depth;
    for (const Entry& entry : entries) {
      if (&entry != entries.data()) _text += _pretty && !lineEach ? ", " : ",";
      if (lineEach) NewLine();
      Value(entry);
    }
    --_depth;
    if (lineEach && !entries.empty()) NewLine();
    _text += close;
  }

  void String(std::string_view text) {
    _text += '"';
    for (char c : text) {
      if (static_cast<unsigned char>(c) >= ' ' && c != '"' && c != '\\') {
        _text += c;
      } else if (size_t at = std::string_view("\"\\\b\f\n\r\t").find(c); at != text.npos) {
        _text += {'\\', "\"\\bfnrt"[at]};
      } else {
        _text += fmt::format("\\u{:04x}", static_cast<int>(c));
      }
    }
    _text += '"';
  }

  void NewLine() { _text.append("\n").append(2 * _depth, ' '); }

  bool _pretty;
  size_t _depth = 0;
  std::string _text;
};

}  // namespace

std::string Json::ToString() const { return Writer(false).Write(*this); }

std::string Json::ToPrettyString() const { return Writer(true).Write(*this) + '\n'; }

}  // namespace engine
