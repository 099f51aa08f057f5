/*
 * Gives the plain token its item, its reset date and its checks, which derived kinds extend.
 */
#include "data/tokens/token_data.h"

#include "core/definitions/definition_class.h"
#include "core/types/time_records.h"
#include "data/content_check.h"
#include "data/definition_host.h"

REGISTER_DEFINITION(TokenData);

// Kinds with an item class of their own override this.
std::shared_ptr<TokenItem> TokenData::CreateItem() { return std::make_shared<TokenItem>(this); }

std::shared_ptr<TokenItem> TokenData::GetItem() {
  return DataItemExtensions::FirstOrCreate(DefinitionHost::Current().Items(), Def<TokenData>(this));
}

DateTime TokenData::ResetTime() const {
  // Text that cannot be parsed gives an unset date, not an error.
  return Utils::ParseOfferDate(ResetTimestr()).value_or(DateTime());
}

void TokenData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_conversionRates", ConversionRates(), 1);
  check.AtLeast("_limit", Limit(), 0);
  // An empty text is allowed and means no reset; only a text that fails to parse is reported.
  check.Expect(ResetTimestr().empty() || ResetTime().IsSet(), "_resetTime", "is no date");
}
