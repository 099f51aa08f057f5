/*
 * Shows notifications and invitations one at a time on a banner that fades in and out. The first
 * entry of the queue is the one on show, and OnFrame moves it along by the animator's state: it
 * waits for a fade-out to end, shows the next entry, then counts its time and dismisses it.
 * Dismissing removes the entry at once, while the banner still fades with the text already
 * written. The timer, the dismissing flag and the animator's state must therefore change together.
 */
#include "ui/messages/notifications_controller.h"

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/messages/free_spot.h"
#include "ui/screen_hooks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(NotificationsController);

namespace {

constexpr const char *kOpen = "Open", *kHiding = "Hiding", *kEntry = "Default";
constexpr float kQueueDelay = 0.1f, kFadeSeconds = 0.2f;
// The page below the banner may change while it is on show.
constexpr float kLookSeconds = 0.3f;
// How long an opening page moves.
constexpr float kPageSeconds = 1;

// Without a `stands` function a notification does not become outdated.
bool IsOutdated(const NotificationsController::Notification& notification) {
  return notification.term.stands && !notification.term.stands();
}

}  // namespace

void NotificationsController::Defaults() {
  _animator = &Object().AddComponent<Animator>();
  _animator->states = {{kOpen, kFadeSeconds}, {kHiding, kFadeSeconds}};
  _animator->transitions = {{.parameter = kOpen, .value = false, .state = kHiding}};
  CanvasGroup& group = Object().AddComponent<CanvasGroup>();
  // The banner starts invisible and lets touches through until an invitation is shown.
  group.SetAlpha(0);
  group.SetBlocksTouches(false);
}

void NotificationsController::Wire(Wiring& w) {
  w.On(_animator->Animated, &NotificationsController::Animate);
  w.OwnClick(&NotificationsController::Open);
}

void NotificationsController::Animate(const std::string& state, float time) {
  GetComponent<CanvasGroup>()->SetAlpha(state == kOpen ? time : state == kHiding ? 1 - time : 0);
}

// True means that the caller must not queue the message. A full queue drops it without counting
// it. Otherwise an entry whose text contains it takes it in, so "Saved" is absorbed by "Saved
// twice". The entry on show counts as well.
bool NotificationsController::Absorbs(const std::string& message) {
  if (_notifications.size() >= queueMessageLimit) return true;
  const auto same = std::ranges::find_if(
      _notifications, [&](const Notification& queued) { return queued.message.contains(message); });
  if (same == _notifications.end()) return false;
  ++same->stackValue;
  return true;
}

void NotificationsController::AddNotification(std::string message, float showTime) {
  if (Absorbs(message)) return;
  // The call may run much later, so it carries its own copy of the notification and checks that
  // the controller still exists.
  const auto append = [self = Ref(this), notification = Notification{.message = std::move(message),
                                                                     .showTime = showTime}] {
    if (self) self->_notifications.push_back(notification);
  };
  DelayedCall(*this, kQueueDelay, [append] {
    // If the hooks answer true, appending is left to them; otherwise it happens now.
    if (!Service<ui::ScreenHooks>().DeferNotification(append)) append();
  });
}

// Unlike the overload with text alone, this one queues at once, with neither the delay nor the
// hooks.
void NotificationsController::AddNotification(std::string message, Asset<Sprite> icon,
                                              MessageType type, float showTime) {
  if (!Absorbs(message))
    _notifications.push_back({std::move(message), std::move(icon), 0, showTime, type});
}

void NotificationsController::AddInvitation(std::string message, Asset<Sprite> icon,
                                            std::function<void()> open, InvitationTerm term) {
  constexpr float kSeconds = 8;
  if (!Absorbs(message))
    _notifications.push_back({std::move(message), std::move(icon), 0, kSeconds,
                              MessageType::IconText, std::move(open), std::move(term)});
}

void NotificationsController::Open() {
  if (_dismissing || _notifications.empty()) return;
  // Copied first, because dismissing erases the entry that holds it. The callback runs last and so
  // finds the queue already updated.
  const auto open = _notifications.front().open;
  DissmissNotification();
  if (open) open();
}

// Locking hides the banner but keeps its entry, which is shown again after unlocking, with its
// time starting from zero.
void NotificationsController::SetLocked(bool locked) {
  _locked = locked;
  if (!locked) return;
  Hide();
  _timer = 0;
}

void NotificationsController::OnFrame() {
  if (_notifications.empty() || _locked) return;
  if (_animator->IsIn(kHiding)) {
    _dismissing = false;
    // The next entry waits until the old one has faded out completely.
    if (_animator->NormalizedTime() > 1 && _timer <= 0) ShowNext();
  } else if (_animator->IsIn(kEntry)) {
    _dismissing = false;  // A hidden object's animator starts again from this state.
    // While a dismissal waits for the animator to reach the hiding state, the new first entry must
    // not be timed or written into the fading banner.
    ShowNext();
  } else if (!_dismissing) {
    _timer += Time::DeltaTime();
    // Written every frame, so a repeat that was absorbed meanwhile raises the number on show.
    WriteFirst();
    // MayMove stands first because it also notes page changes, which must happen on frames without
    // a look too.
    if (MayMove() && _timer >= _nextLook) FitToMessage();
    if (!IsOver()) return;
    // A lasting invitation goes to the back of the queue before its front copy is erased, so it
    // comes round again. If it is outdated, ShowNext drops it later.
    if (_notifications.front().term.lasts) _notifications.push_back(_notifications.front());
    DissmissNotification();
  }
}

bool NotificationsController::IsOver() const {
  constexpr float kTurn = 3;
  const Notification& first = _notifications.front();
  if (IsOutdated(first)) return true;
  // A lasting invitation ignores its show time: alone it stays, and with others waiting it gives
  // way after three seconds.
  return first.term.lasts ? _notifications.size() > 1 && _timer >= kTurn : _timer >= first.showTime;
}

void NotificationsController::ShowNext() {
  // Entries can become outdated while they wait, and this may empty the queue.
  std::erase_if(_notifications, IsOutdated);
  if (!_notifications.empty()) ShowFirst();
}

void NotificationsController::ShowFirst() {
  _animator->SetBool(kOpen, true);
  WriteFirst();
  const MessageType type = _notifications.front().type;
  _staysFrom = kPageSeconds;
  const bool opens = _notifications.front().open != nullptr;
  _openMark->SetActive(opens);
  // Only a banner that opens something catches touches; the others leave them to the page below.
  GetComponent<CanvasGroup>()->SetBlocksTouches(opens);
  _panelFormat1->SetActive(type == MessageType::IconText);
  _panelFormat2->SetActive(type == MessageType::TextIcon);
  _panelFormat3->SetActive(type == MessageType::Text);
  _panelFormat4->SetActive(type == MessageType::TextIconText);
  // The first showing records the layout's position as home, before the banner is ever moved.
  // Later ones return to it, and FitToMessage needs it set.
  GetComponent<RectTransform>()->SetAnchoredPosition(
      _home ? *_home : _home.emplace(GetComponent<RectTransform>()->AnchoredPosition()));
  FitToMessage();
}

// An invitation does not flee from the finger, but it gives way to another page.
bool NotificationsController::MayMove() {
  const auto* screens = GameScreen::ScreenManager::Instance();
  const AnyRef page = screens ? screens->Top() : nullptr;
  // A new page gives an invitation one more second to move: if the page changes at 4 seconds, it
  // may move until 5.
  if (std::exchange(_page, page) != page) _staysFrom = _timer + kPageSeconds;
  return !_notifications.front().open || _timer < _staysFrom;
}

void NotificationsController::FitToMessage() {
  constexpr float kNarrowest = 160, kWidest = 640, kAir = 1.1f, kEdges = 48, kIconRoom = 36;
  constexpr float kOneLine = 44, kTwoLines = 64, kMarkRoom = 110;
  _nextLook = _timer + kLookSeconds;
  const bool hasIcon = _notifications.front().type != MessageType::Text;
  RectTransform& banner = *GetComponent<RectTransform>();
  // A 300 wide text with an icon and nothing to open needs 48 + 36 = 84 of room. The sum, 384,
  // fits on one line, and the banner becomes 300 * 1.1 + 84 = 414 wide.
  const float room =
      kEdges + (hasIcon ? kIconRoom : 0) + (_notifications.front().open ? kMarkRoom : 0);
  // The first panel is measured whichever one is visible, so WriteFirst must have filled it
  // before.
  const bool isLong = _messagePanel1->PreferredWidth() + room > kWidest;
  for (const Ref<Text>& text : {_messagePanel1, _messagePanel2, _messagePanel3, _messagePanel4})
    text->SetWrap(isLong);
  banner.SetHeight(isLong ? kTwoLines : kOneLine);
  banner.SetWidth(std::clamp(_messagePanel1->PreferredWidth() * kAir + room, kNarrowest, kWidest));
  // Comes after the sizing, since the search for a free spot uses the banner's current rectangle.
  ui::MoveToFreeSpot(banner, *_home);
}

void NotificationsController::WriteFirst() {
  const Notification& first = _notifications.front();
  // The number counts repeats: a message that came twice reads "Saved (1)". The fourth panel goes
  // without it.
  const std::string counted = first.stackValue > 0
                                  ? fmt::format("{} ({})", first.message, first.stackValue)
                                  : first.message;
  for (const Ref<Text>& text : {_messagePanel1, _messagePanel2, _messagePanel3})
    text->SetText(counted);
  _messagePanel4->SetText(first.message);
  if (!first.icon) return;
  for (const Ref<Image>& image : {_iconPanel1, _iconPanel2, _iconPanel4})
    image->SetSprite(first.icon);
}

void NotificationsController::Hide() {
  // The fading begins with a visible banner, so one that was never shown must not begin it.
  if (_animator->GetBool(kOpen)) _animator->SetBool(kOpen, false);
  // Touches pass through from the start of the fade, not from its end.
  GetComponent<CanvasGroup>()->SetBlocksTouches(false);
}

void NotificationsController::DissmissNotification() {
  if (_dismissing || _notifications.empty()) return;
  _dismissing = true;
  Hide();
  // OnFrame shows the next entry only with the timer back at zero.
  _timer = 0;
  _notifications.erase(_notifications.begin());
}
