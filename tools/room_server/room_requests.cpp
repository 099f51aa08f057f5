// What players ask for. The sender is who holds the connection, whatever id the request names, and
// every price is the room's own.
#include "battle/powerups/cast_position.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/session/match/respawn_price.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "room_server/room.h"

namespace RoomServer {

using namespace TankNetwork;
using namespace TankNetworkEvents;

namespace {

// Any reason to refuse gives null, which `UseCard` answers as not activated. A slot without a
// cooling time counts as ready.
Def<PowerUpCardData> PlayableCard(TankController& tank, int slot) {
  if (tank.IsDead() || tank.IsEnableUseCard() || Session().StopRegisteringInputs() ||
      tank.CardCoolingTime().ValueOr(slot) > 0)
    return nullptr;
  const Def<PowerUpCardData> card = tank.UserProfile()->ConsumeCard(slot);
  const bool held = card && tank.UserProfile()->GetCardAmount(card) >= 1;
  // `held` is tested first because it also proves that the card is not null before it is
  // dereferenced.
  return held && !WouldBeWasted(*card, tank) ? card : nullptr;
}

std::optional<Vector3> PlaceOfCast(const PowerUpCardData& card, const TankController& tank,
                                   Vector3 wished) {
  // The wished position matters only for cards that need one, and the result is empty if the check
  // rejects it. Other cards are played where the tank stands, whatever the request says.
  return card.RequiresPosition() || card.RequiresSpawnPosition() ? CheckCastPosition(wished)
                                                                 : tank.Position();
}

// Plays the card. Returns for how many seconds it lasts.
float Play(const Def<PowerUpCardData>& card, int slot, TankController& tank, Vector3 position) {
  const auto special = tank.SpecialCardCD();
  const float time = card->GetTime(tank.PowerUpTimeModifier.Current());
  const float cooling =
      card->GetCoolingTime(tank.PowerUpCdModifier.Current(), special ? &*special : nullptr);
  tank.UserProfile()->Stats().AddCard(IdOf(card), slot);
  // The slot is blocked for the effect and the cooling together. A card that lasts 5 seconds and
  // cools for 20 can be played again after 25.
  tank.SetCardCoolingTime(time + cooling, slot);
  const SceneObject* effect = Session().UsePowerUp(card, tank, position);
  // A card may leave no effect object, or one without a controller, and then there are no events
  // to register.
  if (auto* controller = effect ? effect->GetComponent<PowerUpControllerBase>() : nullptr)
    tank.RegisterCardControllerEvents(*controller);
  tank.UseCard(card);
  return time;
}

bool IsSoldInBattle(const PackItemData& pack, const Guest& buyer) {
  // One locked kind of shell is enough to refuse the whole pack. A pack without shells passes the
  // last test, since `all_of` is true for an empty list.
  return (pack.Category() == PackCategory::Ammo || pack.Category() == PackCategory::ResetCD) &&
         pack.BaseStoreInfo().HardCurrency().HasValue() &&
         std::ranges::all_of(AmmoOf(pack),
                             [&](const auto& shells) { return buyer.HasUnlocked(shells.first); });
}

}  // namespace

template <class Request>
void Room::On(int16_t messageId, void (Room::*handler)(const Sender&, const Request&)) {
  // Wraps the handler so that it gets a sender who was found by his connection. The handlers can
  // therefore rely on a valid client, a place and a troop.
  Session().RegisterHandler(messageId, [this, handler](NetworkMessage& message) {
    const auto request = message.Read<Request>();
    BattleParticipant* client = Session().GetClient(*message.connection);
    Place* place = client && client->IsValid() ? PlaceOf(client->UserPublicId) : nullptr;
    // Such requests are dropped without an answer, also those that arrive after the end of the
    // match.
    if (!request || !place || _ended) return;
    // Comes before the handler, because several of them ask the troop which tanks are usable or
    // free.
    place->troop->CatchUp();
    (this->*handler)({*place, *client, *client->TankController}, *request);
  });
}

void Room::ListenToRequests() {
  // Inputs do not go through `On`, so they skip its search for the place, the `CatchUp` and the
  // test for the end of the match.
  Session().RegisterHandler(
      ClientInputs, [](NetworkMessage& message) { Session().OnServerReceiveInputs(message); });
  On(ClientInstantRespawn, &Room::InstantRespawn);
  On(ClientChangeEquippedTank, &Room::ChangeTank);
  On(ClientActivatePowerUpCard, &Room::UseCard);
  On(ClientPurchasePack, &Room::PurchasePack);
  On(ClientRevenge, &Room::Revenge);
  On(ClientSubWeaponReload, &Room::ReloadSubWeapon);
  On(ClientSubWeaponAmmoChange, &Room::ChangeSubWeaponAmmo);
}

// Takes the price from the room's copy of the balance and reports it in one step. With 50 in hand,
// a price of 30 leaves 20 and raises a bill of -30, while a price of 60 returns false and changes
// nothing. A price of 0 succeeds without a bill. A negative one is refused, as it would add money.
bool Room::Charge(Place& place, int price) {
  if (price < 0 || price > place.guest.hardCurrency) return false;
  place.guest.hardCurrency -= price;
  if (price > 0) Billed.Raise({.userId = place.guest.userId, .hardCurrency = -price});
  return true;
}

// The client has already taken the price from its own balance. If the request comes too late, it is
// told that nothing was sold.
void Room::InstantRespawn(const Sender& from, const NetworkRespwanCostMessage& request) {
  // The request is merely sent back. Whatever it says of the cost has no part in the sale.
  if (!SellRespawn(from)) from.tank.SendToOwner(ServerRespawnRefused, request);
}

bool Room::SellRespawn(const Sender& from) {
  Place& place = from.place;
  // The number of deaths identifies the present death. Once `respawnedAt` equals it, a repeated
  // request cannot be charged again until the tank is next destroyed.
  const int deaths = place.card->Stats().deaths;
  if (!from.tank.WaitingToRespawn() || from.tank.DontRespawn() || place.respawnedAt == deaths)
    return false;
  const User::Profile& player = *place.guest.profile;
  const int tanks = place.troop->UsableCount();
  const bool free = IsInstantRespawnFree(player.Rank(), Session().IsBountyWarMode());
  // A free respawn also passes through here, with a price of 0, and is counted below like a paid
  // one.
  if (!Charge(place, free ? 0 : InstantRespawnPrice(place.instantRespawns, tanks))) return false;
  // A respawn that comes with a bought cool-down does not make the next one dearer.
  place.instantRespawns += place.cooledDownAt != deaths;
  place.respawnedAt = deaths;
  from.tank.InstantRespawnTime();
  return true;
}

void Room::ChangeTank(const Sender& from, const NetworkChangeEquippedTankMessage& request) {
  if (request.Data != from.client.UserPublicId || !from.place.troop->IsFree(request.Index)) return;
  // Read before `GiveTank`, so that it describes the tank as it was when the request came.
  const bool alive = from.tank.IsAlive();
  // A living tank can be exchanged only while inputs are stopped, and is then reset to take the
  // field anew. A destroyed one gets the new slot without a reset.
  if (alive && !Session().StopRegisteringInputs()) return;
  GiveTank(from.tank, request.Index);
  if (alive) from.tank.Reset();
}

void Room::UseCard(const Sender& from, const PowerUpCardEvent& request) {
  // The answer starts as a refusal and is sent in either case, so the client also hears when the
  // card was not played.
  PowerUpActivationResponse answer{.slot = request.powerUpSlot};
  const Def<PowerUpCardData> card = PlayableCard(from.tank, answer.slot);
  if (const auto position = card ? PlaceOfCast(*card, from.tank, request.position) : std::nullopt) {
    answer.activated = true;
    answer.time = Play(card, answer.slot, from.tank, *position);
    BillUse(from.place, {.cards = {{IdOf(card), -1}}});
  }
  from.tank.SendToOwner(ServerPowerUpActivation, answer);
}

void Room::PurchasePack(const Sender& from, const PackPurchase& request) {
  const Def<PackItemData> pack = Catalogue::Current().packs.Get(request.packId);
  // `Charge` must stay last in this chain: it takes the money, so everything that could still
  // refuse the purchase has to be tested before it.
  const bool purchased = request.userPublicId == from.client.UserPublicId &&
                         from.client.CanClaim(pack) && IsSoldInBattle(*pack, from.place.guest) &&
                         Charge(from.place, pack->BaseStoreInfo().GetCost(Currency::Hard));
  if (purchased) {
    from.client.Claim(*pack);
    if (pack->Category() == PackCategory::ResetCD) {
      // Tells `SellRespawn` that a respawn at this same death must not raise the later prices.
      from.place.cooledDownAt = from.place.card->Stats().deaths;
      from.place.troop->EndRest();
    }
    // The claimed shells are reported at once, together with any that were fired since the last
    // bill.
    BillShells();
  }
  from.tank.SendToOwner(ServerPackPurchase, PackPurchaseResponse{purchased, request.packId});
}

void Room::Revenge(const Sender& from, const RevengeRequest&) {
  BattleProfile& card = *from.place.card;
  // The price is that of the next revenge, but the new count is stored only after the payment, so
  // a refused request does not make the next one dearer.
  const int count = card.RevengeCount() + 1;
  const int price = card.IsVip() ? 0 : TankNetworkManager::GetRevengeCost(count, card.Rank());
  RevengeResponse answer;
  // One revenge is sold per death, to a living tank that has a known killer. `Charge` again comes
  // last, after the tests that cost nothing.
  if (from.tank.IsAlive() && from.tank.WhoKilledMe() >= 0 &&
      from.place.avengedAt != card.Stats().deaths && Charge(from.place, price)) {
    from.place.avengedAt = card.Stats().deaths;
    card.SetRevengeCount(count);
    Session().ActivateRevengeShield(from.tank);
    answer = {true, count, price};
  }
  from.tank.SendToOwner(ServerRevenge, answer);
}

void Room::ReloadSubWeapon(const Sender& from, const UserMessage&) {
  if (from.tank.IsAlive()) from.tank.SubWeaponReload(0);
}

void Room::ChangeSubWeaponAmmo(const Sender& from, const NetworkUniqueIdMessage& request) {
  // An id that is not among the known ammunition is ignored.
  if (const Def<AmmoData> ammo = TankNetworkManager::Ammo().Get(request.Data))
    from.tank.SelectSubWeaponAmmo(ammo, true);
}

// Bills the difference between the stock of shells and what the metagame server was last told. A
// shot that was under way when the match ended costs nothing, since the player has his result
// already.
void Room::BillShells() {
  if (_ended) return;
  for (Place& place : _places) {
    for (const auto& [ammo, held] : place.guest.profile->Ammo()) {
      // The exchange stores the new stock while it returns the old one, so no change is billed
      // twice. With 20 shells billed and 17 held the change is -3, and a second call finds 0.
      // Bought shells give a positive change.
      const int change = held - std::exchange(place.billedShells[ammo], held);
      if (change != 0) BillUse(place, {.ammo = {{IdOf(ammo), change}}});
    }
  }
}

// Items that a player has bought during the battle are his own, even in a bounty war.
void Room::BillUse(const Place& place, Bill bill) {
  // A bill for a card has no shells, and `all_of` is true for an empty list, so it counts as use.
  // A gain of 10 shells does not, and is therefore never marked as lent.
  const bool isUse =
      std::ranges::all_of(bill.ammo, [](const auto& shells) { return shells.second < 0; });
  bill.userId = place.guest.userId;
  bill.isLent = isUse && place.guest.seating.lent;
  // The seating goes along only with lent items.
  if (bill.isLent) bill.seating = place.guest.seating;
  Billed.Raise(bill);
}

}  // namespace RoomServer
