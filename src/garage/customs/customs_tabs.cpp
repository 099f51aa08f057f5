/*
 * Supplies the tabs of the customs page with their items. Each tab answers the same three
 * questions for its base class: which items to list, how to make an item from an id, and how to
 * put an item on the displayed tank. Patterns and decals come from the shared lists, drones and
 * trails from their controllers, and clan cards from the clan's store. The last three also listen
 * to their source and ask for a refresh when it reports a change.
 */
#include "garage/customs/customs_tabs.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "engine/world/component_class.h"
#include "garage/action_panel/buy_button_window.h"
#include "garage/customs/customs_lists.h"
#include "garage/customs/timed_gear_controllers.h"
#include "garage/display/garage_tank_select_controller.h"
#include "garage/display/stage_model.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"

REGISTER_COMPONENT(PatternsListWindow);
REGISTER_COMPONENT(DecalsListWindow);
REGISTER_COMPONENT(DronesListWindow);
REGISTER_COMPONENT(TrailsListWindow);
REGISTER_COMPONENT(ClanCardsListWindow);
REGISTER_COMPONENT(ClanFlagsListWindow);

namespace {

// The player's own piece of each definition, or a new item.
std::vector<CustomPtr> ItemsOf(const auto& definitions) {
  const auto held = App::UserProfile().Inventory().Items();
  std::vector<CustomPtr> items;
  for (const auto& each : definitions)
    items.push_back(DataItemExtensions::FirstOrCreate(held, each));
  return items;
}

// Makes a fresh item without looking in the inventory, unlike ItemsOf(). An id that the catalogue
// lacks gives null.
CustomPtr NewItem(const auto& definitions, UniqueId id) {
  const auto found = definitions.Get(id);
  return found ? found->CreateItem() : nullptr;
}

template <class Controller>
std::vector<CustomPtr> ListOf() {
  auto& controller = App::Get<Controller>();
  // Refreshes before reading, so that the tab does not show what the controller held from an
  // earlier visit.
  controller.RefreshDatas();
  // The range is copied element by element, which turns the controller's own item pointers into
  // CustomPtr.
  return {controller.Items().begin(), controller.Items().end()};
}

// Binds the tab to the controller's event, so that a change of its sources refreshes the list.
// Nothing is bound while the app is not valid.
template <class Controller>
void FollowSources(CustomsListWindow& list) {
  if (App::IsValid())
    App::Get<Controller>().RefreshAction.Bind(&list, &CustomsListWindow::RefreshSoon);
}

}  // namespace

std::vector<CustomPtr> PatternsListWindow::Customs() const {
  // The getter just returns stored data, so the rebuild has to come before it.
  App::UpdateTankPatternsSlot();
  return ItemsOf(App::TankPatternsSlot());
}
CustomPtr PatternsListWindow::CreateCustom(UniqueId id) const {
  return NewItem(Catalogue::Current().tankPatterns, id);
}
void PatternsListWindow::TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const {
  // The cast gives null for a null custom or one of another type, and that null is passed on. The
  // other TryOn() methods work the same way.
  garage.SelectPattern(std::dynamic_pointer_cast<TankCustomsItem>(custom));
}

std::vector<CustomPtr> DecalsListWindow::Customs() const {
  // Rebuilds again although the patterns tab does so too, so neither tab depends on the other
  // having been opened.
  App::UpdateTankPatternsSlot();
  return ItemsOf(App::TankDecalsSlot());
}
CustomPtr DecalsListWindow::CreateCustom(UniqueId id) const {
  return NewItem(Catalogue::Current().tankDecals, id);
}
void DecalsListWindow::TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const {
  garage.SelectDecal(std::dynamic_pointer_cast<TankCustomsItem>(custom));
}

void DronesListWindow::OnCreated() {
  CustomsListWindow::OnCreated();
  FollowSources<DroneDataController>(*this);
}
std::vector<CustomPtr> DronesListWindow::Customs() const { return ListOf<DroneDataController>(); }
CustomPtr DronesListWindow::CreateCustom(UniqueId id) const {
  return NewItem(Catalogue::Current().dronePowerUps, id);
}
void DronesListWindow::TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const {
  garage.SelectDrone(std::dynamic_pointer_cast<DroneItem>(custom));
}

void TrailsListWindow::OnCreated() {
  CustomsListWindow::OnCreated();
  FollowSources<TrailDataController>(*this);
}
std::vector<CustomPtr> TrailsListWindow::Customs() const { return ListOf<TrailDataController>(); }
CustomPtr TrailsListWindow::CreateCustom(UniqueId id) const {
  return NewItem(Catalogue::Current().tankTrailDatas, id);
}
void TrailsListWindow::TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const {
  garage.SelectTrail(std::dynamic_pointer_cast<TankTrailItem>(custom));
  // Trails are shown when one is chosen and the tank's model exists. A null custom still reaches
  // SelectTrail() above.
  if (custom && garage.TankInstance()) StageModel::ShowTrails(*garage.TankInstance());
}

namespace {

// Sorts the card of this slot first, then the cards of other slots, then other owned cards.
int PlaceOf(const SocialCardItem& card, int slot) {
  // For slot 1, cards with Slot 1, Slot 2, Slot -1 with CardInfo and Slot -1 without it get 0, 1,
  // 2 and 3.
  if (card.Slot == slot) return 0;
  if (card.Slot >= 0) return 1;
  return card.CardInfo ? 2 : 3;
}

}  // namespace

void ClanCardsListWindow::OnCreated() {
  CustomsListWindow::OnCreated();
  ClanStoreManager& store = App::ClanStoreManager();
  // Both events are bound before the refreshes are requested, so that even an immediate answer
  // reaches the list.
  store.StoreRefreshed.Bind(this, &ClanCardsListWindow::RefreshSoon);
  store.UserCardsRefreshed.Bind(this, &ClanCardsListWindow::RefreshSoon);
  store.RefreshStore();
  store.RefreshUserCards();
}

void ClanCardsListWindow::Dismiss() {
  CustomsListWindow::Dismiss();
  // Passes this tab's own card type, so the request names either the decorations or the flags, not
  // both.
  App::ClanStoreManager().RefreshCurrentSlotClanCard(CardTypeOf(Kind()));
}

void ClanCardsListWindow::Show() {
  CustomsListWindow::Show();
  Start(UpdateBuyWindowExpireTime());
}

// Passes the selected card's expiry time to the buy window once a second, first a second after
// Show(). The loop has no exit of its own.
Routine ClanCardsListWindow::UpdateBuyWindowExpireTime() {
  while (true) {
    co_await Seconds{1};
    // Read again after each wait, because the selection may have changed or gone in the meantime.
    const auto* card = dynamic_cast<const SocialCardItem*>(Current().get());
    if (card && card->CardInfo)
      Windows::BuyDecorateWindow->UpdateClanCardExpiredTime(card->ExpireTime());
  }
}

// Besides building the list, this sets the worn card on the equipped tank, so calling it has an
// effect beyond its result.
std::vector<CustomPtr> ClanCardsListWindow::Customs() const {
  const ClanStoreData& sold = App::Clan().Store();
  // Before the store opens, the list is empty and the tank is left as it is. A store without a
  // start date counts as open.
  if (const auto start = sold.StartDate(); start && *start > App::ServerTime()) return {};
  std::vector<std::shared_ptr<SocialCardItem>> cards;
  for (const Def<SocialCardItemData>& card : sold.cards) {
    // Decorations and flags share the store's one list, so each tab picks out its own type.
    if (card && card->Type() == CardTypeOf(Kind()))
      cards.push_back(App::ClanStoreManager().ItemOf(card));
  }
  const int slot = App::UserProfile().EquippedTankIndex();
  // Cards of equal rank stay in the store's order.
  std::ranges::stable_sort(cards, {}, [slot](const auto& card) { return PlaceOf(*card, slot); });
  if (const std::shared_ptr<TankItem>& tank = App::UserProfile().EquippedTank()) {
    // After the sort, a card worn in this slot can be nowhere but in front. If the first card is
    // not worn here, or there is none, the tank gets null.
    const auto worn = cards.empty() || cards[0]->Slot != slot ? nullptr : cards[0];
    Kind() == CustomsKind::ClanCardFlag ? tank->SetEquippedClanCardFlag(worn)
                                        : tank->SetEquippedClanCard(worn);
  }
  return {cards.begin(), cards.end()};
}

// Searches what the clan's store sells, not the catalogue, so a card that has left the store gives
// null. The card's type is not compared.
CustomPtr ClanCardsListWindow::CreateCustom(UniqueId id) const {
  for (const Def<SocialCardItemData>& card : App::Clan().Store().cards) {
    if (card && card->UniqueId() == id) return App::ClanStoreManager().ItemOf(card);
  }
  return nullptr;
}

void ClanCardsListWindow::TryOn(GarageTankSelectController& garage, const CustomPtr& custom) const {
  // The type goes along separately, because a null card cannot tell whether the decoration or the
  // flag is meant.
  garage.SelectClanCard(std::dynamic_pointer_cast<SocialCardItem>(custom), CardTypeOf(Kind()));
}
