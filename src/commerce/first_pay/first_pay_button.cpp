// The right panel's button for the offer of a first purchase.
#include "app/requests/purchases.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/first_pay/first_pay_window.h"
#include "commerce/offers/personal/first_purchase.h"
#include "commerce/offers/personal/first_purchase_claim.h"
#include "core/tasks/task.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/home/first_pay_conditions.h"
#include "garage/right_panel/garage_right_panel.h"
#include "metagame/records/user/user_state.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

// Before a payment the button counts down the offer; after it, the time to the next day's reward.
// Update draws the button from the profile, and Refresh also asks the server to start an offer
// that has not begun.
class FirstPayButton final : public RightBarButton {
  void Wire(Wiring& w) override { w.OwnClick(&FirstPayButton::GoToFirstPayWindow); }
  // A change of the rewards only redraws the button; it does not ask the server to start the
  // offer.
  void OnCreated() override { App::FirstPayRewardsChanged().Bind(this, &FirstPayButton::Update); }
  // Also starts the offer for a player who has fought enough.
  void Refresh() override;
  void OnPanelShown() override { ShowFirstWindow(); }
  void OnBackAtHome() override {
    // Comes first, so that ShowFirstWindow tests a CanShow that is up to date.
    Refresh();
    ShowFirstWindow();
  }
  bool HasNews() override { return CanShow() && FirstPayWindow::IsNew(); }
  bool HasReward() override { return CanShow() && FirstPayWindow::HasFreeReward(); }

  void Update();
  // Once a day the window comes by itself, with the offer or with a gift that is due.
  void ShowFirstWindow();
  void GoToFirstPayWindow();

  // True while the request to start the offer is under way, so that another Refresh does not send
  // a second one.
  bool _asking = false;

  Ref<ui::TimerChip> _newFirstPayEndTimeText;
  Ref<Text> _canReceive;
  Ref<SceneObject> _alert;
  FIELDS_AND(RightBarButton, _newFirstPayEndTimeText, _canReceive, _alert)
};

REGISTER_COMPONENT(FirstPayButton);
RIGHT_BAR_BUTTON(NewFirstPay, FirstPayButton);

// Draws what is known first, then asks the server only if no request is running, the connection is
// up, enough battles are fought, the offer has no trigger time yet and there are rewards to give.
void FirstPayButton::Refresh() {
  Update();
  const auto& offer = App::UserProfile().firstPackRecharge();
  if (_asking || !App::IsMetagameConnected() || !App::NewFirstNeedBattlesUnlock() ||
      (offer && offer->tirggerTime.IsSet()) || App::NewFirstRewards().empty())
    return;
  _asking = true;
  // Remembered so that the answer can be matched with the profile that asked.
  const Ref profile = &App::UserProfile();
  App::GetMetagameHandlerClient().ActiveNewFirstPay()->OnFinished(
      this, [this, profile](auto& answer) {
        // Cleared before the early return, so that after a failure the next Refresh can ask again.
        _asking = false;
        const auto started = answer.ResultOr(nullptr);
        // A failed answer is dropped, and so is one that arrives after the current profile has
        // changed.
        if (!started || profile.Get() != &App::UserProfile()) return;
        profile->firstPackRecharge() = *started;
        Update();
      });
}

void FirstPayButton::Update() {
  SetCanShow(App::CanShowFirstPayWindow());
  if (!CanShow()) return;
  // A reward that is ready replaces the timer: the chip is hidden and no countdown is started.
  const bool ready = FirstPayWindow::HasFreeReward();
  _alert->SetActive(ready || FirstPayWindow::IsNew());
  _canReceive->SetActive(ready);
  _newFirstPayEndTimeText->SetActive(!ready);
  if (ready) return;
  // For a paying player the index is one more than the number of claimed days. With one day
  // claimed it is 2, so the timer runs to StartOf(1), the next midnight reward. The lower bound of
  // 1 keeps the timer off day 0, which is open from the start.
  const DateTime end =
      App::isPaying() ? FirstPayItem::StartOf(std::max(FirstPayWindow::GetCurrnetDayIndex() - 1, 1))
                      : App::UserProfile().firstPackRecharge()->tirggerTime.AddDays(
                            App::NewFirstDurationHours());
  _newFirstPayEndTimeText->CountTo(end, {.ended = [this] { Update(); }});
}

void FirstPayButton::ShowFirstWindow() {
  // A player who has paid also needs a reward that is ready, while for the others the second
  // condition alone decides.
  const bool due = App::isPaying()
                       ? FirstPayWindow::HasFreeReward() && App::ShowFirstPayCondition1()
                       : App::ShowFirstPayCondition2();
  if (!CanShow() || !due) return;
  // The day is marked in the callback handed to the queue, not at the moment the window is queued.
  App::ScreenManager()->EnqueueScreen(Screens::FirstPay, GameScreen::WindowPriority::High,
                                      [](GameScreen::UIScreen&) { App::SetDayDateCondition(); });
}

void FirstPayButton::GoToFirstPayWindow() {
  ui::Sounds().PlayPopUpOpen();
  App::ScreenManager()->ShowScreen(Screens::FirstPay);
  Update();
}
