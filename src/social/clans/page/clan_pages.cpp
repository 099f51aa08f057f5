/*
 * Keeps one list of page descriptions, filled by constructing ClanPage objects and searched by
 * tab.
 */
#include "social/clans/page/clan_pages.h"

namespace {

// A local static is created at the first call, so pages in other source files can register during
// static initialization in whatever order.
std::vector<ClanPageOptions>& ClanPages() {
  static std::vector<ClanPageOptions> pages;
  return pages;
}

bool Alerts(const ClanPageOptions& page) { return page.hasAlert && page.hasAlert(); }

}  // namespace

ClanPage::ClanPage(ClanPageOptions options) { ClanPages().push_back(std::move(options)); }

const ClanPageOptions* ClanPage::Find(SocialTab tab) {
  const auto found = std::ranges::find(ClanPages(), tab, &ClanPageOptions::tab);
  return found == ClanPages().end() ? nullptr : &*found;
}

bool ClanPage::HasAlert(SocialTab tab) {
  return std::ranges::any_of(ClanPages(), [tab](const ClanPageOptions& page) {
    // A parent tab also lights up for its child pages.
    return (page.tab == tab || SocialWindow::ParentOf(page.tab) == tab) && Alerts(page);
  });
}

bool ClanPage::HasAnyAlert() { return std::ranges::any_of(ClanPages(), Alerts); }
