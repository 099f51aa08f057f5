/*
 * Fills the cells of the news list and runs two popups that lead to the game's communities. A cell
 * takes its picture from the announcement controller's store if it is there; otherwise it shows
 * the default picture and waits for the controller's download event. The player popup stores its
 * "not today" choice only when it is dismissed.
 */
#include "social/mail/window/announcement_item.h"

#include "app/catalogue.h"
#include "app/links.h"
#include "app/session.h"
#include "engine/canvas/controls/toggle.h"
#include "engine/canvas/layout/layout.h"
#include "engine/storage/settings.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/right_panel/right_panel_popups.h"
#include "platform/localization/localization_manager.h"
#include "platform/localization/time_localization.h"
#include "profile/local_profile.h"
#include "social/mail/announcement_controller.h"
#include "social/mail/window/email_message_panel.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(AnnouncementItem);
REGISTER_COMPONENT(PlayerAnnouncementPopup);
REGISTER_COMPONENT(ArchiveRelatedPopup);

namespace {

AnyRef FilledAnnouncementPopup() { return ui::Get<PlayerAnnouncementPopup>(); }
RIGHT_PANEL_POPUP(Announcement, FilledAnnouncementPopup);

}  // namespace

void AnnouncementItem::Wire(ui::Wiring& w) {
  w.Click(_fbLinkButton, [this] { App::OpenMailLink(_facebookLink); });
  w.Click(_genericLinkButton, [this] { App::OpenMailLink(_genericLink); });
}

void AnnouncementItem::Setup(const Announcement& announcement) {
  _title->SetText(announcement.GetTitle());
  _content->SetText(announcement.GetContent());
  _date->SetText(Utils::DayText(announcement.DisplayDate));
  // The links are kept in fields because the click handlers read them at the time of the click, so
  // a refilled cell opens its current links.
  _facebookLink = announcement.FacebookLink;
  _genericLink = announcement.GenericLink;
  _fbLinkButton->SetActive(!_facebookLink.empty());
  _genericLinkButton->SetActive(!_genericLink.empty());

  _imageUrl = announcement.ImageUrl;
  auto& news = App::Get<AnnouncementController>();
  const auto known = news.TextureDict.find(_imageUrl);
  // The default picture also replaces the one that a reused cell showed for its previous
  // announcement.
  _img->SetSprite(known == news.TextureDict.end() ? _defaultSprite : known->second);
  if (known == news.TextureDict.end() && !_imageUrl.empty())
    news.OnDownloadedTexture.Bind(this, &AnnouncementItem::OnDownloadedTexture);
}

float AnnouncementItem::HeightFor(const Announcement& announcement) {
  constexpr float kThreeLines = 76, kAround = 114;
  // This overwrites the cell's own text, so a cell used for measuring needs `Setup` before it
  // shows an announcement.
  _content->SetText(announcement.GetContent());
  // The layout must be rebuilt before the height is read, so that it belongs to the new text.
  RebuildNow(*this);
  // A text 60 high is raised to 76 and gives 190; one 100 high gives 214.
  return std::max(_content->PreferredHeight(), kThreeLines) + kAround;
}

void AnnouncementItem::OnDownloadedTexture(const std::string& address,
                                           const Asset<Sprite>& picture) {
  // The event reports every picture, and the cell may have been given other news meanwhile, so
  // only the address it shows now counts.
  if (address == _imageUrl) _img->SetSprite(picture);
}

void PlayerAnnouncementPopup::Wire(Wiring& w) {
  w.Click(_discordButton, [] { App::OpenLink("discord"); });
  w.Click(_facebookButton, [] { App::OpenLink("facebook"); });
  w.Click(_vkButton, [] { App::OpenLink("vk"); });
  w.Click(_telegramButton, [] { App::OpenLink("telegram"); });
  w.Changed(_notTodayToggle, &PlayerAnnouncementPopup::TodayContinuePopup);
}

void PlayerAnnouncementPopup::Dismiss() {
  Window::Dismiss();
  // Unless the toggle was switched on, nothing is stored and the setting keeps its earlier value.
  if (!selectIsOn) return;
  Service<Settings>().SetInt(GarageRightPanel::ShowPlayerAnnouncementPopupStr(),
                             App::PlayerAnnouncementContditon()._timesOfDay);
}

void ArchiveRelatedPopup::Wire(Wiring& w) { w.Click(_linkButton, &ArchiveRelatedPopup::GotoUrl); }
void ArchiveRelatedPopup::GotoUrl() { App::OpenLink("facebook"); }
