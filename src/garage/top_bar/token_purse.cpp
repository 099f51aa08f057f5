#include "garage/top_bar/token_purse.h"

#include "app/session.h"
#include "commerce/store/window/exchange.h"
#include "data/tokens/token_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TokenPurse);

void TokenPurse::Wire(Wiring& w) {
  w.Click(_button, [] {
    // A page that may not be left, such as the wait for a battle, stays on top.
    if (App::ScreenManager()->CanDismissExternal()) App::ShowExchange();
  });
}

void TokenPurse::Show(const TokenData& token) {
  _picture->SetSprite(token.Thumbnail());
  _amount->CountTo(App::UserProfile().GetTokenDataAmount(token.UniqueId()));
}
