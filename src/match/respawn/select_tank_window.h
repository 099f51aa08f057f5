// The choice among the player's tanks, at two moments of a battle:
//  - While the match waits to begin, with what the chosen tank is like.
//  - After a death. It picks the next tank of the rotation, counts down, and sells two ways to be
//    back sooner: an instant respawn, and the same with the tank that has just been destroyed.
#pragma once

#include "battle/fwd.h"
#include "core/definitions/def.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class GameHud;
class LootLine;
class ScoreScreenAmmoSelector;
class SelectTankItem;
class TankBriefing;
namespace TankNetwork {
struct TankRests;
}

class SelectTankWindow final : public ui::Widget {
 public:
  // The setting that holds the definition's id of the tank destroyed last.
  static constexpr std::string_view CURRENT_DEAD_TANK_ID = "CURRENT_DEAD_TANK_ID";

  // ---- The choice (select_tank_window.cpp).
  const std::vector<Ref<SelectTankItem>>& TankItemLists() const { return _tankItemLists; }
  // Null before the first showing.
  SelectTankItem* Selected() const;
  bool IsDie() const { return _isDie; }
  LootLine& Loot() const;
  ScoreScreenAmmoSelector& AmmoSale() const;

  void Setup(TankController& controller);
  void LocalPlayerInitTank();
  // `delayClose` is the number of seconds until the respawn, or 0 before the match.
  void Show(float delayClose);
  void Hide();
  // Takes over the tank's own timer, which has started earlier.
  void UpdateCountDown(float secondsLeft) { _timeLeft = std::min(_timeLeft, secondsLeft); }
  void ItemSelected(SelectTankItem& item);
  // Chooses the first slot if the battle admits its tank, as soon as the player's tank has a body.
  void SetStartTank();
  static int EquiptTankCount();
  // Shows the tank's skill beside its attributes, or that it has none.
  void InitTankAttributesInfo(const TankItem& tank);
  // While the scores above it are hidden, the window itself shows the loot.
  void SetActiveScoreIcon(bool scoresShown);

  // ---- What it sells (respawn_offers.cpp).
  // True while the player's rank is low enough for free respawns.
  static bool RankFree();
  // The price of the next instant respawn.
  int Cost() const { return _cost; }

  void TryInstantRespawn();
  void OnPackPurchaseRequest(SelectTankItem& resting);
  void OnPackPurchaseConfirmation();
  // Also called when no answer will come any more.
  void OnPackPurchaseFail();
  // Called when the tank has a new body. Carries out a choice or a respawn that has waited for it.
  void TryExecuteCommand();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnFrame() override;

  void ShowSlots();
  void Mark(SelectTankItem& item);
  void ShowSkill(const TankItem& tank);
  void InitStart();
  void InitRespawn(float seconds);
  void ChooseNextTank();
  void FollowRoom(const TankNetwork::TankRests& told);
  void ForgetSlotByRoom() { _slotByRoom = nullptr; }
  void ShowSkillHint(std::string_view once);
  void TeachSwitching();

  bool IsDestroyed(const SelectTankItem& item) const;
  void ComputeTankReSpwanCost();
  void UpdateRespawnInfo();
  void UpdateHardCurrency();

  Ref<SelectTankItem> _currentSelected, _currentResetCDItem;
  // The next slot of the rotation, once the room has told the rests that include the present death.
  Ref<SelectTankItem> _slotByRoom;
  float _timeLeft = 0;
  int _countDown = 0, _cost = 0;
  bool _isDie = false, canClickRespwanButton = false, _respawnWithNextBody = false;
  bool startNewMissions = true, _teachesSwitching = false;
  bool hasExecuteFirstCommand = false, _startTankWithNextBody = false;

  std::vector<Ref<SelectTankItem>> _tankItemLists;
  Ref<TankBriefing> _attributesInfoWindow;
  Ref<SceneObject> _respawnSecondsParent, _respawnActions, _respawnPaid, _resetCDLoading,
      _BattleFieldTutorialStepOne;
  Ref<Text> _respawnSeconds, _skillText, _respawnCost, _freerespawnCost, _playerHardCurrency;
  Ref<Image> _skillImage;
  Ref<Button> _respawnButton, _acticeScroeButton, _startTankButton;
  Ref<SceneObject> _troopLine;
  Ref<Text> _tankCount;
  Ref<LootLine> _lootGo;
  Ref<ScoreScreenAmmoSelector> _ammoSale;
  Def<PackItemData> _resetCDPack;
  LocalizationKey _noSkillNameKey = "hud.skill.none", _freeKey = "respawn.free",
                  _tankCountKey = "respawn.tankCount";
  FIELDS(_tankItemLists, _attributesInfoWindow, _respawnSecondsParent, _respawnActions,
         _respawnPaid, _resetCDLoading, _BattleFieldTutorialStepOne, _respawnSeconds, _skillText,
         _respawnCost, _freerespawnCost, _playerHardCurrency, _skillImage, _respawnButton,
         _acticeScroeButton, _lootGo, _startTankButton, _troopLine, _tankCount, _noSkillNameKey,
         _freeKey, _tankCountKey, _ammoSale)
};
