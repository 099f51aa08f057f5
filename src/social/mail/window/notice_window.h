#pragma once

#include "social/mail/window/mail_page.h"
#include "ui/screens/keys.h"

class AnnouncementItem;
struct Announcement;

// The board with the game's notices, which are mails of two kinds, and with its news.
class NoticeWindow final : public MailPage {
 public:
  // `Invites` has the notices of events, `NewEmail` those about the service.
  enum class Tab { Invites, NewEmail, News };

  // After new notices have come: whatever is new is shown first when the board opens.
  void ChooseTab();
  void Show() override;

  void ShowClanInvites() { ActivateTab(Tab::Invites); }
  void ShowNewEmail() { ActivateTab(Tab::NewEmail); }
  void ShowNews() { ActivateTab(Tab::News); }
  // The tab with which the board opens if it has notices, but none is new.
  void SetInitialTab(Tab tab) { _initialTab = tab; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void ActivateTab(Tab tab);
  void Refresh();
  void RefreshNoticeTask();

  Tab _initialTab = Tab::Invites, _currentTab = _initialTab;
  ui::BoundList<Announcement> _news;

  std::vector<TabParts> _tabs;
  Ref<ListView> _newsList;
  Template<AnnouncementItem> _announcementItem;
  Ref<Text> _sevrerTime;
  FIELDS_AND(MailPage, _tabs, _newsList, _announcementItem, _sevrerTime)
};
