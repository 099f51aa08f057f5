// Conjoined offers: several boxes are bought, and then a free one opens.
#include "commerce/offers/remote_offers_manager.h"
#include "data/packs/remote_offer_data.h"
#include "engine/base/pending.h"

void RemoteOffersManager::RefreshOfferGiftData() { Pending("the conjoined offers"); }

std::vector<RemoteOffersManager::ConjoinedType> RemoteOffersManager::ConjoinedKeys() const {
  Pending("the conjoined offers");
  return {};
}

const HandlerResponses::SpecialRemoteOffer* RemoteOffersManager::TryGetValueDate(
    ConjoinedType type) const {
  Pending("the conjoined offers");
  return nullptr;
}

bool RemoteOffersManager::UnlockConjoinedOfferActivity(ConjoinedType type) const {
  Pending("the conjoined offers");
  return false;
}

std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersBuyGiftListData(
    ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::vector<Def<RemoteOfferData>> RemoteOffersManager::ConjoinedOffersClaimGiftListData(
    ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIdsData(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

void RemoteOffersManager::UpgradeTankPart(const Def<TankData>& tank) {
  Pending("the conjoined offers");
}

void RemoteOffersManager::UpgradeTankTech(const Def<TankData>& tank) {
  Pending("the conjoined offers");
}

bool RemoteOffersManager::ConjoinedOfferRunningData(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::vector<const HandlerResponses::SpecialRemoteOffer*> RemoteOffersManager::ConjoinedValues()
    const {
  Pending("the conjoined offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOffersBuyPackIds(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::vector<UniqueId> RemoteOffersManager::ConjoinedOfferDataPackIds() const {
  Pending("the conjoined offers");
  return {};
}

void RemoteOffersManager::AddClaimSuccessIds(ConjoinedType type, UniqueId id) {
  Pending("the conjoined offers");
}

bool RemoteOffersManager::ConjoinedOfferFreeReceivedFunction(ConjoinedType type) const {
  Pending("the conjoined offers");
  return false;
}

bool RemoteOffersManager::ConjoinedOfferFreeIsLocked(ConjoinedType type) const {
  Pending("the conjoined offers");
  return false;
}

DateTime RemoteOffersManager::ConjoinedOfferFinishTimeData(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

std::string RemoteOffersManager::FinishTimeStrForType(ConjoinedType type) {
  Pending("the conjoined offers");
  return {};
}

std::string RemoteOffersManager::GetTypeStr(ConjoinedType type) const {
  Pending("the conjoined offers");
  return {};
}

void RemoteOffersManager::AddCustomsWindowActive(UniqueId id, bool isPattern) {
  Pending("the conjoined offers");
}
