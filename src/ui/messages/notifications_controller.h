#pragma once

#include "engine/storage/asset.h"
#include "ui/widget.h"

// How long an invitation is good for.
struct InvitationTerm {
  // Once this is false, the invitation is taken away.
  std::function<bool()> stands;
  // Whether it stays for all that time. Other messages get their turns.
  bool lasts = false;
};

// The garage's banner: a queue of short messages, each on show for a few seconds. A message that is
// part of a queued one only raises that one's count. The banner is as wide as its message, and
// keeps off the texts and controls of the page.
class NotificationsController final : public ui::Widget {
 public:
  static constexpr size_t queueMessageLimit = 15;

  enum class MessageType { IconText, TextIcon, Text, TextIconText };
  struct Notification {
    std::string message;
    Asset<Sprite> icon;
    int stackValue = 0;  // How many times the message was repeated.
    float showTime = 3;
    MessageType type = MessageType::Text;
    std::function<void()> open;  // Set for an invitation.
    InvitationTerm term;
  };

  // The message is queued a moment later, but not before the popup of obtained items has closed.
  void AddNotification(std::string message, float showTime = 3);
  void AddNotification(std::string message, Asset<Sprite> icon, MessageType type,
                       float showTime = 3);
  // This one stays longer, and a tap on it calls `open`.
  void AddInvitation(std::string message, Asset<Sprite> icon, std::function<void()> open,
                     InvitationTerm term = {});
  // Removes the message that is shown now.
  void DissmissNotification();

  // The first is the one on show.
  const std::vector<Notification>& Notifications() const { return _notifications; }
  // While this is set, no banner is shown. A message that was interrupted is shown again
  // afterwards.
  bool Locked() const { return _locked; }
  void SetLocked(bool locked);

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void Animate(const std::string& state, float time);
  bool Absorbs(const std::string& message);
  void Open();
  void ShowNext();
  void ShowFirst();
  bool IsOver() const;
  void Hide();
  void WriteFirst();
  bool MayMove();
  void FitToMessage();

  std::vector<Notification> _notifications;
  float _timer = 0, _nextLook = 0, _staysFrom = 0;
  AnyRef _page;
  std::optional<Vector2> _home;  // The usual place, unless it would hide something there.
  bool _locked = false, _dismissing = false;

  Ref<Animator> _animator;
  Ref<Text> _messagePanel1, _messagePanel2, _messagePanel3, _messagePanel4;
  Ref<Image> _iconPanel1, _iconPanel2, _iconPanel4;
  Ref<SceneObject> _panelFormat1, _panelFormat2, _panelFormat3, _panelFormat4, _openMark;
  FIELDS(_animator, _messagePanel1, _iconPanel1, _messagePanel2, _iconPanel2, _messagePanel3,
         _messagePanel4, _iconPanel4, _panelFormat1, _panelFormat2, _panelFormat3, _panelFormat4,
         _openMark)
};
