#pragma once
#include "social/chat_types.h"

// Where a line is shown: the full window, the bar of lobby and room, the strip in a song, the shop's one line.
enum class ChatSurface { Window, Bar, Strip, Shop };

// How what was said reads on each surface. A line is empty where that surface leaves it out.
namespace ChatLines {

// A line for a ChatTextList may begin with these, in this order. The second is followed by a colour tag.
constexpr std::string_view BOLD_MARK = "#@Bold#@", COLOR_MARK = "#@BC#@";
// Keeps a label from mixing its own colour, that of plain words, into those that a line names.
constexpr const char* TRUE_COLORS = "[c]";

// A name as the target of a link, which ends at its first bracket, and back.
std::string LinkTo(const std::string& name);
std::string NameOfLink(const std::string& target);

std::string Said(ChatSurface surface, const std::string& name, const std::string& text, ChatType type);
std::string Plain(ChatSurface surface, const std::string& name, const std::string& text);
std::string Whispered(ChatSurface surface, const std::string& receiver, const std::string& sender,
                      const std::string& text);
std::string Shouted(ChatSurface surface, const std::string& name, const std::string& text, eHeadlineType headline,
                    eTextColorType color);
std::string FriendLogin(ChatSurface surface, const std::string& name, bool isLogin);
std::string FamLogin(ChatSurface surface, const std::string& name, bool isLogin);
std::string System(ChatSurface surface, const std::string& text);
std::string Notice(const std::string& text);

// The tag of eight characters with which the text begins, or nothing.
std::string_view LeadingColor(std::string_view text);
// Whether it begins in a colour that can be read on a dark ground only, as whispers do.
bool NeedsDarkGround(std::string_view text);

}  // namespace ChatLines
