// The one way to collect something from the server: switch the button off, send the request, pay,
// and reveal. The button and the permission to leave come back however the claim ends. If the
// answer stays away, the server may have paid. So the profile is fetched anew, and the player shown
// what has come.
//   App::Claim<RewardsPtr>(this, {
//       .id = fmt::format("clan gift {}", id),
//       .button = _claimButton,
//       .request = [id] { return App::ClaimClanGift(id); },
//       .pay = [id](const RewardsPtr& rewards) { App::ClanGiftManager().Book(id, *rewards); },
//       .reveal = [this](const RewardsPtr& rewards) { ShowRewards(*rewards); },
//       .failed = [this] { Refresh(); }});
#pragma once

#include <string>

#include "app/menus/good_answer.h"
#include "engine/canvas/controls/button.h"
#include "ui/screens/dismiss_guard.h"

namespace App {

template <class T>
struct ClaimSteps {
  // What is being claimed. While a claim runs, another one with the same id is ignored. Without an
  // id, all claims of the owner's class count as the same one.
  std::string id;
  // Off while the claim runs. It is on again before `reveal` or `failed` is called.
  Ref<Control> button;
  // The player cannot leave the screen while the claim runs.
  bool forbidDismiss = false;

  // It may answer null when there is nothing to send, which counts as a failure.
  std::function<TaskPtr<T>()> request;
  // Optional. It tells a refusal that is not a fault, false or null (see good_answer.h).
  std::function<bool(const T&)> accepts;
  // Books a good answer on the profile or a manager. It also runs when the owner has been
  // destroyed, so it must not capture the window. Leave it out if the request pays by itself.
  std::function<void(const T&)> pay;
  // One of these two is called at the end, unless the owner has been destroyed. Both are optional.
  std::function<void(const T&)> reveal;
  std::function<void()> failed;
};

// Whether what tells of a failure is held back, since the next connect may prove it wrong.
bool& HoldsErrorsBack();

// Whether a claim with this id is running. A window that redraws its button asks this.
bool IsClaiming(const std::string& id);
bool IsClaimingAnything();

// What a running claim holds back. `Claim` uses it.
class ClaimLock {
 public:
  // Null if the same claim is running already.
  static std::shared_ptr<ClaimLock> Take(Component& owner, std::string id, Ref<Control> button,
                                         bool forbidDismiss);
  ~ClaimLock() { Release(); }
  void Release();
  // For a claim that has failed. Without an answer the next connect settles it, so `failed` can
  // show no error message.
  void Fail(const std::function<void()>& failed) const;
  void SettleLostAnswer() const;

 private:
  bool AnswerWasLost() const;

  std::shared_ptr<const bool> _running;
  Ref<Control> _button;
  GameScreen::DismissGuard _guard;
  int _lostAnswersBefore = 0;
};

// `owner` is the window, cell or controller that asks. False if the claim was ignored because the
// same one is running; the button is then left as it is.
template <class T>
bool Claim(Component* owner, ClaimSteps<T> steps) {
  const auto lock = ClaimLock::Take(*owner, steps.id, steps.button, steps.forbidDismiss);
  if (!lock) return false;
  const Ref<Component> alive = owner;
  const TaskPtr<T> request = steps.request();
  const auto finish = [lock, alive, steps](const Framework::Task<T>* ended) {
    bool good = false;
    Guarded("Paying a claim", [&] {
      if (!ended || !IsGoodAnswer(*ended, steps.accepts)) return;
      if (steps.pay) steps.pay(ended->Result());
      good = true;
    });
    lock->Release();
    if (alive && good && steps.reveal) steps.reveal(ended->Result());
    if (alive && !good && steps.failed) lock->Fail(steps.failed);
    if (!good) lock->SettleLostAnswer();
  };
  if (request)
    request->OnFinished([finish, task = request.get()](Framework::Task<>&) { finish(task); });
  else
    finish(nullptr);
  return true;
}

}  // namespace App
