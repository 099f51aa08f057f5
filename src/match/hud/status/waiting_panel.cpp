/*
 * Fills in and switches the banners that are seen before a match, and updates the seconds until it
 * starts. Ordinary modes and tournaments share one banner with its title, icon and tip, so the
 * later call overwrites the earlier. Both also choose the hint for the mode, while the clan war
 * and bounty war banners leave that hint as it is. A banner's texts are set before `ShowBanner`
 * activates it.
 */
#include "match/hud/status/waiting_panel.h"

#include "app/session.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/mode_data.h"
#include "data/progress/rank_data.h"
#include "engine/animation/animator.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/clans/clan_war.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "ui/texts/player_text.h"

REGISTER_COMPONENT(WaitingPanel);

void WaitingPanel::ShowMode(const ModeData& mode) {
  _tournamentTitle->SetText(mode.Title());
  // A profile without a rank leaves the former picture.
  if (const Def<RankData>& rank = App::UserProfile().Rank())
    _tournamentIcon->SetSprite(rank->Sprite());
  _tournamentTip->SetText(mode.Goal());
  ShowBanner(*_tournamentWaitingPanel);
  ChooseTutorialKey(mode.GameMode());
}

void WaitingPanel::ShowTournament(const TournamentData& tournament) {
  _tournamentTitle->SetText(tournament.Title());
  _tournamentIcon->SetSprite(tournament.Thumbnail());
  // The values go in this order: the wins needed, then the losses allowed.
  _tournamentTip->SetText(
      _tournamentTipKey.GetLocalized(tournament.WinsNeeded(), tournament.MaxLoses()));
  ShowBanner(*_tournamentWaitingPanel);
  ChooseTutorialKey(GameMode::DeathMatch);  // Its battles are fought in teams.
}

void WaitingPanel::ShowClanWar(const HandlerResponses::Clans::ClanWarResult* war) {
  if (war) {
    ClanBadge::ShowIn(
        *_clanBadge, ClanBadgeInfo{war->clanBadgeShape, war->clanBadgeOverlay, war->clanBadgeSymbol,
                                   war->clanBadgeShapeColor, war->clanBadgeOverlayColor,
                                   war->clanBadgeSymbolColor});
    ClanBadge::ShowIn(*_opponentBadge,
                      ClanBadgeInfo{war->opponentBadgeShape, war->opponentBadgeOverlay,
                                    war->opponentBadgeSymbol, war->opponentBadgeShapeColor,
                                    war->opponentBadgeOverlayColor, war->opponentBadgeSymbolColor});
    // Escaped, so that tags in a clan's name are shown as text and not taken as markup.
    _clanName->SetText(Utils::EscapeTags(war->clanName));
    _opponentName->SetText(Utils::EscapeTags(war->opponentName));
  }
  ShowBanner(*_clanWarSyncBattleWaitingPanel);
}

void WaitingPanel::ShowBountyWar() {
  ShowBanner(*_bountyWarWaitingPanel);
  _bountyWarWaitingPanelEffect->SetActive(true);
}

void WaitingPanel::HideBanners() {
  _tournamentWaitingPanel->SetActive(false);
  _clanWarSyncBattleWaitingPanel->SetActive(false);
}

void WaitingPanel::ShowBanner(SceneObject& banner) {
  HideBanners();
  banner.SetActive(true);
}

// Modes other than these three leave the hint that was there.
void WaitingPanel::ChooseTutorialKey(GameMode mode) {
  if (mode == GameMode::Conquest) _BattleFieldText->SetText(_ConquesLocalizationKey.GetLocalized());
  if (mode == GameMode::DeathMatch)
    _BattleFieldText->SetText(_DeathMatchLocalizationKey.GetLocalized());
  if (mode == GameMode::FreeForAll)
    _BattleFieldText->SetText(_FreeForAllLocalizationKey.GetLocalized());
}

void WaitingPanel::ShowStartsIn(int seconds) {
  std::string text = fmt::to_string(seconds);
  // The label itself remembers the last number: a repeated 5 returns here, and a 4 after it sets
  // the text and plays the beat once.
  if (text == _startsIn->GetText()) return;
  _startsIn->SetText(std::move(text));
  _startsInAnimator->Play("Beat");
}

std::string WaitingPanel::BountyWarRound(int round) const {
  // Rounds count from zero: 0 takes the first text, and 1 or more the second.
  return (round != 0 ? _bountyWarRound2Key : _bountyWarRound1Key).GetLocalized();
}
