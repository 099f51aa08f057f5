/*
 * Formats changes as short texts for people to read, each starting with the class name. Durations
 * are written by `TimeSpan::ToString`, and the `ToString` methods are not virtual, so they need
 * the concrete class and not an interface.
 */
#include "data/changes.h"

std::string CurrencyChange::ToString() const {
  return fmt::format("CurrencyChange [SoftCurrency={}, HardCurrency={}, TankShredCurrency={}]",
                     _softCurrency, _hardCurrency, _tankShredCurrency);
}

std::string EnergyChange::ToString() const {
  return fmt::format("EnergyChange [MaxOut={}, Energy={}]", _maxOut, _energy);
}

std::string VipChange::ToString() const {
  return fmt::format("VipChange [Duration={}]", _duration.ToString());
}

std::string FreeEnergyChange::ToString() const {
  return fmt::format("FreeEnergyChange [Duration={}]", _duration.ToString());
}

std::string NicknameChange::ToString() const {
  return fmt::format("NicknameChange [Amount={}]", _amount);
}
