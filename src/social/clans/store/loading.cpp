// What the clan's store sells and has sold.
#include "app/catalogue.h"
#include "app/requests/clan_store.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "core/tasks/routine_task.h"
#include "core/types/convert_all.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "events/missions/missions_manager.h"
#include "metagame/records/game_data/clan_store.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"

LIVES_WITH_APPLICATION(ClanStoreManager);
REFRESH_AFTER_SYNC(Clan, App::RefreshClanData);

namespace {

namespace Server = HandlerResponses::Metagame;

// If the value is missing, the card does not change this attribute.
float Increase(float scale) { return scale > 0 ? scale : 1; }

// The overloads write into the definition that Configure found in the catalogue, so whoever holds
// that definition sees the new values. Fields that an entry does not carry keep what they had.
void Override(SocialPackItemData& pack, const Server::ClanPack& entry) {
  pack.SetScore(entry.score);
  pack.SetBuyPack(App::Packs().Get(entry.buyId));
  pack.SetMemberPack(App::SocialMemberItemDatas().Get(entry.packBoxId));
}

void Override(SocialCardItemData& card, const Server::ClanCardPack& entry) {
  card.SetPrice(entry.price);
  card.SetType(entry.type);
  card.SetBuyerLimit(entry.buyerLimit);
  card.SetDuration(TimeSpan::FromHours(entry.durationHours));
  // A card has two sets of four scales, this one and the "add" set below. Each goes through
  // Increase, so an entry with an armorIncrease of 1.2 and an attackIncrease of 0 passes on 1.2
  // and 1. Without that, a missing scale would reach the calculation as 0.
  card.SetBaseAttributesChange(App::GetAttributesChangeForCustoms(
      card.BaseAttributesChange(), Increase(entry.armorIncrease), Increase(entry.attackIncrease),
      Increase(entry.movementIncrease), Increase(entry.fireSpeedIncrease)));
  card.SetAttributesChange(App::GetAttributesChangeForCustoms(
      card.AttributesChange(), Increase(entry.addArmorIncrease), Increase(entry.addAttackIncrease),
      Increase(entry.addMovementIncrease), Increase(entry.addFireSpeedIncrease)));
}

void Override(SocialMemberItemData& box, const Server::ClanMemberChest& entry) {
  box.SetClaimLimit(entry.claimLimit);
  box.SetContributionLimit(entry.contributionLimit);
  box.SetReward(Utils::ConvertLocalAnnex(entry.reward));
  box.SetDuration(TimeSpan::FromHours(entry.durationHours));
}

void Override(SocialLimitItemData& item, const Server::ClanLimitItem& entry) {
  item.SetBuyLimit(entry.buyLimit);
  item.SetReward(Utils::ConvertLocalAnnex(entry.reward));
  item.SetPrice(entry.price);
  item.SetTankTierPriceMultiplier(entry.tankTierPriceMultiplier);
}

// The definitions that the entries name, with the entries' values. Unknown ones are left out.
auto Configure(const auto& definitions, const auto& entries) {
  // The element type is whatever Get returns, without const and reference, so that one template
  // serves the packs, the cards, the boxes and the limited items.
  std::vector<std::remove_cvref_t<decltype(definitions.Get(UniqueId()))>> known;
  for (const auto& entry : entries) {
    const auto data = definitions.Get(entry.id);
    if (!data) continue;
    // The definition is changed in place before it is listed. The list keeps the order of the
    // entries: a, x, b with an unknown x gives a, b.
    Override(*data, entry);
    known.push_back(data);
  }
  return known;
}

}  // namespace

// Both calls only start their work here. Nothing waits for the store's configuration, so a reader
// of the store may still see the former one for a while.
void App::RefreshClanData() {
  MissionsManager().GetClanMissionIndex();
  ClanStoreManager().GetClanStoreAllConfig();
}

// Null without a profile or without a clan. The pointer does not own the clan, so the tasks below
// call this again after each wait and keep only the id across it.
PlayerClan* ClanStoreManager::OwnClan() const {
  const auto profile = User::LocalProfile::Current();
  return profile && profile->HasClan() ? profile->PlayerClan()->Clan.get() : nullptr;
}

// Searches the rewards of the limited items and returns the first that contains the ammo. Null if
// none does, which is also the answer while the store's configuration has not been loaded.
Def<SocialLimitItemData> ClanStoreManager::ItemWith(UniqueId ammoId) {
  for (const Def<SocialLimitItemData>& item : App::Clan().Store().items) {
    const auto isIt = [&](const auto& ammo) { return IdOf(ammo.data) == ammoId; };
    if (std::ranges::any_of(item->Reward().ammos, isIt)) return item;
  }
  return nullptr;
}

void ClanStoreManager::GetClanStoreAllConfig() {
  // A call during a running load is dropped, not queued. This covers only loads that start here:
  // SocialStoreWindow awaits GetClanStoreConfig itself, because it has to know when the load is
  // over.
  if (!_loadingConfig.IsRunning()) _loadingConfig = Start(GetClanStoreConfig());
}

// The new store is built aside and handed over in one step, so nobody sees it half filled, and a
// failed request leaves the former one as it was.
Routine ClanStoreManager::GetClanStoreConfig() {
  const auto config = (co_await App::GetClanStoreConfig())->ResultOr(nullptr);
  if (!config) co_return;
  ClanStoreData store;
  store.startDate = config->startDate;
  store.duration = TimeSpan::FromHours(config->durationHours);
  store.contributionLimit = config->contributionLimit;
  // Each Configure call also updates the definitions themselves, so the values change there before
  // SetStore makes the new lists visible. There is no wait in between.
  store.packBoxs = Configure(App::SocialMemberItemDatas(), config->packBoxs);
  store.packs = Configure(App::SocialPackItemDatas(), config->packs);
  store.cards = Configure(App::SocialCardItemDatas(), config->cards);
  store.items = Configure(App::SocialLimitItemDatas(), config->items);
  store.discounts = config->discounts;
  App::Clan().SetStore(std::move(store));
  // The card attributes are worked out again after this load, after the clan's store and after the
  // user's cards, since each of the three can arrive last.
  InitClanCardAttribute();
}

void ClanStoreManager::RefreshStore() {
  if (!_refreshStoreTask.IsRunning()) _refreshStoreTask = Start(RefreshStoreTask());
}

void ClanStoreManager::RefreshPackBoxs() {
  if (!_refreshPackBoxsTask.IsRunning()) _refreshPackBoxsTask = Start(RefreshPackBoxsTask());
}

void ClanStoreManager::RefreshUserCards() {
  if (!_refreshUserCardsTask.IsRunning()) _refreshUserCardsTask = Start(RefreshUserCardsTask());
}

// The clan's record is replaced by each of its loads, so it is looked up again after the wait. By
// then the player may have changed the clan.
Routine ClanStoreManager::RefreshStoreTask() {
  // The id is copied because it must outlive the wait. It also tells below whether the answer
  // still belongs to the player's clan.
  const UniqueId clan = OwnClan() ? OwnClan()->publicId : UniqueId::Empty;
  if (clan.IsEmpty()) co_return;
  const auto store = (co_await App::GetClanStore(clan))->ResultOr(nullptr);
  // The answer is dropped if the request failed, if the player has no clan now, or if he has
  // moved: an answer for clan A must not be written into clan B.
  if (!store || !OwnClan() || OwnClan()->publicId != clan) co_return;
  OwnClan()->store = *store;
  InitClanCardAttribute();
  // Raised only after a successful load. Whoever must also react to a failure awaits the task, as
  // SocialStoreWindow does.
  StoreRefreshed.Raise();
}

Routine ClanStoreManager::RefreshPackBoxsTask() {
  const UniqueId clan = OwnClan() ? OwnClan()->publicId : UniqueId::Empty;
  if (clan.IsEmpty()) co_return;
  const auto boxes = (co_await App::GetClanPackBoxs(clan))->ResultOr(nullptr);
  if (!boxes || !OwnClan() || OwnClan()->publicId != clan) co_return;
  OwnClan()->packBoxs = *boxes;
  PackBoxsRefreshed.Raise();
}

Routine ClanStoreManager::RefreshUserCardsTask() {
  const UniqueId clan = OwnClan() ? OwnClan()->publicId : UniqueId::Empty;
  if (clan.IsEmpty()) co_return;
  const auto cards = (co_await App::GetClanUserCards(clan))->ResultOr(nullptr);
  if (!cards || !OwnClan() || OwnClan()->publicId != clan) co_return;
  // No event follows this assignment, unlike in the two tasks above. SocialStoreRecordWindow
  // therefore redraws itself after awaiting the task.
  OwnClan()->userCards = *cards;
  InitClanCardAttribute();
}

void ClanStoreManager::GetAllClanCard() {
  if (!OwnClan()) return;
  App::GetAllClanCards(OwnClan()->publicId)->OnFinished(this, [this](auto& request) {
    if (const auto cards = request.ResultOr(nullptr); cards && OwnClan())
      OwnClan()->clanAllCards = *cards;
  });
}
