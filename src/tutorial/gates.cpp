// Which tutorials are due, and what the player has on record.
#include "app/catalogue.h"
#include "app/requests/tutorial_records.h"
#include "app/services.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/chests/chest_data.h"
#include "data/chests/user_chest_slots.h"
#include "data/tanks/tank_item.h"
#include "engine/storage/settings.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/commanders/commander_controller.h"
#include "garage/commanders/commander_details_window.h"
#include "garage/commanders/commander_manager.h"
#include "garage/troop/tank_slot_build_factory_manager.h"
#include "metagame/records/user/extend_record.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_controller.h"
#include "tutorial/tutorial_step_enum.h"
#include "tutorial/tutorial_steps.h"

namespace {

// The score must be greater than this: 5999 is not enough, 6000 is.
constexpr int kLeagueScore = 5999;

// Adds the player's public GUID to the key, so that two accounts on one device don't share their
// counters and flags. Settings in this file must be read and written through the same function, or
// the value won't be found.
std::string PlayersKey(std::string_view key) {
  return fmt::format("{}{}", key, App::Env().PublicGUID());
}

// Goes through the whole inventory, not just the tanks placed in slots.
auto OwnedTanks() { return App::UserProfile().Inventory().Items<TankItem>(); }

// The commander whose page is open, or null if the player has not recruited him.
const CommanderManager::Role* RoleOnPage() {
  // Callers must check for null before they read a star or a level.
  return App::CommanderManager().GetRoleResult(
      IdOf(ui::Get<CommanderDetailsWindow>()->Commander()));
}

}  // namespace

int TutorialController::Battles() { return App::UserProfile().Stats().Battles; }

// Asks about the given step alone. Tutorials that can end with either of two steps must therefore
// test both, as HasTechTreeTutorial does with 2 and 3.
bool TutorialController::IsDone(Type type, int step) { return App::GetTutorialsDate(type, step); }

void TutorialController::RecordStep(Type type, int step) {
  App::RecordTutorialStepDateResponse(type, step);
}

void TutorialController::SaveUnlockFunctionAnimValue() {
  // Stores the battle count of the moment. Saved at 12 battles, it makes CounterDiffers false
  // until the 13th, which keeps a further feature tutorial from starting before the next battle.
  Service<Settings>().SetInt(PlayersKey(TriggeredTutorialKey), Battles());
}

void TutorialController::RankChanged() {
  // A rank change within the first six battles is not remembered. From the seventh on the flag is
  // set, and CanStartMilitaryRankTutorial asks for it.
  if (Battles() > 6) Service<Settings>().SetInt(PlayersKey(TriggeredTutorialRankChangedKey), 1);
}

void TutorialController::RecordEquiptedPropsTutorial() {
  // From the second battle on this closes the card lesson, whether or not the slots were filled:
  // PowerUpsEquipTutorial no longer takes the player for a new one.
  constexpr auto kStep = TutorialStepEnum::EquippedProp::FinishSecondBattle_6;
  if (Battles() > 1 && !Done(Type::EquipmentProps, kStep)) Record(Type::EquipmentProps, kStep);
}

void TutorialController::RecordBackDate() { App::RecordTutorialDate("BuyTanksTutorialStepThird"); }

void TutorialController::RecordBattleDate() { App::RecordTutorialDate("TroopTutorialGoToBattle"); }

void TutorialController::RecordTankSwitchTutorialsDate(int step) {
  RecordStep(Type::SwitchTank, step);
}

// A feature tutorial has not run since the last battle.
bool TutorialController::CounterDiffers() const {
  // The default of -1 can't equal a battle count, so a player with nothing saved passes, even at 0
  // battles.
  return Service<Settings>().GetInt(PlayersKey(TriggeredTutorialKey), -1) != Battles();
}

bool TutorialController::HasFlag(std::string_view key) const {
  // Only the value 1 counts as set, which is what RankChanged writes.
  return Service<Settings>().GetInt(PlayersKey(key)) == 1;
}

bool TutorialController::HasFunctiomTriggeredTutorial() const {
  // The order here doesn't affect the result. Which feature goes first is settled inside the
  // CanStart checks.
  return GarageHomeHasLeagueTutorial() || GarageHomeHasMilitaryRankTutorial() ||
         GarageHomeHasSegmentCompetitionTutorial() || GarageHomeHasTechTreeTutorial() ||
         EnableTowerOffortuneTutorial();
}

// A feature that has not been announced yet can't be in the middle of its tutorial.
bool TutorialController::GarageHomeHasTechTreeTutorial() const {
  // Either the tutorial can start now, or it has begun and is unfinished. With step 1 missing and
  // "Tech" still to be announced, the second half is false and CanStartTechTreeTutorial alone
  // decides. With step 1 recorded and 2 and 3 open the result is true, whatever CounterDiffers
  // says, so a broken-off tutorial can go on without another battle.
  return CanStartTechTreeTutorial() ||
         (!(!Done(Type::TechTree, 1) && App::IsEnableTutorial("Tech")) && HasTechTreeTutorial());
}

bool TutorialController::GarageHomeHasMilitaryRankTutorial() const {
  return CanStartMilitaryRankTutorial() ||
         (!(!Done(Type::MilitaryRank, 1) && App::IsEnableTutorial("Rank")) &&
          HasMilitaryRankTutorial());
}

bool TutorialController::GarageHomeHasLeagueTutorial() const {
  // Step 2 ends just the second half of this test. HasLeagueTutorial goes on until step 4 or 5 is
  // recorded, so it can still be true when there is nothing left to do at home.
  return CanStartLeagueTutorial() ||
         (!(!Done(Type::League, 1) && App::IsEnableTutorial("League")) && !Done(Type::League, 2) &&
          HasLeagueTutorial());
}

bool TutorialController::GarageHomeHasSegmentCompetitionTutorial() const {
  // Built like the league's check: step 2 ends the part at home, step 4 or 5 the whole tutorial.
  return CanStartSegmentCompetitionTutorial() ||
         (!(!Done(Type::SegmentCompetition, 1) && App::IsEnableTutorial("SegmentCompetition")) &&
          !Done(Type::SegmentCompetition, 2) && HasSegmentCompetitionTutorial());
}

bool TutorialController::HasTowerOfFortuneTutorial() const {
  // Holds the tower back while slot 1 is waiting to be unlocked.
  return !Done(Type::TowerOfFortunePlay, 3) && !CanUnlockSlot(1) &&
         App::TowerOfFortuneManager().IsOpen();
}

// Once the tutorial has pointed at the tower, the player may ignore it: the tutorials of other
// features then go on.
bool TutorialController::EnableTowerOffortuneTutorial() const {
  // The head of the order of precedence: the CanStart checks below all give way while this is
  // true. It must not call any of them in return, or the calls would never end.
  return HasTowerOfFortuneTutorial() &&
         !Done(Type::TowerOfFortunePlay, TutorialStepEnum::TowerOfFortunePlayStep::Icon) &&
         CounterDiffers();
}

bool TutorialController::HasTechTreeTutorial() const {
  // Either step ends the tutorial, so one record is enough.
  return !Done(Type::TechTree, 2) && !Done(Type::TechTree, 3);
}

bool TutorialController::CanStartTechTreeTutorial() const {
  // Second in precedence, after the tower. The league, the military rank and the segment
  // competition all wait for it.
  return App::Activity().NoviceRewardCollected(kTechTreeReward) && !Done(Type::TechTree, 1) &&
         CounterDiffers() && HasTechTreeTutorial() && !EnableTowerOffortuneTutorial();
}

bool TutorialController::HasMilitaryRankTutorial() const {
  return !Done(Type::MilitaryRank, 2) && !Done(Type::MilitaryRank, 3);
}

bool TutorialController::CanStartMilitaryRankTutorial() const {
  // Gives way to the tower and the tech tree, but doesn't look at the league, and the league
  // doesn't look at it. Both can be due at the same time, and the caller's order then decides.
  return !EnableTowerOffortuneTutorial() && !CanStartTechTreeTutorial() &&
         HasFlag(TriggeredTutorialRankChangedKey) && !Done(Type::MilitaryRank, 1) &&
         CounterDiffers() && Battles() > 6 && HasMilitaryRankTutorial();
}

bool TutorialController::UnlockLeagueTutorial() const {
  // Both conditions are needed: a player with 9 battles and a score of 7000 doesn't have the
  // league yet, and neither does one with 10 battles and 5999.
  return Battles() >= 10 && App::UserProfile().Stats().Score > kLeagueScore;
}

bool TutorialController::HasLeagueTutorial() const {
  return !Done(Type::League, 4) && !Done(Type::League, 5);
}

bool TutorialController::CanStartLeagueTutorial() const {
  return !EnableTowerOffortuneTutorial() && !CanStartTechTreeTutorial() && !Done(Type::League, 1) &&
         CounterDiffers() && UnlockLeagueTutorial() && HasLeagueTutorial();
}

bool TutorialController::UnlockSegmentCompetitionTutorial() const {
  return Battles() >= 10 && HasFlag(TriggeredTutorialSegmentCompetitionChangedKey);
}

bool TutorialController::HasSegmentCompetitionTutorial() const {
  return !Done(Type::SegmentCompetition, 4) && !Done(Type::SegmentCompetition, 5);
}

bool TutorialController::CanStartSegmentCompetitionTutorial() const {
  // Last in line: the tower, the tech tree and the league all go before it.
  return !EnableTowerOffortuneTutorial() && !CanStartTechTreeTutorial() &&
         !CanStartLeagueTutorial() && !Done(Type::SegmentCompetition, 1) && CounterDiffers() &&
         UnlockSegmentCompetitionTutorial() && HasSegmentCompetitionTutorial();
}

// Once the tutorial has pointed at the clans, the player may ignore them: the tutorials of other
// features then go on.
bool TutorialController::HasLegionTutorial() const {
  // More than 9 battles is the same limit as the 10 of the league.
  return Battles() > 9 && !Done(Type::Legion, 2);
}

bool TutorialController::HasTeamModeTutorial() const {
  // The member flag ends the tutorial as well as the record does, so either one is enough to keep
  // it from being offered again.
  return Battles() >= 2 && !Done(Type::TeamModel, 1) && !_teamModeTutorialStep1;
}

bool TutorialController::HasConquestModeTutorial() const {
  return Battles() >= 4 && !Done(Type::Conquest, 1) && !_conquestModeTutorialStep1;
}

bool TutorialController::HasMadeAnyUpgrade() {
  // The total is taken for each tank and must exceed 1. A tank with a total of 1 doesn't count,
  // and two such tanks don't add up to 2.
  return std::ranges::any_of(
      OwnedTanks(), [](const auto& tank) { return tank->PartsUpgrades().TotalUpgrades() > 1; });
}

int TutorialController::HighestLevelOf(TankPartName part) {
  // Gives 0 when no tank has a better part, and also when the player owns no tank. BuyPart takes 0
  // as "still to be bought".
  int highest = 0;
  for (const auto& tank : OwnedTanks()) highest = std::max(highest, tank->PartsUpgrades()[part]);
  return highest;
}

bool TutorialController::HasUpgradeTutorial() const {
  // Ends in two ways: by the record, or by the upgrades themselves. The second covers a player
  // whose purchases went through without the step being recorded.
  return !Done(Type::UpgradeTank, TutorialStepEnum::TankUpgradeStep::UpgradeArmor) &&
         !HasMadeAnyUpgrade();
}

bool TutorialController::HasUpgradeTankTutorial() const {
  // The home part of the lesson also needs step 4 of the chest tutorial. BuyUpgradesTutorial asks
  // the weaker HasUpgradeTutorial, since the player is at the upgrades by then.
  return Done(Type::TutorialChestRewars, 4) && HasUpgradeTutorial();
}

bool TutorialController::HasTutorialChest() const {
  const UserChestSlots& slots = App::UserProfile().ChestSlots();
  const Def<ChestData> tutorial = App::TutorialChestData();
  // Looks at the first slot alone; a tutorial chest in another slot isn't found. The count is
  // checked before the index, and the chest and its definition before their ids are compared.
  return slots.Count() > 0 && slots[0] && tutorial && slots[0]->ItemId() == IdOf(tutorial);
}

bool TutorialController::EnableResourcesTutorial() const {
  return !Done(Type::Resources, TutorialStepEnum::ResourcesStep::Dialog) &&
         App::UserProfile().TutorialChestOpening();
}

bool TutorialController::CommanderTutorialFinished() const {
  return Done(Type::Commander, TutorialStepEnum::CommanderStep::Finished);
}

bool TutorialController::HasCommanderTutorialAtGarage() const {
  return !CommanderTutorialFinished() && !App::Get<CommanderController>().Locked();
}

bool TutorialController::EnableCommanderRewardTutorial() const {
  // The extended record may be null, which is treated like a commander not unlocked yet.
  const auto* record = App::UserProfile().ExtendRecordData();
  return !App::Get<CommanderController>().Locked() && !(record && record->isUnLockCommander) &&
         !CommanderTutorialFinished();
}

// The player has a commander, and sends nobody to war yet. It may be a later run of the game than
// the one in which he has recruited him.
bool TutorialController::HasCommanderGoToWarTutorial() const {
  constexpr auto kShown = TutorialStepEnum::CommanderStep::GotoWarClickToUpgrage;
  const CommanderManager& commanders = App::CommanderManager();
  // The list of roles has to be checked by itself: if there are no posts at all, all_of is true,
  // and a player without a commander would pass.
  return CommanderTutorialFinished() && !Done(Type::Commander, kShown) &&
         !commanders.RoleList().empty() &&
         std::ranges::all_of(commanders.GetAllEquipCommanderIds(),
                             [](const auto& post) { return post.second.empty(); });
}

bool TutorialController::HasCommanderActivateTutorial() const { return !RoleOnPage(); }

bool TutorialController::HasCommanderUpgradeTutorial() const {
  const auto* role = RoleOnPage();
  // Matches a commander at one star and level 0, so the first upgrade already makes it false. With
  // no role on the page it is false as well.
  return role && role->star == 1 && role->level == 0;
}

bool TutorialController::_enableEquipTankTutorial() const {
  // True for a player with an open second slot, exactly one tank equipped and at least one more to
  // put there. Equipping the second tank raises the count to 2 and ends both steps without any
  // record.
  return TankSlotBuildFactoryManager::GetTankSlotStatus(1) == TankSlotStatus::Unlocked &&
         App::UserProfile().EquippedTankCount() == 1 && OwnedTanks().size() > 1;
}

bool TutorialController::HasEquipTankStep1() const {
  // GarageSettled also waits on this, so as long as it holds, the flows that need a settled garage
  // stand still.
  return !Done(Type::EquipTank, 1) && _enableEquipTankTutorial();
}

bool TutorialController::HasEquipTankStep2() const {
  return !Done(Type::EquipTank, 2) && _enableEquipTankTutorial();
}

int TutorialController::GetCanEquipSlotIndex() {
  // Finds the first gap from the left: a tank, then two empty places gives 1. When all places are
  // taken the result is -1, which must not be used as an index.
  const auto& tanks = App::UserProfile().EquippedTanks();
  const auto empty = std::ranges::find(tanks, nullptr);
  return empty == tanks.end() ? -1 : static_cast<int>(empty - tanks.begin());
}

bool TutorialController::CanUnlockSlot(int slot) {
  return TankSlotBuildFactoryManager::GetTankSlotStatus(slot) == TankSlotStatus::CanUnlock;
}
