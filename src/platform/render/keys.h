#pragma once

#include "platform/scene/enums.h"

// The keys that the client knows. Each has the code that the window reports for it.
// clang-format off
#define KEY_LIST(ENTRY) \
    ENTRY(None, 0) ENTRY(Backspace, 8) ENTRY(Tab, 9) ENTRY(Return, 13) ENTRY(Escape, 27) ENTRY(Space, 32) \
    ENTRY(Quote, 39) ENTRY(Comma, 44) ENTRY(Minus, 45) ENTRY(Period, 46) ENTRY(Slash, 47) ENTRY(Digit0, 48) \
    ENTRY(Digit1, 49) ENTRY(Digit2, 50) ENTRY(Digit3, 51) ENTRY(Digit4, 52) ENTRY(Digit5, 53) ENTRY(Digit6, 54) \
    ENTRY(Digit7, 55) ENTRY(Digit8, 56) ENTRY(Digit9, 57) ENTRY(Semicolon, 59) ENTRY(Equals, 61) \
    ENTRY(LeftBracket, 91) ENTRY(Backslash, 92) ENTRY(RightBracket, 93) ENTRY(BackQuote, 96) ENTRY(A, 97) \
    ENTRY(B, 98) ENTRY(C, 99) ENTRY(D, 100) ENTRY(E, 101) ENTRY(F, 102) ENTRY(G, 103) ENTRY(H, 104) ENTRY(I, 105) \
    ENTRY(J, 106) ENTRY(K, 107) ENTRY(L, 108) ENTRY(M, 109) ENTRY(N, 110) ENTRY(O, 111) ENTRY(P, 112) ENTRY(Q, 113) \
    ENTRY(R, 114) ENTRY(S, 115) ENTRY(T, 116) ENTRY(U, 117) ENTRY(V, 118) ENTRY(W, 119) ENTRY(X, 120) ENTRY(Y, 121) \
    ENTRY(Z, 122) ENTRY(Delete, 127) ENTRY(F1, 0x4000003A) ENTRY(F2, 0x4000003B) ENTRY(F3, 0x4000003C) \
    ENTRY(F4, 0x4000003D) ENTRY(F5, 0x4000003E) ENTRY(F6, 0x4000003F) ENTRY(F7, 0x40000040) ENTRY(F8, 0x40000041) \
    ENTRY(F9, 0x40000042) ENTRY(F10, 0x40000043) ENTRY(F11, 0x40000044) ENTRY(F12, 0x40000045) \
    ENTRY(Insert, 0x40000049) ENTRY(Home, 0x4000004A) ENTRY(PageUp, 0x4000004B) ENTRY(End, 0x4000004D) \
    ENTRY(PageDown, 0x4000004E) ENTRY(Right, 0x4000004F) ENTRY(Left, 0x40000050) ENTRY(Down, 0x40000051) \
    ENTRY(Up, 0x40000052) ENTRY(KeypadEnter, 0x40000058) ENTRY(Menu, 0x40000076) ENTRY(LeftControl, 0x400000E0) \
    ENTRY(LeftShift, 0x400000E1) ENTRY(LeftAlt, 0x400000E2) ENTRY(LeftCommand, 0x400000E3) \
    ENTRY(RightControl, 0x400000E4) ENTRY(RightShift, 0x400000E5) ENTRY(RightAlt, 0x400000E6) \
    ENTRY(RightCommand, 0x400000E7)
// clang-format on
ENUM(Key, KEY_LIST)
