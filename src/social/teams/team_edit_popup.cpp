/*
 * Runs the form that creates a team or changes an existing one. The dropdown's index points into
 * TeamUtils::TeamModes, and from that mode come the tier, the fee and the reward. CreateTeam and
 * UpdateTeamInfo check the conditions locally, set _waiting, lock their button and send the
 * request. OnTeamChanged then closes the popup or unlocks it, and OnRefused looks for the reason.
 * For a new team, SetupCreateTeam has to supply the name, because Show only fills in the name of
 * an existing team.
 */
#include "social/teams/team_edit_popup.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/plain_texts.h"
#include "core/text/player_texts.h"
#include "data/competitions/position_rewards.h"
#include "data/modes/mode_data.h"
#include "data/tokens/token_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/lobby/team_lobby_window.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_info_check.h"
#include "social/teams/team_utils.h"
#include "ui/kit/animate.h"
#include "ui/screen_manager.h"
#include "ui/texts/name_faults.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TeamEditPopup);

using TeamBattleParty::StateEnum;

namespace {

// Remembers the tier whose reward was shown last, so that the numbers can jump from there, even
// from an earlier opening.
constexpr std::string_view kShownTierKey = "PlayerTeamTier";

// The tokens of the last place and of the first.
std::pair<int, int> RewardRange(const Def<TeamTierData>& tier) {
  const auto tokens = [](const LocalAnnex& reward) {
    return reward.tokens.empty() ? 0 : reward.tokens.front().amount;
  };
  if (!tier || tier->Rewards().empty()) return {};
  // The list starts with the first place. Rewards of 50, 30 and 10 tokens give {10, 50}; a missing
  // tier or an empty list gives {0, 0}.
  return {tokens(tier->Rewards().back()), tokens(tier->Rewards().front())};
}

}  // namespace

void TeamEditPopup::Wire(Wiring& w) {
  w.Changed(_nickNameIF, [this] { ShowWarning(FaultOfName()); });
  w.Changed(_tierDropdown, &TeamEditPopup::TierChanged);
  w.Click(_createButton, &TeamEditPopup::CreateTeam);
  w.Click(_updateButton, &TeamEditPopup::UpdateTeamInfo);
  w.StartsHidden(_messageWarning, _ImageFlashContent);
}

// Only tiers with a team battle can be chosen.
void TeamEditPopup::OnCreated() {
  Window::OnCreated();
  _nickNameIF->characterLimit = MaxNameLen;
  std::vector<std::string> tiers;
  // The options must keep the order of TeamModes, because Mode uses the chosen index in that list.
  for (const Def<ModeData>& mode : TeamUtils::TeamModes())
    tiers.push_back(_tierKey.GetLocalized(mode->Tier().value_or(0)));
  _tierDropdown->SetOptions(std::move(tiers));
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.CurrentTeamChanged.Bind(this, &TeamEditPopup::OnTeamChanged);
  });
  App::Get<TeamLobbyController>().TeamRefused.Bind(this, &TeamEditPopup::OnRefused);
}

// Suggests a name for the team that contains the player's name. If the text is too long, or if the
// player's name is written from right to left, the player's name is used alone.
void TeamEditPopup::SetupCreateTeam(std::string_view nickName) {
  const std::string name = _defaultRoomNameKey.GetLocalized(nickName);
  // Any change by cleaning or cutting makes the two texts differ. A text of 23 characters, for
  // example, is cut to 20 and so does not fit.
  const bool fits = Utils::Truncate(Utils::CleanName(name), MaxNameLen) == name;
  _nickNameIF->SetTextSilently(fits ? name : nickName);
}

void TeamEditPopup::Show() {
  Window::Show();
  // Dismiss clears only the flag, so a button locked by an earlier request is unlocked here.
  StopWaiting();
  _messageWarning->SetActive(false);
  const User::LocalProfile& player = App::UserProfile();
  const auto team = player.CurrentTeam();
  // Members may not edit the team, so for them the popup closes at once.
  if (team && !player.IsTeamLeader()) return App::ScreenManager()->Close(this);
  _createButton->SetActive(!team);
  _updateButton->SetActive(team != nullptr);
  _title->SetText((team ? _editRoomKey : _createRoomKey).GetLocalized());
  if (team) _nickNameIF->SetTextSilently(team->name);
  // Without a team, the tier of the player's best tank is proposed.
  SelectTier(team ? TeamUtils::TierOf(*team) : player.MaxTankTier());
}

void TeamEditPopup::Dismiss() {
  // An answer that arrives after this is ignored by OnTeamChanged and OnRefused.
  _waiting = false;
  Window::Dismiss();
}

void TeamEditPopup::SelectTier(int tier) {
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  const auto mode = std::ranges::find(modes, std::optional(tier), &ModeData::Tier);
  // A tier without a mode falls back to the first option: with tiers 4, 6 and 8, tier 6 gives
  // index 1 and tier 5 gives index 0. The value is set silently to avoid the flash and the pause
  // of TierChanged, so the reward is updated directly below.
  _tierDropdown->SetValueSilently(
      static_cast<int>((mode == modes.end() ? modes.begin() : mode) - modes.begin()));
  SetRewardInfo(Tier());
}

Def<ModeData> TeamEditPopup::Mode() const {
  const std::vector<Def<ModeData>> modes = TeamUtils::TeamModes();
  const size_t index = _tierDropdown->Value();
  // A value outside the list gives an empty mode. A negative one is covered too, since it becomes
  // a huge number as size_t.
  return index < modes.size() ? modes[index] : Def<ModeData>();
}

int TeamEditPopup::Tier() const {
  const Def<ModeData> mode = Mode();
  return mode ? mode->Tier().value_or(0) : 0;
}

void TeamEditPopup::TierChanged(int) {
  constexpr float kFlashSeconds = 2, kPause = 0.5f;
  _ImageFlashContent->SetActive(true);
  // Without this, the timer of an earlier change would end the new flash too soon.
  CancelInvoke("Flash");
  Invoke("Flash", kFlashSeconds, [this] { _ImageFlashContent->SetActive(false); });
  // The tier is read when the pause is over, so after quick changes the latest choice counts.
  Invoke("Reward", kPause, [this] { SetRewardInfo(Tier()); });
}

void TeamEditPopup::SetRewardInfo(int tier) {
  const Def<TeamTierData> data = TeamUtils::TierData(tier);
  // The fee depends on the mode alone, so it is set even if the tier has no reward data.
  if (const Def<ModeData> mode = Mode()) _fee->SetText(std::to_string(mode->HardCurrency()));
  _rewardItem->SetActive(static_cast<bool>(data));
  if (!data) return;
  if (!data->Rewards().empty() && !data->Rewards().front().tokens.empty())
    _rewardItem->SetSprite(data->Rewards().front().tokens.front().tankTokenData->Thumbnail());
  // Has to be read before the next line overwrites it, or the jump would start at its own end.
  const int before = Service<Settings>().GetInt(kShownTierKey, 1);
  Service<Settings>().SetInt(kShownTierKey, tier);
  const auto [oldLast, oldFirst] = RewardRange(TeamUtils::TierData(before));
  const auto [last, first] = RewardRange(data);
  // A jump still under way would write its numbers over those of the new one.
  Stop("Jump1");
  Stop("Jump2");
  if (!ActiveInHierarchy()) return;
  Start("Jump1", Jump(_reward1Num, oldLast, last));
  Start("Jump2", Jump(_reward2Num, oldFirst, first));
}

// Takes the same time for any distance.
Routine TeamEditPopup::Jump(Ref<Text> number, int start, int end) {
  constexpr double kSeconds = 0.17;
  // From 10 to 14 there are 4 steps: 11, 12 and 13 are shown for 0.0425 seconds each, then 14.
  // With equal numbers the loop is skipped, so nothing is divided by zero.
  const int steps = std::abs(end - start);
  for (int step = 1; step < steps; ++step) {
    number->SetText(std::to_string(start + (end > start ? step : -step)));
    co_await Seconds{kSeconds / steps};
  }
  number->SetText(std::to_string(end));
}

LocalizationKey TeamEditPopup::FaultOfName() const {
  return Utils::WhyNotNamed(_nickNameIF->GetText(), "team.shortName");
}

void TeamEditPopup::ShowWarning(const LocalizationKey& fault) {
  _messageWarning->SetActive(static_cast<bool>(fault));
  if (!fault) return;
  _messageWarning->SetText(fault.GetLocalized());
  ui::Animate(_messageWarning->Object(), "bump");
}

// Stops at the first failed condition and tells the player about it, except when no mode is
// chosen. OnRefused relies on these messages as well.
bool TeamEditPopup::ConditionCheck() const {
  const auto refuse = [](const LocalizationKey& key) {
    App::GameEventsController().PlainTextPrompt(key.GetLocalized());
    return false;
  };
  const User::LocalProfile& player = App::UserProfile();
  const Def<ModeData> mode = Mode();
  if (!mode) return false;
  if (player.HardCurrency() < mode->HardCurrency()) {
    TeamLobbyController::ShowNoHardTip(mode->HardCurrency(), Tier());
    return false;
  }
  if (const LocalizationKey fault = FaultOfName()) return refuse(fault);
  if (!player.HasTankOfTier(Tier())) return refuse("team.noOwnedTankOfTier");
  // With a limit of one tier, for example, a tier 5 battle would admit a best tank of tier 6 but
  // not of tier 7.
  if (player.MaxTankTier() > Tier() + TeamUtils::kMostTiersAbove) return refuse("team.tankTooHigh");
  return true;
}

void TeamEditPopup::CreateTeam() {
  if (_waiting || !ConditionCheck()) return;
  // Set before the request goes out, because both answer handlers ignore whatever comes while it
  // is false. It also stops a second click.
  _waiting = true;
  _createButton->SetInteractable(false);
  App::Get<TeamLobbyController>().CreateTeam(IdOf(Mode()),
                                             std::string(Trim(_nickNameIF->GetText())), Tier());
}

void TeamEditPopup::UpdateTeamInfo() {
  const auto team = App::UserProfile().CurrentTeam();
  if (_waiting || !team || !ConditionCheck()) return;
  _waiting = true;
  _updateButton->SetInteractable(false);
  App::Get<TeamLobbyController>().UpdateTeamNameTier(
      team->teamId, IdOf(Mode()), std::string(Trim(_nickNameIF->GetText())), Tier());
}

// The server does not say why. If the player fulfils all its conditions, it was the name.
void TeamEditPopup::OnRefused() {
  // Only a refusal of this popup's own request matters here.
  if (!_waiting) return;
  StopWaiting();
  // The player's state may have changed since the request was sent. If a condition fails now, the
  // check has already named it. Once it passes, Mode is known to exist, which the lines below rely
  // on.
  if (!ConditionCheck()) return;
  if (!App::TeamIsOpen()) return TeamUtils::TellOfClosing();
  if (!App::UserProfile().HasEnoughEnergy(Mode()->EnergyCost()))
    return TeamUtils::ExplainRefusal(StateEnum::LACKENERGY, Mode());
  if (App::Get<TeamLobbyController>().InLobbyBlackList())
    return TeamUtils::ExplainRefusal(StateEnum::ISLOBBYBLACKLIST, Mode());
  ShowWarning("team.nameTaken");
}

void TeamEditPopup::StopWaiting() {
  _waiting = false;
  _createButton->SetInteractable(true);
  _updateButton->SetInteractable(true);
}

bool TeamEditPopup::HasTeamAsAsked() const {
  const auto& team = App::UserProfile().CurrentTeam();
  return team && team->name == Utils::CleanName(_nickNameIF->GetText()) &&
         TeamUtils::TierOf(*team) == Tier();
}

// Called after both requests. If the player is in the lobby, it opens his team's room by itself. If
// the answer was lost, the next connect tells whether the server had got the request.
void TeamEditPopup::OnTeamChanged() {
  if (!_waiting) return;
  // Without a confirmed team, a mismatch means that the request did not get through, so the form
  // is unlocked for another try. A match counts as success and closes the popup.
  if (!App::Get<TeamLobbyController>().KnowsOwnTeam() && !HasTeamAsAsked()) return StopWaiting();
  _waiting = false;
  App::ScreenManager()->Close(this);
}
