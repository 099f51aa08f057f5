#pragma once

#include <map>
#include <set>
#include <unordered_map>

#include "engine/canvas/text/typeface.h"

namespace engine {

// Finds an installed typeface for each character; a service. A few well-known files are tried
// first: they cover the game's languages, and fontconfig takes long to start.
class SystemFonts {
 public:
  SystemFonts();
  ~SystemFonts();

  // For a character that no font has, the main typeface, which draws a box.
  Typeface& For(char32_t character, bool bold);
  // Logs once for each path.
  void ReportMissing(const std::string& path);

 private:
  class Catalogue;

  Typeface* Search(char32_t character, bool bold);
  Typeface* Open(const std::string& path, int index = 0);

  std::map<std::pair<std::string, int>, std::shared_ptr<Typeface>> _opened;
  std::unordered_map<char32_t, Typeface*> _chosen[2];  // Regular and bold.
  std::unique_ptr<Catalogue> _catalogue;
  std::shared_ptr<Typeface> _standIn;
  std::set<std::string> _missing;
};

}  // namespace engine
