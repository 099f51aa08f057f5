/*
 * Looks up the icon field for a currency and returns a reference to it, which is valid only as
 * long as this object.
 */
#include "ui/widgets/pictures/currency_thumbs.h"

const Asset<Sprite>& CurrencyThumbs::GetSprite(Currency currency) const {
  switch (currency) {
    case Currency::Soft:
      return _soft;
    case Currency::Hard:
      return _hard;
    case Currency::TechPoints:
      return _techPoints;
    case Currency::GlobalTechPoints:
      return _globalTechPoints;
    case Currency::TankShred:
      return _tankShred;
    case Currency::PointCurrency:
      return _point;
    // With no `default`, a compiler that checks switches over enums can point out a currency added
    // later.
    case Currency::Unknown:
    case Currency::Iap:
    case Currency::FreeIap:
    case Currency::HardTankShred:
    case Currency::Token:
      break;
  }
  throw ArgumentError("[GetSprite] Unkown type", "currency");
}
