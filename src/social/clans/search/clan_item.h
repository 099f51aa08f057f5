#pragma once

#include "core/types/clan_badge_info.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/math/color.h"
#include "ui/widget.h"

class ClanBadge;

// One clan in a list. A text that is missing has no place in the row.
struct ClanInfo {
  UniqueId publicId;
  std::optional<std::string> members, name, score;
  std::optional<std::string> position;  // From "1"; only in rankings.
  std::optional<ClanBadgeInfo> badgeInfo;
  bool isOffsetItem = false;  // Only an empty space.
  bool isRank = false, isPlayer = false;
  int lastWarResult = 0, currentRank = 0;
  int previousRank = -1;  // Negative when it is not known.
  UniqueId minimumRank;
  int clanType = 0;
};

// A row for searches and for the rankings of clans; a layout leaves out what its list has no use
// for.
class ClanItem : public ui::Cell {
 public:
  using ClanInfo = ::ClanInfo;
  static constexpr float kHeight = 94;

  Event<UniqueId> EventItemClicked, EventItemClanWarBattlesClicked;

  void SetUp(const ClanInfo& info);
  void SetSelected(bool selected);
  void ItemClicked();
  void ClanWarBattlesClicked();
  void RefreshCellView() override { SetSelected(false); }

 private:
  void Wire(Wiring& w) override;
  void ShowPosition();
  void ShowMinimumRank();
  void ShowRankArrow();

  ClanInfo _info;

  Ref<Text> _name;
  Ref<SceneObject> _children;
  Optional<Image> _background, _positionImage, _rankIcon, _rankArrow;
  Optional<ClanBadge> _clanIcon;
  Optional<Text> _position, _members, _type, _score, _minimumRank;
  Optional<SceneObject> _selected, _rankEffect, _ownClan;
  Optional<Button> _warBattlesBtn;
  Color _winColor = Color::Rgb(0xA9E27A), _lossColor = Color::Rgb(0xFF8A75),
        _normalColor = Color::White();
  std::vector<Color> _positionColors{Color::Rgb(0xFFE07A), Color::Rgb(0xD5DEE6),
                                     Color::Rgb(0xE8A66A)};
  FIELDS_AND(ListCell, _name, _children, _background, _clanIcon, _positionImage, _rankIcon,
             _rankArrow, _position, _members, _type, _score, _minimumRank, _selected, _rankEffect,
             _ownClan, _warBattlesBtn, _winColor, _lossColor, _normalColor, _positionColors)
};
