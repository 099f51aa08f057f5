/*
 * Fills a notice with the title, text and icon of one pass category, and hands control back to its
 * caller once the closing transition has finished.
 */
#include "events/passport/unlock_extra_tips.h"

REGISTER_COMPONENT(UnlockExtraTips);

namespace {

struct Look {
  const char *title, *description, *icon;
};

// One for each category.
constexpr Look kLooks[] = {
    {"pass.title", "pass.unlocked.text", "sprites/passes/ticket_deluxe"},
    {"pass.honour", "pass.unlocked.honour", "sprites/passes/honour_medal_gold"},
    {"pass.war", "pass.unlocked.war", "sprites/passes/war_prize"}};

}  // namespace

void UnlockExtraTips::Wire(Wiring& w) { w.Control("Collect", &UnlockExtraTips::Back); }

void UnlockExtraTips::OnCreated() {
  Window::OnCreated();
  EventOnCloseTransitionFinished.Bind(this, [this](Window&) {
    // The callback is taken out before it runs, so a second close finds nothing to call.
    if (const auto closed = std::exchange(_closed, {})) closed();
  });
}

void UnlockExtraTips::Setup(int category, std::function<void()> closed) {
  _closed = std::move(closed);
  // A category outside the table leaves the texts and icon as they are; the callback is already
  // stored and still runs.
  if (category < 0 || category >= std::ssize(kLooks)) return;
  const Look& look = kLooks[category];
  _titleText->SetText(LocalizationKey(look.title).GetLocalized());
  _descrpitonText->SetText(LocalizationKey(look.description).GetLocalized());
  _icon->SetSprite(look.icon);
}
