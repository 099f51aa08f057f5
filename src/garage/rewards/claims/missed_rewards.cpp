#include "garage/rewards/claims/missed_rewards.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/per_world.h"
#include "app/requests/rankings.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shell/battle_reconnect_manager.h"
#include "commerce/vip/become_vip_popup.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/progress/league_data.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "events/passport/passport_manager.h"
#include "garage/rewards/reveal/new_tank.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/rewards/reveal/prize_customs.h"
#include "metagame/records/competition/battle_history.h"
#include "metagame/records/competition/rankings.h"
#include "metagame/records/events/military_merit.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/leagues/place_reward.h"
#include "tutorial/tutorial_controller.h"

namespace App {
namespace {

using HandlerResponses::Email::Annex;
using HandlerResponses::Email::AnnexAmounts;

// VIP points are missing here, because the player gets them every day without a claim.
constexpr std::pair<Currency, int AnnexAmounts::*> kAmounts[] = {
    {Currency::Soft, &AnnexAmounts::softCurrency},
    {Currency::Hard, &AnnexAmounts::hardCurrency},
    {Currency::TankShred, &AnnexAmounts::tankShredCurrency},
    {Currency::PointCurrency, &AnnexAmounts::pointCurrency},
    {Currency::GlobalTechPoints, &AnnexAmounts::techTreePoints},
    {Currency::TechPoints, &AnnexAmounts::localTechTreePoints},
    {Currency::Unknown, &AnnexAmounts::score}};

std::optional<HandlerResponses::MilitaryMerit> RunningPass(const User::LocalProfile& player) {
  if (!player.PassportOpen()) return {};
  return *player.GetMilitaryMeritData(User::Activity::MilitaryMeritCategory_0);
}

struct Belongings {
  static Belongings Of(const User::LocalProfile& player);

  UniqueId player, tank;  // `tank` is the tank whose tech points are counted.
  std::string leagueWeek;
  AnnexAmounts amounts;
  DateTime fullEnergy, vipEnd;
  std::optional<HandlerResponses::MilitaryMerit> pass;
  std::pair<Currency, int> paid;
  std::map<UniqueId, int> goods;  // The number of items, by definition.
  IdMap<UniqueId> kept;           // Each timed item's id, with its definition.
};

std::optional<Belongings>& OwnedBefore() { return PerWorld<OwnedBefore>(); }

Belongings Belongings::Of(const User::LocalProfile& player) {
  Belongings owned{.player = player.Id(), .leagueWeek = player.SubLeague()};
  owned.amounts.softCurrency = player.SoftCurrency();
  owned.amounts.hardCurrency = player.HardCurrency();
  owned.amounts.tankShredCurrency = player.TankShredCurrency();
  owned.amounts.pointCurrency = player.PointCurrency();
  owned.amounts.techTreePoints = player.TechPoints();
  owned.amounts.score = player.Stats().Score;
  if (const auto& tank = player.EquippedTank()) {
    owned.tank = tank->UniqueId();
    owned.amounts.localTechTreePoints = tank->TechPoints();
  }
  owned.fullEnergy = player.FullRechargeEnergyTime();
  owned.vipEnd = std::max(player.VipEndingDate(), ServerTime());
  owned.pass = RunningPass(player);
  const User::Inventory& inventory = player.Inventory();
  for (const auto& item : inventory.Items())
    owned.goods[item->UniqueId()] += inventory.GetAmount(item);
  for (const auto& [id, item] : player.ConsumableInventory().All()) owned.kept[id] = item.itemId;
  return owned;
}

// Each new item is added to the lists of all kinds. Only the list of the right kind finds the
// definition.
LocalAnnex Gain(Belongings before, const Belongings& now) {
  // A timed item that has left the inventory is now in use. It counts as owned before, not as new.
  for (const auto& [id, definition] : before.kept) {
    if (!now.kept.contains(id)) ++before.goods[definition];
  }
  Annex gain;
  for (const auto& [currency, amount] : kAmounts) {
    gain.*amount = now.amounts.*amount - before.amounts.*amount;
    // If the balance has grown by at least the price, the server has returned the price, which is
    // not a reward.
    const auto [paidWith, price] = before.paid;
    if (currency == paidWith && gain.*amount >= price) gain.*amount -= price;
  }
  if (before.tank != now.tank) gain.localTechTreePoints = 0;
  // Energy refills by itself. Only a gift makes it full earlier than expected.
  gain.energy = RoundToInt((before.fullEnergy - now.fullEnergy).TotalSeconds() /
                           UserProfileData().TimePerNextEnergy().TotalSeconds());
  for (const auto& [id, count] : now.goods) {
    const auto earlier = before.goods.find(id);
    const int more = count - (earlier == before.goods.end() ? 0 : earlier->second);
    if (more <= 0) continue;
    gain.powerUpCards[id] = {id, more};
    gain.ammos.push_back({id, more});
    gain.tokens.push_back({id, more});
    for (auto list :
         {&Annex::patterns, &Annex::decals, &Annex::drones, &Annex::trails, &Annex::tanks})
      (gain.*list).push_back(id);
  }
  return Utils::ConvertLocalAnnex(gain);
}

void AddKept(const HandlerResponses::UserInventoryItem& item, ObtainItemData& data) {
  const Catalogue& catalogue = Catalogue::Current();
  data.Add(Rewards::CustomOf({item.itemId, item.durationHours}));
  data.Add(catalogue.dronePowerUps.Get(item.itemId));
  data.Add(catalogue.tankTrailDatas.Get(item.itemId));
  data.Add(catalogue.unlimitedEnergyPacks.Get(item.itemId));
  data.Add(ObtainCashCouponData(catalogue.iapDiscountCashCoupons.Get(item.itemId)));
}

// The new profile does not have the state of the battle pass yet.
Routine AddPassPoints(HandlerResponses::MilitaryMerit before, LocalAnnex& gain) {
  co_await Get<PassportManager>().Refresh(before.category);
  const auto now = RunningPass(UserProfile());
  if (now && now->startDate == before.startDate)
    gain.passScore = now->totalScores - before.totalScores;
}

// Prizes for the end of a league week are shown in the league's own report.
Routine LeaveOutLeaguePrizes(LocalAnnex& gain) {
  const User::LocalProfile& player = UserProfile();
  const Def<LeagueData> league = player.PreviousLeague();
  const auto inLeague = GetPlayerInLeague(player.PreviousSubLeague());
  const auto inTournament = GetPlayerInWeeklyTournament(player.CurrentLeagueWeek() - 1);
  co_await inLeague;
  co_await inTournament;
  const auto leaveOut = [&gain](const auto& answer, const auto& prizeOf) {
    const auto standing = answer->ResultOr(nullptr);
    if (!standing || ParseNumber<int>(standing->score).value_or(0) <= 0) return;
    const PlaceReward prize = prizeOf(ParseNumber<int>(standing->position).value_or(0));
    for (const auto& [currency, amount] : kAmounts)
      gain.*amount = std::max(gain.*amount - prize.goods.*amount, 0);
  };
  leaveOut(inLeague, [&](int place) { return PlaceReward::OfLeague(league, place); });
  leaveOut(inTournament, PlaceReward::OfWeekly);
}

// `WayBack` tells what has come of a battle whose end the player has not seen.
Routine LeaveOutBattle(TankNetwork::KeptPlace battle, LocalAnnex& gain) {
  const auto answer = co_await GetUserBattleHistory(UserProfile().PublicId());
  const auto history = answer->ResultOr(nullptr);
  if (!history) co_return;
  AnnexAmounts told;
  const auto& known = history->battleHistories;
  const auto found =
      std::ranges::find(known, battle.battleId, &HandlerResponses::PastBattle::battleId);
  const auto& entry = history->returnedEntry;
  if (found != known.end()) {
    told.softCurrency = found->softCurrency;
    told.hardCurrency = found->hardCurrency;
    told.techTreePoints = found->techTreePoints;
    told.score = found->score;
  } else if (entry && (entry->battleId == battle.battleId ||
                       (entry->battleId.IsEmpty() && !battle.hasDriven))) {
    told.energy = entry->energy;
    told.hardCurrency = entry->hardCurrency;
  }
  for (const auto amount :
       {&AnnexAmounts::softCurrency, &AnnexAmounts::hardCurrency, &AnnexAmounts::techTreePoints,
        &AnnexAmounts::score, &AnnexAmounts::energy})
    gain.*amount = std::max(gain.*amount - told.*amount, 0);
}

Routine ShowGain(Belongings before, std::optional<TankNetwork::KeptPlace> unseenBattle) {
  const Belongings now = Belongings::Of(UserProfile());
  LocalAnnex gain = Gain(before, now);
  ObtainItemData kept;
  for (const auto& [id, item] : UserProfile().ConsumableInventory().All()) {
    if (!before.kept.contains(id)) AddKept(item, kept);
  }
  if (before.pass) co_await AddPassPoints(*before.pass, gain);
  if (before.leagueWeek != now.leagueWeek) co_await LeaveOutLeaguePrizes(gain);
  if (unseenBattle) co_await LeaveOutBattle(*unseenBattle, gain);
  // If the scene is changing, the popup would disappear with the old scene.
  co_await WaitUntil([] { return !ChangingScene(); });
  if (before.player != UserProfile().Id() || State() != AppState::Menus || !ScreenManager())
    co_return;
  for (const Def<TankData>& tank : gain.tanks) Rewards::PresentNewTank(tank, true);
  const auto popup = ui::Get<ObtainItemPopupView>();
  popup->ObtainData.AddRange(ObtainItemPopupView::ChangeToObtainItemData(gain));
  popup->ObtainData.AddRange(kept);
  popup->FinishAdd();
  BecomeVipPopup::Welcome(RoundToInt((now.vipEnd - before.vipEnd).TotalDays()));
}

}  // namespace

void ExpectMissedRewards(Currency currency, int price) {
  // Rewards of a battle are shown when the battle ends.
  if (OwnedBefore() || State() != AppState::Menus) return;
  OwnedBefore() = Belongings::Of(UserProfile());
  OwnedBefore()->paid = {currency, price};
}

void ShowMissedRewards() {
  const std::optional<Belongings> before = std::exchange(OwnedBefore(), std::nullopt);
  const User::LocalProfile& player = UserProfile();
  if (!before || before->player != player.Id() || State() != AppState::Menus) return;
  // The mask of a tutorial would cover the popup.
  const auto* tutorial = App::Find<TutorialController>();
  if (tutorial && tutorial->isTutorialRunning()) return;
  GetInstance().Start(ShowGain(*before, Get<BattleReconnectManager>().UnseenBattle()));
}

}  // namespace App
