/*
 * Joins a commander's definition with the player's progress, and presents its levels and stars as
 * things to buy. A caller asks the item for an upgrade by number or by id and gets a new object
 * that shares ownership of the item and refers to the step in the definition. The price therefore
 * comes from the step, the identity from the commander.
 */
#pragma once

#include <optional>

#include "data/tokens/commander_data.h"
#include "metagame/records/user/commanders.h"

// Declared ahead because the item returns pointers to these classes, while they in turn need the
// item.
class BuyableLevelUpgrade;
class BuyableStarUpgrade;

// `CommanderData::Item`: a commander with the player's progress.
class CommanderItem final : public TokenItem {
 public:
  using Progress = HandlerResponses::Metagame::CommanderRoleResult;
  using BuyableLevelUpgrade = ::BuyableLevelUpgrade;
  using BuyableStarUpgrade = ::BuyableStarUpgrade;

  explicit CommanderItem(Def<CommanderData> data) : TokenItem(data) {}

  Def<CommanderData> Data() const { return DataAs<CommanderData>(); }
  // None until the profile sets it.
  const std::optional<Progress>& Result() const { return _result; }
  // Replaces the progress as a whole; an empty value clears it.
  void SetResult(std::optional<Progress> result) { _result = std::move(result); }

  // Over all stars.
  int GetCurrentLevel() const;
  // False while there is no progress.
  bool IsFullLevel() const;
  std::vector<Def<SkillData>> GetUnlockedSkills(int star) const;

  // Null when there is no such level or star.
  std::shared_ptr<BuyableLevelUpgrade> GetBuyableLevelUpgrade(int starLevel, int level) {
    return Upgrade(FindLevel(starLevel, level));
  }
  // Searches the levels of all stars, so the caller need not know the star.
  std::shared_ptr<BuyableLevelUpgrade> GetBuyableLevelUpgrade(::UniqueId id) {
    return Upgrade(FindLevel(id));
  }
  std::shared_ptr<BuyableStarUpgrade> GetBuyableStarUpgrade(int level);
  std::shared_ptr<BuyableStarUpgrade> GetBuyableStarUpgrade(::UniqueId id) {
    return Upgrade(Data()->StarList().Find(id));
  }
  // Answers without creating an upgrade object.
  bool ContainsLevelUpgrade(::UniqueId id) const { return FindLevel(id) != nullptr; }
  bool ContainsStarUpgrade(::UniqueId id) const { return Data()->StarList().Contains(id); }

 private:
  // The pointers lead into the definition's lists and must not be kept across a change to them.
  const CommanderLevelData* FindLevel(int starLevel, int level) const;
  const CommanderLevelData* FindLevel(::UniqueId id) const;
  std::shared_ptr<BuyableLevelUpgrade> Upgrade(const CommanderLevelData* level);
  std::shared_ptr<BuyableStarUpgrade> Upgrade(const CommanderQualityData* star);

  std::optional<Progress> _result;
};

// A level or a star, as the store sells it.
class BuyableCommanderUpgrade : public IBuyable, public IClaimable, public IUniquelyIdentified {
 public:
  // Keeps a reference to `step`, so never pass a temporary.
  BuyableCommanderUpgrade(std::shared_ptr<CommanderItem> commander, const CommanderStep& step)
      : _commander(std::move(commander)), _step(step) {}

  const std::shared_ptr<CommanderItem>& Commander() const { return _commander; }
  const CommanderStep& Step() const { return _step; }
  // The commander's, not the step's.
  ::UniqueId UniqueId() const override { return _commander->UniqueId(); }
  // Read from the step at each call, so a price overridden after this object was made still shows.
  BuyableInfo BaseStoreInfo() const override { return _step.BaseStoreInfo(); }
  bool CanUpgrade() const { return true; }

 protected:
  std::shared_ptr<CommanderItem> _commander;
  // Belongs to the definition's list, which must stay in place while this object lives. Being a
  // reference, it also rules out assignment.
  const CommanderStep& _step;
};

class BuyableLevelUpgrade final : public BuyableCommanderUpgrade {
 public:
  BuyableLevelUpgrade(std::shared_ptr<CommanderItem> commander, const CommanderLevelData& level)
      : BuyableCommanderUpgrade(std::move(commander), level) {}
  const CommanderLevelData& LevelData() const {
    // The cast holds because the constructor accepts nothing but a `CommanderLevelData`.
    return static_cast<const CommanderLevelData&>(_step);
  }
};

class BuyableStarUpgrade final : public BuyableCommanderUpgrade {
 public:
  BuyableStarUpgrade(std::shared_ptr<CommanderItem> commander, const CommanderQualityData& star)
      : BuyableCommanderUpgrade(std::move(commander), star) {}
  const CommanderQualityData& Star() const {
    // Valid for the same reason: the constructor takes only a star.
    return static_cast<const CommanderQualityData&>(_step);
  }
};
