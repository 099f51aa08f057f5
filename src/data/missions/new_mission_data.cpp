/*
 * Sends the player from a mission to the screen where it can be advanced. `GoToScreen` first deals
 * with the types that stay put or open the upgrade store; the rest go through `DestinationOf` to
 * the host, along with the mission's trigger. The store is opened for one equipped tank, which is
 * picked here and passed on by its slot.
 */
#include "data/missions/new_mission_data.h"

#include "core/definitions/definition_class.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(NewMissionData);

namespace {

MissionDestination DestinationOf(NewMissionType type) {
  using enum NewMissionType;
  using enum MissionDestination;
  switch (type) {
    case NEWBUILDTANKSOLT:
      return GarageHint;
    case NEWCLAIMSEVEN:
      return SevenDays;
    case NEWADDCLAN:
      return SocialHint;
    case NEWADDPERSONA:
    case NEWPERSONALVICTORY:
      return FreeForAll;
    case NEWADDTEAM:
    case NEWTEAMVICTORY:
      return TeamDeathmatch;
    case NEWADDSTRONGHOLD:
    case NEWSTRONGHOLDVICTORY:
      return Conquest;
    case NEWADDCHALLENGE:
    case NEWGETCHALLENGE:
    case NEWCHALLENGEVICTORY:
      return Challenge;
    case NEWKILLTANK:
    case NEWBATTLE:
    case NEWMODEVICTORY:
    case NEWCONTINUOUSKILLING:
    case NEWMVPKILL:
    case NEWREVENGE:
    case NEWCRITICALHIT:
    case NEWUSEPROP:
    case NEWUSEAMMO:
    case NEWACCUMULATESOFT:
    case NEWBATTLERANK:
    case NEWLEAGUE:
    case NEWMILITARY:
      return ModeSelection;
    case NEWOPENCHEST:
      return SupplyBoxes;
    case NEWFREECLAIMCHEST:
      return FreeChestTip;
    case NEWWATCHADS:
      return AdsTip;
    case NEWADDTOWER:
      return TowerOfFortune;
    case NEWHASTANK:
      return TankStore;
    case NEWCHEST:
      return BattlePack;
    case NEWOPENSENIORCHEST:
      return LegendaryChest;
    case NEWEQUIPTANKBATTLE:
      return EquipTankOrBattle;
    case NEWAPPLYCLANHELP:
      return RequestExpedite;
    case NEWRECHARGE:
      return StoreOffers;
    // Through `GoToScreen` this is reached by NONE, since the other four types without a case are
    // handled there first. A new type without a case would land here too.
    default:
      return Back;
  }
}

}  // namespace

void NewMissionData::GoToScreen() const {
  const NewMissionType type = _type.Authored();
  Log::Debug("_type_type_type {}", EnumName(type));
  if (type == NewMissionType::NEWKILL || type == NewMissionType::NEWCOMPLETE) return;
  if (type == NewMissionType::NEWUPGRADETANK) return OpenUpgradeTankScreen();
  if (type == NewMissionType::NEWUPGRADETECH) return OpenTechTreeScreen();
  DefinitionHost::Current().GoTo(DestinationOf(type), _trigger.Authored());
}

void NewMissionData::OpenUpgradeStore(UpgradeTab tab) {
  DefinitionHost& host = DefinitionHost::Current();
  const auto troop = host.EquippedTanks();
  auto chosen = std::ranges::find_if(
      troop, [&](const auto& tank) { return tank && host.CanUpgrade(*tank, tab); });
  if (chosen == troop.end())
    chosen = std::ranges::find_if(troop, [](const auto& tank) { return tank != nullptr; });
  // The index counts empty slots: with null, a tank that can't be upgraded and one that can, it is
  // 2; if neither tank can be, it is 1; with no tank at all nothing opens.
  if (chosen != troop.end()) host.OpenUpgradeStore(static_cast<int>(chosen - troop.begin()), tab);
}
