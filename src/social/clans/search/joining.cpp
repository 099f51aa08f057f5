// How a player gets into the clan that the search shows.
#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "core/analytics/events/commerce/milestones.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/missions/new_mission_data.h"
#include "engine/canvas/controls/button.h"
#include "events/missions/missions_manager.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/clans/clan_recruit.h"
#include "social/clans/search/legion_search_popup.h"

void LegionSearchPopup::JoinLegion() {
  if (_clan) Apply();
}

// The button comes back after every failure, so that the player can try again.
void LegionSearchPopup::Apply() {
  // The request and the callbacks share this record, so the answer still concerns the clan that
  // was applied to, even if the player has selected another one in the meantime.
  const std::shared_ptr<PlayerClan> clan = _clan;
  // Read once before the request, so that what the request says and what is paid out afterwards
  // agree.
  const bool recruit = App::JoinClanHasReward();
  App::Claim<bool>(
      this,
      {.id = "join a clan",
       .button = _joinBtn,
       .request = [clan, recruit] { return App::ApplyForMembership(clan->publicId, recruit); },
       .pay =
           [recruit](bool) {
             if (recruit) App::TakeRecruitmentReward();
           },
       .reveal = [this, clan, recruit](bool) { OnApplied(*clan, recruit); },
       .failed =
           [this] {
             App::GameEventsController().UnlockTankSlot(
                 _waitTimeKey.GetLocalized(App::Clan().CooldownAfterDelete()));
             ShowAgain();  // The clan may be full or closed.
           }});
}

void LegionSearchPopup::OnApplied(const PlayerClan& clan, bool recruit) {
  // A successful request means membership where the clan's type has `autoJoin`. For other types it
  // has merely filed an application, so the button gives way to the pending message and none of
  // the steps for a new member run.
  if (!App::Clan().GetType(clan.clanType).autoJoin) {
    _joinBtn->SetActive(false);
    _joinResponsePendingMessage->SetActive(true);
    return App::UpdatePlayerClan();  // Loads the new application.
  }
  Analytics::SendJoinGuildThinkingLogEvent(0, clan.publicId.ToString(), clan.name, "");
  Analytics::UserJoinClanLogEvent();
  App::MissionsManager().UpDateNewMissionProgress(NewMissionType::NEWADDCLAN, 0);
  App::LoadNewClan(clan.publicId);
  // The answer can arrive after the window was closed. The clan is loaded all the same, but its
  // page isn't forced on the player.
  if (Active()) App::OpenNewClan();
}

// Removes the invitation at once, because the clan's record is updated later, and the player could
// answer it twice.
void LegionSearchPopup::TakeBackInvitation(PlayerClan& clan) {
  std::erase_if(clan.pendingInvites, [](const PlayerClan::MembershipsMember& invited) {
    return invited.publicId == App::UserProfile().PublicId();
  });
  // While the answer was on its way, the player may have selected another clan, or this one may
  // have been loaded again as a new object. The panel is then left alone, and `ShowAgain` loads
  // whatever is selected now.
  if (_clan.get() == &clan) ShowWaysIn(clan);
  ShowAgain();
}

void LegionSearchPopup::AnswerInvitation(bool accept) {
  if (!_clan) return;
  const std::shared_ptr<PlayerClan> clan = _clan;
  App::Claim<bool>(
      this,
      {.id = "answer a clan",
       .button = accept ? _acceptBtn : _declineBtn,
       .request = [clan, accept] { return App::AnswerClanInvitation(clan->publicId, accept); },
       .reveal =
           [this, clan, accept](bool) {
             if (!accept) {
               App::UpdatePlayerClan();
               return TakeBackInvitation(*clan);
             }
             App::LoadNewClan(clan->publicId);
             if (Active()) App::OpenNewClan();
           },
       .failed =
           [this] {
             App::GameEventsController().PlainTextPrompt(
                 LocalizationKey("clans.join.failed").GetLocalized());
             // The invitation may no longer stand, so the player's own record and the clan's are
             // both loaded again.
             App::UpdatePlayerClan();
             ShowAgain();
           }});
}
