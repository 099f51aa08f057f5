/*
 * Gives names to the plain numbers under which tutorial progress is recorded. The enums are
 * scoped, so they don't turn into `int` by themselves; the controller's `Done` and `Record`
 * templates cast them and pass the number on with a `TutorialType`. Records outlive a session and
 * hold only the number, so a new step belongs at the end of its enum: inserting or reordering one
 * would give old records another meaning.
 */
#pragma once

// The names of the steps of the tutorials, which count from 1. A tutorial whose steps have no names
// here is recorded by their numbers.
class TutorialStepEnum {
 public:
  enum class ChestStep {
    UnlockChestSlotTip = 1,
    ClickEnterChestMenuButton,
    ClickBegainUnlockChest,
    ClickOpenChestNow
  };
  // The number at the end of each name repeats its value, so `FinishSecondBattle_6` is 6. Keep the
  // two in step.
  enum class EquippedProp {
    ClickMainMenuBattleButton_1 = 1,
    Dialog_2,
    EquippedFirstSlotProp_3,
    EquippedSecondSlotProp_4,
    EquippedThirdSlotProp_5,
    FinishSecondBattle_6
  };
  enum class PatternStep { SelectPattern = 1, BuyPattern };
  enum class DecalStep { OpenDecalWindow = 1, SelectDecal, BuyDecal };
  enum class TankUpgradeStep { Dialog = 1, OpenUpgradeWIndow, UpgradeTurret, UpgradeArmor };
  enum class VictoryGift { UnlockVictoryGiftTip = 1, ClickEnterWindow };
  enum class VipTutorical { BattleEndDialog_1 = 1, FreeVipSevenDayWindow_2 };
  // The three ammo slots share the values 1 and 2, so a number alone doesn't tell which slot is
  // meant; the type recorded with it must.
  enum class AmmoSlot1Step { UnlockedSlot = 1, Battle };
  enum class AmmoSlot2Step { UnlockedSlot = 1, Battle };
  enum class AmmoSlot3Step { UnlockedSlot = 1, Battle };
  // Not interchangeable with `VictoryGift` above: 2 is `Icon` here, but `ClickEnterWindow` there.
  enum class VictoryGiftStep { UnlockFunction = 1, Icon, GoToBattle, ModeTip };
  enum class MissionTutorial { UnlockMissionTip_1 = 1, ClickMission_2, ViewMission };
  enum class VictoryGiftFirstClaimStep { CanCliam = 1 };
  enum class TowerOfFortunePlayStep { UnlockFunction = 1, Icon, Play };
  enum class EquipTankStep { OpenTroopWindow = 1, Equip, Save };
  enum class PassPortStep { UnlockFunction = 1 };
  enum class TeamModelStep { UnlockFunction = 1 };
  enum class ConquestStep { UnlockFunction = 1 };
  enum class LegionModeStep { UnlockFunction = 1 };
  enum class PatternFirstEffectDisplayStep { EffectDisplay = 1, Dialog };
  enum class PatternSecondEffectDisplayStep { CanShow = 1, EffectDisplay };
  enum class MilitaryRankStep { UnlockFunction = 1, SeeProgress, SeeRewards };
  enum class TechTreeStep { UnlockFunction = 1, ClickTechPoints, ClickBuyTech };
  enum class ResourcesStep { Dialog = 1 };
  enum class RevengeStep { FirstTip = 1 };
  enum class BuildASecondFactoryStep { Tips = 1 };
  enum class InviteLegionStep { FirstTip = 1 };
  enum class FormationStep { Formation = 1 };
  enum class DroneStep { OpenDecorate = 1, OpenDrone, Tip };
  enum class GashaponStep { UnlockFunction = 1, Icon, LuckyIcon };
  enum class IntegralStep { UnlockFunction = 1, Icon };
  // `Finished` is 5 and not the end: the steps about going to war follow as 6 to 9.
  enum class CommanderStep {
    UnlockFunction = 1,
    Icon,
    RewardDialog,
    Select,
    Finished,
    GotoWarClickToUpgrage,
    GotoWarUpgrageDialog,
    GotoWarChangeTap,
    GotoWarFinished
  };
  enum class SubWeaponStep { Icon = 1, Dialog, Select };
};
