// Conjoined offers: several boxes are bought, and then a free one opens.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menu_flags.h"
#include "app/requests/records/offers.h"
#include "app/session.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "data/customs/customs_showcase.h"
#include "data/customs/tank_customs_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/enum_names.h"
#include "garage/customs/customs_lists.h"
#include "metagame/records/store/special_offer.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

using HandlerResponses::ConjoinedType;
using HandlerResponses::SpecialRemoteOffer;

constexpr double kSecondsUntilComplete = 2;

// Turns one pack of the conjoined offer into a remote offer of its own. The title and the dates
// come from the whole offer, so its boxes share them and differ only by their pack.
// ConjoinedOfferFreeIsLocked compares the UniqueId of a box with received pack ids, so a box must
// keep the id of its pack.
Def<RemoteOfferData> BoxOf(const SpecialRemoteOffer& offer,
                           const HandlerResponses::Metagame::Pack& pack) {
  HandlerResponses::RemoteOffer record{.name = offer.id.ToString(),
                                       .startDate = offer.activeDate,
                                       .endDate = offer.finishDate,
                                       .priority = 1,
                                       .maxUses = 1,
                                       .title = offer.title,
                                       .pack = pack,
                                       .bonusValue = 1};
  const auto box = HandlerResponses::CreatePackOffer(
      std::move(record), pack.id, Catalogue::Current().userProfileData->MaxEnergyPayingPlayer(),
      {.customChests = true, .fullLevelTank = pack.fullLevelTank});
  box->SetOfferType(offer.Type());
  return box;
}

// Only the two gift types are conjoined offers. For any other type the result is empty, and
// KeepGifts skips the record.
std::optional<ConjoinedType> ConjoinedTypeOf(const SpecialRemoteOffer& offer) {
  using enum HandlerResponses::SpecialOfferType;
  if (offer.Type() == OFFERGIFT) return ConjoinedType::Activity;
  if (offer.Type() == OFFERGIFTTANK) return ConjoinedType::Common;
  return std::nullopt;
}

// The tank is taken by value because the routine is still running after the caller's reference may
// have gone. The action is a plain function pointer, so a lambda passed here cannot capture
// anything that might die during the wait.
Routine CompleteTank(Def<TankData> tank, void (*complete)(TankItem&)) {
  co_await Seconds{kSecondsUntilComplete};
  // The inventory is searched after the wait, so a tank that arrives during those two seconds is
  // still found. If the player does not own it by then, nothing happens and there is no second
  // try.
  if (const auto owned = App::UserProfile().Inventory().Find<TankItem>(tank->UniqueId()))
    complete(*owned);
}

}  // namespace

void RemoteOffersManager::RefreshOfferGiftData() { _giftFeed.Refresh(); }

// Rebuilds the offers from the feed's present data. Everything is cleared first, so an offer that
// has left the feed disappears here too. Pointers obtained earlier from Find, TryGetValueDate or
// ConjoinedValues point into _conjoined and must not be used after this call.
void RemoteOffersManager::KeepGifts() {
  _conjoined.clear();
  _offerBuyGift.clear();
  _offerClaimGift.clear();
  App::ActivityPatternsListForConjoinedTank().clear();
  App::ActivityDecalsListForConjoinedTank().clear();
  App::ActityCustomsSaveDateForConjoinedTank().clear();

  for (const SpecialRemoteOffer& offer : _giftFeed.Data()->offers) {
    const auto type = ConjoinedTypeOf(offer);
    if (!type) continue;
    // If there are several records of this type, the first one is kept, but with the boxes of the
    // last one.
    Conjoined& kept = _conjoined.try_emplace(*type, Conjoined{offer}).first->second;
    // Builds the boxes in the order of the packs and files each one under its pack id as well. If
    // a pack id occurs twice, the list keeps both boxes, while the map keeps the later one.
    const auto boxesOf = [&](const auto& packs, OfferMap& all) {
      std::vector<Def<RemoteOfferData>> boxes;
      for (const auto& pack : packs) boxes.push_back(all[pack.id] = BoxOf(offer, pack));
      return boxes;
    };
    kept.buy = boxesOf(offer.buyPacks, _offerBuyGift);
    kept.claim = boxesOf(offer.claimPacks, _offerClaimGift);
    if (*type == ConjoinedType::Common) OfferCustomsOf(offer);
  }
  // Raised after the loop, when both types are in place, and also when no offer is left, so that
  // listeners learn of an offer that has gone.
  BuyThreeFreeOne.Raise();
}

// Adds the patterns and decals of the offer to the decoration page.
void RemoteOffersManager::OfferCustomsOf(const SpecialRemoteOffer& offer) {
  bool changed = false;
  for (const auto& pack : offer.buyPacks) {
    // Only the first chest reward of a pack is examined. The test for an empty list has to come
    // first, because the index 0 would otherwise be out of range.
    if (pack.chestRewards.empty() || !pack.chestRewards[0].specialPrizes) continue;
    const auto& prizes = pack.chestRewards[0].specialPrizes->fixedPatternDecals;
    if (!prizes) continue;
    for (const auto& prize : *prizes) {
      // An id that the catalogue knows as a tank pattern goes to the patterns; any other id is
      // taken for a decal.
      AddCustomsWindowActive(prize.id, Catalogue::Current().tankPatterns.Get(prize.id) != nullptr);
      changed = true;
    }
  }
  // One update after the loops covers all the prizes that were added.
  if (changed) App::UpdateTankPatternsSlot();
}

// The id goes into the list of its kind and also gets an entry of its own, tagged as coming from
// this offer. Nothing filters duplicates here; KeepGifts empties these lists before it fills them
// again.
void RemoteOffersManager::AddCustomsWindowActive(UniqueId id, bool isPattern) {
  (isPattern ? App::ActivityPatternsListForConjoinedTank()
             : App::ActivityDecalsListForConjoinedTank())
      .push_back(id);
  App::ActityCustomsSaveDateForConjoinedTank().push_back(
      {.type = ActityCustomsType::BuyThreeFreeOneTank, .ids = {id}});
}

// Looks the offer up without regard to its dates or its enabled flag; TryGetValueDate adds those
// checks. The result is null when there is no offer of the type.
const RemoteOffersManager::Conjoined* RemoteOffersManager::Find(ConjoinedType type) const {
  const auto found = _conjoined.find(type);
  return found == _conjoined.end() ? nullptr : &found->second;
}

std::vector<ConjoinedType> RemoteOffersManager::ConjoinedKeys() const {
  std::vector<ConjoinedType> keys;
  for (const auto& [type, offer] : _conjoined) keys.push_back(type);
  return keys;
}

std::vector<const SpecialRemoteOffer*> RemoteOffersManager::ConjoinedValues() const {
  std::vector<const SpecialRemoteOffer*> records;
  for (const auto& [type, offer] : _conjoined) records.push_back(&offer.record);
  return records;
}

// The start belongs to the period and the finish does not: an offer from 10:00 to 12:00 is valid
// at 10:00 but no longer at 12:00. The time is the server's, so the device's clock has no say.
const SpecialRemoteOffer* RemoteOffersManager::TryGetValueDate(ConjoinedType type) const {
  const Conjoined* offer = Find(type);
  const DateTime now = App::ServerTime();
  const bool valid = offer && offer->record.enabled && offer->record.startDate <= now &&
                     now < offer->record.finishDate;
  return valid ? &offer->record : nullptr;
}

bool RemoteOffersManager::UnlockConjoinedOfferActivity(ConjoinedType type) const {
  return TryGetValueDate(type) != nullptr;
}

std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersBuyGiftListData(
    ConjoinedType type) const {
  const Conjoined* offer = Find(type);
  return offer ? offer->buy : std::vector<Def<RemoteOfferData>>();
}

std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersClaimGiftListData(
    ConjoinedType type) const {
  const Conjoined* offer = Find(type);
  return offer ? offer->claim : std::vector<Def<RemoteOfferData>>();
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOffersBuyPackIds(ConjoinedType type) const {
  const Conjoined* offer = Find(type);
  // Two things can be absent: the player's data of the offer, which leaves this pointer null, and
  // the entry for the type inside it, which the next line tests. Either way the list of ids is
  // empty.
  const auto* gift =
      offer && offer->record.dyData ? &offer->record.dyData->GetOfferGiftData(type) : nullptr;
  return gift && *gift ? (*gift)->packIds : std::vector<UniqueId>();
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIdsData(ConjoinedType type) const {
  return ConjoinedOffersBuyPackIds(type);
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIds() const {
  std::vector<UniqueId> ids;
  for (const auto& [type, offer] : _conjoined)
    std::ranges::copy(ConjoinedOffersBuyPackIds(type), std::back_inserter(ids));
  return ids;
}

// Adds a received pack to the player's data without waiting for the feed. With 7 already listed,
// adding 7 leaves the list as it is and adding 9 makes it 7, 9; the event is raised in both cases.
// Without an offer or its player data, nothing is stored and no event is raised.
void RemoteOffersManager::AddClaimSuccessIds(ConjoinedType type, UniqueId id) {
  const auto found = _conjoined.find(type);
  if (found == _conjoined.end() || !found->second.record.dyData) return;
  auto& gift = found->second.record.dyData->GetOfferGiftData(type);
  if (!gift) gift.emplace();
  if (std::ranges::count(gift->packIds, id) == 0) gift->packIds.push_back(id);
  BuyThreeFreeOne.Raise();
}

bool RemoteOffersManager::ConjoinedOfferFreeReceivedFunction(ConjoinedType type) const {
  const Conjoined* offer = Find(type);
  // With no offer there is nothing left to receive, so the answer is true and
  // ConjoinedOfferRunningData cannot report such an offer as running.
  if (!offer) return true;
  const auto received = ConjoinedOffersBuyPackIds(type);
  return std::ranges::any_of(offer->record.claimPacks, [&](const auto& pack) {
    return std::ranges::count(received, pack.id) > 0;
  });
}

// True once the free box has been received, and before that while a paid box is missing. With paid
// boxes 1, 2, 3 and free box 4: received 1, 2 gives true, 1, 2, 3 gives false, and 1, 2, 3, 4
// gives true again. False is also the answer when the offer is not running, so callers should
// check that separately.
bool RemoteOffersManager::ConjoinedOfferFreeIsLocked(ConjoinedType type) const {
  if (!TryGetValueDate(type) || !Find(type)->record.dyData) return false;
  if (ConjoinedOfferFreeReceivedFunction(type)) return true;
  const auto received = ConjoinedOffersBuyPackIds(type);
  return std::ranges::any_of(Find(type)->buy, [&](const Def<RemoteOfferData>& box) {
    return std::ranges::count(received, box->UniqueId()) == 0;
  });
}

bool RemoteOffersManager::ConjoinedOfferRunningData(ConjoinedType type) const {
  return TryGetValueDate(type) && !ConjoinedOfferFreeReceivedFunction(type);
}

DateTime RemoteOffersManager::ConjoinedOfferFinishTimeData(ConjoinedType type) const {
  const SpecialRemoteOffer* offer = TryGetValueDate(type);
  return offer ? offer->finishDate : DateTime();
}

// Stores the text while the offer is valid and then reads it back through GetTypeStr. After the
// offer has ended, the last stored text is still returned, so the name stays stable. The fixed
// names serve only when no text was ever stored for the type.
std::string RemoteOffersManager::FinishTimeStrForType(ConjoinedType type) {
  if (const SpecialRemoteOffer* offer = TryGetValueDate(type))
    _finishTimes[type] = EnumName(type) + offer->finishDate.ToString();
  return GetTypeStr(type);
}

std::string RemoteOffersManager::GetTypeStr(ConjoinedType type) const {
  const auto found = _finishTimes.find(type);
  if (found != _finishTimes.end()) return found->second;
  return type == ConjoinedType::Activity ? "Activity" : "Tank";
}

void RemoteOffersManager::UpgradeTankPart(const Def<TankData>& tank) {
  if (!tank) return;
  // The upgrade runs later, inside CompleteTank, and sets each part to that part's own highest
  // level.
  Start(CompleteTank(tank, [](TankItem& owned) {
    for (const TankPartName part : kTankParts)
      owned.PartsUpgrades().Set(part, owned.PartsUpgrades().GetMaxLevel(part));
  }));
}

void RemoteOffersManager::UpgradeTankTech(const Def<TankData>& tank) {
  if (!tank) return;
  Start(CompleteTank(tank, [](TankItem& owned) { owned.TechTreeState().InjectAllNodeUpgraded(); }));
}
