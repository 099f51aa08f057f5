/*
 * Collects the flaws of what is on the screen. Inspect runs the checks once in the current
 * language, InspectEveryView repeats them for each pair of language and screen shape, and Picture
 * turns the findings into a test failure. InspectEveryView changes the labels and the screen's
 * size on the way and puts them back before it returns.
 */
#include "support/ui/inspection.h"

#include "engine/base/enum_names.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/screen.h"
#include "platform/localization/localization_manager.h"
#include "support/engine/photographer.h"
#include "support/ui/inspection/checks.h"
#include "support/ui/inspection/text_journal.h"
#include "support/ui/ui_driver.h"

namespace ui {
namespace {

struct ScreenShape {
  std::string_view name;
  int width, height;
};
constexpr ScreenShape kScreenShapes[] = {
    {"16x9", 1280, 720}, {"4x3", 1280, 960}, {"21x9", 1680, 720}};

// Shows the labels in another language while it lives. The game's own language does not change, so
// no window has to be filled again and nothing hears of it.
class Translated {
 public:
  Translated(World& world, std::string_view language) {
    for (Text* label : world.FindAll<Text>()) {
      // The text is kept because the translation cannot be turned back into it.
      _originals.emplace_back(label, label->GetText());
      label->SetText(Service<TextJournal>().Translate(label->GetText(), language));
    }
  }
  Translated(const Translated&) = delete;
  ~Translated() {
    for (const auto& [label, text] : _originals) {
      // A label may have been destroyed in the meantime; its reference is then empty.
      if (label) label->SetText(text);
    }
  }

 private:
  std::vector<std::pair<Ref<Text>, std::string>> _originals;
};

std::vector<Finding> InspectIn(std::string_view language) {
  ScreenContents screen;
  CheckPictures(screen);
  CheckTexts(screen, language);
  CheckControls(screen);
  return std::move(screen.findings);
}

// Tells whether any was new.
bool AddNew(std::vector<Finding>& known, std::vector<Finding> found, std::string_view view) {
  const size_t before = known.size();
  for (Finding& finding : found) {
    // The detail is not compared, so a flaw that shows in en.16x9 and again in ru.4x3 is listed
    // once, marked (en.16x9).
    const auto same = [&](const Finding& other) {
      return other.flaw == finding.flaw && other.path == finding.path;
    };
    if (std::ranges::any_of(known, same)) continue;
    finding.detail += fmt::format(" ({})", view);
    known.push_back(std::move(finding));
  }
  return known.size() > before;
}

}  // namespace

std::string Finding::ToString() const {
  return fmt::format("{}: {}: {}", EnumName(flaw), path, detail);
}

std::vector<Finding> Inspect(World& world) {
  const World::Scope scope(world);
  return InspectIn(LocalizationManager::CurrentLanguage());
}

std::vector<Finding> InspectEveryView(World& world, std::string_view pictureName) {
  const World::Scope scope(world);
  Screen& screen = Service<Screen>();
  const int width = screen.Width(), height = screen.Height();
  const Rect safeArea = screen.SafeArea();
  Photographer photographer(world);

  std::vector<Finding> findings;
  for (const std::string_view language : {"en", "ru"}) {
    // Ends with each language, so Russian is translated from the original labels and not from the
    // English ones.
    const Translated translated(world, language);
    for (const ScreenShape& shape : kScreenShapes) {
      screen.SetSize(shape.width, shape.height);
      const std::string view = fmt::format("{}.{}", language, shape.name);
      const bool flawed = AddNew(findings, InspectIn(language), view);
      if (pictureName.empty()) continue;
      // For "shop" this always saves shop and shop.ru.4x3; another view, such as shop.en.21x9, is
      // saved only if it brought a new flaw.
      if (view == "en.16x9")
        photographer.Save(pictureName);
      else if (flawed || view == "ru.4x3")
        photographer.Save(fmt::format("{}.{}", pictureName, view));
    }
  }
  // The labels have their own texts again by now, so the update lays them out at the old size.
  screen.SetSize(width, height);
  screen.SetSafeArea(safeArea);
  Canvas::ForceUpdate();
  return findings;
}

void Picture(World& world, std::string_view name) {
  // Windows still on the move would be judged and pictured halfway.
  if (Driver driver(world); driver.WindowsMove()) driver.Settle();
  std::string report;
  for (const Finding& finding : InspectEveryView(world, name))
    report += "\n  " + finding.ToString();
  if (!report.empty()) ADD_FAILURE() << "The picture \"" << name << "\" shows flaws:" << report;
}

}  // namespace ui
