/*
 * Lets the player pick a chat room and a sentence and sends an advertisement for his current team
 * there. Show fills the dropdown, and Send calls TrySend, which returns the text of the outcome,
 * shows that text as a toast and closes the window. The toggles and kRooms share one order, so the
 * position of the chosen toggle selects the room.
 */
#include "social/teams/team_recruit_popup.h"

#include "app/services.h"
#include "app/session.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/chat/messages_controller.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamRecruitPopup);

namespace {

// In the order of the toggles.
constexpr ChatState::Type kRooms[] = {ChatState::GLOBAL, ChatState::LOCAL, ChatState::CLAN};

}  // namespace

void TeamRecruitPopup::Wire(Wiring& w) {
  w.Control("Send", &TeamRecruitPopup::Send);
  // OnAssembled fetches this group and puts the toggles into it.
  w.Needs<ToggleGroup>();
  w.StartsOn(_channelGroup[0]);
}

void TeamRecruitPopup::OnAssembled() {
  Window::OnAssembled();
  for (const Ref<Toggle>& channel : _channelGroup) channel->SetGroup(GetComponent<ToggleGroup>());
}

// The message carries the position in this dropdown, and the chat row looks its sentence up in
// TeamRecruitKeys by that number, so the options must keep the order of the keys.
void TeamRecruitPopup::Show() {
  Window::Show();
  std::vector<std::string> texts;
  for (const LocalizationKey& key : TeamLobbyController::TeamRecruitKeys())
    texts.push_back(key.GetLocalized());
  _messageDropdown->SetOptions(std::move(texts));
}

// The window closes after a failure too. TrySend comes first because it reads the toggles and the
// dropdown.
void TeamRecruitPopup::Send() {
  App::GameEventsController().PlainTextPrompt(TrySend());
  App::ScreenManager()->Close(this);
}

// Answers with what the player is told.
std::string TeamRecruitPopup::TrySend() {
  const auto chosen = std::ranges::find_if(_channelGroup, &Toggle::IsOn);
  // The third toggle gives index 2 and thus the clan's room. With no toggle on, index 0 selects
  // the global room.
  const ChatState::Type room =
      kRooms[chosen == _channelGroup.end() ? 0 : chosen - _channelGroup.begin()];
  MessagesController& chat = App::MessagesController();
  const auto team = App::UserProfile().CurrentTeam();
  if (room == ChatState::CLAN && !App::UserProfile().HasClan())
    return LocalizationKey("team.noClanRoom").GetLocalized();
  if (!chat.CanSendTeamRecruitMessage(room)) {
    // Names the whole cooling time, cut to an integer, not what is left of it.
    return LocalizationKey("team.waitToSend")
        .GetLocalized(static_cast<int>(MessagesController::TeamRecruitCoolingTime));
  }
  const int members = team ? static_cast<int>(team->members.size()) : 0;
  // The test for a team stands first, so the arguments that dereference it are evaluated only when
  // there is one.
  if (!team || !chat.SendTeamRecruitMessage(room, _messageDropdown->Value(), team->teamId,
                                            TeamUtils::TierOf(*team), members))
    return LocalizationKey("team.notSent").GetLocalized();
  // Reached only after a successful sending, so a failed attempt leaves nothing remembered.
  App::Get<TeamLobbyController>().AddLocalTeamInChat(*team);
  return LocalizationKey("team.sent").GetLocalized();
}
