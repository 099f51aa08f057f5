#include "events/passport/unlock_extra_tips.h"

REGISTER_COMPONENT(UnlockExtraTips);

namespace {

constexpr const char* kTitles[] = {"pass.title", "pass.honour", "pass.war"};

}  // namespace

void UnlockExtraTips::Wire(Wiring& w) { w.Control("Collect", &UnlockExtraTips::Back); }

void UnlockExtraTips::OnCreated() {
  Window::OnCreated();
  EventOnCloseTransitionFinished.Bind(this, [this](Window&) {
    if (const auto closed = std::exchange(_closed, {})) closed();
  });
}

void UnlockExtraTips::Setup(int category, std::function<void()> closed) {
  _closed = std::move(closed);
  if (category < 0 || category >= std::ssize(kTitles)) return;
  _titleText->SetText(LocalizationKey(kTitles[category]).GetLocalized());
  _descrpitonText->SetText(LocalizationKey("pass.unlocked.text").GetLocalized());
}
