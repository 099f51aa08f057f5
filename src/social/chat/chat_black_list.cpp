/*
 * Replaces listed words in a text by asterisks. The text is split at blanks, each piece is reduced
 * to its lower-case word characters, and the result is looked up in a set. That set comes from the
 * remote configuration, with a built-in list as the default. A change of the configuration only
 * sets a flag, and the next call of Filter rebuilds the set.
 */
#include "social/chat/chat_black_list.h"

#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include "engine/base/strings.h"
#include "engine/canvas/text/unicode.h"
#include "platform/remote_config/remote_config.h"

namespace {

// Only words in lower case that are made of letters, digits and underscores can ever match.
constexpr std::string_view kWords =
    "anal anus arse arsehole ass asses asshole assholes ballsack bastard bastards bitch bitches "
    "bitching blowjob blow_job bollocks boner boob boobs bugger bullshit bullsh1t butthole "
    "buttplug clit clitoris cock cocks cocksucker crap cum cumshot cunt cunts damn dick dickhead "
    "d1ck dildo douche douchebag dumbass dyke ejaculate fag faggot fags fatass fck fcking fuck "
    "fucked fucker fuckers fuckface fuckhead fuckin fucking fucks fuckwit fuk fuker fuking f4ck "
    "fvck goddamn handjob hooker horny jackass jerkoff jizz kike kkk masturbate milf "
    "motherfucker motherfuckers motherfucking mofo mthrfckr muff nazi nazis nigga nigger niggers "
    "nutsack nympho orgasm orgy paedophile pedo pedophile penis phuck piss pissed pissing porn "
    "porno prick pube pussy pussies p0rn queef rape raped rapist rectum retard retarded scrotum "
    "semen sex shag shit shite shithead shits shitting shitty sh1t skank slut sluts slutty "
    "sodomy spic sperm spunk stfu tard testicle tit tits titties titty turd twat twats vagina "
    "vulva wank wanker wankers whore whores wtf xxx a55hole assclown asshat assh0le asswipe "
    "b00bs b1tch beaner bellend biatch bitchass bukkake bumfuck c0ck c0cksucker clusterfuck "
    "cocksucking cvnt d1ckhead dickless dickwad dipshit dumbfuck dumbshit f0ck fatfuck fuckboy "
    "fucktard fuckwad fuck_you gangbang gook horseshit jack_off jackoff jerk_off motherfuck "
    "n1gga n1gger pissoff pu55y sh1thead shitbag shitface shitfaced shithole shitload shitstain "
    "shitter tranny w4nker wetback wh0re "
    "бля блядь блять бляди блядина блядский гандон гондон говно говнюк дерьмо долбоеб долбоёб "
    "ебал ебало ебан ебаный ебанутый ебать ебаться ебет ёбаный еблан ебу ебучий жопа залупа "
    "заебал заебись мразь мудак мудаки мудила нахуй нахер наебал отъебись охуел охуеть пидар "
    "пидарас пидор пидорас пидоры пизда пиздец пиздеть пиздабол пиздюк поебать похуй проебал "
    "сука суки сучка ублюдок уебан уебок уёбок уебище хер херня хуесос хуета хуйло хуйня хуя хуй "
    "хуи шалава шлюха шлюхи выебать выебон доебаться долбоебы ебанат ебанутая ебанько ебись ебло "
    "ебнутый ебучая жопу манда мандавошка минет мудозвон наебать нахуя охуели охуенно охуительно "
    "педик педрила пизди пиздит пиздюлей пизду похую поебень разъебай распиздяй спиздил сучара "
    "сучий трахать трахнуть хуево хуёво хуем хуесосы хули шалавы шлюшка "
    "arschloch ficken fick fotze hure hurensohn scheisse scheiße schlampe wichser connard "
    "connasse encule enculé merde nique pute putain salope cabron cabrón chinga coño culero "
    "gilipollas joder maricon maricón mierda pendejo pinga polla puta putas puto verga cazzo "
    "coglione figa merda minchia puttana stronzo troia vaffanculo buceta caralho cacete foda "
    "foder fodase porra viado kurwa chuj chuja cipa jebac jebać pierdol pierdole pierdolę pizda "
    "skurwysyn suka amk amına orospu piç sikerim siktir yarak göt 傻逼 操你妈 他妈的 妈的 婊子 "
    "混蛋 くそ 死ね 씨발 "
    "개새끼 병신 arschgeige fotzen missgeburt spast wixer batard bâtard couilles niquer pétasse "
    "hijoputa hijueputa malparido mamaguevo arrombado cuzão filhadaputa vadia frocio jebany "
    "kurwy spierdalaj dziwka amcık ibne kahpe klootzak kontol memek putangina";

// Letters with their marks, decimal digits and connectors such as the underscore.
bool IsWordCharacter(char32_t c) {
  // The macro gives a mask with the one bit of the character's category, so a single test covers
  // all the categories allowed. The digit 4 passes; a hyphen does not, because dashes have a
  // category of their own.
  constexpr uint32_t kWordCategories = U_GC_L_MASK | U_GC_M_MASK | U_GC_ND_MASK | U_GC_PC_MASK;
  return U_GET_GC_MASK(static_cast<UChar32>(c)) & kWordCategories;
}

// The form in which a piece is compared: "Crap!!" and "c.r.a.p" both become "crap". A piece made
// only of punctuation becomes empty.
std::string Cleaned(std::string_view piece) {
  std::string lower;
  icu::UnicodeString::fromUTF8({piece.data(), static_cast<int32_t>(piece.size())})
      .toLower(icu::Locale::getRoot())
      .toUTF8String(lower);
  // Characters are judged as whole code points, since a letter outside ASCII takes several bytes
  // in UTF-8.
  std::u32string cleaned = DecodeUtf8(lower);
  std::erase_if(cleaned, [](char32_t c) { return !IsWordCharacter(c); });
  return EncodeUtf8(cleaned);
}

// Splits at the blank alone, not at tabs or line breaks. Two blanks in a row give an empty piece
// between them, so that Filter can restore both. An empty text gives one empty piece.
std::vector<std::string> Pieces(std::string_view text) {
  std::vector<std::string> pieces;
  for (size_t start = 0;;) {
    const size_t end = text.find(' ', start);
    // For the last piece no blank is found and the length comes out far too large; substr cuts it
    // to what is left.
    pieces.emplace_back(text.substr(start, end - start));
    if (end == text.npos) return pieces;
    start = end + 1;
  }
}

}  // namespace

std::vector<std::string> ChatBlackList::Config::DefaultWords() { return Pieces(kWords); }

const ChatBlackList::Config& ChatBlackList::Config::Default() {
  // Built at the first call and kept to the end of the program, so the reference stays valid.
  static const Config config;
  return config;
}

ChatBlackList::ChatBlackList() {
  ZRV::Modules::RemoteConfig::Changed().Bind(this, &ChatBlackList::RebuildSet);
}

ChatBlackList::Config ChatBlackList::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get("ChatBlackList", Config::Default());
}

std::string ChatBlackList::Filter(std::string_view text) {
  // The flag is cleared as it is read, so several changes between two texts cost one rebuild. It
  // starts out set, which makes the first call build the set.
  if (std::exchange(_rebuildSet, false)) {
    // The words enter the set as they are written, without the cleaning that the text goes
    // through.
    const std::vector<std::string> words = GetConfig().Words;
    _wordsSet = {words.begin(), words.end()};
  }
  std::string filtered;
  // Only a whole piece can match: "Oh crap! ok" becomes "Oh *** ok " with a blank at the end,
  // while "scrap" stays. A piece that does not match is copied unchanged, with its capitals and
  // punctuation.
  for (const std::string& piece : Pieces(text))
    filtered += (_wordsSet.contains(Cleaned(piece)) ? "***" : piece) + " ";
  return filtered;
}
