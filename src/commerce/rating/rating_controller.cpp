/*
 * Queues the rating popup at low priority and, once it is on screen, waits for it to close and
 * passes its result to the callback.
 */
#include "commerce/rating/rating_controller.h"

#include "app/services.h"
#include "commerce/rating/app_rater.h"
#include "commerce/rating/rating_pop_up_screen.h"
#include "core/analytics/events/progression.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(RatingController);

void RatingController::AskForReview(bool hardMessage, std::function<void(bool)> answered) {
  const auto popup = ui::Get<RatingPopUpScreen>();
  popup->Init(hardMessage);
  App::ScreenManager()->EnqueueWindow(popup, GameScreen::WindowPriority::Low,
                                      [this, answered = std::move(answered)](auto&) {
                                        Analytics::ShowReviewPopup();
                                        // Done here and not when queuing, so a prompt that never
                                        // reaches the screen stays due.
                                        AppRater::ForgetUnlockedPrompt();
                                        Start(AwaitAnswer(answered));
                                      });
}

Routine RatingController::AwaitAnswer(std::function<void(bool)> answered) {
  const auto popup = ui::Get<RatingPopUpScreen>();
  while (popup->ActiveInHierarchy()) co_await NextFrame{};
  // Read only after the popup has gone, because the result may change until then.
  answered(popup->Result());
}
