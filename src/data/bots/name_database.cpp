#include "data/bots/name_database.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"

REGISTER_DEFINITION(NameDatabase);
REGISTER_DEFINITION(EnhancedBotNamesDatabase);

namespace {

const auto& AnyOf(const auto& names, Random& random) {
  return names.at(random.Range(0, static_cast<int>(names.size())));
}

bool IsPlainName(std::string_view name) {
  constexpr std::string_view kAllowed =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 ";
  return name.size() <= 15 && name.find_first_not_of(kAllowed) == name.npos;
}

}  // namespace

std::string NameDatabase::GetName(float npcNameChance, Random& random) const {
  if (random.Value() < npcNameChance) return fmt::format("Player{}", random.Range(0, 10000));
  return GetNameNoNPC(random);
}

const std::string& NameDatabase::GetNameNoNPC(Random& random) const {
  return AnyOf(_names, random);
}

void NameDatabase::Check(ContentCheck& check) const { check.Required("_names", !_names.empty()); }

const EnhancedBotNamesDatabase::Entry& EnhancedBotNamesDatabase::GetEntry(Random& random) const {
  return AnyOf(_names, random);
}

void EnhancedBotNamesDatabase::Check(ContentCheck& check) const {
  check.Required("_names", !_names.empty());
  check.Each("_names", _names, [&](const Entry& entry) {
    check.Expect(IsPlainName(entry.Name), "Name", "must be at most 15 letters, digits and blanks");
  });
}
