/*
 * Declares a panel whose banner, hint and seconds can be set by separate calls, so that the
 * count-down can run on while the banner stays.
 */
#pragma once

#include "battle/fwd.h"
#include "match/hud/hud_panel.h"
#include "metagame/records/fwd.h"
#include "platform/localization/localization_key.h"

// Tells what is played while the match waits to begin, and counts down to it.
class WaitingPanel final : public HudPanel {
 public:
  void ShowMode(const ModeData& mode);
  void ShowTournament(const TournamentData& tournament);
  // If there is no record, only the banners change.
  void ShowClanWar(const HandlerResponses::Clans::ClanWarResult* war);
  void ShowBountyWar();
  // Leaves the hint, the seconds and the texts of the banners as they are.
  void HideBanners();
  // Changes the hint alone, with no banner; `ShowMode` and `ShowTournament` call it too.
  void ChooseTutorialKey(GameMode mode);
  // May be repeated with the same number: the beat plays when the number changes.
  void ShowStartsIn(int seconds);
  std::string BountyWarRound(int round) const;

 private:
  void ShowBanner(SceneObject& banner);

  Ref<Text> _startsIn;
  Ref<Animator> _startsInAnimator;
  Ref<SceneObject> _tournamentWaitingPanel, _clanWarSyncBattleWaitingPanel;
  Ref<SceneObject> _bountyWarWaitingPanel, _bountyWarWaitingPanelEffect;
  Ref<Text> _tournamentTitle, _tournamentTip, _BattleFieldText, _clanName, _opponentName;
  // The icon is the player's rank for a mode, and the thumbnail for a tournament.
  Ref<Image> _tournamentIcon, _clanBadge, _opponentBadge;
  LocalizationKey _tournamentTipKey = "hud.tournamentTip";
  // `BountyWarRound` takes this one for round 0.
  LocalizationKey _bountyWarRound1Key = "hud.bountyWarRound1";
  LocalizationKey _bountyWarRound2Key = "hud.bountyWarRound2";
  LocalizationKey _FreeForAllLocalizationKey = "hud.hint.freeForAll";
  LocalizationKey _DeathMatchLocalizationKey = "hud.hint.deathMatch";
  LocalizationKey _ConquesLocalizationKey = "hud.hint.conquest";
  FIELDS(_startsIn, _startsInAnimator, _tournamentWaitingPanel, _clanWarSyncBattleWaitingPanel,
         _bountyWarWaitingPanel, _bountyWarWaitingPanelEffect, _tournamentTitle, _tournamentTip,
         _BattleFieldText, _clanName, _opponentName, _tournamentIcon, _clanBadge, _opponentBadge,
         _tournamentTipKey, _bountyWarRound1Key, _bountyWarRound2Key, _FreeForAllLocalizationKey,
         _DeathMatchLocalizationKey, _ConquesLocalizationKey)
};
