/*
 * Holds the tier last switched on and hands it out when the player confirms.
 */
#pragma once

#include "ui/window.h"

// Lets the player pick a tier; 0 stands for all.
class FilterPopup final : public GameScreen::Window {
 public:
  Event<int> OnFilterComplete;

  void Show() override;
  void ResetFilter();
  void OnTierChanged(int index);
  void OnFilterOK() { OnFilterComplete.Raise(_currentTier); }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnAssembled() override;

  int _currentTier = 0;
  // Indexed by tier, so reordering the entries changes what each toggle reports.
  std::vector<Ref<Toggle>> _tierToggles;
  FIELDS_AND(GameScreen::Window, _tierToggles)
};
