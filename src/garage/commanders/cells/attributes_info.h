// The attributes that a commander gives to his tank now, and those that he will give after his next
// level or star.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "data/tokens/commander_attributes_change.h"
#include "metagame/records/user/commanders.h"
#include "ui/widget.h"

// `CommanderAttributesInfoItem::CommanderAttributesType`, in the order of the rows.
enum class CommanderAttributesType {
  CardCd,
  CardUseTime,
  Movement,
  FireSpeed,
  DroneAttackRadius,
  DroneFireSpeed,
  DroneDamage,
  ApDamage,
  RocketDamage,
  HeDamage,
  CardCdForDefense,
  AddArmo
};

namespace CommanderBonus {

inline constexpr int kCount = 12;

std::string TitleOf(CommanderAttributesType type);
Asset<Sprite> IconOf(CommanderAttributesType type);
float ScaleOf(const CommanderAttributesChange& change, CommanderAttributesType type);

struct Steps {
  CommanderAttributesChange now, next;
  bool isComplete = false;  // The commander has no next step, and `next` equals `now`.
};
// `owned` is null for a commander whom the player does not own: his first level is the next step.
Steps StepsOf(const Def<CommanderData>& commander,
              const HandlerResponses::Metagame::CommanderRoleResult* owned);

}  // namespace CommanderBonus

// One attribute. The row is hidden if the commander does not change this attribute.
class CommanderAttributesInfoItem final : public ui::Widget {
 public:
  void SetUp(const CommanderBonus::Steps& steps);
  // Counts from the figures shown last to the new ones.
  void PlayAniToSetUp(const CommanderBonus::Steps& steps);
  // 1.05 reads "+5.0%".
  static std::string ChangeAttributesAddForString(float scale);

  CommanderAttributesType type{};

 private:
  Routine CountTo(CommanderBonus::Steps steps, float now, float next);

  float currentAdd = 1, nextAdd = 1;

  Ref<Image> _icon;
  Ref<Text> _title, _currentAdd, _nextAdd;
  Ref<SceneObject> _arrow, _flashLight;
  FIELDS(type, _icon, _title, _currentAdd, _nextAdd, _arrow, _flashLight)
};

class CommanderAttributesInfo final : public ui::Widget {
 public:
  static constexpr float kAnimationSeconds = 1;

  void SetUp(const Def<CommanderData>& commander,
             const HandlerResponses::Metagame::CommanderRoleResult* owned, bool animate = false);

 private:
  void Defaults() override { _rows.resize(CommanderBonus::kCount); }

  std::vector<Ref<CommanderAttributesInfoItem>> _rows;
  FIELDS(_rows)
};

// A plain title and value.
class CommanderAttributeItem final : public ui::Widget {
 public:
  void Setup(std::string title, std::string value);

 private:
  Ref<Text> _title, _value;
  FIELDS(_title, _value)
};
