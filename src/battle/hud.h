#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <utility>

#include "battle/accolades.h"
#include "battle/current_implementation.h"
#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "engine/math/vectors.h"
#include "engine/storage/asset.h"
#include "metagame/records/fwd.h"

namespace engine {
class Sprite;
struct RaycastHit;
}  // namespace engine
class InGameChatController;
struct EndGameReward;
enum class UIAttrType;

// The interface through which the battle shows itself. The scene's HUD derives from it, and is
// `Current()` while it lives. Else the default bodies do nothing, so callers need not ask for a
// HUD.
class BattleHud {
 public:
  using PlayerId = int16_t;
  enum class EarnedChest { Null, TutorialChest, OtherChest };

  virtual ~BattleHud() = default;

  static BattleHud& Current() { return CurrentImplementation<BattleHud>::Get(); }

  // The match.
  virtual void SetGameRules(const TankNetwork::GameRulesInfo& rules) {}
  virtual void SetUpWaitingPanel(const Def<ModeData>& mode) {}
  virtual void SetUpWaitingPanel(const TournamentData& tournament) {}
  // Show the waiting panel for the championship of this entry, and the one for the application's
  // clan war.
  virtual void WaitForChampionship(const ChampionshipEntryData& entry) {}
  virtual void WaitForBountyWar(const ChampionshipEntryData& entry) {}
  virtual void WaitForClanWar() {}
  virtual void SetupBountyWarDoubleBattleInfo(bool isDouble) {}
  virtual void SetModeTitle(std::string_view title) {}
  virtual std::string ClanBattleTitle() const { return {}; }
  virtual void ShowGameTime() {}
  virtual void UpdateGameTime(int secondsLeft) {}
  virtual void UpdateScores(std::span<const TankNetwork::PlayerScore> ranking) {}
  virtual void UpdateTeamsScore(int teamA, int teamB) {}
  virtual void SetPing(int milliseconds) {}
  virtual void EnableCanvas() {}
  virtual void DisableCanvas() {}
  virtual void HideAllTutorials() {}

  // The player's own tank. The HUD keeps `aim` at the point where the gun aims.
  virtual void SetLocalPlayer(TankController& tank) {}
  virtual void LocalPlayerInitTank() {}
  virtual void Setup(TankController& tank, SceneObject& aim) {}
  virtual void HitMe(float degrees) {}
  virtual void CheckPowerUpCardTips(int damage) {}
  virtual void SetBlind(const Def<AmmoData>& ammo, float seconds) {}
  virtual void UnSetBlind() {}
  virtual void HallucinogenicExplosiveActive() {}
  virtual void SetCommanderInfos(
      std::span<const HandlerResponses::Metagame::CommanderRoleResult> commanders) {}

  // Sight and guns.
  virtual void ShowSightAim() {}
  virtual void HideSightAim() {}
  virtual void ResetAim() {}
  // Null when the gun points at nothing.
  virtual void UpdateRaycastHit(const RaycastHit* hit) {}
  virtual void UpdateScope(bool active, int level, int maxLevel) {}
  virtual void SetHoldActive(bool holding) {}
  virtual void FireSoundEffect() {}
  virtual void UpdateReload(float percent, int shellsBefore, int shells, int maxShells,
                            bool canFire) {}
  virtual void UpdateSubWeaponReload(float percent, int shells, bool unlocked, bool hasMagazine,
                                     float delay, int maxShells, bool locked) {}
  virtual void OnUpdateSubWeaponInfo(TankController& tank) {}
  virtual void AmmosTip(const Def<AmmoData>& ammo, int remaining, bool isFire) {}
  virtual void LoadGunTip() {}
  virtual void HideShotButton() {}
  virtual void HideScopeButton() {}
  virtual void HideAmmoSelector() {}

  // The bars above the tanks. A new one takes what it shows from the tank and its card.
  virtual void CreateEnergyBar(TankController& tank) {}
  virtual void RemoveEnergyBar(PlayerId player) {}
  virtual void ShowEnergyBar(PlayerId player) {}
  virtual void HideEnergyBar(PlayerId player) {}
  virtual void UpdateEnergyBar(PlayerId player, int energy, int maxEnergy, int integral,
                               int secondEnergy) {}
  virtual void OnUpdateEnergyBar(TankController& tank) {}
  virtual void SetTeam(PlayerId player, bool isEnemy) {}
  virtual void SetTeam(PlayerId player, GameTeam team) {}
  virtual void SetEnergyBarOffset(PlayerId player, Vector3 offset) {}
  virtual void SetAllEnergyBarOffset(Vector3 offset) {}
  virtual void ResetAttributeGain(PlayerId player, const TankItem& tank) {}
  virtual void PlayCritical(PlayerId player) {}
  virtual void PlayMissAttack(PlayerId player) {}
  virtual void DisplayMissed(PlayerId player) {}
  virtual void PlaySelfExplosionCountDown(PlayerId player, float seconds, bool isSelf) {}

  // Feeds and banners.
  virtual void BattleLogJoinedLeft(TankController& tank, bool joined) {}
  virtual void BattleLogHit(std::string_view shooter, std::string_view target) {}
  virtual void BattleLogKilled(TankController& killer, TankController& victim,
                               TankController* assistant) {}
  virtual void ShowAccolade(KillAccolades accolade, int score = 0, std::string_view message = {},
                            int kills = 0) {}
  // Starts the routine that shows the banner, once the banners are ready.
  virtual void ShowAccoladeRoutine(KillAccolades accolade, int score, std::string_view message,
                                   int kills) {}

  // Death and revenge. Null and -1 remove the marks.
  virtual void ShowRespawnWindow(float seconds) {}
  virtual void UpdateRespawnCountDown(float secondsLeft) {}
  virtual void HideRespawnWindow() {}
  virtual void SpectateGame() {}
  virtual void SetRevengeHUD(TankController* killer) {}
  virtual void SetEnergyBarsRevengeIcon(PlayerId player) {}
  virtual void OnRevengePurchaseConfirmation(int cost) {}
  virtual void OnRevengePurchaseFail() {}

  // Cards and packs.
  virtual void ConfirmPowerUpActivation(int slot, bool activated, float seconds) {}
  // Pairs of a slot and its seconds left.
  virtual void UpdateCardConnlingTime(std::span<const std::pair<int, float>> cooldowns) {}
  virtual void SetUpPowerUpCard4thActive(TankController& tank) {}
  virtual void StopUseWarCard(bool barred) {}
  virtual void DeactivatePowerUpButton() {}
  virtual void PowerUpCardEnergyBar(PlayerId caster, UniqueId cardId, SceneObject* powerUp) {}
  // Marks on the minimap. Each follows its object, and goes with it.
  virtual void CreatePowerUpIcon(SceneObject& target, const Asset<Sprite>& sprite, bool friendly) {}
  virtual void CreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines,
                                            const Asset<Sprite>& sprite) {}
  virtual void ResetCreatePowerUpIconForLandMine(std::span<const Ref<SceneObject>> mines) {}
  virtual void OnPackPurchaseConfirmation(const Def<PackItemData>& pack) {}
  virtual void OnPackPurchaseFail(const Def<PackItemData>& pack) {}

  // The player's skills. A bonus is a factor such as 1.2. `no` removes all labels, and a clock with
  // 0 seconds left is hidden.
  virtual void SetDroneSkillInfo(UIAttrType type, float percentage) {}
  virtual void ResetDroneSkillInfo(UIAttrType type) {}
  virtual void SetDroneSkillAdditionText(int percent) {}
  virtual void ResetDroneSkillAdditionText() {}
  virtual void UpdateDroneSkillCD(float secondsLeft, float full) {}
  virtual void ResetDroneSkillCD() {}
  virtual void UpdateDroneSkillDuration(float secondsLeft, float full) {}
  virtual void UpdateCharge(float charge, bool canFire) {}

  // Flags. The parameters are: the team of the tank that has taken a flag, the team of the flag
  // that is dropped, and that of the flag that is back at its base.
  virtual void FlagStolen(GameTeam team) {}
  virtual void FlagDropped(GameTeam team) {}
  virtual void FlagReturned(GameTeam team, bool captured) {}
  virtual void RecoverFlagTipState(bool show) {}

  virtual void SetupChat(InGameChatController& chat) {}

  // Loot, and the points war.
  virtual void PlayPickUpItemSound() {}
  virtual void StartPowerUpPanel(const Def<PowerUpData>& boost, float seconds) {}
  virtual void FinishPowerUpPanel(const Def<PowerUpData>& boost) {}
  virtual void SetScoreWindowLoot(int soft, int hard, int score, int gas) {}
  virtual void AddIntegral(int points) {}
  virtual void ReduceIntegral(int points) {}
  virtual void ShowIntegralState(PlayerId player, bool carrying, bool isLocal) {}
  virtual void SetIntegralState(Vector3 position, bool active) {}
  virtual void ShowIntegralCountDown(float seconds, bool isNormal) {}

  // The end of the match. `ShowTimeOut` opens the results, which show what the other calls have
  // passed in.
  virtual void SetResultChestType(EarnedChest chest) {}
  virtual void SetResultHasChest(bool hasChest) {}
  virtual void SetEndGameReward(const EndGameReward& reward) {}
  virtual void UpdateBattleScore3XStatus(float scoreMultiplier) {}
  virtual void ShowTournamentFeedback(UniqueId tournamentId, bool prizeWon) {}
  virtual void ShowTimeOut() {}
  // Null when the player is not in the ranking.
  virtual void SetIntegralResultInfo(const TankNetwork::PlayerScore* score) {}
  virtual void SetCommanderPveResultInfo(const TankNetwork::PlayerScore& score, int place,
                                         int randomSeed) {}
};

inline BattleHud& Hud() { return BattleHud::Current(); }
