/*
 * Lets a clan sign up for the next war or withdraw from it. Show and the events bound in OnCreated
 * run Setup, which redraws the popup from the stored state and enables the button only while the
 * sign-up is open. A tap goes to PressedJoin, which checks the member's level and asks before a
 * withdrawal, and from there to Participate, which sends the request and stores the server's
 * answer.
 */
#include "social/clans/war/clan_war_join_popup.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/requests/clans.h"
#include "app/session.h"
#include "core/analytics/events/clans.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/chat/messages_controller.h"
#include "social/clans/badges/clan_badge.h"
#include "social/clans/clan_state.h"
#include "social/clans/page/clan_pages.h"
#include "social/clans/war/rewards/clan_war_chest_details.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/theme.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanWarJoinPopUp);

namespace {

// A member of level 4 or above may decide for the clan; one of level 3 is refused.
constexpr int kLevelToSignUp = 4;

// Dereferences PlayerClan(), so the player must have a clan. Setup and PressedJoin test HasClan()
// before they get here.
bool MayDecide() {
  const User::LocalProfile& player = App::UserProfile();
  return player.PlayerClan()->GetPlayerLevel(player.PublicId()) >= kLevelToSignUp;
}

// The window is looked up when it is asked for, because this constant is built at program start,
// before the popup exists.
const ClanPage kSignUpPage({.tab = SocialTab::CampaignParticipation,
                            .window = [] { return ui::Get<ClanWarJoinPopUp>(); }});

}  // namespace

void ClanWarJoinPopUp::Wire(Wiring& w) {
  w.Click(_joinButton, &ClanWarJoinPopUp::PressedJoin);
  w.StartsHidden(_insufficientRank);
}

void ClanWarJoinPopUp::OnCreated() {
  Window::OnCreated();
  App::ClanWarParticipationUpdated().Bind(this, &ClanWarJoinPopUp::Setup);
  App::ClanWarUpdated().Bind(this, &ClanWarJoinPopUp::Setup);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &ClanWarJoinPopUp::Setup);
  });
}

void ClanWarJoinPopUp::Show() {
  Window::Show();
  // A fade that was cut short by closing could have left the label visible.
  _insufficientRank->SetActive(false);
  Setup();
}

void ClanWarJoinPopUp::Setup() {
  if (!App::UserProfile().HasClan()) return;
  const PlayerClan& clan = *App::UserProfile().PlayerClan()->Clan;
  _clanBadge->Setup(clan.badgeInfo.value_or(ClanBadgeInfo()));
  _clanName->SetText(clan.name);
  const auto& date = App::ClanWarDate();
  // StartCountdown stands last, so no countdown starts on other days or without a date. Its result
  // counts as well: if it is false, the button is disabled and the time stays blank.
  const bool isOpen = date && date->isWarDefinitionDay && date->nextClanWarStartingDate &&
                      ui::StartCountdown(_remainingTime, *date->nextClanWarStartingDate,
                                         {.ended = [this] { Leave(); }});
  if (!isOpen) _remainingTime->SetText("");
  SetParticipationState(App::ClanWarParticipation());
  _joinButton->SetInteractable(isOpen);
  _leavePenalty->SetText(_leavePenaltyKey.GetLocalized(App::ClanWarData().LeavePenalty()));

  const auto& tiers = App::ClanWarData().ChestRewards();
  // Without tiers the chests stay as they are. Otherwise the last tier of the list is shown.
  if (tiers.empty()) return;
  _bigChest->Setup(App::Chests().Get(tiers.back().bigChestId), tiers.back().level);
  _smallChest->Setup(App::Chests().Get(tiers.back().smallChestId), tiers.back().level);
}

// Closes the page when the time for signing up is over.
void ClanWarJoinPopUp::Leave() {
  _remainingTime->SetText("");
  const auto page = ui::Get<SocialWindow>();
  // The player may have gone to another tab in the meantime, and is then left there.
  if (page->CurrTab() == SocialTab::CampaignParticipation) page->SetActiveTab(SocialTab::Campaign);
}

void ClanWarJoinPopUp::SetParticipationState(bool participate) {
  // Warns of the penalty before the clan signs up. Once it has, the amount appears in the question
  // that PressedJoin asks.
  _leavePenalty->SetActive(!participate);
  using enum ui::Theme::ButtonStyle;
  // Members without the right to decide can also tap the button, and are then told who may decide.
  ui::Theme::Apply(*_joinButton, !MayDecide() ? Secondary : participate ? Danger : Primary);
  _joinText->SetColor(MayDecide() ? Color::White() : ui::Theme::kFaint);
  // The text names what a tap does, not the current state, so a clan that takes part gets
  // _disabledJoinKey.
  _joinText->SetText((participate ? _disabledJoinKey : _enabledJoinKey).GetLocalized());
  _registered->SetActive(participate);
  _notRegistered->SetActive(!participate);
}

void ClanWarJoinPopUp::PressedJoin() {
  ui::Sounds().PlaySideBarButtons();
  if (!App::UserProfile().HasClan()) return;
  if (!MayDecide()) return ShowInsufficientRankLabel();
  // Signing up goes straight to the request; only a withdrawal goes on to the question below.
  if (!App::ClanWarParticipation()) return Participate(true);
  // Leaving the war costs medals, and the same button is used to join it. So the player is asked
  // first.
  PopUp::Build()
      .WithNoYes(_disabledJoinKey,
                 _leaveQuestionKey.GetLocalized(App::ClanWarData().LeavePenalty()),
                 [self = Ref(this)] {
                   // The question can outlive this popup, so the reference is tested before it is
                   // used.
                   if (self) self->Participate(false);
                 })
      .Destructive()
      .Show();
}

void ClanWarJoinPopUp::Participate(bool participates) {
  using Answer = std::shared_ptr<HandlerResponses::Clans::SetClanWarParticipation>;
  // The player may have left the clan while the question was open.
  if (!App::UserProfile().HasClan()) return;
  const UniqueId clan = App::UserProfile().PlayerClan()->Clan->publicId;
  App::Claim<Answer>(
      this,
      {.id = "sign up for the clan war",
       .button = _joinButton,
       .request = [clan, participates] { return App::SetClanWarParticipation(clan, participates); },
       .pay =
           [](const Answer& answer) {
             // The server's answer is reported and stored, not the value that was asked for.
             Analytics::SetClanWarParticipation(answer->participating);
             App::SetClanWarParticipation(answer->participating);
             // The chat message is an extra: without a MessagesController it is skipped, and the
             // new state is stored all the same.
             if (auto* chat = App::Find<MessagesController>())
               chat->SendClanWarStateUpdateMessage(answer->participating);
           },
       .failed =
           [this] {
             Log::Error("Set Clan war participation failed");
             App::GameEventsController().PlainTextPrompt(_failedKey.GetLocalized());
             // The failed request stored nothing, so this draws the participation that is still on
             // record.
             Setup();
           }});
}

void ClanWarJoinPopUp::ShowInsufficientRankLabel() {
  // Further taps during the fade are ignored, so that it runs to its end instead of starting over.
  if (!_animatingRankLabel.IsRunning()) _animatingRankLabel = Start(FadeRankLabel());
}

Routine ClanWarJoinPopUp::FadeRankLabel() {
  constexpr float kIn = 0.2f, kHold = 1.5f, kOut = 0.5f;
  _insufficientRank->SetActive(true);
  // The lower of the two ramps counts, cut off at 1. Over the 2.2 seconds the alpha is 0.5 at 0.1,
  // stays at 1 from 0.2 to 1.7 and is back at 0.5 at 1.95.
  for (float elapsed = 0; elapsed < kIn + kHold + kOut; elapsed += Time::DeltaTime()) {
    _insufficientRank->SetAlpha(
        Clamp01(std::min(elapsed / kIn, (kIn + kHold + kOut - elapsed) / kOut)));
    co_await EndOfFrame{};
  }
  _insufficientRank->SetActive(false);
}
