/*
 * Turns the offer files into dated editions, builds the records that describe them, and finds and
 * delivers the packs they sell. Offers are read by type on first use and shared through
 * OfferFiles; a schedule adds the period that makes an offer an OfferEdition. A wanted pack id
 * goes through the registered finders, and DeliverOffered then grants the pack, counts it and
 * notes an opened box in the player's progress. That progress in turn decides when a free box
 * unlocks and how long the edition lasts for this player.
 */
#include "local_server/economy/offers.h"

#include <filesystem>

#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/store/iap_id.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/pack_sale.h"
#include "local_server/game_data/sections.h"
#include "local_server/world/content_file.h"

namespace LocalServer {
namespace {

using HandlerResponses::SpecialRemoteOffer;

// The client's own clock may be a little late when a player buys at the last moment.
constexpr TimeSpan kOfferSlack = TimeSpan::FromMinutes(2);
// Added to an edition's end while a free box is due; once this time has passed too,
// DeliverFreeBoxesLeft hands the box over.
constexpr TimeSpan kFreeBoxWaits = Days(7);

struct OfferFiles {
  std::map<std::string, std::vector<OfferContent>, std::less<>> read;
  std::vector<std::string> types;
};

// Every type that has a file.
const std::vector<std::string>& OfferTypes() {
  OfferFiles& files = Service<OfferFiles>();
  if (files.types.empty()) {
    for (const auto& entry : std::filesystem::directory_iterator(ContentPath("offers"))) {
      if (entry.path().extension() == ".json") files.types.push_back(entry.path().stem().string());
    }
    // The directory is listed in no fixed order. Sorting keeps the order in which offers are
    // searched the same on every run.
    std::ranges::sort(files.types);
  }
  return files.types;
}

struct AllProgress {
  static constexpr char kKey[] = "offers";
  IdMap<OfferProgress> held;
  FIELDS(held)
};

// The list is a local static so that it exists as soon as the first OfferedPacks object registers,
// even while other globals are still being set up.
std::vector<FindOfferedPack>& OfferedPackFinders() {
  static std::vector<FindOfferedPack> finders;
  return finders;
}

HandlerResponses::RemoteOfferAssets TemplatesOf(const OfferContent& offer) {
  constexpr char kPopup[] = "cb8cede9a2e9a0943979b688258ab643";
  return {.popUp = {offer.popUp.empty() ? kPopup : offer.popUp, 1},
          .storeCard = {offer.storeCard.empty() ? RemoteOfferData::kShippedStoreCard
                                                : offer.storeCard}};
}

std::vector<Metagame::Pack> BoxesOf(const OfferEdition& offer,
                                    const std::vector<Def<PackItemData>>& boxes) {
  return ConvertAll(boxes, [&](const auto& box) { return PackRecordAt(*box, offer.BoxId(box)); });
}

// One of the offer's boxes, which is noted when the player gets it.
OfferedPack BoxOf(const OfferEdition& offer, UniqueId id) {
  // The callback keeps its own copy of the edition, because it runs after this function has
  // returned.
  return {.id = id, .pack = offer.BoxWith(id), .sold = [offer, id](Ledger& buyer) {
            ProgressIn(buyer, offer).boxes.push_back(id);
          }};
}

// Whether the player has opened all boxes that have a price, and none of the free ones.
bool AwaitsFreeBox(Ledger& ledger, const OfferEdition& offer) {
  // Goes by the count alone, since both kinds of box are noted in one list: with three priced
  // boxes, 3 entries mean that the free one is due, while 2 or 4 do not. FindProgress is used so
  // that asking creates no entry.
  const auto& paidBoxes = offer.content->buyPacks;
  const OfferProgress* progress = FindProgress(ledger, offer);
  return !paidBoxes.empty() && progress && progress->boxes.size() == paidBoxes.size();
}

void FindSpecialPack(Ledger& ledger, OfferedPack& wanted) {
  for (const OfferEdition& offer : LatestOffers(ledger.now)) {
    // An edition's own id stands for its main pack. Any other id is tried as one of its boxes, and
    // the search moves on if there is no match.
    const bool isBox = offer.Id() != wanted.id;
    const Def<PackItemData> pack = isBox ? offer.BoxWith(wanted.id) : offer.content->pack;
    if (!pack) continue;
    wanted.pack = pack;
    if (isBox) wanted.sold = BoxOf(offer, wanted.id).sold;
    const auto* bought = ledger.user.remoteOffers.Find(wanted.id);
    // A box can be had once, the main pack up to maxUses times.
    wanted.usedUp = bought && bought->count >= (isBox ? 1 : offer.content->maxUses);
    // A purchase marked as paid skips the refusals below, but the caller still learns from usedUp
    // that the limit was reached.
    if (wanted.paid) return;
    if (wanted.usedUp) throw Refusal{"the offer is used up"};
    if (ledger.now >= EndFor(ledger, offer) + kOfferSlack) throw Refusal{"the offer has ended"};
    // The free box opens when all the others have been received.
    const auto& paidBoxes = offer.content->buyPacks;
    // Only free boxes are held back here: with three priced boxes, two noted ones still refuse and
    // the third unlocks.
    if (isBox && std::ranges::count(offer.content->claimPacks, pack) > 0 &&
        ProgressIn(ledger, offer).boxes.size() < paidBoxes.size())
      throw Refusal{"this box is still locked"};
    return;
  }
}

const OfferedPacks kSpecialPacks(FindSpecialPack);

// A pack that an offer sells cannot be had by its own id.
const OnPackWanted kOnlyByOffer([](Ledger&, const PackItemData& wanted, bool& soldOut) {
  const auto holds = [&](const std::vector<Def<PackItemData>>& packs) {
    return std::ranges::any_of(packs, [&](const auto& pack) { return pack.get() == &wanted; });
  };
  // Looks through the offers of all types, whether they are running or not. The result is or-ed in
  // so that a soldOut set earlier stays set.
  for (const std::string& type : OfferTypes()) {
    for (const OfferContent& offer : OffersOfType(type))
      soldOut |= holds({offer.pack}) || holds(offer.buyPacks) || holds(offer.claimPacks);
  }
});

}  // namespace

// BoxWith finds a box by building this id again and comparing, so a change to the type, the
// offer's name or the asset name gives the box a different id.
UniqueId OfferEdition::BoxId(const Def<PackItemData>& box) const {
  return period.Id(fmt::format("{} {} {}", type, content->name, box->AssetName()));
}

Def<PackItemData> OfferEdition::BoxWith(UniqueId id) const {
  for (const auto* boxes : {&content->buyPacks, &content->claimPacks}) {
    for (const Def<PackItemData>& box : *boxes) {
      if (BoxId(box) == id) return box;
    }
  }
  return nullptr;
}

OfferProgress* FindProgress(Ledger& ledger, const OfferEdition& offer) {
  return ledger.State<AllProgress>().held.Find(offer.Id());
}

DateTime EndFor(Ledger& ledger, const OfferEdition& offer) {
  return offer.period.end + (AwaitsFreeBox(ledger, offer) ? kFreeBoxWaits : TimeSpan::Zero());
}

// Returns true once the boxes are handed out. Delivering notes each box, so AwaitsFreeBox no
// longer holds and a second call does not grant them again.
bool DeliverFreeBoxesLeft(Ledger& ledger, const OfferEdition& offer) {
  if (!AwaitsFreeBox(ledger, offer) || ledger.now < EndFor(ledger, offer)) return false;
  for (const Def<PackItemData>& box : offer.content->claimPacks)
    DeliverOffered(ledger, BoxOf(offer, offer.BoxId(box)));
  return true;
}

OfferProgress& ProgressIn(Ledger& ledger, const OfferEdition& offer) {
  if (OfferProgress* known = FindProgress(ledger, offer)) return *known;
  auto& held = ledger.State<AllProgress>().held;
  // Before a new entry is made, old ones are dropped unless their edition is among the latest or
  // they hold a claim, points or boxes. This replaces the whole map, so a reference from an
  // earlier call must not be used after one that adds an entry.
  IdMap<OfferProgress> kept;
  for (const OfferEdition& edition : LatestOffers(ledger.now))
    if (const auto* known = FindProgress(ledger, edition)) kept[edition.Id()] = *known;
  for (const auto& [id, progress] : held)
    if (progress.claimed || progress.points > 0 || !progress.boxes.empty()) kept[id] = progress;
  held = std::move(kept);
  return held[offer.Id()];
}

const std::vector<OfferContent>& OffersOfType(const std::string& type) {
  OfferFiles& files = Service<OfferFiles>();
  if (const auto known = files.read.find(type); known != files.read.end()) return known->second;
  // The entry is made before the file check, so a type without a file is remembered as an empty
  // list. Editions point into these vectors, which must therefore stay unchanged once read.
  std::vector<OfferContent>& offers = files.read[type];
  if (std::ranges::count(OfferTypes(), type) > 0)
    ReadContentFile(TypeOf<std::vector<OfferContent>>(), &offers,
                    fmt::format("offers/{}.json", type));
  return offers;
}

std::vector<OfferEdition> RunningOffers(const std::string& type, DateTime now) {
  std::vector<OfferEdition> running;
  for (const OfferContent& offer : OffersOfType(type)) {
    if (const auto period = offer.schedule.Running(now)) running.push_back({type, &offer, *period});
  }
  return running;
}

// Gives one edition for each offer without asking whether it is running, which is why
// FindSpecialPack checks the end itself.
std::vector<OfferEdition> LatestOffers(DateTime now) {
  std::vector<OfferEdition> latest;
  for (const std::string& type : OfferTypes()) {
    for (const OfferContent& offer : OffersOfType(type))
      latest.push_back({type, &offer, offer.schedule.Latest(now)});
  }
  return latest;
}

std::vector<OfferEdition> EndedOffers(const std::string& type, DateTime now) {
  std::vector<OfferEdition> ended;
  for (const OfferContent& offer : OffersOfType(type)) {
    for (const Period& period : offer.schedule.Ended(now)) ended.push_back({type, &offer, period});
  }
  return ended;
}

// The pack's own id is replaced by that of the offer or box, since this is the id that
// FindSpecialPack looks up.
Metagame::Pack PackRecordAt(const PackItemData& pack, UniqueId id) {
  Metagame::Pack record = PackRecordOf(pack);
  record.id = id;
  // The game data leaves the product to the shipped pack, and an offer has none.
  if (const Def<IapId>& product = pack.BaseStoreInfo().IapId())
    record.purchaseInfo.iap = product->ToString();
  return record;
}

SpecialRemoteOffer SpecialRecordOf(Ledger& ledger, const OfferEdition& offer) {
  const OfferContent& content = *offer.content;
  // This end is personal: a player with a free box due sees both end dates seven days later than
  // others do.
  const DateTime end = EndFor(ledger, offer);
  SpecialRemoteOffer record{.enabled = true,
                            .type = offer.type,
                            .id = offer.Id(),
                            .stateId = offer.StateId(),
                            .startDate = offer.period.start,
                            .endDate = end,
                            .activeDate = offer.period.start,
                            .finishDate = end,
                            .discountsValue = content.discountsValue,
                            .activeTankTier = content.activeTankTier,
                            .rewards = AnnexOf(content.rewards),
                            .bonusValue = RoundToInt(content.bonusValue),
                            .priority = content.priority,
                            .maxUses = content.maxUses,
                            .title = content.title,
                            .assetsIds = TemplatesOf(content),
                            .buyPacks = BoxesOf(offer, content.buyPacks),
                            .claimPacks = BoxesOf(offer, content.claimPacks),
                            .theme = content.theme,
                            .discount = content.discount};
  if (!content.title.empty()) {
    auto& texts = record.alerts.emplace();
    texts.title = content.title;
    texts.description = content.description;
  }
  if (content.pack) record.pack = PackRecordAt(*content.pack, offer.Id());
  for (const OfferStep& step : content.gears)
    record.gears.push_back({step.target, AnnexOf(step.rewards)});

  // Returning here also keeps ProgressIn from making an entry for an offer that has not begun.
  if (offer.period.start > ledger.now) return record;  // Announced for later.
  const OfferProgress& progress = ProgressIn(ledger, offer);
  auto& told = record.dyData.emplace();
  if (offer.type == "vipPack") told.vipPack = {.reach = ledger.Vip() != nullptr};
  if (offer.type == "recharge") told.recharge = {progress.points, progress.received};
  if (offer.type == "offerGift") told.offerGift = {progress.boxes};
  if (offer.type == "offerGiftTank") told.offerGiftTank = {progress.boxes};
  return record;
}

// The offer must have a main pack, unlike in SpecialRecordOf. The end is the plain one of the
// period, and autoShow holds only until a day after the start.
HandlerResponses::RemoteOffer RemoteRecordOf(Ledger& ledger, const OfferEdition& offer) {
  const OfferContent& content = *offer.content;
  return {.name = content.name,
          .startDate = offer.period.start,
          .endDate = offer.period.end,
          .priority = content.priority,
          .maxUses = content.maxUses,
          .totalQuantity = content.totalQuantity,
          .title = content.title,
          .pack = PackRecordAt(*content.pack, offer.Id()),
          .assetsIds = TemplatesOf(content),
          .buttonImageKey = content.buttonImageKey,
          .buttonBgColor = content.buttonBgColor,
          .autoShow = content.autoShow && ledger.now < offer.period.start + Days(1),
          .views = ProgressIn(ledger, offer).views,
          .bonusValue = content.bonusValue};
}

OfferedPacks::OfferedPacks(FindOfferedPack find) {
  OfferedPackFinders().push_back(std::move(find));
}

// Finders run in the order they registered, and the first to set a pack wins. The pack stays null
// if none knows the id, and a finder may throw a Refusal instead.
OfferedPack OfferedPacks::Find(Ledger& ledger, UniqueId id, bool paid) {
  OfferedPack wanted{.id = id, .paid = paid};
  for (const FindOfferedPack& find : OfferedPackFinders()) {
    if (!wanted.pack) find(ledger, wanted);
  }
  return wanted;
}

// Granting comes first, so if it throws, the purchase is neither counted nor noted. The count is
// what later marks the offer as used up.
void DeliverOffered(Ledger& ledger, const OfferedPack& offered) {
  DeliverSoldPack(ledger, offered.pack);
  ++ledger.user.remoteOffers[offered.id].count;
  if (offered.sold) offered.sold(ledger);
}

// The first offer that fits decides, even if a later one gives more. An empty tier list fits all
// tiers, and 0 means no discount.
float SpecialDiscount(const Ledger& ledger, const std::string& type, int tier, DateTime at) {
  for (const OfferEdition& offer : RunningOffers(type, at)) {
    if (ledger.user.totalBattles < offer.content->minBattles) continue;
    const std::vector<int>& tiers = offer.content->activeTankTier;
    if (tiers.empty() || std::ranges::count(tiers, tier) > 0) return offer.content->discountsValue;
  }
  return 0;
}

}  // namespace LocalServer
