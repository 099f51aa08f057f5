#pragma once

#include "ui/popups/popup_data.h"
#include "ui/widget.h"

// Closes its popup, then runs its action; once.
class PopUpButton : public ui::Widget {
 public:
  virtual void Setup(const PopUpButtonData& buttonData, PopUpAction closeAction);
  // Locks the button until the popup is shown the next time.
  void Lock();

 protected:
  void Wire(Wiring& w) override;
  void OnEnabled() override;

 private:
  void OnClick();

  PopUpAction _action, _closeAction;
};

// One that shows the texts and currency icons of its description.
class PopUpCustomButton final : public PopUpButton {
 public:
  void Setup(const PopUpButtonData& buttonData, PopUpAction closeAction) override;

 private:
  void Defaults() override;
  void OnFrame() override;
  void ShowLabel(const PopUpLabel& label, Text& text);

  std::vector<std::pair<PopUpLabel, Ref<Text>>> labels;
  std::vector<Ref<Image>> _imgs;
  std::vector<Ref<Text>> _texts;
  Ref<SceneObject> _captionPanel;
  Ref<Text> _caption;
  FIELDS(_imgs, _texts, _captionPanel, _caption)
};

class PopUpToggle final : public ui::Widget {
 public:
  void Setup(const PopUpShowToggleData& toggleData) { _action = toggleData.action; }
  Toggle& GetToggle() const;

 private:
  void Wire(Wiring& w) override;

  std::function<void(bool)> _action;
};
