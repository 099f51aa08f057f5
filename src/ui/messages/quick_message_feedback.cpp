/*
 * Shows short texts that rise from a parent object, fade and vanish.
 */
#include "ui/messages/quick_message_feedback.h"

#include "engine/animation/ease.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"

REGISTER_COMPONENT(QuickMessageFeedback);

void QuickMessageFeedback::ShowMessage(std::string msg, SceneObject& parent) {
  if (std::ssize(_activeObjects) >= _maxMessages) return;
  Text& text = Instantiate(_textTemplate, &parent);
  text.SetText(std::move(msg));
  text.SetActive(true);
  _activeObjects.push_back({&text, Time::Real()});
}

void QuickMessageFeedback::OnFrame() {
  constexpr float kRise = 90;
  for (auto& [text, madeAt] : _activeObjects) {
    if (!text) continue;
    // An age of 1 is a full lifetime. By default, a text made one second ago has age 0.5, so it
    // has risen 90 * 0.875 = 78.75 and its alpha is 0.75.
    const float age = (Time::Real() - madeAt) / _secondsToDelete;
    text->Rectangle().SetAnchoredY(kRise * Eased(Ease::OutCubic, age));
    text->SetAlpha(1 - Eased(Ease::InQuad, age));
    // Clearing the reference only marks the entry. Erasing it here would upset the running loop.
    if (age > 1) std::exchange(text, nullptr)->Object().Destroy();
  }
  std::erase_if(_activeObjects, [](const Floating& floating) { return !floating.text; });
}

void QuickMessageFeedback::OnDisabled() {
  for (const Floating& floating : std::exchange(_activeObjects, {})) {
    if (floating.text) floating.text->Object().Destroy();
  }
}
