// Where a picture comes from, when that is not simply its template.
#pragma once

#include "core/assets/asset_id.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/device/device.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

// Fetches its sprite when it first shows. If that fails, it keeps the one it has.
class RemoteLoadImage final : public ui::Wired<Image> {
 public:
  void ShowBg(bool show) { SetColor(Color::White().WithAlpha(show ? 1 : 0)); }

  AssetSystem::SpriteId _spriteId;
  Hook<> onStart, onFinished;

 private:
  void OnStart() override;
  Routine Load();
  FIELDS_AND(Image, _spriteId, onStart, onFinished)
};

// Gives the image beside it the sprite for the platform, if the list has one.
class SwitchSpritePlatform final : public ui::Widget {
  struct PlatformImage {
    engine::Platform Platform = engine::Platform::Android;
    Asset<engine::Sprite> Sprite;
    FIELDS(Platform, Sprite)
  };

  void OnStart() override;

  std::vector<PlatformImage> _images;
  FIELDS(_images)
};

// Draws the common characters of some fonts ahead, one in a frame, so that no text stalls later.
class PreCacheFont final : public ui::Widget {
 public:
  static constexpr std::string_view kPrecacheFontGlyphsString =
      "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"
      R"(!@#$%^&*()-_+=~`[]{}|\:;"'<>,.?/ )";

 private:
  struct CacheFont {
    Asset<Font> theFont;
    int size = 20;
    FontStyle style = FontStyle::Normal;
    FIELDS(theFont, size, style)
  };

  void Defaults() override { _myCustomFonts.emplace_back(); }
  void OnCreated() override;
  Routine PrecacheFontGlyphs(CacheFont font);

  std::vector<CacheFont> _myCustomFonts;
  FIELDS(_myCustomFonts)
};

// Stretches the flat mesh on its object over all that the camera of the drone preview sees.
class SpriteFull final : public Component {
  void OnStart() override;
  void OnFrame() override;

  float distance = 1;
  FIELDS(distance)
};
