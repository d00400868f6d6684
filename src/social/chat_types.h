/*
 * Defines the chat's channels, shout headlines, text colours and whisper fields as lists of names
 * with fixed numbers, which ENUM turns into types.
 */
#pragma once
#include "platform/scene/enums.h"

// FullChatWindow has a tap method for the first four only.
#define CHATTYPE_LIST(X) X(General, 0) X(Fam, 1) X(Couple, 2) X(Whisper, 3) X(Dbg, 4) X(DJ, 5) X(Wait, 6)
ENUM(ChatType, CHATTYPE_LIST)

// The headlines of a shout.
#define EHEADLINETYPE_LIST(X) \
    X(PROMOTION, 0)           \
    X(INVITATION, 1)          \
    X(CONGRATS, 2) X(CHEER, 3) X(SYMPATHY, 4) X(ENCOURAGE, 5) X(ATTENDANCE, 6) X(GENERAL, 7) X(LOVE, 8) X(PROPOSE, 9)
ENUM(eHeadlineType, EHEADLINETYPE_LIST)

#define ETEXTCOLORTYPE_LIST(X) X(RED, 0) X(YELLOW, 1) X(GREEN, 2) X(BLUE, 3) X(PURPLE, 4) X(WHITE, 5)
ENUM(eTextColorType, ETEXTCOLORTYPE_LIST)

// The two fields of a whisper.
#define WHISPERTYPE_LIST(X) X(NAME, 0) X(MESSAGE, 1)
ENUM(WhisperType, WHISPERTYPE_LIST)
