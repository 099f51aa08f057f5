#pragma once

#include "engine/world/component.h"
#include "engine/world/hook.h"
#include "ui/fwd.h"

// Delivers the back key, unless the player has been kicked.
class EscapeHandler final : public Component {
 public:
  Hook<> _escapePressed;

  void QuitApplication();

 private:
  void OnFrame() override;

  bool _wasTyping = false;
  FIELDS(_escapePressed)
};

// Passes one stored call on to several listeners.
class EventCaller final : public Component {
 public:
  Hook<> _event;

  void Call() { _event.Raise(); }
  FIELDS(_event)
};
