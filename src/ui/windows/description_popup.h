#pragma once

#include "ui/window.h"

// The rules of something: a title and lines of text.
class DescriptionPopup final : public GameScreen::Window {
 public:
  // The first of several keys is the title; a single key is the only line.
  void SetDescriptionKeys(const std::vector<LocalizationKey>& list);
  void Show() override;
  void Refresh();
  void SetText(SceneObject& line, const LocalizationKey& key);

 private:
  std::vector<LocalizationKey> _keys;
  std::vector<Ref<SceneObject>> _items;

  Ref<SceneObject> _content;
  Template<SceneObject> _template;
  Ref<Text> _title;
  FIELDS_AND(GameScreen::Window, _content, _template, _title)
};
