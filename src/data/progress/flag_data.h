#pragma once

#include <vector>

#include "data/definition_list.h"
#include "data/identified_definition.h"

// A country's flag, shown beside a player's name.
class FlagData final : public IdentifiedDefinition {
 public:
  enum class Continent {
    Europe,
    AfricaMiddleEastAndIndia,
    LatinAmericaAndTheCaribbean,
    AsiaPacific,
    UnitedStatesCanadaAndPuertoRico,
    Other
  };

  static std::string ContinentName(Continent continent);

  // The country's, localized.
  std::string Name() const override { return _countryName.GetLocalized(); }
  const std::string& Code() const { return _countryCode; }
  Continent FlagContinent() const { return _continent; }
  const Asset<engine::Sprite>& Sprite() const { return _spritePath; }
  // The flags that the opponents of its players show.
  const std::vector<Def<FlagData>>& Enemys() const { return _enemys; }

  void Check(ContentCheck& check) const override;

 private:
  LocalizationKey _countryName;
  std::string _countryCode;
  Continent _continent = Continent::Europe;
  Asset<engine::Sprite> _spritePath;
  std::vector<Def<FlagData>> _enemys;
  FIELDS_AND(IdentifiedDefinition, _countryName, _countryCode, _continent, _spritePath, _enemys)
};

namespace FlagDataExtensions {

// The continent's flags, sorted by name in the player's language.
std::vector<Def<FlagData>> OfContinent(const DefinitionList<FlagData>& flags,
                                       FlagData::Continent continent);
// The code may be in either case.
Def<FlagData> Get(const DefinitionList<FlagData>& flags, std::string_view countryCode);

}  // namespace FlagDataExtensions
