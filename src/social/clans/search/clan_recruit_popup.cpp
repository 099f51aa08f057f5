/*
 * Suggests a clan to the player, who can join it, look at its details or decline after a warning.
 * Setup must come before Show, because it stores the clan whose place Show then loads. Join sends
 * the application through App::Claim, and a successful one ends with the popup closed and the new
 * clan loaded.
 */
#include "social/clans/search/clan_recruit_popup.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/requests/clans.h"
#include "app/requests/rankings.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/clans/clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/competition/rankings.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/search/legion_search_popup.h"
#include "social/clans/social_window.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanRecruitPopup);

void ClanRecruitPopup::Wire(Wiring& w) {
  w.Click(_joinBtn, &ClanRecruitPopup::Join);
  w.Click(_detailsBtn, &ClanRecruitPopup::ShowDetails);
  w.Click(_closeButton, &ClanRecruitPopup::Back);
}

void ClanRecruitPopup::Setup(const SuggestedClan& clanRecruit) {
  _clan = clanRecruit;
  _badge->Setup(clanRecruit.metadata.badgeInfo.value_or(ClanBadgeInfo()));
  _name->SetText(clanRecruit.name);
  // The dash stands until LoadPosition has found a place, and remains if the request fails or
  // gives none.
  _position->SetText("-");
  _members->SetText(Format("{0}/{1}", clanRecruit.membershipCount, App::Clan().MaxMembers()));
  const auto coins = App::RecruitmentCoins();
  // The hint about the reward is hidden when no amount of coins is available.
  _handTips->SetActive(coins.has_value());
  if (coins) _handTipsText->SetText(_handTipsKey.GetLocalized(Format("{0:N0}", *coins)));
}

void ClanRecruitPopup::Show() {
  Window::Show();
  // LoadPosition dereferences _clan, so it must not start without one.
  if (_clan) Start(LoadPosition());
}

Routine ClanRecruitPopup::LoadPosition() {
  const auto place =
      (co_await App::GetPlayerLegionInBestLegions(_clan->publicId))->ResultOr(nullptr);
  if (place) _position->SetText(Format("{0}", place->rank));
}

void ClanRecruitPopup::Join() {
  const User::LocalProfile& player = App::UserProfile();
  // The player's state may have changed since the suggestion. If he has a clan by now or cannot
  // join one, the button leads to the social screen and no application is sent.
  if (!_clan || !player.CanJoinClan() || player.HasClan()) {
    App::ScreenManager()->Close(this);
    App::ScreenManager()->ShowScreen(Screens::Social);
    return ui::Sounds().PlayBottomBarButtons();
  }
  App::Claim<bool>(
      this,
      {.id = "join a clan",
       .button = _joinBtn,
       .forbidDismiss = true,
       .request = [id = _clan->publicId] { return App::ApplyForMembership(id, true); },
       .pay = [](bool) { App::TakeRecruitmentReward(); },
       .reveal =
           [this](bool) {
             App::ScreenManager()->Close(this);
             App::LoadNewClan(_clan->publicId);
           },
       .failed =
           [this] { App::GameEventsController().PlainTextPrompt(_joinErrorKey.GetLocalized()); }});
}

void ClanRecruitPopup::TryClaimRewards() { App::TakeRecruitmentReward(); }

void ClanRecruitPopup::Back() {
  PopUp::Build()
      .WithOk(_warningTitleKey, _warningContentKey, _warningConfirmKey.GetLocalized(),
              [popup = Ref(this)] {
                if (popup) App::ScreenManager()->Close(popup.Get());
              })
      .Show();
}

void ClanRecruitPopup::ShowDetails() {
  App::ScreenManager()->Close(this);
  // The search is given the clan before its screen is shown. Without a clan the screen opens with
  // no search started here.
  if (_clan) ui::Get<LegionSearchPopup>()->SearchLegion(_clan->publicId);
  App::ScreenManager()->ShowScreen(Screens::LegionSearchScreen);
  ui::Sounds().PlayBottomBarButtons();
}
