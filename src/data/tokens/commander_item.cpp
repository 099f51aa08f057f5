/*
 * Sets the player's star and level against the lists in the definition, and wraps single steps for
 * the store. The `FindLevel` functions return pointers into the definition's lists, and the
 * `Upgrade` functions turn such a pointer into a shared object, passing null through, so a failed
 * search needs no test in between.
 */
#include "data/tokens/commander_item.h"

int CommanderItem::GetCurrentLevel() const {
  // The first level of the first star also gives 0, so test `Result` to tell the two apart.
  if (!_result) return 0;
  const auto& stars = Data()->StarList();
  int total = 0;
  // Finished stars add their whole span, the current one its level. With spans of 4 and 3, star 2
  // at level 1 gives 4 + 1 = 5. The bound keeps a star beyond the list from reading past its end.
  for (int i = 0; i < std::min(_result->star, stars.Count()); ++i)
    total += i + 1 == _result->star ? _result->level : stars[i].Span();
  return total;
}

bool CommanderItem::IsFullLevel() const {
  const auto isHigher = [this](const CommanderStep& star) { return star.Level() > _result->star; };
  // `_result` must be tested first, as the lambda and the search both dereference it. A commander
  // is full when no star is higher and its own star has no next level.
  return _result && std::ranges::none_of(Data()->StarList(), isHigher) &&
         !FindLevel(_result->star, _result->level + 1);
}

std::vector<Def<SkillData>> CommanderItem::GetUnlockedSkills(int star) const {
  std::vector<Def<SkillData>> skills;
  // Compares with the star passed in, not the player's, so it can also preview a star not yet
  // reached.
  for (const auto& [skill, unlockStar] : Data()->AllSkillData()) {
    if (unlockStar <= star) skills.push_back(skill);
  }
  return skills;
}

std::shared_ptr<BuyableStarUpgrade> CommanderItem::GetBuyableStarUpgrade(int level) {
  const auto& stars = Data()->StarList();
  const auto found = std::ranges::find(stars, level, &CommanderStep::Level);
  return found == stars.end() ? nullptr : Upgrade(&*found);
}

const CommanderLevelData* CommanderItem::FindLevel(int starLevel, int level) const {
  for (const CommanderQualityData& star : Data()->StarList()) {
    // Matches the star's number, not its position.
    if (star.Level() != starLevel) continue;
    const auto found = std::ranges::find(star.LevelList(), level, &CommanderStep::Level);
    if (found != star.LevelList().end()) return &*found;
  }
  return nullptr;
}

const CommanderLevelData* CommanderItem::FindLevel(::UniqueId id) const {
  for (const CommanderQualityData& star : Data()->StarList()) {
    if (const CommanderLevelData* level = star.LevelList().Find(id)) return level;
  }
  return nullptr;
}

std::shared_ptr<BuyableLevelUpgrade> CommanderItem::Upgrade(const CommanderLevelData* level) {
  // `shared_from_this` needs an item already owned by a `shared_ptr`; on one made any other way it
  // throws.
  return level ? std::make_shared<BuyableLevelUpgrade>(
                     std::static_pointer_cast<CommanderItem>(shared_from_this()), *level)
               : nullptr;
}

std::shared_ptr<BuyableStarUpgrade> CommanderItem::Upgrade(const CommanderQualityData* star) {
  return star ? std::make_shared<BuyableStarUpgrade>(
                    std::static_pointer_cast<CommanderItem>(shared_from_this()), *star)
              : nullptr;
}
