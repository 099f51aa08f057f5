/*
 * Shows one player's profile and carries out what the viewer may do about him. `Setup` comes
 * first: it stores the profile, which the other methods then read, and fills the parts, the
 * buttons and the tanks. Kicking, promoting, demoting and inviting all go through `AskClan`, which
 * sends the request for the viewer's clan, closes the window on success and prompts on refusal.
 * The buttons are worked out again when the viewer's clan data changes.
 */
#include "social/profiles/user_profile_window.h"

#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/tank_list_item.h"
#include "profile/local_profile.h"
#include "social/chat/chat_entry.h"
#include "social/chat/report_abuse_window.h"
#include "social/clans/social_window.h"
#include "social/profiles/clan_rights.h"
#include "social/profiles/profile_entries.h"
#include "social/profiles/profile_parts.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UserProfileWindow);

// One item for each tank a player can equip; `Setup` relies on this size and not on the number of
// tanks he has.
void UserProfileWindow::Defaults() { tankLists.resize(User::Profile::EquippedTanksCount); }

void UserProfileWindow::Wire(Wiring& w) {
  w.Click(_kickOut, &UserProfileWindow::KickPlayer);
  w.Click(_promote, &UserProfileWindow::PromotePlayer);
  w.Click(_demote, &UserProfileWindow::DemotePlayer);
  w.Click(_invite, &UserProfileWindow::InvitePlayer);
  w.Click(_viewClan, &UserProfileWindow::ShowLegionWindow);
  w.Click(_reportButton, &UserProfileWindow::ReportPlayer);
}

void UserProfileWindow::OnCreated() {
  Window::OnCreated();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // The buttons depend on the ranks of both players in the clan, which may change while the
    // window is open.
    profile.ClanUpdated.Bind(this, [this] {
      // Before the first `Setup` there is no profile to compare with. A hidden window can skip
      // this, because `Setup` sets the buttons anyway.
      if (ActiveInHierarchy() && _userProfile) SetButtons();
    });
  });
}

// False as long as no profile has been set.
bool UserProfileWindow::IsOwn() const {
  return _userProfile && _userProfile->PublicId() == App::UserProfile().PublicId();
}

void UserProfileWindow::Setup(std::shared_ptr<const User::Profile> userProfile) {
  // Stored before anything else, since `SetClan`, `SetButtons` and `IsOwn` read the member and not
  // a parameter.
  _userProfile = std::move(userProfile);
  const User::Profile& profile = *_userProfile;
  _figure->Show(profile);
  _figure->ShowGlobalRank(profile, false);
  _medals->Show(profile);
  _statistics->Show(profile.Stats());
  SetFlag(profile.CountryFlag());
  _league->Show(profile);
  SetClan();
  SetButtons();
  // Each `Setup` restores the default, so `SetReportMessage` has to be called after it to have an
  // effect.
  _messageToReport = ReportAbuseWindow::PlayerReportMessage;
  if (_reportButton) _reportButton->SetActive(!IsOwn());

  const auto& tanks = profile.EquippedTanks();
  for (size_t slot = 0; slot < tankLists.size(); ++slot) {
    tankLists[slot]->SetTankIndex(static_cast<int>(slot));
    // Slots beyond the player's tanks are given null, which also replaces the tank of the profile
    // shown before.
    tankLists[slot]->SetTankTumbInfo(slot < tanks.size() ? tanks[slot] : nullptr, IsOwn());
  }
}

void UserProfileWindow::SetFlag(Def<FlagData> flagData) {
  _currentFlag = std::move(flagData);
  _figure->SetFlag(_currentFlag);
}

void UserProfileWindow::SetClan() { _clan->Show(*_userProfile, IsOwn()); }

void UserProfileWindow::SetButtons() {
  // The rights follow from both players: the viewer comes first, the one looked at second.
  const ClanRights rights = ClanRights::Of(App::UserProfile(), *_userProfile);
  for (const auto& [button, shown] :
       {std::pair(_kickOut, rights.kick),
        {_promote, rights.promote},
        {_demote, rights.demote},
        {_invite, rights.invite},
        {_viewClan, rights.viewClan && SocialWindow::IsAvailable()}}) {
    // The window may lack some of these buttons. On the player's own profile all of them are
    // hidden, whatever the rights say.
    if (button) button->SetActive(shown && !IsOwn());
  }
}

void UserProfileWindow::AskClan(
    Button& button, std::function<TaskPtr<bool>(UniqueId clan, UniqueId player)> request,
    std::function<void()> granted) {
  const User::LocalProfile& viewer = App::UserProfile();
  // The viewer may have lost his clan since the buttons were set, and the request below needs its
  // id.
  if (!viewer.HasClan()) return;
  // The ids of the clan and the player are copied when the button is pressed, so a later `Setup`
  // can't turn the request on somebody else. The viewer's clan is refreshed after a refusal as
  // well as after a success.
  App::Claim<bool>(
      this, {.id = "clan rights",
             .button = &button,
             .request = [request, clan = viewer.PlayerClan()->Clan->publicId,
                         player = _userProfile->PublicId()] { return request(clan, player); },
             .pay = [](bool) { App::UpdatePlayerClan(); },
             .reveal =
                 [this, granted](bool) {
                   // The window is closed first, so whatever `granted` shows or raises comes after
                   // it.
                   App::ScreenManager()->Close(this);
                   if (granted) granted();
                 },
             .failed =
                 [] {
                   App::GameEventsController().PlainTextPrompt(
                       LocalizationKey("clans.refused").GetLocalized());
                   App::UpdatePlayerClan();
                 }});
}

void UserProfileWindow::KickPlayer() {
  ui::Sounds().PlaySideBarButtons();
  const auto kick = [window = Ref(this), player = _userProfile->PublicId()] {
    // The question stays open for as long as the viewer likes. By the time he answers, the window
    // may be gone or may show another player, who must not be kicked in place of the first.
    if (!window || window->_userProfile->PublicId() != player) return;
    window->AskClan(*window->_kickOut, App::KickMember,
                    [window, player] { window->KickPlayerAction.Raise(player); });
  };
  PopUp::Build()
      .WithNoYes(LocalizationKey("profile.kick"), _kickPlayerMessageKey, kick)
      .Destructive()
      .Show();
}

void UserProfileWindow::ChangeLevel(bool promote) {
  ui::Sounds().PlaySideBarButtons();
  // One request serves both directions, so `promote` is bound here to leave the two ids that
  // `AskClan` passes.
  AskClan(promote ? *_promote : *_demote, [promote](UniqueId clan, UniqueId player) {
    return App::PromoteOrDemoteMember(clan, player, promote);
  });
}

void UserProfileWindow::InvitePlayer() {
  ui::Sounds().PlaySideBarButtons();
  AskClan(*_invite, App::InviteForMembership, [] {
    App::GameEventsController().PlainTextPrompt(LocalizationKey("team.sent").GetLocalized());
  });
}

void UserProfileWindow::ReportPlayer() {
  App::OpenReportWindow(_userProfile->PublicId(), _messageToReport, _userProfile->Nickname());
}

void UserProfileWindow::ShowLegionWindow() {
  if (!_userProfile->HasClan()) return;
  // The id is copied before the window closes, so the next step needs nothing from the window.
  const UniqueId clan = _userProfile->PlayerClan()->Clan->publicId;
  App::ScreenManager()->Close(this);
  App::ShowClanOf(clan);
}
