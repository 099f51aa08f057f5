#pragma once

#include <string>

#include "app/managers.h"
#include "ui/screens/window_priority.h"

// Leads a player who has opened the game through a link to the page that the link names: the number
// after its last "?". It does so once in a run, when the garage's home has opened.
class ProcessDeepLinkJumpController final : public Component {
 public:
  enum class JumpType { Null, IntegralShop };

  JumpType GetUrlForType() const;
  bool CanJumpe() const { return _canJumpe; }
  void SetCanJumpe(bool can) { _canJumpe = can; }

  // The announcement of a season is not queued when a link leads there anyway.
  bool EnqueueWindowOpen(GameScreen::WindowPriority priority) const;
  static bool WindowPriorityChangeJumpType(GameScreen::WindowPriority priority);
  void OpenWindowForUrl();

 private:
  void OnStart() override;
  void ReadLink();
  Routine AwaitPage();

  std::string _urlString;
  bool _canJumpe = false;
  JumpType _currentActiveType = JumpType::Null;
  RoutineHandle _waiting;
};

namespace App {
inline auto& ProcessDeepLinkJumpManager() { return Get<ProcessDeepLinkJumpController>(); }
}  // namespace App
