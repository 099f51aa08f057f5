// A commander rises through stars, which count from 1, and within each through levels, which count
// from 0: a star with five entries spans four levels.
#pragma once

#include <vector>

#include "core/types/uniquely_identified_list.h"
#include "data/gear/power_up_card_data.h"
#include "data/tokens/commander_attributes_change.h"
#include "data/tokens/token_data.h"

// A star or a level: something that is reached for a price.
class CommanderStep : public IOverridable {
 public:
  ::UniqueId UniqueId() const { return _uniqueId; }
  int Level() const { return _level; }
  const BuyableInfo& BaseStoreInfo() const { return _storeInfo; }
  void SetBaseStoreInfo(BuyableInfo info) { _storeInfo.Override(std::move(info)); }

  void Check(ContentCheck& check) const;

 private:
  ::UniqueId _uniqueId;
  int _level = 0;
  Overridable<BuyableInfo> _storeInfo;
  FIELDS(_uniqueId, _level, _storeInfo)
};

class CommanderLevelData : public CommanderStep {
 public:
  // The whole change at this level; levels are not summed.
  const CommanderAttributesChange& AttributesChange() const { return _attributesChange; }
  void SetAttributesChange(const CommanderAttributesChange& change) {
    _attributesChange.Override(change);
  }

 private:
  Overridable<CommanderAttributesChange> _attributesChange;
  FIELDS_AND(CommanderStep, _attributesChange)
};

// A star. The price of the first is that of the commander.
class CommanderQualityData : public CommanderStep {
 public:
  const Def<SkillData>& Skill() const { return _skillData; }
  void SetSkill(Def<SkillData> skill) { _skillData = std::move(skill); }
  auto& LevelList(this auto& self) { return self._levelDatas; }
  // How many times it can be levelled up.
  int Span() const { return _levelDatas.Count() - 1; }

  void Check(ContentCheck& check) const;

 private:
  Def<SkillData> _skillData;
  UniquelyIdentifiedList<CommanderLevelData> _levelDatas;
  FIELDS_AND(CommanderStep, _skillData, _levelDatas)
};

class CommanderData final : public TokenData {
 public:
  using Item = CommanderItem;
  using AttributesChange = CommanderAttributesChange;
  using CommanderQualityData = ::CommanderQualityData;
  using CommanderLevelData = ::CommanderLevelData;

  struct CommanderSkillData {
    Def<SkillData> Skill;
    int UnlockStar = 0;
  };

  std::shared_ptr<TokenItem> CreateItem() override;
  std::shared_ptr<CommanderItem> CreateCommanderItem();

  // Whether it is offered at all.
  bool Enable() const { return _enable; }
  const User::ReduceCdClass& SpecailCardCd() const { return _specailCardCd; }
  auto& StarList(this auto& self) { return self._stars; }
  std::vector<CommanderSkillData> AllSkillData() const;
  // At the first level of the lowest star, and at the last of the highest.
  AttributesChange MinAttributesChange() const;
  AttributesChange MaxAttributesChange() const;
  // Whether the player has the fragments for the first star; own and common ones count alike.
  bool CanActivation() const;

  void Check(ContentCheck& check) const override;

 private:
  bool _enable = false;
  UniquelyIdentifiedList<CommanderQualityData> _stars;
  User::ReduceCdClass _specailCardCd;
  FIELDS_AND(TokenData, _enable, _stars, _specailCardCd)
};
