/*
 * Shows queued one-line messages one after another on a single strip. Each frame checks whether
 * the running routine has ended, and if so starts the next message from the front of the queue.
 * The routine itself holds the strip for its two seconds.
 */
#include "ui/messages/generic_message.h"

#include "engine/animation/ease.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(GenericMessage);

namespace {

constexpr std::string_view kIn = "TriggerContainerIn", kOut = "TriggerContainerOut";
constexpr float kSeconds = 2;

}  // namespace

void GenericMessage::Wire(Wiring& w) {
  w.StartsHidden(_container);
  w.On(_containerAnimator->Animated, [this](const std::string& state, float time) {
    // OutBack overshoots 1 before it settles, so the strip unfolds vertically with a small bounce.
    if (state == kIn) _container->SetLocalScale({1, Eased(Ease::OutBack, time), 1});
  });
}

void GenericMessage::Queue(Message message) {
  // The label keeps its text after the routine ends, so the text alone does not prove that the
  // message is still on show.
  const bool isShown = _animating.IsRunning() && _message->GetText() == message.text;
  if (!isShown && std::ranges::count(_messageQueue, message.text, &Message::text) == 0)
    _messageQueue.push_back(std::move(message));
}

void GenericMessage::OnFrame() {
  if (_animating.IsRunning()) return;
  _container->SetActive(false);  // A strip that was hidden still has its old message.
  if (_messageQueue.empty()) return;
  Message next = std::move(_messageQueue.front());
  _messageQueue.pop_front();
  _animating = Start(Present(std::move(next)));
}

Routine GenericMessage::Present(Message message) {
  _container->SetActive(true);
  _message->SetText(message.text);
  _messageIcon->SetActive(bool(message.icon));
  _messageIcon->SetSprite(message.icon);
  _containerAnimator->SetTrigger(kIn);
  co_await Seconds{kSeconds};
  _containerAnimator->SetTrigger(kOut);
  _container->SetActive(false);
}
