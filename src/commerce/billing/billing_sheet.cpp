/*
 * Shows a product with its price and raises the player's choice once. Setup fills the sheet from
 * the catalogue's pack, where there is one, and decides between the pay and the trial button. The
 * buttons and the back key all end in Choose, which raises Chosen and destroys the sheet.
 */
#include "commerce/billing/billing_sheet.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "commerce/offers/user_offers_manager.h"
#include "commerce/subscription/subscription_cards.h"
#include "core/text/amount_texts.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/rank_data.h"
#include "data/store/iap_id.h"
#include "data/tanks/tank_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BillingSheet);

namespace {

// The detail that an offer's title does not mention: its tier, its tank or its rank.
std::string SubjectOf(const Def<PackItemData>& pack) {
  // Offers are told apart by their tier, as a Roman numeral. Other packs use the title of their
  // tank, then that of the rank they unlock, and otherwise nothing.
  if (pack->Category() == PackCategory::Offers)
    return Utils::IntToRoman(UserOffersManager::TierOfPack(pack));
  const auto tank = pack->FirstFactory<TankFactoryData>();
  if (tank && tank->Info()._tankData) return tank->Info()._tankData->Title();
  return pack->UnlockedRank() ? pack->UnlockedRank()->TitleWithoutGrade() : "";
}

}  // namespace

void BillingSheet::Wire(Wiring& w) {
  w.Click(_payButton, [this] { Choose(LocalBilling::Choice::Pay); });
  // A trial is accepted as a payment; Setup activates just one of the two buttons.
  w.Click(_trialButton, [this] { Choose(LocalBilling::Choice::Pay); });
  w.Click(_cancelButton, [this] { Choose(LocalBilling::Choice::Cancel); });
  w.Click(_refuseButton, [this] { Choose(LocalBilling::Choice::Refuse); });
}

void BillingSheet::Setup(const IapId& product, const std::string& price) {
  const auto& packs = App::Packs();
  // Compares addresses, not values, so the product must be the catalogue's own object; a copy
  // would find no pack.
  const auto pack = std::ranges::find(
      packs, &product, [](const auto& pack) { return pack->BaseStoreInfo().IapId().get(); });
  // Stays as the name when no pack is found or its title is empty.
  std::string name = product.AssetName();
  const bool isSubscription = product.Type() == IapId::IapType::Subscription;
  if (pack != packs.end()) {
    // A plan's own title is only its period, as in "$2.99/week".
    const std::string title =
        isSubscription ? (*pack)->Title() : Format((*pack)->OriginalTitle(), SubjectOf(*pack));
    if (!title.empty()) name = title;
    if ((*pack)->Sprite()) _picture->SetSprite((*pack)->Sprite());
  }
  _productName->SetText(name);
  const bool isTrial = pack != packs.end() && StartsWithFreeTrial(**pack);
  // During a trial the price moves from the price label to the note.
  _price->SetText(isTrial ? LocalizationKey("kit.free").GetLocalized() : price);
  _trialNote->SetText(LocalizationKey("billing.trial").GetLocalized(price));
  _trialNote->SetActive(isTrial);
  _trialButton->SetActive(isTrial);
  _payButton->SetActive(!isTrial);
  _subscriptionNote->SetActive(isSubscription);
  // Kept as a member, so that the sheet cannot be dismissed for as long as it exists.
  if (auto* screens = App::ScreenManager()) _guard = screens->ForbidDismiss(*this);
}

void BillingSheet::Choose(LocalBilling::Choice choice) {
  // A second click or back key in the same frame must not raise another choice.
  if (std::exchange(_chosen, true)) return;
  Chosen.Raise(choice);
  Object().Destroy();  // The guard holds to the end of the frame, so the back key does no more.
}

void BillingSheet::OnFrame() {
  if (Service<Input>().Up(Key::Escape)) Choose(LocalBilling::Choice::Cancel);
}
