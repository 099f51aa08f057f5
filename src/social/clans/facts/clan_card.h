#pragma once

#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClanBadge;
struct PlayerClan;
namespace ui {
class Meter;
}

// All that there is to tell of a clan: the player's own on its page, and any other in the search.
class ClanCard final : public ui::Widget {
 public:
  void Show(const PlayerClan& clan);

 private:
  Ref<ClanBadge> _badge;
  Ref<Text> _name, _score, _description, _type, _commander, _minimumRank, _memberCount, _levelText;
  Ref<Image> _levelIcon, _rankIcon;
  Ref<ui::Meter> _levelSlider;
  LocalizationKey _emptyDesKey = "clans.noDescription";
  FIELDS(_badge, _name, _score, _description, _type, _commander, _minimumRank, _memberCount,
         _levelText, _levelIcon, _rankIcon, _levelSlider, _emptyDesKey)
};

// Explains how a clan rises, and lists its levels. It lies over a whole page.
class ClanLevelRules final : public ui::Widget {
 public:
  class Row;

 private:
  void Wire(Wiring& w) override;
  void OnStart() override;

  Ref<Button> _ruleCloseBtn;
  Ref<SceneObject> _levelParent;
  Template<Row> _levelRow;
  FIELDS(_ruleCloseBtn, _levelParent, _levelRow)
};

class ClanLevelRules::Row final : public ui::Widget {
 public:
  void Setup(int level, int needScore);

 private:
  Ref<Image> _icon;
  Ref<Text> _level, _score;
  FIELDS(_icon, _level, _score)
};
