/*
 * Registers skills, splits their descriptions into bullets, writes them out as text and checks
 * their limits. The bullets come from the localized description at each call, and the text output
 * uses them too.
 */
#include "data/gear/skill_data.h"

#include <fmt/ranges.h>

#include "core/definitions/definition_class.h"
#include "data/content_check.h"
#include "engine/base/strings.h"

REGISTER_DEFINITION(SkillData);

std::vector<std::string> SkillData::DescriptionBullets() const {
  // The local keeps the text alive while the loop looks at its lines through views; each bullet is
  // then a copy of its own. "A\n\nB" gives two bullets.
  const std::string description = Description();
  std::vector<std::string> bullets;
  for (const std::string_view line : Split(description, '\n')) {
    if (!line.empty()) bullets.emplace_back(line);
  }
  return bullets;
}

// Writes a selection of the fields: the radius, the cool-down and the parry, for instance, are
// left out. The arguments must stay in the order of the numbered places.
std::string SkillData::ToString() const {
  return FormatInvariant(
      "[SkillData: Name={0}, Title={1}, Description={2}, DescriptionBullets={3}, "
      "LoreDescription={4}, Textile={5}, UniqueId={6}, Thumbnail={7}, Templates={8}, "
      "Modifiers={9}, EnergyRange={10}, Charge={11}, Hit={12}, Protection={13}, LifeSaving={14}, "
      "Regeneration={15}, DPSBalance={16}, SpecialAmmo={17}, PowerUps={18}]",
      Name(), Title(), Description(), fmt::to_string(fmt::join(DescriptionBullets(), "|")),
      LoreDescription(), Textile(), UniqueId(), _thumbnail.Path(), WriteJson(_templates),
      _modifiers, _energyRange, _charge, _hit, _protection, _lifeSaving, _regeneration, _DPSBalance,
      _specialAmmo, WriteJson(_powerUps));
}

void SkillData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_radius", _radius, 0);
  check.AtLeast("_modifiers._maxAccumulated", _modifiers.MaxAccumulated(), 1);
  // Both parry values are kept on a scale of 0 to 100, not as fractions of 1.
  check.Within("_parry._randomParam", _parry._randomParam, 0, 100);
  check.Within("_parry._parryPercent", _parry._parryPercent, 0, 100);
}
