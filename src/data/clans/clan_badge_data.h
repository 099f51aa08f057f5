// The pieces that a clan's badge is made of.
#pragma once

#include "core/types/clan_badge_info.h"
#include "data/identified_definition.h"
#include "engine/math/color.h"

// Serves shapes, overlays and symbols alike: the catalogue's list that holds a piece tells which
// it is, not a field here.
class ClanBadgeData final : public IdentifiedDefinition, public IThumbnail {
 public:
  Asset<engine::Sprite> Thumbnail() const override { return _thumbnail; }
  // `engine::` is needed because this getter hides the plain name `Sprite` inside the class.
  const Asset<engine::Sprite>& Sprite() const { return _sprite; }
  // Stays 0 if the definition sets no level. This class only reports it and compares it with
  // nothing.
  int UnlockLevel() const { return _unlockLevel; }
  bool Alone() const { return _alone; }

 private:
  Asset<engine::Sprite> _thumbnail, _sprite;
  int _unlockLevel = 0;
  bool _alone = false;
  FIELDS_AND(IdentifiedDefinition, _thumbnail, _sprite, _unlockLevel, _alone)
};

// Pairs a colour with a sprite and, unlike `ClanBadgeData`, offers no thumbnail.
class ClanBadgeBackgroundData final : public IdentifiedDefinition {
 public:
  const engine::Color& Color() const { return _color; }
  const Asset<engine::Sprite>& Sprite() const { return _spritePath; }

 private:
  engine::Color _color;
  Asset<engine::Sprite> _spritePath;
  FIELDS_AND(IdentifiedDefinition, _color, _spritePath)
};

class ClanBadgePatternData final : public IdentifiedDefinition {
 public:
  const Asset<engine::Sprite>& Sprite() const { return _spritePath; }

 private:
  Asset<engine::Sprite> _spritePath;
  FIELDS_AND(IdentifiedDefinition, _spritePath)
};

// `ClanBadgeInfo::GetFromClanId` with the catalogue's pieces.
ClanBadgeInfo DefaultClanBadge(UniqueId clanId);
