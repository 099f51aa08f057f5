// The mine, and the scan that finds it.
#include "battle/hud.h"
#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "engine/world/component_class.h"
#include "engine/world/world.h"

// Waits for an enemy, without a time limit. The mine is seen only by the caster's team, and by
// players who have scanned it.
class AntitankMinePowerUpController final : public PowerUpControllerBase {
 public:
  // Reports that a scan by `finder` has found the mine or, with `reset`, that the scan has ended.
  void SetLandMineActive(const TankController* finder, bool reset) {
    if (IsOnSideOf(finder)) return;
    _scans += reset ? -1 : 1;
    ShowMarkers();
  }
  bool IsOnSideOf(const TankController* tank) const {
    return tank && _caster && _caster->IsAllyOf(*tank);
  }

 private:
  // How long the object stays after the explosion, so that the clients get to know of it.
  static constexpr float kAfterglow = 1;

  void Step() override {
    const auto card = Card<AttackCardData>();
    const Vector3 place = Object().Position();
    if (_hit || EnemiesWithin(place, card->ActiveRadius()).empty()) return;
    _hit = true;
    _time = _timer + kAfterglow;
    for (TankController* enemy : EnemiesWithin(place, card->AreaRadius())) {
      Strike(*enemy, card->DamageMultiplier());
      Log::Debug("反坦克地雷爆炸了:{0}", card->DamageMultiplier());
    }
  }
  bool IsOver() const override { return _hit && TimeIsUp(); }

  bool NeedsLocalTank() const override { return true; }
  void Show() override {
    isTeamOrSelf = IsFriendly();
    ShowMarkers();
  }
  void Animate() override {
    if (!_hit || !std::exchange(_explosionEffect, false)) return;
    ShowMarkers();
    _explosion.PlayAt(Object().Position());
    Log::Debug("反坦克地雷爆炸效果触发:{0}", Card<AttackCardData>()->DamageMultiplier());
  }
  void WireUpdate(StateWire& wire) override { wire(_hit); }

  void ShowMarkers() {
    if (!_teamEffect || !_enemyEffect) return;
    const bool found = !_hit && !isTeamOrSelf && _scans > 0;
    _teamEffect->SetActive(!_hit && isTeamOrSelf);
    _enemyEffect->SetActive(found);
    if (_deminingScanEffect) _deminingScanEffect->SetActive(found);
  }

  Ref<SceneObject> _teamEffect, _enemyEffect, _deminingScanEffect;
  CardEffect _explosion;

  bool _hit = false, _explosionEffect = true, isTeamOrSelf = false;
  int _scans = 0;
  FIELDS_AND(PowerUpControllerBase, _teamEffect, _enemyEffect, _deminingScanEffect, _explosion)
};

// Shows the caster's team those of the enemy's mines that are nearby when the card is played.
class DeminingScanPowerUpController final : public PowerUpControllerBase {
 public:
  void FindCardActove() { Reveal(true); }
  void ResetCardActive() { Reveal(false); }

 private:
  void Begin(const PowerUp&) override { areaRadius = Card<SupportCardData>()->AreaRadius(); }

  bool NeedsLocalTank() const override { return true; }
  void Show() override {
    for (auto* mine : Object().GetWorld().FindAll<AntitankMinePowerUpController>()) {
      const float distance = glm::distance(Object().Position(), mine->Object().Position());
      if (distance > areaRadius || mine->IsOnSideOf(_caster.Get())) continue;
      antitankMines.emplace_back(mine);
      antitankMinesTrans.emplace_back(&mine->Object());
    }
    Log::Debug("<color=#ff0000>扫到雷的数量:{0}</color>", antitankMines.size());
    isTeamOrSelf = IsFriendly();
    if (!isTeamOrSelf) return;
    Hud().CreatePowerUpIconForLandMine(antitankMinesTrans, Card()->MinimapIcon());
    FindCardActove();
  }
  void End() override {
    if (!isTeamOrSelf) return;
    Hud().ResetCreatePowerUpIconForLandMine(antitankMinesTrans);
    ResetCardActive();
  }
  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, areaRadius); }

  void Reveal(bool reveal) {
    if (std::exchange(finded, reveal) == reveal) return;
    for (const auto& mine : antitankMines) {
      if (mine) mine->SetLandMineActive(_caster.Get(), !reveal);
    }
  }

  float areaRadius = 0;
  std::vector<Ref<AntitankMinePowerUpController>> antitankMines;
  std::vector<Ref<SceneObject>> antitankMinesTrans;
  bool finded = false, isTeamOrSelf = false;
};

REGISTER_COMPONENT(AntitankMinePowerUpController);
REGISTER_COMPONENT(DeminingScanPowerUpController)
    .Operation("FindCardActove", &DeminingScanPowerUpController::FindCardActove)
    .Operation("ResetCardActive", &DeminingScanPowerUpController::ResetCardActive);
