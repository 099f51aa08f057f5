// The names that bots go by.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "core/definitions/definition_asset.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/math/random.h"

// Tells whether a name is taken. Such a name is skipped if the list has another one, without a
// further random draw.
using IsNameTaken = std::function<bool(std::string_view)>;

class NameDatabase final : public DefinitionAsset {
 public:
  // With a probability of `npcNameChance`, this is the name of a player who has not chosen one:
  // "Player4711".
  std::string GetName(float npcNameChance, Random& random, const IsNameTaken& taken = {}) const;
  const std::string& GetNameNoNPC(Random& random, const IsNameTaken& taken = {}) const;
  void Check(ContentCheck& check) const override;

 private:
  std::vector<std::string> _names;
  FIELDS(_names)
};

// For the bots that also show a clan and a flag.
class EnhancedBotNamesDatabase final : public DefinitionAsset {
 public:
  struct Entry {
    // Keeps the first 15 of its ASCII letters, digits and spaces.
    void SetName(std::string name);
    void SetClanName(std::string clanName) { ClanName = std::move(clanName); }
    // Raises an error for an id that no flag has.
    void SetFlagId(::UniqueId id);

    std::string Name, ClanName;
    Def<FlagData> Flag;
    FIELDS(Name, ClanName, Flag)
  };

  const Entry& GetEntry(Random& random, const IsNameTaken& taken = {}) const;
  void Check(ContentCheck& check) const override;

 private:
  std::vector<Entry> _names;
  FIELDS(_names)
};
