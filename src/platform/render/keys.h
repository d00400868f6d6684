#pragma once

#include "platform/scene/enums.h"

// The keys that the client knows. Each has the code that the window reports for it.
#define KEY_LIST(X)                                                                                                   \
    X(None, 0)                                                                                                        \
    X(Backspace, 8)                                                                                                   \
    X(Tab, 9)                                                                                                         \
    X(Return, 13)                                                                                                     \
    X(Escape, 27)                                                                                                     \
    X(Space, 32)                                                                                                      \
    X(Quote, 39)                                                                                                      \
    X(Comma, 44) X(Minus, 45) X(Period, 46) X(Slash, 47) X(Digit0, 48) X(Digit1, 49) X(Digit2, 50) X(Digit3, 51)      \
        X(Digit4, 52) X(Digit5, 53) X(Digit6, 54) X(Digit7, 55) X(Digit8, 56) X(Digit9, 57) X(Semicolon, 59)          \
            X(Equals, 61) X(LeftBracket, 91) X(Backslash, 92) X(RightBracket, 93) X(BackQuote, 96) X(A, 97) X(B, 98)  \
                X(C, 99) X(D, 100) X(E, 101) X(F, 102) X(G, 103) X(H, 104) X(I, 105) X(J, 106) X(K, 107) X(L, 108)    \
                    X(M, 109) X(N, 110) X(O, 111) X(P, 112) X(Q, 113) X(R, 114) X(S, 115) X(T, 116) X(U, 117)         \
                        X(V, 118) X(W, 119) X(X, 120) X(Y, 121) X(Z, 122) X(Delete, 127) X(F1, 0x4000003A)            \
                            X(F2, 0x4000003B) X(F3, 0x4000003C) X(F4, 0x4000003D) X(F5, 0x4000003E) X(F6, 0x4000003F) \
                                X(F7, 0x40000040) X(F8, 0x40000041) X(F9, 0x40000042) X(F10, 0x40000043)              \
                                    X(F11, 0x40000044) X(F12, 0x40000045) X(Insert, 0x40000049) X(Home, 0x4000004A)   \
                                        X(PageUp, 0x4000004B) X(End, 0x4000004D) X(PageDown, 0x4000004E)              \
                                            X(Right, 0x4000004F) X(Left, 0x40000050) X(Down, 0x40000051)              \
                                                X(Up, 0x40000052) X(KeypadEnter, 0x40000058) X(Menu, 0x40000076)      \
                                                    X(LeftControl, 0x400000E0) X(LeftShift, 0x400000E1)               \
                                                        X(LeftAlt, 0x400000E2) X(LeftCommand, 0x400000E3)             \
                                                            X(RightControl, 0x400000E4) X(RightShift, 0x400000E5)     \
                                                                X(RightAlt, 0x400000E6) X(RightCommand, 0x400000E7)
ENUM(Key, KEY_LIST)
