/*
 * Tracks the running claims and gives back what each one blocked. A claim counts as running while
 * its lock owns a token, to which the shared map holds only a weak pointer. The lock also notes
 * the count of lost answers at the start, and compares it after a failure to tell a lost answer
 * from a refusal.
 */
#include "app/menus/claim.h"

#include <map>

#include "app/per_world.h"
#include "app/session.h"
#include "engine/base/scope_exit.h"
#include "engine/base/type_name.h"
#include "garage/rewards/claims/missed_rewards.h"
#include "metagame/session/metagame_handler_client.h"
#include "ui/screen_manager.h"

namespace App {
namespace {

struct RunningClaims {
  std::map<std::string, std::weak_ptr<const bool>> byId;
};

// Sweeps out ended claims before each look, so that `contains` and `empty` speak only of running
// ones.
const auto& Running() {
  auto& claims = Service<RunningClaims>().byId;
  std::erase_if(claims, [](const auto& claim) { return claim.second.expired(); });
  return claims;
}

int LostAnswers() { return IsValid() ? GetMetagameHandlerClient().LostAnswers() : 0; }

}  // namespace

bool& HoldsErrorsBack() { return PerWorld<HoldsErrorsBack>(); }

bool IsClaiming(const std::string& id) { return Running().contains(id); }

bool IsClaimingAnything() { return !Running().empty(); }

std::shared_ptr<ClaimLock> ClaimLock::Take(Component& owner, std::string id, Ref<Control> button,
                                           bool forbidDismiss) {
  if (id.empty()) id = TypeName(typeid(owner));
  if (IsClaiming(id)) return nullptr;
  auto lock = std::make_shared<ClaimLock>();
  Service<RunningClaims>().byId[id] = lock->_running = std::make_shared<const bool>();
  // A button that was already off is not taken over, so Release does not switch on what the window
  // had disabled itself.
  if (button && button->Interactable()) {
    lock->_button = button;
    button->SetInteractable(false);
  }
  if (auto* screens = forbidDismiss ? GameScreen::ScreenManager::Instance() : nullptr)
    lock->_guard = screens->ForbidDismiss(owner);
  lock->_lostAnswersBefore = LostAnswers();
  return lock;
}

// Runs at the end of a claim and again in the destructor. The button is forgotten the first time,
// so the second run cannot switch it on during a later claim.
void ClaimLock::Release() {
  _running.reset();
  _guard.Release();
  if (const Ref<Control> button = std::exchange(_button, nullptr)) button->SetInteractable(true);
}

bool ClaimLock::AnswerWasLost() const {
  return LostAnswers() != _lostAnswersBefore ||
         (IsValid() && !GetMetagameHandlerClient().IsConnected());
}

// The guard restores the earlier value even if `failed` throws.
void ClaimLock::Fail(const std::function<void()>& failed) const {
  const ScopeExit end(
      [before = std::exchange(HoldsErrorsBack(), AnswerWasLost())] { HoldsErrorsBack() = before; });
  failed();
}

void ClaimLock::SettleLostAnswer() const {
  if (AnswerWasLost()) ExpectMissedRewards();
  if (LostAnswers() != _lostAnswersBefore) ResyncServer();
}

}  // namespace App
