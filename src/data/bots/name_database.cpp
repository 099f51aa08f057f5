/*
 * Chooses names for bots from lists, or builds a numbered one. Both databases share one way of
 * drawing, which makes a single random draw and then walks on from there past taken names. The
 * setters of an entry bring names and flags from outside into the form that the rest expects.
 */
#include "data/bots/name_database.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/content_check.h"

REGISTER_DEFINITION(NameDatabase);
REGISTER_DEFINITION(EnhancedBotNamesDatabase);

namespace {

// Draws one of `count` names. If that is taken, the next free name is used. Returns the index.
int DrawFree(size_t count, Random& random, const IsNameTaken& taken, auto nameAt) {
  const int size = static_cast<int>(count), drawn = random.Range(0, size);
  // The search wraps around: with 5 names and a draw of 3, it tries 3, 4, 0, 1, 2. If all are
  // taken, the drawn one is returned after all, so a name can occur twice. Without a predicate the
  // draw stands.
  for (int step = 0; taken && step < size; ++step) {
    if (const int index = (drawn + step) % size; !taken(nameAt(index))) return index;
  }
  return drawn;
}

std::string NpcName(int number) { return fmt::format("Player{}", number); }

bool IsPlainName(std::string_view name) {
  constexpr std::string_view kAllowed =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 ";
  return name.size() <= 15 && name.find_first_not_of(kAllowed) == name.npos;
}

}  // namespace

std::string NameDatabase::GetName(float npcNameChance, Random& random,
                                  const IsNameTaken& taken) const {
  // The numbers run from 0 to 9999. The name is built from the index, so no list of them is
  // stored.
  if (random.Value() < npcNameChance) return NpcName(DrawFree(10000, random, taken, NpcName));
  return GetNameNoNPC(random, taken);
}

const std::string& NameDatabase::GetNameNoNPC(Random& random, const IsNameTaken& taken) const {
  return _names.at(DrawFree(_names.size(), random, taken, [this](int i) { return _names[i]; }));
}

void NameDatabase::Check(ContentCheck& check) const { check.Required("_names", !_names.empty()); }

const EnhancedBotNamesDatabase::Entry& EnhancedBotNamesDatabase::GetEntry(
    Random& random, const IsNameTaken& taken) const {
  return _names.at(
      DrawFree(_names.size(), random, taken, [this](int i) { return _names[i].Name; }));
}

void EnhancedBotNamesDatabase::Check(ContentCheck& check) const {
  check.Required("_names", !_names.empty());
  check.Each("_names", _names, [&](const Entry& entry) {
    check.Expect(IsPlainName(entry.Name), "Name", "must be at most 15 letters, digits and blanks");
  });
}

void EnhancedBotNamesDatabase::Entry::SetName(std::string name) {
  constexpr size_t kLongestName = 15;
  // Filtering comes before cutting, so dropped characters don't use up the 15 places:
  // "Night_Hawk-2000XL" becomes "NightHawk2000XL". The classic locale limits letters to ASCII.
  std::erase_if(name, [](char c) { return c != ' ' && !std::isalnum(c, std::locale::classic()); });
  Name = name.substr(0, kLongestName);
}

void EnhancedBotNamesDatabase::Entry::SetFlagId(::UniqueId id) {
  Def<FlagData> flag = Catalogue::Current().flags.Get(id);
  // Thrown before the assignment, so an entry keeps its earlier flag when the id is unknown.
  if (!flag) throw Error("Invalid flag id");
  Flag = std::move(flag);
}
