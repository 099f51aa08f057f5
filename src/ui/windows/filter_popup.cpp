/*
 * Builds the choice of a tier from a group of toggles, where the index of a toggle is its tier. A
 * toggle that goes on stores its index, which the OK button later reports.
 */
#include "ui/windows/filter_popup.h"

#include "core/text/amount_texts.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/world/component_class.h"
#include "platform/localization/localized_text.h"
#include "ui/garage_audio.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FilterPopup);

void FilterPopup::Defaults() {
  constexpr int kTiers = 8;
  // Nine entries: 0 for all and 1 to 8 for the tiers.
  _tierToggles.resize(kTiers + 1);
}

void FilterPopup::Wire(Wiring& w) {
  w.Needs<ToggleGroup>();
  w.Control("OnFilterOK", &FilterPopup::OnFilterOK);
  for (int tier = 0; tier < std::ssize(_tierToggles); ++tier) {
    w.Changed(_tierToggles[tier], [this, tier](bool on) {
      // A new choice also switches the old toggle off, which must not count as a choice.
      if (on) OnTierChanged(tier);
    });
  }
}

void FilterPopup::OnAssembled() {
  Window::OnAssembled();
  for (const Ref<Toggle>& toggle : _tierToggles) toggle->SetGroup(GetComponent<ToggleGroup>());
}

void FilterPopup::Show() {
  Window::Show();
  // Must come before the reset: the group then keeps this toggle on.
  _tierToggles.front()->SetIsOn(true);
  ResetFilter();
  for (size_t tier = 1; tier < _tierToggles.size(); ++tier) {
    for (auto* label : _tierToggles[tier]->Object().GetComponentsInChildren<LocalizedText>(
             Search::IncludeInactive))
      label->SetParameters(Utils::IntToRoman(static_cast<int>(tier)));
  }
}

// The toggle group keeps exactly one toggle on.
void FilterPopup::ResetFilter() {
  for (const Ref<Toggle>& toggle : _tierToggles) toggle->SetIsOn(false);
}

void FilterPopup::OnTierChanged(int index) {
  _currentTier = index;
  ui::Sounds().PlayBattleButtonSound();
}
