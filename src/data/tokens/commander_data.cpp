/*
 * Checks the numbering of a commander's stars and levels, creates its item, and answers what can
 * be read from the definition: its skills, the range of its change and whether the player can
 * afford it. The checks matter to the rest, because other code takes a star's position in the list
 * for its number and the first and last entries for the lowest and highest level. Only the
 * activation test looks at the player's inventory.
 */
#include "data/tokens/commander_data.h"

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "data/tokens/commander_item.h"
#include "data/tokens/token_kinds.h"

REGISTER_DEFINITION(CommanderData);

namespace {

// Stops at the first item with this id that is a commander fragment; a token of another kind does
// not count. Gives 0 if there is none.
int FragmentsHeld(UniqueId id) {
  const DefinitionHost& host = DefinitionHost::Current();
  for (const std::shared_ptr<InventoryItem>& item : host.Items()) {
    if (item->UniqueId() == id && item->Definition().As<CommanderFragmentData>())
      return host.Amount(*item);
  }
  return 0;
}

}  // namespace

void CommanderStep::Check(ContentCheck& check) const {
  check.NestedId(_uniqueId);
  check.Record("_storeInfo", BaseStoreInfo());
}

void CommanderQualityData::Check(ContentCheck& check) const {
  CommanderStep::Check(check);
  check.Records("_levelDatas", _levelDatas);
  // The counter lives in the lambda and advances with each entry, so 0, 1, 2 passes, while 0, 2, 3
  // fails at both the second and the third.
  check.Each("_levelDatas", _levelDatas, [&, next = 0](const CommanderStep& level) mutable {
    check.Expect(level.Level() == next++, "_level", "must count up from 0");
  });
}

std::shared_ptr<TokenItem> CommanderData::CreateItem() { return CreateCommanderItem(); }

std::shared_ptr<CommanderItem> CommanderData::CreateCommanderItem() {
  return std::make_shared<CommanderItem>(this);
}

std::vector<CommanderData::CommanderSkillData> CommanderData::AllSkillData() const {
  std::vector<CommanderSkillData> skills;
  for (const CommanderQualityData& star : _stars) {
    // A star may have no skill; it is then left out, so positions in the result are not star
    // numbers.
    if (star.Skill()) skills.push_back({star.Skill(), star.Level()});
  }
  return skills;
}

CommanderAttributesChange CommanderData::MinAttributesChange() const {
  // Looks for the lowest number, not the first entry. The test for the end must come before `star`
  // is dereferenced, and without stars or levels the change is neutral.
  const auto star = std::ranges::min_element(_stars, {}, &CommanderStep::Level);
  return star == _stars.end() || star->LevelList().empty()
             ? AttributesChange::One
             : star->LevelList().Items().front().AttributesChange();
}

CommanderAttributesChange CommanderData::MaxAttributesChange() const {
  const auto star = std::ranges::max_element(_stars, {}, &CommanderStep::Level);
  // Here the last entry counts as the highest level, which holds while levels are listed in rising
  // order.
  return star == _stars.end() || star->LevelList().empty()
             ? AttributesChange::One
             : star->LevelList().Items().back().AttributesChange();
}

bool CommanderData::CanActivation() const {
  // Also guards the access to the first star below.
  if (!_enable || _stars.empty()) return false;
  const auto& cost = _stars[0].BaseStoreInfo().TokenCost();
  if (!cost) return false;
  // With a price of 50, 30 own and 20 common fragments suffice. If both ids are the same, the
  // holding counts once, or 30 would pass as 60. The sum is 64 bits wide so that two large amounts
  // cannot overflow.
  return int64_t{FragmentsHeld(cost->id)} +
             (cost->comId == cost->id ? 0 : FragmentsHeld(cost->comId)) >=
         cost->num;
}

void CommanderData::Check(ContentCheck& check) const {
  TokenData::Check(check);
  check.Records("_stars", _stars);
  check.Each("_stars", _stars, [&, next = 1](const CommanderStep& star) mutable {
    check.Expect(star.Level() == next++, "_level", "must count up from 1");
  });
}
