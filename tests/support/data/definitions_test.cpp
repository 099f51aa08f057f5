/*
 * Turns the definition files of a test into the installed catalogue. Each file's JSON first gets
 * the ids that it leaves out, and only then goes to the loader. Such an id depends on the name
 * alone, so a test finds the id of its own definition again with the same function.
 */
#include "support/data/definitions_test.h"

#include "core/definitions/definition_class.h"
#include "platform/localization/text_table.h"

namespace {

bool HasIdField(std::string_view className) {
  const DefinitionClass* kind = DefinitionClass::Find(className);
  // Only an instance can show by its dynamic type that it carries an id, so one is made and
  // dropped. An unknown kind, or one without `create`, counts as having none.
  return kind && kind->create && dynamic_cast<IdentifiedDefinition*>(kind->create().get());
}

void AddIds(DefinitionFile& file) {
  Expected<Json> entries = Json::Parse(file.text);
  // Text that is no array stays as it is and goes to the loader unchanged.
  if (!entries || !entries->IsArray()) return;
  for (Json& entry : entries->MakeArray()) {
    // An entry's own type goes before the file's name.
    if (entry.Contains("_uniqueId") ||
        !HasIdField(entry.Contains("type") ? entry["type"].AsString() : file.name))
      continue;
    entry.Set("_uniqueId", TestId(entry["name"].AsString()));
  }
  file.text = entries->ToPrettyString();
}

}  // namespace

BuyableInfo FakeDefinitionHost::GetBuyableInfo(const IBuyable& buyable) const {
  BuyableInfo info = buyable.BaseStoreInfo();
  info.SetDiscount(discount);
  return info;
}

UniqueId TestId(std::string_view name) {
  return UniqueId::GenerateName(UniqueId::NamespaceOID, name);
}

void SetTexts(std::initializer_list<std::string> texts) {
  // Without a bracket `find` gives npos, and the whole text becomes its own name.
  for (const std::string& text : texts)
    Service<TextTable>().Set("en", text.substr(0, text.find('(')), text);
}

Catalogue& InstallDefinitions(std::vector<DefinitionFile> files) {
  std::ranges::for_each(files, AddIds);
  LoadedCatalogue loaded = LoadCatalogue(files);
  EXPECT_THAT(loaded.problems, testing::IsEmpty());
  return Catalogue::Install(std::move(loaded.catalogue));
}
