#pragma once

// The names of the enumerators are parts of stored keys and of analytics. The server knows them
// with a small first letter. The compiler names each `switch` that a new one must join.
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
