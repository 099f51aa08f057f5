// Grants to the player's profile that are not items. The profile tests a change against each of the
// interfaces, and applies all that it has; `User::LocalProfile` aliases the names.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "engine/time/time_span.h"

// The virtual destructor lets a `shared_ptr` to this base hold any change, and makes
// `dynamic_cast` to the interfaces possible. They inherit it virtually, so a class with several of
// them still has a single base and converts to it without ambiguity.
struct IProfileChange {
  virtual ~IProfileChange() = default;
};
using ProfileChanges = std::vector<std::shared_ptr<IProfileChange>>;

// For things that yield changes but are not changes themselves.
struct IRewards {
  virtual ~IRewards() = default;
  // Returned by value, so the caller may alter its list, while the changes in it are shared
  // pointers.
  virtual ProfileChanges Rewards() const = 0;
};

// Each amount may be negative.
struct ICurrencyChange : virtual IProfileChange {
  virtual int SoftCurrency() const = 0;
  virtual int HardCurrency() const = 0;
  virtual int TankShredCurrency() const = 0;
  virtual int PointCurrency() const = 0;
};

struct IEnergyChange : virtual IProfileChange {
  // If true, the energy is filled up before `Energy` is added.
  virtual bool MaxOut() const = 0;
  virtual int Energy() const = 0;
};

struct ITechPointsChange : virtual IProfileChange {
  virtual int TechPoints() const = 0;
};

struct IVipChange : virtual IProfileChange {
  // `IFreeEnergyChange` has a method of the same signature. A class that implements both with one
  // override gives both the same duration.
  virtual TimeSpan Duration() const = 0;
};

struct IVipPointsChange : virtual IProfileChange {
  virtual int VipPoints() const = 0;
};

struct IFreeEnergyChange : virtual IProfileChange {
  virtual TimeSpan Duration() const = 0;
};

// Only the type carries meaning here: the amount is a method of `NicknameChange` and cannot be
// read through this interface.
struct INicknameChange : virtual IProfileChange {};

struct IScoreChange : virtual IProfileChange {
  virtual int Score() const = 0;
};

class CurrencyChange : public ICurrencyChange {
 public:
  // The order of the arguments matters, as all are plain ints: `CurrencyChange(0, 5)` grants 5
  // hard currency and nothing else. `explicit` keeps a bare number from becoming a change.
  explicit CurrencyChange(int soft = 0, int hard = 0, int tankShred = 0, int points = 0)
      : _softCurrency(soft),
        _hardCurrency(hard),
        _tankShredCurrency(tankShred),
        _pointCurrency(points) {}

  int SoftCurrency() const override { return _softCurrency; }
  int HardCurrency() const override { return _hardCurrency; }
  int TankShredCurrency() const override { return _tankShredCurrency; }
  int PointCurrency() const override { return _pointCurrency; }
  std::string ToString() const;

 private:
  int _softCurrency, _hardCurrency, _tankShredCurrency, _pointCurrency;
  FIELDS(_softCurrency, _hardCurrency, _tankShredCurrency, _pointCurrency)
};

class EnergyChange : public IEnergyChange {
 public:
  // `EnergyChange(true, 5)` asks for a fill-up and then 5 more; `EnergyChange(false, 5)` only adds
  // 5.
  explicit EnergyChange(bool maxOut = false, int energy = 0) : _maxOut(maxOut), _energy(energy) {}

  bool MaxOut() const override { return _maxOut; }
  int Energy() const override { return _energy; }
  std::string ToString() const;

 private:
  bool _maxOut;
  int _energy;
  // The fields are listed by member name, so renaming a member also renames its field.
  FIELDS(_maxOut, _energy)
};

class TechPointsChange : public ITechPointsChange {
 public:
  // The default lets a blank change be made first and its field be filled afterwards.
  explicit TechPointsChange(int techPoints = 0) : _techPoints(techPoints) {}
  int TechPoints() const override { return _techPoints; }

 private:
  int _techPoints;
  FIELDS(_techPoints)
};

class VipChange : public IVipChange {
 public:
  explicit VipChange(TimeSpan duration = {}) : _duration(duration) {}
  TimeSpan Duration() const override { return _duration; }
  std::string ToString() const;

 private:
  TimeSpan _duration;
  FIELDS(_duration)
};

class VipPointsChange : public IVipPointsChange {
 public:
  explicit VipPointsChange(int vipPoints = 0) : _vipPoints(vipPoints) {}
  int VipPoints() const override { return _vipPoints; }

 private:
  int _vipPoints;
  FIELDS(_vipPoints)
};

class FreeEnergyChange : public IFreeEnergyChange {
 public:
  explicit FreeEnergyChange(TimeSpan duration = {}) : _duration(duration) {}
  TimeSpan Duration() const override { return _duration; }
  std::string ToString() const;

 private:
  TimeSpan _duration;
  FIELDS(_duration)
};

class NicknameChange : public INicknameChange {
 public:
  explicit NicknameChange(int amount = 0) : _amount(amount) {}
  // Not part of `INicknameChange`, so callers need the concrete class.
  int Amount() const { return _amount; }
  std::string ToString() const;

 private:
  int _amount;
  FIELDS(_amount)
};

class ScoreChange : public IScoreChange {
 public:
  explicit ScoreChange(int score = 0) : _score(score) {}
  int Score() const override { return _score; }

 private:
  int _score;
  FIELDS(_score)
};
