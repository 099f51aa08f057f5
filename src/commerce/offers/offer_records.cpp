/*
 * Keeps the profile's copy of the extend record in step with the offers that were bought or shown.
 * A bought pack is appended at once, while shown offers are appended only after the server has
 * accepted them.
 */
#include "commerce/offers/offer_records.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "data/packs/pack_item_data.h"
#include "engine/fields/mapping.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"

namespace App {
namespace {

// Creates an empty record on first use, so the callers can append without a check for null.
HandlerResponses::UserExtendRecord& ExtendRecordOf(User::LocalProfile& profile) {
  if (!profile.ExtendRecordData()) profile.SetExtendRecordData({});
  return *profile.ExtendRecordData();
}

}  // namespace

void AddOfferPacksExiendRecord(std::string classify, UniqueId itemId) {
  ExtendRecordOf(UserProfile()).offerPacks.push_back({itemId, std::move(classify)});
}

void AddTriggerOffersExiendRecord(std::vector<HandlerResponses::UserTriggerOffer> offers,
                                  std::function<void(Framework::Task<bool>&)> finished) {
  const Ref profile = &UserProfile();
  GetMetagameHandlerClient()
      .SetExtendRecord("triggerOffer", WriteJson(offers).Items())
      ->OnFinished(&GetInstance(), [=](Framework::Task<bool>& sent) {
        // The profile may have gone by the time the answer comes, hence the check of `profile`. A
        // failed request counts as a refusal.
        if (sent.ResultOr(false) && profile)
          std::ranges::copy(offers, std::back_inserter(ExtendRecordOf(*profile).triggerOffer));
        if (finished) finished(sent);
      });
}

std::vector<Def<PackItemData>> PointCurrencyPackItem() {
  std::vector<Def<PackItemData>> found;
  std::ranges::copy_if(Packs(), std::back_inserter(found), [](const Def<PackItemData>& pack) {
    return pack->Category() == PackCategory::PointCurrency;
  });
  return found;
}

}  // namespace App
