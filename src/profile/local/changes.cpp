/*
 * Applies rewards and purchases to the profile. `ApplyChange` tests a change against one interface
 * after another, so an object that implements several has all of those effects. Each effect works
 * out a new value from the current one and hands it to a setter or to `AddCurrencies`. Score, tank
 * shreds and tokens from a server pack take a path of their own, as does the reward for renewing
 * VIP.
 */
#include "core/analytics/events/commerce/payments.h"
#include "core/analytics/events/commerce/store.h"
#include "core/analytics/events/progression.h"
#include "data/progress/vip_level_data.h"
#include "data/tokens/token_data.h"
#include "metagame/records/game_data/pack.h"
#include "profile/local/state.h"

namespace User {

void ReportHardAndSoft(int hard, int soft, std::string_view reason) {
  // An empty reason turns off these reports, but the change itself is still applied by the caller.
  if (reason.empty()) return;
  Analytics::ChangeCurrencyAnalytics(Currency::Hard, hard, reason);
  Analytics::ChangeCurrencyAnalytics(Currency::Soft, soft, reason);
}

void LocalProfile::ApplyChanges(const ProfileChanges& changes, std::string_view reason) {
  for (const auto& change : changes) ApplyChange(*change, reason);
}

void LocalProfile::ApplyChange(const IProfileChange& change, std::string_view reason,
                               bool getTankShredCurrency) {
  if (const auto* energy = dynamic_cast<const IEnergyChange*>(&change)) ApplyEnergyChange(*energy);
  if (const auto* currency = dynamic_cast<const ICurrencyChange*>(&change)) {
    ReportHardAndSoft(currency->HardCurrency(), currency->SoftCurrency(), reason);
    ApplyCurrencyChange(*currency, getTankShredCurrency);
  }
  if (const auto* tech = dynamic_cast<const ITechPointsChange*>(&change)) {
    if (!reason.empty())
      Analytics::ChangeCurrencyAnalytics(Currency::GlobalTechPoints, tech->TechPoints(), reason);
    ApplyTechPointsChange(*tech);
  }
  if (const auto* vip = dynamic_cast<const IVipChange*>(&change)) {
    // Must come before the VIP time is extended: the reward is for players whose VIP has lapsed,
    // and after `ApplyVipChange` they would count as active.
    GetVipRenewReward();
    ApplyVipChange(*vip);
  }
  if (const auto* points = dynamic_cast<const IVipPointsChange*>(&change))
    ApplyVipPointsChange(*points);
  if (const auto* free = dynamic_cast<const IFreeEnergyChange*>(&change))
    ApplyFreeEnergyChange(*free);
  if (const auto* nickname = dynamic_cast<const INicknameChange*>(&change))
    ApplyNicknameChange(*nickname);
}

void LocalProfile::ApplyEnergyChange(const IEnergyChange& change) {
  // Filling up comes first and the change's own energy is added on top. With 30 of 100 energy and
  // a change of 20, this sets 120 if `MaxOut` holds and 50 if not.
  if (change.MaxOut()) SetEnergy(MaxEnergy());
  SetEnergy(SaturatingAdd(Energy(), change.Energy()));
}

void LocalProfile::ApplyCurrencyChange(const ICurrencyChange& change, bool getTankShredCurrency) {
  AddCurrencies(change.SoftCurrency(), change.HardCurrency(),
                getTankShredCurrency ? change.TankShredCurrency() : 0,
                std::max(change.PointCurrency(), 0));
  Analytics::SendTankTokenChangeThinkingLogEvent("AddForShop", change.TankShredCurrency());
}

void LocalProfile::ApplyTechPointsChange(const ITechPointsChange& change) {
  SetTechPoints(SaturatingAdd(TechPoints(), change.TechPoints()));
}

void LocalProfile::ApplyVipChange(const IVipChange& change) {
  // Time left is kept, and time since a lapse is not charged. 30 days added to 3 remaining give
  // 33; if VIP ended 5 days ago, they give 30 from now.
  SetVipEndingDate(std::max(VipEndingDate(), ServerClock::Now()) + change.Duration());
}

void LocalProfile::ApplyVipPointsChange(const IVipPointsChange& change) {
  const int gain = change.VipPoints();
  // The packs of the levels passed may bring points of their own.
  SetVipLevel(IData::VipLevels().GetByVipPoints(SaturatingAdd(VipPoints(), gain)));
  // The points are read again, since setting the level may have raised them. From 90 with a gain
  // of 20, the level is chosen for 110; if its packs bring 5, the total becomes 115.
  SetVipPoints(SaturatingAdd(VipPoints(), gain));
  Log::Debug("VipPoinsVariation {} {}", gain, VipPoints());
  Analytics::VipPoinsVariation(gain, VipPoints());
}

void LocalProfile::ApplyFreeEnergyChange(const IFreeEnergyChange& change) {
  // Unlike VIP time, free energy does not add up; the later end wins. With 2 hours left, a change
  // of 1 hour has no effect and one of 3 hours sets 3.
  SetFreeEnergyEndingDate(std::max(FreeEnergyEndingDate(), ServerClock::Now() + change.Duration()));
}

void LocalProfile::ApplyNicknameChange(const INicknameChange&) {
  SetAvaiableNicknameChanges(SaturatingAdd(AvaiableNicknameChanges(), 1));
}

void LocalProfile::ApplyScoreChange(const IScoreChange& change) {
  BattleStats stats = Stats();
  stats.Score = SaturatingAdd(stats.Score, change.Score());
  SetStats(stats);
}

void LocalProfile::AppChangeConjoinedPackTool(const HandlerResponses::Metagame::Pack& pack) {
  // An empty optional is not greater than 0, so the value is read only when there is one.
  if (pack.score > 0) ApplyScoreChange(ScoreChange(*pack.score));
  if (pack.tankShred > 0) AddCurrencies(0, 0, *pack.tankShred);
  for (const auto& token : pack.tokens)
    GrantTokens(Inventory(), IData::TankTokenDatas().Get(token.id), token.amount, true);
}

void LocalProfile::GetVipRenewReward() {
  const auto* record = ExtendRecordData();
  // The reward goes once to a player who has had VIP and has none now; the flag in the record
  // prevents a second.
  if (!HasBeenVip() || HasVip() || (record && record->isRenewSubscription)) return;
  if (!record) SetExtendRecordData({});
  // Fetched again, because `record` is still null if the record was created just above.
  ExtendRecordData()->isRenewSubscription = true;
  ShowReward();
  Log::Debug("<color=#ff0000>领取VIP续费奖励成功</color>");
}

}  // namespace User
