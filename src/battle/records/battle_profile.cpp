/*
 * Keeps what a player brings into a battle and uses up there: ammo, cards, commanders and clan
 * cards. Changes to the ammo go through `AddAmmo`, while the cards left are worked out from the
 * battle's list of consumed ones. `Serialize` and `Deserialize` must name the same fields in the
 * same order, and a received profile replaces the old one only after a read without failure.
 */
#include "battle/records/battle_profile.h"

#include "battle/battle_host.h"
#include "battle/records/messages.h"
#include "battle/records/profile_factory.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_modifier.h"
#include "engine/time/clock.h"
#include "metagame/records/clans/clan_store.h"

namespace TankNetwork {

// `_stats` reads the profile before the pointer is moved away. Members are initialised in the
// order of their declaration, so `_stats` must stay declared before `_profile`.
BattleProfile::BattleProfile(int16_t playerId, std::shared_ptr<User::Profile> profile,
                             GameTeam team)
    : _stats(*profile), _profile(std::move(profile)), _team(team), _playerId(playerId) {}

// Each death costs a tank: with three equipped tanks this holds for 0 to 2 deaths and fails at the
// third.
bool BattleProfile::HasTankLeft() const { return _stats.deaths < _profile->EquippedTankCount(); }

void BattleProfile::SetIntegral(int points) {
  constexpr double kTicksPerSecond = 1e7;
  _stats.integral = points;
  // A physics time of 2.5 seconds is stored as 25,000,000 ticks.
  _updateIntegralTimestamp = RoundToInt<int64_t>(Time::PhysicsTime().seconds * kTicksPerSecond);
}

const std::vector<Def<SkillData>>& BattleProfile::CommanderSkills() const {
  return _profile->CommanderModifier()->UnlockedSkills();
}

bool BattleProfile::Unlock4thSlot() const { return _profile->CommanderModifier()->Unlock4thSlot(); }

bool BattleProfile::SingleUnlock4thSlot() const {
  return _profile->CommanderModifier()->SingleUnlock4thSlot();
}

void BattleProfile::SetClanCardInfo(
    std::span<const HandlerResponses::Clans::ClanUserCard> userCards,
    const HandlerResponses::Clans::ClanStore* clanStore) {
  // The old list goes in any case, so without a store the player has no clan cards.
  _clanCardsBattleProfile.clear();
  if (!clanStore) return;
  for (const auto& card : userCards) {
    const auto info = std::ranges::find(clanStore->cardInfos, card.cardId,
                                        &HandlerResponses::Clans::StoreCardInfo::id);
    // Cards that are inactive or unknown to the store are left out. One without a slot is kept
    // with slot -1.
    if (!card.Active() || info == clanStore->cardInfos.end()) continue;
    _clanCardsBattleProfile.push_back(
        {card.cardId, card.slot.value_or(-1), static_cast<int>(info->uids.size()), card.cardType});
  }
}

// The first card of this type in the current tank's slot wins; without one the id is empty.
UniqueId BattleProfile::EquippedClanCard(std::string_view type) const {
  for (const ClanCardBattleProfile& card : _clanCardsBattleProfile) {
    if (card.CardTypeStr == type && card.Slot == _profile->EquippedTankIndex()) return card.CardId;
  }
  return {};
}

BattleProfile::CommanderIds BattleProfile::CurTankEquipCommander() const {
  // The cast turns a negative index into a huge one, so the single comparison below catches both
  // ends.
  const auto slot = static_cast<size_t>(_profile->EquippedTankIndex());
  return slot < _equipCommanders.size() ? _equipCommanders[slot] : CommanderIds();
}

// An empty tank slot gets an empty entry, so that the positions here match the tank indices that
// `CurTankEquipCommander` looks up.
void BattleProfile::SetEquipCommanders(const OrderedMap<UniqueId, CommanderIds>& byTankId) {
  _equipCommanders.clear();
  for (const auto& tank : _profile->EquippedTanks())
    _equipCommanders.push_back(tank ? byTankId.ValueOr(tank->UniqueId()) : CommanderIds());
}

void BattleProfile::InitEmptyEquipTechs() {
  _profile->SetEnableBountyWarTechNodes(true);
  auto& nodes = _profile->BountyWarEquippedTechNodes();
  nodes.resize(nodes.size() + User::Profile::EquippedTanksCount);
}

int BattleProfile::GetAmmoAmount(const Def<AmmoData>& ammo) const {
  return ammo && ammo->Standard() ? std::numeric_limits<int>::max() : Ammo().ValueOr(ammo);
}

bool BattleProfile::AddAmmo(const Def<AmmoData>& ammo, int amount, bool clampUpper) {
  // Standard ammo is endless and therefore not counted.
  if (!ammo || ammo->Standard()) return false;
  int& held = Ammo()[ammo];
  // Added as doubles, since the sum of two ints could overflow. A sum below zero becomes 0.
  const int sum = std::max(TruncateToInt(static_cast<double>(held) + amount), 0);
  // With 8 held, 5 added and a limit of 10, clamping gives 10; without it the result is 13.
  const int next = clampUpper ? Clamp(sum, 0, ammo->Limit()) : sum;
  return std::exchange(held, next) != next;
}

// Taking from an empty stock leaves it at 0, which `AddAmmo` reports as no change, so the result
// is null. It is null for standard ammo too.
Def<AmmoData> BattleProfile::ConsumeAmmo(const Def<AmmoData>& ammo) {
  return AddAmmo(ammo, -1, false) ? ammo : nullptr;
}

bool BattleProfile::CanClaim(const PackItemData& pack) const {
  return std::ranges::all_of(AmmoOf(pack), [this](const auto& shells) {
    const auto& [ammo, amount] = shells;
    // Standard ammo must be let through first, because its amount is the largest int and would
    // exceed a limit. The sum is taken in 64 bits so that it can't overflow.
    return ammo->Standard() || int64_t{GetAmmoAmount(ammo)} + amount <= ammo->Limit();
  });
}

void BattleProfile::Claim(const PackItemData& pack) {
  // What goes beyond a limit is lost, so ask `CanClaim` first if the pack must fit whole.
  for (const auto& [ammo, amount] : AmmoOf(pack)) AddAmmo(ammo, amount, true);
}

int BattleProfile::GetCardAmount(const Def<PowerUpCardData>& card) const {
  constexpr int kEndless = 100;
  if (BattleHost::Current().OfflineItemLimit()) return kEndless;
  const int held = Cards().ValueOr(card);
  if (held <= 0) return held;
  const auto used =
      std::ranges::count(_stats.consumedCards, IdOf(card), &BattleStats::PowerUpCard::cardId);
  // The stock is capped before the used cards are taken off. With 10 held, a cap of 3 and 1 used,
  // 2 are left, not 3.
  return std::min(held, PowerUpCardData::MaxEquipCountLimit) - static_cast<int>(used);
}

Def<PowerUpCardData> BattleProfile::ConsumeCard(int slot) {
  const int usableSlots = SingleUnlock4thSlot() ? 4 : 3;
  // Slot 3 passes only with the fourth slot unlocked, and a deck may be shorter than the number of
  // usable slots.
  if (slot < 0 || slot >= usableSlots || slot >= std::ssize(BattleDeck())) return nullptr;
  const Def<PowerUpCardData> card = BattleDeck()[slot];
  if (card && GetCardAmount(card) < 1) BattleDeck()[slot] = nullptr;
  return card;
}

void BattleProfile::Serialize(NetworkWriter& writer) const {
  writer.Write(_playerId, _team, _revengeCount, _clanCardsBattleProfile, _equipCommanders,
               ProfileFactory::Of(*_profile));
}

void BattleProfile::Deserialize(NetworkReader& reader) {
  ProfileFactory factory;
  reader.Read(_playerId, _team, _revengeCount, _clanCardsBattleProfile, _equipCommanders, factory);
  // A received enum can hold any number, so the known teams are checked one by one.
  if (_team != GameTeam::A && _team != GameTeam::B && _team != GameTeam::None)
    reader.Fail("The card names no team");
  if (!factory.HasEquippedTank()) reader.Fail("The card has no equipped tank");
  // After a failure the old profile stays, but other fields may already be overwritten, so the
  // caller has to check the reader.
  if (!reader.Failed()) _profile = factory.Create();
}

PlayerScore PlayerScore::Of(const BattleProfile& profile) {
  const BattleStats& stats = profile.Stats();
  return {profile.PlayerId(), stats.kills,           stats.deaths,
          stats.score,        stats.damageInflicted, stats.integral};
}

std::vector<std::pair<Def<AmmoData>, int>> AmmoOf(const PackItemData& pack) {
  std::vector<std::pair<Def<AmmoData>, int>> shells;
  for (const auto& factory : pack.ClaimablesFactories()) {
    const auto ammo = factory.As<AmmoFactoryData>();
    // Claimables that give something other than ammo are skipped, so a pack without ammo yields an
    // empty list, and `CanClaim` then accepts it.
    if (ammo && ammo->Ammo()) shells.emplace_back(ammo->Ammo(), ammo->Amount());
  }
  return shells;
}

}  // namespace TankNetwork
