/*
 * Draws a tank attribute row: its bars, its mark for the fully upgraded value, and a gain given as
 * a value, a percentage or both. `Setup` is the common path and writes the plain gain, which
 * `ShowBonusGain` may then replace while the flag `App::IsAddAttribute()` is set. `SetupEffect`
 * clears that flag, runs `Setup` and puts the text of an item's effect over the result. The later
 * calls overwrite the earlier ones, so their order decides what the player sees.
 */
#include "garage/attributes/attribute_stat_info.h"

#include "app/menu_flags.h"
#include "data/catalogue.h"
#include "data/tanks/fully_upgraded.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "ui/screens/keys.h"
#include "ui/texts/localized_texts_common.h"
#include "ui/theme.h"

REGISTER_COMPONENT(AttributeStatInfo);

namespace {

constexpr float kBestDroneAttack = 400;

// Values pass through floating point, so a tiny remainder must not show up as a gain of zero.
bool IsNothing(float gain) { return std::abs(gain) < 1e-4f; }

// Colours part of a label by rich text, while the rest keeps the colour given to `ShowGain`.
std::string Colored(const std::string& text, Color color) {
  return fmt::format("<color=#{}>{}</color>", color.ToHex(), text);
}

const char* IconOf(UIAttrType type) {
  switch (type) {
    case UIAttrType::Attack:
      return "ammo";
    case UIAttrType::FireSpeed:
      return "fire";
    case UIAttrType::Movement:
      return "speed";
    case UIAttrType::Drone:
      return "drone";
    default:
      return "shield";
  }
}

// False on the upgrade page of a tank that the player does not own.
bool ComparisonsShow() {
  // Where no upgrade list is found, comparisons are shown.
  const auto list = ui::Find<UpgradeListWindow>();
  return !list || list->ShowAttributeComparison();
}

}  // namespace

void AttributeStatInfo::SetType(UIAttrType type, bool shortName) {
  const LocalizedTextsCommon& texts = LocalizedTextsCommon::Instance();
  _attrType = type;
  _icon->SetSprite(ui::Theme::Icon(IconOf(type)));
  // The drone has a key of its own and the same name in both lengths.
  _name->SetText(type == UIAttrType::Drone
                     ? LocalizationKey("attribute.drone").GetLocalized()
                     : (shortName ? texts.AttrShortKeys : texts.AttrKeys).Get(type));
}

// Whole numbers for armor, attack and drone, two decimals for the fire speed and one for the
// movement: 1.5 becomes "1.50" as fire speed and "1.5" as movement. Other types give an empty
// text.
std::string AttributeStatInfo::GetFormattedValue(UIAttrType type, float value) {
  switch (type) {
    case UIAttrType::Armor:
    case UIAttrType::Attack:
    case UIAttrType::Drone:
      return std::to_string(RoundToInt(value));
    case UIAttrType::FireSpeed:
      return Format("{0:F2}", value);
    case UIAttrType::Movement:
      return Format("{0:F1}", value);
    default:
      return {};
  }
}

float AttributeStatInfo::BestValue() const {
  // The drone row starts from a fixed value, below which its scale cannot fall; the others start
  // from zero.
  float best = _attrType == UIAttrType::Drone ? kBestDroneAttack : 0;
  for (const Def<TankData>& tank : Catalogue::Current().tanks) {
    // Tanks are measured fully upgraded, so the bar is scaled to the best that the catalogue can
    // reach.
    const auto shown =
        UIAttributes::FromTankAttributes(tank->Mass(), FullyUpgraded(*tank->CreateItem()));
    best = std::max(best, shown.GetAttributeValue(_attrType));
  }
  return best;
}

void AttributeStatInfo::ShowMark(const std::optional<UIAttributes>& maxed) {
  _maxAttributeIndicator->SetActive(maxed.has_value());
  if (!maxed) return;
  const float place = FillOf(maxed->GetAttributeValue(_attrType));
  // Equal horizontal anchors pin the mark to one place: a fill of 0.42 puts it 42% along its
  // parent. It uses `FillOf` like the bars, so it lines up with them.
  _maxAttributeIndicator->SetAnchorMin({place, 0});
  _maxAttributeIndicator->SetAnchorMax({place, 1});
}

void AttributeStatInfo::Setup(const AttributeComparison& comparison) {
  // This hides the drone row on each call, so whoever wants it must show it afterwards.
  SetActive(_attrType != UIAttrType::Drone);
  const float current = comparison.current.GetAttributeValue(_attrType);
  const float compared = comparison.compared.GetAttributeValue(_attrType);
  const float gain = compared - current;
  ShowMark(comparison.maxed);
  ShowBars(FillOf(current), FillOf(compared), gain > 0);
  ShowPlainGain(gain, comparison.isRecharge);
  _currentAttribute->SetText(GetFormattedValue(_attrType, current));
  if (!ComparisonsShow()) {
    HideGain();
    // `ShowBars` gave this bar the shorter of the two lengths. If the current fill is 0.6 and the
    // compared one 0.5, it stands at 0.5 and must go back to 0.6.
    _currentSlider->SetFillAmount(FillOf(current));
  }
  // Comes last, because it replaces the text of the plain gain and may show a text again that was
  // just hidden.
  if (App::IsAddAttribute()) ShowBonusGain(gain, comparison.isRecharge);
}

void AttributeStatInfo::ShowPlainGain(float gain, bool isRecharge) {
  if (IsNothing(gain)) {
    HideGain();
    // `HideGain` has emptied the comparing bar; this brings back just the text, so that a
    // percentage row is not left blank.
    if (isRecharge) ShowGain("+0%", _green);
  } else if (gain > 0) {
    ShowGain("+" + (isRecharge ? Format("{0}%", App::AddAttributeStr())
                               : GetFormattedValue(_attrType, gain)),
             App::IsAddAttribute() ? _valueGreen : _green);
  } else {
    // The value is negated because the minus sign is already in the text: a gain of -35 armor
    // reads "-35".
    ShowGain(isRecharge ? "+0%" : "-" + GetFormattedValue(_attrType, -gain), _red);
  }
}

// The number carries no sign; its colour tells a loss from a gain. A loss of 35 armor gives "(35)"
// in red.
std::string AttributeStatInfo::Difference(float gain) const {
  return Colored(fmt::format("({})", GetFormattedValue(_attrType, std::abs(gain))),
                 gain < 0 ? _red : _valueGreen);
}

// Shows a bonus in percent, followed by the difference that it makes to this tank's value.
void AttributeStatInfo::ShowBonusGain(float gain, bool isRecharge) {
  const std::string bonus = Format("+{0}%", App::AddAttributeStr());
  // The bonus belongs to one attribute, given by `App::AttrType()`. Rows of other attributes
  // change their text only when they lose something.
  if (_attrType != App::AttrType()) {
    if (gain < 0 && !IsNothing(gain)) ShowGain(isRecharge ? bonus : Difference(gain), _red);
  } else if (isRecharge && gain < 0) {
    ShowGain(bonus, Color::White());
  } else {
    // With a bonus of 10 and a gain of 35 armor, the row reads "+10%(35)". In percentage mode or
    // without a real difference, the bracket is left out.
    ShowGain(isRecharge || IsNothing(gain) ? bonus : bonus + Difference(gain), _green);
  }
}

void AttributeStatInfo::SetupEffect(const AttributeComparison& comparison,
                                    const std::string& effect, bool showValue) {
  // Writes to the shared flag, which stays off after this call. `Setup` then skips the bonus text,
  // which would otherwise compete with the effect.
  App::IsAddAttribute() = false;
  Setup(comparison);
  // Without `showValue` the gain counts as zero, which drops the bracket and the loss text below.
  // The bars still show the difference.
  const float gain = showValue ? comparison.compared.GetAttributeValue(_attrType) -
                                     comparison.current.GetAttributeValue(_attrType)
                               : 0;
  if (comparison.isRecharge) return ShowGain(effect.empty() ? "+0%" : "+" + effect, _green);
  if (!effect.empty()) {
    ShowGain("+" + effect + (IsNothing(gain) ? "" : Difference(gain)), _green);
    // Gives the gained part of the bar the same green as the number in brackets.
    if (gain > 0) _comparingSlider->SetColor(_valueGreen);
  } else if (gain < 0 && !IsNothing(gain)) {
    // The item names no effect on this attribute but still lowers it, so the loss is shown alone.
    // Without effect and loss, the text from `Setup` remains.
    ShowGain(Difference(gain), _red);
  }
}

// Leaves the bars as they are.
void AttributeStatInfo::SetupDecorateAddition(const std::string& effect) {
  SetActive(_attrType != UIAttrType::Drone);
  ShowGain(effect.empty() ? "+0%" : "+" + effect, _green);
}

// Sets the bar directly, without the curve of `FillOf`: 25 fills exactly a quarter. It must follow
// `Setup`, which would draw the bars anew.
void AttributeStatInfo::SetRechargeInfo(int percent) {
  _currentSlider->SetFillAmount(static_cast<float>(percent) / 100);
  _comparingSlider->SetFillAmount(0);
}
