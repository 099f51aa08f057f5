/*
 * Finds, adds, clears and cloaks a tank's skills, and spawns its drone. No general list is kept:
 * lookups search the tank's child objects, so a skill found there counts as held. ClearSkill
 * leaves disposed skills of other classes in place, and AddSkill replaces them when the same id is
 * added again. Cloaking remembers in _cloakSkills which skills it governs, so that RemoveCloak can
 * switch the same ones back on.
 */
#include "battle/drones/drone_visual.h"
#include "battle/powerups/skill_controller_base.h"
#include "battle/records/battle_profile.h"
#include "battle/skills/instantiate_skill.h"
#include "battle/tank/tank_controller.h"
#include "battle/tank/tank_session.h"
#include "data/catalogue.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"

namespace {

// Holds them as `Ref`s: several skills may share one object, and are destroyed together.
std::vector<Ref<SkillControllerBase>> Hold(const std::vector<SkillControllerBase*>& skills) {
  return {skills.begin(), skills.end()};
}

}  // namespace

// Inactive skills are included, or one switched off by the cloak would look missing and be added
// twice.
std::vector<SkillControllerBase*> TankController::CurrentSkills() const {
  return Object().GetComponentsInChildren<SkillControllerBase>(Search::IncludeInactive);
}

SkillControllerBase* TankController::GetSkill(UniqueId Uid) const {
  for (SkillControllerBase* skill : CurrentSkills()) {
    if (skill->Data() && IdOf(skill->Data()) == Uid) return skill;
  }
  return nullptr;
}

bool TankController::HasSkill(const SkillData& skillData) const {
  return GetSkill(skillData.UniqueId()) != nullptr;
}

void TankController::AddSkill(const Def<SkillData>& skillData) {
  if (!skillData) return;
  // A live skill with this id ends the call, a disposed one makes room. It must be gone at once,
  // or GetSkill would return it again and the loop would not end.
  while (SkillControllerBase* held = GetSkill(skillData->UniqueId())) {
    if (!held->IsDisposed()) return;
    held->Object().DestroyNow();
  }
  InstantiateSkill(skillData);
}

void TankController::AddSkill(const std::vector<Def<SkillData>>& skills) {
  for (const Def<SkillData>& skill : skills) {
    if (skill && !skill->IsDroneSkill()) AddSkill(skill);
  }
}

void TankController::InstantiateSkill(const Def<SkillData>& skillData) {
  ::InstantiateSkill(skillData, *this, Object());
}

void TankController::ClearSkill(SkillClassify classify) {
  const auto skills = Hold(CurrentSkills());
  for (const auto& skill : skills) {
    if (skill) skill->Dispose();
  }
  // An object may carry several skills, so the check passes over those destroyed along with an
  // earlier one.
  for (const auto& skill : skills) {
    if (skill && skill->Classify() == classify) skill->Object().DestroyNow();
  }
}

void TankController::RenewTechSkills() {
  // This disposes skills of every class, so the full list is added again, not just the tech
  // skills.
  ClearSkill(SkillClassify::Tech);
  AddSkill(GetAllSkillDatas());
}

std::vector<Def<SkillData>> TankController::GetAllSkillDatas() const {
  std::vector<Def<SkillData>> skills = _profile->CommanderSkills();
  skills.push_back(_profile->EquippedTechSkill());
  if (const auto& drone = _tank->EquippedDrone()) skills.push_back(drone->Data()->DroneSkill());
  if (_subWeaponUnlocked) skills.push_back(_tank->Data()->AccessoryWeaponSkill());
  // Nulls go first, because the sort reads each priority through the pointer. Priorities 0, 2, 1
  // become 2, 1, 0, and equal ones keep the order above.
  std::erase(skills, nullptr);
  std::ranges::stable_sort(skills, std::greater(), &SkillData::HitInterceptorPriority);
  return skills;
}

void TankController::InitAmmoSkills() {
  if (!_profile) return;
  for (const Ammo& ammo : Catalogue::Current().ammo) {
    if (ammo->Skill()) InstantiateSkill(ammo->Skill());
  }
}

void TankController::ApplyCloak(bool isEnemy) {
  if (!IsServer())
    TankVisual().SetCloakCharge(IsAntiRadar && !InCloak ? _antiRaderCharge : _defaultCharge);
  TankVisual().ApplyCloak(isEnemy);
  _cloakSkills = Hold(CurrentSkills());
  std::erase_if(_cloakSkills, [](const auto& skill) { return skill->WokingInCloak(); });
  // With anti-radar alone InCloak is false, and the gathered skills stay on.
  SwitchCloakSkills(!InCloak);
  if (DroneVisual && InCloak) DroneVisual->ApplyCloak();
}

// If only one of cloak and anti-radar ends, the tank keeps the look of the other.
void TankController::RemoveCloak() {
  if (DroneVisual && !InCloak) DroneVisual->RemoveCloak();
  SwitchCloakSkills(true);
  if (IsAntiRadar || InCloak)
    ApplyCloak(true);
  else
    TankVisual().RemoveCloak();
}

void TankController::SwitchCloakSkills(bool on) {
  for (const auto& skill : _cloakSkills) {
    if (skill) skill->SetActive(on);
  }
}

void TankController::TrySpawnCurrentDrone(bool respawn) {
  if (respawn)
    SpawnCurrentDrone();
  else
    Start(SpawnCurrentDroneTask());
}

Routine TankController::SpawnCurrentDroneTask() {
  while (TankSession::Current().StopRegisteringInputs()) co_await NextFrame{};
  SpawnCurrentDrone();
}

void TankController::SpawnCurrentDrone() {
  if (const auto& drone = _tank->EquippedDrone())
    TankSession::Current().ActivateDrone(*this, drone->Data());
}
