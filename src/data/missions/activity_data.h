/*
 * Holds the texts, the picture and the type of one activity. The type selects the question that
 * InProgress asks, while the other values are for display. A new type needs a case there too, or
 * it counts as not running.
 */
#pragma once

#include "data/identified_definition.h"
#include "platform/localization/localization_key.h"

// An entry of the list of activities.
class ActivityData final : public IdentifiedDefinition, public ITitled, public IDescripted {
 public:
  enum class ActivityType { VictoryGift, FirstPay };

  std::string Title() const override { return _title.GetLocalized(); }
  std::string Description() const override {
    return _description ? _description.GetLocalized() : "";
  }
  // The type is written with engine:: because the getter hides its short name.
  const Asset<engine::Sprite>& Sprite() const { return _sprite; }
  ActivityType Type() const { return _activityType; }
  bool InProgress() const;

 private:
  LocalizationKey _title, _description;
  Asset<engine::Sprite> _sprite;
  ActivityType _activityType = ActivityType::VictoryGift;
  FIELDS_AND(IdentifiedDefinition, _title, _description, _sprite, _activityType)
};
