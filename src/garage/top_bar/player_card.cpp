/*
 * Keeps the card's texts and images in step with the profile and plays the rank-up animation.
 * Follow binds the profile's events to UpdateUser, asks for the league standing and, when a
 * rank-up is due, puts up the old rank. StartRankSliderAnim later plays from that state, and
 * RankUpPrve(false) brings the normal rank back at the end or when the card is hidden midway. The
 * league mark is set apart from UpdateUser, once the answer to the request has arrived.
 */
#include "garage/top_bar/player_card.h"

#include "app/catalogue.h"
#include "app/menu_flags.h"
#include "app/menus/follow_profile.h"
#include "app/requests/rankings.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "data/clans/player_clan_data.h"
#include "data/progress/flag_data.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/animation/curve.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "metagame/records/competition/rankings.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "social/clans/badges/clan_badge.h"
#include "social/profiles/profile_entries.h"
#include "social/ranks/rank_list_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/user_name.h"

REGISTER_COMPONENT(PlayerCard);

namespace {

constexpr float kNearlyThere = 0.9f, kSlideSeconds = 0.5f, kRankUpPause = 1.3f;
constexpr int kFirstGlowingRank = 17, kBattlesToLevelMark = 2;

// How far `score` has come from one rank to the next; 1 without a next rank.
float ShareBetween(int64_t score, const Def<RankData>& from, const Def<RankData>& to) {
  // Without a `from` the way starts at 0. A next rank that needs no more than the start would make
  // the divisor zero or negative, so it counts as reached. From 1000 to 3000, a score of 1500
  // gives 0.25. The result is not clamped.
  const int64_t start = from ? from->ScoreNeeded() : 0;
  if (!to || to->ScoreNeeded() <= start) return 1;
  return static_cast<float>(score - start) / static_cast<float>(to->ScoreNeeded() - start);
}

float RankShare() {
  const User::LocalProfile& profile = App::UserProfile();
  return ShareBetween(profile.Stats().Score, profile.Rank(), profile.NextRank());
}

}  // namespace

void PlayerCard::Wire(Wiring& w) {
  w.Click(_nameplateButton, &PlayerCard::OnNameplateButtonClick);
  w.Click(_rankButton, &PlayerCard::OnRankButtonClick);
  w.Click(_leagueButton, &PlayerCard::OnLeagueButtonClick);
  w.StartsHidden(_rankUpObj, _rankUpEffects, _leagueIconCheckPass, _currentRankSprite,
                 _currentRankText);
}

void PlayerCard::Follow() {
  // Tags in a clan's name then appear as plain characters instead of formatting the label.
  _clanName->SetRichText(false);
  _nameplateButton->SetEnabled(App::IsOwnProfileAvailable());
  _leagueButton->SetEnabled(App::AreLeaguesAvailable());
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    for (Event<>* changed :
         {&profile.NicknameChanged, &profile.FlagChanged, &profile.RankChanged,
          &profile.GradeChanged, &profile.PlayerLevelChanged, &profile.BattleStatsChanged,
          &profile.VipEndingDateChanged, &profile.ClanUpdated}) {
      changed->Bind(this, &PlayerCard::UpdateUser);
    }
    UpdateUser();
    // While the id is empty the exchange is not reached, so _askedLeague stays false and a later
    // call can still ask. After that the request is not repeated.
    if (!profile.Id().IsEmpty() && !std::exchange(_askedLeague, true))
      LocalLeaguePlayerDataUpdate();
  });
  if (App::TriggerRankUpgradePrompt()) RankUpPrve(true);
  // The animation turns the effects on but never off, so the next screen to hide takes them away.
  if (GameScreen::ScreenManager* screens = App::ScreenManager())
    screens->HideScreenEvent.Bind(this, [this] { _rankUpEffects->SetActive(false); });
}

// Hiding the card ends its animation, which must not leave the old rank behind.
void PlayerCard::OnDisabled() {
  // If the animation has not started yet, the old rank is left in place, so StartRankSliderAnim
  // can still play it.
  if (_rankUp.IsRunning() && _rankUpObj && _rankObj) RankUpPrve(false);
}

void PlayerCard::UpdateUser() {
  const User::LocalProfile& profile = App::UserProfile();
  // Without a flag the image keeps its earlier sprite, and the same goes for the league below.
  if (profile.CountryFlag()) _flag->SetSprite(profile.CountryFlag()->Sprite());
  _userName->Setup(profile);
  _userName->IsVip(profile.HasVip());  // The public card learns of a purchase at the next sign-in.
  _playLevel->SetText(_levelKey.GetLocalized(profile.Level()));
  _LevelUpGradeImage->SetActive(IsLevelUp());
  if (profile.League()) _leagueIcon->SetSprite(profile.League()->Sprite());
  UpdateUserRank();
  UpdateUserClan();
}

void PlayerCard::UpdateUserRank() {
  const User::LocalProfile& profile = App::UserProfile();
  const Def<RankData> rank = profile.Rank(), next = profile.NextRank();
  if (!rank) return;
  _badge->SetSprite(rank->Sprite());
  // Ranks are counted from 1 here, so a LevelNumber of 16 is the first to glow.
  _rankEffect->SetActive(rank->LevelNumber() + 1 >= kFirstGlowingRank);
  _rankTitle->SetText(rank->Title());
  _scoreLabel->SetText(
      Utils::MinifyLong(profile.Stats().Score) + "/" +
      (next ? Utils::MinifyLong(next->ScoreNeeded()) : _maxLocalizationKey.GetLocalized()));
  _rankSlider->SetFillAmount(RankShare());
  RankGradeWillUpAnim(IsSoonUp());
}

void PlayerCard::UpdateUserClan() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool hasClan = profile.HasClan();
  _noClan->SetActive(!hasClan);
  _clanName->SetActive(hasClan);
  _clanBadge->SetActive(hasClan);
  // The clan is dereferenced below, so a player without one must leave here.
  if (!hasClan) return;
  const PlayerClan& clan = *profile.PlayerClan()->Clan;
  _clanName->SetText(clan.name);
  ClanBadge::ShowIn(*_clanBadge, clan.badgeInfo);
}

void PlayerCard::RankGradeWillUpAnim(bool active) {
  _rankUpGradeImage->SetActive(active);
  _rankUpGradeCheckPass->SetActive(active);
}

// At the highest rank RankShare is 1, which would pass for nearly there, so a next rank is
// required first.
bool PlayerCard::IsSoonUp() { return App::UserProfile().NextRank() && RankShare() > kNearlyThere; }

bool PlayerCard::IsLevelUp() {
  const User::LocalProfile& profile = App::UserProfile();
  const Def<PlayerLevelData> next = profile.NextLevel();
  // With 50 battles needed, this is true from 48 on. A level that needs 0 battles gets no mark.
  return next && next->BattlesNeeded() != 0 &&
         profile.Stats().Battles + kBattlesToLevelMark >= next->BattlesNeeded();
}

bool PlayerCard::IsRankUp() const {
  // The next score is 0 until the standing arrives, and also when no higher league exists; the
  // test keeps it out of the division. Unlike RankShare this measures from 0, not from the start
  // of the present league, so 950 of 1000 is enough.
  return _LeagueNextScore != 0 &&
         static_cast<float>(_LeagueScore) / static_cast<float>(_LeagueNextScore) > kNearlyThere;
}

void PlayerCard::OnNameplateButtonClick() {
  App::ShowOwnProfile();
  ui::Sounds().PlayPopUpOpen();
}

void PlayerCard::OnRankButtonClick() {
  App::ScreenManager()->ShowScreen(Screens::RankWindow);
  ui::Sounds().PlayPopUpOpen();
}

void PlayerCard::OnLeagueButtonClick() { App::ShowLeagueLeaderboard(); }

// Swaps the normal rank for the rank-up view, or back. When there is no previous rank,
// PrveRankInfo calls this again with false, so the pair ends on the normal view.
void PlayerCard::RankUpPrve(bool startAnim) {
  _rankUpObj->SetActive(startAnim);
  _rankObj->SetActive(!startAnim);
  if (startAnim) PrveRankInfo(App::UserProfile().PreviousRank());
}

void PlayerCard::PrveRankInfo(const Def<RankData>& prev) {
  const Def<RankData>& rank = App::UserProfile().Rank();
  if (!prev) return RankUpPrve(false);
  _prevRankSprite->SetSprite(prev->Sprite());
  _prevRankText->SetText(prev->Title());
  _currentRankSprite->SetSprite(rank->Sprite());
  _currentRankText->SetText(rank->Title());
  // The share is kept because StartRankSliderAnim starts from it later. It is clamped because the
  // last score may lie outside the span between the two ranks.
  _prveSliderVale = Clamp01(ShareBetween(App::LastScore(), prev, rank));
  _prveSlider->SetFillAmount(_prveSliderVale);
}

void PlayerCard::StartRankSliderAnim() {
  // If the view is not visible there is nothing to play, and the normal rank is put back at once.
  // A second call during the animation changes nothing.
  if (!_rankUpObj->ActiveInHierarchy()) return RankUpPrve(false);
  if (!_rankUp.IsRunning()) _rankUp = Start(RankPrveSliderAnim(_prveSliderVale, 1));
}

Routine PlayerCard::RankPrveSliderAnim(float startVale, float endVale) {
  // The bar first fills up under the old rank. Then the new rank takes its place, and the bar
  // starts again from 0 up to the real share.
  co_await Slide(startVale, endVale);
  _prevRankSprite->SetActive(false);
  _prevRankText->SetActive(false);
  _currentRankSprite->SetActive(true);
  _currentRankText->SetActive(true);
  Settings& settings = Service<Settings>();
  // The stored key lets the effects appear once for each PublicGUID. Later rank-ups still slide,
  // but without them.
  if (const std::string key = "RankUpEffects_" + App::Env().PublicGUID(); !settings.HasKey(key)) {
    _rankUpEffects->SetActive(true);
    settings.SetString(key, key);
  }
  App::ScreenManager()->WindowschedulesAddTime(kRankUpPause);
  co_await Slide(0, RankShare());
  RankUpPrve(false);
}

Routine PlayerCard::Slide(float from, float to) {
  const Curve curve = Curve::EaseInOut(0, from, kSlideSeconds, to);
  for (float time = 0; time < kSlideSeconds; co_await NextFrame{}) {
    // Time moves on before the curve is read, so the last pass reads it at its end or beyond and
    // does not stop a frame short.
    time += Time::DeltaTime();
    _prveSlider->SetFillAmount(curve.Evaluate(time));
  }
}

// The lambda takes the card as a parameter because a coroutine copies its parameters into its own
// frame. A capture would live in the lambda object, which need not outlast this call.
void PlayerCard::LocalLeaguePlayerDataUpdate() {
  // The request outlasts the card's being hidden, so it runs on the application.
  App::GetInstance().Start([](Ref<PlayerCard> card) -> Routine {
    const auto place = App::GetPlayerInLeague(App::UserProfile().SubLeague());
    co_await place;
    // The card may be gone after the wait, so it is tested before its members are touched. A
    // failed request leaves the league mark as it was.
    if (!card || !place->ResultOr(nullptr)) co_return;
    const std::string& score = place->Result()->score;
    // from_chars leaves its target alone when the text is not a number, so such a score counts as
    // 0 instead of keeping the last value.
    card->_LeagueScore = 0;
    std::from_chars(score.data(), score.data() + score.size(), card->_LeagueScore);
    card->ShowLeagueProgress();
  }(this));
}

void PlayerCard::ShowLeagueProgress() {
  // The first pass finds the league with the highest score the player has reached, the second the
  // nearest level above it. With leagues at 0, 1000 and 2000, a score of 1200 gives the second and
  // the third. The list need not be sorted.
  Def<LeagueData> reached, next;
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->LevelScore() > _LeagueScore) continue;
    if (!reached || league->LevelScore() > reached->LevelScore()) reached = league;
  }
  if (!reached) return;
  for (const Def<LeagueData>& league : App::Leagues()) {
    if (league->Level() > reached->Level() && (!next || league->Level() < next->Level()))
      next = league;
  }
  // 0 stands for having no higher league, which IsRankUp answers with false.
  _LeagueNextScore = next ? next->LevelScore() : 0;
  _leagueIconCheckPass->SetActive(IsRankUp());
}
