/*
 * Gives the rest of the program one place to ask about remote, daily deal and conjoined offers.
 * Each method of the manager reports a short label to Pending and, where it has a result, returns
 * an empty one: null, false, an empty list or a default value. The arguments are not read and no
 * state is changed here. The two App functions log a line and pass the call on to the manager.
 */
#include "commerce/offers/remote_offers_manager.h"

#include "app/sync/refresh.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(RemoteOffersManager);
// Only the general refresh is tied to the sync here; RefreshTankOffers has to be called through
// its own App function.
REFRESH_AFTER_SYNC(RemoteOffers, App::RefreshRemoteOffers);

void RemoteOffersManager::Init() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshOffers() { Pending("the remote offers"); }
void RemoteOffersManager::RefreshTankOffers() { Pending("the remote offers"); }

void RemoteOffersManager::RefreshDailyDealOffers() { Pending("the remote offers"); }

void RemoteOffersManager::GetSpecialOfferPack() { Pending("the remote offers"); }

// The item comes by mutable reference but is left as it was.
void RemoteOffersManager::NotifySawRemoteOffer(RemoteOfferItem& item) {
  Pending("the remote offers");
}

// The result is a default Def whatever the id, so callers must be ready for an entry that was not
// found.
Def<RemoteOfferData> RemoteOffersManager::TryGetValue(UniqueId id) const {
  Pending("the remote offers");
  return {};
}

std::vector<std::shared_ptr<OfferStreakData>> RemoteOffersManager::ActiveOfferStreakEvents() const {
  Pending("the remote offers");
  return {};
}

// Callers have to test for null before they read any field.
const HandlerResponses::DailyDealOfferData* RemoteOffersManager::DailydealofferData() const {
  Pending("the remote offers");
  return nullptr;
}

const HandlerResponses::DailyDealOfferData* RemoteOffersManager::GetDailyDealOfferByPackId(
    UniqueId id) const {
  Pending("the remote offers");
  return nullptr;
}

void RemoteOffersManager::RefreshOfferGiftData() { Pending("the remote offers"); }

// With no keys returned, a loop over the conjoined types has nothing to visit.
std::vector<RemoteOffersManager::ConjoinedType> RemoteOffersManager::ConjoinedKeys() const {
  Pending("the remote offers");
  return {};
}

const HandlerResponses::SpecialRemoteOffer* RemoteOffersManager::TryGetValueDate(
    ConjoinedType type) const {
  Pending("the remote offers");
  return nullptr;
}

bool RemoteOffersManager::UnlockConjoinedOfferActivity(ConjoinedType type) const {
  Pending("the remote offers");
  return false;
}

// The lists for buying and for claiming are both empty, so a view built from them has no rows.
std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersBuyGiftListData(
    ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersClaimGiftListData(
    ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIdsData(ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

void RemoteOffersManager::UpgradeTankPart(const Def<TankData>& tank) {
  Pending("the remote offers");
}

void RemoteOffersManager::UpgradeTankTech(const Def<TankData>& tank) {
  Pending("the remote offers");
}

void App::RefreshRemoteOffers() {
  Log::Info("Refreshing remote offers");
  RemoteOffersManager().RefreshOffers();
}

void App::RefreshTankOffers() {
  Log::Info("Refreshing remote tank offers");
  RemoteOffersManager().RefreshTankOffers();
}

// The empty braces give false for a bool, so no type counts as running. This is the one method
// that reports a different label.
bool RemoteOffersManager::ConjoinedOfferRunningData(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::vector<const HandlerResponses::SpecialRemoteOffer*> RemoteOffersManager::ConjoinedValues()
    const {
  Pending("the remote offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOffersBuyPackIds(ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIds() const {
  Pending("the remote offers");
  return {};
}

void RemoteOffersManager::AddClaimSuccessIds(ConjoinedType type, UniqueId id) {
  Pending("the remote offers");
}

// Together with the method below, this tells a caller that the free gift is neither received nor
// locked.
bool RemoteOffersManager::ConjoinedOfferFreeReceivedFunction(ConjoinedType type) const {
  Pending("the remote offers");
  return false;
}

bool RemoteOffersManager::ConjoinedOfferFreeIsLocked(ConjoinedType type) const {
  Pending("the remote offers");
  return false;
}

// The time is a default DateTime, not one derived from the type, so it should not be taken for a
// real end.
DateTime RemoteOffersManager::ConjoinedOfferFinishTimeData(ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

// The text is empty for every type, and callers that join it to other text add nothing.
std::string RemoteOffersManager::FinishTimeStrForType(ConjoinedType type) {
  Pending("the remote offers");
  return {};
}

std::string RemoteOffersManager::GetTypeStr(ConjoinedType type) const {
  Pending("the remote offers");
  return {};
}

void RemoteOffersManager::AddCustomsWindowActive(UniqueId id, bool isPattern) {
  Pending("the remote offers");
}
