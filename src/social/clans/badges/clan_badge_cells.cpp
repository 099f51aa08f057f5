/*
 * Cells for choosing a badge's parts, colours and pictures. A cell is set up with its definition
 * or colour, and a click hands the choice on. Figure and colour cells mark themselves when clicked
 * but never clear the mark, so their owner must call Deselect on the one chosen before.
 */
#include "social/clans/badges/clan_badge_cells.h"

#include "data/clans/clan_badge_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/garage_audio.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ClanBadgeFigureCell);
REGISTER_COMPONENT(ClanBadgeColorCell);
REGISTER_COMPONENT(ClanBadgeBackgroundItem);
REGISTER_COMPONENT(ClanBadgePatternItem);

void ClanBadgeFigureCell::Wire(Wiring& w) { w.Click(_button, &ClanBadgeFigureCell::Click); }

void ClanBadgeFigureCell::Click() {
  // The event comes before the mark, so a listener may deselect all the cells without losing the
  // new mark.
  OnClick.Raise(_figureId);
  Select();
  ui::Sounds().PlayBattleButtonSound();
}

void ClanBadgeFigureCell::Setup(Def<ClanBadgeData> data, int clanLevel) {
  _data = std::move(data);
  _figureId = _data->UniqueId();
  // A part without any picture stands for "none".
  _figure->SetSprite(_data->Thumbnail() ? _data->Thumbnail()
                     : _data->Sprite()  ? _data->Sprite()
                                        : ui::Theme::Icon("close"));
  SetActive(true);
  // A part with unlock level 5 is locked at clan level 4 and free from 5 on. The lock and its text
  // are optional.
  const bool locked = clanLevel < _data->UnlockLevel();
  _button->SetInteractable(!locked);
  if (_lock) _lock->SetActive(locked);
  if (_lockText) _lockText->SetText(_lockedTipsKey.GetLocalized(_data->UnlockLevel()));
}

void ClanBadgeFigureCell::Refresh(int clanLevel) {
  // Setup takes the definition by value, so it may be given the cell's own.
  if (_data) Setup(_data, clanLevel);
}

void ClanBadgeFigureCell::Select() { _selection->SetActive(true); }
void ClanBadgeFigureCell::Deselect() { _selection->SetActive(false); }

void ClanBadgeColorCell::Wire(Wiring& w) {
  w.Click(_button, [this] {
    OnClick.Raise(_color);
    Select();
  });
}

void ClanBadgeColorCell::Setup(engine::Color color) {
  _color = color;
  _image->SetColor(color);
  // Green weighs most: yellow gives 0.93 and blue only 0.07. Bright colours get the dark mark, so
  // that it stays visible.
  const float luminosity = 0.21f * color.r + 0.72f * color.g + 0.07f * color.b;
  _selection->SetColor(luminosity >= _luminosityThreshold ? _darkSelectionColor
                                                          : _lightSelectionColor);
  SetActive(true);
}

void ClanBadgeColorCell::Select() { _selection->SetActive(true); }
void ClanBadgeColorCell::Deselect() { _selection->SetActive(false); }

template <class Definition>
void ClanBadgePictureItem<Definition>::Wire(Wiring& w) {
  w.Click(_button, [this] { ItemSelected(); });
}

template <class Definition>
void ClanBadgePictureItem<Definition>::Init(Def<Definition> definition) {
  _data = std::move(definition);
  // Reads the definition at once, so it must not be empty.
  _image->SetSprite(_data->Sprite());
}

// The template's bodies are in this source file, so each kind of definition needs its own line
// here to link.
template class ClanBadgePictureItem<ClanBadgeBackgroundData>;
template class ClanBadgePictureItem<ClanBadgePatternData>;
