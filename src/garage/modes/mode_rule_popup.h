#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "garage/top_bar/top_bar_page.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// The rules of a mode: a title and a list of lines.
class ModeRulePopup final : public GameScreen::Window, public ITopBarPage {
 public:
  // Fills the popup of the menus and lays it over the top screen.
  static void Open(std::vector<LocalizationKey> lines, std::string title, Def<ModeData> mode = {});

  // With the points war as the mode, its lines 1 and 2 get that war's numbers.
  void TakeAdvise(std::vector<LocalizationKey> lines, Def<ModeData> mode = {});
  void TakeAdvise(std::string title);
  void Show() override;
  std::optional<std::string> TopBarTitle() override { return _modeName; }

 private:
  std::string LineText(size_t index) const;

  std::vector<LocalizationKey> _keys;
  std::vector<Ref<SceneObject>> _items;
  Def<ModeData> currentMode;
  std::string _modeName;

  Ref<SceneObject> _content;
  Template<SceneObject> _template;
  Ref<Text> _titleText;
  FIELDS_AND(GameScreen::Window, _content, _template, _titleText)
};

namespace Windows {
inline const ui::Key<ModeRulePopup> ModeRulePanel{"ModeRulePanel"};
}

// The share of its points that a destroyed tank drops in the points war, as a percentage.
float IntegralWarDropPercent();
