#pragma once

// The names of the enumerators are parts of stored keys and of analytics.
enum class Currency : int {
  Unknown,
  Soft,
  Hard,
  Iap,
  FreeIap,
  TechPoints,
  GlobalTechPoints,  // Shown and counted, but nothing is priced in it.
  TankShred,
  HardTankShred,  // Hard currency and tank shreds together.
  PointCurrency,
  Token,
};
