#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "engine/math/color.h"
#include "garage/commanders/next_step.h"
#include "profile/fwd.h"

class CommanderFragmentData;
enum class RoleInfoPopType;

// The one place that knows the player's commanders: those that he owns, those that are lent to him,
// and the tanks that they serve on. Between two fetches it keeps the records up to date by itself,
// and hands every change to the profile, which works out what the commanders do for the tanks.
class CommanderManager final : public Component {
 public:
  using Role = HandlerResponses::Metagame::CommanderRoleResult;
  using Roles = std::vector<Role>;
  using Posts = IdMap<std::vector<UniqueId>>;  // The commanders by tank.
  using CommanderCardState = ::CommanderCardState;
  enum class CommanderQuality { Blue, Purple, Golden };

  // Null for a commander that the player does not own, or that is not lent to him.
  Role* GetRoleResult(UniqueId commanderId) { return _roles.Find(commanderId); }
  const Role* GetExperienceRoleResult(UniqueId commanderId) const {
    return _experienceRoles.Find(commanderId);
  }
  // The record that counts in battle: the loan's while it is the better one.
  const Role* RoleInUse(UniqueId commanderId) const;
  Roles RoleList() const;
  Roles ExperienceRoleList() const;
  // The number of commanders that the player can use. A commander whom he both owns and has on loan
  // counts once.
  int Count() const;
  std::vector<std::shared_ptr<CommanderItem>> GetCommanderItems() const;

  NextCommanderStep NextStepOf(const Def<CommanderData>& commander) const;
  CommanderCardState GetCommanderState(UniqueId commanderId) const;
  std::string GetStateKey(UniqueId commanderId) const;
  CommanderQuality GetCommanderQuality(UniqueId commanderId) const;
  Color GetQualityColor(UniqueId commanderId) const;
  // Whether the player's level is too low for commanders.
  bool isLocked() const;

  bool IsCommanderInWar(UniqueId tankId, UniqueId commanderId) const;
  // Whether the commander serves on the equipped tank.
  bool IsCommanderInWar(UniqueId commanderId) const;
  std::vector<UniqueId> GetCurTankEquipCommanderIds(UniqueId tankId) const;
  const Posts& GetAllEquipCommanderIds() const { return _posts; }

  // The result of both tasks tells whether the server sent a valid answer. Without one, nothing
  // changes.
  TaskPtr<bool> RefreshMetadata();
  TaskPtr<bool> RefreshTankCommanderData();

  // Puts a commander on a tank, or takes him off. It shows at once, and is taken back when the
  // server refuses. One change runs at a time; further ones are ignored meanwhile.
  void SetCommanderGotoWar(bool assign, UniqueId tankId, UniqueId commanderId);
  // Only one request of each kind runs at a time. Null means that nothing was sent.
  TaskPtr<bool> UseExperienceCardTask(UniqueId cardId);
  TaskPtr<bool> CommanderFragmentExchangeTask(UniqueId fragmentId, int amount);
  // Opens the feature on the server. The first time it also pays the unlock reward.
  void UnLockCommander();
  void ClaimUnLockReward();

  // The profile calls these: the first when the player has claimed a new commander, the second
  // after any other change to an owned one.
  void RolesAdd(const Role& role);
  void RoleChanged();
  void RemoveExperienceRole(const std::vector<UniqueId>& commanderIds);

  void GetCurrentCommanderRole() const;

  // Presents the commander in a popup (commander_preview_window.h).
  void OpenUnlockCommanderPop(const Def<CommanderData>& commander, RoleInfoPopType type);
  // Whether the commanders' page can be opened. Its entries stay hidden while this is false.
  static bool IsAvailable() { return true; }
  void ShowCommanderList();
  // Appends the popup that tells how to get medals.
  void ShowGetMedalsPopup();
  bool HasNotificition() const;

  // The player's commanders have been fetched, or have changed.
  Event<> MetadataRefreshed;
  Event<> MetadataFailedToRefresh;
  // The attributes that commanders give to the equipped tank may have changed.
  Event<> TankCommanderStateRefreshed;
  Event<bool> UnLockCommanderAction;
  Event<const Def<CommanderFragmentData>&, int> ConvertSuccessAction;

 private:
  void OnCreated() override;
  void Follow(User::LocalProfile& player);
  TaskPtr<std::shared_ptr<Roles>> AskForRoles();
  static TaskPtr<std::shared_ptr<HandlerResponses::Metagame::TankCommanders>> AskForPosts();
  void TakeRoles();
  void TakePosts();
  // Divides the records into the player's own commanders and those on loan.
  void Sort(const Roles& all);
  void Publish();
  void CountEquippedTank();
  void BookLoan(const HandlerResponses::Metagame::ExperienceCardResult& loan);
  void BookExchange(UniqueId fragmentId, int amount);

  IdMap<Role> _roles, _experienceRoles;
  Posts _posts;
  UniqueId _player;  // The player to whom the records belong.
  // How many changes were booked here, and how many when the records were last asked for.
  int _changes = 0, _changesAtRequest = 0;
  bool _reported = false;
  bool _assigning = false;
  App::Feed<std::shared_ptr<Roles>> _roleFeed{{.request = [this] { return AskForRoles(); }}};
  App::Feed<std::shared_ptr<HandlerResponses::Metagame::TankCommanders>> _postFeed{
      {.request = AskForPosts}};
};

namespace App {

inline ::CommanderManager& CommanderManager() { return Get<::CommanderManager>(); }
void RefreshCommanderMetadata();

}  // namespace App
