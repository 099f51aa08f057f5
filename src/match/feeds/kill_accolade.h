#pragma once

#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// A banner. Switched on, it shows for its time, fading over the last second, and hides itself.
class KillAccolade : public ui::Widget {
 public:
  Event<KillAccolade&> EventAccoladeFinished;

  // With a key, the text is its parameter.
  void SetText(std::string_view text);
  void Dress(LocalizationKey key, Asset<Sprite> icon, Color color);

 protected:
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  // False once the time is up.
  bool CountDown();

 private:
  void OnFrame() override;

  float _timer = 0;
  Optional<Text> _text;
  Optional<Image> _imageStar, _backgroundImg, _icon;
  float _showTime = 2;
  // Empty unless somebody sets it. The field table leaves it out, because the builder of windows
  // gives each empty key of a table a stand-in text.
  LocalizationKey _key;
  FIELDS(_text, _imageStar, _backgroundImg, _icon, _showTime)
};

class KillAccoladeWithoutFade final : public KillAccolade {
  void OnFrame() override { CountDown(); }
};
