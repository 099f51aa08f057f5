/*
 * Fetches the server's offers through six feeds and turns the answers into offers that the store
 * can show. Each feed pairs a request with a function that works out from the answer when it goes
 * stale. When an answer changes, the handler bound in OnCreated rebuilds its collection from
 * scratch and raises an event, so listeners read the new state from the manager. The remote offers
 * and the packs share one map, which is therefore rebuilt from both feeds whichever of them has
 * changed. Additions to the inventory also remove tank offers between two answers.
 */
#include "commerce/offers/remote/remote_offers_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/requests/records/offers.h"
#include "app/session.h"
#include "app/sync/refresh.h"
#include "commerce/offers/remote/next_offers.h"
#include "core/assets/asset_manager.h"
#include "data/packs/item_factories.h"
#include "data/packs/remote_offer_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/log.h"
#include "metagame/records/store/offer_streak.h"
#include "metagame/records/store/special_offer.h"
#include "metagame/records/store/user_offers.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

LIVES_WITH_APPLICATION(RemoteOffersManager);
REFRESH_AFTER_SYNC(RemoteOffers, App::RefreshRemoteOffers);

namespace {

using HandlerResponses::RemoteOffer;
using HandlerResponses::RemoteOffers;
using HandlerResponses::SpecialRemoteOffer;
using HandlerResponses::SpecialRemoteOffers;

// The templates of special offers, which carry none of their own.
const HandlerResponses::AssetId kPackPopup{"cb8cede9a2e9a0943979b688258ab643", -304963005},
    kPackCard{RemoteOfferData::kShippedStoreCard, 384213484};

// The client is looked up at each call, not when the feeds are built, so a feed doesn't hold on to
// one client.
template <auto Method>
auto AskForOffers() {
  return (App::GetMetagameHandlerClient().*Method)();
}

// An unset date means "no date" and loses to a set one. The result is unset only if both are.
DateTime Earlier(DateTime one, DateTime other) {
  return one.IsSet() && (!other.IsSet() || one < other) ? one : other;
}

// When an offer of the answer starts or ends.
DateTime NextTurn(const std::shared_ptr<SpecialRemoteOffers>& answer) {
  // The next midnight is the upper limit, so even an empty answer is fetched again. If a running
  // offer ends at 18:00 and a future one starts at 15:00, the result is 15:00.
  DateTime next = NextOffersAt();
  for (const auto& offer : answer->offers) next = Earlier(next, offer.finishDate);
  for (const auto& offer : answer->futureOffers) next = Earlier(next, offer.startDate);
  return next;
}

// A timed streak reveals its next offer when the current one ends.
DateTime EndOfStreaks(const std::shared_ptr<std::vector<OfferStreakData>>& answer) {
  DateTime end = NextOffersAt();
  for (const OfferStreakData& streak : *answer) {
    end = Earlier(end, streak.endDate);
    // Only the last id of the sequence counts. If the sequence is empty or the id isn't among the
    // offers, the end of the streak itself and the midnight limit still apply.
    const auto* newest = streak.isTimedOffersStreak && !streak.offersSequence.empty()
                             ? streak.offers.Find(streak.offersSequence.back())
                             : nullptr;
    if (newest) end = Earlier(end, newest->endDate);
  }
  return end;
}

DateTime FirstEnd(const std::shared_ptr<RemoteOffers>& answer) {
  DateTime end = NextOffersAt();
  for (const auto& [id, offer] : answer->offers) end = Earlier(end, offer.endDate);
  return end;
}

// A deal lasts one day from its start. Without a deal or a start the date stays unset; unlike in
// the other functions, midnight is no fallback here.
DateTime EndOfDeal(const std::shared_ptr<HandlerResponses::DailyDealOffers>& answer) {
  const auto& deal = answer->offers;
  return deal && deal->startsAt ? deal->startsAt->AddDays(1) : DateTime();
}

int MostEnergy() { return Catalogue::Current().userProfileData->MaxEnergyPayingPlayer(); }

// The offer must have a pack, because it is dereferenced unchecked; KeepRemoteOffers tests this
// first. The type isn't part of the record, so it is set on the finished data. With autoShow on,
// the popup may open without a tap.
Def<RemoteOfferData> PackOfferOf(const SpecialRemoteOffer& offer) {
  const auto data = HandlerResponses::Create(RemoteOffer{.name = "SpecialOfferTitleKey",
                                                         .startDate = offer.startDate,
                                                         .endDate = offer.finishDate,
                                                         .priority = 1,
                                                         .maxUses = offer.maxUses,
                                                         .totalQuantity = 1,
                                                         .title = offer.title,
                                                         .pack = *offer.pack,
                                                         .assetsIds = {{}, kPackPopup, kPackCard},
                                                         .autoShow = true,
                                                         .views = 1,
                                                         .bonusValue = 1.0f * offer.bonusValue},
                                             offer.id, MostEnergy());
  data->SetOfferType(offer.Type());
  return data;
}

// The offer starts almost a second early, so that it can be bought as soon as its popup opens.
Def<RemoteOfferData> TankOfferOf(const SpecialRemoteOffer& offer) {
  // An offer that becomes active at 12:00:00.000 gets the start 11:59:59.001. As in PackOfferOf,
  // the caller must have checked the pack.
  RemoteOffer record{.name = offer.id.ToString(),
                     .startDate = offer.activeDate - TimeSpan::FromMilliseconds(999),
                     .endDate = offer.finishDate,
                     .priority = 1,
                     .maxUses = 1,
                     .title = offer.title,
                     .pack = *offer.pack,
                     .assetsIds = offer.assetsIds,
                     .bonusValue = offer.discountsValue};
  // The record is moved from here and must not be read afterwards. The id and the full level flag
  // therefore come from the server's offer.
  const auto data = HandlerResponses::CreatePackOffer(std::move(record), offer.id, MostEnergy(),
                                                      {.fullLevelTank = offer.pack->fullLevelTank});
  data->SetOfferType(offer.Type());
  return data;
}

}  // namespace

// The tank, pack and gift feeds share NextTurn because their answers have the same type, with
// running and future offers.
RemoteOffersManager::RemoteOffersManager()
    : _streakFeed({.request = AskForOffers<&MetagameHandlerClient::GetActiveOfferStreakEvents>,
                   .expires = EndOfStreaks,
                   .firstPause = 60}),
      _remoteFeed({.request = AskForOffers<&MetagameHandlerClient::GetActiveRemoteOffers>,
                   .expires = FirstEnd,
                   .firstPause = 60}),
      _dealFeed({.request = AskForOffers<&MetagameHandlerClient::GetDailyDealOffers>,
                 .expires = EndOfDeal,
                 .firstPause = 60}),
      _tankFeed({.request = AskForOffers<&MetagameHandlerClient::GetActiveTankOffers>,
                 .expires = NextTurn,
                 .firstPause = 60}),
      _packFeed({.request = AskForOffers<&MetagameHandlerClient::GetActiveSpecialOfferOffers>,
                 .expires = NextTurn,
                 .firstPause = 60}),
      _giftFeed({.request = AskForOffers<&MetagameHandlerClient::GetActiveGiftOffers>,
                 .expires = NextTurn,
                 .firstPause = 60}) {}

void RemoteOffersManager::OnCreated() {
  _streakFeed.Changed.Bind(this, &RemoteOffersManager::KeepStreaks);
  // The remote offers take a detour through LoadTemplates, since their templates may have to be
  // loaded before the offers are built. The packs use fixed templates and go straight to
  // KeepRemoteOffers.
  _remoteFeed.Changed.Bind(this, &RemoteOffersManager::LoadTemplates);
  // The deal is read directly from its feed, so there is nothing to rebuild.
  _dealFeed.Changed.Bind(this, [this] { DailyOffersRefreshed.Raise(); });
  _tankFeed.Changed.Bind(this, &RemoteOffersManager::KeepTankOffers);
  _packFeed.Changed.Bind(this, &RemoteOffersManager::KeepRemoteOffers);
  _giftFeed.Changed.Bind(this, &RemoteOffersManager::KeepGifts);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.Inventory().Added.Bind(this, &RemoteOffersManager::DropOwnedTanks);
  });
}

void RemoteOffersManager::KeepStreaks() {
  _streaks.clear();
  _offerStreakOffers.clear();
  for (const OfferStreakData& streak : *_streakFeed.Data()) {
    // The work is done on a copy, which leaves the feed's answer as the server sent it. A streak
    // without a current offer is skipped together with its offers. A total of 3 with 5 offers in
    // the sequence becomes 5, while a total of 7 stays 7.
    const auto kept = std::make_shared<OfferStreakData>(streak);
    if (!kept->UpdateCurrentActiveOffer()) continue;
    // Each offer of the sequence needs a place in the series, whatever number the server names.
    kept->totalOffers = std::max(kept->totalOffers, static_cast<int>(streak.offersSequence.size()));
    _streaks.push_back(kept);
    for (const auto& [id, offer] : streak.offers)
      _offerStreakOffers[id] = HandlerResponses::Create(offer, id, MostEnergy(), true);
  }
  OffersRefreshed.Raise();
}

// The templates of the remote offers may be in a catalogue of their own.
void RemoteOffersManager::LoadTemplates() {
  const auto& named = _remoteFeed.Data()->assetsDataId;
  // Without a catalogue the map isn't rebuilt here and no event is raised.
  if (!named) return Log::Warning("The remote offers came without a catalogue");
  const auto id = named->hash.empty() ? AssetSystem::AssetsDataId::Invalid()
                                      : AssetSystem::AssetsDataId(named->hash, named->crc);
  // The load ends later, and KeepRemoteOffers then reads whatever answer the feed holds at that
  // moment. After a failed load it isn't called, so the earlier offers stay.
  AssetSystem::AssetManager::LoadAssetsDataTask(id)->OnFinished(
      this, [this](const Framework::Task<>& load) {
        if (load.Exception())
          Log::Warning("Failed to download remote offers assetsdata: {}",
                       load.Exception().Message());
        else
          KeepRemoteOffers();
      });
}

// Either feed may answer first, so each is tested for data before it is read. The packs come
// second: with equal ids the pack replaces the remote offer. Special offers without a pack are
// left out.
void RemoteOffersManager::KeepRemoteOffers() {
  _remoteOffers.clear();
  if (_remoteFeed.HasData() && _remoteFeed.Data()->assetsDataId) {
    for (const auto& [id, offer] : _remoteFeed.Data()->offers)
      _remoteOffers[id] = HandlerResponses::Create(offer, id, MostEnergy());
  }
  if (_packFeed.HasData()) {
    for (const SpecialRemoteOffer& offer : _packFeed.Data()->offers)
      if (offer.pack) _remoteOffers[offer.id] = PackOfferOf(offer);
  }
  OffersRefreshed.Raise();
}

// Offers without a pack are skipped, as TankOfferOf dereferences it.
void RemoteOffersManager::KeepTankOffers() {
  _tankOffers.clear();
  for (const SpecialRemoteOffer& offer : _tankFeed.Data()->offers)
    if (offer.pack) _tankOffers[offer.id] = TankOfferOf(offer);
  TankOfferRefreshed.Raise();
}

// A box or a chest may have brought the tank since the server offered it.
void RemoteOffersManager::DropOwnedTanks() {
  // Offers whose pack holds no tank factory are kept. The event is raised only if something was
  // removed, because most additions to an inventory need not concern an offer.
  const auto dropped = std::erase_if(_tankOffers, [](const auto& offer) {
    const auto factory = offer.second->template FirstFactory<TankFactoryData>();
    return factory && App::UserProfile().HasTank(factory->Info()._tankData);
  });
  if (dropped > 0) TankOfferRefreshed.Raise();
}

// Both feeds must have an answer that is neither expired nor being replaced. During a refresh this
// is false even though the old offers can still be read.
bool RemoteOffersManager::KnowsTankOffers() const {
  return std::ranges::all_of(std::array{&_tankFeed, &_giftFeed}, [](const SpecialOffers* feed) {
    return feed->HasData() && !feed->IsRefreshing() && !feed->HasExpired();
  });
}

// The requests don't wait for each other, so the events may come in any order.
void RemoteOffersManager::RefreshOffers() {
  RefreshOfferGiftData();
  _streakFeed.Refresh();
  _remoteFeed.Refresh();
  RefreshDailyDealOffers();
  RefreshTankOffers();
  GetSpecialOfferPack();
}

// A new answer raises the event through KeepTankOffers. If the task fails or yields false, it is
// raised here, so that listeners learn in this case too that the request is over.
void RemoteOffersManager::RefreshTankOffers() {
  _tankFeed.Refresh()->OnFinished(this, [this](const Framework::Task<bool>& refreshed) {
    if (!refreshed.ResultOr(false)) TankOfferRefreshed.Raise();
  });
}

void RemoteOffersManager::RefreshDailyDealOffers() { _dealFeed.Refresh(); }
void RemoteOffersManager::GetSpecialOfferPack() { _packFeed.Refresh(); }

// The local count goes up without waiting for the server's reply.
void RemoteOffersManager::NotifySawRemoteOffer(RemoteOfferItem& item) {
  item.SetViews(item.Views() + 1);
  App::GetMetagameHandlerClient().SawRemoteOffer(item.UniqueId());
}

Def<RemoteOfferData> RemoteOffersManager::TryGetValue(UniqueId id) const {
  const auto found = _remoteOffers.find(id);
  return found == _remoteOffers.end() ? nullptr : found->second;
}

// The pointer leads into the feed's own answer. Don't store it beyond the next refresh; ask again
// instead.
const HandlerResponses::DailyDealOfferData* RemoteOffersManager::DailydealofferData() const {
  const auto& answer = _dealFeed.Data();
  return answer && answer->offers ? &*answer->offers : nullptr;
}

const HandlerResponses::DailyDealOfferData* RemoteOffersManager::GetDailyDealOfferByPackId(
    UniqueId id) const {
  const auto* deal = DailydealofferData();
  return deal && deal->packId == id ? deal : nullptr;
}

// The purchase is written into the feed's answer, so the next answer from the server replaces it.
// Without a deal nothing happens, and no event is raised.
void RemoteOffersManager::NoteDailyDealBought() {
  if (!DailydealofferData()) return;
  _dealFeed.Data()->offers->claimedAt = App::ServerTime();
  DailyOffersRefreshed.Raise();
}

void App::RefreshRemoteOffers() {
  Log::Info("Refreshing remote offers");
  // Inside a function of App this name finds the accessor App::RemoteOffersManager, not the class,
  // so no second manager is constructed.
  RemoteOffersManager().RefreshOffers();
}

void App::RefreshTankOffers() {
  Log::Info("Refreshing remote tank offers");
  RemoteOffersManager().RefreshTankOffers();
}
