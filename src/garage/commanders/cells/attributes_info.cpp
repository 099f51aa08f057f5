/*
 * Works out what a commander's attributes are now and after his next step, and shows each as a
 * percentage in its own row. `StepsOf` makes one pair of steps, which the panel hands to all its
 * rows. Each row picks its figure through its type, which is also the index into `kKinds`. A row
 * remembers the figures it showed last, and an animated update counts from those to the new ones
 * before it ends in the plain `SetUp`.
 */
#include "garage/commanders/cells/attributes_info.h"

#include "core/text/amount_texts.h"
#include "data/tokens/commander_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "platform/localization/localization_key.h"
#include "ui/kit/animate.h"
#include "ui/theme.h"

REGISTER_COMPONENT(CommanderAttributesInfoItem);
REGISTER_COMPONENT(CommanderAttributesInfo);
REGISTER_COMPONENT(CommanderAttributeItem);

namespace CommanderBonus {
namespace {

using Change = CommanderAttributesChange;

// `name` ends the localization key of the title, `icon` is looked up in the theme, and `value` is
// the getter that reads this attribute from a change.
struct Kind {
  const char *name, *icon;
  ScaleBias (Change::*value)() const;
};

// Indexed by the enum's value, so the rows must keep the enum's order: `Movement` is 2 and finds
// the third row. A new attribute needs an entry here, in the enum and in `kCount`. If only
// `kCount` grows, the extra row holds null pointers.
constexpr Kind kKinds[kCount] = {{"cardCd", "cards", &Change::CardCd},
                                 {"cardUseTime", "hourglass", &Change::CardUseTime},
                                 {"movement", "speed", &Change::Movement},
                                 {"fireSpeed", "fire", &Change::FireSpeed},
                                 {"droneRadius", "target", &Change::DroneAttackRadius},
                                 {"droneFireSpeed", "drone", &Change::DroneRoundsPerMinute},
                                 {"droneDamage", "drone", &Change::DroneDamage},
                                 {"apDamage", "ammo", &Change::ApDamage},
                                 {"rocketDamage", "ammo", &Change::RocketDamage},
                                 {"heDamage", "ammo", &Change::HeDamage},
                                 {"defenseCd", "shield", &Change::CardCdForDefense},
                                 {"armor", "heart", &Change::ADDArmo}};

const Kind& KindOf(CommanderAttributesType type) { return kKinds[static_cast<int>(type)]; }

}  // namespace

std::string TitleOf(CommanderAttributesType type) {
  return LocalizationKey(fmt::format("commanders.attribute.{}", KindOf(type).name)).GetLocalized();
}

Asset<Sprite> IconOf(CommanderAttributesType type) { return ui::Theme::Icon(KindOf(type).icon); }

float ScaleOf(const Change& change, CommanderAttributesType type) {
  return (change.*KindOf(type).value)().Scale();
}

// Tries the next level of the same star first, then level 0 of the next star. At star 2, level 3
// it asks for (2, 4), then for (3, 0). If neither exists, `next` repeats `now` and the commander
// is complete. For one not owned, `now` is `Change::One` and `next` comes from star 1, level 0.
Steps StepsOf(const Def<CommanderData>& commander,
              const HandlerResponses::Metagame::CommanderRoleResult* owned) {
  const auto item = commander->CreateCommanderItem();
  const auto at = [&](int star, int level) -> std::optional<Change> {
    const auto step = item->GetBuyableLevelUpgrade(star, level);
    return step ? std::optional(step->LevelData().AttributesChange()) : std::nullopt;
  };
  if (!owned) return {Change::One, at(1, 0).value_or(Change::One)};
  const Change now = at(owned->star, owned->level).value_or(Change::One);
  if (owned->expiresAt) return {now, now, true};  // A commander on loan can't be trained.
  std::optional<Change> next = at(owned->star, owned->level + 1);
  if (!next) next = at(owned->star + 1, 0);
  return {now, next.value_or(now), !next};
}

}  // namespace CommanderBonus

using CommanderBonus::ScaleOf;

namespace {

// The flash and the count together fill `kAnimationSeconds`: 0.3 s of flash leave 0.7 s for
// counting.
constexpr float kTolerance = 0.001f, kFlashSeconds = 0.3f,
                kCountSeconds = CommanderAttributesInfo::kAnimationSeconds - kFlashSeconds;

// 0.001 of scale is 0.1 of a percentage point, the last digit that the rows print.
bool Differ(float a, float b) { return std::abs(a - b) > kTolerance; }

}  // namespace

// Only a gain needs its sign written, as a loss brings its own minus: 0.95 reads "-5.0%", and
// exactly 1 reads "0.0%".
std::string CommanderAttributesInfoItem::ChangeAttributesAddForString(float scale) {
  return Format(scale > 1 ? "+{0:F1}%" : "{0:F1}%", double{scale} * 100 - 100);
}

// `type` must be set before this call, since it selects the figures, the icon and the title.
void CommanderAttributesInfoItem::SetUp(const CommanderBonus::Steps& steps) {
  currentAdd = ScaleOf(steps.now, type);
  nextAdd = ScaleOf(steps.next, type);
  // Movement may also fall below 1, so any difference from 1 or from the next step shows its row.
  // With 0.95 now and next, a movement row appears, while another attribute's row stays hidden.
  const bool rises = type == CommanderAttributesType::Movement
                         ? Differ(nextAdd, 1) || Differ(currentAdd, nextAdd)
                         : nextAdd > 1 && nextAdd != currentAdd;
  SetActive(currentAdd > 1 || rises);
  _icon->SetSprite(CommanderBonus::IconOf(type));
  _title->SetText(CommanderBonus::TitleOf(type));
  _currentAdd->SetText(ChangeAttributesAddForString(currentAdd));
  _nextAdd->SetText(ChangeAttributesAddForString(nextAdd));
  // Faint means that the next step changes nothing. Otherwise the side of 1 decides: a step from 1
  // to 0.95 is red.
  _nextAdd->SetColor(currentAdd == nextAdd ? ui::Theme::kFaint
                     : nextAdd >= 1        ? ui::Theme::kGreen
                                           : ui::Theme::kRed);
  _arrow->SetActive(!steps.isComplete);
  _nextAdd->SetActive(!steps.isComplete);
  _flashLight->SetActive(false);
}

// The fields still hold the figures shown last, or 1 at first, and are the start of the count. A
// row that is hidden or has no visible change skips the animation and is set up at once.
void CommanderAttributesInfoItem::PlayAniToSetUp(const CommanderBonus::Steps& steps) {
  const float now = currentAdd, next = nextAdd;
  const bool changes =
      Differ(now, ScaleOf(steps.now, type)) || Differ(next, ScaleOf(steps.next, type));
  if (!changes || !ActiveInHierarchy()) return SetUp(steps);
  Start("Count", CountTo(steps, now, next));
}

// Takes `steps` by value because the routine runs on after the caller's local copy is gone.
Routine CommanderAttributesInfoItem::CountTo(CommanderBonus::Steps steps, float now, float next) {
  const float newNow = ScaleOf(steps.now, type), newNext = ScaleOf(steps.next, type);
  // Only a change of the current figure flashes. If just the next one changes, the pause below
  // still passes before the count.
  if (Differ(now, newNow)) {
    _flashLight->SetActive(true);
    ui::Animate(_currentAdd->Object(), "bump");
  }
  co_await Seconds{kFlashSeconds};
  for (float passed = 0; passed < kCountSeconds; passed += Time::DeltaTime()) {
    const float share = passed / kCountSeconds;
    // Halfway, at 0.35 s, a count from 1 to 1.1 stands at 1.05 and reads "+5.0%".
    _currentAdd->SetText(ChangeAttributesAddForString(std::lerp(now, newNow, share)));
    _nextAdd->SetText(ChangeAttributesAddForString(std::lerp(next, newNext, share)));
    co_await NextFrame{};
  }
  // The loop stops short of the full share, so this writes the exact figures. It also puts out the
  // flash, updates the colour and arrow, and stores the figures for the next count.
  SetUp(steps);
}

void CommanderAttributesInfo::SetUp(const Def<CommanderData>& commander,
                                    const HandlerResponses::Metagame::CommanderRoleResult* owned,
                                    bool animate) {
  const CommanderBonus::Steps steps = CommanderBonus::StepsOf(commander, owned);
  // A row's place decides its attribute, so the type is assigned before the row is filled. There
  // must not be more rows than entries in `kKinds`.
  for (int i = 0; i < std::ssize(_rows); ++i) {
    _rows[i]->type = static_cast<CommanderAttributesType>(i);
    animate ? _rows[i]->PlayAniToSetUp(steps) : _rows[i]->SetUp(steps);
  }
}

void CommanderAttributeItem::Setup(std::string title, std::string value) {
  _title->SetText(std::move(title));
  _value->SetText(std::move(value));
}
