/*
 * Holds the rules that all clans share: member limits, the levels that actions need, ways to join,
 * clan levels, the store and the missions. It stores and looks up values but applies no rule
 * itself; code that lets a member act has to compare the levels. `ClanStoreData` is a plain struct
 * inside these rules, with its own queries for the start date and the discounts. Setters replace
 * values through `Override`, a list or the store always as a whole.
 */
#pragma once

#include "core/definitions/def.h"
#include "data/interfaces.h"
#include "data/overridable.h"
#include "metagame/records/game_data/clan.h"

// Declarations are enough here, because the classes appear only inside `Def`.
class Clan9PalaceData;
class Clan9PalaceMissionData;
class SocialCardItemData;
class SocialLimitItemData;
class SocialMemberItemData;
class SocialPackItemData;

// What the clan store sells, and at which discounts.
struct ClanStoreData {
  using ClanDiscount = HandlerResponses::Metagame::ClanDiscount;

  // In UTC; none for a text that is no date.
  std::optional<DateTime> StartDate() const;
  // Both return sorted copies, and `discounts` keeps its own order. Hold the result in a variable
  // when iterating more than once, as each call sorts again.
  std::vector<ClanDiscount> DiscountsByAscending() const;
  std::vector<ClanDiscount> DiscountsByDescending() const;
  // The share of a price that a store with this score pays.
  float GetDiscount(int score) const;

  // Kept as text and parsed on each call of `StartDate`, so a text that is no date shows up only
  // there.
  std::string startDate;
  TimeSpan duration;
  int contributionLimit = 0;
  std::vector<Def<SocialPackItemData>> packs;
  std::vector<Def<SocialCardItemData>> cards;
  std::vector<Def<SocialLimitItemData>> items;
  std::vector<Def<SocialMemberItemData>> packBoxs;
  // Needs no sorting, since `GetDiscount` looks at each entry. A value is the share that is paid,
  // not the share taken off: 0.8 makes a price of 100 into 80.
  std::vector<ClanDiscount> discounts;
  FIELDS(startDate, duration, contributionLimit, packs, cards, items, packBoxs, discounts)
};

// The rules of all clans.
class ClanData final : public DefinitionAsset, public IOverridable {
 public:
  using ClanStore = ClanStoreData;
  using ClanLevel = HandlerResponses::Metagame::ClanLevel;

  // How a clan is joined.
  struct Type {
    // The entry that `GetType` returns for an unknown key has these defaults, so it allows neither
    // applications nor automatic joining. It looks the same as a listed type with key 0 and both
    // flags off.
    int key = 0;
    bool allowApplication = false, autoJoin = false;
    FIELDS(key, allowApplication, autoJoin)
  };

  // Applies to exactly this level. A level without an entry gets no icon, not that of the level
  // below.
  struct LevelIcon {
    int level = 0;
    Asset<Sprite> sprite;
    FIELDS(level, sprite)
  };

  int MaxMembers() const { return _maxMembers; }
  void SetMaxMembers(int value) { _maxMembers.Override(value); }
  // Has no setter, unlike the limits around it.
  int MaxLogs() const { return _maxLogs; }
  // These are membership levels. An offset tells how much higher one's own level must be than the
  // other member's.
  int MinLevelToAcceptApplication() const { return _minLevelToAcceptApplication; }
  void SetMinLevelToAcceptApplication(int value) { _minLevelToAcceptApplication.Override(value); }
  int MinLevelToCreateInvitation() const { return _minLevelToCreateInvitation; }
  void SetMinLevelToCreateInvitation(int value) { _minLevelToCreateInvitation.Override(value); }
  int MinLevelToRemoveMember() const { return _minLevelToRemoveMember; }
  void SetMinLevelToRemoveMember(int value) { _minLevelToRemoveMember.Override(value); }
  // With an offset of 1, a member of level 3 can promote one of level 2, but not another of level
  // 3.
  int MinLevelOffsetToPromoteMember() const { return _minLevelOffsetToPromoteMember; }
  void SetMinLevelOffsetToPromoteMember(int value) {
    _minLevelOffsetToPromoteMember.Override(value);
  }
  int MinLevelOffsetToDemoteMember() const { return _minLevelOffsetToDemoteMember; }
  void SetMinLevelOffsetToDemoteMember(int value) { _minLevelOffsetToDemoteMember.Override(value); }
  int MinLevelOffsetToRemoveMember() const { return _minLevelOffsetToRemoveMember; }
  void SetMinLevelOffsetToRemoveMember(int value) { _minLevelOffsetToRemoveMember.Override(value); }
  // These are player levels.
  int MinLevelToJoinClan() const { return _minLevelToJoinClan; }
  void SetMinLevelToJoinClan(int value) { _minLevelToJoinClan.Override(value); }
  int MinLevelToCreateClan() const { return _minLevelToCreateClan; }
  void SetMinLevelToCreateClan(int value) { _minLevelToCreateClan.Override(value); }
  // This and the next value are cooldowns, not player levels.
  int CooldownAfterDeny() const { return _cooldownAfterDeny; }
  void SetCooldownAfterDeny(int value) { _cooldownAfterDeny.Override(value); }
  int CooldownAfterDelete() const { return _cooldownAfterDelete; }
  void SetCooldownAfterDelete(int value) { _cooldownAfterDelete.Override(value); }

  const std::vector<Type>& Types() const { return _types; }
  // Replaces the whole list, so types left out of the new one become unknown keys to `GetType`.
  void SetTypes(std::optional<std::vector<Type>> value) { _types.Override(std::move(value)); }
  // An empty entry for an unknown key.
  Type GetType(int key) const;
  const std::vector<ClanLevel>& ClanLevels() const { return _clanLevels; }
  void SetClanLevels(std::optional<std::vector<ClanLevel>> value) {
    _clanLevels.Override(std::move(value));
  }
  // Looks for the entry whose level is exactly `currLevel` + 1, in whatever order the list is.
  // There is none at the top level or before a gap: with levels 1, 2 and 4, a clan at 2 gets none.
  std::optional<ClanLevel> GetNextClanLevel(int currLevel) const;
  Asset<Sprite> GetLevelIcon(int level) const;
  const std::vector<HandlerResponses::Metagame::ClanChestLevel>& ClanChestLevels() const {
    return _clanChestLevels;
  }
  void SetClanChestLevels(
      std::optional<std::vector<HandlerResponses::Metagame::ClanChestLevel>> value) {
    _clanChestLevels.Override(std::move(value));
  }
  const ClanStore& Store() const { return _store; }
  // Takes a whole store. To change one field, copy `Store()`, edit the copy and pass that, or the
  // other fields fall back to their defaults.
  void SetStore(ClanStore value) { _store.Override(std::move(value)); }

  // The sets of the nine-mission grid, and the missions of them all.
  const std::vector<Def<Clan9PalaceData>>& ClanMissionData() const { return _clan9PalaceData; }
  // A list of its own, not gathered from the sets: a mission added to a set has to be added here
  // as well.
  const std::vector<Def<Clan9PalaceMissionData>>& AllClanMission() const { return allClanMission; }
  int CurrentIndex() const { return currentIndex; }
  // Writes the plain member, not through `Override` as the other setters do. It checks no range,
  // so the caller must pass a valid index.
  void SetCurrentIndex(int value) { currentIndex = value; }

 private:
  // The `Overridable` members are those whose setters call `Override`. The plain ones have no
  // setter, except for `currentIndex`.
  Overridable<int> _maxMembers;
  int _maxLogs = 0;
  Overridable<int> _minLevelToAcceptApplication, _minLevelToCreateInvitation;
  Overridable<int> _minLevelToRemoveMember, _minLevelOffsetToPromoteMember;
  Overridable<int> _minLevelOffsetToDemoteMember, _minLevelOffsetToRemoveMember;
  Overridable<int> _minLevelToJoinClan, _minLevelToCreateClan, _cooldownAfterDeny;
  Overridable<int> _cooldownAfterDelete;
  Overridable<std::vector<Type>> _types;
  Overridable<std::vector<ClanLevel>> _clanLevels;
  std::vector<LevelIcon> _levelIcons;
  Overridable<std::vector<HandlerResponses::Metagame::ClanChestLevel>> _clanChestLevels;
  Overridable<ClanStore> _store;
  std::vector<Def<Clan9PalaceData>> _clan9PalaceData;
  std::vector<Def<Clan9PalaceMissionData>> allClanMission;
  int currentIndex = 0;
  // Names this class's members alone, while the identified definitions use `FIELDS_AND` to name
  // their base as well.
  FIELDS(_maxMembers, _maxLogs, _minLevelToAcceptApplication, _minLevelToCreateInvitation,
         _minLevelToRemoveMember, _minLevelOffsetToPromoteMember, _minLevelOffsetToDemoteMember,
         _minLevelOffsetToRemoveMember, _minLevelToJoinClan, _minLevelToCreateClan,
         _cooldownAfterDeny, _cooldownAfterDelete, _types, _clanLevels, _levelIcons,
         _clanChestLevels, _store, _clan9PalaceData, allClanMission, currentIndex)
};
