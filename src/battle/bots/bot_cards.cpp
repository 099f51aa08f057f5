/*
 * Decides when a bot plays the two cards of its deck. Init must run before Step, once the tank has
 * a profile. Step counts down a waiting time for each slot, and when a card is due, Try draws once
 * against the chance and uses the card if the draw succeeds.
 */
#include "battle/bots/bot_cards.h"

#include "battle/battle_random.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"

namespace {

constexpr float kLowEnergy = 0.2f;

Def<PowerUpCardData> CardIn(const TankController& tank, size_t slot) {
  const auto& deck = tank.UserProfile()->BattleDeck();
  return slot < deck.size() ? deck[slot] : nullptr;
}

}  // namespace

void BotCards::Init(const TankController& tank, const BotGameplayParams& params) {
  const auto period = [&](const PowerUpCardData& card) {
    return card.CoolingTime() + card.GetTime(tank.PowerUpTimeModifier.Current());
  };
  if (const auto card = CardIn(tank, 0)) _defenseCooldown = period(*card);
  // A cooling time of 8 and a GetTime of 5 give a period of 13, or of 20 if the level's delay is
  // 20. Without a card in the slot the default stays.
  if (const auto card = CardIn(tank, 1))
    _supportPeriod = std::max(params.DelayToUseSecondPowerUp, period(*card));
  _supportLeft = params.DelayToUseSecondPowerUp;
  Log::Debug("InitAIController:{0},supportCd:{1},defenseCd:{2}", tank.Tank()->Title(),
             _supportPeriod, _defenseCooldown);
}

// Whether a card is played is left to `chance`. The waiting time starts again in either case.
void BotCards::Step(TankController& tank, float chance) {
  if (tank.IsDead() || tank.IsEnableUseCard()) return;
  if (_defenseUses >= 1 && _defenseLeft < 0 && tank.EnergyRatio() < kLowEnergy) {
    Try(tank, 0, chance);
    _defenseLeft = _defenseCooldown;
  }
  _defenseLeft -= Clock::kPhysicsStep;

  if (_supportUses < 1) return;
  if (_supportLeft < 0) {
    Try(tank, 1, chance);
    _supportLeft = _supportPeriod;
  }
  _supportLeft -= Clock::kPhysicsStep;
}

void BotCards::Try(TankController& tank, size_t slot, float chance) {
  using Type = PowerUpCardData::Type;
  if (BattleRandom::Current().Value() > chance) return;
  const Def<PowerUpCardData> card = CardIn(tank, slot);
  if (!card || (card->CardType() == Type::Defense && tank.IsShielded)) return;
  // Uses are counted by the card's type, not by its slot, and a failed draw costs none.
  _defenseUses -= card->CardType() == Type::Defense;
  _supportUses -= card->CardType() == Type::Support;
  Session().UsePowerUp(card, tank, tank.Position());
}
