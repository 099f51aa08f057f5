// The two lists that the settings open.
#pragma once

#include <vector>

#include "app/shell/server_region.h"
#include "garage/settings/options_window.h"

class LanguageListItem final : public ui::Widget {
 public:
  Event<LanguageListItem&> EventItemSelected;

  void Setup(const OptionsWindow::Language& language);
  void Select(bool chosen);
  const OptionsWindow::Language& LanguageData() const { return _languageData; }

 private:
  void Wire(Wiring& w) override;

  OptionsWindow::Language _languageData;

  Ref<Text> _label;
  Ref<Image> bg;
  Ref<SceneObject> check;
  Color selectColor{0.16444445f, 0.27450982f, 0.16862746f, 1};
  Color bgColor{0.101960786f, 0.10980392f, 0.11372549f, 1};
  FIELDS(_label, bg, check, selectColor, bgColor)
};

// Lets the player pick a language, which is applied on confirming.
class LanguageSelectWindow final : public GameScreen::Window {
 public:
  // Only the first call makes rows.
  void FillLanguages(const std::vector<OptionsWindow::Language>& languages);
  void Show() override;
  void Selected(LanguageListItem& row);
  void SelectedLanguage();
  void Reset() { Back(); }

 private:
  void Wire(Wiring& w) override;

  std::vector<Ref<LanguageListItem>> languageListItems;
  Ref<LanguageListItem> _targetLanguage;

  Ref<SceneObject> _content;
  Template<LanguageListItem> _listItem;
  Ref<Button> _confirmButton;
  FIELDS_AND(GameScreen::Window, _content, _listItem, _confirmButton)
};

class RegionItem final : public ui::Widget {
 public:
  Event<App::RegionPtr> EventItemSelected;

  void Setup(App::RegionPtr region);

 private:
  void Wire(Wiring& w) override;

  App::RegionPtr _region;

  Ref<Text> _title;
  Ref<Image> _pingIndicator;
  FIELDS(_title, _pingIndicator)
};

// Lets the player pick a region of battle servers, which is applied at once.
class RegionSelectWindow final : public GameScreen::Window {
 public:
  void FillRegions(const std::vector<App::RegionPtr>& regions);
  void Selected(App::RegionPtr region);

 private:
  Ref<SceneObject> _content;
  Template<RegionItem> _listItem;
  FIELDS_AND(GameScreen::Window, _content, _listItem)
};
