#pragma once

#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/scrolling/list_view.h"
#include "engine/canvas/text/text.h"
#include "ui/widget.h"
#include "ui/window.h"

struct Announcement;

// A piece of news, with its picture and its links.
class AnnouncementItem final : public ui::Cell {
 public:
  void Setup(const Announcement& announcement);
  // Fills this cell's text, to see how much room the whole of it takes.
  float HeightFor(const Announcement& announcement);

 private:
  void Wire(ui::Wiring& w) override;
  void OnDownloadedTexture(const std::string& address, const Asset<Sprite>& picture);

  std::string _imageUrl, _facebookLink, _genericLink;

  Ref<Text> _title, _date, _content;
  Ref<Image> _img;
  Ref<Button> _fbLinkButton, _genericLinkButton;
  Asset<Sprite> _defaultSprite = "sprites/news/default";
  FIELDS_AND(ui::Cell, _title, _date, _content, _img, _fbLinkButton, _genericLinkButton,
             _defaultSprite)
};

// Invites the player to the game's communities, once a day.
class PlayerAnnouncementPopup final : public GameScreen::Window {
 public:
  void Dismiss() override;
  void TodayContinuePopup(bool on) { selectIsOn = on; }

 private:
  void Wire(Wiring& w) override;

  bool selectIsOn = false;

  Ref<Button> _discordButton, _facebookButton, _vkButton, _telegramButton;
  Ref<Toggle> _notTodayToggle;
  FIELDS_AND(GameScreen::Window, _discordButton, _facebookButton, _vkButton, _telegramButton,
             _notTodayToggle)
};

// Tells the player where to get help if his progress has been lost.
class ArchiveRelatedPopup final : public GameScreen::Window {
 public:
  void GotoUrl();

 private:
  void Wire(Wiring& w) override;

  Ref<Button> _linkButton;
  FIELDS_AND(GameScreen::Window, _linkButton)
};
