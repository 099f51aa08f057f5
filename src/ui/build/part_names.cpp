/*
 * Splits an identifier into lower-case words and answers questions about them. The constructor
 * does the splitting and drops the words that only tell the kind of control; the other methods
 * just read what is left in _words. Words are compared whole, so "coins" and "coin" both have to
 * be in a table to be found.
 */
#include "ui/build/part_names.h"

namespace ui {
namespace {

// Compared with words that are already in lower case, so an entry with a capital would never
// match.
constexpr std::string_view kKindWords[] = {"text",   "txt", "label",  "button", "btn",
                                           "go",     "obj", "object", "image",  "img",
                                           "toggle", "if",  "popup",  "window"};

// An icon, and the words that ask for it. The first that fits is taken.
constexpr std::pair<std::string_view, std::string_view> kIconWords[] = {
    {"lock", "lock locked unlock"},
    {"check", "check done complete completed selected claimed"},
    {"close", "close"},
    {"back", "back"},
    {"warning", "warning error"},
    {"coin", "coin coins soft currency price cost"},
    {"gem", "gem hard diamond gold"},
    {"energy", "energy fuel power"},
    {"chest", "chest box crate pack"},
    {"gift", "reward gift prize item"},
    {"tank", "tank"},
    {"ammo", "ammo attack damage"},
    {"shield", "armor clan badge"},
    {"gear", "part upgrade setting settings"},
    {"crown", "vip premium"},
    {"trophy", "trophy league cup"},
    {"rank", "rank level tier"},
    {"clock", "time timer clock"},
    {"player", "avatar head player user commander"},
    {"flag", "flag country"},
    {"mail", "mail email"},
    {"star", "star"},
    {"next", "arrow next"},
    {"info", "info rule help"},
};

// Splits at capitals, at the first digit of a number and after any separator. "HTTPServer" gives
// "http" and "server", "Top3Players" gives "top", "3" and "players", but "skip3h" gives "skip" and
// "3h", since a small letter does not begin a word after a digit.
bool StartsWord(std::string_view name, size_t at) {
  if (at == 0 || !std::isalnum(name[at - 1])) return true;
  if (std::isdigit(name[at])) return !std::isdigit(name[at - 1]);
  if (!std::isupper(name[at])) return false;
  // In a run of capitals, the last one begins a word if a small letter follows it.
  return !std::isupper(name[at - 1]) || (at + 1 < name.size() && std::islower(name[at + 1]));
}

bool IsIn(std::span<const std::string_view> words, std::string_view word) {
  return std::ranges::find(words, word) != words.end();
}

}  // namespace

PartName::PartName(std::string_view name) {
  // Without a dot, rfind gives npos, and npos + 1 wraps to 0, so nothing is cut off.
  name.remove_prefix(name.rfind('.') + 1);
  for (size_t i = 0; i < name.size(); ++i) {
    if (!std::isalnum(name[i])) continue;
    // The first letter or digit always starts a word, so back() below never meets an empty list.
    if (StartsWord(name, i)) _words.emplace_back();
    _words.back() += static_cast<char>(std::tolower(name[i]));
  }
  const auto isKind = [](const std::string& word) { return IsIn(kKindWords, word); };
  // A name made of such words alone, like "GoButton", keeps them, or it would have no caption.
  if (!std::ranges::all_of(_words, isKind)) std::erase_if(_words, isKind);
}

bool PartName::Has(std::initializer_list<std::string_view> words) const {
  return std::ranges::any_of(_words, [&](const std::string& word) { return IsIn(words, word); });
}

bool PartName::Is(std::initializer_list<std::string_view> words) const {
  return _words.size() == 1 && Has(words);
}

std::string PartName::Caption() const {
  std::string caption;
  for (const std::string& word : _words) caption += caption.empty() ? word : ' ' + word;
  if (!caption.empty()) caption[0] = static_cast<char>(std::toupper(caption[0]));
  return caption;
}

// The order of the table decides, not that of the name: "_gemPrice" gets "coin", because the row
// with "price" comes before the one with "gem". The result points into the table and outlives this
// object.
std::string_view PartName::Icon() const {
  for (const auto& [icon, words] : kIconWords) {
    for (size_t start = 0; start < words.size();) {
      // After the last word find gives npos, which is cut to the size; start then passes the end
      // and the loop stops.
      const size_t end = std::min(words.find(' ', start), words.size());
      if (Has({words.substr(start, end - start)})) return icon;
      start = end + 1;
    }
  }
  return {};
}

}  // namespace ui
