// How much damage a shot does, as functions of plain values. Every product is a float, calculated
// in the order written here and rounded up, so that client and server get the same number.
#pragma once

#include "battle/tank/hit.h"

TankArea HitArea(float hullRotation, Vector3 hitNormal);
// The attacker's damage factor for hits on that side of the target; 1 for `None`.
float AreaDamageMultiplier(const TankAttributes& attacker, TankArea area);
// The attacker's damage factor for a target that has this share of its energy left.
float EnergyDamageMultiplier(const TankAttributes& attacker, float energyRatio);
// `attacker` must include the changes that the shell makes.
int ShellDamage(const TankAttributes& attacker, const TankAttributes& target, TankArea area,
                float energyRatio);
int DamageThroughArmor(int damage, float armor, float penetration);
// Draws from `BattleRandom`. A dodge of 1 counts as 2 %, and one of 99 as 100 %.
bool Dodges(int dodge);
