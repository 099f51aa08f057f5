// How much a shot hurts, as functions of plain values. Every product is a float, in the order
// written here, and rounded up: client and server must come to the same number.
#pragma once

#include "battle/tank/hit.h"

TankArea HitArea(float hullRotation, Vector3 hitNormal);
// The attacker's factor on that side; 1 for `None`.
float AreaDamageMultiplier(const TankAttributes& attacker, TankArea area);
// The attacker's factor against a target with this share of its energy.
float EnergyDamageMultiplier(const TankAttributes& attacker, float energyRatio);
// `attacker` includes the shell's change.
int ShellDamage(const TankAttributes& attacker, const TankAttributes& target, TankArea area,
                float energyRatio);
int DamageThroughArmor(int damage, float armor, float penetration);
// Draws from `BattleRandom`. A dodge of 1 acts as 2 %, and one of 99 always.
bool Dodges(int dodge);
