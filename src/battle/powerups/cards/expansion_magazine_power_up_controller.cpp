#include "battle/powerups/power_up_controller_base.h"
#include "battle/tank/tank_controller.h"
#include "data/gear/card_kinds.h"
#include "data/gear/skill_data.h"
#include "engine/world/component_class.h"

// Doubles the magazine until some extra shells are spent; every second shot spends one. A client
// counts along, and takes the server's counts as they come.
class ExpansionMagazinePowerUpController final : public PowerUpControllerBase {
  void Begin(const PowerUp&) override {
    // A card that is played while an earlier one still has shells does nothing.
    if (_caster->AmmoutUiShowShells() > 0) return Finish();
    addShellsForUI = Card<SupportCardData>()->ShellIncrease();
    addSecondShells = _skillData && std::ranges::count(_caster->GetAllSkillDatas(), _skillData) > 0;
    if (addSecondShells) Log::Debug("扩容弹匣,检查到科技的扩容");
    addShells = _improvement = addShellsForUI + addSecondShells;
  }
  void Apply() override {
    _caster->Fired().Bind(this, &ExpansionMagazinePowerUpController::OnFired);
    Enlarge();
    MarkShells();
  }
  void Step() override { MarkShells(); }
  bool IsOver() const override {
    return !_caster || _caster->IsDead() || (_spent && _caster->Shells() < _caster->MaxShells());
  }
  void Animate() override { MarkShells(); }
  void End() override {
    if (!_caster) return;
    _caster->SetPregressUiShowShells(0);
    _caster->SetAmmoutUiShowShells(0);
    _caster->PowerUpAttributeModifiers.Remove(_id);
  }

  void WireInitial(StateWire& wire) override { wire(_casterId, _cardId, _id, _improvement); }
  void WireUpdate(StateWire& wire) override { wire(addSecondShells, addShells, addShellsForUI); }

  void Enlarge() {
    TankAttributesChange change;
    change._shells = ScaleBias(2, 0);
    _caster->PowerUpAttributeModifiers.Put(_id, change);
    _caster->ResetShell(1);
  }
  void MarkShells() {
    if (!_caster) return;
    _caster->SetPregressUiShowShells(addShellsForUI);
    _caster->SetAmmoutUiShowShells(addShells);
  }
  void OnFired() {
    if (!std::exchange(addShellsLimit, !addShellsLimit)) return;
    addShells = Clamp(addShells - 1, 0, _improvement);
    addShellsForUI = Clamp(addShellsForUI - 1, 0, _improvement);
    if (_improvement >= 2 && std::exchange(addSecondShells, false)) {
      Enlarge();
      addShellsForUI = std::min(addShellsForUI + 1, _improvement);
    }
    _spent = addShells == 0;
  }

  // A caster with this skill gets one shell more, at the first shot.
  Def<SkillData> _skillData;

  int32_t _improvement = 0, addShells = 0, addShellsForUI = 0;
  bool addShellsLimit = true;  // The next shot spends a shell.
  bool addSecondShells = false, _spent = false;
  FIELDS_AND(PowerUpControllerBase, _skillData)
};

REGISTER_COMPONENT(ExpansionMagazinePowerUpController);
