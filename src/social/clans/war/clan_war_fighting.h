#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClanBadge;
class ClanWarBar;
struct ClanBadgeInfo;

// Where the player's clan stands: its name and badge, those of its opponent, the score, and the
// time until things change.
class ClanWarFighting final : public ui::Widget {
 public:
  // Picks one of the states below, and follows the war from then on.
  void Show();

  void ClanWarSetup();         // The war is on, or has just ended.
  void ClanWarRewardsSetup();  // Chests wait for the player.
  void ClanWarJoinSetup();     // The clan has signed up.
  void ClanWarNotJoinSetup();  // The clan can still sign up.
  void ClanWarNotStartSetup();

 private:
  void OnCreated() override;
  void ShowWar();
  void ShowOwnClan();
  void ShowState(const LocalizationKey& state, std::optional<DateTime> until);

  Ref<ClanBadge> _clanBadge, _opponentBadge;
  Ref<Text> _clanName, _clanScore, _opponentName, _opponentScore, _state, _clanWarTime;
  Ref<SceneObject> _opponent, _unknownOpponent;
  Ref<ClanWarBar> _bar;
  LocalizationKey _victoryKey = "clanWar.victory", _defeatKey = "clanWar.defeat",
                  _drawKey = "clanWar.draw", _runningKey = "clanWar.endsIn",
                  _joinedKey = "clanWar.signedUp", _notJoinedKey = "clanWar.notSignedUp",
                  _notStartedKey = "clanWar.nextSignUp";
  FIELDS(_clanBadge, _opponentBadge, _clanName, _clanScore, _opponentName, _opponentScore, _state,
         _clanWarTime, _opponent, _unknownOpponent, _bar, _victoryKey, _defeatKey, _drawKey,
         _runningKey, _joinedKey, _notJoinedKey, _notStartedKey)
};
