/*
 * Names the continents, checks flag definitions and picks flags out of a list by continent or by
 * country code. Lookups by code depend on the stored codes being in upper case, which the content
 * check demands. Lists for a continent are sorted by the rules of the current language through
 * ICU, so their order can change with the language.
 */
#include "data/progress/flag_data.h"

#include <unicode/coll.h>

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/content_check.h"
#include "engine/base/strings.h"
#include "platform/localization/localization_manager.h"

REGISTER_DEFINITION(FlagData);

std::string FlagData::ContinentName(Continent continent) {
  const Catalogue::ContinentsNames& names = Catalogue::Current().continents;
  switch (continent) {
    case Continent::Europe:
      return names.Europe.GetLocalized();
    case Continent::AfricaMiddleEastAndIndia:
      return names.AfricaMiddleEastIndia.GetLocalized();
    case Continent::LatinAmericaAndTheCaribbean:
      return names.LatinAmericaCaribbean.GetLocalized();
    case Continent::AsiaPacific:
      return names.AsiaPacific.GetLocalized();
    case Continent::UnitedStatesCanadaAndPuertoRico:
      return names.UnitedStatesCanadaPuertoRico.GetLocalized();
    case Continent::Other:
      return names.Other.GetLocalized();
  }
  // Reached only by a value outside the enum. As the switch has no default, a compiler can warn
  // when a new continent lacks a case.
  return "";
}

void FlagData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_countryName", _countryName);
  // `Get` puts only the searched code into upper case, so a flag stored as "de" would not be found
  // by "de" or "DE".
  check.Expect(_countryCode == ToUpper(_countryCode), "_countryCode", "must be in upper case");
}

std::vector<Def<FlagData>> FlagDataExtensions::OfContinent(const DefinitionList<FlagData>& flags,
                                                           FlagData::Continent continent) {
  // A copy, so that erasing and sorting leave the caller's list alone.
  std::vector<Def<FlagData>> chosen = flags.Items();
  std::erase_if(chosen,
                [&](const Def<FlagData>& flag) { return flag->FlagContinent() != continent; });

  UErrorCode status = U_ZERO_ERROR;
  const icu::Locale locale(ZRV::Modules::LocalizationManager::CurrentLanguage().c_str());
  const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(locale, status));
  const auto before = [&](const std::string& a, const std::string& b) {
    // Without a collator, names compare by their bytes, which puts "Österreich" after "Zypern"
    // because the first byte of "Ö" is above "Z".
    return collator ? collator->compareUTF8(a, b, status) == UCOL_LESS : a < b;
  };
  // A stable sort keeps flags whose names compare equal in the order of the list.
  std::ranges::stable_sort(chosen, before, &FlagData::Name);
  return chosen;
}

Def<FlagData> FlagDataExtensions::Get(const DefinitionList<FlagData>& flags,
                                      std::string_view countryCode) {
  const auto found = std::ranges::find(flags, ToUpper(countryCode), &FlagData::Code);
  return found == flags.end() ? nullptr : *found;
}
