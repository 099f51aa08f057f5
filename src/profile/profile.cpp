/*
 * Holds the state of a player that can be shown publicly: name, rank, level, league, equipped tank
 * with its gear, and commanders. Values are checked against the definition lists of the current
 * catalogue, which must therefore be loaded before a profile is built. The setters for flag, rank,
 * level, tank and gear silently keep the old value when they refuse a new one. The equipped tank
 * and its gear are also mirrored in parallel slot arrays, all indexed by the same tank index, so a
 * change of tank or gear has to reach both places.
 */
#include "profile/profile.h"

#include "core/text/player_texts.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/drone_data.h"
#include "data/tanks/tank_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/text/unicode.h"
#include "profile/commander_attributes.h"

namespace User {
namespace {

constexpr size_t kNicknameLength = 32;

// Replaces an empty value by the first entry of the list. With an empty list the result stays
// empty, so callers must still check it.
template <class T>
Def<T> OrFirst(Def<T> value, const DefinitionList<T>& list) {
  return value || list.empty() ? value : list[0];
}

// Whether `step` may take the place of `reached`.
template <class T>
bool IsNoStepDown(const Def<T>& step, const Def<T>& reached, const DefinitionList<T>& ladder) {
  // An equal step passes, and so does any listed step while nothing has been reached. With 5
  // reached, 5 and 6 pass but 4 does not.
  return step && ladder.Contains(step) && (!reached || *step >= *reached);
}

// Whether this piece, or none if it is null, may replace `worn`.
template <class Item, class T>
bool IsKnownChange(const std::shared_ptr<Item>& piece, const std::shared_ptr<Item>& worn,
                   const DefinitionList<T>& known) {
  // Compares pointers, so another item object with the same id still counts as a change. Null
  // passes without a lookup because it means taking the piece off.
  return piece != worn && (!piece || known.Contains(piece->UniqueId()));
}

// The index is -1 while the equipped tank stands in no slot.
template <class Item>
void PutInSlot(Profile::Slots<Item>& slots, int index, std::shared_ptr<Item> item) {
  // The signed size keeps the comparison with -1 correct. An index outside the slots drops the
  // item without an error.
  if (index >= 0 && index < std::ssize(slots)) slots[index] = std::move(item);
}

std::string NameOf(const auto& thing) { return thing ? thing->Name() : ""; }

}  // namespace

std::string BattleStats::ToString() const {
  return fmt::format(
      "BattleStats [Battles={}, Wins={}, Loses={}, Kills={}, Deaths={}, ShotsFired={}, "
      "ShotsHit={}, DistanceDriven={}, Score={}, ScoreReceived={}]",
      Battles, Wins, Loses, Kills, Deaths, ShotsFired, ShotsHit, DistanceDriven, Score,
      ScoreEarnedInBattle);
}

// Members are initialised in the order of their declaration, so the league must be declared before
// the previous league that copies it. The player level stays empty here, as its getter supplies
// the first level.
Profile::Profile(UniqueId publicId)
    : _publicId(publicId),
      _rank(OrFirst({}, IData::Ranks())),
      _league(OrFirst({}, IData::Leagues())),
      _previousLeague(_league),
      _commanderModifier(std::make_shared<CommanderAttributes>()) {}

Profile::IData& Profile::Data() {
  // The catalogue is asked on each call, so a replaced catalogue takes effect at once.
  if (IData* data = Catalogue::Current().userProfileData.get()) return *data;
  throw NullReferenceError("The catalogue has no UserLocalProfileData");
}

void Profile::SetNickname(std::string_view nickname) {
  // Decoding first makes the limit count code points rather than bytes, so the cut cannot split a
  // multi-byte character. Trimming comes last because the cut can leave a space at the end.
  const std::u32string name = DecodeUtf8(Utils::CleanName(nickname));
  _nickname = Trim(EncodeUtf8(name.substr(0, kNicknameLength)));
}

void Profile::SetCountryFlag(Def<FlagData> flag) {
  flag = OrFirst(flag, IData::Flags());
  if (IData::Flags().Contains(flag)) _countryFlag = flag;
}

void Profile::SetRank(Def<RankData> rank) {
  rank = OrFirst(rank, IData::Ranks());
  if (IsNoStepDown(rank, _rank, IData::Ranks())) _rank = rank;
}

Def<RankData> Profile::PreviousRank() const { return IData::Ranks().GetPrev(_rank); }
Def<RankData> Profile::NextRank() const { return IData::Ranks().GetNext(_rank); }

Def<PlayerLevelData> Profile::PlayerLevel() const {
  return OrFirst(_playerLevel, IData::PlayerLevels());
}

void Profile::SetPlayerLevel(Def<PlayerLevelData> level) {
  level = OrFirst(level, IData::PlayerLevels());
  // Compares with the getter, not the field, so an unset level counts as the first one.
  if (IsNoStepDown(level, PlayerLevel(), IData::PlayerLevels())) _playerLevel = level;
}

Def<PlayerLevelData> Profile::NextLevel() const {
  return IData::PlayerLevels().GetNext(PlayerLevel());
}

int Profile::Level() const {
  const Def<PlayerLevelData> level = PlayerLevel();
  // Is 0 only if the level is empty, which happens when the catalogue lists no levels, or if the
  // level itself is numbered 0.
  return level ? level->Level() : 0;
}

// Unlike rank and level, a league may go down, so there is no comparison with the present one.
void Profile::SetLeague(Def<LeagueData> league) { _league = OrFirst(league, IData::Leagues()); }
void Profile::SetPreviousLeague(Def<LeagueData> league) {
  _previousLeague = OrFirst(league, IData::Leagues());
}

int Profile::CurrentLeagueWeek() const {
  // Both separators are accepted, and the week is the third piece. "a_b:7" becomes "a:b:7" and
  // gives 7, while "a_7" has too few pieces and gives -1, as does a third piece that is not a
  // number.
  const std::string key = Replace(_subLeague, "_", ":");
  const auto pieces = Split(key, ':');
  return pieces.size() < 3 ? -1 : ParseNumber<int>(pieces[2]).value_or(-1);
}

bool Profile::HasClan() const { return _playerClan && _playerClan->Clan; }
bool Profile::CanJoinClan() const {
  return Level() >= Catalogue::Current().clan->MinLevelToJoinClan();
}

int Profile::EquippedTankCount() const {
  // Slots can be empty, so the size of the array is not the count.
  return static_cast<int>(
      std::ranges::count_if(_tanks, [](const auto& tank) { return tank != nullptr; }));
}

bool Profile::IsEquippedTankByIndex(int index) const {
  return index >= 0 && index < std::ssize(_tanks) && _tanks[index];
}

std::shared_ptr<TankItem> Profile::ChangeEquippedTankByIndex(int index) {
  if (index != _tankIndex && IsEquippedTankByIndex(index)) {
    // The index must move first, because SetEquippedTank writes to the slot at the index. In the
    // other order the new tank would overwrite the slot of the old one. The call is virtual, so a
    // derived profile's own handling runs too.
    _tankIndex = index;
    SetEquippedTank(_tanks[index]);
  }
  return _tank;
}

bool Profile::CheckEquippedTankValid(UniqueId tankId) const {
  return !tankId.IsEmpty() && IData::Tanks().Contains(tankId);
}

bool Profile::TakeTank(std::shared_ptr<TankItem> tank) {
  // Null needs its own test since IsKnownChange accepts it. A tank can thus be replaced but never
  // taken off.
  if (!tank || !IsKnownChange(tank, _tank, IData::Tanks())) return false;
  _tank = std::move(tank);
  return true;
}

void Profile::SetEquippedTank(std::shared_ptr<TankItem> tank) {
  // Stores the member in the slot, because the parameter has been moved from by then.
  if (TakeTank(std::move(tank))) PutInSlot(_tanks, _tankIndex, _tank);
}

// Changes the worn tank but leaves its slot as it was.
void Profile::SetCustomEquippedTank(std::shared_ptr<TankItem> tank) { TakeTank(std::move(tank)); }

std::shared_ptr<TankDecalItem> Profile::EquippedDecal() const {
  return _tank ? _tank->EquippedDecal() : nullptr;
}
std::shared_ptr<TankPatternItem> Profile::EquippedPattern() const {
  return _tank ? _tank->EquippedPattern() : nullptr;
}
std::shared_ptr<DroneItem> Profile::EquippedDrone() const {
  return _tank ? _tank->EquippedDrone() : nullptr;
}
std::shared_ptr<TankTrailItem> Profile::EquippedTrail() const {
  return _tank ? _tank->EquippedTrail() : nullptr;
}

void Profile::SetEquippedDecal(std::shared_ptr<TankDecalItem> decal) {
  // Without a tank there is nothing to carry the piece. Null gets through the other two checks if
  // a decal is worn, and then clears both the tank and the slot. The pattern, drone and trail
  // setters follow the same steps.
  if (!_tank || !FitsTier(decal.get()) ||
      !IsKnownChange(decal, EquippedDecal(), IData::TankDecals()))
    return;
  _tank->SetEquippedDecal(decal);
  PutInSlot(_decals, _tankIndex, decal);
}

void Profile::SetEquippedPattern(std::shared_ptr<TankPatternItem> pattern) {
  if (!_tank || !FitsTier(pattern.get()) ||
      !IsKnownChange(pattern, EquippedPattern(), IData::TankPatterns()))
    return;
  _tank->SetEquippedPattern(pattern);
  PutInSlot(_patterns, _tankIndex, pattern);
}

void Profile::SetEquippedDrone(std::shared_ptr<DroneItem> drone) {
  if (!_tank || !FitsTier(drone.get()) ||
      !IsKnownChange(drone, EquippedDrone(), IData::DronePowerUps()))
    return;
  _tank->SetEquippedDrone(drone);
  PutInSlot(_drones, _tankIndex, drone);
}

void Profile::SetEquippedTrail(std::shared_ptr<TankTrailItem> trail) {
  if (!_tank || !FitsTier(trail.get()) ||
      !IsKnownChange(trail, EquippedTrail(), IData::TankTrailDatas()))
    return;
  _tank->SetEquippedTrail(trail);
  PutInSlot(_trails, _tankIndex, trail);
}

bool Profile::FitsTier(const TimedGearItem* item) const {
  // Null fits so that gear can be taken off, and tier 0 fits even without a tank. Any other tier
  // must match exactly: a piece for tier 3 fits neither tier 2 nor tier 4.
  return !item || item->RequiredTier() == 0 || (_tank && item->RequiredTier() == _tank->Tier());
}

bool Profile::CanEquipCustom(const TankCustomsItem* item) const { return FitsTier(item); }
bool Profile::CanEquipDrone(const DroneItem* item) const { return FitsTier(item); }
bool Profile::CanEquipTrial(const TankTrailItem* item) const { return FitsTier(item); }

const TechTreeNode* Profile::EquippedTechNode() const {
  return _tank ? _tank->EquippedTechNode() : nullptr;
}

void Profile::SetEquippedTechNode(const TechTreeNode* node) {
  if (_tank) _tank->SetEquippedTechNode(node);
}

Def<SkillData> Profile::EquippedTechSkill() const {
  return _tank ? _tank->EquippedTechSkill() : nullptr;
}

bool Profile::HasBattleDeck() const {
  // A deck of nothing but empty cards counts as no deck.
  return std::ranges::any_of(_battleDeck, [](const auto& card) { return card != nullptr; });
}

bool Profile::HasAmmo() const {
  // An entry can remain with a count of 0, so the presence of entries proves nothing.
  return std::ranges::any_of(_ammo, [](const auto& entry) { return entry.second > 0; });
}

void Profile::SetUserCommanders(Commanders commanders) {
  _commanders = std::move(commanders);
  // Must follow the move, as it reads the stored commanders. The modifier object is updated in
  // place, so those who share it see the new attributes.
  _commanderModifier->GenerateAttributes(_commanders);
}

std::string Profile::GetFieldsString() const {
  return fmt::format(
      "PublicId={}, Nickname={}, Rank={}, PlayerLevel={}, League={}, CountryFlag={}, "
      "EquippedTank={}, EquippedDecal={}, EquippedPattern={}, Stats={}",
      _publicId, _nickname, NameOf(_rank), NameOf(PlayerLevel()), NameOf(_league),
      _countryFlag ? _countryFlag.Asset()->AssetName() : "", NameOf(_tank), NameOf(EquippedDecal()),
      NameOf(EquippedPattern()), _stats.ToString());
}

std::string Profile::ToString() const { return fmt::format("Profile [{}]", GetFieldsString()); }

}  // namespace User
