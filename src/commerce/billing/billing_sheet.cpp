#include "commerce/billing/billing_sheet.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "data/packs/pack_item_data.h"
#include "data/store/iap_id.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BillingSheet);

void BillingSheet::Wire(Wiring& w) {
  w.Click(_payButton, [this] { Choose(LocalBilling::Choice::Pay); });
  w.Click(_cancelButton, [this] { Choose(LocalBilling::Choice::Cancel); });
  w.Click(_refuseButton, [this] { Choose(LocalBilling::Choice::Refuse); });
}

void BillingSheet::Setup(const IapId& product, const std::string& price) {
  const auto& packs = App::Packs();
  const auto pack = std::ranges::find(
      packs, &product, [](const auto& pack) { return pack->BaseStoreInfo().IapId().get(); });
  std::string name = product.AssetName();
  if (pack != packs.end()) {
    if (const std::string title = (*pack)->OriginalTitle(); !title.empty()) name = title;
    if ((*pack)->Sprite()) _picture->SetSprite((*pack)->Sprite());
  }
  _productName->SetText(name);
  _productId->SetText(product.ToString());
  _price->SetText(price);
  _subscriptionNote->SetActive(product.Type() == IapId::IapType::Subscription);
  if (auto* screens = App::ScreenManager()) _guard = screens->ForbidDismiss(*this);
}

void BillingSheet::Choose(LocalBilling::Choice choice) {
  if (std::exchange(_chosen, true)) return;
  Chosen.Raise(choice);
  Object().Destroy();  // The guard holds to the end of the frame, so the back key does no more.
}

void BillingSheet::OnFrame() {
  if (Service<Input>().Up(Key::Escape)) Choose(LocalBilling::Choice::Cancel);
}
