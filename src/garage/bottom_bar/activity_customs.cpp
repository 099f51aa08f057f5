/*
 * Goes through the sources of activity rewards one after another and gathers the ids of their
 * patterns and decals in one collector. Each source first checks that it is running, then calls
 * Begin and adds its prizes, so a source that is not running leaves no record. Ids go both into
 * the common lists and into the record begun last. Nothing reaches the rest of the game until
 * Publish hands over the lists at the end.
 */
#include "garage/bottom_bar/activity_customs.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "events/championship/championship_data.h"
#include "events/championship/championship_manager.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/missions/missions_manager.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_util.h"
#include "garage/customs/customs_lists.h"
#include "metagame/records/events/gashapon.h"
#include "metagame/records/events/integral_shop.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/records/store/special_offer.h"
#include "profile/local_profile.h"

// Must come before the first Add of a source, since Add writes to the last record. The filter is
// set anew each time, so it does not carry over from the source before.
void ActivityCustomsCollector::Begin(ActityCustomsType type, bool skipStoreSold) {
  records.push_back({.type = type});
  _skipStoreSold = skipStoreSold;
}

void ActivityCustomsCollector::Add(UniqueId id) {
  const Catalogue& all = Catalogue::Current();
  const Def<TankCustomsData> pattern = all.tankPatterns.Get(id);
  // Patterns are looked up first, and decals only if that fails. An id found in neither has no
  // price to check, so it passes the filter and lands among the decals.
  const Def<TankCustomsData> custom = pattern ? pattern : all.tankDecals.Get(id);
  if (_skipStoreSold && custom && custom->BaseStoreInfo().HardCurrency().OriginalValue() > 0)
    return;
  Log::Debug("The activity {} gives {}", EnumName(records.back().type), id);
  (pattern ? patterns : decals).push_back(id);
  records.back().ids.push_back(id);
}

void ActivityCustomsCollector::Add(std::span<const UniqueId> ids) {
  for (const UniqueId id : ids) Add(id);
}

void ActivityCustomsCollector::Add(std::span<const Def<TankCustomsData>> customs) {
  for (const Def<TankCustomsData>& custom : customs) {
    if (custom) Add(custom->UniqueId());
  }
}

void ActivityCustomsCollector::Add(const Def<PackItemData>& pack) {
  if (!pack) return;
  // Contents of other kinds, such as chests, fail the cast and are skipped, so customs inside them
  // are not found here.
  for (const auto& factory : pack->ClaimablesFactories()) {
    const auto* customs = dynamic_cast<const TankCustomsFactoryData*>(factory.get());
    if (customs && customs->TankCustomsData()) Add(customs->TankCustomsData()->UniqueId());
  }
}

void ActivityCustomsCollector::Publish() const {
  // The lists are replaced as a whole, even by empty ones, so ids of an activity that has ended do
  // not linger.
  App::ActivityPatternsList() = patterns;
  App::ActivityDecalsList() = decals;
  App::ActityCustomsSaveDate() = records;
  if (!patterns.empty() || !decals.empty()) App::UpdateTankPatternsSlot();
}

namespace {

using HandlerResponses::ConjoinedType;

void CollectPointsShop(ActivityCustomsCollector& found) {
  const IntegralShopManager& shop = App::IntegralShopManager();
  // The shop has to be known, unlocked and within its time; otherwise not even an empty record is
  // made.
  if (!shop.Metadata() || !shop.UnlockCondition() || !shop.IsInActivityTime()) return;
  found.Begin(ActityCustomsType::IntegralWarStore);
  for (const auto& prize : shop.Metadata()->lottery.rewardPool) {
    found.Add(prize.rewards.patterns);
    found.Add(prize.rewards.decals);
  }
  for (const Def<PackItemData>& pack : shop.GetAllStorePack()) found.Add(pack);
  for (const Def<PackItemData>& pack : shop.GetAllTokenStorePack()) found.Add(pack);
}

void CollectPass(ActivityCustomsCollector& found) {
  const auto* record = PassportManager::RunningPass(User::Activity::MilitaryMeritCategory_0);
  const User::MilitaryMeritData* pass = PassportUtil::SeasonOf(record);
  if (!pass || !PassportManager::IsUnlocked()) return;
  found.Begin(ActityCustomsType::Passport, true);
  for (const User::MilitaryMeritContent& level : pass->contents) {
    // Both reward tracks of a level are taken, whether or not the player has bought the extra one.
    for (const auto* rewards : {&level.rewards, &level.extraRewards}) {
      found.Add(rewards->patterns);
      found.Add(rewards->decals);
    }
  }
  found.Add(pass->config.luxuryPack);
  found.Add(pass->config.seniorPack);
}

void CollectConjoinedOffers(ActivityCustomsCollector& found) {
  const RemoteOffersManager& offers = App::RemoteOffersManager();
  if (offers.ConjoinedOfferRunningData(ConjoinedType::Activity)) {
    found.Begin(ActityCustomsType::BuyThreeFreeOne, true);
    const auto gifts = offers.ConjoinedOffersClaimGiftListData(ConjoinedType::Activity);
    // Only the first gift is used. Its customs are not direct contents but the fixed prizes of the
    // chests in it, hence the second step through the chest data.
    for (const Def<RemoteOfferData>& gift : gifts | std::views::take(1)) {
      for (const auto& factory : gift->ClaimablesFactories()) {
        const auto* chests = dynamic_cast<const ChestFactoryData*>(factory.get());
        if (!chests || !chests->ChestData()) continue;
        for (const auto& prize : chests->ChestData()->FixedPatternDecals()) found.Add(prize.id);
      }
    }
  }
  // This offer's customs were gathered elsewhere, so the finished lists and records are appended
  // as they are. They bypass Add, which means that no Begin is needed and the filter for store
  // goods does not apply.
  if (!offers.ConjoinedOfferRunningData(ConjoinedType::Common)) return;
  const auto append = [](auto& to, const auto& from) {
    to.insert(to.end(), from.begin(), from.end());
  };
  append(found.patterns, App::ActivityPatternsListForConjoinedTank());
  append(found.decals, App::ActivityDecalsListForConjoinedTank());
  append(found.records, App::ActityCustomsSaveDateForConjoinedTank());
}

void CollectRecharge(ActivityCustomsCollector& found) {
  SpecialRemoteOfferManager& offers = App::SpecialRemoteOfferManager();
  if (!offers.ActiveRecharge()) return;  // Its data outlasts the event.
  const User::AccRechargeActivity* event = offers.GetRechargeActivity();
  found.Begin(ActityCustomsType::Recharge, true);
  for (const User::AccRechargeActivityContent& row : event->content1) {
    found.Add(row.rewards.decals);
    found.Add(row.rewards.patterns);
  }
}

// Rates a piece by the weakest of its four bonuses. Biases of 0.1, 0.2, 0.05 and 0.3 give 0.05,
// while a single bonus of 0.5 beside three zeros gives 0.
float AttributeSort(const Def<TankCustomsData>& custom) {
  const TankAttributesChange& change = custom->AttributesChange();
  return std::min({change.Force().Bias(), change.TotalEnergy().Bias(),
                   change.RoundsPerMinute().Bias(), change.BaseDamage().Bias()});
}

// A player with an entry sees the event as open at once. Anyone else must still be able to join:
// there is a war, the player has not signed up, championships are unlocked, and the first round is
// yet to start or is under way.
bool IsBountyWarOpen() {
  const ChampionshipManager& wars = App::ChampionshipManager();
  if (wars.BountyWarChampionshipEntry()) return true;
  const auto war = wars.BountyWarChampionship();
  return war && !wars.IsBountyWarPlayerSigned() && App::UserProfile().UnlockedChampionship() &&
         (!war->round1.Started() || war->round1.Active());
}

void CollectBountyWar(ActivityCustomsCollector& found) {
  if (!IsBountyWarOpen()) return;
  found.Begin(ActityCustomsType::BountyWar);
  // The prizes come from the whole catalogue, picked by their access label. They are sorted with
  // the highest rating first; the stable sort keeps catalogue order among equals. Patterns and
  // decals are sorted apart, so in the record all patterns come before the decals.
  const auto addPrizes = [&](const auto& all) {
    std::vector<Def<TankCustomsData>> prizes;
    for (const auto& custom : all) {
      if (custom->AccessChannels() == TankCustomsData::ExclusiveActiveLabel::Gashapon)
        prizes.push_back(custom);
    }
    std::ranges::stable_sort(prizes, std::greater(), AttributeSort);
    found.Add(prizes);
  };
  addPrizes(Catalogue::Current().tankPatterns);
  addPrizes(Catalogue::Current().tankDecals);
}

void CollectPrizeDraw(ActivityCustomsCollector& found) {
  const GashaponManager& draw = App::GashaponManager();
  // The draw may be enabled before its metadata is there, so both are checked before the reward
  // pool is read.
  if (!draw.IsEnable() || !draw.Metadata()) return;
  found.Begin(ActityCustomsType::Gashapon);
  for (const auto& prize : draw.Metadata()->gashaponConfig.rewardPool) {
    found.Add(prize.rewards.decals);
    found.Add(prize.rewards.patterns);
  }
}

void CollectClanMissions(ActivityCustomsCollector& found) {
  const auto* tiers = App::MissionsManager().ClanMissionReward();
  const std::optional<DateTime> start = App::MissionsManager().GetClan9PalaceMissionStarTime();
  // A missing start time does not hold the rewards back; only one that lies in the future does.
  if (!tiers || (start && *start > App::ServerTime())) return;
  found.Begin(ActityCustomsType::ClanMission);
  for (const Def<Clan9PalaceRewardData>& tier : *tiers) {
    found.Add(tier->Reward().decals);
    found.Add(tier->Reward().patterns);
  }
}

}  // namespace

Routine IEnumeratorActiveCustoms() {
  co_await NextFrame{};  // Opening the home screen already makes the current frame slow.
  ActivityCustomsCollector found;
  // The order of these calls decides the order of the ids in the published lists. The later
  // sources follow the earlier ones, and an id given by two sources appears twice.
  CollectPointsShop(found);
  CollectPass(found);
  CollectConjoinedOffers(found);
  CollectRecharge(found);
  CollectBountyWar(found);
  CollectPrizeDraw(found);
  CollectClanMissions(found);
  found.Publish();
}
