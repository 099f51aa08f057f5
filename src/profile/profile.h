/*
 * Holds one player's identity, progress, competition standing, clan, troop and battle loadout in
 * memory. The setters written inline only store their argument, so related fields do not follow by
 * themselves and the caller has to set each of them. The virtual setters are the points where a
 * derived profile can add work of its own; writing through a getter that returns a mutable
 * reference goes past them. The slot lists, the index into them and the current tank are separate
 * state, kept in step by calling their setters in the right order.
 */
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/base/ordered_map.h"
#include "engine/world/ref.h"
#include "metagame/records/common/badges.h"
#include "metagame/records/competition/bounty_war.h"
#include "metagame/records/user/commanders.h"
#include "profile/battle_stats.h"
#include "profile/fwd.h"

// Declarations are enough, since this header uses these types only through pointers. Code that
// looks inside them has to include their own headers, as the definition host does for
// `PlayerClanData`.
class TechTreeNode;
class TimedGearItem;
struct PlayerClanData;

namespace User {

// A player's public profile: everything that other players may see. Windows get one for each player
// they show, and battles one for each tank. `LocalProfile` derives from it. The collections may be
// changed in place.
class Profile : public Tracked {
 public:
  using IData = UserLocalProfileData;
  using BattleStats = User::BattleStats;
  using ExtraTag = HandlerResponses::ExtraTag;
  using ChampionshipMedalInfo = HandlerResponses::ChampionshipMedal;
  using Commanders = std::vector<HandlerResponses::Metagame::CommanderRoleResult>;
  using Deck = std::vector<Def<PowerUpCardData>>;
  // One entry for each slot; an empty slot holds null.
  template <class Item>
  using Slots = std::vector<std::shared_ptr<Item>>;

  static constexpr int EquippedTanksCount = 3;

  // Ids are looked up in the current world's catalogue.
  explicit Profile(UniqueId publicId);
  // A copy would share the items in the slots, so a change to an item through one profile would
  // show in the other. Deleting these also leaves the class without an implicit move, so a profile
  // stays at the address where it was built.
  Profile(const Profile&) = delete;
  Profile& operator=(const Profile&) = delete;

  static IData& Data();

  // Identity.
  UniqueId PublicId() const { return _publicId; }
  const std::string& Nickname() const { return _nickname; }
  // Keeps the first 32 characters, trimmed.
  virtual void SetNickname(std::string_view nickname);
  const Def<FlagData>& CountryFlag() const { return _countryFlag; }
  // An empty `Def` selects the first flag.
  virtual void SetCountryFlag(Def<FlagData> flag);
  bool IsPrime() const { return _isPrime; }
  void SetIsPrime(bool prime) { _isPrime = prime; }
  bool IsIdentifiedGifter() const { return _isIdentifiedGifter; }
  void SetIsIdentifiedGifter(bool gifter) { _isIdentifiedGifter = gifter; }
  const std::string& TotalRechargeDollars() const { return _totalRechargeDollars; }
  void SetTotalRechargeDollars(std::string dollars) { _totalRechargeDollars = std::move(dollars); }
  // These keep the values from the time when the profile was read.
  bool IsVip() const { return _isVip; }
  void SetIsVip(bool vip) { _isVip = vip; }
  // Not virtual. `LocalProfile` has a `VipLevel` of its own that gives a definition instead of
  // this number, so the static type of the profile decides which of the two a call reaches.
  int VipLevel() const { return _vipLevel; }
  void SetVipLevel(int level) { _vipLevel = level; }
  // The explicit `self` makes one getter serve both cases: a const profile gives a const
  // reference, a mutable one a reference that can be written through. As `self` has the caller's
  // static type, a derived class must not declare a field with the same name, or the getter would
  // return that one.
  auto& Extratag(this auto& self) { return self._extratag; }
  void SetExtratag(ExtraTag tag) { _extratag = tag; }

  // Progress. Rank and level never go down; an empty `Def` selects the lowest.
  const Def<RankData>& Rank() const { return _rank; }
  virtual void SetRank(Def<RankData> rank);
  Def<RankData> PreviousRank() const;
  Def<RankData> NextRank() const;
  Def<PlayerLevelData> PlayerLevel() const;
  virtual void SetPlayerLevel(Def<PlayerLevelData> level);
  Def<PlayerLevelData> NextLevel() const;
  // The number of `PlayerLevel`.
  int Level() const;
  const BattleStats& Stats() const { return _stats; }
  virtual void SetStats(const BattleStats& stats) { _stats = stats; }
  auto& Medals(this auto& self) { return self._medals; }
  void SetMedals(std::vector<Def<MedalData>> medals) { _medals = std::move(medals); }

  // Competitions. A sub-league is empty for a player who has none.
  const Def<LeagueData>& League() const { return _league; }
  virtual void SetLeague(Def<LeagueData> league);
  const Def<LeagueData>& PreviousLeague() const { return _previousLeague; }
  void SetPreviousLeague(Def<LeagueData> league);
  const std::string& SubLeague() const { return _subLeague; }
  // The class has no field for the week, so `CurrentLeagueWeek` has to work it out from the text
  // stored here and follows each change of it.
  void SetSubLeague(std::string key) { _subLeague = std::move(key); }
  const std::string& PreviousSubLeague() const { return _previousSubLeague; }
  void SetPreviousSubLeague(std::string key) { _previousSubLeague = std::move(key); }
  // The 7 of "league:season_7"; -1 when the sub-league names no week.
  int CurrentLeagueWeek() const;
  int LeagueScore() const { return _leagueScore; }
  void SetLeagueScore(int score) { _leagueScore = score; }
  std::optional<int> GlobalRank() const { return _globalRank; }
  void SetGlobalRank(std::optional<int> position) { _globalRank = position; }
  const ChampionshipMedalInfo& ChampionshipMedal() const { return _championshipMedal; }
  void SetChampionshipMedal(ChampionshipMedalInfo medal) { _championshipMedal = medal; }
  auto& BattleInfo(this auto& self) { return self._battleInfo; }
  void SetBattleInfo(std::optional<HandlerResponses::ChampionshipExtendBattleInfo> info) {
    _battleInfo = std::move(info);
  }
  auto& BountyWarEquippedTechNodes(this auto& self) { return self._bountyWarTechNodes; }
  void SetBountyWarEquippedTechNodes(std::vector<UniqueId> nodes) {
    _bountyWarTechNodes = std::move(nodes);
  }
  bool EnableBountyWarTechNodes() const { return _enableBountyWarTechNodes; }
  // The flag and the list are independent: turning the flag off keeps the stored nodes, and
  // filling the list does not turn it on.
  void SetEnableBountyWarTechNodes(bool enable) { _enableBountyWarTechNodes = enable; }

  // The clan.
  const std::shared_ptr<PlayerClanData>& PlayerClan() const { return _playerClan; }
  // Leaves the clan's id, name and level below as they are. They have fields of their own, so set
  // them as well when the clan changes.
  void SetPlayerClan(std::shared_ptr<PlayerClanData> clan) { _playerClan = std::move(clan); }
  // `ProfileDefinitionHost::Clan` goes through `PlayerClan` as soon as this is true, so it may be
  // true only while that pointer is set.
  bool HasClan() const;
  bool CanJoinClan() const;
  UniqueId ClanId() const { return _clanId; }
  void SetClanId(UniqueId id) { _clanId = id; }
  const std::string& ClanName() const { return _clanName; }
  void SetClanName(std::string name) { _clanName = std::move(name); }
  int ClanLevel() const { return _clanLevel; }
  void SetClanLevel(int level) { _clanLevel = level; }

  // The troop: five lists, slot by slot. Set the index and fill them before the equipped tank.
  auto& EquippedTanks(this auto& self) { return self._tanks; }
  // Replaces the list alone. The current tank is a separate pointer and stays the old object until
  // one of its own setters runs.
  void SetEquippedTanks(Slots<TankItem> tanks) { _tanks = std::move(tanks); }
  auto& EquippedDecals(this auto& self) { return self._decals; }
  void SetEquippedDecals(Slots<TankDecalItem> decals) { _decals = std::move(decals); }
  auto& EquippedPatterns(this auto& self) { return self._patterns; }
  void SetEquippedPatterns(Slots<TankPatternItem> patterns) { _patterns = std::move(patterns); }
  auto& EquippedDrones(this auto& self) { return self._drones; }
  void SetEquippedDrones(Slots<DroneItem> drones) { _drones = std::move(drones); }
  auto& EquippedTrails(this auto& self) { return self._trails; }
  void SetEquippedTrails(Slots<TankTrailItem> trails) { _trails = std::move(trails); }
  int EquippedTankIndex() const { return _tankIndex; }
  // Takes the number as given and does not touch the current tank, so the caller must keep it
  // within the lists. `ChangeEquippedTankByIndex` is the call that also switches the tank.
  void SetEquippedTankIndex(int index) { _tankIndex = index; }
  int EquippedTankCount() const;
  bool IsEquippedTankByIndex(int index) const;
  // Ignores an empty slot. Returns the tank that is equipped afterwards.
  std::shared_ptr<TankItem> ChangeEquippedTankByIndex(int index);
  bool CheckEquippedTankValid(UniqueId tankId) const;

  // The current tank. Both setters ignore null; the custom one leaves the slots as they are.
  const std::shared_ptr<TankItem>& EquippedTank() const { return _tank; }
  virtual void SetEquippedTank(std::shared_ptr<TankItem> tank);
  // Returns the same field as `EquippedTank`: there is one current tank, whichever setter put it
  // there. It is null until a tank has been stored, so test it before use.
  const std::shared_ptr<TankItem>& CustomEquippedTank() const { return _tank; }
  virtual void SetCustomEquippedTank(std::shared_ptr<TankItem> tank);

  // The customs of the current tank. Setting null unequips; an item for another tier is ignored.
  std::shared_ptr<TankDecalItem> EquippedDecal() const;
  virtual void SetEquippedDecal(std::shared_ptr<TankDecalItem> decal);
  std::shared_ptr<TankPatternItem> EquippedPattern() const;
  virtual void SetEquippedPattern(std::shared_ptr<TankPatternItem> pattern);
  std::shared_ptr<DroneItem> EquippedDrone() const;
  virtual void SetEquippedDrone(std::shared_ptr<DroneItem> drone);
  std::shared_ptr<TankTrailItem> EquippedTrail() const;
  virtual void SetEquippedTrail(std::shared_ptr<TankTrailItem> trail);
  // The setters above return nothing, so a caller cannot tell from them that an item was ignored.
  // These checks let it ask beforehand.
  bool CanEquipCustom(const TankCustomsItem* item) const;
  bool CanEquipDrone(const DroneItem* item) const;
  bool CanEquipTrial(const TankTrailItem* item) const;
  const TechTreeNode* EquippedTechNode() const;
  void SetEquippedTechNode(const TechTreeNode* node);
  Def<SkillData> EquippedTechSkill() const;

  // The loadout for battles.
  auto& EquippedAmmos(this auto& self) { return self._ammos; }
  void SetEquippedAmmos(Slots<AmmoItem> ammos) { _ammos = std::move(ammos); }
  auto& BattleDeck(this auto& self) { return self._battleDeck; }
  virtual void SetBattleDeck(Deck deck) { _battleDeck = std::move(deck); }
  bool HasBattleDeck() const;
  auto& Ammo(this auto& self) { return self._ammo; }
  // Amounts by definition, held apart from the ammunition slots above: setting either one leaves
  // the other as it was.
  void SetAmmo(OrderedMap<Def<AmmoData>, int> ammo) { _ammo = std::move(ammo); }
  bool HasAmmo() const;
  auto& Cards(this auto& self) { return self._cards; }
  void SetCards(OrderedMap<Def<PowerUpCardData>, int> cards) { _cards = std::move(cards); }
  auto& TankToken(this auto& self) { return self._tokens; }
  void SetTankToken(OrderedMap<Def<TokenData>, int> tokens) { _tokens = std::move(tokens); }
  const Commanders& UserCommanders() const { return _commanders; }
  void SetUserCommanders(Commanders commanders);
  // There is no setter, so only the class's own code can assign the modifier, and it is null until
  // that has happened.
  const std::shared_ptr<ICommanderModifier>& CommanderModifier() const {
    return _commanderModifier;
  }

  virtual std::string ToString() const;

 protected:
  std::string GetFieldsString() const;

 private:
  bool TakeTank(std::shared_ptr<TankItem> tank);
  bool FitsTier(const TimedGearItem* item) const;

  UniqueId _publicId;
  std::string _nickname, _totalRechargeDollars;
  Def<FlagData> _countryFlag;
  bool _isPrime = false, _isIdentifiedGifter = false, _isVip = false;
  int _vipLevel = 0;
  ExtraTag _extratag;

  Def<RankData> _rank;
  Def<PlayerLevelData> _playerLevel;
  BattleStats _stats;
  std::vector<Def<MedalData>> _medals;

  Def<LeagueData> _league, _previousLeague;
  std::string _subLeague, _previousSubLeague;
  int _leagueScore = 0;
  std::optional<int> _globalRank;
  ChampionshipMedalInfo _championshipMedal;
  std::optional<HandlerResponses::ChampionshipExtendBattleInfo> _battleInfo;
  std::vector<UniqueId> _bountyWarTechNodes;
  bool _enableBountyWarTechNodes = false;

  std::shared_ptr<PlayerClanData> _playerClan;
  UniqueId _clanId;
  std::string _clanName;
  int _clanLevel = 0;

  // The slots share ownership of their items, so an item that is dropped elsewhere stays alive for
  // as long as a slot holds it.
  Slots<TankItem> _tanks;
  Slots<TankDecalItem> _decals;
  Slots<TankPatternItem> _patterns;
  Slots<DroneItem> _drones;
  Slots<TankTrailItem> _trails;
  // Starts at 0 while the lists start empty, so a valid-looking index does not prove that the slot
  // exists.
  int _tankIndex = 0;
  // Kept beside the slots, not derived from them, because a custom tank need not be in any slot.
  // It can therefore differ from the tank at `_tankIndex`.
  std::shared_ptr<TankItem> _tank;

  Slots<AmmoItem> _ammos;
  Deck _battleDeck;
  OrderedMap<Def<AmmoData>, int> _ammo;
  OrderedMap<Def<PowerUpCardData>, int> _cards;
  OrderedMap<Def<TokenData>, int> _tokens;
  Commanders _commanders;
  std::shared_ptr<ICommanderModifier> _commanderModifier;
};

}  // namespace User
