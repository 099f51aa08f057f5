/*
 * Keeps one selected playing mode and passes a change on in a fixed order: store it, set up the
 * card, then tell the level select controller. Taps and refreshes both go through SetSelected, but
 * a party member who isn't the leader gets a popup instead of a new selection.
 */
#include "garage/level_select/level_list_window.h"

#include "app/session.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/level_select/mode_list_item.h"
#include "metagame/records/parties/friendly_party.h"
#include "profile/local_profile.h"
#include "ui/popups/popup.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LevelListWindow);

namespace {

bool FollowsPartyLeader() {
  const FriendlyBattleParty::PartyMember* member = App::UserProfile().CurrentPartyMembership();
  return member && !member->leader;
}

}  // namespace

void LevelListWindow::SetMapPlayedKey(UniqueId id) {
  Service<Settings>().SetInt(fmt::format("{}_{}_played", id, App::UserProfile().PublicId()), 1);
  Service<Settings>().Save();
}

void LevelListWindow::Wire(Wiring& w) {
  w.On(_listItem->EventItemSelected, &LevelListWindow::LevelSelected);
}

void LevelListWindow::SetSelected(PlayingModePtr mode) {
  // The exchange stores the new mode and returns the old one, so a repeated mode, or null after
  // null, stops here.
  if (std::exchange(_selected, mode) == mode) return;
  _listItem->Setup(mode);
  _listItem->SetSelected(mode != nullptr);
  if (const auto levels = ui::Find<LevelSelectController>()) levels->LevelSelect(std::move(mode));
}

void LevelListWindow::RefreshItems(bool squad) {
  // A squad member who isn't the leader keeps an empty selection.
  if (!_selected && !(squad && FollowsPartyLeader())) SetSelected(App::UserProfile().LastPlay());
  _listItem->Setup(_selected);
}

void LevelListWindow::LevelSelected(ModeListItem& item) {
  if (!FollowsPartyLeader()) return SetSelected(item.PlayingMode());
  PopUp::Build().WithOk(LocalizationKey("party.title"), LocalizationKey("party.notLeader")).Show();
}
