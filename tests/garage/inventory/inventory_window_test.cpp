#include "garage/inventory/window/inventory_window.h"

#include "app/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/events/event_system.h"
#include "garage/inventory/expired/expired_popups.h"
#include "garage/inventory/loadout/cards_inventory_controller.h"
#include "garage/inventory/loadout/equip_popups.h"
#include "garage/inventory/use/consumption_window.h"
#include "garage/inventory/use/exchange_token_popup.h"
#include "garage/left_panel/garage_left_panel.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/screens/ui_screen.h"

namespace {

using LocalServer::Mishap;
using HeldType = HandlerResponses::ConsumableType;

constexpr char kConsume[] = "metagame.storeHandler.consumeInventoryItem";

class InventoryWindowTest : public ClaimsTest {
 public:
  InventoryWindowTest() { Enter(); }

  InventoryWindow& Open(InventoryTab tab) {
    InventoryWindow& window = *ui::Get<InventoryWindow>();
    window.SetActiveTab(tab);
    if (!window.ActiveInHierarchy()) Stack().ShowScreen(Screens::Inventory);
    ui.Settle();
    return window;
  }
  // The cards that are shown now.
  std::vector<HeldCard*> Cards() {
    std::vector<HeldCard*> cards;
    for (const auto& card : ui::Get<InventoryWindow>()->Cards())
      if (card->ActiveSelf()) cards.push_back(card.Get());
    return cards;
  }
  HeldCard* CardOf(HeldType type) {
    for (HeldCard* card : Cards())
      if (card->Item().type == type) return card;
    return nullptr;
  }
  void Tap(HeldCard& card) {
    EventSystem::Tap(card.Object());
    ui.Settle();
  }
  int HeldOnServer(UniqueId definition) {
    int count = 0;
    for (const Json& entry : server->Player(kPlayer)["inventoryItems"].Items())
      count += entry["itemId"] == Json(definition);
    return count;
  }
  int HeldHere(UniqueId definition) {
    int count = 0;
    for (const auto& [id, entry] : Profile().ConsumableInventory().All())
      count += entry.itemId == definition;
    return count;
  }
};

TEST_F(InventoryWindowTest, OpensFromTheHomeScreenAndShowsEveryTab) {
  ui.Tap(ui::Get<GarageLeftPanel>(), "_inventoryButton");
  ui.Settle();
  InventoryWindow& window = *ui::Get<InventoryWindow>();
  ASSERT_TRUE(Stack().IsActiveScreen(Screens::Inventory));
  int index = 0;
  for (const char* tab : {"supplies", "cards", "ammo", "patterns", "decals", "events", "coupons"}) {
    ui.Tap(window, fmt::format("_tabs[{}]", index++));
    ui.Settle();
    ui.Picture(fmt::format("inventory_{}", tab));
  }
}

// A tap on the card of each kind. The tests below use some of them.
TEST_F(InventoryWindowTest, EachKindOpensItsPopup) {
  struct Case {
    InventoryTab tab;
    HeldType type;
    const char* popup;
  };
  const Case cases[] = {
      {InventoryTab::Energies, HeldType::PointCurrency, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::CommanderFragment, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::CommanderMedal, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::ExperienceCard, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::Drone, "ConsumeCustomItemPopup"},
      {InventoryTab::Energies, HeldType::TankTrail, "ConsumeCustomItemPopup"},
      {InventoryTab::Energies, HeldType::PartUpgradeDiscountCard, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::PartFinishUpgradeCard, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::PartReduceWaitTimeCard, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::CashCoupon, "UseMemberDiscounts"},
      {InventoryTab::Energies, HeldType::RaffleTickets, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::IntegralWar, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::UnlimitedEnergy, "ConsumeEnergyItemPopup"},
      {InventoryTab::Energies, HeldType::Token, "ConsumeEnergyItemPopup"},
      {InventoryTab::Pattern, HeldType::Pattern, "ConsumeCustomItemPopup"},
      {InventoryTab::Decal, HeldType::Decal, "ConsumeCustomItemPopup"},
      {InventoryTab::ActivityItems, HeldType::Pattern, "ConsumeCustomItemPopup"},
      {InventoryTab::PowerUps, HeldType::None, "EquipPowerUpPopup"},
      {InventoryTab::Ammo, HeldType::None, "EquipAmmoItemPopup"},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{} on {}", EnumName(c.type), EnumName(c.tab)));
    Open(c.tab);
    HeldCard* card = CardOf(c.type);
    ASSERT_TRUE(card);
    Tap(*card);
    Component& popup = ui::GetByName(c.popup);
    EXPECT_TRUE(Stack().IsOnTop(AnyRef(&popup)));
    ui.Picture(fmt::format("use_{}_{}", EnumName(c.tab), EnumName(c.type)));
    Stack().Back();
    ui.Settle();
  }
}

// One of several equal decals is used: refused, with the window closed before the answer, with the
// answer lost, and without any mishap.
TEST_F(InventoryWindowTest, BothSidesHoldTheSameHoweverAUseEnds) {
  for (const Mishap mishap : {Mishap::Refuse, Mishap::Delay, Mishap::Withhold, Mishap::None}) {
    SCOPED_TRACE(std::to_underlying(mishap));
    Open(InventoryTab::Decal);
    HeldCard* card = CardOf(HeldType::Decal);
    ASSERT_TRUE(card);
    const UniqueId decal = card->Item().entry.itemId;
    const int left = HeldHere(decal) - (mishap == Mishap::Refuse ? 0 : 1);
    Tap(*card);
    server->Next(kConsume, mishap);
    server->ForgetReceived();
    ui.Tap(ui::Get<ConsumeCustomItemPopup>(), "_yesButton");
    ui.Settle();
    // A decal that is worn is replaced only after a question.
    if (Profile().EquippedDecal()) ui.Tap(Stack().Top()->Windows()[0], "_buttons[1]");
    if (mishap == Mishap::Delay) {
      AwaitRequest(kConsume);
      while (Stack().Count() > 1) {
        Stack().Back();
        ui.Settle();
      }
      server->ReleaseDelayed();
    }
    EXPECT_TRUE(AwaitPeer([&] {
      world.Step(0.1f);
      return !server->Received(kConsume).empty() && HeldHere(decal) == left;
    }));
    ExpectBothSidesAgree();
    EXPECT_EQ(HeldHere(decal), left);
    EXPECT_EQ(HeldOnServer(decal), left);
  }
}

TEST_F(InventoryWindowTest, CardsAndShellsGoIntoTheLoadout) {
  Open(InventoryTab::PowerUps);
  const auto card = Cards().at(0)->Item().data.As<PowerUpCardData>();
  Tap(*Cards().at(0));
  const auto popup = ui::Get<EquipPowerUpPopup>();
  ui.Tap(popup, "_buttonEquip");
  Wait(0.5);
  EXPECT_EQ(std::ranges::count(Profile().BattleDeck(), card), 1);
  EXPECT_TRUE(ui.Visible(popup, "_buttonUnequip"));
  ui.Picture("equip_card");
  ui.Tap(popup, "_buttonUnequip");
  EXPECT_EQ(std::ranges::count(Profile().BattleDeck(), card), 0);

  Open(InventoryTab::Ammo);
  const auto ammo = Cards().back()->Item().data;
  Tap(*Cards().back());
  ui.Tap(ui::Get<EquipAmmoItemPopup>(), "_buttonEquip");
  Wait(0.5);
  EXPECT_TRUE(std::ranges::any_of(Profile().EquippedAmmos(), [&](const auto& slot) {
    return slot && slot->UniqueId() == IdOf(ammo);
  }));
  ExpectBothSidesAgree();
}

TEST_F(InventoryWindowTest, TankTokensTurnIntoShards) {
  Open(InventoryTab::Energies);
  HeldCard* card = nullptr;
  for (HeldCard* shown : Cards())
    if (shown->Item().data.As<TankTokenData>()) card = shown;
  ASSERT_TRUE(card);
  const int shards = Profile().TankShredCurrency();
  Tap(*card);
  const auto popup = ui::Get<ExchangeTokenPopup>();
  ui.Tap(popup, "Max");
  ui.Picture("exchange_tokens");
  ui.Tap(popup, "_exchangeButton");
  Wait(1);
  EXPECT_EQ(Profile().TankShredCurrency(), shards + 25);
  CollectRewards(*this);
  ExpectBothSidesAgree();
}

TEST_F(InventoryWindowTest, WhatRunsOutIsTold) {
  Open(InventoryTab::ActivityItems);
  ASSERT_FALSE(Cards().empty());
  PassTime(TimeSpan::FromDays(2));
  Settle();
  ui.Present<InventoryActivityExpiredPopup>("events_ending");
  PassTime(TimeSpan::FromDays(1));
  Wait(1);
  EXPECT_TRUE(Cards().empty());
  ASSERT_TRUE(Profile().Expiredinventory().HasInventoryExpired());
  ui.Present<InventoryExpiredPopup>(
      "expired_items", [](InventoryExpiredPopup& popup) { popup.Setup(ExpiredType::Inventory); });
  EXPECT_FALSE(Profile().Expiredinventory().HasInventoryExpired());
}

TEST_F(InventoryWindowTest, ThePlainWindowsShowTheirItems) {
  ui.Present<CardsInventoryController>("cards_by_tier");
  ui.Present<ItemExpirePopup>("coupon_ends", [&](ItemExpirePopup& popup) {
    const auto coupons = Profile().ConsumableInventory().ToDictionary()[HeldType::CashCoupon];
    popup.Setup(App::IapDiscountCashCoupons().Get(coupons.at(0).itemId), coupons.at(0));
  });
  ui.Present<EquippAmmoItem>("ammo_row",
                             [](auto& row) { row.SetUp(Catalogue::Current().ammo[1], 12); });
}

}  // namespace
