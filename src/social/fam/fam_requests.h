/*
 * Holds the requests about a fam as data, so that sending one and answering its failure need no
 * code of their own. An entry joins the packets and the kind to send with the texts for results
 * that may come back. NetComponent_Fam::Asking turns those texts into messages, and TellingChat
 * puts an entry's line in the chat upon success. The shared tables stand above the entries that
 * copy them, and that order has to stay.
 */
#pragma once
#include "core/texts/text_enum.h"
#include "net/request/exchange.h"
#include "net/request/reply.h"

// What is asked about a fam, in one table. Whoever asks has an outcome of their own; what a member has done comes to
// the others as news of the same kind.
struct FamRequest {
    // What news do when they are about the player.
    enum class ForPlayer { Line, Refresh, LineAndRefresh };

    Exchange exchange;
    // Looked up by the result of a failed request. For an entry with tellsNumber, Asking keeps a
    // reference to this table, so the entry must outlive its replies, as the constants below do.
    Reply::Texts refusals;
    // For what befalls a member, whose UID and name come with the answer and with the news.
    TextEnum line{};  // in the chat
    ForPlayer forPlayer = ForPlayer::Line;
    // With GIVE_BEAT, result 14 shows its text from the table, while 19, which isn't listed, shows
    // as "Error : 19".
    bool tellsNumber = false;  // of a result that has no text
};

namespace FamRequests {

// Answers to these come as SC_ANS_GUILD and those to Ask2 as SC_ANS_GUILD2, each with a handler of
// its own, so a kind has to go with the right helper.
constexpr Exchange Ask1(int kind) {
    return {PacketType::CS_REQ_GUILD, PacketType::SC_ANS_GUILD, kind};
}
constexpr Exchange Ask2(int kind, Exchange::Results results = Exchange::Results::OneIsSuccess) {
    return {PacketType::CS_REQ_GUILD2, PacketType::SC_ANS_GUILD2, kind, results};
}
inline const Reply::Texts NOT_ALLOWED = {{2, TextEnum::Fam_Error_Join_Type1}, {10, TextEnum::Fam_Error_Join_Type4}};

// ---- The fam itself
inline const FamRequest FOUND{Ask1(1),
                              {{2, TextEnum::Fam_Error_CreatePopup_Unknown},
                               {3, TextEnum::Fam_Error_CreatePopup_Duplication},
                               {4, TextEnum::Fam_Error_CreatePopup_FamMember},
                               {5, TextEnum::Fam_Error_CreatePopup_WaitingToJoin},
                               {6, TextEnum::Fam_Error_CreatePopup_ItemError},
                               {13, TextEnum::String_Error_Unserviceability}}};
// A result has a meaning only within its request: 2 leads to another text here than in RENAME.
inline const FamRequest DISSOLVE{Ask1(2),
                                 {{2, TextEnum::Fam_Error_Destroy_Unknown},
                                  {7, TextEnum::Fam_Error_Destroy_FamMeber},
                                  {8, TextEnum::Fam_Error_Destroy_Master}}};
inline const FamRequest RENAME{Ask1(22),
                               {{2, TextEnum::Fam_ItemError01},
                                {3, TextEnum::Fam_ItemError02},
                                {4, TextEnum::Fam_ItemError03},
                                {5, TextEnum::Fam_ItemError04}}};
// Result 6 has a text here but none in RENAME, where Asking would fall back on UnKnown_Error.
inline const FamRequest HAND_OVER{Ask1(24),
                                  {{2, TextEnum::Fam_ItemError01},
                                   {3, TextEnum::Fam_ItemError02},
                                   {4, TextEnum::Fam_ItemError03},
                                   {5, TextEnum::Fam_ItemError04},
                                   {6, TextEnum::Fam_ItemError05}}};
inline const FamRequest INTRODUCE{Ask2(17), NOT_ALLOWED};
inline const FamRequest NOTICE{Ask2(18), NOT_ALLOWED};

// ---- What they do together
inline const Reply::Texts DONATION_REFUSALS = {
    {2, TextEnum::Fam_Error_Destroy_Unknown},        {7, TextEnum::FamEvent_Donation_NotFamUser},
    {9, TextEnum::FamEvent_Donation_NonexistentFam}, {14, TextEnum::FamEvent_Donation_FamMoneyFull},
    {15, TextEnum::FamEvent_Donation_FamMoneyFull},  {16, TextEnum::FamEvent_Donation_MoneyShortage},
    {17, TextEnum::FamEvent_Donation_MoneyShortage}, {18, TextEnum::FamEvent_Donation_PointShortage}};
// Beat and cash share one table, in which 14 and 15 lead to the same text, and so do 16 and 17.
inline const FamRequest GIVE_BEAT{.exchange = Ask1(29), .refusals = DONATION_REFUSALS, .tellsNumber = true};
inline const FamRequest GIVE_CASH{.exchange = Ask1(30), .refusals = DONATION_REFUSALS, .tellsNumber = true};
inline const FamRequest OPEN_EVENT{.exchange = Ask1(31),
                                   .refusals = {{2, TextEnum::Fam_Error_Destroy_Unknown},
                                                {3, TextEnum::FamEvent_Open_PeopleShortage},
                                                {11, TextEnum::FamEvent_Open_MoneyShortage},
                                                {12, TextEnum::FamEvent_Open_MoneyShortage}},
                                   .tellsNumber = true};
// No result has a text, so a failure shows just its number.
inline const FamRequest SETTLE_EVENT{.exchange = Ask1(32), .refusals = {}, .tellsNumber = true};
// Asking gives UnKnown_Error for results outside the table too. The one entry matters all the
// same, since an empty table would make failures silent.
inline const FamRequest RING_BELL{Ask2(27), {{2, TextEnum::UnKnown_Error}}};

// ---- Who belongs to it
inline const FamRequest APPLY{Ask2(8, Exchange::Results::TwoIsFailure)};
inline const FamRequest WITHDRAW{Ask2(9, Exchange::Results::TwoIsFailure)};
inline const FamRequest ACCEPT{Ask2(11),
                               {{2, TextEnum::Fam_Error_Join_Type1},
                                {4, TextEnum::Fam_Error_Join_Type2},
                                {5, TextEnum::Fam_Error_Join_Type3},
                                {10, TextEnum::Fam_Error_Join_Type4},
                                {11, TextEnum::Fam_Error_Join_Type5},
                                {12, TextEnum::Fam_Error_Join_Type6}},
                               TextEnum::Fam_ChatMessage_Join,
                               FamRequest::ForPlayer::LineAndRefresh};
// RefuseSilently takes only the exchange from here, and so shows none of these texts.
inline const FamRequest TURN_DOWN{Ask2(12),
                                  {{2, TextEnum::Fam_Error_Join_Type1},
                                   {4, TextEnum::Fam_Error_Join_Type2},
                                   {5, TextEnum::Fam_Error_Join_Type3},
                                   {10, TextEnum::Fam_Error_Join_Type4}}};
inline const FamRequest LEAVE{Ask2(13), NOT_ALLOWED, TextEnum::Fam_ChatMessage_Leave};
// The one expelled gets a refresh without the line, unlike in PROMOTE and DEMOTE.
inline const FamRequest EXPEL{Ask2(14), NOT_ALLOWED, TextEnum::Fam_ChatMessage_Banishment,
                              FamRequest::ForPlayer::Refresh};
inline const FamRequest PROMOTE{Ask2(15), NOT_ALLOWED, TextEnum::Fam_ChatMessage_GradeUp,
                                FamRequest::ForPlayer::LineAndRefresh};
inline const FamRequest DEMOTE{Ask2(16), NOT_ALLOWED, TextEnum::Fam_ChatMessage_GradeDown,
                               FamRequest::ForPlayer::LineAndRefresh};
// The entries that have a chat line. TURN_DOWN has none and stays out; a new entry with a line
// must be added by hand.
inline const FamRequest* const ABOUT_MEMBERS[] = {&ACCEPT, &LEAVE, &EXPEL, &PROMOTE, &DEMOTE};

}  // namespace FamRequests
