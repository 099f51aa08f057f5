/*
 * Shows a wait with a clock, and can end it with a last message that stays for a given time.
 */
#include "app/overlays/processing.h"

#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(Processing);

void Processing::Show(std::string_view message) {
  // A hide still pending from an earlier message would otherwise end this wait.
  CancelAllInvokes();
  _label->SetText(std::string(message));
  _clock->SetActive(true);
  SetActive(true);
}

void Processing::Hide(std::string_view message, float time) {
  CancelAllInvokes();
  _label->SetText(std::string(message));
  _clock->SetActive(false);
  Invoke("Hide", time, [this] { Hide(); });
}
