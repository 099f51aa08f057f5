/*
 * Runs the offer of a reward for visiting the social page. Show resets the window and lists the
 * rewards, the link button opens the page, and the collect button replaces it after a short wait.
 * Collecting marks the profile first, then sends the claim, and takes the mark back if the claim
 * fails. The rows are read from the profile's reward, while the headline and the payment use the
 * current activity.
 */
#include "events/social_follow/follow_fackbook_popup.h"

#include "app/links.h"
#include "app/menus/claim.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/progression.h"
#include "data/activity/activity.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/rewards/cells/reward_item_base.h"
#include "garage/rewards/claims/reward_display.h"
#include "garage/rewards/items/reward_looks.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(FollowFackbookPopup);

namespace {

constexpr float kCollectDelay = 2;

// Gives an empty list when the profile has no reward, and leaves out ids that the catalogue
// doesn't hold. SetupRewards then hides the rows that aren't needed.
std::vector<RewardItemData> FollowRewards() {
  const auto& reward = User::Profile::Data().ConcernFbReward();
  std::vector<RewardItemData> rows;
  if (!reward) return rows;
  // Currency has no catalogue entry to point to, hence the null data; the amount sits in the row
  // itself.
  if (reward->hardCurrency > 0)
    rows.emplace_back(nullptr, ItemType::HardCurrency, reward->hardCurrency);
  for (const UniqueId id : reward->patterns) {
    if (const auto pattern = Catalogue::Current().tankPatterns.Get(id))
      rows.emplace_back(pattern, ItemType::Painting, 1);
  }
  for (const UniqueId id : reward->unlimitedEnergiess) {
    if (const auto pass = Catalogue::Current().unlimitedEnergyPacks.Get(id))
      rows.emplace_back(pass, ItemType::Fuel_Infinite, 1);
  }
  return rows;
}

// The garage panel shows this state too, so it is told of each change. When the panel isn't found,
// only the profile changes.
void SetFollowed(bool followed) {
  App::UserProfile().SetConcernFb(followed);
  if (const auto panel = ui::Find<GarageLeftPanel>()) panel->CollectFackBookRewardState();
}

}  // namespace

void FollowFackbookPopup::Wire(Wiring& w) {
  w.Click(_goFackBookButton, &FollowFackbookPopup::GoToFackBookClick);
  w.Click(_collectRewardButton, &FollowFackbookPopup::CollectClick);
}

void FollowFackbookPopup::Close() {
  if (auto* screens = App::ScreenManager()) screens->Close(this);
}

void FollowFackbookPopup::Show() {
  Window::Show();
  const User::LocalProfile& player = App::UserProfile();
  Entered();
  // A wait left over from an earlier visit would otherwise end during this one and bring up the
  // collect button beside the link button.
  CancelInvoke("ShowCollect");
  _goFackBookButton->SetActive(!player.ConcernFb());
  _collectRewardButton->SetActive(false);
  _waiting->SetActive(false);
  // End dates before the Unix epoch are raised to it. The window closes itself when the countdown
  // ends.
  _continuedTimeText->CountTo(std::max(player.ConcernFbRewardEndDate(), DateTime::UnixEpoch()),
                              {.ended = [this] { Close(); }});
  SetupRewards();

  const auto& annex = User::Activity::Current().ConcernFbReward;
  const auto entries =
      annex ? Rewards::EntriesOf(*annex) : std::vector<PassportUtil::RewardEntry>();
  // The headline is the first entry with a positive amount: for amounts 0, 3 and 5 it is the one
  // with 3.
  const auto first = std::ranges::find_if(entries, [](const auto& one) { return one.amount > 0; });
  _rewardNumberText->SetText("");
  // The number was cleared just above, so an annex with nothing to show leaves no text from an
  // earlier visit.
  if (first == entries.end()) return;
  const RewardItemData headline = Rewards::ItemOf(*first);
  _rewardIcon->SetSprite(Rewards::PictureOf(headline));
  _rewardNumberText->SetText(Format("{0} x {1}", Rewards::TitleOf(headline), first->amount));
}

void FollowFackbookPopup::SetupRewards() {
  const std::vector<RewardItemData> rewards = FollowRewards();
  // Rows are reused between visits and only ever added; those beyond the current rewards are
  // switched off below.
  while (_rows.size() < rewards.size())
    _rows.emplace_back(&Instantiate(*_rewardItem, _rewardItemParent.Get()));
  for (size_t i = 0; i < _rows.size(); ++i) {
    _rows[i]->SetActive(i < rewards.size());
    if (i < rewards.size()) _rows[i]->Setup(rewards[i]);
  }
}

void FollowFackbookPopup::GoToFackBookClick() {
  App::OpenLink("facebook");
  _goFackBookButton->SetActive(false);
  _waiting->SetActive(true);
  // The name has to match the one that Show cancels.
  Invoke("ShowCollect", kCollectDelay, [this] {
    _waiting->SetActive(false);
    _collectRewardButton->SetActive(true);
  });
  Analytics::SendGoFbThinkingLogEvent();
}

void FollowFackbookPopup::CollectClick() {
  // A player who is already marked sends no request; the tap only closes the window.
  if (App::UserProfile().ConcernFb()) return Close();
  // Set before the request goes out, so that a second tap while it runs ends at the check above.
  SetFollowed(true);
  App::Claim<bool>(
      this, {.request = [] { return App::GetMetagameHandlerClient().GiveFackBookChest(); },
             .pay =
                 [tip = _collectTipKey](bool) {
                   // The callback holds its own copy of the tip and uses no member of the window,
                   // which is told to close as soon as the claim has started.
                   SetFollowed(true);
                   if (const auto& reward = User::Activity::Current().ConcernFbReward)
                     App::ClaimEmailAnnexRewards(*reward);
                   App::GameEventsController().UnlockTankSlot(tip.GetLocalized());
                 },
             // The server may have paid although its answer was lost, and only its record tells.
             .failed =
                 [] {
                   SetFollowed(false);
                   App::ResyncServer();
                 }});
  Close();
}
