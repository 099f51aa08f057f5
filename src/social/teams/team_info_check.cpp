/*
 * Works through a queue of checks to learn whether the player may create or join a team, and puts
 * a refusal into words. A caller resets the object with a team and a mode, sets the callback, adds
 * checks and then starts. With a team id the team is fetched first and its mode replaces the given
 * one. Run then takes checks from the queue until one refuses or none is left, and hands a single
 * code to the callback. ExplainRefusal turns such a code into a toast or a window.
 */
#include "social/teams/team_info_check.h"

#include "app/services.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/modes/mode_data.h"
#include "data/progress/player_level_data.h"
#include "engine/base/strings.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_select_window.h"
#include "garage/toasts/game_events_controller.h"
#include "profile/local_profile.h"
#include "social/teams/lobby/team_lobby_controller.h"
#include "social/teams/team_hours.h"
#include "social/teams/team_tips_popup.h"
#include "social/teams/team_utils.h"
#include "ui/screen_manager.h"

using TeamBattleParty::StateEnum;

// Besides storing the target, this moves the selection of the mode window to the team match, so
// even an attempt that is refused later has that effect. The queue of checks and the callback stay
// as they are.
void TeamInfoCheckData::Reset(UniqueId teamId, Def<::ModeData> mode) {
  _teamId = teamId;
  _modeData = std::move(mode);
  const Ref<ModeSelectWindow> modes = ui::Get<ModeSelectWindow>();
  modes->SetCurrentSelectedData(modes->GetModeItemData(ModeCardType::TeamMacth));
}

void TeamInfoCheckData::AddCheck(std::initializer_list<CheckType> kinds) {
  _checks.insert(_checks.end(), kinds);
}

// Without a team id the result comes within this call; with neither a team id nor a mode, no
// result comes.
void TeamInfoCheckData::OnStart() {
  if (_teamId.IsEmpty()) {
    if (_modeData) Run(nullptr);
    return;
  }
  _isAsking = true;
  // The answer may arrive after this object has gone, so the lambda holds a Ref and tests it.
  const auto check = [self = Ref(this)](const TeamBattleParty::TeamInfo* team) {
    if (!self) return;
    // Cleared before the callback runs, because the callback may lead to a new attempt, and the
    // chat row starts none while IsAsking is true.
    self->_isAsking = false;
    if (!team) return self->_onFinished(StateEnum::NOTEAM);
    // Check reads the tier and the costs from this mode, so it has to be set before Run.
    self->_modeData = TeamUtils::GetModeData(team);
    self->Run(team);
  };
  App::Get<TeamLobbyController>().GetTeamAsItIsNow(_teamId, check);
}

// The check that refuses is removed too, while those behind it stay queued: if the second of five
// refuses, three remain. An empty queue gives SUCCESS.
void TeamInfoCheckData::Run(const TeamBattleParty::TeamInfo* team) {
  StateEnum result = StateEnum::SUCCESS;
  while (result == StateEnum::SUCCESS && !_checks.empty()) {
    result = Check(_checks.front(), team);
    _checks.pop_front();
  }
  _onFinished(result);
}

// Judges one kind and changes nothing. Without a mode, the checks of energy, currency and tank
// tiers pass, since there is nothing to compare with.
StateEnum TeamInfoCheckData::Check(CheckType kind, const TeamBattleParty::TeamInfo* team) const {
  const User::LocalProfile& player = App::UserProfile();
  const std::optional<int> tier = _modeData ? _modeData->Tier() : std::nullopt;
  const auto failIf = [](bool failed, StateEnum state) {
    return failed ? state : StateEnum::SUCCESS;
  };
  switch (kind) {
    case CheckType::LevelUnlockCheck:
      return failIf(!player.IsPlayerLevelUnlocked(_modeData.get()), StateEnum::LEVELLOCKED);
    case CheckType::TeamOpenTimeCheck:
      return failIf(!App::TeamIsOpen() || !App::TeamEnabled(), StateEnum::CLOSE);
    case CheckType::HaveTeamCheck:
      return failIf(player.HasParty() || player.HasTeam(), StateEnum::ALREADYJOINED);
    case CheckType::TeamEnergyCheck:
      return failIf(_modeData && !player.HasEnoughEnergy(_modeData->EnergyCost()),
                    StateEnum::LACKENERGY);
    case CheckType::HardCurrencyCheck:
      return failIf(_modeData && player.HardCurrency() < _modeData->HardCurrency(),
                    StateEnum::NOTENOUGHGOLDHARD);
    case CheckType::MembersCheck:
      if (!team) return StateEnum::NOTEAM;
      // The count is text. One that cannot be parsed counts as 0; a count equal to kMostMembers is
      // already full.
      return failIf(ParseNumber<int>(team->membernum).value_or(0) >= TeamUtils::kMostMembers,
                    StateEnum::MEMBERFULL);
    case CheckType::TankTierCheck:
      return failIf(tier && !player.HasTankOfTier(*tier), StateEnum::NOTOWNEDTIERTANK);
    case CheckType::TankTierLimit:
      // The player's best tank may exceed the team's tier by the margin itself. With a margin of
      // 1, a tier 5 team would take a player whose best is 6 and refuse one with 7.
      return failIf(tier && player.MaxTankTier() > *tier + TeamUtils::kMostTiersAbove,
                    StateEnum::TANKTIERLIMIT);
    case CheckType::LobbyBlackListCheck:
      return failIf(App::Get<TeamLobbyController>().InLobbyBlackList(),
                    StateEnum::ISLOBBYBLACKLIST);
    case CheckType::TeamBlackListCheck:
      if (!team) return StateEnum::NOTEAM;
      return failIf(TeamUtils::WasSentAway(team->blacklist), StateEnum::ISBLACKLIST);
  }
  return StateEnum::SUCCESS;
}

// An entry matches when it equals either of the player's two ids, the public one or the GUID.
bool TeamUtils::WasSentAway(const std::vector<UniqueId>& blacklist) {
  return std::ranges::any_of(blacklist, [](UniqueId id) {
    return id == App::UserProfile().PublicId() || id == App::UserGUID();
  });
}

// States without a case, such as SUCCESS and ALREADYJOINED, reach the default and say nothing, so
// the caller has to handle them.
void TeamUtils::ExplainRefusal(StateEnum state, const Def<ModeData>& mode) {
  const auto toast = [](const LocalizationKey& key) {
    App::GameEventsController().PlainTextPrompt(key.GetLocalized());
  };
  switch (state) {
    case StateEnum::ERROR:
      return toast("team.joinFailed");
    case StateEnum::NOROOM:
    case StateEnum::NOTEAM:
    case StateEnum::CLOSE:
      return toast("team.gone");
    case StateEnum::MEMBERFULL:
      return toast("team.full");
    case StateEnum::ISBLACKLIST:
      return toast("team.sentAway");
    case StateEnum::ISLOBBYBLACKLIST:
      ui::Get<TeamTipsPopup>()->SetupLobbyLobbyBlackList();
      return App::ScreenManager()->AppendWindow(ui::Get<TeamTipsPopup>());
    case StateEnum::NOTOWNEDTIERTANK:
      return toast("team.noOwnedTankOfTier");
    case StateEnum::NOTENOUGHGOLDHARD:
      return App::Get<TeamLobbyController>().ShowNoHardTip(mode ? mode->HardCurrency() : 0,
                                                           mode ? mode->Tier().value_or(0) : 0);
    case StateEnum::LACKENERGY:
      return LevelSelectController::ShowOutOfEnergy();
    case StateEnum::LEVELLOCKED:
      // The text names the level that unlocks the mode, so without one there is nothing to tell.
      if (!mode || !mode->UnlockedLevel()) return;
      return App::GameEventsController().PlainTextPrompt(
          LocalizationKey("team.levelLocked").GetLocalized(mode->UnlockedLevel()->Title()));
    case StateEnum::TANKTIERLIMIT:
      return toast("team.tankTooHigh");
    default:
      return;
  }
}
