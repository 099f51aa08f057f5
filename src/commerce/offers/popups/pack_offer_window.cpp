/*
 * Lays out a pack offer around one large picture, with its badge, its goods and the figures of its
 * tank. Setup runs the steps shared by all such popups and calls the virtual ShowDetails last, so
 * that a subclass can change what was set before, such as the story text or the sale.
 */
#include "commerce/offers/popups/pack_offer_window.h"

#include "commerce/popups/buy_mode_ui_controller.h"
#include "core/text/amount_texts.h"
#include "data/customs/timed_gear.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "engine/world/component_class.h"
#include "garage/rewards/cells/reward_effects.h"
#include "garage/rewards/cells/tiles_with_tips.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/labels.h"

REGISTER_COMPONENT(PackOfferWindow);

namespace {

// A line for each piece, such as "Galaxy: fire rate 6%".
std::string GearIn(const LocalAnnex& goods) {
  std::vector<std::string> lines;
  for (const auto& entry : Rewards::EntriesOf(goods)) {
    const auto gear = entry.item.As<TimedGearData>();
    // Only timed gear gets a line, so goods without any give an empty text.
    if (!gear) continue;
    const std::string effect = Rewards::EffectOfGear(gear);
    lines.push_back(gear->Title() + (effect.empty() ? "" : ": " + effect));
  }
  return fmt::format("{}", fmt::join(lines, "\n"));
}

}  // namespace

void PackOfferWindow::Setup(StoreOffer offer) {
  SpecialOfferPopupWindow::Setup(std::move(offer));
  _picture->SetSprite(Offer().Picture());
  // Clears the story of an earlier offer; ShowDetails may fill it again.
  ui::ShowOrHide(*_storyText, "");
  _ribbon->Show(Offer().Badge());
  const LocalAnnex goods = Offer().Goods();
  Rewards::ShowWithTips(_goods, goods);
  _goodsTitle->SetActive(!Rewards::EntriesOf(goods).empty());
  if (_gearText) ui::ShowOrHide(*_gearText, GearIn(goods));
  ShowTank();
  ShowSale(true);
  ShowDetails();
}

void PackOfferWindow::ShowTank() {
  const Def<TankData> tank = Offer().Tank();
  // Both are set before the early return, so a reused popup hides them for an offer without a
  // tank.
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
