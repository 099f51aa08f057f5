#pragma once

#include <memory>
#include <span>

#include "battle/records/battle_stats.h"
#include "engine/netplay/wire.h"
#include "metagame/records/fwd.h"
#include "profile/profile.h"

namespace TankNetwork {

struct ProfileFactory;

struct ClanCardBattleProfile {
  UniqueId CardId;
  int32_t Slot = -1;  // The slot of the tank that has it.
  int32_t Buyer = 0;  // How many members have bought it.
  std::string CardTypeStr;
  FIELDS(CardId, Slot, Buyer, CardTypeStr)
};

// What a battle knows of a player or a bot: his number and team, his public profile, and what he
// has done so far. It is sent once, with the first state of his tank.
class BattleProfile {
 public:
  using ClanCardBattleProfile = TankNetwork::ClanCardBattleProfile;
  using ProfileFactory = TankNetwork::ProfileFactory;
  using CommanderIds = std::vector<UniqueId>;

  // An empty profile, which must be read before it is used.
  BattleProfile() = default;
  BattleProfile(int16_t playerId, std::shared_ptr<User::Profile> profile, GameTeam team);

  int16_t PlayerId() const { return _playerId; }
  GameTeam Team() const { return _team; }
  User::Profile& Profile() const { return *_profile; }
  auto& Stats(this auto& self) { return self._stats; }
  void SetStats(BattleStats stats) { _stats = std::move(stats); }
  // Used in modes in which each tank has one life.
  bool HasTankLeft() const;
  int RevengeCount() const { return _revengeCount; }
  void SetRevengeCount(int count) { _revengeCount = count; }
  int Integral() const { return _stats.integral; }
  void SetIntegral(int points);
  // When the points last changed, in ticks of the game's clock.
  int64_t UpdateIntegralTimestamp() const { return _updateIntegralTimestamp; }

  // These come from the public profile.
  UniqueId PublicId() const { return _profile->PublicId(); }
  const std::string& Nickname() const { return _profile->Nickname(); }
  int VipLevel() const { return _profile->VipLevel(); }
  bool IsVip() const { return _profile->IsVip(); }
  bool IsVipHide() const { return _profile->Extratag().isVipHide; }
  bool IsPrime() const { return _profile->IsPrime(); }
  const std::string& ClanName() const { return _profile->ClanName(); }
  const Def<FlagData>& CountryFlag() const { return _profile->CountryFlag(); }
  const Def<RankData>& Rank() const { return _profile->Rank(); }
  const std::shared_ptr<TankItem>& EquippedTank() const { return _profile->EquippedTank(); }
  auto EquippedDecal() const { return _profile->EquippedDecal(); }
  auto EquippedPattern() const { return _profile->EquippedPattern(); }
  auto EquippedTrail() const { return _profile->EquippedTrail(); }
  Def<SkillData> EquippedTechSkill() const { return _profile->EquippedTechSkill(); }
  auto& BattleDeck() const { return _profile->BattleDeck(); }
  auto& Ammo() const { return _profile->Ammo(); }
  auto& Cards() const { return _profile->Cards(); }
  auto& UserCommanders() const { return _profile->UserCommanders(); }
  const std::vector<Def<SkillData>>& CommanderSkills() const;
  bool Unlock4thSlot() const;
  bool SingleUnlock4thSlot() const;

  // Clan cards. Without a store there are none.
  const auto& ClanCardsBattleProfile() const { return _clanCardsBattleProfile; }
  void SetClanCardInfo(std::span<const HandlerResponses::Clans::ClanUserCard> userCards,
                       const HandlerResponses::Clans::ClanStore* clanStore);
  UniqueId EquippedClanFlagId() const { return EquippedClanCard("flag"); }
  UniqueId EquippedClanDecorateId() const { return EquippedClanCard("decorate"); }

  // Commanders, by the slot of their tank.
  const std::vector<CommanderIds>& EquipCommanders() const { return _equipCommanders; }
  CommanderIds CurTankEquipCommander() const;
  void SetEquipCommanders(const OrderedMap<UniqueId, CommanderIds>& byTankId);
  // Clears the tech skills, for a bounty war in which they don't count.
  void InitEmptyEquipTechs();

  // Ammunition. The standard shell never runs out.
  int GetAmmoAmount(const Def<AmmoData>& ammo) const;
  int GetAmmoAmountTemp(const Def<AmmoData>& ammo) const { return GetAmmoAmount(ammo); }
  bool HasAmmo(const Def<AmmoData>& ammo) const { return GetAmmoAmount(ammo) > 0; }
  // True if this has changed the amount.
  bool AddAmmo(const Def<AmmoData>& ammo, int amount, bool clampUpper);
  // The shell that was taken from the stock; none if there was none.
  Def<AmmoData> ConsumeAmmo(const Def<AmmoData>& ammo);
  bool CanClaim(const PackItemData& pack) const;
  void Claim(const PackItemData& pack);

  // Cards. The caller must add the use to the statistics himself.
  int GetCardAmount(const Def<PowerUpCardData>& card) const;
  Def<PowerUpCardData> ConsumeCard(int slot);

  void Serialize(NetworkWriter& writer) const;
  // Builds the profile with the definitions of the current catalogue. The statistics are sent
  // separately.
  void Deserialize(NetworkReader& reader);

 private:
  UniqueId EquippedClanCard(std::string_view type) const;

  BattleStats _stats;
  std::shared_ptr<User::Profile> _profile;
  GameTeam _team = GameTeam::None;
  int16_t _playerId = 0;
  int32_t _revengeCount = 0;
  int64_t _updateIntegralTimestamp = 0;
  std::vector<ClanCardBattleProfile> _clanCardsBattleProfile;
  std::vector<CommanderIds> _equipCommanders;
};

// The shells among what a pack grants.
std::vector<std::pair<Def<AmmoData>, int>> AmmoOf(const PackItemData& pack);

}  // namespace TankNetwork
