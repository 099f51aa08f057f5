/*
 * Finds a typeface for a character and remembers the answer for each weight. A new character is
 * looked for in a short list of files, then in a fontconfig catalogue that is built when the list
 * first fails. Opened typefaces are kept as long as the service, because the answers are bare
 * pointers to them.
 */
#include "engine/canvas/text/system_fonts.h"

#include <fontconfig/fontconfig.h>

#include "engine/base/log.h"

namespace engine {
namespace {

constexpr std::string_view kFolder = "/usr/share/fonts/truetype/";
// The second index is the boldness. The order counts: the first file that has the character is
// taken.
constexpr const char* kWellKnown[][2] = {
    {"noto/NotoSans-Regular.ttf", "noto/NotoSans-Bold.ttf"},
    {"noto/NotoSansArabic-Regular.ttf", "noto/NotoSansArabic-Bold.ttf"},
    {"dejavu/DejaVuSans.ttf", "dejavu/DejaVuSans-Bold.ttf"},
    {"wqy/wqy-microhei.ttc", "wqy/wqy-microhei.ttc"},
};

}  // namespace

// All installed fonts, the most like the system's sans-serif first.
class SystemFonts::Catalogue {
 public:
  Catalogue() {
    FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>("sans-serif"));
    // Both substitutions must come before the sort, which expects a completed pattern.
    FcConfigSubstitute(_config, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    // FcTrue leaves out fonts that add no characters to those before them, which shortens the
    // search.
    _fonts = FcFontSort(_config, wanted, FcTrue, nullptr, &result);
    FcPatternDestroy(wanted);
  }
  // A copy would free both handles a second time.
  Catalogue(const Catalogue&) = delete;
  ~Catalogue() {
    if (_fonts) FcFontSetDestroy(_fonts);
    if (_config) FcConfigDestroy(_config);
  }

  // The file, and the face in it.
  std::optional<std::pair<std::string, int>> Find(char32_t character) const {
    for (int i = 0; _fonts && i < _fonts->nfont; ++i) {
      const FcPattern* font = _fonts->fonts[i];
      FcCharSet* characters;
      FcChar8* file;
      // A font that doesn't tell counts as a bitmap font and is passed over.
      FcBool outline = FcFalse;
      int index = 0;
      FcPatternGetBool(font, FC_OUTLINE, 0, &outline);
      FcPatternGetInteger(font, FC_INDEX, 0, &index);
      if (outline && FcPatternGetCharSet(font, FC_CHARSET, 0, &characters) == FcResultMatch &&
          FcCharSetHasChar(characters, character) &&
          FcPatternGetString(font, FC_FILE, 0, &file) == FcResultMatch) {
        // Copied into a string, as the name belongs to the pattern.
        return std::pair(reinterpret_cast<const char*>(file), index);
      }
    }
    return std::nullopt;
  }

 private:
  FcConfig* _config = FcInitLoadConfigAndFonts();
  FcFontSet* _fonts;
};

// Defined here because the unique_ptr needs the complete Catalogue.
SystemFonts::SystemFonts() = default;
SystemFonts::~SystemFonts() = default;

Typeface& SystemFonts::For(char32_t character, bool bold) {
  Typeface*& chosen = _chosen[bold][character];
  if (!chosen) chosen = Search(character, bold);
  // Takes the typeface of a plain letter instead, and stores it under the missing character, so
  // the search is not repeated.
  if (!chosen) chosen = Search(U'a', bold);
  if (chosen) return *chosen;
  ReportMissing("sans-serif");
  if (!_standIn) _standIn = Typeface::StandIn();
  return *(chosen = _standIn.get());
}

void SystemFonts::ReportMissing(const std::string& path) {
  if (_missing.insert(path).second) Log::Warning("The font \"{}\" is missing", path);
}

Typeface* SystemFonts::Search(char32_t character, bool bold) {
  for (const auto& files : kWellKnown) {
    Typeface* typeface = Open(std::string(kFolder) + files[bold]);
    if (typeface && typeface->Has(character)) return typeface;
  }
  if (!_catalogue) _catalogue = std::make_unique<Catalogue>();
  const auto found = _catalogue->Find(character);
  return found ? Open(found->first, found->second) : nullptr;
}

Typeface* SystemFonts::Open(const std::string& path, int index) {
  auto [entry, added] = _opened.try_emplace({path, index});
  // A null is kept as well, so a file that didn't open is not tried again.
  if (added) entry->second = Typeface::Open(path.c_str(), index);
  return entry->second.get();
}

}  // namespace engine
