#pragma once

#include <memory>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "profile/fwd.h"
#include "ui/window.h"

class ProfileClan;
class ProfileFigure;
class ProfileLeague;
class ProfileMedals;
class ProfileStatistics;
class TankListItem;

// What anybody may see of a player, and what the viewer may do about him. `App::ShowProfileOf`
// opens it.
class UserProfileWindow : public GameScreen::Window {
 public:
  // The player has been thrown out of the viewer's clan.
  Event<UniqueId> KickPlayerAction;

  void Setup(std::shared_ptr<const User::Profile> userProfile);
  virtual void SetFlag(Def<FlagData> flagData);
  virtual void SetClan();
  // Shows what the viewer's rights in his clan allow.
  virtual void SetButtons();
  // Where the report comes from, until the next `Setup`.
  void SetReportMessage(std::string message) { _messageToReport = std::move(message); }

  void KickPlayer();
  void PromotePlayer() { ChangeLevel(true); }
  void DemotePlayer() { ChangeLevel(false); }
  void InvitePlayer();
  void ReportPlayer();
  void ShowLegionWindow();

 protected:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  bool IsOwn() const;

  std::shared_ptr<const User::Profile> _userProfile;
  Ref<ProfileFigure> _figure;
  Ref<ProfileMedals> _medals;
  Ref<ProfileClan> _clan;

 private:
  void ChangeLevel(bool promote);
  // Sends a request about this player to the viewer's clan. The window closes once it is granted.
  void AskClan(Button& button, std::function<TaskPtr<bool>(UniqueId clan, UniqueId player)> request,
               std::function<void()> granted = {});

  Def<FlagData> _currentFlag;
  std::string _messageToReport;

  Ref<ProfileStatistics> _statistics;
  Ref<ProfileLeague> _league;
  std::vector<Ref<TankListItem>> tankLists;
  Optional<Button> _kickOut, _demote, _promote, _viewClan, _invite, _reportButton;
  LocalizationKey _kickPlayerMessageKey = "profile.kickQuestion";
  FIELDS_AND(GameScreen::Window, _figure, _statistics, _league, _medals, _clan, tankLists, _kickOut,
             _demote, _promote, _viewClan, _invite, _reportButton, _kickPlayerMessageKey)
};
