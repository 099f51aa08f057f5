// The cells in which the parts and the colours of a badge are picked.
#pragma once

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "engine/math/color.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class ClanBadgeBackgroundData;
class ClanBadgeData;
class ClanBadgePatternData;

// A part of a badge. A clan gets some of them with its levels.
class ClanBadgeFigureCell final : public ui::Widget {
 public:
  Event<UniqueId> OnClick;

  void Setup(Def<ClanBadgeData> data, int clanLevel);
  // Updates the lock when the clan's level has changed.
  void Refresh(int clanLevel);
  void Select();
  void Deselect();
  UniqueId FigureId() const { return _figureId; }

 private:
  void Wire(Wiring& w) override;
  void Click();

  Def<ClanBadgeData> _data;
  UniqueId _figureId;

  Ref<Image> _figure;
  Ref<SceneObject> _selection;
  Optional<SceneObject> _lock;
  Optional<Text> _lockText;
  Ref<Button> _button;
  LocalizationKey _lockedTipsKey = "clans.badge.locked";
  FIELDS(_figure, _selection, _lock, _lockText, _button, _lockedTipsKey)
};

class ClanBadgeColorCell final : public ui::Widget {
 public:
  Event<engine::Color> OnClick;

  void Setup(engine::Color color);
  void Select();
  void Deselect();
  engine::Color Color() const { return _color; }

 private:
  void Wire(Wiring& w) override;

  engine::Color _color;

  Ref<Image> _image, _selection;
  Ref<Button> _button;
  engine::Color _lightSelectionColor = engine::Color::White().WithAlpha(0.7f),
                _darkSelectionColor = engine::Color::Black().WithAlpha(0.7f);
  float _luminosityThreshold = 0.5f;
  FIELDS(_image, _selection, _button, _lightSelectionColor, _darkSelectionColor,
         _luminosityThreshold)
};

// A background of a badge, and a pattern on it.
template <class Definition>
class ClanBadgePictureItem : public ui::Widget {
 public:
  Event<ClanBadgePictureItem&> EventItemSelected;

  void Init(Def<Definition> definition);
  void ItemSelected() { EventItemSelected.Raise(*this); }
  const Def<Definition>& Data() const { return _data; }

 private:
  void Wire(Wiring& w) override;

  Def<Definition> _data;

  Ref<Image> _image;
  Ref<Button> _button;
  FIELDS(_image, _button)
};

class ClanBadgeBackgroundItem final : public ClanBadgePictureItem<ClanBadgeBackgroundData> {};
class ClanBadgePatternItem final : public ClanBadgePictureItem<ClanBadgePatternData> {};
