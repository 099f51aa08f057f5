/*
 * Runs the rating popup in up to two steps. Init must come before each showing, as it resets the
 * reused popup to its first panel. The player picks stars and presses OK: five set the result to
 * true and close the popup, fewer open a panel for a comment, which is sent together with the
 * stars. Whoever opened the popup reads the result after it has closed. Show and Dismiss build and
 * remove the cells of the reward.
 */
#include "commerce/rating/rating_pop_up_screen.h"

#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/progression.h"
#include "core/utils/scene_objects.h"
#include "data/activity/activity.h"
#include "engine/canvas/controls/input_field.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RatingPopUpScreen);

void RatingPopUpScreen::Wire(Wiring& w) {
  // The buttons count from 0 and the ratings from 1, so the third button gives three stars.
  for (int i = 0; i < kStars; ++i) w.Click(_starButtons[i], [this, i] { ChooseRating(i + 1); });
  w.Click(_okButton, &RatingPopUpScreen::PressedOk);
  w.Click(_sendButton, &RatingPopUpScreen::PressedSend);
  w.Control("Later", &RatingPopUpScreen::DontShowRating);
}

void RatingPopUpScreen::Init(bool hardMessage) {
  _message->SetText((hardMessage ? _hardMessageKey : _softMessageKey).GetLocalized());
  _firstPanel->SetActive(true);
  _secondPanel->SetActive(false);
  _okButton->SetActive(true);
  _sendButton->SetActive(false);
  _inputField->SetText("");
  _result = false;
  EnableButtons(false);
  // Also enables the OK button again, so the popup opens with all five stars lit and ready to
  // confirm.
  ChooseRating(kStars);
}

void RatingPopUpScreen::ChooseRating(int stars) {
  _nStars = stars;
  // A rating of 3 lights the stars 0 to 2 and greys out 3 and 4.
  for (int i = 0; i < kStars; ++i)
    _stars[i]->SetColor(i < stars ? Color::White() : ui::Theme::kSteel);
  EnableButtons(true);
}

void RatingPopUpScreen::EnableButtons(bool enable) { _okButton->SetInteractable(enable); }

void RatingPopUpScreen::PressedOk() {
  ui::Sounds().PlaySideBarButtons();
  _result = _nStars == kStars;
  if (_result) return Close();
  // The popup stays open with the result already false, so leaving the comment panel without
  // sending still counts as declined.
  _firstPanel->SetActive(false);
  _secondPanel->SetActive(true);
  _okButton->SetActive(false);
  _sendButton->SetActive(true);
}

void RatingPopUpScreen::PressedSend() {
  std::string comment;
  for (const char letter : _inputField->GetText()) {
    // Only letters, digits, spaces and hyphens are kept: "Too slow, really!" is sent as "Too slow
    // really". The cast is needed because isalnum is undefined for negative values of char.
    if (std::isalnum(static_cast<unsigned char>(letter)) || letter == ' ' || letter == '-')
      comment += letter;
  }
  // The number of stars is sent even if the comment is empty.
  Analytics::ReviewComment(comment, _nStars);
  Close();
}

void RatingPopUpScreen::DontShowRating() {
  _result = false;
  Close();
}

void RatingPopUpScreen::ShowClaimTip() {
  App::GameEventsController().UnlockTankSlot(LocalizationKey("rating.thanks").GetLocalized());
}

void RatingPopUpScreen::Close() {
  // There may be no screen manager; then nothing is closed.
  if (auto* screens = App::ScreenManager()) screens->Close(this);
}

void RatingPopUpScreen::Show() {
  Window::Show();
  const auto& reward = User::Activity::Current().PraiseReview;
  // The reward is paid only once, but the player may be asked for a rating again when he runs out
  // of energy.
  const auto entries = reward && !App::UserProfile().Praise()
                           ? PassportUtil::GetList(*reward, false)
                           : std::vector<PassportUtil::RewardEntry>();
  // Without a reward, or once it has been paid, the list is empty and the whole panel is hidden.
  _rewardsPanel->SetActive(!entries.empty());
  for (const PassportUtil::RewardEntry& entry : entries) {
    _rewardsList.emplace_back(&Utils::InstantiateListItem(*_cellView, *_rewards));
    _rewardsList.back()->Setup(entry);
  }
}

void RatingPopUpScreen::Dismiss() {
  Window::Dismiss();
  // Show only appends cells, so without this clean-up the next showing would list the rewards
  // twice.
  for (const auto& cell : _rewardsList) cell->Object().Destroy();
  _rewardsList.clear();
}
