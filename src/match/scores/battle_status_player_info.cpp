/*
 * Draws a row of the full scoreboard during a battle and plays the additions that the results make
 * to it. Show fills the row and keeps the place, the booster flag and whether it is the own
 * player. In the results, SetMachResultInfo takes the booster's bonus off the shown points, then
 * PlayIntegralIconAnim and PlayIntegralAnim follow in turn and count it back in. Both check the
 * booster flag again, so emptying the row in between stops the sequence.
 */
#include "match/scores/battle_status_player_info.h"

#include "battle/modes/integral_loot_spawner.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/teams_color.h"
#include "data/gear/skill_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "events/championship/championship_data.h"
#include "match/scores/place_text.h"
#include "match/scores/score_player_data.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BattleStatusPlayerInfo);

namespace {

constexpr int kHighRank = 17;
constexpr Color kOddRow{0.16470589f, 0.16470589f, 0.16470589f, 0.7f};
constexpr Color kEvenRow{0.043137256f, 0.047058824f, 0.047058824f, 0.7f};
constexpr Color kBountyRow{0, 0, 0, 0.2f};

// The span only refers to the championship's list, so it must not be kept longer than the entry.
// Without an entry it is empty, which callers treat as no bonus.
std::span<const HandlerResponses::RankBonus> BountyWarBonuses() {
  const auto& entry = Session().BountyWarChampionshipEntry;
  if (!entry) return {};
  return entry->championship->battle;
}

}  // namespace

void BattleStatusPlayerInfo::Wire(Wiring& w) {
  PlayerRow::Wire(w);
  w.StartsHidden(_rankScore, _skillImage, _arrow, _boxIcon, _iconMvp, _rankBounsGo);
}

void BattleStatusPlayerInfo::Show(const ScorePlayerData& data, const Standing& standing) {
  const TankNetwork::BattleProfile& profile = *data.profile;
  isPlayer = data.localPlayer;
  rank = standing.rank;
  SetVipinfor(data.ShowsVip(), profile.VipLevel());
  ShowInsignia(profile.CountryFlag(), profile.Rank());
  ShowSkill(profile.EquippedTechSkill());
  SetSideBarSprite(standing.isAlly);
  // A points war puts its points in the score column. SetMachResultInfo later reads the number
  // back from that label.
  ShowNumbers(standing.isIntegralWar ? data.score.integral : data.score.score, data.score.kills,
              data.score.deaths);
  _score->SetActive(standing.isIntegralWar || Session().CountsScores());
  SetHoldIntegralBuff(data.score.holdIntegralBuff);
  _rank->SetText(standing.isBountyWar ? std::to_string(rank) : PlaceText(rank));
  _revenge->SetActive(standing.isRevenge);

  // The own row is lit green and the killer's red; the own row wins if both apply.
  isPlayer || standing.isRevenge ? HightlightOn(isPlayer) : HightlightOff();
  ShowName(data, standing.isDimmed ? 0.5f : 1);
  ShowPlaceColors(standing.isTeams ? 0 : rank);
  const bool onTop3 = ShowTop3(standing.isBountyWar ? rank : 0, isPlayer, false);
  _background->SetActive(!onTop3);
  // The stripe gives way to the highlight on the own row, and to the top three look where that
  // applies.
  _backgroundImage->SetActive(!isPlayer && !onTop3);
  // Places alternate: 3 % 2 is 1 and takes the odd colour, 4 % 2 is 0 and takes the even one. A
  // bounty war uses one colour for its rows.
  _backgroundImage->SetColor(standing.isBountyWar ? kBountyRow : rank % 2 ? kOddRow : kEvenRow);
  SetBountyDoubleKillsIcon(standing.isBountyWar && data.IsDouble());
}

// Dimming changes the opacity and keeps the hue. The name gets it through its label's colour, the
// clan through the colour tag in its text.
void BattleStatusPlayerInfo::ShowName(const ScorePlayerData& data, float alpha) {
  constexpr Color kClan{0.8745098f, 0.6156863f, 0.22352941f};
  const auto shown = [](std::string_view name) {
    return Utils::WithoutBreaks(Utils::EscapeTags(name));
  };
  const std::string& clan = data.profile->ClanName();
  _userName->Setup(shown(data.profile->Nickname()), data.profile->IsPrime() || data.ShowsVip());
  _userName->SetNameColor(_userName->NameColor().WithAlpha(alpha));
  ShowClan(clan.empty() ? ""
                        : fmt::format("<color=#{}>[{}]</color>", kClan.WithAlpha(alpha).ToHex(),
                                      shown(clan)));
}

void BattleStatusPlayerInfo::SetEmpty() {
  PlayerRow::SetEmpty();
  // Clearing the booster flag also stops an animation that is still waiting for its delay.
  isPlayer = _holdIntegralBuff = false;
  rank = 0;
  ShowSkill(nullptr);
  ShowArrow(false);
  HightlightOff();
  // Show may have hidden the stripe for the own player or a top place, so it is switched on again.
  _backgroundImage->SetActive(true);
  _backgroundImage->SetColor(kBountyRow);
}

void BattleStatusPlayerInfo::ShowSkill(const Def<SkillData>& skill) {
  _skillImage->SetActive(static_cast<bool>(skill));
  if (skill) _skillImage->SetSprite(skill->Thumbnail());
}

void BattleStatusPlayerInfo::SetHoldIntegralBuff(bool holds) {
  _integralIcon->SetActive(_holdIntegralBuff = holds);
}

void BattleStatusPlayerInfo::ShowRankScore(int score) {
  _rankScore->SetActive(true);
  _rankScore->SetText(std::to_string(score));
}

void BattleStatusPlayerInfo::PointArrow(bool up) {
  // The unflipped picture points down, so up mirrors it vertically.
  _arrow->Object().SetLocalScale({1, up ? -1 : 1, 1});
  _arrow->SetColor(up ? ui::Theme::kGreen : ui::Theme::kRed);
}

void BattleStatusPlayerInfo::ShowArrow(bool show) { _arrow->SetActive(show); }

void BattleStatusPlayerInfo::SetSideBarSprite(bool isAlly) {
  ShowSideBar(Color::Rgb(isAlly ? 0x47BBFF : 0xF44B4B));
}

void BattleStatusPlayerInfo::HightlightOn(bool isAlly) {
  _background->SetColor(Color::Rgb(isAlly ? 0x3A7A54 : 0x693636, 178 / 255.f));
  SetTextColor(TeamsColor::Normal);
  ShowHighRank(kHighRank);
}

void BattleStatusPlayerInfo::HightlightOff() {
  _background->SetColor(Color::Clear());
  SetTextColor(TeamsColor::Normal);
  _rankEffect->SetActive(false);
}

void BattleStatusPlayerInfo::ShowAwards(bool chest, bool mvp) {
  _boxIcon->SetActive(chest);
  _iconMvp->SetActive(mvp);
  ShowArrow(false);
}

// Call this once for a filled row: on a booster holder's row a second call would take the reduced
// number for the total. With 120 points shown and a bonus of 20, the label drops to 100, the icon
// appears after the delay, and the points climb back to 120.
void BattleStatusPlayerInfo::SetMachResultInfo() {
  _integralIcon->SetActive(false);
  // A label without a number, as in an empty row, counts as 0.
  _totalIntegral = ParseNumber<int>(_score->GetText()).value_or(0);
  const std::optional<int> bonus = IntegralLootSpawner::BoosterBonus();
  // Without a bonus, or for a player who doesn't hold the booster, the full total simply stays on
  // the label.
  if (!bonus || !_holdIntegralBuff) return;
  _currentIntegral = _totalIntegral - *bonus;
  _score->SetText(std::to_string(_currentIntegral));
  Invoke("PlayIntegralIconAnim", _integralDelay, [this] { PlayIntegralIconAnim(); });
}

void BattleStatusPlayerInfo::PlayIntegralIconAnim() {
  if (!_holdIntegralBuff) return;
  _integralIcon->SetActive(true);
  // The icon lands from three times its size, and the points start counting when it has settled.
  _integralIcon->Object().SetLocalScale(Vector3(3));
  TweenScale(_integralIcon->Object(), Vector3(1), 0.3f).AppendCallback([this] {
    PlayIntegralAnim();
  });
}

void BattleStatusPlayerInfo::PlayIntegralAnim() {
  if (!_holdIntegralBuff) return;
  // Each step also stores the points it shows, so _currentIntegral keeps up with the label.
  TweenInt(*this, _currentIntegral, _totalIntegral, _integralDuration,
           [this](int points) { _score->SetText(std::to_string(_currentIntegral = points)); });
}

void BattleStatusPlayerInfo::SetRankBounsActive(int rankTemp) {
  // Hidden first, so that each early return below leaves no bonus from an earlier call.
  _rankBounsGo->SetActive(false);
  if (!Session().IsBountyWarMode()) return;
  const auto bonuses = BountyWarBonuses();
  const auto bonus = std::ranges::find(bonuses, rankTemp, &HandlerResponses::RankBonus::rank);
  // The check for empty tokens protects front() below; just the first token's amount is shown.
  if (bonus == bonuses.end() || bonus->tokens.empty()) return;
  _rankBounsText->SetText(std::to_string(bonus->tokens.front().amount));
  _rankBounsGo->SetActive(true);
}
