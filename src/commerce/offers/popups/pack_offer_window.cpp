#include "commerce/offers/popups/pack_offer_window.h"

#include "commerce/popups/buy_mode_ui_controller.h"
#include "core/text/amount_texts.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"

REGISTER_COMPONENT(PackOfferWindow);

void PackOfferWindow::Setup(StoreOffer offer) {
  SpecialOfferPopupWindow::Setup(std::move(offer));
  _picture->SetSprite(Offer().Picture());
  ui::ShowOrHide(*_storyText, "");
  _ribbon->Show(Offer().Badge());
  const LocalAnnex goods = Offer().Goods();
  Rewards::ShowWithTips(_goods, goods);
  _goodsTitle->SetActive(!Rewards::EntriesOf(goods).empty());
  ShowTank();
  ShowSale(true);
  ShowDetails();
}

void PackOfferWindow::ShowTank() {
  const Def<TankData> tank = Offer().Tank();
  _tankFacts->SetActive(tank != nullptr);
  _vipMark->SetActive(tank && tank->RequiresPremium());
  if (!tank) return;
  _tierText->SetText(Utils::IntToRoman(tank->Tier()));
  _powerText->SetText(
      Format("{0:N0}", UIAttributes::MaxTankPower(tank->Mass(), *tank->CreateItem())));
}

void PackOfferWindow::ShowSale(bool onSale) {
  _buyButton->SetActive(onSale);
  _buyModeUiController->SetActive(onSale && Offer().SellsForPoints());
}
