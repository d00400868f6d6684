/*
 * Turns chat messages and events into marked-up lines for the surfaces that show them. Each kind
 * of message has a table of formats, chosen by surface and by whether the player is the speaker,
 * and Fill adds the arguments in the order the formats count on. Login and system lines have no
 * table; they are whole texts that get a colour mark on two of the surfaces. The remaining
 * functions carry names through link tags and read the colour a line begins with.
 */
#include "social/chat/chat_lines.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "platform/device/text.h"
#include "room/users/custom_function_names.h"

namespace ChatLines {
namespace {

using F = ResourcesFileDefine::Chatting;

// The defaults keep an entry that a table leaves out a valid string: Fill makes a string_view of
// it, which must not be given a null pointer.
struct Format {
    const char *others = "", *own = "";
};
using Formats = std::array<Format, 4>;  // by ChatSurface

// clang-format off
constexpr Formats GENERAL{{{F::GeneralString, F::GeneralString_Me},
                           {F::GeneralString, F::GeneralString_Me},
                           {F::GeneralString_NoneUrl, F::GeneralString_NoneUrl_Me_Short},
                           {F::GeneralString, F::GeneralString_Me_Short}}};
constexpr Formats ANONYMOUS{{{F::GeneralString_NoneUrl, F::GeneralString_NoneUrl_Me},
                             {F::GeneralString_NoneUrl, F::GeneralString_NoneUrl_Me},
                             {F::GeneralString_NoneUrl, F::GeneralString_NoneUrl_Me_Short},
                             {F::GeneralString_NoneUrl, F::GeneralString_NoneUrl_Me_Short}}};
constexpr Formats CHANNEL{{{F::OtherString, F::OtherString_Me},
                           {F::OtherString, F::OtherString_Me},
                           {F::OtherString_NoneUrl, F::OtherString_NoneUrl_Me_Short},
                           {F::OtherString_Shop, F::OtherString_Shop_Me}}};
constexpr Formats DJ{{{F::GeneralString_NoneUrl, F::GeneralString_NoneUrl},
                      {},
                      {},
                      {F::OtherString_Shop, F::OtherString_Shop_Me}}};
// The two formats written out here take colour, name and text, without a link. With the colour
// ffffff, Ann's "hi" becomes "[ffffff][ Ann ][-] : hi".
constexpr Formats PLAIN{{{F::GeneralString, F::GeneralString_Me},
                         {F::GeneralString, F::GeneralString},
                         {"[{0}][ {1} ][-] : {2}", "[b][{0}][ {1} ][-] : {2}[/b]"},
                         {}}};
constexpr Formats WHISPER{{{F::WhisperString, F::WhisperString_Me},
                           {F::WhisperString, F::WhisperString_Me},
                           {F::WhisperString_NoneUrl, F::WhisperString_NoneUrl_Me_Short},
                           {F::WhisperString_Shop, F::WhisperString_Shop_Me}}};
// The shout formats take one argument more before the name, the headline, so everything after it
// moves up by one.
constexpr Formats SHOUT{{{F::ShoutString, F::ShoutString_Me},
                         {F::ShoutString, F::ShoutString_Me},
                         {"[{0}]<{1}>[ {2} ] : {3}[-]", "[b][{0}]<{1}>[ {2} ] : {3}[-][/b]"},
                         {F::ShoutString_Shop, F::ShoutString_Shop_Me}}};
// clang-format on

// A bracket of the name's own would begin or end a mark of the format's.
std::string WithoutBrackets(const std::string& name) {
    return Text::Replace(TextManager::CheckSpecialCharacter(name), "]", "］");
}

// After what the format takes first, it takes the link's target if it has a link, the name, and the text.
std::string Fill(const Formats& formats, ChatSurface surface, const std::string& speaker,
                 std::vector<TextArgument> arguments, const std::string& shownName, const std::string& text) {
    const Format& both = formats[size_t(surface)];
    // The speaker decides only between the two formats. The name on show can be another: the
    // receiver of the player's own whisper, or an anonymous nickname.
    std::string_view format = speaker == PlayerInfo::Inst()->m_Nickname ? both.own : both.others;
    // The link shifts the numbers that follow. After a single colour, a format with a link finds
    // the target at {1}, the name at {2} and the text at {3}; one without finds the name at {1}
    // and the text at {2}. A changed format has to keep to this.
    if (format.find("[url=") != format.npos) arguments.push_back(LinkTo(shownName));
    arguments.push_back(WithoutBrackets(shownName));
    arguments.push_back(text);
    return FillText(format, std::span<const TextArgument>(arguments));
}

// The bar's list keeps the colour of such a line on all its rows.
std::string Colored(ChatSurface surface, const std::string& line) {
    bool isMarked = surface == ChatSurface::Bar || surface == ChatSurface::Strip;
    return isMarked ? std::string(COLOR_MARK) + line : line;
}

}  // namespace

std::string LinkTo(const std::string& name) {
    // The percent sign goes first, or it would escape those of the brackets again. "a%[b]" becomes
    // "a%25%5Bb%5D".
    return Text::Replace(Text::Replace(Text::Replace(name, "%", "%25"), "[", "%5B"), "]", "%5D");
}

std::string NameOfLink(const std::string& target) {
    // The reverse order of LinkTo, with the percent sign last. A name that is itself "%5D" travels
    // as "%255D"; if "%25" were undone first, the result would then be taken for a bracket.
    return Text::Replace(Text::Replace(Text::Replace(target, "%5D", "]"), "%5B", "["), "%25", "%");
}

std::string Said(ChatSurface surface, const std::string& name, const std::string& text, ChatType type) {
    std::string color = F::GetTextColor(type);
    // A DJ's text is passed on as it comes, so this case has to stand before
    // CheckSpecialCharacter.
    if (type == ChatType::DJ) return Fill(DJ, surface, name, {color}, name, text);
    std::string words = TextManager::CheckSpecialCharacter(text);
    if (type == ChatType::General) {
        if (!PlayerInfo::Inst()->IsAnonymousMode()) return Fill(GENERAL, surface, name, {color}, name, words);
        // The real name still goes in as the speaker, so that players' own lines get the format
        // for their own.
        return Fill(ANONYMOUS, surface, name, {color}, CustomFunction::GetAnonymousNickName(name), words);
    }
    bool isChannel = type == ChatType::Fam || type == ChatType::Couple;
    // An empty result means that the surface has no line for this type. The window takes only
    // general, DJ, fam and couple messages from here.
    bool isLeftOut = type == ChatType::Dbg || type == ChatType::Wait || (surface == ChatSurface::Window && !isChannel);
    return isLeftOut ? "" : Fill(CHANNEL, surface, name, {color}, name, words);
}

std::string Plain(ChatSurface surface, const std::string& name, const std::string& text) {
    const char* color = surface == ChatSurface::Strip ? F::ShortChat : F::General;
    return Fill(PLAIN, surface, name, {color}, name, TextManager::CheckSpecialCharacter(text));
}

std::string Whispered(ChatSurface surface, const std::string& receiver, const std::string& sender,
                      const std::string& text) {
    bool isOwn = sender == PlayerInfo::Inst()->m_Nickname;
    std::string body = TextManager::GetText(isOwn ? TextEnum::WhisperTo : TextEnum::WhisperFrom, text);
    // The sender picks the format while the other side's name is shown: a whisper to Ann names
    // Ann, and so does one from her.
    return Fill(WHISPER, surface, sender, {F::Whisper}, isOwn ? receiver : sender, body);
}

std::string Shouted(ChatSurface surface, const std::string& name, const std::string& text, eHeadlineType headline,
                    eTextColorType color) {
    return Fill(SHOUT, surface, name, {F::GetTextColor(color), F::GetHeadlineString(headline)}, name,
                TextManager::CheckSpecialCharacter(text));
}

std::string FriendLogin(ChatSurface surface, const std::string& name, bool isLogin) {
    // Only a friend's login is left out of the strip; one in the fam gives a line there as well.
    if (surface == ChatSurface::Strip) return "";
    TextEnum text = isLogin ? TextEnum::Chat_Login : TextEnum::Chat_Logout;
    return Colored(surface, TextManager::GetText(text, name));
}

std::string FamLogin(ChatSurface surface, const std::string& name, bool isLogin) {
    TextEnum text = isLogin ? TextEnum::Chat_FamLogin : TextEnum::Chat_FamLogout;
    return Colored(surface, TextManager::GetText(text, name));
}

std::string System(ChatSurface surface, const std::string& text) {
    return Colored(surface, "[ffff00]" + text + "[-]");
}

// The operators' own colours count.
std::string Notice(const std::string& text) {
    return FillText(TextManager::GetText(TextEnum::Notice_Str), text);
}

std::string_view LeadingColor(std::string_view text) {
    // A colour tag is eight characters long, as in "[ffff00]". The result is a view into the
    // caller's text and must not outlive it.
    if (text.size() < 8 || text[0] != '[' || text[7] != ']') return {};
    // The digit is taken as unsigned because isxdigit is undefined for negative values, which the
    // bytes of non-English text can be where char is signed.
    bool isHex = std::ranges::all_of(text.substr(1, 6), [](unsigned char digit) { return std::isxdigit(digit); });
    return isHex ? text.substr(0, 8) : std::string_view();
}

bool NeedsDarkGround(std::string_view text) {
    if (text.starts_with("[b]")) text.remove_prefix(3);
    std::string_view tag = LeadingColor(text);
    if (tag.empty()) return false;
    // LeadingColor has made sure of six hex digits, so stoul can't throw here.
    unsigned long rgb = std::stoul(std::string(tag.substr(1, 6)), nullptr, 16);
    // A weighted brightness from 0 to 255. Yellow, ffff00, gives 76.5 + 153 = 229.5 and needs the
    // dark ground; red, ff0000, gives 76.5 and doesn't.
    return 0.3 * double(rgb >> 16) + 0.6 * double(rgb >> 8 & 0xff) + 0.1 * double(rgb & 0xff) > 170;
}

}  // namespace ChatLines
