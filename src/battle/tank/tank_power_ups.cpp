// Cards, and what a tank picks up on the map.
#include "battle/battle_host.h"
#include "battle/hud.h"
#include "battle/powerups/cast_position.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/powerups/tank_related_power_up.h"
#include "battle/records/battle_profile.h"
#include "battle/records/messages.h"
#include "battle/scene/item.h"
#include "battle/scene/map_event_trigger.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/catalogue.h"
#include "data/tokens/commander_modifier.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/local_profile.h"

namespace {

// Shows nothing for a player without a league, or for other item types. The VIP multiplier applies
// to soft currency only.
void ShowLeagueDrop(MapItemType type) {
  const auto& player = User::LocalProfile::Current();
  if (!player || !player->League()) return;
  const LeagueData& league = *player->League();
  const float bonus = player->HasVip() ? UserLocalProfileData::BattleRewardMultiplier() : 1;
  switch (type) {
    case MapItemType::SoftCurrencyItem:
      return Hud().ShowAccolade(KillAccolades::CoinPickUp,
                                RoundToInt(static_cast<float>(league.RewardDropSoft()) * bonus));
    case MapItemType::HardCurrencyItem:
      return Hud().ShowAccolade(KillAccolades::DiamondPickUp, league.RewardDropHard());
    case MapItemType::ScoreItem:
      return Hud().ShowAccolade(KillAccolades::Score, league.RewardDropScore());
    case MapItemType::GasItem:
      return Hud().ShowAccolade(KillAccolades::GasPickUp, league.RewardDropGas());
    default:
      return;
  }
}

}  // namespace

// Online this only asks the server, and nothing is shown or changed yet. Only the offline player's
// own tank goes on to play the card here.
void TankController::ActivateCardPowerUp(int slot, Vector3 position) {
  const auto& deck = _profile->BattleDeck();
  // The slot may be out of range, and a deck can have empty slots.
  if (slot < 0 || slot >= std::ssize(deck) || !deck[slot]) return;
  if (!_offlineLocalPlayer) {
    SendToServer(TankNetworkEvents::ClientActivatePowerUpCard,
                 TankNetwork::PowerUpCardEvent{UserId(), static_cast<int16_t>(slot), position},
                 Channel::kEvents);
    return;
  }
  const Def<PowerUpCardData> card = deck[slot];
  TankSession& session = TankSession::Current();
  const bool aimed = card->RequiresPosition() || card->RequiresSpawnPosition();
  // A card that needs no aim is used where the tank stands. For an aimed one, the position may be
  // refused, which leaves place empty.
  const std::optional<Vector3> place = aimed ? CheckCastPosition(position) : Position();
  // Called before the return, so that the HUD also hears of a refused position.
  Hud().ConfirmPowerUpActivation(slot, place.has_value(),
                                 card->GetTime(PowerUpTimeModifier.Current()));
  if (!place) return;
  if (SceneObject* controller = session.UseOfflinePowerUp(card, *this, *place))
    session.ActivatePowerUpCardEnergyIcon(UserId(), card->UniqueId(), *controller);
}

// The HUD's buttons belong to the player, so only his own tank changes them.
void TankController::SetIsEnableUseCard(bool barred) {
  _cardsBarred = barred;
  if (IsOwnTank()) Hud().StopUseWarCard(barred);
}

std::optional<User::ReduceCdClass> TankController::SpecialCardCD() const {
  return _profile->Profile().CommanderModifier()->SpecialCardCd();
}

void TankController::SetCardCoolingTime(float coolingTime, int slot) {
  // A client does not keep its own times. It gets the whole table from the server's state in
  // TakeStatus().
  if (IsServer()) _cardCoolingTime[slot] = coolingTime;
}

void TankController::RegisterCardControllerEvents(PowerUpControllerBase& controller) {
  controller.EventControllerDestroyed.Bind(this, &TankController::UpdateCardPenaltyDestroyed);
  controller.EventPenalty.Bind(this, &TankController::CardPenalty);
}

// Finds the remaining time by card and not by slot. The result is null if the card is not in the
// deck, and it points into _cardCoolingTime, so don't keep it while that table changes.
float* TankController::CoolingTimeOf(UniqueId cardId) {
  const auto& deck = _profile->BattleDeck();
  for (int slot = 0; slot < std::ssize(deck); ++slot) {
    if (deck[slot] && IdOf(deck[slot]) == cardId) return _cardCoolingTime.Find(slot);
  }
  return nullptr;
}

void TankController::CardPenalty(float timePenalty, float coolingTime, UniqueId cardId) {
  // Takes the penalty off the time left, with coolingTime as the floor. With a penalty of 5 and a
  // floor of 3, 20 becomes 15 and 6 becomes 3.
  if (float* left = CoolingTimeOf(cardId)) *left = std::max(coolingTime, *left - timePenalty);
}

// Limits the time left to the card's ordinary cooling time, with the present modifiers. With an
// ordinary time of 20, 30 becomes 20 and 12 stays, so this never lengthens the wait.
void TankController::UpdateCardPenaltyDestroyed(UniqueId cardId) {
  float* left = CoolingTimeOf(cardId);
  const Def<PowerUpCardData> card = Catalogue::Current().powerUpCards.Get(cardId);
  if (!left || !card) return;
  const auto special = SpecialCardCD();
  *left = std::min(
      *left, card->GetCoolingTime(PowerUpCdModifier.Current(), special ? &*special : nullptr));
}

void TankController::StepCardsAndBooster() {
  for (auto& [slot, left] : _cardCoolingTime) {
    // The last subtraction can end slightly below 0, so treat any value that isn't positive as
    // ready.
    if (left > 0) left -= Clock::kPhysicsStep;
  }
  if (!_possessIntegralBooster) return;
  _integralBoosterTime += Clock::kPhysicsStep;
  if (_integralBoosterTime < _integralBoosterInterval) return;
  // Starts from 0 again without carrying over the excess, so a bonus is paid at most once per step
  // however short the interval is.
  _integralBoosterTime = 0;
  if (_offlinePlay) {
    CollectedSpecialIntegralLoot(_oneIntegralBonus);
  } else {
    SendToOwner(TankNetworkEvents::ServerUpdateSpecialIntegral,
                TankNetwork::UpdateSpecialIntegralEvent{UserId(), _oneIntegralBonus});
  }
  // The points are added here in both cases. The branches above only take care of showing them to
  // the owner.
  SetIntegral(Integral() + _oneIntegralBonus);
}

void TankController::AddRelatedPowerUps() {
  for (const Def<PowerUpData>& data : Catalogue::Current().powerUps) {
    auto& boost = Object().AddComponent<TankRelatedPowerUp>();
    boost.Init(data);
    // Each boost stores its modifiers under its own id, so when it ends only these are removed and
    // other running boosts keep theirs.
    boost.OnActivated.Bind(this, [this](const PowerUpData& active) {
      PowerUpDropAttributeModifiers.Put(active.UniqueId(), active.AttributesChange());
    });
    boost.OnDeactivated.Bind(this, [this](const PowerUpData& over) {
      PowerUpDropAttributeModifiers.Remove(over.UniqueId());
    });
    _tankRelatedPowerUps.emplace_back(&boost);
  }
}

// Starts the first boost made for this item type. A type without one does nothing.
void TankController::ActivatePowerUp(MapItemType powerUpType) {
  for (const auto& boost : _tankRelatedPowerUps) {
    if (boost->PowerUpData()->ItemType() == powerUpType) return boost->Activate();
  }
}

void TankController::PauseRelatedPowerUps() {
  for (const auto& boost : _tankRelatedPowerUps) boost->Pause();
}

void TankController::ResumeRelatedPowerUps() {
  for (const auto& boost : _tankRelatedPowerUps) boost->Resume();
}

// Runs both at death and at respawn, so that no boost carries over into the next life.
void TankController::DeactivateRelatedPowerUps() {
  for (const auto& boost : _tankRelatedPowerUps) boost->Deactivate();
}

void TankController::OnTriggerEnter(Collider& other) {
  if (IsDead() || other.Object().tag == Tags::ConquestController) return;
  // The collider hit may be on a child of the item, so the search goes up through its parents.
  auto* item = other.Object().GetComponentInParent<Item>();
  // Only the authority collects. Collided() keeps an item from being taken twice, by a second tank
  // or a second contact.
  if (item && HasAuthority() && !item->Collided()) AddCollectItem(*item);
  auto* trigger = other.GetComponent<MapEventTrigger>();
  // Map events run wherever there is a player to see them, thus on clients and offline.
  if (trigger && !IsServer()) trigger->RunEvent(Object(), _motion.velocity);
}

void TankController::AddCollectItem(Item& item) {
  // Marked first, so that another contact before the object is gone finds it taken.
  item.SetCollided(true);
  item.ApplyEffect(*this);
  item.Object().Destroy();
  _profile->Stats().AddCollected(item.Type());
  // The points depend on the tank and item type. They are passed on so that the owner's HUD shows
  // the number the authority worked out.
  const int points = TankSession::Current().CollectedIntegralLoot(*this, item.Type());
  if (_offlinePlay) {
    CollectedLoot(item.Type(), points);
  } else {
    SendToOwner(TankNetworkEvents::ServerTankPickUpItem,
                TankNetwork::PowerUpEvent{UserId(), item.Type(), points});
  }
}

// The owner's side of a pickup, called directly when offline.
void TankController::CollectedLoot(MapItemType type, int integral) {
  // Offline, AddCollectItem() has counted the item already, and counting here as well would double
  // it.
  if (IsClient()) _profile->Stats().AddCollected(type);
  if (type == MapItemType::FixPackItem) TankVisual().Pickup(type);
  if (type == MapItemType::DamagePowerUpItem || type == MapItemType::FireRatePowerUpItem)
    ActivatePowerUp(type);
  // The boost and the pickup effect above belong to the tank; everything below is for the player's
  // HUD.
  if (!IsOwnTank()) return;
  ShowLoot(type, integral);
  Hud().PlayPickUpItemSound();
  // Must follow the counting, so that the totals include this item.
  ShowLootTotals();
}

void TankController::ShowLoot(MapItemType type, int integral) const {
  switch (type) {
    case MapItemType::FixPackItem:
      return Hud().ShowAccolade(KillAccolades::HealthPickUp);
    case MapItemType::DamagePowerUpItem:
      return Hud().ShowAccolade(KillAccolades::DamagePowerUp);
    case MapItemType::FireRatePowerUpItem:
      return Hud().ShowAccolade(KillAccolades::FireRatePowerUp);
    case MapItemType::NormalIntegral:
      return Hud().AddIntegral(integral);
    case MapItemType::SpecialIntegral:
      // Reports one collected item to the mission, not the points it was worth.
      return BattleHost::Current().RefreshIntegralMission(
          HandlerResponses::IntegralMissionType::prop, 1);
    default:
      return ShowLeagueDrop(type);
  }
}

void TankController::ShowLootTotals() const {
  const auto& stats = _profile->Stats();
  Hud().SetScoreWindowLoot(stats.GetCollected(MapItemType::SoftCurrencyItem),
                           stats.GetCollected(MapItemType::HardCurrencyItem),
                           stats.GetCollected(MapItemType::ScoreItem),
                           stats.GetCollected(MapItemType::GasItem));
}

int TankController::Integral() const { return _profile->Integral(); }

void TankController::SetIntegral(int points) { _profile->SetIntegral(points); }

void TankController::InitPossessIntegralBooster(bool active, float interval, int count) {
  _possessIntegralBooster = active;
  _integralBoosterInterval = interval;
  _oneIntegralBonus = count;
  // Restarts the clock, so the first bonus comes a full interval after this call.
  _integralBoosterTime = 0;
}

// Only shows the points. StepCardsAndBooster() is what adds them to the tank's total.
void TankController::CollectedSpecialIntegralLoot(int integral) {
  if (IsOwnTank()) Hud().AddIntegral(integral);
}
