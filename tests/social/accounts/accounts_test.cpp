/*
 * Plays the sign-in and account linking through the real options window against a local server,
 * and tests the Apple platform by itself with a scripted service. The usual path opens the
 * Accounts tab, signs in on the local sheet, waits for the link state and then looks at the
 * window, the profile and the server's own record of the player. Facebook needs a tap on its link
 * button, while Google Play links by itself after the sign-in. Changes made directly on the server
 * reach the client only through a resync.
 */
#include "app/scenes.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "garage/settings/options_window.h"
#include "social/accounts/apple_platform.h"
#include "social/accounts/facebook_platform.h"
#include "social/accounts/link_account_ui_block.h"
#include "social/accounts/local_sign_in.h"
#include "social/accounts/sign_in_sheet.h"
#include "social/profiles/link_account_found_window.h"
#include "support/game/claims_test.h"
#include "ui/popups/popup_builder.h"

using testing::HasSubstr;

namespace {

class AccountsTest : public ClaimsTest {
 public:
  // The local sign-in is installed before the game is entered, so the login buttons lead to its
  // sheet.
  AccountsTest() {
    LocalSignIn::Install();
    Enter();
  }

  // A failed ASSERT leaves only this helper; the calling test runs on, and its later steps fail as
  // well.
  void OpenAccounts() {
    Stack().AppendWindow(ui::Get<OptionsWindow>());
    ASSERT_TRUE(Shows(ui::Get<OptionsWindow>()));
    ui.Tap(ui::Get<OptionsWindow>(), "_tabs/Accounts");
  }
  LinkAccountUIBlock& Block(std::string_view name) {
    return ui.Get<LinkAccountUIBlock>(ui::Get<OptionsWindow>(), name);
  }
  LinkAccountUIBlock& Facebook() { return Block("_facebookAccount"); }
  LinkAccountBase& Link() { return App::Get<FacebookLinkAccount>(); }

  // An empty name cancels the sheet instead of signing in. With reconnects the resync happens
  // while the sign-in is pending, and the sheet is looked up only afterwards.
  void SignInOnSheet(std::string_view name, bool reconnects = false,
                     std::string_view block = "_facebookAccount") {
    ui.Tap(&Block(block), "_loginButton");
    if (reconnects) Resync();
    const Ref<SignInSheet> sheet = world.FindFirst<SignInSheet>();
    ASSERT_TRUE(sheet);
    ui.Type(sheet, "_name", name);
    Wait(0.5);
    ui.Picture("accounts_sheet");
    ui.Tap(sheet, name.empty() ? "_cancelButton" : "_signInButton");
    world.Step(kFrame);
  }
  // Plays on until the Facebook link has the given state and returns false when the limit of 20 is
  // reached first. States can pass quickly, so a test should wait for them in the order they
  // occur.
  bool Reaches(LinkState state) {
    return PlayUntil([&] { return Link().State() == state; }, 20);
  }
  // The button with index 1 is the one that agrees.
  void Confirm() {
    const Ref<PopUpBuilder> question = world.FindFirst<PopUpBuilder>();
    ASSERT_TRUE(question);
    ui.Picture("accounts_question");
    ui.Tap(question, "_buttons[1]");
  }
};

TEST_F(AccountsTest, AnAccountIsLinkedAndTakenUpOnAnotherDevice) {
  // Created first so that it sees the log of the whole test; the last line checks that the
  // player's id was never written there.
  const LogCapture log;
  OpenAccounts();
  ui.Picture("accounts_signed_out");
  SignInOnSheet("");
  EXPECT_TRUE(Reaches(LinkState::LoginNeeded));
  EXPECT_FALSE(Profile().AccountSynced());

  // Empty means signed in with nothing linked to this identity yet, so the link has to be asked
  // for.
  SignInOnSheet("anna");
  ASSERT_TRUE(Reaches(LinkState::Empty));
  ui.Tap(&Facebook(), "_linkButton");
  ASSERT_TRUE(Reaches(LinkState::Linked));
  ui.Picture("accounts_linked");
  EXPECT_TRUE(Profile().AccountSynced());
  const std::string name = Profile().Nickname();
  EXPECT_EQ(ui.TextOf(&Facebook(), "_userName"), name);

  // Another device: it knows another player, and has never signed in.
  Link().Logout();
  // Everything runs in one process with one settings store, so what a really different device
  // would lack has to be deleted by hand.
  Service<Settings>().DeleteKey("ValidUserFacebookPlatform");
  App::ChangeCurrentPlayer({});
  EXPECT_EQ(App::Env().GUID(), "");  // Any other text would have to be an id.
  Settle();
  // The switch back to kPlayer later on proves something only if this is another player.
  ASSERT_NE(Profile().Id(), kPlayer);
  Wait(1);
  OpenAccounts();
  SignInOnSheet("anna");
  // The same identity now arrives at Linked without a tap on the link button, because an account
  // exists for it. The block shows the name of that account, not of the current player, and offers
  // no removal.
  ASSERT_TRUE(Reaches(LinkState::Linked));
  EXPECT_EQ(ui.TextOf(&Facebook(), "_userName"), name);
  EXPECT_FALSE(ui.Visible(&Facebook(), "_removeAccountButton"));
  Wait(0.5);
  ui.Picture("accounts_other");

  // The two accounts are compared whenever the player asks.
  const auto both = ui::Get<LinkAccountFoundWindow>();
  const auto isCompared = [&] { return ui.Visible(both, "_cards"); };
  // Signing in alone must not open the comparison.
  EXPECT_FALSE(isCompared());
  ui.Tap(&Facebook(), "_loadAccountButton");
  ASSERT_TRUE(PlayUntil(isCompared, 10));
  Wait(0.5);
  ui.Picture("accounts_found");
  // Keeping the current player closes the window and decides nothing for good: the next tap
  // compares again.
  ui.Tap(both, "_keepButton");
  Wait(0.5);
  EXPECT_FALSE(isCompared());
  ui.Tap(&Facebook(), "_loadAccountButton");
  ASSERT_TRUE(PlayUntil(isCompared, 10));
  ui.Tap(both, "_loadButton");
  Wait(0.5);
  // Loading replaces the current player, so it takes a second confirmation.
  Confirm();
  ASSERT_TRUE(PlayUntil([&] { return Profile().Id() == kPlayer; }));
  ASSERT_TRUE(PlayUntil([] { return App::ChangingScene(); }));  // The garage is another player's.
  Settle();

  // Unlinked, the device forgets the account.
  OpenAccounts();
  ASSERT_TRUE(Reaches(LinkState::Linked));
  ui.Tap(&Facebook(), "_removeAccountButton");
  Wait(0.5);
  Confirm();
  // Once unlinked, the device goes on with a different player.
  ASSERT_TRUE(PlayUntil([&] { return Profile().Id() != kPlayer; }));
  Settle();
  // The server's record must have lost the link too, not just the window.
  EXPECT_EQ(server->Player(kPlayer)["fbId"].AsString(), "");
  EXPECT_EQ(log.Count(kPlayer.ToString()), 0);
}

TEST_F(AccountsTest, WhatAnotherDeviceHasUnlinkedIsNoLongerCalledSafe) {
  OpenAccounts();
  SignInOnSheet("anna");
  ASSERT_TRUE(Reaches(LinkState::Empty));
  ui.Tap(&Facebook(), "_linkButton");
  ASSERT_TRUE(Reaches(LinkState::Linked));

  // The other link doesn't hide it.
  server->EditPlayer(kPlayer, [](Json& player) {
    player.Remove("fbId");
    player.Set("googleplayId", "bert");
  });
  Resync();
  // The sign-in itself survives, so the state is Empty and not LoginNeeded.
  EXPECT_TRUE(Reaches(LinkState::Empty));
  EXPECT_FALSE(ui.Visible(&Facebook(), "_isSafe"));
}

TEST_F(AccountsTest, GooglePlayLinksByItselfButNotWhatAnotherDeviceHasUnlinked) {
  const auto& google = App::Get<GooglePlayLinkAccount>();
  const auto reaches = [&](LinkState state) {
    return PlayUntil([&] { return google.State() == state; }, 20);
  };
  OpenAccounts();
  SignInOnSheet("anna", false, "_googlePlayAccount");
  // No link button is tapped here: signing in was enough.
  ASSERT_TRUE(reaches(LinkState::Linked));
  EXPECT_EQ(server->Player(kPlayer)["googleplayId"].AsString(), "anna");

  // Twice, because the first connect after the unlinking could behave well and the next one still
  // link again.
  for (int connect = 0; connect < 2; ++connect) {
    server->EditPlayer(kPlayer, [](Json& player) { player.Remove("googleplayId"); });
    Resync();
    EXPECT_TRUE(reaches(LinkState::Empty));
    // Gives an unwanted automatic link time to happen before the server is asked.
    Wait(1);
    EXPECT_EQ(server->Player(kPlayer)["googleplayId"].AsString(), "");
  }
  // A link to another platform doesn't bring it back.
  SignInOnSheet("anna");
  ASSERT_TRUE(Reaches(LinkState::Empty));
  ui.Tap(&Facebook(), "_linkButton");
  ASSERT_TRUE(Reaches(LinkState::Linked));
  // The resync comes after Facebook is linked, when a general check of the links could also
  // restore the Google one.
  Resync();
  Wait(1);
  EXPECT_TRUE(reaches(LinkState::Empty));
}

// The identity may have an account, which the player wants to take up.
TEST_F(AccountsTest, WithoutAnAnswerNothingIsLinked) {
  const auto& google = App::Get<GooglePlayLinkAccount>();
  OpenAccounts();
  // Two answers in a row are held back. A missing answer must not be taken for "no account",
  // because Google Play would then link at once; the state falls back to LoginNeeded instead.
  server->Next("metagame.userHandler.getUserWithGoogleplayId", LocalServer::Mishap::Withhold, 2);
  SignInOnSheet("anna", false, "_googlePlayAccount");
  EXPECT_TRUE(PlayUntil([&] { return google.State() == LinkState::LoginNeeded; }));
  EXPECT_EQ(server->Player(kPlayer)["googleplayId"].AsString(), "");
}

TEST_F(AccountsTest, AnIdentityBelongsToOneAccount) {
  // The player is already linked to somebody else on the server, while anna has no account.
  server->EditPlayer(kPlayer, [](Json& player) { player.Set("fbId", "somebody"); });
  OpenAccounts();
  SignInOnSheet("anna", true);
  ASSERT_TRUE(Reaches(LinkState::Empty));
  ui.Tap(&Facebook(), "_linkButton");
  // The attempt really starts and is then refused, which brings the state back to Empty with a
  // message.
  ASSERT_TRUE(Reaches(LinkState::Linking));
  ASSERT_TRUE(Reaches(LinkState::Empty));
  const Ref<PopUpBuilder> message = world.FindFirst<PopUpBuilder>();
  ASSERT_TRUE(message);
  EXPECT_THAT(ui.TextOf(message, "_content"), HasSubstr("Facebook"));
  // The refused attempt must not overwrite the link that was there.
  EXPECT_EQ(server->Player(kPlayer)["fbId"].AsString(), "somebody");
}

// Answers each request at once and on the same call, from fields that the test changes between the
// steps.
struct ScriptedApple final : Social::AppleService {
  bool IsSupported() const override { return supported; }
  void GetCredentialState(const std::string&,
                          std::function<void(const StateResult&)> done) override {
    done({state, ""});
  }
  void FullLogin(std::function<void(const SignInResult&)> done) override {
    // The credential lives only until the callback returns, so a receiver has to copy what it
    // wants to keep.
    const Credential credential{"id", nickname, "token", "code"};
    done({&credential, ""});
  }

  bool supported = true;
  CredentialState state = CredentialState::Authorized;
  std::string nickname = "Anna";
};

using ApplePlatformTest = WorldTest;

TEST_F(ApplePlatformTest, ASignInIsRememberedUntilItIsRevoked) {
  const auto service = std::make_shared<ScriptedApple>();
  // Provided first, so that the service is there when the platform is added.
  world.Provide<Social::AppleService>(service);
  auto& platform = Add<Social::ApplePlatform>();
  std::vector<bool> answers;
  const auto answer = [&](bool success) { answers.push_back(success); };
  using testing::ElementsAre;

  platform.Authenticate(answer);  // Nothing is remembered, and no dialog comes.
  platform.ShowNativeLogin(answer);
  // A later sign-in may come without a name; the one remembered from the first must survive, as
  // the check on Anna shows.
  service->nickname = "";
  platform.ShowNativeLogin(answer);
  platform.Authenticate(answer);
  // The first false is the attempt with nothing remembered; after the two dialogs the silent one
  // succeeds as well.
  EXPECT_THAT(answers, ElementsAre(false, true, true, true));
  EXPECT_EQ(platform.UserName(), "Anna");

  answers.clear();
  // A revoked credential fails the silent sign-in and clears the user id, but a new dialog still
  // succeeds.
  service->state = Social::AppleService::CredentialState::Revoked;
  platform.Authenticate(answer);
  EXPECT_EQ(platform.UserId(), "");
  platform.ShowNativeLogin(answer);
  // Without support the dialog fails, even though the scripted login itself would have succeeded.
  service->supported = false;
  platform.ShowNativeLogin(answer);
  EXPECT_THAT(answers, ElementsAre(false, true, false));
}

}  // namespace
