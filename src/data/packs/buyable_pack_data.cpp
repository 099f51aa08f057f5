/*
 * Builds a pack's contents and its display text from the pack's factories. `NewClaimables` asks
 * the factories in turn and joins their claimables into one list, skipping null entries. `Title`
 * puts the factories' own titles on separate lines, and the item's `ToString` lists what the item
 * holds.
 */
#include "data/packs/buyable_pack_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/packs/change_factories.h"
#include "engine/base/strings.h"

REGISTER_DEFINITION(BuyablePackData);

namespace {

std::string TextOf(const IClaimable& claimable) {
  if (const auto* item = dynamic_cast<const DataItem*>(&claimable)) return item->ToString();
  if (const auto* change = dynamic_cast<const ChangeItem*>(&claimable)) return change->ToString();
  // The type name is the fallback for a claimable that is neither kind of item.
  return TypeName(typeid(claimable));
}

}  // namespace

std::shared_ptr<BuyablePackItem> BuyablePackData::CreateItem() {
  return std::make_shared<BuyablePackItem>(this);
}

std::string BuyablePackData::Title() const {
  std::string lines;
  for (const auto& factory : _claimablesFactories.Authored()) {
    // A null factory, or one that isn't titled, gives null here and so an empty title.
    const auto* titled = dynamic_cast<const ITitled*>(factory.get());
    const std::string title = titled ? titled->Title() : "";
    // Blank titles add no line, so "A", " " and "B" give two lines. The trimming is for the test
    // alone; the title is appended as it is.
    if (!Trim(title).empty()) lines += (lines.empty() ? "" : "\n") + title;
  }
  return lines;
}

std::string BuyablePackData::OriginalTitleWithParams(
    const std::vector<std::string>& parameters) const {
  return ToUpper(_title.GetLocalized(parameters));
}

ClaimableList BuyablePackData::NewClaimables() const {
  ClaimableList claimables;
  for (const auto& factory : ClaimablesFactories()) {
    if (factory) std::ranges::move(factory->GetClaimables(), std::back_inserter(claimables));
  }
  return claimables;
}

void BuyablePackData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Record("_storeInfo", BaseStoreInfo());
}

std::string BuyablePackItem::ToString() const {
  std::string contents;
  for (const auto& claimable : _claimables)
    contents += (contents.empty() ? "" : ", ") + TextOf(*claimable);
  return fmt::format("{} ({}) [{}]", Name(), TypeName(typeid(*this)), contents);
}
