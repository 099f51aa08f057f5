// The bundles that players buy for a season of the bounty war. Each season makes copies of the
// shipped suits, and sets their contents as overrides.
#pragma once

#include "data/identified_definition.h"
#include "data/overridable.h"
#include "platform/localization/localization_key.h"

// The suits hold these through Def, so the names are enough here; the source file includes the
// full customs and rank data because it reads them.
class AmmoData;
class DronePowerUpData;
class PowerUpCardData;
class TankCustomsData;
class TechTreeNodeTypeData;

// The common base, with nothing but a title of its own. The title is protected rather than private
// because the decorate suit formats it with the name of a custom.
class BountyWarSuitData : public IdentifiedDefinition, public ITitled, public IOverridable {
 public:
  std::string Title() const override { return _title.GetLocalized(); }
  // Only the name, the title and the id.
  void CopyTo(BountyWarSuitData& target) const;

 protected:
  LocalizationKey _title;
  FIELDS_AND(IdentifiedDefinition, _title)
};

// Adds a price and the rank that opens the suit. The tech suit derives from the plain base instead
// and has neither.
class BountyWarPricedSuitData : public BountyWarSuitData {
 public:
  int Price() const { return _price; }
  void SetPrice(int value) { _price.Override(value); }
  // Empty means that no rank is needed.
  const Def<RankData>& UnlockedRank() const { return _unlockedRank; }
  void SetUnlockedRank(Def<RankData> value) { _unlockedRank.Override(std::move(value)); }
  // Asks the current DefinitionHost for the player's rank at each call, so the answer can change
  // while the suit stays the same.
  bool Unlocked() const;

 private:
  Overridable<int> _price;
  Overridable<Def<RankData>> _unlockedRank;
  // Names the direct base, whose own list brings in the title. Naming IdentifiedDefinition here
  // would drop the title from the mapping.
  FIELDS_AND(BountyWarSuitData, _price, _unlockedRank)
};

class BountyWarPowerUpCardSuitData final : public BountyWarPricedSuitData {
 public:
  struct Data {
    Def<PowerUpCardData> Card;
    int Amount = 0, DurationHours = 0;
    FIELDS(Card, Amount, DurationHours)
  };

  const std::vector<Data>& PowerUpCards() const { return _powerUpCards; }
  // The list is handed over whole, as the getter gives no way to change a single entry. An
  // optional lets the caller tell no list from an empty one.
  void SetPowerUpCards(std::optional<std::vector<Data>> value) {
    _powerUpCards.Override(std::move(value));
  }
  const std::string& ViewType() const { return _viewType; }
  void SetViewType(std::string value) { _viewType.Override(std::move(value)); }

 private:
  Overridable<std::vector<Data>> _powerUpCards;
  // SetViewType takes a plain string, so an empty one is the only way to pass no value; the
  // wrapper is the UnlessEmpty kind.
  OverridableUnlessEmpty<std::string> _viewType;
  FIELDS_AND(BountyWarPricedSuitData, _powerUpCards, _viewType)
};

class BountyWarAmmoSuitData final : public BountyWarPricedSuitData {
 public:
  struct Data {
    Def<AmmoData> Ammo;
    // Ammo entries carry a limit beside the amount, which the entries of the other suits do not.
    int Amount = 0, DurationHours = 0, Limit = 0;
    FIELDS(Ammo, Amount, DurationHours, Limit)
  };

  const std::vector<Data>& Ammos() const { return _ammos; }
  void SetAmmos(std::optional<std::vector<Data>> value) { _ammos.Override(std::move(value)); }

 private:
  Overridable<std::vector<Data>> _ammos;
  FIELDS_AND(BountyWarPricedSuitData, _ammos)
};

class BountyWarDecorateSuitData final : public BountyWarPricedSuitData {
 public:
  struct Data {
    Def<TankCustomsData> Custom;
    int Amount = 0, DurationHours = 0;
    FIELDS(Custom, Amount, DurationHours)
  };

  // Names its pattern, or else its first custom.
  std::string Title() const override;
  const std::vector<Data>& Customs() const { return _customs; }
  // The title is worked out from this list, so a new list can also rename the suit.
  void SetCustoms(std::optional<std::vector<Data>> value) { _customs.Override(std::move(value)); }

 private:
  Overridable<std::vector<Data>> _customs;
  FIELDS_AND(BountyWarPricedSuitData, _customs)
};

class BountyWarDroneSuitData final : public BountyWarPricedSuitData {
 public:
  struct Data {
    Def<DronePowerUpData> Drone;
    int Amount = 0, DurationHours = 0;
    FIELDS(Drone, Amount, DurationHours)
  };

  const std::vector<Data>& Drones() const { return _drones; }
  void SetDrones(std::optional<std::vector<Data>> value) { _drones.Override(std::move(value)); }

 private:
  Overridable<std::vector<Data>> _drones;
  FIELDS_AND(BountyWarPricedSuitData, _drones)
};

// Lists bare node types, without amount or duration. It is not a priced suit, so code that handles
// suits through BountyWarPricedSuitData does not reach it.
class BountyWarTechSuitData final : public BountyWarSuitData {
 public:
  const std::vector<Def<TechTreeNodeTypeData>>& Nodes() const { return _nodes; }
  void SetNodes(std::optional<std::vector<Def<TechTreeNodeTypeData>>> value) {
    _nodes.Override(std::move(value));
  }

 private:
  Overridable<std::vector<Def<TechTreeNodeTypeData>>> _nodes;
  FIELDS_AND(BountyWarSuitData, _nodes)
};
