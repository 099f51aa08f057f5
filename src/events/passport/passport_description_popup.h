/*
 * Declares the rules popup, which is a window and a top bar page at once, so it supplies the bar's
 * title and keeps the back button.
 */
#pragma once

#include "data/activity/feature_records.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/window.h"

// The rules of a battle pass.
class PassportDescriptionPopup final : public GameScreen::Window, public ITopBarPage {
 public:
  void Setup(int category, const User::MilitaryMeritLocalConfig& season, int days);
  int Category() const { return _category; }
  std::optional<std::string> TopBarTitle() override;
  bool KeepsBackButton() override { return true; }

 private:
  // One text for each tip that Setup builds.
  void Defaults() override { _tipsTexts.resize(4); }

  int _category = 0;

  Ref<Text> _titleText;
  std::vector<Ref<Text>> _tipsTexts;
  FIELDS_AND(GameScreen::Window, _titleText, _tipsTexts)
};
