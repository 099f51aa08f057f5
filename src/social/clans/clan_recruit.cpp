/*
 * Suggests a clan to a player who has none, and handles the reward for joining one. When the
 * garage loads after a battle, `ClanRecruiter` asks the server at most once a day and keeps the
 * first clan of the answer in `Suggestion()`, from which the popup is filled later. An answer with
 * a clan also closes the gate "RecruitClansHasResultKey", and the reward is offered only while
 * that gate is closed. `TakeRecruitmentReward` marks the reward as claimed in the player's record,
 * which ends the offer.
 */
#include "social/clans/clan_recruit.h"

#include "app/catalogue.h"
#include "app/managers.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/per_world.h"
#include "app/requests/clans.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/clan_recruit_data.h"
#include "data/clans/player_clan_data.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/user/extend_record.h"
#include "profile/local_profile.h"
#include "social/clans/search/clan_recruit_popup.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"

namespace {

// Stored outside the menus, because the popup may have to wait until after the next battle.
std::optional<HandlerResponses::Clans::SuggestedClan>& Suggestion() {
  return App::PerWorld<Suggestion>();
}

}  // namespace

// Asks for the clan to suggest, when the menus have been loaded after a battle.
class ClanRecruiter final : public Component {
 private:
  void OnCreated() override {
    // A completed server sync drops both the suggestion and the request for a new one, so neither
    // outlives the data it was based on.
    App::ServerSyncDone().Bind(this, [] {
      Suggestion().reset();
      App::UpdateRecruitClanInfo() = false;
    });
    App::FollowProfile(this, [this](User::LocalProfile& profile) {
      profile.ClanChanged.Bind(this, &ClanRecruiter::OnClanChanged);
    });
    // The flag is tested before the daily gate, so loading the garage without a battle doesn't use
    // up the day's only pass. Past this line the flag is cleared even if the gate refuses.
    if (!App::ClanRecruitData().IsEnable() || !App::UpdateRecruitClanInfo()) return;
    if (App::Gate("RecruitClansRequestKey").PassOnceADay()) Start(Ask());
    App::UpdateRecruitClanInfo() = false;
  }

  // If the player has joined a clan, the suggestion is deleted and its queued popup is removed.
  void OnClanChanged() {
    // The event also matters only in one direction: while the player has no clan, the suggestion
    // stays.
    if (!App::UserProfile().HasClan()) return;
    Suggestion().reset();
    const Ref popup = ui::Find<ClanRecruitPopup>();
    // Only a popup that is still waiting in the queue is removed. One that is already active stays
    // open.
    if (popup && !popup->Active()) App::ScreenManager()->DequeueWindow(popup);
  }

  Routine Ask() {
    // The old suggestion goes before the request, so a failed or empty answer leaves none.
    Suggestion().reset();
    const auto answer = (co_await App::GetRecruitClans())->ResultOr(nullptr);
    if (!answer || answer->clans.empty()) co_return;
    // The suggestion is stored and the gate closed before the event, so listeners already find the
    // new clan and its reward.
    Suggestion() = answer->clans.front();
    App::Gate("RecruitClansHasResultKey").CloseForToday();
    App::RecruitClansUpdated().Raise();
  }
};

LIVES_WITH_GARAGE(ClanRecruiter);

namespace App {

bool& UpdateRecruitClanInfo() { return PerWorld<UpdateRecruitClanInfo>(); }
Event<>& RecruitClansUpdated() { return PerWorld<RecruitClansUpdated>(); }

const std::optional<HandlerResponses::Clans::SuggestedClan>& RecruitClan() { return Suggestion(); }

GameScreen::Window* ClanRecruitPopup() {
  // The player may have found a clan during the battle.
  if (!RecruitClan() || UserProfile().HasClan()) return nullptr;
  // Without the leading `::` the name would mean this function, not the window's class.
  const auto popup = ui::Get<::ClanRecruitPopup>();
  popup->Setup(*RecruitClan());
  return popup.Get();
}

bool JoinClanHasReward() {
  const auto* record = UserProfile().ExtendRecordData();
  // A closed gate means that a suggestion has arrived, so an open one means no reward.
  return ClanRecruitData().IsEnable() && record && !record->isClaimClanRecruit &&
         !Gate("RecruitClansHasResultKey").IsOpen();
}

std::optional<int> RecruitmentCoins() {
  const int coins = ClanRecruitData().Rewards().softCurrency;
  return JoinClanHasReward() && coins > 0 ? std::optional(coins) : std::nullopt;
}

void TakeRecruitmentReward() {
  auto* record = UserProfile().ExtendRecordData();
  // `std::exchange` sets the mark and returns its old value: the first call gets false and goes
  // on, the second gets true and stops. Without a record nothing is booked or shown.
  if (!record || std::exchange(record->isClaimClanRecruit, true)) return;
  ui::Get<ObtainItemPopupView>()->AddEmailAnnexMergeRewards(ClanRecruitData().Rewards());
}

TaskPtr<bool> AnswerClanInvitation(UniqueId clanId, bool accept) {
  // Only an acceptance that earns the reward takes the route with `recruit`, and books the reward
  // through the callback. Declining, or accepting without a reward due, uses the ordinary request.
  const TaskPtr<bool> request =
      accept && JoinClanHasReward()
          ? GetMetagameHandlerClient().CallOk(
                {.route = "metagame.clanHandler.approveOrDenyMembershipInvitation",
                 .keys = {{"clanId", clanId}, {"action", "approve"}, {"recruit", true}}},
                TakeRecruitmentReward)
          : ApproveOrDenyMembershipInvitation(clanId, accept);
  // The invitation is removed here, because the clan lists are updated later, and the player could
  // answer it twice.
  request->OnFinished(&GetInstance(), [clanId](const Framework::Task<bool>& answer) {
    const auto& clans = UserProfile().PlayerClan();
    // After a failed answer the invitation stays in the list, so the player can try again.
    if (!clans || !answer.ResultOr(false)) return;
    std::erase_if(clans->PendingInvites,
                  [clanId](const auto& invitation) { return invitation.publicId == clanId; });
    UserProfile().ClanUpdated.Raise();
  });
  return request;
}

void OpenNewClan() {
  const auto open = [] { ScreenManager()->ShowScreen(Screens::Social); };
  // If the reward is on screen, the social screen waits until it is closed. Otherwise it opens at
  // once.
  ObtainItemPopupView::IsOnScreen() ? ui::Get<ObtainItemPopupView>()->SetupCloseCallback(open)
                                    : open();
}

}  // namespace App
