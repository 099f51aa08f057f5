// The offers that come and go: discounts, packs that are sold for a few days, and the like. Each
// file `assets/server/offers/TYPE.json` lists the offers of one type, and each of them says for
// itself when it runs. docs/offers.md has the calendar, and tells how to add one.
#pragma once

#include "data/rewards/annexes.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/calendar.h"
#include "local_server/world/hooks.h"
#include "metagame/records/game_data/pack.h"
#include "metagame/records/store/special_offer.h"

class PackItemData;

namespace LocalServer {

struct OfferStep {
  float target = 0;
  LocalAnnex rewards;
  FIELDS(target, rewards)
};

// One offer as a content file describes it. Packs are shipped definitions of the category
// "Packages"; a player can buy them only through their offers.
struct OfferContent {
  std::string name;  // Unique within its file. The offer's id is made of it.
  Schedule schedule;
  TextMap<std::string> title, description;  // By language.
  int minBattles = 0;                       // The number of battles that are needed.

  float discountsValue = 0;  // 0.3 takes 30% off.
  std::vector<int> activeTankTier;
  int discount = 0;
  LocalAnnex rewards;
  std::vector<OfferStep> gears;

  Def<PackItemData> pack;
  std::vector<Def<PackItemData>> buyPacks, claimPacks;
  int maxUses = 1, totalQuantity = 0, priority = 0, theme = 0;
  float bonusValue = 1;
  bool autoShow = false;  // Its popup opens by itself, on the offer's first day.
  std::string buttonImageKey, buttonBgColor;
  // The guids of templates (`OFFER_POPUP` in the client). Empty ones take the usual ones.
  std::string popUp, storeCard;
  FIELDS(name, schedule, title, description, minBattles, discountsValue, activeTankTier, discount,
         rewards, gears, pack, buyPacks, claimPacks, maxUses, totalQuantity, priority, theme,
         bonusValue, autoShow, buttonImageKey, buttonBgColor, popUp, storeCard)
};

// An offer in one of its turns.
struct OfferEdition {
  UniqueId Id() const { return period.Id(type + " " + content->name); }
  // Names the player's progress in a claim.
  UniqueId StateId() const { return period.Id(type + " state " + content->name); }
  // The id under which a box of a conjoined offer is sold.
  UniqueId BoxId(const Def<PackItemData>& box) const;
  // Null for an id that is none of its boxes.
  Def<PackItemData> BoxWith(UniqueId id) const;

  std::string type;
  const OfferContent* content = nullptr;
  Period period;
};

// What a player has done with an offer.
struct OfferProgress {
  bool claimed = false;
  int points = 0;  // Points towards the steps, from his purchases.
  std::vector<float> received;
  std::vector<UniqueId> boxes;
  int views = 0;
  FIELDS(claimed, points, received, boxes, views)
};
// It also clears away what belongs to offers that have had their next turn, unless the player has
// bought or received something there: such an offer may still owe him something, or would pay anew.
OfferProgress& ProgressIn(Ledger& ledger, const OfferEdition& offer);
// Null without any.
OfferProgress* FindProgress(Ledger& ledger, const OfferEdition& offer);

// When the offer ends for this player. Whoever has opened all boxes that have a price can take the
// free one for another week.
DateTime EndFor(Ledger& ledger, const OfferEdition& offer);

// Grants the free boxes of an offer to a player who has opened all the others, and has let the time
// for these pass. False if there are none.
bool DeliverFreeBoxesLeft(Ledger& ledger, const OfferEdition& offer);

// Empty for a type without a file.
const std::vector<OfferContent>& OffersOfType(const std::string& type);
std::vector<OfferEdition> RunningOffers(const std::string& type, DateTime now);
// The last turn of every offer, whether it still runs or has ended.
std::vector<OfferEdition> LatestOffers(DateTime now);
// All turns of this type that have ended, since a player may have been away for long.
std::vector<OfferEdition> EndedOffers(const std::string& type, DateTime now);

// The pack as the client reads it, at another id.
HandlerResponses::Metagame::Pack PackRecordAt(const PackItemData& pack, UniqueId id);
HandlerResponses::SpecialRemoteOffer SpecialRecordOf(Ledger& ledger, const OfferEdition& offer);
HandlerResponses::RemoteOffer RemoteRecordOf(Ledger& ledger, const OfferEdition& offer);

// A pack that a feature sells under an id of its own. The feature sets `pack` if the id is one of
// its own, and throws a `Refusal` if the player cannot have it now. For a purchase with real money
// the pack is looked up at any time, even after the offer's end, and must not be refused here.
struct OfferedPack {
  UniqueId id;
  bool paid = false;
  Def<PackItemData> pack;
  bool usedUp = false;                // The player has bought it as often as it is sold.
  std::function<void(Ledger&)> sold;  // Runs after the contents have been granted.
};
using FindOfferedPack = std::function<void(Ledger&, OfferedPack&)>;
struct OfferedPacks {
  explicit OfferedPacks(FindOfferedPack find);
  static OfferedPack Find(Ledger& ledger, UniqueId id, bool paid);
};
// Grants it, and counts the purchase.
void DeliverOffered(Ledger& ledger, const OfferedPack& offered);

// Whether this tank is on offer to the player with all its upgrades. No other offer sells it then.
bool IsOfferedFullLevel(const Ledger& ledger, const Def<TankData>& tank);

// The discount that the player has from the running special offer of this type, on tanks of this
// tier; 0 without one.
float SpecialDiscount(const Ledger& ledger, const std::string& type, int tier, DateTime at);

}  // namespace LocalServer
