#pragma once

#include "data/clans/clan_war_week.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

class ClanWarFighting;
class SyncBattleInvitation;

// The clan war's tab of the clan's page: the stage of the week, where the clan stands, and the ways
// to the other pages of the war.
class SocialBattleWindow final : public GameScreen::Window {
 public:
  // Rewards wait for the player.
  static bool HasAlert();

  void Show() override;
  // Leads to what matters now: the sign-up, the running war, or the week's plan.
  void ShowClanWar();
  // Explains who may sign the clan up.
  void ShowLockedTips();

 private:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override;
  void RefreshWarStatusInfo();

  Ref<SceneObject> _registering, _inBattle, _inSettlement, _redFlag, _greenFlag, _waits;
  Ref<ClanWarFighting> _fighting;
  Ref<SyncBattleInvitation> _syncBattles;
  Ref<Text> _stageTime, _mainText;
  Ref<Button> _mainButton, _collectButton, _lockedTipsButton, _scheduleButton;
  LocalizationKey _lockedTipsKey = "clanWar.whoSignsUp", _signedUpKey = "clanWar.signUpDetails",
                  _detailsKey = "clanWar.details", _overviewKey = "clanWar.schedule";
  FIELDS_AND(GameScreen::Window, _registering, _inBattle, _inSettlement, _redFlag, _greenFlag,
             _waits, _fighting, _syncBattles, _stageTime, _mainText, _mainButton, _collectButton,
             _lockedTipsButton, _scheduleButton, _lockedTipsKey, _signedUpKey, _detailsKey,
             _overviewKey)
};
