/*
 * Keeps each player's letters, event notices and inbox claims, and pays what they hold. Requests
 * reach the stored box through MailboxOf, which first adds what is due and drops what has run out.
 * Named then turns the ids of a request into pointers into that box, which hold only until a
 * letter is added or erased. A reward is granted once, when its letter changes to the received
 * status. Other features put letters into the same box with SendLetter, so these follow the same
 * limits.
 */
#include "local_server/features/mail/mailbox.h"

#include <algorithm>

#include "data/rewards/annexes.h"
#include "data/rewards/owned_tanks.h"
#include "data/tanks/tank_data.h"
#include "engine/base/strings.h"
#include "local_server/economy/entries.h"
#include "local_server/economy/ledger.h"
#include "local_server/game_data/sections.h"
#include "local_server/routes.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pauses.h"
#include "metagame/records/user/email.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Email;

// The shortest life of a letter, counted from its start. An end time can lengthen it but not
// shorten it.
constexpr TimeSpan kKept = Days(30);
// Holds for letters, not for notices, and unclaimed rewards may push the list past it.
constexpr size_t kMostLetters = 60;

// The name must be unique among the notices, because GetEventNoticeEmails finds the letter of an
// entry again by its title.
struct LetterContent {
  std::string name;
  std::optional<LocalAnnex> annex;
  std::string link;  // A page in www/links/.
  std::string code;  // The gift code that claims it.
  int type = 0;      // 2 for a notice about events, 3 for one about the service.
  int level = 0;     // A notice comes from this level on.
  Schedule during;   // It stands on the board only while this runs, which by default is always.
  FIELDS(name, annex, link, code, type, level, during)
};

struct InboxContent {
  std::string name, link;
  int soft = 0, hard = 0, points = 0;
  FIELDS(name, link, soft, hard, points)
};

struct MailContent {
  static constexpr char kFile[] = "mail.json";
  std::vector<LetterContent> welcome;  // For everybody, at the first sign-in.
  std::vector<LetterContent> weekly;   // These come in turn, one each week.
  std::vector<LetterContent> notices;  // All of them, dated anew in each edition.
  Schedule noticeSchedule;
  std::vector<InboxContent> inbox;
  FIELDS(welcome, weekly, notices, noticeSchedule, inbox)
};

struct Mailbox {
  static constexpr char kKey[] = "mailbox";
  bool welcomed = false;
  // The last period that has brought something. MailboxOf acts when the current number differs,
  // and -1 stands for none so far.
  int64_t week = -1, noticeEdition = -1;
  std::vector<UserEmail> letters, notices;
  std::vector<UniqueId> claimedInbox;
  DateTime seen;  // When the player was last shown his mails.
  FIELDS(welcomed, week, noticeEdition, letters, notices, claimedInbox, seen)
};

// Title, body and link button are keys of texts, not texts. A letter named "hello" with the link
// "guide" gets "hello.title", "hello.body", "hello.link" and a link that ends in
// /links/guide.html. Each call makes a new id, so the same content sent twice is two letters.
UserEmail LetterOf(const LetterContent& content, const std::string& httpUrl, DateTime now) {
  return {
      .emailId = UniqueId::Generate(),
      .title = content.name + ".title",
      .body = content.name + ".body",
      .linkButton = content.link.empty() ? "" : content.name + ".link",
      .linkUri = content.link.empty() ? "" : fmt::format("{}/links/{}.html", httpUrl, content.link),
      .annex = content.annex ? std::optional(AnnexOf(*content.annex)) : std::nullopt,
      .startTime = now,
      .cdkey = content.code,
      .type = content.type};
}

// Reading a letter does not matter here. Only claiming ends its reward.
bool HoldsReward(const UserEmail& letter) {
  return letter.annex && letter.status != EMAIL_RECEIVED_REWARD;
}

// A letter that still holds a reward makes room for no other.
void Add(std::vector<UserEmail>& letters, UserEmail letter) {
  letters.push_back(std::move(letter));
  if (letters.size() <= kMostLetters) return;
  // New letters go to the end, so the first one without a reward is the oldest. If 60 unclaimed
  // rewards are there, a plain letter that arrives is itself the one that goes, and if all hold
  // rewards, the list grows.
  const auto oldest = std::ranges::find_if_not(letters, HoldsReward);
  if (oldest != letters.end()) letters.erase(oldest);
}

DateTime KeptUntil(const UserEmail& letter) {
  return std::max(letter.startTime + kKept, letter.endTime);
}

// Whether the player has missed a day or more.
bool IsAway(const Mailbox& box, DateTime now) { return now >= box.seen + Days(1); }

// The time in which the player stays away is added to that of each reward, so none runs out unseen.
void NoteVisit(Mailbox& box, DateTime now) {
  // A reward that started on day 0, was seen on day 10 and is met again on day 40 would have ended
  // on day 30. It gets 30 days more and now ends on day 60, so the 20 days that were left on day
  // 10 are left again.
  if (IsAway(box, now)) {
    // A letter that came during the absence counts it only from its own start. Letters with a gift
    // code are left out, since they do not run out.
    for (UserEmail& letter : box.letters)
      if (HoldsReward(letter) && letter.cdkey.empty())
        letter.endTime = KeptUntil(letter) + (now - std::max(box.seen, letter.startTime));
  }
  // Must come after the loop, which measures the absence from the old value.
  box.seen = now;
}

// Brings the letters that are due, and drops those that are no longer kept.
Mailbox& MailboxOf(Ledger& ledger) {
  Mailbox& box = ledger.State<Mailbox>();
  const MailContent& content = ContentOf<MailContent>();
  const std::string& url = ledger.transaction.host.httpUrl;
  // True only on the very first call, and sets the flag at the same time, so the welcome letters
  // cannot come twice.
  const bool isNew = !std::exchange(box.welcomed, true);
  if (isNew)
    for (const LetterContent& letter : content.welcome)
      Add(box.letters, LetterOf(letter, url, ledger.now));
  const Period week = kWeekly.Latest(ledger.now);
  // A player who has missed several weeks gets the current letter only. The week is noted even
  // when there are no weekly letters, because the exchange is done first.
  if (std::exchange(box.week, week.number) != week.number && !content.weekly.empty())
    Add(box.letters, LetterOf(content.weekly[week.Turn(content.weekly.size())], url, ledger.now));
  // This runs before NoteVisit, so the absence is still the old one. A reward that ran out while
  // the player was away is spared here, and GetUserEmails then gives it new time. Without the
  // exception it would be gone before that.
  std::erase_if(box.letters, [&](const UserEmail& letter) {
    return letter.cdkey.empty() && KeptUntil(letter) <= ledger.now &&
           !(HoldsReward(letter) && IsAway(box, ledger.now));
  });
  const Period edition = content.noticeSchedule.Latest(ledger.now);
  if (std::exchange(box.noticeEdition, edition.number) != edition.number) {
    // A new edition replaces all notices, with new ids and statuses, so an old one that was not
    // claimed is lost.
    box.notices.clear();
    for (const LetterContent& notice : content.notices) {
      // What was announced before the player came does not open the board, so it brings nothing.
      if (isNew && notice.annex) continue;
      // Dated from the start of the edition, not from the visit, so all players see the same date.
      box.notices.push_back(LetterOf(notice, url, edition.start));
      if (isNew) box.notices.back().status = EMAIL_RECEIVED_REWARD;
    }
  }
  return box;
}

// The letters and notices that the request names, each of them once.
std::vector<UserEmail*> Named(Mailbox& box, const Json& body) {
  // Ids that match nothing are left out silently, so a caller that needs all of them must check
  // for itself. The pointers lead into the box's own lists, so MailboxOf must not be called again
  // while they are in use.
  std::vector<UserEmail*> named;
  for (const std::string_view text : Split(body["emailId"].AsString(), ',')) {
    const UniqueId id = UniqueId::ParseOrEmpty(text);
    for (auto* list : {&box.letters, &box.notices})
      for (UserEmail& letter : *list)
        if (letter.emailId == id && std::ranges::count(named, &letter) == 0)
          named.push_back(&letter);
  }
  return named;
}

void KeepLanguage(Ledger& ledger, const Json& body) {
  // A request without a language leaves the stored one as it is.
  if (const Json& language = body["lang"]; language.IsString())
    ledger.transaction.Record(ledger.user.id).Set("locale", language);
}

Json GetUserEmails(Ledger& ledger, const Json& body) {
  KeepLanguage(ledger, body);
  Mailbox& box = MailboxOf(ledger);
  // Only this request counts as a visit. It comes before the writing, so the client gets the
  // lengthened end times.
  NoteVisit(box, ledger.now);
  return Json::Object{{"emails", WriteJson(box.letters)}};
}

Json GetEventNoticeEmails(Ledger& ledger, const Json& body) {
  KeepLanguage(ledger, body);
  // A copy, so the filter below only hides. A notice whose level or time is reached later in the
  // edition then appears with its status intact.
  std::vector<UserEmail> notices = MailboxOf(ledger).notices;
  for (const LetterContent& notice : ContentOf<MailContent>().notices) {
    if (notice.level > ledger.PlayerLevel() || !WithPauses(notice.during).Running(ledger.now))
      std::erase_if(
          notices, [&](const UserEmail& letter) { return letter.title == notice.name + ".title"; });
  }
  return Json::Object{{"emails", WriteJson(notices)}};
}

Json MarkEmailAsRead(Ledger& ledger, const Json& body) {
  // Only unread letters change, so naming a claimed one again does not reopen its reward. A letter
  // without a reward goes straight to the received status, as there is nothing left to do with it.
  for (UserEmail* letter : Named(MailboxOf(ledger), body))
    if (letter->status == EMAIL_UNREAD)
      letter->status = letter->annex ? EMAIL_AVAILABLE_REWARD : EMAIL_RECEIVED_REWARD;
  return {};
}

Json ReceiveEmailReward(Ledger& ledger, const Json& body) {
  const std::vector<UserEmail*> letters = Named(MailboxOf(ledger), body);
  const auto isOpen = [](const UserEmail* letter) { return HoldsReward(*letter); };
  // All or nothing: a single letter that is claimed already or has no reward refuses the whole
  // request, before anything is changed.
  if (letters.empty() || !std::ranges::all_of(letters, isOpen)) throw Refusal{"nothing to claim"};
  // The client books every letter that it has named, also one that has just run out.
  for (const std::string_view id : Split(body["emailId"].AsString(), ',')) {
    if (std::ranges::count(letters, UniqueId::ParseOrEmpty(id), &UserEmail::emailId) == 0)
      throw Refusal{"a letter is no longer kept"};
  }
  LocalAnnex rewards;
  for (UserEmail* letter : letters) {
    // Has to happen while the pointers still hold, which is until the tanks are paid for below.
    letter->status = EMAIL_RECEIVED_REWARD;
    Utils::EmailAnnexMerge(rewards, Utils::ConvertLocalAnnex(*letter->annex));
  }
  PayForOwnedTanks(ledger, rewards);  // Adds a letter, which invalidates `letters`.
  ledger.Grant(rewards);
  return WriteJson(HandlerResponses::ChestRewardsContent{ledger.receipt.chestRewards});
}

Json DelEmail(Ledger& ledger, const Json& body) {
  Mailbox& box = MailboxOf(ledger);
  // The ids are copied first, because erasing moves the letters and would leave the pointers on
  // others.
  std::vector<UniqueId> ids;
  for (const UserEmail* letter : Named(box, body)) ids.push_back(letter->emailId);
  for (auto* list : {&box.letters, &box.notices})
    std::erase_if(*list, [&](const UserEmail& letter) {
      return std::ranges::count(ids, letter.emailId) > 0;
    });
  return {};
}

// The inbox.

UniqueId IdOf(const InboxContent& message) {
  // The id follows from the name alone, so it stays the same without being stored. Renaming a
  // message makes it a new one, which can be claimed again by those who had claimed it.
  return UniqueId::GenerateName(UniqueId::NamespaceOID, "inbox " + message.name);
}

Json GetInboxMessages(Ledger& ledger, const Json&) {
  const Mailbox& box = MailboxOf(ledger);
  std::vector<HandlerResponses::InboxMessageResponse> messages;
  for (const InboxContent& message : ContentOf<MailContent>().inbox) {
    // Messages stay in the content, and the player's state only lists those he has claimed.
    if (std::ranges::count(box.claimedInbox, IdOf(message)) > 0) continue;
    const std::string link =
        message.link.empty()
            ? ""
            : fmt::format("{}/links/{}.html", ledger.transaction.host.httpUrl, message.link);
    messages.push_back({.id = IdOf(message),
                        .title = message.name + ".title",
                        .message = message.name + ".body",
                        .softCurrencyGain = message.soft,
                        .hardCurrencyGain = message.hard,
                        .globalPointsGain = message.points,
                        .linkUrl = link});
  }
  return Json::Object{{"result", WriteJson(messages)}};
}

Json ClaimInboxRewards(Ledger& ledger, const Json& body) {
  Mailbox& box = MailboxOf(ledger);
  const auto& inbox = ContentOf<MailContent>().inbox;
  // Works out the id of each message to compare it, as the content holds names only.
  const auto message = std::ranges::find(inbox, IdIn(body["inboxId"]), IdOf);
  if (message == inbox.end() || std::ranges::count(box.claimedInbox, IdOf(*message)) > 0)
    throw Refusal{"nothing to claim"};
  box.claimedInbox.push_back(IdOf(*message));
  ledger.Apply(CurrencyChange(message->soft, message->hard));
  ledger.Apply(TechPointsChange(message->points));
  return Json::Object{{"claimedAt", ledger.now}};
}

const Routes kMailboxRoutes("metagame.metagameHandler",
                            {{"getUserEmails", Booked(GetUserEmails)},
                             {"getEventNoticeEmails", Booked(GetEventNoticeEmails)},
                             {"markEmailAsRead", Booked(MarkEmailAsRead)},
                             {"receiveEmailReward", Booked(ReceiveEmailReward)},
                             {"delEmail", Booked(DelEmail)},
                             {"reportAbuse", NothingToDo}});
const Routes kInboxRoutes("metagame.inboxHandler",
                          {{"getInboxMessages", Booked(GetInboxMessages)},
                           {"claimInboxRewards", Booked(ClaimInboxRewards)}});

// Energy that finds no room waits in one letter, which begins its time anew.
const OnEnergyLeft kKeepEnergy([](Ledger& ledger, int energy) {
  Mailbox& box = MailboxOf(ledger);
  // A letter that has been read but not claimed still counts. One that is claimed has been paid
  // and must not be added again.
  const auto kept = std::ranges::find_if(box.letters, [](const UserEmail& letter) {
    return letter.title == "energyLeft.title" && letter.status != EMAIL_RECEIVED_REWARD;
  });
  if (kept != box.letters.end()) {
    // Read before the letter is erased. With 30 waiting and 20 new, the old letter goes and one
    // with 50 is sent.
    energy += kept->annex->energy;
    box.letters.erase(kept);
  }
  SendLetter(ledger, "energyLeft", Annex{{.energy = energy}});
});

}  // namespace

void SendLetter(Ledger& ledger, std::string_view name,
                std::optional<HandlerResponses::Email::Annex> annex, std::string_view body) {
  // The address is empty because a letter made from a name alone has no link to build.
  UserEmail letter = LetterOf({.name = std::string(name)}, "", ledger.now);
  if (!body.empty()) letter.body = fmt::format("{}.body", body);
  letter.annex = std::move(annex);
  Add(MailboxOf(ledger).letters, std::move(letter));
}

void PayForOwnedTanks(Ledger& ledger, const LocalAnnex& rewards) {
  LocalAnnex coins;
  // Only the tanks are taken over, so any coins that come out are for tanks and not part of the
  // rewards themselves.
  coins.tanks = rewards.tanks;
  Utils::PayForOwnedTanks(coins, [&](const auto& tank) { return ledger.Tank(IdOf(tank)); });
  // Otherwise the letter would hand out the tanks as well as their price.
  coins.tanks.clear();
  if (coins.softCurrency > 0) SendLetter(ledger, "tankOwned", AnnexOf(coins));
}

void SendGiftsLeft(Ledger& ledger, const std::vector<LocalAnnex>& gifts, std::string_view name,
                   std::string_view body) {
  LocalAnnex all;
  // Gifts are merged into one, so many of them take only one place in the mailbox.
  for (const LocalAnnex& gift : gifts) Utils::EmailAnnexMerge(all, gift);
  if (!gifts.empty()) SendLetter(ledger, name, AnnexOf(all), body);
}

}  // namespace LocalServer
