/*
 * Writes a `Json` by recursion into one growing string. Arrays and objects share `Sequence`, which
 * calls back the `Value` overload for an item or a member, and keys and strings share the same
 * escaping. The pretty form differs only in its white space.
 */
#include <unicode/utf8.h>

#include <cmath>

#include "engine/json/json.h"

namespace engine {
namespace {

class Writer {
 public:
  explicit Writer(bool pretty) : _pretty(pretty) {}

  // Moves the text out, so a writer serves for one document; the && allows the call only on an
  // rvalue.
  std::string Write(const Json& json) && {
    Value(json);
    return std::move(_text);
  }

 private:
  void Value(const Json& json) {
    switch (json.GetKind()) {
      case Json::Kind::Null:
        _text += "null";
        break;
      case Json::Kind::Bool:
        _text += json.AsBool() ? "true" : "false";
        break;
      case Json::Kind::Integer:
        _text += fmt::format_int(json.AsInt64()).c_str();
        break;
      case Json::Kind::Real:
        // JSON has no form for NaN and the infinities.
        _text += std::isfinite(json.AsDouble()) ? fmt::to_string(json.AsDouble()) : "null";
        break;
      case Json::Kind::String:
        String(json.AsString());
        break;
      case Json::Kind::Array:
        // The first item decides the layout: [1, 2, 3] stays on one line, while in [[1, 2], [3,
        // 4]] each inner array gets its own.
        Sequence('[', json.Items(), ']', _pretty && !json[0].IsNumber());
        break;
      case Json::Kind::Object:
        Sequence('{', json.Members(), '}', _pretty);
        break;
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
    // Goes down before the last line break, so the closing bracket lines up with the line that
    // opened it.
    --_depth;
    if (lineEach && !entries.empty()) NewLine();
    _text += close;
  }

  // A byte that is no UTF-8 becomes U+FFFD. Readers refuse a whole document for one such byte, and
  // that may be the settings with the player's id.
  void String(std::string_view text) {
    _text += '"';
    for (size_t next = 0; next < text.size();) {
      const size_t start = next;
      UChar32 point = 0;
      // Moves `next` past one code point, or past an ill-formed sequence, for which `point` turns
      // negative.
      U8_NEXT(reinterpret_cast<const uint8_t*>(text.data()), next, text.size(), point);
      if (point >= 0 && point < 0x80) {
        Ascii(text[start]);
      } else {
        _text += point < 0 ? "\uFFFD" : text.substr(start, next - start);
      }
    }
    _text += '"';
  }

  // Takes only bytes below 0x80. Where char is signed, a higher one would be negative and pass for
  // a control character.
  void Ascii(char c) {
    if (c >= ' ' && c != '"' && c != '\\') {
      _text += c;
    } else if (size_t at = std::string_view("\"\\\b\f\n\r\t").find(c);
               at != std::string_view::npos) {
      _text += {'\\', "\"\\bfnrt"[at]};
    } else {
      _text += fmt::format("\\u{:04x}", static_cast<int>(c));
    }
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
