// The squad: members of a clan who go into a battle together. The leader chooses its mode.
#include "app/requests/parties.h"
#include "app/services.h"
#include "app/session.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "engine/base/scope_exit.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "garage/level_select/level_list_window.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/level_select/squad_slot.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "garage/toasts/game_events_controller.h"
#include "match/captcha/bot_detector_controller.h"
#include "metagame/records/parties/friendly_party.h"
#include "profile/local_profile.h"
#include "social/chat/battle_invites_message_controller.h"
#include "social/chat/window/battle_message.h"
#include "social/clans/social_window.h"
#include "social/teams/lobby/leave_group.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

namespace {

constexpr size_t kFewestMembers = 2;

UniqueId ModeOf(const std::shared_ptr<PlayingMode>& mode) {
  return mode ? IdOf(mode->ModeData) : UniqueId();
}

}  // namespace

void LevelSelectController::WireSquads(Wiring& w) {
  using Self = LevelSelectController;
  w.Click(_createSquadButton, &Self::CreateSquad);
  w.Click(_leaveSquadBattleButton, &Self::LeaveParty);
  w.Click(_leaveAndGoBackButton, &Self::LeavePartyAndShowWarning);
  w.Control("FindClan", [] { App::ScreenManager()->ShowScreen(Screens::Social); });
  for (const auto& item : _squadItems) w.On(item->OnSelect, &Self::PartyItemSelectCallBack);
}

void LevelSelectController::FollowInvitations() {
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  _squadItems[0]->Setup(modes->GetModeItemData(ModeCardType::TeamDeathmacth_Individual));
  _squadItems[1]->Setup(modes->GetModeItemData(ModeCardType::Conquest_Individual));
  _invitations.Bind(_squadScroller, _squadCellView, &BattleMessage::SetUp);
  App::BattleInvites().UpdatePartyAction.Bind(this, &LevelSelectController::ShowInvitations);
  App::BattleInvites().AddOrRemovePartyAction.Bind(this, &LevelSelectController::ShowInvitations);
}

Routine LevelSelectController::UpdateSquads() {
  if (FillPartyInfo()) co_return;
  ShowInvitations();
  if (_canAutomaticallyJoin) {
    _canAutomaticallyJoin = false;
    co_await App::BattleInvites().AutomaticallyJoinExistentParty();
    _canAutomaticallyJoin = !FillPartyInfo();
  }
}

// False without a party.
bool LevelSelectController::FillPartyInfo() {
  const User::LocalProfile& player = App::UserProfile();
  const auto party = player.CurrentParty();
  const FriendlyBattleParty::PartyMember* own = player.CurrentPartyMembership();
  _partyPanel->SetActive(party != nullptr);
  _createSquadButton->SetActive(!party);
  _leaveSquadBattleButton->SetActive(own != nullptr);
  _leaveAndGoBackButton->SetActive(own != nullptr);
  _squadBattleButton->SetActive(own && own->leader);
  _readySquadButton->SetActive(own && !own->leader && !own->ready);
  const bool leaderFights = party && BattleInvitesMessageController::LeaderFights(*party);
  _readyUpTip->SetActive(own && !own->leader && (leaderFights || !own->ready));
  _readyUpTip->SetText(
      LocalizationKey(leaderFights ? "party.leaderFights" : "party.readyTip").GetLocalized());
  _waitsForLeader->SetActive(own && !own->leader && own->ready);
  SetPartyItemStatus();
  if (!party) return false;
  for (const auto& panel : {_blockedInvitePanel, _noInformationPanel, _informationPanel})
    panel->SetActive(false);
  for (size_t i = 0; i < _squadSlots.size(); ++i)
    _squadSlots[i]->SetUp(i < party->members.size() ? &party->members[i] : nullptr);
  UpdateSquadBattleImage();
  return true;
}

void LevelSelectController::ShowInvitations() {
  if (_current != Mode::Squad) return;
  if (App::UserProfile().HasParty()) return SetPartyItemStatus();
  const bool hasClan = App::UserProfile().HasClan(), any = App::BattleInvites().PartysNumber() > 0;
  _blockedInvitePanel->SetActive(!hasClan);
  _informationPanel->SetActive(hasClan && any);
  _noInformationPanel->SetActive(hasClan && !any);
  _invitations.SetRows(App::BattleInvites().Partys());
  const bool conquest =
      _playMode && _playMode->ModeData->GameMode() == TankNetwork::GameMode::Conquest;
  _squadTitle->SetText(
      LocalizationKey(conquest ? "party.conquestTitle" : "party.battleTitle").GetLocalized());
}

// A party of one cannot fight yet. Its grey button still takes taps, and tells why.
void LevelSelectController::UpdateSquadBattleImage() {
  const auto& party = App::UserProfile().CurrentParty();
  if (_current != Mode::Squad || !party) return;
  const bool canFight = party->members.size() >= kFewestMembers;
  _squadBattleButton->GetComponent<Image>()->SetSprite(canFight ? "ui/buttons/gold"
                                                                : "ui/buttons/secondary");
  for (Text* label : _squadBattleButton->Object().GetComponentsInChildren<Text>())
    label->SetColor(canFight ? ui::Theme::kInk : ui::Theme::kText);
}

void LevelSelectController::SetPartyItemStatus() {
  const auto& party = App::UserProfile().CurrentParty();
  const UniqueId mode = party ? party->modeId : ModeOf(_playMode);
  for (const auto& item : _squadItems)
    item->SetSelected(item->ItemData() && IdOf(item->ItemData()->ModeData) == mode);
}

void LevelSelectController::PartyItemSelectCallBack(ModeItem& item) {
  const FriendlyBattleParty::PartyMember* own = App::UserProfile().CurrentPartyMembership();
  if (own && !own->leader) {
    App::GameEventsController().UnlockTankSlot(LocalizationKey("party.notLeader").GetLocalized());
  } else {
    _levelListWindow->SetSelected(item.ItemData()->PlayingMode());
  }
  SetPartyItemStatus();
}

void LevelSelectController::CurrentPartyModeChanged() {
  if (!App::UserProfile().HasParty()) return;
  App::GameEventsController().UnlockTankSlot(LocalizationKey("party.modeChanged").GetLocalized());
  TakePartyMode();
  SetPartyItemStatus();
}

void LevelSelectController::TakePartyMode() {
  const auto& party = App::UserProfile().CurrentParty();
  for (const auto& mode : App::PlayingModes().PlayingModes()) {
    if (ModeOf(mode) == party->modeId && ModeOf(_playMode) != party->modeId)
      _levelListWindow->SetSelected(mode);
  }
}

// The player may have come by an invitation, with a mode in which no squad fights.
void LevelSelectController::TakeSquadMode() {
  if (App::UserProfile().HasParty()) return TakePartyMode();
  const auto isChosen = [this](const Ref<ModeItem>& item) {
    return item->ItemData() && IdOf(item->ItemData()->ModeData) == ModeOf(_playMode);
  };
  const ModeEntryPtr& first = _squadItems[0]->ItemData();
  if (first && std::ranges::none_of(_squadItems, isChosen))
    _levelListWindow->SetSelected(first->PlayingMode());
}

// A player who joins a squad, or returns to it from a battle, gets the squad's mode. Otherwise a
// leader would change it to the mode that he has last played alone.
void LevelSelectController::FollowParty() {
  const auto& party = App::UserProfile().CurrentParty();
  const UniqueId id = party ? party->party : UniqueId();
  if (std::exchange(_followedParty, id) != id && party) TakePartyMode();
}

// Tells the server which mode the leader has chosen.
void LevelSelectController::SendPartyMap() {
  const User::LocalProfile& player = App::UserProfile();
  const FriendlyBattleParty::PartyMember* own = player.CurrentPartyMembership();
  if (!_playMode || !own || !own->leader || player.CurrentParty()->modeId == ModeOf(_playMode))
    return;
  Stop("PartyMap");
  if (ActiveInHierarchy()) Start("PartyMap", UpdatePartyMap());
}

Routine LevelSelectController::UpdatePartyMap() {
  const UniqueId map = _playMode->PlayData ? _playMode->PlayData->MapSceneId() : UniqueId();
  const auto changed = co_await App::UpdatePartyMap(App::UserProfile().CurrentParty()->party,
                                                    ModeOf(_playMode), map);
  if (!changed->ResultOr(true)) App::ReloadParties();
}

void LevelSelectController::CreateSquad() {
  ui::Sounds().PlayBattleButtonSound();
  if (App::UserProfile().HasDebt()) return ShowDebtPopup();
  if (!App::UserProfile().HasClan()) return App::ScreenManager()->ShowScreen(Screens::Social);
  InviteParty();
}

void LevelSelectController::InviteParty() {
  ui::Sounds().PlayPopUpOpen();
  if (App::UserProfile().HasDebt()) return ShowDebtPopup();
  if (PartyIsBusy() || !_playMode || !App::UserProfile().HasClan()) return;
  if (!App::UserProfile().HasEnoughEnergy(_playMode->ModeData->EnergyCost()))
    return ShowOutOfEnergy();
  if (ActiveInHierarchy()) Start(CreateFriendlyBattleParty());
}

Routine LevelSelectController::CreateFriendlyBattleParty() {
  _inviting = true;
  _createSquadButton->SetInteractable(false);
  const ScopeExit release([self = Ref(this)] {
    if (!self || !self->_createSquadButton) return;
    self->_inviting = false;
    self->_createSquadButton->SetInteractable(true);
  });
  const auto reply = co_await App::CreateFriendlyBattleParty(App::UserProfile().ClanId(),
                                                             ModeOf(_playMode), UniqueId::Empty);
  const HandlerResponses::CreateFriendlyBattle answer = reply->ResultOr({.successful = true});
  if (answer.successful) {
    _canAutomaticallyJoin = false;
  } else if (!answer.error) {
    App::ReloadParties();
  } else if (answer.error->IsMismatch()) {
    App::ResyncServer();
  } else if (answer.error->HasError("Dynamic Config")) {
    PopUp::Build()
        .WithOk(LocalizationKey("party.title"), LocalizationKey("party.maintenance"))
        .Show();
  } else if (answer.error->HasCustomError(HandlerErrorCode::BotFlag)) {
    App::Get<BotDetectorController>().VerifyPlayer([self = Ref(this)] {
      if (self) self->InviteParty();
    });
  } else {
    App::ReloadParties();
  }
}

void LevelSelectController::LeaveParty() {
  ui::Sounds().PlayBattleButtonSound();
  if (!PartyIsBusy() && ActiveInHierarchy()) Start(LeaveFriendlyBattleParty());
}

void LevelSelectController::LeavePartyAndShowWarning() {
  const auto goBack = [self = Ref(this)] {
    if (self) App::ScreenManager()->Close(self);
  };
  if (!App::AskToLeaveParty(goBack)) goBack();
}

Routine LevelSelectController::LeaveFriendlyBattleParty() {
  const auto party = App::UserProfile().CurrentParty();
  if (!party) co_return App::ReloadParties();
  _leaving = true;
  _canAutomaticallyJoin = false;  // Otherwise the player would rejoin the same squad at once.
  _leaveSquadBattleButton->SetInteractable(false);
  const ScopeExit release([self = Ref(this)] {
    if (!self || !self->_leaveSquadBattleButton) return;
    self->_leaving = false;
    self->_leaveSquadBattleButton->SetInteractable(true);
  });
  const auto left = co_await App::BattleInvites().Leave(party->party);
  if (!left->ResultOr(true)) App::ReloadParties();
}
