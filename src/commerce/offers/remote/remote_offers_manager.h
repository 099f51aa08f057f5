#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/time/date_time.h"
#include "metagame/records/fwd.h"
#include "metagame/records/store/special_offer.h"

class RemoteOfferData;
class RemoteOfferItem;
struct OfferStreakData;

// The offers that the server makes to this player: single offers, streaks, tank offers, the daily
// deal, and the conjoined offers, whose boxes are bought or claimed in a row.
class RemoteOffersManager final : public Component {
 public:
  using ConjoinedType = HandlerResponses::ConjoinedType;
  using OfferMap = std::map<UniqueId, Def<RemoteOfferData>>;

  Event<> OffersRefreshed, DailyOffersRefreshed, TankOfferRefreshed, RechargeRefreshed;
  // The boxes of the conjoined offers have arrived, or the player has received one.
  Event<> BuyThreeFreeOne;

  RemoteOffersManager();

  // Requests all offers. Each answer replaces the earlier offers of its kind. If one request fails,
  // its offers stay as they are, and the other requests continue.
  void RefreshOffers();
  void RefreshTankOffers();
  void RefreshDailyDealOffers();
  void GetSpecialOfferPack();
  // Counts a view of the offer, here and at the server.
  void NotifySawRemoteOffer(RemoteOfferItem& item);

  // The remote offers and the packs of special offers.
  const OfferMap& Offers() const { return _remoteOffers; }
  int Count() const { return static_cast<int>(_remoteOffers.size()); }
  bool ContainsKey(UniqueId id) const { return _remoteOffers.contains(id); }
  // Empty for an unknown id.
  Def<RemoteOfferData> TryGetValue(UniqueId id) const;

  const OfferMap& TankOffers() const { return _tankOffers; }
  // Whether the server has told which tanks it sells now, in offers and in boxes.
  bool KnowsTankOffers() const;
  const OfferMap& StreakEventOffers() const { return _offerStreakOffers; }
  const std::vector<std::shared_ptr<OfferStreakData>>& ActiveOfferStreakEvents() const {
    return _streaks;
  }
  // Null while there is no daily deal, or when it sells another pack.
  const HandlerResponses::DailyDealOfferData* DailydealofferData() const;
  const HandlerResponses::DailyDealOfferData* GetDailyDealOfferByPackId(UniqueId id) const;
  // Notes at once that today's deal has been bought.
  void NoteDailyDealBought();

  // Conjoined offers (conjoined_offers.cpp).
  void RefreshOfferGiftData();
  void GetOfferGift() { RefreshOfferGiftData(); }
  std::vector<ConjoinedType> ConjoinedKeys() const;
  std::vector<const HandlerResponses::SpecialRemoteOffer*> ConjoinedValues() const;
  // The server's record of this category, or null.
  const HandlerResponses::SpecialRemoteOffer* TryGetValueDate(ConjoinedType type) const;
  bool UnlockConjoinedOfferActivity(ConjoinedType type) const;
  // The paid and the free boxes: of all categories, and of one in the server's order.
  const OfferMap& ConjoinedBuyOffers() const { return _offerBuyGift; }
  const OfferMap& NewConjoinedClaimOffers() const { return _offerClaimGift; }
  std::vector<Def<RemoteOfferData>> ConjoinedOffersBuyGiftListData(ConjoinedType type) const;
  std::vector<Def<RemoteOfferData>> ConjoinedOffersClaimGiftListData(ConjoinedType type) const;
  // The ids of the boxes that the player has received.
  std::vector<UniqueId> ConjoinedOfferDataPackIdsData(ConjoinedType type) const;
  // The same ids as they are stored in the server's record: for one category, and for all of them.
  std::vector<UniqueId> ConjoinedOffersBuyPackIds(ConjoinedType type) const;
  std::vector<UniqueId> ConjoinedOfferDataPackIds() const;
  // Adds a box to the record's list at once, ahead of the next refresh.
  void AddClaimSuccessIds(ConjoinedType type, UniqueId id);
  // Whether the free box has been received, and whether it can't be claimed now.
  bool ConjoinedOfferFreeReceivedFunction(ConjoinedType type) const;
  bool ConjoinedOfferFreeIsLocked(ConjoinedType type) const;
  // The minimum date while no offer of the category is valid.
  DateTime ConjoinedOfferFinishTimeData(ConjoinedType type) const;
  // The key in the settings that names this run of the offer. The first brings it up to date.
  std::string FinishTimeStrForType(ConjoinedType type);
  std::string GetTypeStr(ConjoinedType type) const;
  // Adds a pattern or decal of the offer's tank to the customs that activities offer.
  void AddCustomsWindowActive(UniqueId id, bool isPattern);
  // These complete a tank in the profile after a box has given it at its full level.
  void UpgradeTankPart(const Def<TankData>& tank);
  void UpgradeTankTech(const Def<TankData>& tank);
  bool ConjoinedOfferRunningData(ConjoinedType type) const;

 private:
  template <class T>
  using Fetched = App::Feed<std::shared_ptr<T>>;
  using SpecialOffers = Fetched<HandlerResponses::SpecialRemoteOffers>;

  // One category of the conjoined offers.
  struct Conjoined {
    HandlerResponses::SpecialRemoteOffer record;
    std::vector<Def<RemoteOfferData>> buy, claim;
  };

  void OnCreated() override;
  void KeepStreaks();
  void LoadTemplates();
  void KeepRemoteOffers();
  void KeepTankOffers();
  void DropOwnedTanks();
  void KeepGifts();
  void OfferCustomsOf(const HandlerResponses::SpecialRemoteOffer& offer);
  const Conjoined* Find(ConjoinedType type) const;

  Fetched<std::vector<OfferStreakData>> _streakFeed;
  Fetched<HandlerResponses::RemoteOffers> _remoteFeed;
  Fetched<HandlerResponses::DailyDealOffers> _dealFeed;
  SpecialOffers _tankFeed, _packFeed, _giftFeed;
  std::vector<std::shared_ptr<OfferStreakData>> _streaks;
  OfferMap _remoteOffers, _offerStreakOffers, _tankOffers, _offerBuyGift, _offerClaimGift;
  std::map<ConjoinedType, Conjoined> _conjoined;
  std::map<ConjoinedType, std::string> _finishTimes;
};

namespace App {

inline ::RemoteOffersManager& RemoteOffersManager() { return Get<::RemoteOffersManager>(); }
void RefreshRemoteOffers();
void RefreshTankOffers();

}  // namespace App
