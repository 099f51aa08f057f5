/*
 * Turns one finished match into credits on the player's profile: score, currencies, tech points,
 * tokens, energy and lifetime totals. ApplyBattleRewardLocal leads through it. A settlement
 * multiplier raises the score first, Amounts then works out the figures without booking them,
 * AddSettlement puts its additions beside them, and the granting steps write to the profile. The
 * steps share _stats, a reference into the player's battle profile, so the league score, the
 * totals and the later reports see the raised score. Gains of soft currency and tech points are
 * reported before they are booked, because the report needs the old balance.
 */
#include "battle/session/match/battle_rewards.h"

#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/modes/integral_loot_spawner.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "core/analytics/events/commerce/chests.h"
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/competition.h"
#include "core/utils/prices.h"
#include "data/competitions/position_rewards.h"
#include "data/competitions/tournament_data.h"
#include "data/missions/new_mission_data.h"
#include "data/modes/play_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/storage/settings.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

using HandlerResponses::IntegralMissionType;

namespace {

// Rounding up turns the smallest excess into a whole unit. As a float, 1.1 is slightly more than
// 1.1, so a plain product with 10 can land just above 11 and end up as 12. That is why the product
// goes through DecimalProduct.
int RoundedUp(float factor, int amount) { return CeilToInt(Utils::DecimalProduct(amount, factor)); }
int Rounded(float factor, int amount) { return RoundToInt(factor * static_cast<float>(amount)); }
float VipFactor() { return User::Profile::Data().BattleRewardMultiplier(); }

void AddSettlement(EndGameReward& to,
                   const HandlerResponses::Metagame::SettlementRewardMultiplier& by) {
  // Gives only the extra part, never a deduction: a factor of 1 or less yields 0. With 1.5 and 5
  // the product 7.5 becomes 8, and the addition is 3.
  const auto addition = [](float factor, int amount) {
    return factor > 1 ? RoundedUp(factor, amount) - amount : 0;
  };
  to.settlementRewardMultiplier = by;
  // With a soft factor of 1.5, a base of 5 and a premium total of 8, the base addition is 8 - 5 =
  // 3 and the whole addition 12 - 8 = 4, which leaves 1 for the VIP part. Rounding the bonus of 3
  // by itself would make that part 2.
  to.baseSoftRewardAddition = addition(by.soft, to.baseSoftReward);
  // The addition is rounded once as a whole. If its two parts were rounded up separately, they
  // could add up to one coin too many.
  to.softRewardVipBonusAddition =
      addition(by.soft, to.softCurrencyRewardTotalPremium) - to.baseSoftRewardAddition;
  // Unlike the two soft additions, the plain and the premium one are alternatives here. Each
  // belongs to its own full amount, and GrantCurrencies takes one of them.
  to.techPointsRewardAddition = addition(by.localTechTreePoints, to.localTP);
  to.techPointsRewardPremiumAddition = addition(by.localTechTreePoints, to.localTPPremium);
  to.globalTechPointsRewardAddition = addition(by.techTreePoints, to.globalTP);
  to.globalTechPointsRewardPremiumAddition = addition(by.techTreePoints, to.globalTPPremium);
  Log::Debug(
      "addition - soft multiplier:{} - localTechTreePoints multiplier:{} - techTreePoints "
      "multiplier:{}",
      by.soft, by.localTechTreePoints, by.techTreePoints);
}

void ReportGain(Analytics::Text item, int gain, int before) {
  Analytics::SendItemChangeThinkingLogEvent(item, item, "obtain", gain, before,
                                            int64_t{before} + gain, "BattleReward", "unKnow");
}

template <class Kind>
Def<TokenData> FirstToken() {
  // The first match in catalogue order wins. Without one the result is null, which AddTokens
  // accepts.
  for (const Def<TokenData>& token : Catalogue::Current().tankTokenDatas) {
    if (token.As<Kind>()) return token;
  }
  return nullptr;
}

void AddTokens(User::Inventory& inventory, const Def<TokenData>& token, int amount) {
  // Lets the callers pass a missing token or an amount of 0 without checking.
  if (!token || amount < 1) return;
  // A stack that the player holds already is topped up; a new item is made only if there is none.
  const auto held = inventory.Find<TokenItem>(IdOf(token));
  inventory.Add(held ? held : token->CreateItem(), amount);
}

}  // namespace

// Session, player, standing and card are kept by reference and must outlive this object. The
// victory is decided here once, so raising the score later can't change it.
BattleRewards::BattleRewards(TankNetworkManager& session, User::LocalProfile& player,
                             const MatchStanding& standing, TankNetwork::BattleProfile& card)
    : _session(session),
      _player(player),
      _standing(standing),
      _card(card),
      _stats(card.Stats()),
      _host(BattleHost::Current()),
      _victory(standing.HasWon(card)) {}

BattleRewards::Granted BattleRewards::ApplyBattleRewardLocal(std::optional<ChestPrize> prize,
                                                             int teamMatchRank) {
  const std::optional<Settlement> settlement = FindSettlement();
  // Must come before anything reads the score: the league score, the totals, the battle pack and
  // the clan missions all take the multiplied one.
  if (settlement) MultiplyScore(settlement->score);
  _player.SetLeagueScore(_player.LeagueScore() + _stats.score);
  ReportCompetitions(prize.has_value());
  if (_session.IsIntegralWarMode()) ReportPointsWar();

  EndGameReward amounts = Amounts();
  // The additions are worked out from the finished amounts, so this can't move above Amounts.
  if (settlement) AddSettlement(amounts, *settlement);
  amounts.prize = std::move(prize);
  amounts.teamReward = TeamMatchRewardsHandle(teamMatchRank);
  amounts.teamRank = teamMatchRank;
  const int reward = GrantCurrencies(amounts);
  GrantTokens(amounts.teamReward);
  Hud().SetEndGameReward(amounts);

  if (_session.IsMode(GameMode::FreeForAll) && _standing.IsSecondOrThird(_card.PlayerId()))
    _host.AddNoviceRewardTotalBattles();
  GrantLoot(amounts);
  ReturnEntryOfDraw();
  CountBattle();
  ReportProgress();
  // A multiplier of 0 tells the caller that no settlement applied.
  return {reward, settlement ? settlement->score : 0};
}

std::optional<BattleRewards::Settlement> BattleRewards::FindSettlement() const {
  const auto& addition = User::Profile::Data().AdditionData();
  if (!addition) return std::nullopt;
  const auto isThisMode = [this](const Def<ModeData>& mode) {
    return IdOf(mode) == _session.PlayData()->ModeId();
  };
  // In a points war or a PvE match the number of tanks isn't asked for, and the entry for 0 tanks
  // is looked up instead.
  const bool troopCounts = !_session.IsIntegralWarMode() && !_session.IsPveMode();
  const Settlement* found =
      addition->tankNum.Find(troopCounts ? _session.EquippedAvailableTankCountInBattle() : 0);
  // Both must fit, the number of tanks and the mode. An empty mode list fits no mode.
  if (!found || std::ranges::none_of(addition->tankModeIdFiler, isThisMode)) return std::nullopt;
  return *found;
}

void BattleRewards::MultiplyScore(float multiplier) {
  Log::Debug("base score total:{}", _stats.score);
  // A factor below 1 leaves the score alone, so the score can't sink here.
  if (multiplier >= 1) _stats.score = RoundedUp(multiplier, _stats.score);
  Log::Debug("addition score - multiplier:{} total:{}", multiplier, _stats.score);
}

void BattleRewards::ReportCompetitions(bool prizeWon) const {
  if (const auto tournament = _session.Tournament())
    Hud().ShowTournamentFeedback(IdOf(tournament), prizeWon);
  if (const auto& entry = _session.ChampionshipEntry) {
    // Only LastManStanding scores by place. In the other modes the list stays empty and the kills
    // are reported.
    const auto byPlace =
        _session.IsMode(GameMode::LastManStanding) ? _host.RankScores(*entry) : std::vector<int>();
    // Places beyond the list get its last score: with three scores, index 4 is cut to 2. The cast
    // would make a negative index huge, so it would end there too.
    const auto place = static_cast<size_t>(_standing.IndexOf(_card.PlayerId()));
    _host.UpdatePlayerScore(byPlace.empty() ? _stats.kills
                                            : byPlace[std::min(place, byPlace.size() - 1)]);
  }
  if (const auto& entry = _session.BountyWarChampionshipEntry)
    _host.UpdateBountyWarPlayerScore(_stats.kills * (_host.IsDoubleBattle(*entry) ? 2 : 1),
                                     _stats.deaths);
}

void BattleRewards::ReportPointsWar() const {
  const auto* score = _standing.ScoreOf(_card.PlayerId());
  if (!score) return;
  if (const std::optional<int> bonus = IntegralLootSpawner::BoosterBonus()) {
    // Separates the small pick-ups from the big one. With 50 points, a held buff and a bonus of
    // 20, the first event reports 30 and the second 20.
    Analytics::GetIntegralThinkingLogEvent("pointsbattle_smalltools",
                                           score->integral - score->holdIntegralBuff * *bonus);
    if (score->holdIntegralBuff)
      Analytics::GetIntegralThinkingLogEvent("pointsbattle_bigtools", *bonus);
  }
  if (_victory) _host.RefreshIntegralMission(IntegralMissionType::integralWarMVP, 1);
  _host.RefreshIntegralMission(IntegralMissionType::integralWarColletToken, score->integral);
}

int BattleRewards::GetLeagueBaseSoftReward(bool victory) const {
  // A team match pays no league reward; its winners get tokens through TeamMatchRewardsHandle.
  if (_session.IsTeamMatchMode()) return 0;
  return victory ? _player.League()->RewardWin() : _player.League()->RewardLose();
}

int BattleRewards::GetLeagueBaseTechPointsReward(bool victory) const {
  if (_session.IsTeamMatchMode()) return 0;
  return victory ? _player.League()->TechPointsWin() : _player.League()->TechPointsLose();
}

EndGameReward BattleRewards::Amounts() const {
  EndGameReward amounts{.nSoftPacks = _stats.GetCollected(MapItemType::SoftCurrencyItem),
                        .nHardPacks = _stats.GetCollected(MapItemType::HardCurrencyItem),
                        .nGasPacks = _stats.GetCollected(MapItemType::GasItem),
                        .nScorePacks = _stats.GetCollected(MapItemType::ScoreItem),
                        .integral = _card.Integral()};
  // A points war pays neither league money nor tech points. Only the collected packs and the
  // points are filled in, and the rest keeps its defaults.
  if (_session.IsIntegralWarMode()) return amounts;

  amounts.softCurrency = GetLeagueBaseSoftReward(_victory);
  amounts.baseSoftReward =
      amounts.softCurrency + amounts.nSoftPacks * _player.League()->RewardDropSoft();
  // Set before the PvE return, so that the total equals the base there. AddSettlement then finds
  // no difference between the two and the VIP addition comes out as 0.
  amounts.softCurrencyRewardTotalPremium = amounts.baseSoftReward;
  amounts.localTP = GetLeagueBaseTechPointsReward(_victory);
  amounts.globalTP = _player.ConvertToGlobalTechPoints(amounts.localTP);
  // The remaining premium fields stay unset for PvE, which is why GrantCurrencies ignores the VIP
  // status there.
  if (_session.IsPveMode()) return amounts;

  // This is not calculated as (factor - 1) * amount: in floating point that can be a little more
  // than the bonus, and would be rounded up to one coin too many.
  const int softRewardVipBonus =
      RoundedUp(VipFactor(), amounts.baseSoftReward) - amounts.baseSoftReward;
  Log::Debug("softRewardVipBonus:{}", softRewardVipBonus);
  amounts.softCurrencyRewardTotalPremium += softRewardVipBonus;
  // Not part of the credited sum. It is the league's reward alone, without packs, and
  // GrantCurrencies returns it for a VIP.
  amounts.softCurrencyPremium = Rounded(VipFactor(), amounts.softCurrency);
  amounts.localTPPremium = RoundedUp(VipFactor(), amounts.localTP);
  // Converted from the local points after their rounding, not multiplied from globalTP, so both
  // premium figures rest on the same number.
  amounts.globalTPPremium = _player.ConvertToGlobalTechPoints(amounts.localTPPremium);
  return amounts;
}

int BattleRewards::GrantCurrencies(const EndGameReward& a) {
  const bool vip = _player.HasVip() && !_session.IsPveMode();
  // The base addition goes to everybody. With a base of 5, a premium total of 8 and additions of 3
  // and 1, a VIP gets 3 + 8 + 1 = 12 and the others 3 + 5 = 8.
  const int soft =
      a.baseSoftRewardAddition +
      (vip ? a.softCurrencyRewardTotalPremium + a.softRewardVipBonusAddition : a.baseSoftReward);
  const int local = vip ? a.localTPPremium + a.techPointsRewardPremiumAddition
                        : a.localTP + a.techPointsRewardAddition;
  const int global = vip ? a.globalTPPremium + a.globalTechPointsRewardPremiumAddition
                         : a.globalTP + a.globalTechPointsRewardAddition;
  Log::Debug("final soft:{} - final localTechTreePoints:{} - final globalTechTreePoints:{}", soft,
             local, global);

  _host.UpDateNewMissionProgress(NewMissionType::NEWACCUMULATESOFT, soft);
  // The reports take the balance before the gain, so they must precede the setters below.
  ReportGain("TechPoints", local + global, _player.TotalTechPoints());
  ReportGain("Soft", soft, _player.SoftCurrency());
  _player.SetSoftCurrency(_player.SoftCurrency() + soft);
  // The profile's own balance takes the global points only; the local ones go to the tanks.
  _player.SetTechPoints(_player.TechPoints() + global);
  AddTechPointsForTanks(local);
  return vip ? a.softCurrencyPremium : a.softCurrency;
}

void BattleRewards::AddTechPointsForTanks(int techPoints) {
  // Each equipped tank gets the full amount; it isn't shared out. Empty slots and tanks that the
  // inventory doesn't hold are passed over.
  for (const auto& equipped : _player.EquippedTanks()) {
    const auto tank = equipped ? _player.Inventory().Find<TankItem>(equipped->UniqueId()) : nullptr;
    if (tank) tank->SetTechPoints(tank->TechPoints() + techPoints);
  }
}

std::optional<TokenItemReward> BattleRewards::TeamMatchRewardsHandle(int pos) const {
  // A negative rank stands for a player who isn't among the winners.
  if (pos < 0 || !_session.IsTeamMatchMode()) return std::nullopt;
  const auto& tiers = Catalogue::Current().teamTierDatas;
  const auto tier = std::ranges::find_if(tiers, [this](const auto& each) {
    return each->Tier() == _session.PlayData()->Mode()->Tier();
  });
  // The list of rewards may be shorter than the list of winners. A rank beyond its end brings
  // nothing.
  if (tier == tiers.end() || pos >= std::ssize((*tier)->Rewards())) return std::nullopt;
  const std::vector<TokenItemReward>& tokens = (*tier)->Rewards()[pos].tokens;
  // Of the tokens listed for a place only the first is handed out.
  return tokens.empty() ? std::nullopt : std::optional(tokens.front());
}

void BattleRewards::GrantTokens(const std::optional<TokenItemReward>& teamReward) {
  User::Inventory& inventory = _player.Inventory();
  // Only a token of the TankTokenData kind is credited here.
  if (teamReward && teamReward->tankTokenData.As<TankTokenData>()) {
    AddTokens(inventory, teamReward->tankTokenData, teamReward->amount);
    Log::Debug("teamReward:{} - {}", IdOf(teamReward->tankTokenData), teamReward->amount);
  }
  AddTokens(inventory, FirstToken<IntegralTokenData>(), _card.Integral());
  // IndexOf counts from 0, but the medals are asked for by a place that counts from 1.
  if (const auto& entry = _session.BountyWarChampionshipEntry)
    AddTokens(inventory, FirstToken<CommanderMedalData>(),
              _host.BountyWarMedals(*entry, _standing.IndexOf(_card.PlayerId()) + 1));
}

// Only the gems and the energy are added here. The coins are part of the soft reward already.
void BattleRewards::GrantLoot(const EndGameReward& amounts) {
  const LeagueData& league = *_player.League();
  const int soft = amounts.nSoftPacks * league.RewardDropSoft(),
            hard = amounts.nHardPacks * league.RewardDropHard();
  // This reports the coins without booking them. The VIP share is rounded to the nearest coin
  // here, while the credited bonus is rounded up.
  Analytics::ChangeCurrencyAnalytics(
      Currency::Soft, _player.HasVip() ? Rounded(VipFactor(), soft) : soft, "BattleLoot");
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, hard, "BattleLoot");
  _player.SetHardCurrency(_player.HardCurrency() + hard);
  _player.SetEnergy(_player.Energy() + amounts.nGasPacks * league.RewardDropGas());
}

// In a team match, the players' entry fees pay for the winners' tokens. After a draw nobody wins
// any, so the fee is returned.
void BattleRewards::ReturnEntryOfDraw() {
  if (_session.IsTeamMatchMode() && _standing.VictoryTeam() == GameTeam::None)
    _player.SetHardCurrency(_player.HardCurrency() + _session.PlayData()->Mode()->HardCurrency());
}

void BattleRewards::CountBattle() {
  constexpr int kBattlesOfGrace = 3;
  // Works on the totals as one value and writes them back with SetStats, so a change below counts
  // only if it is made before that call.
  User::BattleStats totals = _player.Stats();
  if (!_session.IsBountyWarMode() && !_session.IsIntegralWarMode()) {
    // A team match adds a win or a loss but no battle. Bounty and points wars add none of the
    // three.
    totals.Battles += !_session.IsTeamMatchMode();
    ++(_victory ? totals.Wins : totals.Loses);
  }
  // The match just counted is included, so a player with two earlier battles can get his first
  // lost one now. The test is for the top place, not for _victory.
  if (totals.Battles >= kBattlesOfGrace && !_standing.IsOnTop(_card)) SetLoserChanges();
  totals.Kills += _stats.kills;
  totals.Deaths += _stats.deaths;
  totals.ShotsFired += _stats.Shots();
  totals.ShotsHit += _stats.Hits();
  totals.DistanceDriven += RoundToInt(_stats.distanceDriven);
  totals.Score += _stats.score;
  // Overwritten by each match, while Score above adds up over all of them.
  totals.ScoreEarnedInBattle = _stats.score;
  _player.SetStats(totals);
  _host.InjectBattleStats();
}

// Counts the player's lost battles. The results window reads the count.
void BattleRewards::SetLoserChanges() const {
  // The player's id is in the key, so two profiles on one device are counted apart.
  const std::string key = _player.PublicId().ToString() + "SetLoserChanges1";
  Service<Settings>().SetInt(key, Service<Settings>().GetInt(key) + 1);
}

void BattleRewards::ReportProgress() const {
  if (!_session.IsBountyWarMode() && !_session.IsIntegralWarMode() && !_session.IsPveMode())
    _host.PiggyBankBattleDeposit();
  if (const auto pack = _host.BattlePack()) {
    // A full pack gets -1 in place of the score.
    const int difference = pack->full ? -1 : _stats.score;
    _host.SetBattlePackPointsDiff(difference);
    // The reported total is kept within the pack: 90 points and a score of 30 give 100 if 100 open
    // it, though the difference handed to the host stays 30.
    Analytics::BattlePackPointsReceived(pack->points,
                                        Clamp(pack->points + difference, 0, pack->pointsToOpen));
  }
  _host.CheckClanMissionWar(_card, _standing.finalScores, _victory, *_session.GameRules());
}
