/*
 * Leads the player from an item, a token or an activity to the page that deals with it. The
 * functions keep no state of their own: they ask the managers what is on offer at the moment of
 * the call, show a screen or window, and point it at the item. Where several places could serve,
 * as in ShowSourceOf, they are tried in a fixed order and the first that fits wins. Some helpers
 * open a page as part of their test, so the order of the conditions matters.
 */
#include "garage/destinations.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/offer_carousel/offer_cells.h"
#include "commerce/offers/conjoined/conjoined_offers_window.h"
#include "commerce/offers/recharge/cumulative_recharge_window.h"
#include "commerce/offers/remote/remote_offers_manager.h"
#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "commerce/store/window/store_window.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/remote_offer_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/token_data.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/gashapon/gashapon_manager.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/passport/gift_controller.h"
#include "garage/customs/decorate_window.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_unlocking_popup.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/toasts/game_events_controller.h"
#include "garage/troop/troop_screens.h"
#include "garage/troop_editor/tank_list_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "metagame/records/clans/clan_store.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/social_window.h"
#include "social/clans/store/social_store_window.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace {

// Looks only at the tokens of each pack, not at its other contents. An empty list gives false.
bool HasPackContainsReward(const std::vector<Def<RemoteOfferData>>& offers, UniqueId token) {
  return std::ranges::any_of(offers, [&](const Def<RemoteOfferData>& offer) {
    return std::ranges::count(offer->Pack().tokens, token, &HandlerResponses::TokenReward::id) > 0;
  });
}

// The first special offer of the carousel.
void ShowSpringOffer() {
  // OfferCells::Open both tries to open the offer and tells whether it did, so the type is tested
  // first. A special offer that does not open is passed over for the next one, and if none opens,
  // nothing happens.
  for (const auto& [offerId, offer] : App::RemoteOffersManager().Offers()) {
    if (offer->OfferType() == HandlerResponses::SpecialOfferType::SPECIALOFFER &&
        OfferCells::Open(offerId))
      return;
  }
}

// Opens the home screen's first offer that holds this card.
bool ShowOfferWith(UniqueId token) {
  return std::ranges::any_of(App::RemoteOffersManager().Offers(), [&](const auto& entry) {
    // The contents are tested before Open, because Open would otherwise bring up offers without
    // the card. The search ends at the first offer that really opens.
    return HasPackContainsReward({entry.second}, token) && OfferCells::Open(entry.first);
  });
}

}  // namespace

void Destinations::ShowTechTree(const std::shared_ptr<TankItem>& tank) {
  ui::Get<CustomsStoreWindow>()->IsTechButtonInter = true;
  ui::Get<TechTreeWindow>()->SetUp(tank);
  App::ScreenManager()->ShowScreen(Screens::TechTreeStore);
}

void Destinations::ShowTankInfo(const std::shared_ptr<TankItem>& tank) {
  // The popup receives the definition rather than the item, so nothing particular to the player's
  // own tank is passed on.
  ui::Get<TankInfoPopup>()->SetUp(tank->Data());
  App::ScreenManager()->AppendWindow(ui::Get<TankInfoPopup>());
}

void Destinations::ShowTankOfTier(int tier) {
  App::ScreenManager()->ShowScreen(Screens::TankList);
  ui::Get<TankListWindow>()->ShowChampionshipTank(tier);
}

void Destinations::ShowInWorkshop(const Def<IdentifiedDefinition>& gear) {
  // Tested before any screen is shown, so that other gear leaves the player where he is.
  if (!gear.As<TimedGearData>()) return;
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  const auto workshop = ui::Get<DecorateWindow>();
  // The tab is chosen before the item, as the item is looked for by its definition's id. Decals is
  // the fallback: timed gear that is neither drone, trail nor pattern ends up there.
  workshop->SelectTab(gear.As<DronePowerUpData>()  ? CustomsKind::Drones
                      : gear.As<TankTrailData>()   ? CustomsKind::Trail
                      : gear.As<TankPatternData>() ? CustomsKind::Parrern
                                                   : CustomsKind::Decals);
  workshop->SetCurSelect(IdOf(gear));
}

void Destinations::ShowUnlocking(const std::shared_ptr<IBuyable>& item) {
  ui::Get<TankUnlockingPopup>()->UnlockingInfo(item);
  App::ScreenManager()->AppendNewWindow(ui::Get<TankUnlockingPopup>());
}

// Only the integral shop and the clan store use `id`; the other activities open the same page
// whatever it is.
void Destinations::ShowActivity(ActityCustomsType type, UniqueId id) {
  switch (type) {
    case ActityCustomsType::Passport:
      return App::Get<GiftController>().OpenPassport();
    case ActityCustomsType::BuyThreeFreeOne:
      return App::ScreenManager()->ShowScreen(Screens::ConjoinedBoxes);
    case ActityCustomsType::BuyThreeFreeOneTank:
      return App::ScreenManager()->ShowScreen(Screens::ConjoinedTank);
    case ActityCustomsType::Recharge:
      return App::ScreenManager()->ShowScreen(Screens::CumulativeRecharge);
    case ActityCustomsType::Gashapon:
      return App::GashaponManager().ShowScreen();
    case ActityCustomsType::BountyWar:
      return BountyWarRegistrationWindow::Open();
    case ActityCustomsType::SpringOffer:
      return ShowSpringOffer();
    case ActityCustomsType::IntegralWarStore:
      return App::IntegralShopManager().ShowSourceOf(id);
    case ActityCustomsType::ClanMission:
      App::ScreenManager()->ShowScreen(Screens::Social);
      return ui::Get<SocialWindow>()->ShowMission();
    case ActityCustomsType::ClanStore:
      return ui::Get<SocialStoreWindow>()->JumpToClanCard(id);
    // These two types have no page, so a button with one of them does nothing.
    case ActityCustomsType::HolidayGiftBag:
    case ActityCustomsType::Null:
      return;
  }
}

bool Destinations::ShowSourceOf(const Def<TokenData>& token) {
  using HandlerResponses::ConjoinedType;
  SpecialRemoteOfferManager& special = App::SpecialRemoteOfferManager();
  // The recharge event goes first: while it runs and gives the token, the offers below are not
  // even asked. The check takes an item rather than a definition, hence the temporary one.
  if (special.ActiveRecharge() && special.HasRewardUpgrageToken(*token->CreateItem())) {
    ui::Sounds().PlayPopUpOpen();
    App::ScreenManager()->ShowScreen(Screens::CumulativeRecharge);
    return true;
  }
  // A true result means that the offer is already on screen, so nothing more may be opened.
  if (ShowOfferWith(IdOf(token))) return true;
  // The order decides when both lists hold the token: Activity wins, and the player sees
  // ConjoinedBoxes rather than ConjoinedTank.
  for (const ConjoinedType type : {ConjoinedType::Activity, ConjoinedType::Common}) {
    const auto gifts = App::RemoteOffersManager().ConjoinedOffersBuyGiftListData(type);
    if (!HasPackContainsReward(gifts, IdOf(token))) continue;
    App::ScreenManager()->ShowScreen(type == ConjoinedType::Activity ? Screens::ConjoinedBoxes
                                                                     : Screens::ConjoinedTank);
    return true;
  }
  return false;
}

void Destinations::ShowChestsWith(const PowerUpCardData& card) {
  const Ref store = ui::Get<StoreWindow>();
  for (const Def<PackItemData>& pack : App::Packs()) {
    // The rarity does not depend on the pack, so for any other card the loop ends at its first
    // round and only the general steps after it run.
    if (card.CardRarity() != PowerUpCardData::Rarity::GoldenLegend) break;
    const auto chest = pack->FirstFactory<ChestFactoryData>();
    // FirstFactory may find no chest in a pack, and a factory may lack its data; both are ruled
    // out before the minimum is read.
    if (pack->Category() != PackCategory::ChestPack || !chest || !chest->ChestData()) continue;
    // A minimum of 0 means that the chest does not promise a golden card, so only 1 or more
    // counts.
    if (chest->ChestData()->MinGoldenLegendCards() > 0) store->ShowChest(IdOf(pack));
  }
  store->ShowChests();
  App::ScreenManager()->ShowScreen(Screens::Store);
}

// The acronym is asked before the rarity, so clan shells go to the clan's store even if their
// rarity is "Vip". For them, each obstacle ends in a prompt and leaves the screen unchanged.
void Destinations::ShowShellsForSale(const Def<AmmoData>& ammo) {
  GameEventsController& toasts = App::GameEventsController();
  if (ammo->Acronym() != "Clan") {
    const Ref store = ui::Get<StoreWindow>();
    // The conditional only picks which call to make. The store is set to its section before its
    // screen is shown.
    ammo->Rarity() == "Vip" ? store->ShowChests() : store->ShowAmmo(*ammo);
    return App::ScreenManager()->ShowScreen(Screens::Store);
  }
  if (!App::UserProfile().HasClan())
    return toasts.PlainTextPrompt(App::CommonLocalizedTexts().NotJoinClanTipKey.GetLocalized());
  const auto* store = App::ClanStoreManager().ClanStore();
  // The null test must stay first, since the next one reads the store. A store whose time ends
  // exactly now already counts as closed.
  if (!store || store->expire <= App::ServerTime() || !ClanStoreManager::ItemWith(IdOf(ammo)))
    return toasts.PlainTextPrompt(LocalizationKey("ammoCard.notSold").GetLocalized());
  // Goes from the outside in: the social screen, then its store page, then the shells within that
  // page.
  App::ScreenManager()->ShowScreen(Screens::Social);
  ui::Get<SocialWindow>()->ShowStore();
  ui::Get<SocialStoreWindow>()->JumpCurrentLevel(IdOf(ammo));
}
