/*
 * Keeps the player's commander records, owned and on loan, and the list of who serves on which
 * tank. Two feeds fetch them from the server; TakeRoles and TakePosts store the answers. Changes
 * booked locally go through Publish, which hands the full list to the profile, recounts the
 * equipped tank and then tells the listeners. A counter of local changes keeps an older answer
 * from overwriting a newer state. Assignments to tanks are shown first and settled when the server
 * replies.
 */
#include "garage/commanders/commander_manager.h"

#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "core/analytics/events/progression.h"
#include "core/analytics/events/user_properties.h"
#include "data/progress/player_level_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/commander_modifier.h"
#include "data/tunables/user_local_profile_data.h"
#include "events/pve/commander_replica_manager.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_list_window.h"
#include "garage/commanders/fragment_popups.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/localization/localization_key.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_controller.h"
#include "ui/kit/rarity.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(CommanderManager);
REFRESH_AFTER_SYNC(Commanders, App::RefreshCommanderMetadata);

using HandlerResponses::Metagame::TankCommanders;

namespace {

Def<CommanderData> CommanderWith(UniqueId id) {
  return User::Profile::Data().CommanderDatas().Get(id);
}

std::vector<CommanderManager::Role> ValuesOf(const IdMap<CommanderManager::Role>& roles) {
  const auto values = roles | std::views::values;
  return {values.begin(), values.end()};
}

// An empty id stands for no equipped tank.
UniqueId EquippedTankId() {
  const auto& tank = App::UserProfile().EquippedTank();
  return tank ? tank->UniqueId() : UniqueId();
}

}  // namespace

void App::RefreshCommanderMetadata() {
  CommanderManager().RefreshMetadata();
  CommanderManager().RefreshTankCommanderData();
  CommanderReplicaManager().RefreshMetadata();
}

void CommanderManager::OnCreated() {
  _roleFeed.Changed.Bind(this, &CommanderManager::TakeRoles);
  _postFeed.Changed.Bind(this, &CommanderManager::TakePosts);
  App::FollowProfile(this, [this](User::LocalProfile& player) { Follow(player); });
}

// The profile can be handed over again for the same player. The records are then kept, since they
// may be newer than the profile's; they are replaced just when the id differs. The posts are
// cleared at that point because they belong to the previous player's tanks.
void CommanderManager::Follow(User::LocalProfile& player) {
  player.EquippedTankChanged.Bind(this, &CommanderManager::CountEquippedTank);
  // The connect has already delivered the player's commanders, so they can be shown before the
  // first request is answered.
  if (std::exchange(_player, player.Id()) != player.Id()) {
    Sort(player.UserCommanders());
    _posts.clear();
  }
  CountEquippedTank();
}

// ---- What the player has.

CommanderManager::Roles CommanderManager::RoleList() const { return ValuesOf(_roles); }
CommanderManager::Roles CommanderManager::ExperienceRoleList() const {
  return ValuesOf(_experienceRoles);
}

int CommanderManager::Count() const {
  // Adds the loans whose commander is not owned. With A and B owned and B and C on loan, this
  // gives 2 + 1 = 3.
  return static_cast<int>(_roles.size() +
                          std::ranges::count_if(_experienceRoles, [this](auto& role) {
                            return !_roles.contains(role.first);
                          }));
}

const CommanderManager::Role* CommanderManager::RoleInUse(UniqueId commanderId) const {
  const Role *own = _roles.Find(commanderId), *loan = GetExperienceRoleResult(commanderId);
  const bool lent = CommanderController::IsValidExperienceRole(loan);
  // Pairs compare the star first and the level second, so a loan at star 3, level 1 beats an owned
  // record at star 2, level 20. On a tie the owned record wins. Without a valid loan the result is
  // the owned record, or null if there is none.
  if (own && lent && std::pair(loan->star, loan->level) <= std::pair(own->star, own->level))
    return own;
  return lent ? loan : own;
}

std::vector<std::shared_ptr<CommanderItem>> CommanderManager::GetCommanderItems() const {
  std::vector<std::shared_ptr<CommanderItem>> items;
  for (const auto& [id, role] : _roles) {
    const Def<CommanderData> commander = CommanderWith(id);
    // A record whose commander is not in the game data is left out, so the result can be shorter
    // than _roles.
    if (!commander) continue;
    items.push_back(commander->CreateCommanderItem());
    items.back()->SetResult(role);
  }
  return items;
}

TaskPtr<bool> CommanderManager::RefreshMetadata() {
  const TaskPtr<bool> refresh = _roleFeed.Refresh();
  // The failure event covers both a failed task and an answer of false. The analytics update is
  // sent in either case.
  refresh->OnFinished(this, [this](Framework::Task<bool>& ended) {
    if (!ended.ResultOr(false)) MetadataFailedToRefresh.Raise();
    Analytics::SendUpdateUserSetThinkingLogEvent();
  });
  return refresh;
}

TaskPtr<std::shared_ptr<CommanderManager::Roles>> CommanderManager::AskForRoles() {
  // Remembers the state that the answer will be based on, for the comparison in TakeRoles. It has
  // to be noted before the request goes out, or a change made in between would be missed.
  _changesAtRequest = _changes;
  return App::GetMetagameHandlerClient().GetUserCommander();
}

void CommanderManager::TakeRoles() {
  // The answer may have been made before the player's last change, and would undo it. In that case
  // the client asks again.
  if (_changesAtRequest != _changes) {
    // Example: asked at change 4, the player then claims a commander and _changes becomes 5. The
    // answer is dropped, and the new request notes 5.
    _roleFeed.Refresh();
    return;
  }
  Sort(*_roleFeed.Data());
  Publish();
  // The report on the commanders goes out once, after the first answer that was accepted.
  if (!std::exchange(_reported, true)) GetCurrentCommanderRole();
}

void CommanderManager::Sort(const Roles& all) {
  _roles.clear();
  _experienceRoles.clear();
  // An expiry time marks a loan. The maps are separate because the same commander can be both
  // owned and lent; within one map a later record with the same id replaces the earlier one.
  for (const Role& role : all) (role.expiresAt ? _experienceRoles : _roles)[role.roleId] = role;
}

// The profile gets the new list before the events are raised, so that listeners read current data
// from it.
void CommanderManager::Publish() {
  Roles all = RoleList();
  std::ranges::copy(ExperienceRoleList(), std::back_inserter(all));
  App::UserProfile().SetUserCommanders(std::move(all));
  CountEquippedTank();
  MetadataRefreshed.Raise();
}

void CommanderManager::RolesAdd(const Role& role) {
  _roles[role.roleId] = role;
  RoleChanged();
}

// Takes no record, as the change must already be in _roles. Raising the counter makes an answer
// that is still under way count as outdated.
void CommanderManager::RoleChanged() {
  ++_changes;
  Publish();
}

void CommanderManager::RemoveExperienceRole(const std::vector<UniqueId>& commanderIds) {
  bool removed = false;
  for (const UniqueId id : commanderIds) removed |= _experienceRoles.erase(id);
  // Published once for the whole batch, and not at all if none of the ids was on loan.
  if (removed) Publish();
}

void CommanderManager::GetCurrentCommanderRole() const {
  for (const auto& item : GetCommanderItems())
    Analytics::GetUserCurrentCommanderInfo(item->UniqueId(), item->Result()->star,
                                           item->GetCurrentLevel());
}

// ---- What the player can do next.

bool CommanderManager::isLocked() const {
  const Def<PlayerLevelData> opens = User::Profile::Data().CommanderLevelUnlocked();
  // The opening level itself is enough: if it is 8, a player at 7 is locked out and one at 8 is
  // not. Without such a level in the data, nothing is locked.
  return opens && App::UserProfile().Level() < opens->Level();
}

NextCommanderStep CommanderManager::NextStepOf(const Def<CommanderData>& commander) const {
  return NextStep(commander, _roles.Find(IdOf(commander)));
}

CommanderCardState CommanderManager::GetCommanderState(UniqueId commanderId) const {
  const Def<CommanderData> commander = CommanderWith(commanderId);
  // The lock takes precedence over the commander's own step, and an unknown id gives the same
  // state.
  return isLocked() || !commander ? CommanderCardState::NotActive
                                  : NextStepOf(commander).CardState();
}

std::string CommanderManager::GetStateKey(UniqueId commanderId) const {
  // Indexed by the value of CommanderCardState, so the order must match that enum. The null entry
  // is a state without a text and yields an empty string.
  constexpr const char* kKeys[] = {"canActivate", "canClaim", "canRaiseStar", "canRaiseLevel",
                                   "onLoan",      "complete", "serving",      "notActive",
                                   "notOpen",     nullptr};
  const char* key = kKeys[static_cast<int>(GetCommanderState(commanderId))];
  return key ? LocalizationKey(fmt::format("commanders.state.{}", key)).GetLocalized() : "";
}

CommanderManager::CommanderQuality CommanderManager::GetCommanderQuality(
    UniqueId commanderId) const {
  const Role* role = CommanderWith(commanderId) ? _roles.Find(commanderId) : nullptr;
  // Stars up to 2 are blue, 3 to 5 purple and 6 to 10 golden. A commander who is not owned, or a
  // star above 10, falls back to blue; loans are not considered.
  if (!role || role->star <= 2 || role->star > 10) return CommanderQuality::Blue;
  return role->star <= 5 ? CommanderQuality::Purple : CommanderQuality::Golden;
}

Color CommanderManager::GetQualityColor(UniqueId commanderId) const {
  // In the order of CommanderQuality, whose value is the index.
  constexpr ui::Rarity kRarities[] = {ui::Rarity::Rare, ui::Rarity::Epic, ui::Rarity::Legendary};
  return ui::ColorOf(kRarities[static_cast<int>(GetCommanderQuality(commanderId))]);
}

// ---- The tanks that they serve on.

std::vector<UniqueId> CommanderManager::GetCurTankEquipCommanderIds(UniqueId tankId) const {
  // Works on a copy, so the filter leaves _posts as the server sent it.
  std::vector<UniqueId> crew = _posts.ValueOr(tankId);
  // A commander whose loan has ended is still on the list.
  std::erase_if(
      crew, [this](UniqueId id) { return !_roles.contains(id) && !_experienceRoles.contains(id); });
  return crew;
}

bool CommanderManager::IsCommanderInWar(UniqueId tankId, UniqueId commanderId) const {
  return std::ranges::count(GetCurTankEquipCommanderIds(tankId), commanderId) > 0;
}

bool CommanderManager::IsCommanderInWar(UniqueId commanderId) const {
  return IsCommanderInWar(EquippedTankId(), commanderId);
}

TaskPtr<bool> CommanderManager::RefreshTankCommanderData() { return _postFeed.Refresh(); }

TaskPtr<std::shared_ptr<TankCommanders>> CommanderManager::AskForPosts() {
  return App::GetMetagameHandlerClient().GetCommanderGoToWarDetail();
}

void CommanderManager::TakePosts() {
  _posts = _postFeed.Data()->tankCommanders;
  CountEquippedTank();
}

void CommanderManager::CountEquippedTank() {
  // The event below is raised even when there is no modifier to update.
  if (const auto& commanders = App::UserProfile().CommanderModifier()) {
    commanders->SetPosts(_posts);
    commanders->SetUpAttributesChange(GetCurTankEquipCommanderIds(EquippedTankId()));
  }
  TankCommanderStateRefreshed.Raise();
}

void CommanderManager::SetCommanderGotoWar(bool assign, UniqueId tankId, UniqueId commanderId) {
  // The request further down names the commander and the tank but not the direction, so a call for
  // the state that already holds has to end here.
  if (_assigning || tankId.IsEmpty() || IsCommanderInWar(tankId, commanderId) == assign) return;
  _assigning = true;
  // Copied before the change, and captured by value for the handler, which puts it back if no
  // answer comes.
  const std::vector<UniqueId> before = _posts[tankId];
  if (assign)
    _posts[tankId].push_back(commanderId);
  else
    std::erase(_posts[tankId], commanderId);
  CountEquippedTank();
  App::GetMetagameHandlerClient()
      .SetCommanderGoToWar(commanderId, tankId)
      ->OnFinished(this, [=, this](Framework::Task<std::shared_ptr<TankCommanders>>& ended) {
        _assigning = false;
        const auto answer = ended.ResultOr(nullptr);
        // A tank without commanders may be missing from the answer.
        _posts[tankId] = answer ? answer->tankCommanders.ValueOr(tankId) : before;
        CountEquippedTank();
        // After a lost answer only the server knows who serves where.
        if (!answer) RefreshTankCommanderData();
      });
}

// ---- The way in.

void CommanderManager::ShowCommanderList() {
  // Usually a tutorial opens the feature and pays its reward. If that tutorial is disabled, this
  // page does so.
  const auto* record = App::UserProfile().ExtendRecordData();
  // A missing record counts as not yet unlocked.
  if (!isLocked() && !(record && record->isUnLockCommander) &&
      !App::Get<TutorialController>().EnableCommanderRewardTutorial())
    UnLockCommander();
  App::ScreenManager()->ShowScreen(Screens::CommanderListScreen);
}

void CommanderManager::ShowGetMedalsPopup() {
  const auto sources = ui::Get<GetCommanderFragmentAndMilitaryPop>();
  sources->Setup(false);
  App::ScreenManager()->AppendWindow(sources);
}

bool CommanderManager::HasNotificition() const {
  return App::Get<CommanderController>().HasNotificition();
}
