#pragma once

#include <deque>

#include "ui/theme.h"
#include "ui/widget.h"

// A strip of one line. Each message has it for two seconds; one that is shown or waits already is
// not shown again after that.
class GenericMessage final : public ui::Widget {
 public:
  void ShowMessage(std::string text) { Queue({std::move(text), nullptr}); }
  void ShowWarningMessage(std::string text) { Queue({std::move(text), _iconWarning}); }
  void ShowErrorMessage(std::string text) { Queue({std::move(text), _iconError}); }

 private:
  struct Message {
    std::string text;
    Asset<Sprite> icon;
  };

  void Wire(Wiring& w) override;
  void OnFrame() override;
  void Queue(Message message);
  Routine Present(Message message);

  std::deque<Message> _messageQueue;
  RoutineHandle _animating;

  Ref<Animator> _containerAnimator;
  Ref<SceneObject> _container;
  Ref<Text> _message;
  Ref<Image> _messageIcon;
  Asset<Sprite> _iconWarning = ui::Theme::Icon("warning"), _iconError = ui::Theme::Icon("error");
  FIELDS(_containerAnimator, _container, _message, _messageIcon, _iconWarning, _iconError)
};
