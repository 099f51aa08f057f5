/*
 * Lists the flags of one continent at a time and reports the one the player confirms. A tap on a
 * cell raises its event, SelectFlag() stores the flag, and the rows are set again so that the
 * cells redraw their marks. Changing the tab replaces the rows but not the choice, so a flag can
 * be confirmed while another continent is on view. SetFlagData() has to come before Show() if the
 * list is to open at a given flag.
 */
#include "social/profiles/flag_select_window.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/text/unicode.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FlagDataItem);
REGISTER_COMPONENT(FlagSelectWindow);

namespace {

constexpr int kContinents = 6;

std::vector<Def<FlagData>> FlagsOf(FlagData::Continent continent) {
  std::vector<Def<FlagData>> all = FlagDataExtensions::OfContinent(App::Flags(), continent);
  // Sorts by the first code point alone, so names with the same first letter keep their catalogue
  // order. Decoding first makes a letter of several bytes count as one, and an empty name comes
  // first.
  std::ranges::stable_sort(all, {}, [](const Def<FlagData>& flag) {
    const auto letters = DecodeUtf8(flag->Name());
    return letters.empty() ? U'\0' : letters[0];
  });
  return all;
}

}  // namespace

void FlagDataItem::Wire(Wiring& w) {
  w.OwnClick([this] { Tapped.Raise(_flagData); });
}

void FlagDataItem::Setup(const Def<FlagData>& flag, bool chosen) {
  _flagData = flag;
  _flagName->SetText(flag->Name());
  _flagImage->SetSprite(flag->Sprite());
  _selection->SetActive(chosen);
  _tick->SetActive(chosen);
}

void FlagSelectWindow::Wire(Wiring& w) {
  w.Click(_confirmButton, &FlagSelectWindow::ConfirmFlag);
  w.On(_continents->OnTabChanged, [this](const std::string&, const std::string& key) {
    ui::Sounds().PlaySideBarButtons();
    // The key is the continent's number as text, as OnCreated() made it: "3" lists continent 3. A
    // key that isn't a number falls back to 0.
    ListFlags(static_cast<FlagData::Continent>(ParseNumber<int>(key).value_or(0)));
  });
}

void FlagSelectWindow::OnAssembled() {
  Window::OnAssembled();
  flags.Bind(_flagListView, _flagDataItem, [this](FlagDataItem& cell, const Def<FlagData>& flag) {
    cell.Tapped.Bind(this, &FlagSelectWindow::SelectFlag);
    cell.Setup(flag, flag == _flagData);
  });
}

// A continent without a flag has no tab.
void FlagSelectWindow::OnCreated() {
  Window::OnCreated();
  for (int continent = 0; continent < kContinents; ++continent) {
    const auto which = static_cast<FlagData::Continent>(continent);
    if (FlagsOf(which).empty()) continue;
    _continents->AddTab(
        {.key = std::to_string(continent), .label = fmt::format("continentTab.{}", continent)});
  }
  _continents->RegisterCallbacks();
}

void FlagSelectWindow::Show() {
  Window::Show();
  // Without a flag set beforehand the first of the catalogue is chosen. With an empty catalogue
  // there is nothing to list or scroll to.
  if (!_flagData && App::Flags().Count() > 0) _flagData = App::Flags()[0];
  if (!_flagData) return;
  const FlagData::Continent continent = _flagData->FlagContinent();
  _continents->RawActivateTab(std::to_string(static_cast<int>(continent)));
  ListFlags(continent);
  const auto& listed = flags.Rows();
  // The distance from the start is the row's index, so the third flag of the list gives 2.
  _flagListView->JumpTo(static_cast<int>(std::ranges::find(listed, _flagData) - listed.begin()));
}

void FlagSelectWindow::ListFlags(FlagData::Continent continent) {
  flags.SetRowsFromStart(FlagsOf(continent));
}

void FlagSelectWindow::SelectFlag(const Def<FlagData>& flag) {
  ui::Sounds().PlaySideBarButtons();
  _flagData = flag;
  flags.SetRows(std::vector(flags.Rows()));
}

void FlagSelectWindow::ConfirmFlag() {
  if (!_flagData) return;
  App::ScreenManager()->Close(this);
  FlagSelected.Raise(_flagData);
}
