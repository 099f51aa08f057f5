#pragma once

#include <unordered_map>

#include "platform/localization/localization_key.h"

namespace ui {

// Remembers from which key and parameters each localized text was made; a service. That lets the
// inspection translate a label which code has written, and see a key that has no text.
class TextJournal {
 public:
  void Note(const LocalizationKey& key, const FormatArguments& parameters, const std::string& text);

  // Whether a key has given just this text.
  bool Knows(const std::string& text) const { return _origins.contains(text); }
  // Replaces every piece that came from a key, also one that was put into capitals since.
  std::string Translate(const std::string& text, std::string_view language);
  // The name of a key in this text that has no text of its own in the language; else empty.
  std::string MissingKeyIn(const std::string& text, std::string_view language) const;

 private:
  struct Origin {
    LocalizationKey key;
    FormatArguments parameters;
    bool capitals = false;
  };
  struct Piece {
    size_t start, length;
    Origin origin;
  };

  std::vector<Piece> PiecesOf(const std::string& text) const;

  std::unordered_map<std::string, Origin> _origins;
};

}  // namespace ui
