#pragma once

#include "TDFramework/Damage/DealDamageData.h"

namespace TD {

// An area hit: once at a moment (collision damage), and again and again while it lasts (stay damage).
struct ExplosionData {
  float LifeTime = 1;
  float Range = 1;                  // its radius, and its size
  float StartDealDamageMoment = 0;  // seconds after it begins
  bool DealCollisionDamage = false;
  int Penetration = 0;  // most targets of the collision damage; 0: all
  DealDamageData CollisionDamage;
  float StayInterval = 0;  // 0: no stay damage
  DealDamageData StayDamage;
  DESCRIBED(ExplosionData)
};

}  // namespace TD
