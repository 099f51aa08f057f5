/*
 * Runs a banner from the moment it is switched on until it hides itself. Dress has to come before
 * SetText, which uses the key at once and does not keep the text. OnEnabled sets the timer that
 * the frames count down, so switching a banner off and on starts its time again.
 */
#include "match/feeds/kill_accolade.h"

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(KillAccolade);
REGISTER_COMPONENT(KillAccoladeWithoutFade);

void KillAccolade::Wire(Wiring& w) {
  w.Needs<CanvasGroup>();
  w.Needs<Animator>();
}

void KillAccolade::SetText(std::string_view text) {
  if (_text) _text->SetText(_key ? _key.GetLocalized(std::string(text)) : std::string(text));
}

void KillAccolade::Dress(LocalizationKey key, Asset<Sprite> icon, Color color) {
  _key = std::move(key);
  if (_text) _text->SetColor(Lerp(color, Color::White(), 0.35f));
  if (_imageStar) _imageStar->SetColor(color);
  if (_backgroundImg) _backgroundImg->SetColor(color);
  if (!_icon) return;
  _icon->SetActive(static_cast<bool>(icon));
  _icon->SetSprite(std::move(icon));
}

void KillAccolade::OnEnabled() {
  _timer = _showTime;
  GetComponent<CanvasGroup>()->SetAlpha(1);
}

bool KillAccolade::CountDown() {
  _timer -= Time::DeltaTime();
  if (_timer <= 0) SetActive(false);
  return _timer > 0;
}

void KillAccolade::OnFrame() {
  // The remaining seconds serve as the alpha: with 0.5 seconds left it is 0.5.
  if (CountDown())
    GetComponent<CanvasGroup>()->SetAlpha(_timer);
  else
    EventAccoladeFinished.Raise(*this);
}
