/*
 * Fills the two lists of choices by cloning a template row for each entry and listening to the
 * event that a tapped row raises. The language list only marks the tapped row, and its confirm
 * button then closes the list and hands the language to the settings. The region list has no such
 * step: a tap sets the region, stores it and closes the window.
 */
#include "garage/settings/select_windows.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "battle/hosting/region_ping.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LanguageListItem);
REGISTER_COMPONENT(LanguageSelectWindow);
REGISTER_COMPONENT(RegionItem);
REGISTER_COMPONENT(RegionSelectWindow);

namespace {

bool IsOffered(std::string_view locale) {
  // The locales are compared whole, so with `Shield` on, "en-US" would not be offered, though "en"
  // is.
  return App::Shield() ? locale == "en" || locale == "zh-CN" : locale != "ar";
}

}  // namespace

void LanguageListItem::Wire(Wiring& w) {
  w.OwnClick([this] { EventItemSelected.Raise(*this); });
}

void LanguageListItem::Setup(const OptionsWindow::Language& language) {
  _languageData = language;
  _label->SetText(language.Shown());
  const auto settings = ui::Find<OptionsWindow>();
  // Without a settings window, or with no current language, the row is drawn as not chosen. Show
  // calls Setup again on old rows to bring this mark up to date.
  Select(settings && settings->CurrentLanguage() == language);
}

void LanguageListItem::Select(bool chosen) {
  bg->SetColor(chosen ? selectColor : bgColor);
  check->SetActive(chosen);
}

void LanguageSelectWindow::Wire(Wiring& w) {
  w.Control("Cancel", &LanguageSelectWindow::Reset);
  w.Click(_confirmButton, &LanguageSelectWindow::SelectedLanguage);
}

void LanguageSelectWindow::FillLanguages(const std::vector<OptionsWindow::Language>& languages) {
  if (!languageListItems.empty()) return;
  for (const OptionsWindow::Language& language : languages) {
    if (!IsOffered(language.locale)) continue;
    LanguageListItem& row = Instantiate(_listItem, _content.Get());
    row.SetActive(true);
    row.Setup(language);
    row.EventItemSelected.Bind(this, &LanguageSelectWindow::Selected);
    languageListItems.push_back(&row);
  }
}

// A row that was tapped the last time is still chosen.
void LanguageSelectWindow::Show() {
  Window::Show();
  if (_targetLanguage) return Selected(*_targetLanguage);
  // Nothing has been tapped yet, so there is nothing to confirm. The mark on the language in use
  // is not a pick.
  _confirmButton->SetInteractable(false);
  for (const auto& item : languageListItems) item->Setup(item->LanguageData());
}

void LanguageSelectWindow::Selected(LanguageListItem& row) {
  _targetLanguage = &row;
  // Going through all the rows clears the earlier mark, so exactly one stays chosen.
  for (const auto& item : languageListItems) item->Select(item == &row);
  _confirmButton->SetInteractable(true);
}

void LanguageSelectWindow::SelectedLanguage() {
  if (!_targetLanguage) return;
  // The list closes first, because applying the language can load the garage anew.
  App::ScreenManager()->Close(this);
  ui::Get<OptionsWindow>()->SetLanguageTo(_targetLanguage->LanguageData());
}

void RegionItem::Wire(Wiring& w) {
  w.OwnClick([this] { EventItemSelected.Raise(_region); });
}

void RegionItem::Setup(App::RegionPtr region) {
  // The parameter is empty after the move, so the lines below read the member.
  _region = std::move(region);
  _title->SetText(App::CommonLocalizedTexts().RegionName(_region->Region));
  const double time = _region->Time;
  // The limits belong to the better colour: 200 is still green, 201 to 400 is gold, and anything
  // above 400 is red.
  _pingIndicator->SetColor(
      *ui::Theme::ColorNamed(time > 400 ? "red" : (time > 200 ? "gold" : "green")));
}

void RegionSelectWindow::FillRegions(const std::vector<App::RegionPtr>& regions) {
  // Rows of an earlier opening are removed, but the template is spared if it lies among them,
  // because the new rows are cloned from it.
  for (SceneObject* row : _content->Children())
    if (row != &_listItem->Object()) row->DestroyNow();
  for (const App::RegionPtr& region : regions) {
    RegionItem& row = Instantiate(_listItem, _content.Get());
    row.SetActive(true);
    row.Setup(region);
    row.EventItemSelected.Bind(this, &RegionSelectWindow::Selected);
  }
}

void RegionSelectWindow::Selected(App::RegionPtr region) {
  if (Dismissing()) return;  // A double tap is one pick.
  App::SetServerRegion(region);
  Settings& settings = Service<Settings>();
  // This must be read before the next line overwrites the stored region, or every pick would look
  // like a repeat.
  const bool again = settings.GetString(App::kUserSelectedRegion) == region->Region;
  settings.SetString(App::kUserSelectedRegion, region->Region);
  // Counts the picks of the same region in a row: choosing A, A and then B stores 1, 2 and 1.
  settings.SetInt(App::kUserSelectedRegionTimes,
                  again ? settings.GetInt(App::kUserSelectedRegionTimes) + 1 : 1);
  settings.Save();
  App::ScreenManager()->Close(this);
}
