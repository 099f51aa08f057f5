/*
 * Plays the inventory as a player would, against a local server that keeps its own record of the
 * same player. Open shows a tab, Cards and CardOf find what is drawn there, and Tap opens the
 * popup from which an item is used, equipped or exchanged. Amounts can be counted on the client
 * and in the server's record, and ExpectBothSidesAgree compares the two after a change. Some tests
 * present single popups or build slots directly, without going through the cards.
 */
#include "garage/inventory/window/inventory_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "commerce/store/store.h"
#include "commerce/vip/vip_offer_controller.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/token_kinds.h"
#include "engine/canvas/events/event_system.h"
#include "events/bounty_war/bounty_war_loadout.h"
#include "events/championship/championship_data.h"
#include "garage/inventory/expired/expired_popups.h"
#include "garage/inventory/loadout/cards_inventory_controller.h"
#include "garage/inventory/loadout/equip_popups.h"
#include "garage/inventory/use/consumption_window.h"
#include "garage/inventory/use/exchange_token_popup.h"
#include "garage/left_panel/garage_left_panel.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "garage/top_bar/top_bar.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "profile/inventory/consumable_inventory.h"
#include "profile/inventory/inventory.h"
#include "support/game/claims_test.h"
#include "support/game/reveal.h"
#include "ui/popups/popup.h"
#include "ui/screens/ui_screen.h"

namespace {

using LocalServer::Mishap;
using HeldType = HandlerResponses::ConsumableType;

// The request that uses up an item. By this name the server is told which call to disturb, and its
// record is searched for what arrived.
constexpr char kConsume[] = "metagame.storeHandler.consumeInventoryItem";

class InventoryWindowTest : public ClaimsTest {
 public:
  // Every test starts in the home, the one screen that GoHome leaves on the stack.
  InventoryWindowTest() { Enter(); }

  // The tab is chosen before the screen is shown, and a window that is already showing just
  // changes its tab, so no second inventory lands on the stack. Settle lets the cards be drawn
  // before the caller looks for them.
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
  // Gives the first shown card of the kind, or null when the open tab has none.
  HeldCard* CardOf(HeldType type) {
    for (HeldCard* card : Cards())
      if (card->Item().type == type) return card;
    return nullptr;
  }
  void Tap(HeldCard& card) {
    EventSystem::Tap(card.Object());
    ui.Settle();
  }
  // Gear that would replace what is worn is put on only after a question.
  void ConfirmIfAsked() {
    // Does nothing unless the top window is such a question, so it can be called after any use.
    // Button 1 is the one that agrees.
    const Ref<GameScreen::Window> top = Stack().Top()->Windows()[0];
    if (top->GetComponent<PopUpBuilder>()) ui.Tap(top, "_buttons[1]");
  }
  void GoHome() {
    while (Stack().Count() > 1) {
      Stack().Back();
      ui.Settle();
    }
  }
  // Items held as entries are counted by definition, others by their token balance. An item with
  // neither counts as 0.
  int AmountOf(const HeldItem& item) {
    if (item.IsEntry()) return HeldHere(item.entry.itemId);
    return item.data ? Profile().GetTokenDataAmount(IdOf(item.data)) : 0;
  }
  // Looks at slot 0 of patterns, decals, drones and trails, since the caller does not say which
  // kind of gear it is. An empty list or an empty slot counts as not worn.
  bool FirstTankWears(const Def<IdentifiedDefinition>& gear) {
    const auto isIn = [&](const auto& slots) {
      return !slots.empty() && slots[0] && IdOf(slots[0]->Definition()) == IdOf(gear);
    };
    return isIn(Profile().EquippedPatterns()) || isIn(Profile().EquippedDecals()) ||
           isIn(Profile().EquippedDrones()) || isIn(Profile().EquippedTrails());
  }
  // Counts the entries in the server's own record, where equal items are separate entries;
  // HeldHere does the same for the client.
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
  // The names must stand in the order of the tabs, as each is paired with the index that is
  // tapped.
  int index = 0;
  for (const char* tab : {"supplies", "cards", "ammo", "patterns", "decals", "events", "coupons"}) {
    ui.Tap(window, fmt::format("_tabs[{}]", index++));
    ui.Settle();
    ui.Picture(fmt::format("inventory_{}", tab));
  }
}

// Each kind, from its card through its popup to its use. What is used up is gone on both sides;
// what leads to another page costs nothing.
TEST_F(InventoryWindowTest, EachKindIsUsedFromItsCard) {
  struct Case {
    InventoryTab tab;
    HeldType type;
    const char* popup;
    const char* leadsTo;  // Empty for what is used up at once.
  };
  // Patterns and decals occur twice, on their own tab and among the event items, so both ways to
  // them are tried.
  const Case cases[] = {
      {InventoryTab::Energies, HeldType::PointCurrency, "ConsumeEnergyItemPopup", "StoreWindow"},
      {InventoryTab::Energies, HeldType::CommanderFragment, "ConsumeEnergyItemPopup",
       "CommanderListWindow"},
      {InventoryTab::Energies, HeldType::CommanderMedal, "ConsumeEnergyItemPopup",
       "CommanderListWindow"},
      {InventoryTab::Energies, HeldType::ExperienceCard, "ConsumeEnergyItemPopup", ""},
      {InventoryTab::Energies, HeldType::Drone, "ConsumeCustomItemPopup", ""},
      {InventoryTab::Energies, HeldType::PartUpgradeDiscountCard, "ConsumeEnergyItemPopup",
       "CustomsStoreWindow"},
      {InventoryTab::Energies, HeldType::PartFinishUpgradeCard, "ConsumeEnergyItemPopup",
       "CustomsStoreWindow"},
      {InventoryTab::Energies, HeldType::PartReduceWaitTimeCard, "ConsumeEnergyItemPopup",
       "CustomsStoreWindow"},
      {InventoryTab::Energies, HeldType::CashCoupon, "UseMemberDiscounts", "StoreWindow"},
      {InventoryTab::Energies, HeldType::UnlimitedEnergy, "ConsumeEnergyItemPopup", ""},
      {InventoryTab::Energies, HeldType::Token, "ConsumeEnergyItemPopup", "TankCollectionWindow"},
      {InventoryTab::Pattern, HeldType::Pattern, "ConsumeCustomItemPopup", ""},
      {InventoryTab::Decal, HeldType::Decal, "ConsumeCustomItemPopup", ""},
      {InventoryTab::ActivityItems, HeldType::Pattern, "ConsumeCustomItemPopup", ""},
      {InventoryTab::ActivityItems, HeldType::Decal, "ConsumeCustomItemPopup", ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(fmt::format("{} on {}", EnumName(c.type), EnumName(c.tab)));
    Open(c.tab);
    HeldCard* card = CardOf(c.type);
    ASSERT_TRUE(card);
    const HeldItem item = card->Item();
    const int before = AmountOf(item);
    Tap(*card);
    Component& popup = ui::GetByName(c.popup);
    ASSERT_TRUE(Stack().IsOnTop(AnyRef(&popup)));
    ui.Picture(fmt::format("use_{}_{}", EnumName(c.tab), EnumName(c.type)));
    ui.Tap(popup, c.type == HeldType::CashCoupon ? "_useButton" : "_yesButton");
    ui.Settle();
    ConfirmIfAsked();
    const bool isUsedUp = !*c.leadsTo;
    // The flag counts as 1 or 0: of three items held, two are left after a use and three after a
    // mere visit to another page.
    EXPECT_TRUE(PlayUntil([&] { return AmountOf(item) == before - isUsedUp; }, 20));
    if (isUsedUp && item.Gear()) EXPECT_TRUE(FirstTankWears(item.data));
    if (!isUsedUp) EXPECT_TRUE(Shows(AnyRef(&ui::GetByName(c.leadsTo))));
    GoHome();
    ExpectBothSidesAgree();
    EXPECT_EQ(AmountOf(item), before - isUsedUp);
  }
}

// These are spent at places that are not always open.
TEST_F(InventoryWindowTest, TicketsAndWarTokensTellWhatTheyAreFor) {
  Open(InventoryTab::Energies);
  for (const HeldType type : {HeldType::RaffleTickets, HeldType::IntegralWar}) {
    HeldCard* card = CardOf(type);
    ASSERT_TRUE(card);
    Tap(*card);
    EXPECT_TRUE(Stack().IsOnTop(ui::Get<ConsumeEnergyItemPopup>()));
    ui.Picture(fmt::format("use_Energies_{}", EnumName(type)));
    Stack().Back();
    ui.Settle();
  }
}

TEST_F(InventoryWindowTest, ASecondPassAsksBeforeItAddsItsTime) {
  // Starts at the default date, so any real end satisfies the check for the first pass. The second
  // has to end later than the first did.
  DateTime end;
  for (const bool again : {false, true}) {
    Open(InventoryTab::Energies);
    HeldCard* card = CardOf(HeldType::UnlimitedEnergy);
    ASSERT_TRUE(card);
    Tap(*card);
    const auto popup = ui::Get<ConsumeEnergyItemPopup>();
    ui.Tap(popup, "_yesButton");
    ui.Settle();
    // The first pass is used at once and its popup goes. With time still running, the popup stays
    // on top and wants a second button.
    EXPECT_EQ(Stack().IsOnTop(popup), again);
    if (again) {
      ui.Picture("use_energy_again");
      ui.Tap(popup, "_againButton");
    }
    EXPECT_TRUE(PlayUntil([&] { return Profile().FreeEnergyEndingDate() > end; }, 20));
    end = Profile().FreeEnergyEndingDate();
  }
  Resync();
  EXPECT_EQ(Profile().FreeEnergyEndingDate(), end);
}

// The discount is worth most on the highest part; the others help the upgrade that is under way.
TEST_F(InventoryWindowTest, PartCardsLeadToThePartThatTheyHelp) {
  // Without waiting orders and with plenty of currency, the purchase further down can start an
  // upgrade at once.
  EditPlayer([](Json& player) {
    player.Set("pendingOrders", Json::Array{});
    player.Set("softCurrency", 900'000);
  });
  Resync();
  const std::shared_ptr<TankItem> tank = Profile().EquippedTanks()[0];
  const auto levelOf = [&](TankPartName part) { return tank->PartsUpgrades()[part]; };
  // Walks from the card to the upgrade page and gives the part that is chosen there. It returns to
  // the home each time, so that the next call starts from the same place.
  const auto shown = [&](HeldType type) {
    Open(InventoryTab::Energies);
    Tap(*CardOf(type));
    ui.Tap(ui::Get<ConsumeEnergyItemPopup>(), "_yesButton");
    Wait(1.5);
    EXPECT_TRUE(Stack().IsActiveScreen(Screens::CustomsStore));
    EXPECT_EQ(ui::Get<UpgradeListWindow>()->ShownTank()->UniqueId(), tank->UniqueId());
    const TankPartName part = ui::Get<UpgradeListWindow>()->PartType();
    GoHome();
    return part;
  };
  const TankPartName best = shown(HeldType::PartUpgradeDiscountCard);
  // Parts at their highest level are left out, as no discount helps them. With one full part, one
  // at 4 and one at 2, the chosen part must stand at 4 at least.
  for (const TankPartName part : kMainTankParts)
    if (levelOf(part) < tank->PartsUpgrades().GetMaxLevel(part))
      EXPECT_LE(levelOf(part), levelOf(best));

  // The part bought is not the best one, so the two cards cannot pass by merely leading where the
  // discount does. One such part is enough, and having none fails the test.
  for (const TankPartName part : {TankPartName::Track, TankPartName::Chassis})
    if (part != best && levelOf(part) < tank->PartsUpgrades().GetMaxLevel(part)) {
      App::Store().Buy(tank->GetBuyablePartUpgrade(part));
      Wait(1);
      EXPECT_EQ(shown(HeldType::PartFinishUpgradeCard), part);
      EXPECT_EQ(shown(HeldType::PartReduceWaitTimeCard), part);
      return;
    }
  ADD_FAILURE() << "The tank has no part to upgrade";
}

// One of several equal decals is used: refused, with the window closed before the answer, with the
// answer lost, and without any mishap.
TEST_F(InventoryWindowTest, BothSidesHoldTheSameHoweverAUseEnds) {
  // One stock serves all four rounds: with four equal decals, 4 are left after the refusal, then
  // 3, 2 and 1. At least three are therefore needed at the start.
  for (const Mishap mishap : {Mishap::Refuse, Mishap::Delay, Mishap::Withhold, Mishap::None}) {
    SCOPED_TRACE(std::to_underlying(mishap));
    Open(InventoryTab::Decal);
    HeldCard* card = CardOf(HeldType::Decal);
    ASSERT_TRUE(card);
    const UniqueId decal = card->Item().entry.itemId;
    const int left = HeldHere(decal) - (mishap == Mishap::Refuse ? 0 : 1);
    Tap(*card);
    // Both calls must come before the tap that sends the request. Earlier uses are dropped from
    // the record, so what is received from here on belongs to this round.
    server->Next(kConsume, mishap);
    server->ForgetReceived();
    ui.Tap(ui::Get<ConsumeCustomItemPopup>(), "_yesButton");
    ui.Settle();
    ConfirmIfAsked();
    if (mishap == Mishap::Delay) {
      // The request must have reached the server before the window is left; the answer is let go
      // after that, when the player is already home.
      AwaitRequest(kConsume);
      GoHome();
      server->ReleaseDelayed();
    }
    // After a refusal the amount is right from the start, so the request must have been received
    // as well; otherwise the wait could end before anything had happened.
    EXPECT_TRUE(AwaitPeer([&] {
      world.Step(0.1f);
      return !server->Received(kConsume).empty() && HeldHere(decal) == left;
    }));
    ExpectBothSidesAgree();
    EXPECT_EQ(HeldHere(decal), left);
    EXPECT_EQ(HeldOnServer(decal), left);
    EXPECT_FALSE(ObtainItemPopupView::IsOnScreen()) << "What is used is no new reward";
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
  // The other slots tell what they hold only when they are chosen.
  int open = 0;
  // Counts the slots without the closed cover; just one of the four may be open.
  for (int slot = 0; slot < 4; ++slot)
    open += !ui.Visible(popup, fmt::format("_equipCards[{}]/_closed", slot));
  EXPECT_EQ(open, 1);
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
  // The card is told by the type of its data; if several match, the last one is taken.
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

// The inventory need not have been opened for a coupon to be marked as new.
TEST_F(InventoryWindowTest, CouponsAreListedAndMarkedUntilTheTabIsLeft) {
  const Catalogue& goods = Catalogue::Current();
  const auto coupon = goods.iapDiscountCoupons[0]->CreateItem();
  coupon->SetExpireTime(App::ServerTime().AddDays(2));
  Profile().SetDiscountCoupon(coupon);
  Profile().PendingHcRewardCoupons().Enqueue(goods.hcRewardCoupons[0]->CreateItem());
  EXPECT_TRUE(App::InventoryNotification().TryGetValue(InventoryTab::VipCoupons));
  InventoryWindow& window = Open(InventoryTab::VipCoupons);
  EXPECT_FALSE(ui.Visible(window, "_status/_notice"));
  ui.Picture("inventory_coupons_held");
  Open(InventoryTab::Energies);
  EXPECT_FALSE(App::InventoryNotification().TryGetValue(InventoryTab::VipCoupons));
}

TEST_F(InventoryWindowTest, WhatRunsOutIsTold) {
  Open(InventoryTab::ActivityItems);
  ASSERT_FALSE(Cards().empty());
  // Two days bring the event items close to their end, and the third day ends them. The tab must
  // then be empty without being opened again.
  PassTime(TimeSpan::FromDays(2));
  Settle();
  ui.Present<InventoryActivityExpiredPopup>("events_ending");
  PassTime(TimeSpan::FromDays(1));
  Wait(1);
  EXPECT_TRUE(Cards().empty());
  ASSERT_TRUE(Profile().Expiredinventory().HasInventoryExpired());
  // Once the popup has been presented, the list of expired items must be empty, so the same items
  // are not told twice.
  ui.Present<InventoryExpiredPopup>(
      "expired_items", [](InventoryExpiredPopup& popup) { popup.Setup(ExpiredType::Inventory); });
  EXPECT_FALSE(Profile().Expiredinventory().HasInventoryExpired());
}

TEST_F(InventoryWindowTest, ThePlainWindowsShowTheirItems) {
  ui.Part(ui::Get<TopBar>(), "ClanWarContent").SetActive(false);  // It belongs to the home alone.
  ui.Present<CardsInventoryController>("cards_by_tier");
  ui.Present<ItemExpirePopup>("coupon_ends", [&](ItemExpirePopup& popup) {
    const auto coupons = Profile().ConsumableInventory().ToDictionary()[HeldType::CashCoupon];
    popup.Setup(App::IapDiscountCashCoupons().Get(coupons.at(0).itemId), coupons.at(0));
    EXPECT_EQ(ui.TextOf(popup, "_descriptionText"), "220 gems for $3.99 instead of $4.99");
  });
  ui::Get<VIPOfferController>()->SetActive(false);  // Its box stands where the row is shown.
  ui.Present<EquippAmmoItem>("ammo_row",
                             [](auto& row) { row.SetUp(Catalogue::Current().ammo[1], 12); });
}

// A bounty war has a stock of its own. Its slots fall back to the shells that they are made for.
TEST_F(InventoryWindowTest, SlotsShowTheLoadoutOfABountyWar) {
  using HandlerResponses::BountyItemType;
  const auto& cards = Catalogue::Current().powerUpCards;
  // The war's slots refer to entries in its stock by these ids, not to cards in the catalogue.
  const UniqueId held = UniqueId::Generate(), spare = UniqueId::Generate();
  HandlerResponses::ChampionshipExtendBattleInfo info;
  info.stock = {{.uniqueId = held, .id = IdOf(cards[0]), .num = 2, .type = BountyItemType::Card},
                {.uniqueId = spare, .id = IdOf(cards[1]), .num = 1, .type = BountyItemType::Card}};
  // Slot 0 holds the first card. Slot 1 is empty while a spare lies in stock, and is expected to
  // show an alert. With two entries there is no slot 2.
  info.equipCard = {held, {}};
  const auto war = std::make_shared<ChampionshipData>();
  war->battleInfo = info;

  EquipCardItem& slot = ui.Build<EquipCardItem>();
  slot.SetupBountyWarChampionship(war);
  EXPECT_EQ(ui.TextOf(slot, "_title"), cards[0]->Title());
  slot.slot = 1;
  slot.Refresh();
  EXPECT_TRUE(ui.Visible(slot, "_powerUpsAlert"));
  slot.slot = 2;  // There is no such slot in this war.
  slot.Refresh();
  EXPECT_FALSE(ui.Visible(slot, "_content"));
  slot.SetActive(false);  // It forgets the war.
  // Without the war, index 2 is a slot of the player's own deck, so the content returns.
  slot.SetActive(true);
  EXPECT_TRUE(ui.Visible(slot, "_content"));

  EquipAmmoCardItem& shells = ui.Build<EquipAmmoCardItem>();
  shells.SetupBountyWarChampionship(war);
  // The slot's own index serves as the counter, and Refresh has to follow each change of it. The
  // stock above lists cards and no shells, so each slot shows the shell at its place in kAmmoSort.
  for (shells.slot = 0; shells.slot < 3; ++shells.slot) {
    shells.Refresh();
    const auto ammo = Catalogue::Current().ammo.Get(BountyWar::kAmmoSort[shells.slot]);
    ASSERT_TRUE(ammo);
    EXPECT_EQ(ui.TextOf(shells, "_title"), ammo->Title());
  }
}

}  // namespace
