// One reward on its way to a cell, and the names and pictures of the kinds of reward.
#pragma once

#include <span>

#include "data/identified_definition.h"
#include "data/rewards/reward_list.h"
#include "engine/canvas/graphics/sprite.h"
#include "garage/rewards/items/item_type.h"

class RewardItemData {
 public:
  RewardItemData() = default;
  // `data` is empty for a plain amount, such as a currency.
  RewardItemData(Def<IdentifiedDefinition> data, ItemType type, int minCount, int maxCount)
      : _data(std::move(data)), _itemType(type), _minCount(minCount), _maxCount(maxCount) {}
  RewardItemData(Def<IdentifiedDefinition> data, ItemType type, int count)
      : RewardItemData(std::move(data), type, count, count) {}

  const Def<IdentifiedDefinition>& Data() const { return _data; }
  ItemType Type() const { return _itemType; }
  int MinCount() const { return _minCount; }
  int MaxCount() const { return _maxCount; }
  bool IsFixed() const { return _minCount == _maxCount; }

 private:
  Def<IdentifiedDefinition> _data;
  ItemType _itemType{};
  int _minCount = 0, _maxCount = 0;
};

// The name and the picture of a kind of reward.
struct RewardItemTypeData {
  ItemType Type() const { return _itemType; }
  const LocalizationKey& Key() const { return _localizationKey; }
  const Asset<Sprite>& Icon() const { return _sprite; }

  ItemType _itemType{};
  LocalizationKey _localizationKey;
  Asset<Sprite> _sprite;
  FIELDS(_itemType, _localizationKey, _sprite)
};

// Adds the two lines of the kind's tip.
struct RewardItemTipsTypeData : RewardItemTypeData {
  const LocalizationKey& DescriptionKey() const { return _descriptionKey; }
  const LocalizationKey& DurationKey() const { return _durationKey; }

  LocalizationKey _descriptionKey, _durationKey;
  FIELDS_AND(RewardItemTypeData, _descriptionKey, _durationKey)
};

namespace RewardItemBaseUtil {

// For a kind without an item type, such as a chest or a tank, this sets `SoftCurrency` and returns
// false.
bool ConvertItemType(PassportUtil::PassportRewardItemType kind, ItemType& type);

// The game's own record of a kind. Every kind has one.
RewardItemTipsTypeData RecordOf(ItemType type);

// The first of a layout's own records that has this type, or else the game's.
template <class Record>
Record RecordOf(ItemType type, const std::vector<Record>& own) {
  const auto found = std::ranges::find(own, type, &RewardItemTypeData::_itemType);
  return found != own.end() ? *found : Record(RecordOf(type));
}

}  // namespace RewardItemBaseUtil

// How the mailbox shows one kind of reward.
class InboxReward final : public DefinitionAsset {
 public:
  Color RewardBgColor, RewardSeparatorColor;
  Asset<Sprite> RewardIcon;
  float SpriteScale = 1;
  FIELDS(RewardBgColor, RewardSeparatorColor, RewardIcon, SpriteScale)
};
