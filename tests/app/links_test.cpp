/*
 * Checks that a local server listed under another form of its host name has no links before the
 * sign-in and serves its own pages after it.
 */
#include "app/links.h"

#include "support/game/game_test.h"

namespace {

struct LinksTest : AppTest {};

TEST_F(LinksTest, ALocalServerThatSeveralClientsShareHasThePagesToo) {
  const AppEnvironment own = server->Environment();
  Service<Environments>().all = {
      AppEnvironment(LocalizedHost(own.HostUrl()), own.Port(), own.UseSSL())};
  EXPECT_FALSE(App::HasLinks());
  SignIn();
  EXPECT_EQ(App::PageAddress("links/vk.html"), server->HttpUrl("/links/vk.html"));
}

}  // namespace
